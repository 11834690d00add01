#pragma once
// Left-handed coordinates: x across the pitch, y up, z from bowler to batter. Angles are in degrees.
#include <cmath>
#include <numbers>
#include <vector>

namespace Engine {

inline constexpr float DegreesToRadians = std::numbers::pi_v<float> / 180;

struct Vector2 {
    float X = 0, Y = 0;

    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator+(Vector2 o) const { return {X + o.X, Y + o.Y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {X - o.X, Y - o.Y}; }
    constexpr Vector2 operator*(float f) const { return {X * f, Y * f}; }
    constexpr Vector2 operator*(Vector2 o) const { return {X * o.X, Y * o.Y}; }
    constexpr Vector2 operator/(float f) const { return {X / f, Y / f}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    float Length() const { return std::sqrt(X * X + Y * Y); }
};

struct Vector3 {
    float X = 0, Y = 0, Z = 0;

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator+(Vector3 o) const { return {X + o.X, Y + o.Y, Z + o.Z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {X - o.X, Y - o.Y, Z - o.Z}; }
    constexpr Vector3 operator-() const { return {-X, -Y, -Z}; }
    constexpr Vector3 operator*(float f) const { return {X * f, Y * f, Z * f}; }
    constexpr Vector3 operator*(Vector3 o) const { return {X * o.X, Y * o.Y, Z * o.Z}; }
    constexpr Vector3 operator/(float f) const { return {X / f, Y / f, Z / f}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
    Vector3 Normalised() const {
        const float length = Length();
        return length > 0 ? *this / length : Vector3{};
    }
};

constexpr float Dot(Vector3 a, Vector3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) { return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X}; }

struct Vector4 {
    float X = 0, Y = 0, Z = 0, W = 0;
    constexpr bool operator==(const Vector4&) const = default;
};

struct Quaternion {
    float X = 0, Y = 0, Z = 0, W = 1;

    constexpr bool operator==(const Quaternion&) const = default;
    /// Rotates about z, then x, then y. A positive yaw (y) rotates +z towards +x.
    static Quaternion FromAngles(Vector3 degrees);
    static Quaternion About(Vector3 axis, float degrees);
    /// Rotation that points +z along `forward` and +y towards `up`.
    static Quaternion Looking(Vector3 forward, Vector3 up = {0, 1, 0});
    /// Interpolates between two rotations, along the shorter path. `part` is 0..1.
    static Quaternion Between(const Quaternion& a, const Quaternion& b, float part);
    Vector3 ToAngles() const;
    Quaternion Inverse() const { return {-X, -Y, -Z, W}; }
    Quaternion operator*(const Quaternion& o) const;
    Vector3 operator*(Vector3 v) const;
};

/// Column-major; transforms column vectors (m * v).
struct Matrix4 {
    float M[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Matrix4 Placed(Vector3 position, Quaternion rotation, Vector3 scale);
    /// Projection for left-handed coordinates; depth is mapped to -1..1.
    static Matrix4 Perspective(float fieldOfViewDegrees, float aspect, float nearest, float farthest);
    Matrix4 Inverse() const;
    Matrix4 operator*(const Matrix4& o) const;
    Vector3 Point(Vector3 v) const;     // transforms a position; the result is divided by w
    Vector3 Direction(Vector3 v) const; // transforms a direction, without the translation
    Vector4 operator*(Vector4 v) const;
};

struct Colour {
    float R = 1, G = 1, B = 1, A = 1;

    constexpr bool operator==(const Colour&) const = default;
    constexpr Colour operator*(Colour o) const { return {R * o.R, G * o.G, B * o.B, A * o.A}; }
    constexpr Colour WithAlpha(float a) const { return {R, G, B, a}; }
    static constexpr Colour Mix(Colour a, Colour b, float t) {
        return {a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t};
    }
};

struct GradientKey {
    float Time = 0;
    Colour Value;
};

struct Gradient {
    std::vector<GradientKey> Keys;
    Colour At(float time) const;
};

}
