/*
 * Maps points between nested coordinate systems and does the box arithmetic for layout and
 * clipping. An `Affine` stores the images of the two unit vectors plus an offset, and the free
 * function `Around` turns a transformed box back into an axis-aligned one.
 */
#pragma once
#include "engine/core/maths.h"
#include <algorithm>

namespace Engine {

/// Translation, rotation and scaling in two dimensions.
struct Affine {
    Vector2 Across{1, 0}, Up{0, 1}, Origin;

    constexpr Vector2 operator()(Vector2 p) const { return Across * p.X + Up * p.Y + Origin; }
    constexpr Vector2 Direction(Vector2 p) const { return Across * p.X + Up * p.Y; }
    // The inner transform applies first. If this one doubles and then moves by (10, 0), an inner
    // origin of (3, 0) becomes (16, 0).
    constexpr Affine operator*(const Affine& inner) const {
        return {Direction(inner.Across), Direction(inner.Up), (*this)(inner.Origin)};
    }
    // The factor by which areas grow; negative if the transform mirrors.
    constexpr float Area() const { return Across.X * Up.Y - Across.Y * Up.X; }
    /// Applies the inverse: returns the point that this transform maps to `p`. (0, 0) if the transform has no inverse.
    constexpr Vector2 Back(Vector2 p) const {
        const float area = Area();
        if (area == 0) return {};
        const Vector2 d = p - Origin;
        // With Across (2, 0), Up (0, 4) and Origin (1, 1), the point (5, 9) gives d = (4, 8) and
        // area 8, hence (2, 2).
        return {(d.X * Up.Y - d.Y * Up.X) / area, (d.Y * Across.X - d.X * Across.Y) / area};
    }
    constexpr bool IsUpright() const { return Across.Y == 0 && Up.X == 0; }
};

/// An axis-aligned box.
struct Box {
    Vector2 Min, Max;

    constexpr bool operator==(const Box&) const = default;
    constexpr Vector2 Size() const { return Max - Min; }
    constexpr bool IsEmpty() const { return Max.X <= Min.X || Max.Y <= Min.Y; }
    // The upper edges don't belong to the box, so a point on the border of two adjacent boxes is
    // in only one.
    constexpr bool Holds(Vector2 p) const { return p.X >= Min.X && p.X < Max.X && p.Y >= Min.Y && p.Y < Max.Y; }
    constexpr bool Meets(const Box& o) const { return Min.X < o.Max.X && o.Min.X < Max.X && Min.Y < o.Max.Y && o.Min.Y < Max.Y; }
    // For boxes that don't meet, the result has a `Min` at or beyond its `Max`, which `IsEmpty`
    // reports.
    constexpr Box Common(const Box& o) const {
        return {{std::max(Min.X, o.Min.X), std::max(Min.Y, o.Min.Y)}, {std::min(Max.X, o.Max.X), std::min(Max.Y, o.Max.Y)}};
    }
    constexpr Box Around(const Box& o) const {
        return {{std::min(Min.X, o.Min.X), std::min(Min.Y, o.Min.Y)}, {std::max(Max.X, o.Max.X), std::max(Max.Y, o.Max.Y)}};
    }
};

/// The axis-aligned bounds of a transformed box.
constexpr Box Around(const Affine& place, const Box& box) {
    const Vector2 corners[] = {place(box.Min), place({box.Max.X, box.Min.Y}), place(box.Max), place({box.Min.X, box.Max.Y})};
    Box all{corners[0], corners[0]};
    for (const Vector2 corner : corners) all = all.Around({corner, corner});
    return all;
}

}
