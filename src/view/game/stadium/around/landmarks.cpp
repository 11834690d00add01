#include "view/game/stadium/around/thing.h"

namespace View::Around {

namespace {
/// Size of the small ground `oval`. `OvalWide`, `OvalDeep`: half the width and depth of its field; `OvalLawn`: height of the field, above the crops
/// on the land around it; `OvalPieces`: number of straight pieces that form its edge.
constexpr float OvalWide = 18, OvalDeep = 13.5f, OvalLawn = 0.7f;
constexpr int OvalPieces = 36;
}

/// A striped lawn with a pitch.
static void ovalField(MeshBuilder& b, const Matrix4& at) {
    constexpr int Strips = 24;
    constexpr Colour Grass{0.30f, 0.62f, 0.20f};
    b.Tint = Grass;
    b.Place = at * Placed({0, OvalLawn - 0.1f, 0}, 0, {OvalWide + 0.2f, 1, OvalDeep + 0.2f});
    b.Disc(1, OvalPieces);
    b.Place = at;
    // skips the outermost strips, which are triangles; the first one would have no normal
    for (int strip = 1; strip < Strips - 1; ++strip) {
        const auto edge = [&](int number, float side) {
            const float x = 2 * static_cast<float>(number) / Strips - 1;
            return Vector3{x * OvalWide, OvalLawn, side * OvalDeep * std::sqrt(1 - x * x)};
        };
        b.Tint = strip / 2 % 2 ? Grass : Colour{0.42f, 0.76f, 0.27f};
        b.Face(edge(strip, -1), edge(strip, 1), edge(strip + 1, 1), edge(strip + 1, -1));
    }
    b.Tint = {0.90f, 0.74f, 0.48f};
    b.Sheet({-1.5f, OvalLawn + 0.1f, -4.6f}, {3, 0, 0}, {0, 0, 9.2f});
    b.Tint = {1, 1, 1};
    for (const float crease : {-3.7f, 3.7f}) b.Sheet({-1.5f, OvalLawn + 0.2f, crease - 0.15f}, {3, 0, 0}, {0, 0, 0.3f});
}

/// A complete small cricket ground, seen from high above: field, boundary rope, and stands with roofs in two colours.
static void oval(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    ovalField(b, at);
    b.Place = at;
    const auto on = [](int piece, float out, float up) {
        const float angle = static_cast<float>(piece) * 2 * std::numbers::pi_v<float> / OvalPieces;
        return Vector3{std::sin(angle) * (OvalWide + out), up, std::cos(angle) * (OvalDeep + out)};
    };
    const auto ring = [&](int piece, float from, float low, float to, float high, Colour tint) {
        b.Tint = tint;
        b.Face(on(piece, from, low), on(piece, to, high), on(piece + 1, to, high), on(piece + 1, from, low));
    };
    for (int piece = 0; piece < OvalPieces; ++piece) {
        const Colour roof = piece / 2 % 2 ? one : other;
        ring(piece, -1.1f, OvalLawn + 0.1f, -0.6f, OvalLawn + 0.1f, {1, 1, 1}); // boundary rope
        ring(piece, -0.1f, OvalLawn, 0.3f, 1.6f, other);
        for (int row = 0; row < 3; ++row) {
            const float out = 0.3f + 0.8f * static_cast<float>(row), up = 1.6f + 0.6f * static_cast<float>(row);
            const float light = chance(0.8f, 1);
            ring(piece, out, up, out + 0.8f, up + 0.6f, Shade(Colour::Mix(other, {0.25f, 0.45f, 0.85f}, chance(0.2f, 0.9f)), light));
        }
        ring(piece, 2.2f, 4.8f, 4.8f, 4.2f, roof);
        b.Tint = Shade(roof, 0.8f);
        b.Face(on(piece + 1, 4.6f, 0), on(piece + 1, 4.6f, 4.2f), on(piece, 4.6f, 4.2f), on(piece, 4.6f, 0));
    }
}
static const Thing knownOval("oval", oval, {.Turns = 0, .IsInRow = true, .ClosesView = true, .Wide = 20, .High = 4, .Walls = 22});

/// One point of a crown on a roof, with a jewel on top.
static void crown(MeshBuilder& b, const Matrix4& at, Colour gold, Colour jewel, Chance&) {
    // `Foot`: height above the ground, at the roof of a stand with three tiers; `Band`: height of the band below the point
    constexpr float Foot = 28, Wide = 10.2f, High = 14, Band = 2.4f;
    constexpr int Parts = 4, Lamps = 8;
    b.Place = at;
    const auto edge = [](auto part, float side) { // concave sides
        const float up = static_cast<float>(part) / Parts;
        return Vector3{side * Wide * std::pow(1 - up, 2.2f), Foot + Band + (High - Band) * up, 0.8f * (1 - up) * (1 - std::abs(side))};
    };
    for (const float side : {1.f, -1.f}) {
        const auto panel = [&](float from, float to, Colour tint) { // a part of one half; `from`, `to`: 0 in the middle, 1 at the edge
            b.Tint = Shade(tint, side > 0 ? 1.05f : 0.74f).WithAlpha(Polished);
            const float left = side > 0 ? to : -from, right = side > 0 ? from : -to;
            b.Sheet({left * Wide, Foot, 0}, {(right - left) * Wide, 0, 0}, {0, Band, 0}, {0, 0.9f}, {1, 1});
            for (int part = 0; part < Parts; ++part)
                b.Face(edge(part, left), edge(part + 1, left), edge(part + 1, right), edge(part, right),
                       {0, 0.9f * (1 - static_cast<float>(part + 1) / Parts)}, {1, 0.9f * (1 - static_cast<float>(part) / Parts)});
        };
        panel(0, 0.34f, gold);
        panel(0.34f, 0.68f, Shade(jewel, 0.8f));
        panel(0.68f, 1, gold);
        b.Tint = {1, 0.95f, 0.74f};
        for (int lamp = 0; lamp < Lamps; ++lamp) {
            const Vector3 place = edge(Parts * static_cast<float>(lamp) / Lamps, side);
            b.Sheet(place + Vector3{0.26f, -0.26f, 0.3f}, {-0.52f, 0, 0}, {0, 0.52f, 0});
        }
    }
    b.Tint = jewel.WithAlpha(Polished);
    b.Place = at * Placed({0, Foot + High + 0.6f, 0});
    b.Ball(1.1f, 10);
}
static const Thing knownCrown("crown", crown, {.Turns = 0, .IsInRow = true, .Shines = true});

namespace {
/// Size of the great crown. `CrownWide`: its radius; `CrownDeep`: its depth divided by its width; `CrownBand`: height of the band below the points.
constexpr float CrownWide = 4.9f, CrownDeep = 0.5f, CrownBand = 2;
}

/// A pedestal with a golden wicket on its front. `top`: its height.
static void pedestal(MeshBuilder& b, const Matrix4& at, float top, Colour gold, Colour stone) {
    const auto block = [&](float low, float high, float wide, float deep, Colour tint) {
        Box(b, at, {0, (low + high) / 2, 0}, {wide, high - low, deep}, tint.WithAlpha(Polished));
    };
    block(0, 1.5f, 12.6f, 4.2f, stone);
    block(1.5f, 1.75f, 12.8f, 4.4f, gold);
    block(1.75f, top - 0.45f, 11.2f, 3.4f, stone);
    block(top - 0.45f, top, 12, 4, gold);
    b.Place = at;
    b.Tint = gold.WithAlpha(Polished);
    for (const float stump : {-0.52f, 0.f, 0.52f}) b.Sheet({stump + 0.16f, 1.9f, 1.75f}, {-0.32f, 0, 0}, {0, 1.2f, 0});
    for (const float bail : {-0.29f, 0.29f}) b.Sheet({bail + 0.26f, 3.16f, 1.75f}, {-0.52f, 0, 0}, {0, 0.2f, 0});
}

/// The points of the great crown, and the jewels on its band.
static void crownPoints(MeshBuilder& b, const Matrix4& crown, Colour gold) {
    constexpr int Points = 10, Parts = 4;
    constexpr float High = 7.6f, Round = 2 * std::numbers::pi_v<float> / Points;
    const auto on = [](float point, float out, float height) {
        return Vector3{std::sin(point * Round) * out, height, std::cos(point * Round) * out};
    };
    const auto ball = [&](Vector3 middle, Vector3 size, Colour tint) {
        b.Tint = tint.WithAlpha(Polished);
        b.Place = crown * Placed(middle, 0, size);
        b.Ball(1, 10);
    };
    for (int i = 0; i < Points; ++i) {
        const float point = static_cast<float>(i);
        const auto edge = [&](int part, float side, float before) { // concave sides that lean outwards
            const float up = static_cast<float>(part) / Parts, half = 0.5f * std::pow(1 - up, 1.25f);
            return on(point + side * half, (1.02f + 0.3f * up * up) * CrownWide + before * (1 - up), CrownBand + (High - CrownBand) * up);
        };
        b.Place = crown;
        for (int part = 0; part < Parts; ++part) { // a fold in the middle, so that one half of the point is brighter
            const Vector2 low{0, 1 - static_cast<float>(part + 1) / Parts}, high{1, 1 - static_cast<float>(part) / Parts};
            b.Tint = Shade(gold, 1.12f).WithAlpha(Polished);
            b.Face(edge(part, 1, 0), edge(part + 1, 1, 0), edge(part + 1, 0, 0.9f), edge(part, 0, 0.9f), low, high);
            b.Tint = Shade(gold, 0.9f).WithAlpha(Polished);
            b.Face(edge(part, 0, 0.9f), edge(part + 1, 0, 0.9f), edge(part + 1, -1, 0), edge(part, -1, 0), low, high);
            b.Tint = Shade(gold, 0.62f).WithAlpha(Polished); // the point's back
            b.Face(edge(part, -1, 0), edge(part + 1, -1, 0), edge(part + 1, 1, 0), edge(part, 1, 0), low, high);
        }
        ball(on(point, 1.32f * CrownWide, High + 0.3f), {0.55f, 0.55f, 0.55f / CrownDeep}, Shade(gold, 1.25f));
        if (i > 2 && i < Points - 2) continue; // skips the jewels on the far side
        constexpr Colour Jewels[] = {{0.1f, 0.62f, 1}, {1, 0.16f, 0.34f}, {0.1f, 0.85f, 0.5f}};
        ball(on(point, 1.02f * CrownWide, 1.1f), {0.78f, 0.72f, 0.4f}, gold);
        ball(on(point, 1.05f * CrownWide, 1.1f), {0.58f, 0.52f, 0.6f}, Jewels[i % 3]);
        ball(on(point + 0.5f, 1.03f * CrownWide, 1.1f), {0.26f, 0.26f, 0.5f}, {1, 0.96f, 0.9f});
    }
}

/// A large crown on a cushion and a pedestal behind the boards. Half as deep as wide, because it is visible only from the field.
static void greatCrown(MeshBuilder& b, const Matrix4& at, Colour gold, Colour velvet, Chance&) {
    constexpr float Top = 3.9f, Wide = CrownWide; // `Top`: height of the pedestal
    const auto turned = [&](const Matrix4& place, const std::vector<Vector2>& outline, int sides, Colour tint) {
        b.Tint = tint.WithAlpha(Polished);
        b.Place = place;
        b.Turned(outline, sides);
    };
    pedestal(b, at, Top, gold, Shade(Colour::Mix(velvet, {0.5f, 0.45f, 0.8f}, 0.3f), 0.72f));

    const Matrix4 cushion = at * Placed({0, Top, 0}, 0, {1, 1, 0.45f});
    turned(cushion, {{4.9f, 0}, {5.9f, 0.3f}, {6.2f, 0.75f}, {5.9f, 1.2f}, {4.8f, 1.5f}}, 24, velvet);
    turned(cushion, {{6.1f, 0.6f}, {6.36f, 0.75f}, {6.1f, 0.9f}}, 24, gold);

    const Matrix4 crown = at * Placed({0, Top + 1.3f, 0}, 0, {1, 1, CrownDeep});
    turned(crown, {{0.86f * Wide, CrownBand}, {0.98f * Wide, 3.6f}, {0.84f * Wide, 4.9f}, {0.45f * Wide, 5.7f}, {0, 5.9f}}, 20,
           {0.86f, 0.10f, 0.26f}); // cap
    turned(crown, {{Wide, 0}, {1.02f * Wide, CrownBand}}, 30, Shade(gold, 0.86f));
    for (const float height : {0.2f, CrownBand})
        turned(
            crown,
            {{Wide, height - 0.26f}, {1.07f * Wide, height - 0.16f}, {1.09f * Wide, height}, {1.07f * Wide, height + 0.16f}, {Wide, height + 0.26f}},
            30, gold);
    crownPoints(b, crown, gold);
}
static const Thing knownGreatCrown("great crown", greatCrown, {.Turns = 0, .IsInRow = true, .Shines = true});

}
