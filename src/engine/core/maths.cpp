/*
 * Calculates rotations, 4x4 transforms and colour gradients. In products of quaternions or
 * matrices, the right factor acts first, so swapping factors changes the result. `Matrix4::Placed`
 * turns a position, a rotation and a scale into a matrix, which `Point` and `Direction` then
 * apply. The functions share no state, and the quaternion products expect unit quaternions because
 * they don't normalise.
 */
#include "engine/core/maths.h"
#include <algorithm>

namespace Engine {

// The axis may have any length except 0. The angle is halved because rotating a vector applies the
// quaternion twice, once from each side: 90 degrees about y give about {0, 0.707, 0, 0.707}.
Quaternion Quaternion::About(Vector3 axis, float degrees) {
    const float half = degrees * DegreesToRadians / 2;
    const Vector3 v = axis.Normalised() * std::sin(half);
    return {v.X, v.Y, v.Z, std::cos(half)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees) {
    return About({0, 1, 0}, degrees.Y) * About({1, 0, 0}, degrees.X) * About({0, 0, 1}, degrees.Z);
}

Quaternion Quaternion::Looking(Vector3 forward, Vector3 up) {
    const Vector3 z = forward.Normalised();
    // Without a direction, the result is the identity rotation.
    if (z == Vector3{}) return {};
    // The order of the factors sets the handedness: up (0, 1, 0) and z (0, 0, 1) give x (1, 0, 0).
    Vector3 x = Cross(up, z).Normalised();
    // If `up` is parallel to `forward`, any other direction replaces `up`.
    if (x == Vector3{}) x = Cross(std::fabs(z.Y) > 0.9f ? Vector3{0, 0, 1} : Vector3{0, 1, 0}, z).Normalised();
    // Replaces `up` by a vector perpendicular to both other axes, since `up` may be tilted towards
    // `forward`.
    const Vector3 y = Cross(z, x);
    // Converts the matrix with the columns x, y and z into a quaternion. Each case divides by a component that isn't close to 0.
    const float trace = x.X + y.Y + z.Z;
    // For the identity, the trace is 3, so s is 0.25 and W is 0.25 / 0.25 = 1.
    if (trace > 0) {
        const float s = 0.5f / std::sqrt(trace + 1);
        return {(y.Z - z.Y) * s, (z.X - x.Z) * s, (x.Y - y.X) * s, 0.25f / s};
    }
    // A half turn about x has the diagonal 1, -1, -1 and W = 0, so the case above would divide by
    // 0. Here s is 4 and X is 1.
    if (x.X > y.Y && x.X > z.Z) {
        const float s = 2 * std::sqrt(1 + x.X - y.Y - z.Z);
        return {0.25f * s, (y.X + x.Y) / s, (z.X + x.Z) / s, (y.Z - z.Y) / s};
    }
    if (y.Y > z.Z) {
        const float s = 2 * std::sqrt(1 + y.Y - x.X - z.Z);
        return {(y.X + x.Y) / s, 0.25f * s, (z.Y + y.Z) / s, (z.X - x.Z) / s};
    }
    const float s = 2 * std::sqrt(1 + z.Z - x.X - y.Y);
    return {(z.X + x.Z) / s, (z.Y + y.Z) / s, 0.25f * s, (x.Y - y.X) / s};
}

Quaternion Quaternion::Between(const Quaternion& a, const Quaternion& b, float part) {
    // q and -q are the same rotation. A negative dot product means that the path to -b is shorter,
    // so the weight of b changes its sign.
    const float to = a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W < 0 ? -part : part, from = 1 - part;
    const Quaternion q{a.X * from + b.X * to, a.Y * from + b.Y * to, a.Z * from + b.Z * to, a.W * from + b.W * to};
    // A weighted sum of two unit quaternions is usually shorter than 1. After the change of sign,
    // it can't shrink to 0 for a `part` in 0..1.
    const float length = std::sqrt(q.X * q.X + q.Y * q.Y + q.Z * q.Z + q.W * q.W);
    return {q.X / length, q.Y / length, q.Z / length, q.W / length};
}

Vector3 Quaternion::ToAngles() const {
    const Vector3 forward = *this * Vector3{0, 0, 1}, up = *this * Vector3{0, 1, 0}, right = *this * Vector3{1, 0, 0};
    // A positive pitch lowers `forward`. Rounding can push its Y slightly beyond 1, where `asin`
    // would return NaN.
    const float pitch = std::asin(std::clamp(-forward.Y, -1.0f, 1.0f));
    const bool straight = std::fabs(forward.Y) > 0.99999f; // looking straight up or down: yaw and roll rotate about the same axis
    // Looking straight up or down, `forward` has almost no X and Z left to measure, so yaw comes
    // from `right` and takes over the whole turn.
    const float yaw = straight ? std::atan2(-right.Z, right.X) : std::atan2(forward.X, forward.Z);
    const float roll = straight ? 0 : std::atan2(right.Y, up.Y);
    const auto positive = [](float radians) {
        const float degrees = radians / DegreesToRadians;
        return degrees < -0.0001f ? degrees + 360 : degrees; // a rounding error below 0 must not become 360
    };
    return {positive(pitch), positive(yaw), positive(roll)};
}

Quaternion Quaternion::operator*(const Quaternion& o) const {
    return {W * o.X + X * o.W + Y * o.Z - Z * o.Y, W * o.Y - X * o.Z + Y * o.W + Z * o.X, W * o.Z + X * o.Y - Y * o.X + Z * o.W,
            W * o.W - X * o.X - Y * o.Y - Z * o.Z};
}

// Equals q * v * inverse of q for a unit quaternion, with fewer multiplications. For 90 degrees
// about y and v = (0, 0, 1), t is about (1.41, 0, 0), t * W adds (1, 0, 0) and the last product
// cancels v, which leaves (1, 0, 0).
Vector3 Quaternion::operator*(Vector3 v) const {
    const Vector3 u{X, Y, Z};
    const Vector3 t = Cross(u, v) * 2;
    return v + t * W + Cross(u, t);
}

Matrix4 Matrix4::Placed(Vector3 position, Quaternion rotation, Vector3 scale) {
    // Scales along the object's own axes before rotating. The results are the first three columns,
    // and the position is the fourth.
    const Vector3 x = rotation * Vector3{scale.X, 0, 0}, y = rotation * Vector3{0, scale.Y, 0}, z = rotation * Vector3{0, 0, scale.Z};
    return {{x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, position.X, position.Y, position.Z, 1}};
}

Matrix4 Matrix4::Perspective(float fieldOfViewDegrees, float aspect, float nearest, float farthest) {
    const float f = 1 / std::tan(fieldOfViewDegrees * DegreesToRadians / 2);
    const float depth = farthest - nearest;
    // The 1 copies z into w, and `Point` divides by w. With `nearest` 1 and `farthest` 3, z = 1
    // gives (2 * 1 - 3) / 1 = -1 and z = 3 gives (2 * 3 - 3) / 3 = 1.
    return {{f / aspect, 0, 0, 0, 0, f, 0, 0, 0, 0, (farthest + nearest) / depth, 1, 0, 0, -2 * farthest * nearest / depth, 0}};
}

Matrix4 Matrix4::operator*(const Matrix4& o) const {
    // The braces set all elements to 0; the default would be the identity, which the sums below
    // would include.
    Matrix4 result{{}};
    for (int column = 0; column < 4; ++column)
        for (int i = 0; i < 4; ++i)
            for (int row = 0; row < 4; ++row) result.M[column * 4 + row] += M[i * 4 + row] * o.M[column * 4 + i]; // the compiler vectorises this loop
    return result;
}

Vector4 Matrix4::operator*(Vector4 v) const {
    const auto row = [&](int i) { return M[i] * v.X + M[4 + i] * v.Y + M[8 + i] * v.Z + M[12 + i] * v.W; };
    return {row(0), row(1), row(2), row(3)};
}

Vector3 Matrix4::Point(Vector3 v) const {
    const Vector4 p = *this * Vector4{v.X, v.Y, v.Z, 1};
    return p.W == 0 || p.W == 1 ? Vector3{p.X, p.Y, p.Z} : Vector3{p.X / p.W, p.Y / p.W, p.Z / p.W};
}

Vector3 Matrix4::Direction(Vector3 v) const {
    const Vector4 p = *this * Vector4{v.X, v.Y, v.Z, 0};
    return {p.X, p.Y, p.Z};
}

Matrix4 Matrix4::Inverse() const {
    // Gauss-Jordan elimination with partial pivoting. Without an inverse, the result is zeros.
    double a[4][8];
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            // The left half is this matrix, the right half the identity. The row operations that
            // turn the left half into the identity turn the right half into the inverse.
            a[row][column] = M[column * 4 + row];
            a[row][column + 4] = row == column;
        }
    for (int i = 0; i < 4; ++i) {
        int pivot = i;
        for (int row = i + 1; row < 4; ++row)
            if (std::fabs(a[row][i]) > std::fabs(a[pivot][i])) pivot = row;
        if (a[pivot][i] == 0) return {{}};
        std::swap(a[i], a[pivot]);
        const double scale = 1 / a[i][i];
        for (double& value : a[i]) value *= scale;
        for (int row = 0; row < 4; ++row) {
            // The factor 0 spares the pivot row, which would otherwise be subtracted from itself.
            const double factor = row == i ? 0 : a[row][i];
            for (int column = 0; column < 8; ++column) a[row][column] -= factor * a[i][column];
        }
    }
    Matrix4 result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) result.M[column * 4 + row] = static_cast<float>(a[row][column + 4]);
    return result;
}

// The keys must be in ascending order of time. Times outside their range get the nearest end's
// colour.
Colour Gradient::At(float time) const {
    if (Keys.empty()) return {};
    if (time <= Keys.front().Time) return Keys.front().Value;
    for (std::size_t i = 1; i < Keys.size(); ++i) {
        const auto &a = Keys[i - 1], &b = Keys[i];
        // Keys at 0.2 and 0.6 mix by 0.25 at time 0.3. Two keys with the same time make a sudden
        // change and never divide by 0, because `time` is at least a.Time and below b.Time here.
        if (time < b.Time) return Colour::Mix(a.Value, b.Value, (time - a.Time) / (b.Time - a.Time));
    }
    return Keys.back().Value;
}

}
