// Renders 3D models of prizes. solids.py compiles and runs it:
//     solids MODEL LAYER LEFT TOP WIDTH HEIGHT SCALE      LEFT and TOP in units of the model (y up), the size in pixels, and pixels per unit
// Writes pixels to standard output: red, green, blue, alpha. The layer "whole" contains all parts. The game changes the colours of bags and shields,
// so their cloth is grey in this layer, for the first colour. They can have two more layers: "trim" (parts with the second colour) and "gloss" (parts
// with a fixed colour, and white reflections on the others).
#include "engine/core/maths.h"
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <string_view>

using Engine::Dot;
using Point = Engine::Vector3;

enum Stuff { Cloth, Trim, Strap, Steel, Gold, Coined, Bronze, Lining, Loot, Leather, Groove, Thread, Emerald, Jewel, Maroon, Willow, Blue, Polished };

struct Near {
    float Away = 1e9f;
    Stuff Of = Cloth;
    void Add(float away, Stuff of) {
        if (away < Away) *this = {away, of};
    }
};

// ---- shapes: signed distances

static float length(float x, float y) { return std::sqrt(x * x + y * y); }
static float softMax(float a, float b, float round) {
    const float h = std::max(round - std::abs(a - b), 0.f) / round;
    return std::max(a, b) + h * h * round / 4;
}
static float box2(float x, float y, float halfX, float halfY, float round) {
    const float qx = std::abs(x) - halfX + round, qy = std::abs(y) - halfY + round;
    return std::min(std::max(qx, qy), 0.f) + length(std::max(qx, 0.f), std::max(qy, 0.f)) - round;
}
static float box(Point p, Point half, float round) {
    const Point q{std::abs(p.X) - half.X + round, std::abs(p.Y) - half.Y + round, std::abs(p.Z) - half.Z + round};
    return std::min(std::max({q.X, q.Y, q.Z}), 0.f) + Point{std::max(q.X, 0.f), std::max(q.Y, 0.f), std::max(q.Z, 0.f)}.Length() - round;
}
/// Distance from a flat shape that is extruded along z, with rounded edges.
static float slab(float flat, float z, float half, float round) { return softMax(flat, std::abs(z) - half, round); }
static float star(float x, float y, float radius) {
    const float fifth = 2 * std::numbers::pi_v<float> / 5;
    float turn = std::atan2(x, y);
    turn -= fifth * std::round(turn / fifth);
    const float away = length(x, y), px = std::abs(away * std::sin(turn)), py = away * std::cos(turn);
    const float ex = radius * 0.5f * std::sin(fifth / 2), ey = radius * 0.5f * std::cos(fifth / 2) - radius; // from the star's point to its inner corner
    return (px * -ey + (py - radius) * ex) / length(ex, ey);
}
static float step(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
static float bump(float x, float width) { return std::exp(-x * x / (2 * width * width)); }

/// A cricket ball, nearly 300 units high, with its centre at the origin.
static Near ball(Point p) {
    const float turn = 0.5f, x = p.X * std::cos(turn) - p.Y * std::sin(turn), y = p.X * std::sin(turn) + p.Y * std::cos(turn);
    const float off = std::abs(x * 0.92f + p.Z * 0.39f), along = std::atan2(y, p.Z * 0.92f - x * 0.39f) * 16;
    const float thread = std::max(std::abs(off - 20) - 9, std::abs(along - std::round(along)) * 26 - 7);
    const float solid = p.Length() - 138 - 4 * bump(off, 16);
    if (thread < 0) return {solid - 2.5f, Thread};
    return {solid + 3 * bump(off, 3), off < 4.5f ? Groove : Leather};
}

// ---- the kit bag, in the units of its skeleton. Its lower edge is at y = 0

constexpr float Opening = 124, HalfWide = 166, HalfDeep = 92, StrapAt = 88;

static void addCloth(Near& near, Point p, float solid, float middle, float high) {
    const float side = std::abs(p.X), across = p.X / HalfWide, along = (p.Y - middle) / high;
    const float puff = 9 * std::max(0.f, 1 - across * across) * std::max(0.f, 1 - along * along);
    near.Add(solid - puff + 7 * bump(side - StrapAt, 15), Cloth);
    near.Add(softMax(std::abs(side - StrapAt) - 17, solid - 8, 4), Strap);
}

/// Coins in random positions.
static float heap(Point p) {
    float nearest = 1e9f;
    for (int i = 0; i < 9; ++i) {
        const float x = std::round(p.X / 40) + static_cast<float>(i % 3 - 1), z = std::round(p.Z / 34) + static_cast<float>(i / 3 - 1);
        const auto dice = [&](float seed) { return std::sin(x * 12.9f + z * 78.2f + seed * 37.7f); };
        const Point q = p - Point{x * 40 + 7 * dice(1), 104 + 9 * dice(2) - 2.56f * x * x, z * 34 + 6 * dice(3)};
        const Point up = Point{0.55f * dice(4), 1, 0.4f + 0.5f * dice(5)}.Normalised();
        const float high = Dot(q, up), away = (q - up * high).Length();
        nearest = std::min(nearest, slab(away - 27, high, 5.5f - 2.5f * bump(away - 20, 1.5f), 3));
    }
    return nearest;
}

static Near bagBody(Point p) {
    Near near;
    const float solid = box(p - Point{0, 66, 0}, {HalfWide, 66, HalfDeep}, 36);
    addCloth(near, p, solid, 66, 66);
    near.Add(length(box2(p.Z, p.Y - 66, HalfDeep, 66, 36), std::abs(p.X) - 131) - 6, Trim);
    // A pocket with a zip.
    const Point pocket = p - Point{0, 50, HalfDeep + 4};
    if (pocket.Z > -20) { // saves time: behind it, the bag itself is nearer
        near.Add(box(pocket, {52, 36, 11}, 10), Cloth);
        near.Add(length(std::abs(box2(pocket.X, pocket.Y, 52, 36, 16)), pocket.Z - 6) - 3.5f, Trim);
        near.Add(box(pocket - Point{0, 17, 10}, {40, 3.5f, 3}, 2), Gold);
        near.Add(box(pocket - Point{33, 6, 12}, {4.5f, 11, 3}, 3), Gold);
    }
    near.Away = softMax(near.Away, p.Y - Opening, 5);
    const float hollow = softMax(box2(p.X, p.Z, HalfWide - 12, HalfDeep - 12, 26), 20 - p.Y, 8);
    if (-hollow > near.Away) near = {-hollow, Lining};
    if (hollow < 20 && p.Y > 60) near.Add(std::max(heap(p), hollow), Loot); // only near the opening, because `heap` is slow
    if (p.Y > Opening - 12 && p.Z < 24 - HalfDeep) near.Of = Lining; // the back edge, which is drawn behind everything that comes out
    return near;
}

static Near bagLid(Point p, bool isHollow) {
    Near near;
    const Point q = p - Point{0, Opening + 14, 0};
    const float solid = box(q, {HalfWide + 3, 64, HalfDeep + 3}, 60);
    addCloth(near, p, solid, Opening, 90);
    near.Add(length(box2(q.Z, q.Y, HalfDeep + 3, 64, 60), std::abs(p.X) - 112) - 5, Trim);
    near.Away = softMax(near.Away, Opening - p.Y, 4);
    near.Add(softMax(solid - 7, std::abs(p.Y - Opening - 7) - 6, 4), Gold);
    if (isHollow && -(solid + 11) > near.Away) near = {-(solid + 11), Lining};
    // The handle, the buckles and the badge that closes it.
    const float bow = box2(p.X, p.Y - 200, 58, 44, 40);
    near.Add(std::max(length(std::max(std::abs(bow) - 3, 0.f), std::max(std::abs(p.Z) - 8, 0.f)) - 7, -solid - 4), Trim);
    near.Add(std::max(box(Point{std::abs(p.X) - 58, p.Y - 204, p.Z}, {16, 10, 20}, 7), -solid - 4), Gold);
    const float front = p.Z - HalfDeep - 10;
    const float buckle = std::abs(box2(std::abs(p.X) - StrapAt, p.Y - Opening - 4, 22, 18, 7)) - 4;
    near.Add(slab(box2(std::abs(p.X) - StrapAt, p.Y - Opening + 2, 17, 26, 8), front + 4, 5, 3), Strap);
    near.Add(slab(buckle, front, 7, 4), Gold);
    near.Add(slab(box2(std::abs(p.X) - StrapAt, p.Y - Opening - 4, 3, 18, 3), front - 2, 6, 3), Gold);
    const float around = length(p.X, p.Y - Opening - 6);
    if (around > 60) {
        near.Add(length(around - 45, front) - 5, Gold); // far away from the badge, this estimate is precise enough
        return near;
    }
    near.Add(slab(std::abs(around - 33) - 6, front, 13, 5), Gold);
    if (isHollow) return near; // the ball would be visible on both sides of the rim
    const Near emblem = ball(Point{p.X, p.Y - Opening - 6, front + 10} * 4.3f);
    near.Add(emblem.Away / 4.3f, emblem.Of);
    return near;
}

/// The bag's open lid, which shows its lining.
static Near bagFlap(Point p) {
    const float turn = 100 * Engine::DegreesToRadians;
    const float y = p.Y - Opening, z = p.Z + HalfDeep;
    return bagLid({p.X, Opening + y * std::cos(turn) - z * std::sin(turn), -HalfDeep + y * std::sin(turn) + z * std::cos(turn)}, true);
}

// ---- coins, gems, trophies and medals: up to 300 units high, around the origin

static Near coin(Point p) {
    Near near;
    const float away = length(p.X, p.Y);
    near.Add(slab(away - 138 + 0.9f * std::sin(std::atan2(p.Y, p.X) * 60) * step(10, 20, 26 - std::abs(p.Z)), p.Z, 24, 8), Coined);
    near.Away = std::max(near.Away, -slab(away - 108, p.Z - 32, 19, 6));
    const float dome = 6 + 17 * (1 - away * away / 11000);
    const float posts = std::min(box2(p.X, p.Y + 14, 9, 58, 9), box2(std::abs(p.X) - 38, p.Y + 14, 9, 58, 9));
    near.Add(softMax(away - 106, std::abs(p.Z) - dome, 3), Coined);
    near.Add(softMax(std::min(posts, box2(p.X, p.Y - 60, 52, 8, 7)), std::abs(p.Z) - dome - 8, 7), Bronze);
    return near;
}

/// A cut gem, seen from the side.
static Near gem(Point p) {
    float solid = p.Y - 92;
    for (int i = 0; i < 8; ++i) {
        const float turn = (static_cast<float>(i) + 0.5f) * std::numbers::pi_v<float> / 4, out = p.X * std::sin(turn) + p.Z * std::cos(turn);
        const float between = turn + std::numbers::pi_v<float> / 8, star = p.X * std::sin(between) + p.Z * std::cos(between);
        solid = std::max({solid, out * 0.68f + p.Y * 0.73f - 119, out * 0.77f - p.Y * 0.64f - 94, star * 0.5f + p.Y * 0.866f - 112,
                          star * 0.83f - p.Y * 0.56f - 105});
    }
    return {solid, Emerald};
}

/// A gem seen from above, which can have any colour.
static Near jewel(Point p) { return {gem({p.X, p.Z, -p.Y}).Away, Jewel}; }

static Near trophy(Point p) {
    Near near;
    const float away = length(p.X, p.Z);
    const float wide = p.Y > -30 ? 34 + 44 * std::sqrt(std::clamp((p.Y + 30) / 150, 0.f, 1.f)) : 34 - (-30 - p.Y) * 1.3f;
    near.Add(softMax((away - wide) * 0.75f, std::abs(p.Y - 50) - 88, 8), Gold);
    near.Add(length(away - 78, p.Y - 136) - 9, Gold);
    near.Away = std::max(near.Away, -softMax((away - wide + 10) * 0.75f, -p.Y, 6));
    near.Add(length(box2(std::abs(p.X) - 84, p.Y - 72, 38, 44, 34), p.Z) - 10, Gold);
    near.Add(std::max(away - 13 - 20 * bump(p.Y + 92, 16) - 8 * bump(p.Y + 50, 7), std::abs(p.Y + 62) - 38) * 0.7f, Gold);
    near.Add(slab(away - 64, p.Y + 117, 19, 7), Maroon);
    near.Add(slab(away - 60, p.Y + 96, 5, 4), Gold);
    near.Add(softMax(star(p.X, p.Y - 62, 34), std::abs(p.Z - 66) - 16, 5), Gold);
    return near;
}

static Near goldStar(Point p) {
    const float flat = star(p.X, p.Y + 8, 138);
    return {softMax(flat * 0.6f + std::abs(p.Z) * 0.8f - 8, flat - 6, 14) - 5, Gold};
}

static Near crown(Point p) {
    Near near;
    const float side = std::abs(p.X), peak = std::abs(std::fmod(side / 56, 2.f) - 1), front = p.Z - 40 * (1 - side * side / 16000);
    const float flat = std::max({(p.Y + 28 - 104 * peak) * 0.5f, side - 116 - p.Y * 0.12f, -100 - p.Y});
    near.Add(slab(flat, front, 16, 8) * 0.8f, Gold);
    near.Add(slab(std::max(side - 112, std::abs(p.Y + 84) - 17), front, 24, 8) * 0.8f, Gold);
    near.Add((Point{side - 112, p.Y - 88, p.Z}).Length() - 19, Gold);
    near.Add((Point{p.X, p.Y - 92, p.Z - 40}).Length() - 21, Gold);
    near.Add((Point{side - 56, p.Y + 84, front - 20}).Length() - 13, Leather);
    near.Add((Point{p.X, p.Y + 26, front - 12}).Length() - 20, Leather);
    return near;
}

static Near medal(Point p) {
    Near near;
    for (const float side : {-1.f, 1.f}) {
        const float turn = side * 0.5f, x = p.X - side * 44, y = p.Y - 76;
        near.Add(box({x * std::cos(turn) - y * std::sin(turn), x * std::sin(turn) + y * std::cos(turn), p.Z + 12 + side * 5}, {32, 68, 6}, 4),
                 side < 0 ? Blue : Maroon);
    }
    const float away = length(p.X, p.Y + 46);
    near.Add(slab(away - 92, p.Z, 14, 6), Gold);
    near.Add(length(away - 86, p.Z - 12) - 9, Gold);
    near.Add(softMax(star(p.X, p.Y + 48, 62), p.Z - 30 + away * 0.2f, 4), Gold);
    return near;
}

static float crest(Point p) {
    if (p.Y < -146) return length(p.X, p.Y + 146); // below the tip of the shield
    const float half = 128 * (1 - std::pow(std::clamp((40 - p.Y) / 186, 0.f, 1.f), 2.1f));
    return softMax((std::abs(p.X) - half) * 0.8f, p.Y - 138 - 0.0009f * p.X * p.X, 12);
}

static Near shieldRim(Point p) {
    const float flat = crest(p);
    Near near{slab(std::abs(flat + 15) - 15, p.Z, 24 - 0.8f * std::abs(flat + 15), 7) * 0.8f, Steel};
    near.Add(slab(flat, p.Z + 12, 10, 4), Steel);
    return near;
}

static Near shield(Point p) {
    const float flat = crest(p) + 30;
    return {softMax(flat, std::abs(p.Z) - 8 - 16 * (1 - std::abs(p.X) / 110) - 5 * step(0, 30, -flat), 5) * 0.8f, Cloth};
}

/// Two crossed bats, for the background of a shield.
static Near bats(Point p) {
    Near near;
    for (const float side : {-1.f, 1.f}) {
        const float turn = side * 0.96f, x = p.X * std::cos(turn) - p.Y * std::sin(turn), y = p.X * std::sin(turn) + p.Y * std::cos(turn),
                    z = p.Z + side * 16;
        near.Add(box({x, y - 104, z}, {30, 98, 12 + 7 * (1 - std::abs(x) / 30)}, 9) * 0.8f, Willow);
        near.Add(box({x, y - 150, z}, {31, 11, 20}, 5), Maroon);
        const Stuff grip = std::sin(y * 0.36f) > 0 ? Maroon : Leather; // wound with tape
        near.Add(length(x, z) - 13 + std::max(0.f, std::abs(y + 90) - 96), y < -172 ? Gold : grip);
    }
    return near;
}

/// Two laurel branches around a shield, for the upper leagues. They don't meet at the top.
static Near laurel(Point p) {
    Near near;
    const float side = std::abs(p.X), round = std::atan2(side, p.Y), away = length(side, p.Y); // `round`: angle from 0 at the top to pi at the bottom
    constexpr float Leaf = 0.25f;
    for (const float row : {-1.f, 1.f})
        for (const float next : {0.f, 1.f}) {
            const float at = (std::clamp(std::floor(round / Leaf), 3.f, 9.f) + next + 0.25f * row) * Leaf;
            const float x = side - (176 + 15 * row) * std::sin(at), y = p.Y - (176 + 15 * row) * std::cos(at);
            const float turn = at + 0.5f * row, along = y * std::sin(turn) - x * std::cos(turn), across = x * std::sin(turn) + y * std::cos(turn);
            near.Add(slab((length(along, across * 2.5f) - 33) * 0.42f, p.Z, 15 - 0.7f * std::abs(across), 4) * 0.8f, Gold);
        }
    near.Add(std::max(length(away - 176, p.Z) - 5, (0.7f - round) * 176), Gold);
    return near;
}

/// The stand that holds a shield. Its lower edge is at y = 0.
static Near cradle(Point p) {
    Near near;
    const float away = length(p.X, p.Z), side = std::abs(p.X);
    near.Add(slab(away - 70, p.Y - 5, 6, 4), Gold);
    near.Add(slab(away - 48, p.Y - 15, 6, 4), Gold);
    const Point from{6, 20, 26}, way{46, 34, -4}, to = Point{side, p.Y, p.Z} - from;
    const float along = std::clamp(Dot(to, way) / Dot(way, way), 0.f, 1.f);
    near.Add((to - way * along).Length() - 8 - 2 * along, Gold);
    near.Add((to - way * 1.08f).Length() - 12, Gold);
    return near;
}

/// A podium for a prize. Its upper side is at y = 0.
static Near podium(Point p) {
    Near near;
    const float away = length(p.X, p.Z);
    near.Add(slab(away - 200, p.Y + 18, 15, 7), Blue);
    near.Add(length(away - 200, p.Y + 5) - 6, Gold);
    near.Add(slab(away - 216, p.Y + 46, 15, 7), Blue);
    near.Add(length(away - 216, p.Y + 34) - 5, Gold);
    near.Add(slab(away - 182, p.Y + 4, 4.5f, 2), Polished);
    return near;
}

// ---- light

struct Look {
    Point Colour;
    float Gloss = 0;
};

static Point mix(Point a, Point b, float t) { return a + (b - a) * std::clamp(t, 0.f, 1.f); }

static const Point Sun = Point{-0.5f, 0.78f, 0.62f}.Normalised(), Lamp = Point{0.85f, 0.3f, -0.35f}.Normalised();

/// Brightness of the surroundings that polished metal reflects: a bright sky, the dark stands, and the ground.
static float mirrored(Point way) {
    const float up = way.Y + 0.25f * way.X;
    return 0.66f + 0.34f * step(0.1f, 0.6f, up) - 0.34f * bump(up - 0.12f, 0.13f) - 0.22f * step(-0.45f, -0.95f, up) +
           0.5f * std::pow(std::max(0.f, Dot(way, Sun)), 12.f);
}

/// Returns the look of a point. `out`: the surface's normal. `view`: direction of the ray. `open`: from 0 (surrounded by other parts) to 1.
/// `sunlight`: from 0 (in the shadow of another part) to 1.
static Look lit(Stuff of, Point at, Point out, Point view, float open, float sunlight) {
    const Point way = view - out * (2 * Dot(view, out));
    const float sun = std::max(0.f, Dot(out, Sun) * 0.8f + 0.2f) * sunlight, sky = 0.5f + 0.5f * out.Y, edge = std::pow(1 + Dot(view, out), 3.f);
    const float shine = std::pow(std::max(0.f, Dot(way, Sun)), 28.f) * sunlight, lamp = std::max(0.f, Dot(out, Lamp)) * edge * open;
    const Point light = mix(Point{0.3f, 0.27f, 0.42f}, Point{0.5f, 0.52f, 0.62f}, sky) * open + Point{0.62f, 0.57f, 0.47f} * sun;
    const auto metal = [&](Point dark, Point middle, Point bright, float sheen = 0) {
        const float seen = sheen + mirrored(way) * (0.45f + 0.55f * open) * (0.7f + 0.3f * sunlight);
        return Look{seen < 0.6f ? mix(dark, middle, seen / 0.6f) : mix(middle, bright, (seen - 0.6f) / 0.5f)};
    };
    switch (of) {
    case Cloth:
        return {light, 0.5f * shine + 0.7f * lamp +
                           (0.14f * step(0.3f, 0.95f, out.Y) + 0.22f * bump(out.Y - 0.72f, 0.07f) * step(0.1f, 0.4f, out.Z)) * sunlight};
    case Trim: return {light * 1.04f, 0.4f * shine + 0.5f * lamp};
    case Strap: {
        const bool isStitch = std::abs(std::abs(std::abs(at.X) - StrapAt) - 11.5f) < 1.3f && std::sin((at.Y - at.Z) * 0.62f) > -0.2f;
        return {light * (isStitch ? 0.66f : 1.04f), 0.4f * shine + 0.5f * lamp};
    }
    case Steel: return metal({0.4f, 0.4f, 0.5f}, {0.84f, 0.84f, 0.88f}, {1.f, 1.f, 1.f});
    case Bronze: return metal({0.3f, 0.1f, 0.f}, {0.72f, 0.33f, 0.04f}, {1.f, 0.7f, 0.25f});
    case Leather: return {light * Point{0.86f, 0.13f, 0.13f} + Point{1, 0.9f, 0.85f} * (0.75f * shine + 0.5f * lamp)};
    case Groove: return {light * Point{0.4f, 0.05f, 0.08f}};
    case Thread: return {light * Point{1, 0.94f, 0.8f}};
    case Maroon: return {light * Point{0.66f, 0.14f, 0.18f} + Point{1, 0.9f, 0.85f} * (0.6f * shine + 0.4f * lamp)};
    case Willow: return {light * Point{1.25f, 1.02f, 0.64f} * (0.94f + 0.06f * std::sin((at.X + at.Y) * 0.5f)) + Point{1, 1, 1} * (0.3f * shine)};
    case Blue: return {light * Point{0.2f, 0.3f, 0.66f} + Point{0.5f, 0.6f, 1} * (0.5f * lamp + 0.3f * shine)};
    case Polished: // reflects the sky in its upper half
        return {mix(mix({0.24f, 0.39f, 0.88f}, {0.56f, 0.74f, 1}, 0.5f - at.Z / 200), {1, 1, 1}, 0.5f * bump(at.X * 0.5f + at.Z + 60, 14)) * (0.8f + 0.2f * open)};
    case Jewel: {
        const float tone = step(0.2f, 0.8f, 0.5f + 0.5f * std::sin(out.X * 6.1f + out.Y * 4.3f));
        return {Point{1, 1, 1} * (0.5f + 0.5f * tone) + Point{1, 1, 1} * (0.6f * shine)};
    }
    case Emerald: {
        // Each facet has a single tone, as if it reflected light from another side of the gem.
        const float tone = step(0.1f, 0.9f, 0.5f + 0.5f * std::sin(out.X * 9.1f + out.Y * 5.3f + out.Z * 6.9f)), high = (at.Y + 130) / 260;
        const Point stone = mix(mix({0.f, 0.38f, 0.36f}, {0.12f, 0.95f, 0.65f}, tone), mix({0.06f, 0.74f, 0.56f}, {0.86f, 1.f, 0.94f}, tone), high);
        return {stone + Point{1, 1, 1} * (0.9f * std::pow(std::max(0.f, Dot(way, Sun)), 6.f) + 0.3f * lamp)};
    }
    case Lining: { // quilted, and lit by the prizes below it
        const float seam = std::min(std::abs(std::sin((at.X + at.Y) * 0.075f)), std::abs(std::sin((at.X - at.Y) * 0.075f)));
        return {mix({1.f, 0.8f, 0.32f}, {0.55f, 0.13f, 0.26f}, (at.Y - 80) / 190) * (0.8f + 0.2f * step(0.f, 0.3f, seam))};
    }
    case Coined: { // a flat side reflects the light in stripes
        const float across = at.X * 0.62f + at.Y * 0.78f;
        return metal({0.55f, 0.22f, 0.02f}, {1.f, 0.74f, 0.12f}, {1.f, 0.98f, 0.74f},
                     0.34f * bump(across - 42, 20) + 0.26f * bump(across + 14, 7) - 0.14f * step(20, 150, -across));
    }
    case Loot:
    case Gold: break;
    }
    return metal({0.55f, 0.22f, 0.02f}, {1.f, 0.75f, 0.13f}, {1.f, 0.98f, 0.72f});
}

// ---- rendering

using Thing = std::function<Near(Point)>;

struct Camera {
    Point Right, Up, Into;
    Camera(float yaw, float pitch) {
        yaw *= Engine::DegreesToRadians, pitch *= Engine::DegreesToRadians;
        Into = {-std::sin(yaw) * std::cos(pitch), -std::sin(pitch), -std::cos(yaw) * std::cos(pitch)};
        Right = {std::cos(yaw), 0, -std::sin(yaw)};
        Up = {-std::sin(yaw) * std::sin(pitch), std::cos(pitch), -std::cos(yaw) * std::sin(pitch)};
    }
};

struct Sample {
    bool IsHit = false;
    float Beside = 1e9f; // the smallest distance between ray and model
    Stuff Of = Cloth; // material at the hit, or at the smallest distance
    Look Seen;
};

/// Follows the ray through a point of the picture, in steps that are shorter than the distance to the model.
static Sample see(const Thing& thing, const Camera& camera, float x, float y) {
    Sample sample;
    const Point eye = camera.Into * -1400, on = camera.Right * x + camera.Up * y, view = (on - eye).Normalised();
    Point at = eye;
    for (float gone = 900; gone < 1900;) { // all models are within 500 units of their origin
        at = eye + view * gone;
        const Near near = thing(at);
        if (near.Away < sample.Beside) {
            sample.Beside = near.Away;
            sample.Of = near.Of;
        }
        if (near.Away < 0.05f) {
            sample.IsHit = true;
            break;
        }
        gone += std::max(0.05f, near.Away * 0.7f);
    }
    if (!sample.IsHit) return sample;
    const auto away = [&](Point p) { return thing(p).Away; };
    const float e = 0.6f;
    const Point out = Point{away(at + Point{e, 0, 0}) - away(at - Point{e, 0, 0}), away(at + Point{0, e, 0}) - away(at - Point{0, e, 0}),
                            away(at + Point{0, 0, e}) - away(at - Point{0, 0, e})}
                          .Normalised();
    float closed = 0, sunlight = 1; // `closed`: how much the surroundings darken the point
    for (const float far : {4.f, 10.f, 20.f, 36.f}) closed += std::max(0.f, far - away(at + out * far)) / far * 0.22f;
    for (float far = 5; far < 160;) {
        const float free = away(at + out * 1.5f + Sun * far);
        sunlight = std::min(sunlight, std::max(0.f, 0.5f + 5 * free / far));
        far += std::clamp(free * 0.7f, 3.f, 16.f);
    }
    sample.Seen = lit(sample.Of, at, out, view, std::clamp(1 - closed, 0.f, 1.f), step(0, 1, sunlight));
    return sample;
}

struct Kind {
    std::string_view Name;
    Thing Shape;
    Camera From;
    float Rim; // width of the model's dark edge
    Point Edge;
};

static const Point Night{0.2f, 0.18f, 0.28f}, Rust{0.36f, 0.13f, 0.02f};
static const Camera Bags(-13, 20);
static const Kind Kinds[] = {{"BagBody", bagBody, Bags, 3.5f, Night},
                             {"BagInside", bagBody, Bags, 3.5f, Night},
                             {"BagLid", [](Point p) { return bagLid(p, false); }, Bags, 3.5f, Night},
                             {"BagFlap", bagFlap, Bags, 3.5f, Night},
                             {"Coin", coin, {-22, 12}, 5, Rust},
                             {"Gem", gem, {-10, 12}, 6, {0, 0.2f, 0.22f}},
                             {"Jewel", jewel, {0, 0}, 16, Night},
                             {"Crown", crown, {0, 10}, 8, Rust},
                             {"Medal", medal, {0, 0}, 8, Rust},
                             {"Trophy", trophy, {-8, 12}, 6, Rust},
                             {"Ball", ball, {0, 0}, 6, {0.28f, 0.02f, 0.07f}},
                             {"GoldStar", goldStar, {0, 0}, 7, Rust},
                             {"ShieldRim", shieldRim, {0, 0}, 6, Night},
                             {"Bats", bats, {0, 0}, 5, Rust},
                             {"Laurel", laurel, {0, 0}, 5, Rust},
                             {"Cradle", cradle, {0, 20}, 5, Rust},
                             {"Podium", podium, {0, 20}, 4, {0.05f, 0.06f, 0.2f}},
                             {"Shield", shield, {0, 0}, 4, Night}};

/// The sum of the rays that show something in the wanted layer.
struct Pixel {
    Point Colour;
    float Alpha = 0;
    void Add(Point one, float strength) {
        Colour += Point{std::clamp(one.X, 0.f, 1.f), std::clamp(one.Y, 0.f, 1.f), std::clamp(one.Z, 0.f, 1.f)} * strength;
        Alpha += strength;
    }
};

static void addRay(Pixel& pixel, const Kind& kind, std::string_view layer, const Sample& one) {
    const bool isInside = (one.Of == Lining || one.Of == Loot);
    if (kind.Name == "BagInside" ? !isInside : kind.Name == "BagBody" && isInside) return;
    const bool isTrim = one.Of == Trim || one.Of == Strap, isDyed = isTrim || one.Of == Cloth;
    if (!one.IsHit) {
        if (one.Beside < kind.Rim && layer != "trim" && (layer != "gloss" || isInside)) pixel.Add(kind.Edge, 1);
    } else if (layer == "gloss" && isDyed) pixel.Add({1, 0.98f, 0.9f}, std::clamp(one.Seen.Gloss, 0.f, 0.9f));
    else if (layer != "trim" || isTrim) pixel.Add(one.Seen.Colour, 1);
}

/// `left` and `top` in units of the model, `width` and `height` in pixels, `scale` in pixels per unit.
static void render(const Kind& kind, std::string_view layer, float left, float top, int width, int height, float scale) {
    constexpr int Fine = 3; // a pixel has 3 x 3 rays
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            Pixel pixel;
            for (int i = 0; i < Fine * Fine; ++i) {
                const float x = left + (static_cast<float>(column) + (static_cast<float>(i % Fine) + 0.5f) / Fine) / scale;
                const float y = top - (static_cast<float>(row) + (static_cast<float>(i / Fine) + 0.5f) / Fine) / scale;
                addRay(pixel, kind, layer, see(kind.Shape, kind.From, x, y));
            }
            const Point colour = pixel.Alpha > 0 ? pixel.Colour / pixel.Alpha : Point{};
            for (const float part : {colour.X, colour.Y, colour.Z, pixel.Alpha / (Fine * Fine)})
                std::putchar(static_cast<int>(std::lround(part * 255)));
        }
}

int main(int count, char** words) {
    if (count != 8) return 1;
    const auto kind = std::ranges::find(Kinds, std::string_view(words[1]), &Kind::Name);
    if (kind == std::end(Kinds)) return 1;
    const auto number = [&](int place) { return std::strtof(words[place], nullptr); };
    render(*kind, words[2], number(3), number(4), std::atoi(words[5]), std::atoi(words[6]), number(7));
}
