/*
 * Appends shapes to `_mesh`. Corners go through `add`, which applies `Place` and stores the
 * current `Tint` and `Bone`, so callers set these before they add a shape. Flat shapes are built
 * from `Face`, while tubes and balls are outlines that `Turned` rotates around the y axis.
 */
#include "engine/render/mesh_builder.h"
#include <numbers>

namespace Engine {

std::uint32_t MeshBuilder::add(Vector3 position, Vector3 normal, Vector2 uv) {
    // Transforms normals with the inverse scale, so that they stay perpendicular to stretched surfaces.
    const auto& m = Place.M;
    // Example: if `Place` stretches x by 2, the squared column length is 4. Dividing by 4 here and
    // multiplying by 2 in `Direction` leaves half, the inverse scale. The lower limit avoids a
    // division by 0 if an axis is squashed flat.
    const auto flattened = [&](int column, float part) {
        return part / std::max(1e-12f, m[column] * m[column] + m[column + 1] * m[column + 1] + m[column + 2] * m[column + 2]);
    };
    const Vector3 turned = Place.Direction({flattened(0, normal.X), flattened(4, normal.Y), flattened(8, normal.Z)});
    _mesh->Vertices.push_back({Place.Point(position), turned.Normalised(), uv, Tint, Bone});
    return static_cast<std::uint32_t>(_mesh->Vertices.size() - 1);
}

void MeshBuilder::quad(std::uint32_t lowerLeft, std::uint32_t upperLeft, std::uint32_t upperRight, std::uint32_t lowerRight) {
    // Skips triangles with two equal corners, for example at the lower pole of a ball.
    const auto half = [this](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        // Compares positions instead of indices, because corners at a pole are separate vertices
        // in the same place.
        const auto at = [this](std::uint32_t corner) { return _mesh->Vertices[corner].Position; };
        if (at(a) != at(b) && at(b) != at(c) && at(c) != at(a)) _mesh->Indices.insert(_mesh->Indices.end(), {a, b, c});
    };
    half(lowerLeft, upperLeft, upperRight);
    half(lowerRight, lowerLeft, upperRight); // both triangles end with the same vertex, which provides the shader's "flat" values
}

void MeshBuilder::Face(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Vector2 uvMin, Vector2 uvMax) {
    const Vector3 normal = Cross(upperLeft - lowerLeft, lowerRight - lowerLeft).Normalised(); // in left-handed coordinates
    // The compiler may evaluate these calls in any order. That is harmless, because each returns
    // the index of its own vertex.
    quad(add(lowerLeft, normal, {uvMin.X, uvMax.Y}), add(upperLeft, normal, uvMin), add(upperRight, normal, {uvMax.X, uvMin.Y}),
         add(lowerRight, normal, uvMax));
}

void MeshBuilder::Soft(const Corner& one, const Corner& two, const Corner& three) {
    for (const Corner* corner : {&one, &two, &three}) {
        // `add` reads `Tint`, so the builder keeps the colour of the third corner afterwards.
        Tint = corner->Tint;
        _mesh->Indices.push_back(add(corner->Place, corner->Normal, {}));
    }
}

void MeshBuilder::Sheet(Vector3 corner, Vector3 right, Vector3 up, Vector2 uvMin, Vector2 uvMax) {
    Face(corner, corner + up, corner + up + right, corner + right, uvMin, uvMax);
}

void MeshBuilder::Box(Vector3 size) {
    for (const Vector3 side : {Vector3{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}}) {
        // `up` must not be parallel to `side`, or the cross product would be zero.
        const Vector3 up = side.Y != 0 ? Vector3{0, 0, 1} : Vector3{0, 1, 0}, right = Cross(side, up);
        // The box is centred on the origin: for size (2, 4, 6) and side +x, the corner is (1, -2,
        // -3), and the sheet spans 6 along z and 4 along y.
        Sheet((side - right - up) * size / 2, right * size, up * size);
    }
}

// The outline holds (radius, height) points and must run from bottom to top along the outside,
// because `normalOf` points to the right of its direction: upwards (0, 1) gives outwards (1, 0).
void MeshBuilder::Turned(const std::vector<Vector2>& outline, int sides) {
    constexpr float RoundBend = 0.5f; // cosine of 60 degrees
    const auto normalOf = [&](std::size_t segment) {
        const Vector2 along = outline[segment + 1] - outline[segment];
        return Vector2{along.Y, -along.X} / std::max(1e-9f, along.Length());
    };
    const auto joined = [&](std::size_t segment, std::size_t neighbour) {
        const Vector2 own = normalOf(segment);
        // the first or last segment has no neighbour on this side; index -1 wraps around to a large number
        if (neighbour >= outline.size() - 1) return own;
        const Vector2 other = normalOf(neighbour);
        // Bends below 60 degrees look round, sharper ones get an edge: a tube's rim bends by 90
        // degrees, cosine 0, and stays sharp. The sum needn't have length 1, because `add`
        // normalises it.
        return own.X * other.X + own.Y * other.Y > RoundBend ? own + other : own;
    };
    for (std::size_t i = 0; i + 1 < outline.size(); ++i) {
        const Vector2 ends[] = {joined(i, i - 1), joined(i, i + 1)};
        std::uint32_t before[2] = {};
        // Runs to `sides` inclusive: the last column repeats the first one's place with u 1
        // instead of 0, so the texture closes without running backwards.
        for (int side = 0; side <= sides; ++side) {
            const float turn = static_cast<float>(side) / static_cast<float>(sides), angle = turn * 2 * std::numbers::pi_v<float>;
            const float x = std::sin(angle), z = std::cos(angle);
            std::uint32_t now[2];
            for (std::size_t end = 0; end < 2; ++end) {
                const Vector2 point = outline[i + end], normal = ends[end];
                now[end] = add({x * point.X, point.Y, z * point.X}, {x * normal.X, normal.Y, z * normal.X},
                               {turn, 1 - static_cast<float>(i + end) / static_cast<float>(outline.size() - 1)});
            }
            // Seen from outside, growing angles run to the left, so the new column is the left
            // edge.
            if (side > 0) quad(now[0], now[1], before[1], before[0]);
            before[0] = now[0];
            before[1] = now[1];
        }
    }
}

// Starts and ends on the axis, which closes both ends with discs. A radius of 0 above makes a
// cone.
void MeshBuilder::Tube(float radiusBelow, float radiusAbove, float height, int sides) {
    Turned({{0, 0}, {radiusBelow, 0}, {radiusAbove, height}, {0, height}}, sides);
}

void MeshBuilder::Ball(float radius, int sides) {
    std::vector<Vector2> outline;
    const int steps = std::max(3, sides / 2);
    for (int i = 0; i <= steps; ++i) {
        // Angle 0 is the lower pole, so the outline runs upwards as `Turned` needs. With 12 sides
        // there are 6 steps of 30 degrees, which it shades as round.
        const float angle = static_cast<float>(i) / static_cast<float>(steps) * std::numbers::pi_v<float>;
        outline.push_back({radius * std::sin(angle), -radius * std::cos(angle)});
    }
    Turned(outline, sides);
}

}
