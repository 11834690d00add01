/*
 * Builds what stands on or beyond the water and registers it by name: a quay, a boat, a lighthouse
 * and a Ferris wheel. Small local functions turn measurements into faces or turned outlines, using
 * whatever `Place` was set last. Flat parts in front of each other have slightly different z
 * values, because in one plane they would flicker.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// A quay of a town on the far shore: a dark wall with warm lamps that are reflected in the waves.
static void quay(MeshBuilder& b, const Matrix4& at, Colour wall, Colour light, Chance& chance) {
    // `Sea`, `Slope`: height and slope of the sea at this distance, as built by `Stadium::water`
    constexpr float Wide = 29, High = 3, Sea = 16.1f, Slope = 16 / 190.f, Before = 13;
    // Heights below are relative to the sea, so 0 is the water at the quay.
    b.Place = at * Placed({0, Sea, 0});
    const auto band = [&](float middle, float wide, float low, float high, float before, Colour tint) {
        // Starts at the +x end and runs towards -x, so that the rectangle faces the field.
        b.Tint = tint;
        b.Sheet({middle + wide / 2, low, before}, {-wide, 0, 0}, {0, high - low, 0});
    };
    band(0, Wide, -2, High, Before, wall); // covers the base of the towers
    band(0, Wide, High, High + 0.5f, Before, Shade(wall, 1.7f));
    for (const float lamp : {-0.36f, -0.12f, 0.12f, 0.36f}) {
        band(lamp * Wide, 1.4f, High - 1.9f, High - 0.5f, Before + 0.3f, light);
        const float far = chance(90, 170);
        // Strips of light from the quay towards the field. A step is at least 10 and a strip at
        // most 8 deep, so there is dark water between them. With these ranges a lamp gets 5 to 16
        // strips.
        for (float away = Before + 2; away < far; away += chance(10, 16)) {
            // `faded` approaches 1 at the end of the reflection. There the strips have half the
            // width and are mostly mixed with the colour of the water.
            const float faded = away / far, wide = chance(2, 5) * (1 - 0.5f * faded), deep = chance(5, 8);
            // Moves the strips towards the middle as they come nearer: the lamp at 10.44 has its
            // reflection near 7.9 at a distance of 100.
            const float middle = (lamp * Wide + chance(-0.7f, 0.7f)) * (1 - away / 410); // the reflection looks vertical when seen from the field
            b.Tint = Colour::Mix(light, {0.62f, 0.44f, 0.72f}, 0.1f + 0.7f * faded);
            // Starts at the near edge and goes back up the slope, 0.3 above the water. For `away`
            // = 15 and `deep` = 5, the height goes from -1.38 to -0.96.
            b.Sheet({middle + wide / 2, 0.3f - Slope * (away + deep), away + deep}, {-wide, 0, 0}, {0, Slope * deep, -deep});
        }
    }
}
static const Thing knownQuay("quay", quay, {.Turns = 0, .IsInRow = true, .Shines = true});

static void boat(MeshBuilder& b, const Matrix4& at, Colour hull, Colour sail, Chance& chance) {
    b.Tint = hull;
    // Stretches the round outline into a hull 3.4 wide and about 8.8 long.
    b.Place = at * Matrix4::Placed({0, 0.2f, 0}, {}, {1, 0.6f, 2.6f});
    b.Turned({{0, 0}, {1.2f, 0.4f}, {1.7f, 1.8f}, {0, 1.9f}}, 10);
    b.Tint = {0.5f, 0.36f, 0.24f};
    b.Place = at * Placed({0, 1, 0});
    b.Tube(0.12f, 0.08f, 8, 6);
    b.Tint = Colour::Mix(hull, sail, 0.7f);
    // The rim needs the same scale as the hull. Its height is that of the hull's widest point: 0.2
    // + 0.6 * 1.8 = 1.28.
    b.Place = at * Matrix4::Placed({0, 1.28f, 0}, {}, {1, 0.6f, 2.6f});
    b.Turned({{1.62f, -0.25f}, {1.8f, 0.12f}, {1.5f, 0.12f}}, 10);
    const Colour cloth = Shade(sail, chance(0.9f, 1.05f));
    b.Place = at;
    const auto spread = [&](float mast, float top, float out, float low, Colour tint) { // a curved sail with a stripe
        constexpr int Parts = 5;
        const auto edge = [&](int part) {
            const float up = static_cast<float>(part) / Parts;
            // The free edge of the sail, from `out` at the bottom to the mast at the top. The
            // second factor makes it bulge: at 40 percent of the height it is 0.73 of `out` from
            // the mast instead of 0.6.
            return Vector3{0, low + (top - low) * up, mast + out * (1 - up) * (1 + 0.55f * up)};
        };
        for (int part = 0; part < Parts; ++part) {
            const Vector3 a = edge(part), z = edge(part + 1), foot{0, a.Y, mast}, head{0, z.Y, mast};
            b.Tint = part == 2 ? Colour::Mix(hull, tint, 0.25f) : tint;
            // Both orders of the corners, because the sail has no thickness and is seen from both
            // sides. In the last part two corners coincide at the top, which leaves a triangle.
            b.Face(foot, head, z, a);
            b.Face(a, z, head, foot);
        }
    };
    // Ends at 9, the top of the mast, which starts at 1 and is 8 long.
    spread(-0.2f, 9, -3.4f, 2.3f, cloth);
    spread(0.3f, 7.6f, 2.8f, 2.3f, Shade(cloth, 0.9f));
}
// The boat is rotated, because its sail would otherwise be seen edge-on. It isn't lit by the sun (`Shines`), because the sail would be dark at dusk.
static const Thing knownBoat("boat", boat, {.Aside = 70, .Shines = true});

/// A lighthouse on a rock in the water.
static void lighthouse(MeshBuilder& b, const Matrix4& at, Colour wall, Colour band, Chance&) {
    constexpr int Rings = 5;
    constexpr float High = 3.8f;
    const auto ring = [&](float height, std::vector<Vector2> outline, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed({0, height, 0});
        b.Turned(outline, 12);
    };
    // The rock starts below the water and ends at 2, so the tower, which starts at 1.8, has no gap
    // at its foot.
    ring(-1, {{7.5f, 0}, {6, 1.8f}, {4, 2.8f}, {0, 3}}, {0.46f, 0.40f, 0.42f});
    const auto wide = [](int i) { return 2.8f - 0.24f * static_cast<float>(i); };
    // The upper radius of a section is the lower radius of the next, which makes the wall
    // continuous. An odd number of sections gives the lowest and the highest the same colour.
    for (int i = 0; i < Rings; ++i) ring(1.8f + High * static_cast<float>(i), {{wide(i), 0}, {wide(i + 1), High}}, i % 2 ? band : wall);
    const float top = 1.8f + High * Rings;
    ring(top, {{1.6f, -0.5f}, {2.5f, 0}, {2.5f, 0.4f}, {0, 0.4f}}, Shade(band, 0.8f));
    ring(top + 0.4f, {{1.3f, 0}, {1.3f, 2}}, {1.6f, 1.35f, 0.75f});
    ring(top + 2.4f, {{1.9f, 0}, {1.1f, 0.9f}, {0, 1.7f}}, band);
}
static const Thing knownLighthouse("lighthouse", lighthouse, {.ClosesView = true});

/// A Ferris wheel with many lights, on a pier.
static void wheel(MeshBuilder& b, const Matrix4& at, Colour light, Colour cabin, Chance&) {
    constexpr int Cabins = 16;
    constexpr float Radius = 17, Inner = 0.87f * Radius, Hub = 23;
    const Colour other{0.2f, 0.72f, 0.95f}, steel = Colour::Mix(cabin, {0.16f, 0.12f, 0.42f}, 0.72f);
    b.Place = at;
    // A point of the wheel, with `turn` counted in cabins: 0 is the top and 4 a quarter of the
    // circle towards +x, so `on(4, Radius)` is {17, 23, 0}.
    const auto on = [](float turn, float out, float before = 0) {
        const float angle = turn * 2 * std::numbers::pi_v<float> / Cabins;
        return Vector3{std::sin(angle) * out, Hub + std::cos(angle) * out, before};
    };
    const auto bar = [&](Vector3 from, Vector3 to, float wide, Colour tint) { // a flat bar that faces the field
        // At right angles to the bar within the plane of the wheel. The two ends must differ, or
        // there would be no direction.
        const Vector3 aside = Cross({0, 0, 1}, to - from).Normalised() * (wide / 2);
        b.Tint = tint;
        b.Face(from + aside, to + aside, to - aside, from - aside);
        b.Face(from - aside, to - aside, to + aside, from + aside);
    };
    for (int i = 0; i < Cabins; ++i) {
        const float turn = static_cast<float>(i);
        bar(on(turn, 1), on(turn, Inner), 0.3f, i % 2 ? Shade(light, 0.92f) : cabin);
        for (const float part : {0.f, 0.25f, 0.5f, 0.75f}) {
            // A quarter of the way to the next cabin, plus a little overlap to close the joints on
            // the outside of the curve.
            bar(on(turn + part, Radius), on(turn + part + 0.26f, Radius), 0.8f, light);
            bar(on(turn + part, Inner), on(turn + part + 0.26f, Inner), 0.4f, cabin);
        }
        for (const float part : {0.f, 0.5f}) {
            // A zigzag between the rings: outwards in the first half of the section and inwards in
            // the second, where the next one continues.
            bar(on(turn + part, part > 0 ? Radius : Inner), on(turn + part + 0.5f, part > 0 ? Inner : Radius), 0.24f, Shade(light, 0.85f));
            // A lamp: a square on the rim, slightly in front of it.
            bar(on(turn + part, Radius - 0.3f, 0.1f), on(turn + part, Radius + 0.3f, 0.1f), 0.6f, {1, 0.97f, 0.82f});
        }
    }
    for (const float side : {-1.f, 1.f}) {
        bar({side * 9, 1, 0.3f}, {0, Hub, 0.3f}, 1.3f, steel);
        bar({side * 9 - 0.2f, 1, 0.35f}, {-0.2f, Hub, 0.35f}, 0.35f, Colour::Mix(steel, light, 0.6f));
    }
    for (const auto& [size, before, tint] : {std::tuple(2.6f, 0.5f, cabin), std::tuple(1.9f, 0.6f, light), std::tuple(0.9f, 0.7f, other)}) {
        b.Tint = tint;
        // A disc is built lying flat, so it is turned upright to face the field. This replaces the
        // `Place` that the bars rely on, so bars must be added before it.
        b.Place = at * Matrix4::Placed({0, Hub, before}, Quaternion::FromAngles({90, 0, 0}), {1, 1, 1});
        b.Disc(size, 16);
    }
    for (int i = 0; i < Cabins; ++i) { // cabins, which hang from the rim
        // The cabin is only moved and not turned with the wheel, so it stays upright. The lowest
        // one ends at 23 - 17 - 1.5 - 1.2 = 3.3, just above the pier at 2.9.
        const Matrix4 hangs = at * Placed(on(static_cast<float>(i), Radius, 0.8f) - Vector3{0, 1.5f, 0});
        b.Place = hangs;
        b.Tint = (i % 2 ? cabin : other).WithAlpha(Polished);
        b.Turned({{0, -1.2f}, {1, -1}, {1.4f, 0}, {1.3f, 0.3f}}, 8);
        b.Turned({{1.5f, 1}, {1, 1.5f}, {0, 1.7f}}, 8);
        b.Tint = {1, 0.9f, 0.62f};
        b.Turned({{1.2f, 0.3f}, {1.2f, 1}}, 8);
    }
    const auto part = [&](const std::vector<Vector2>& outline, int sides, Colour tint) {
        b.Tint = tint;
        b.Turned(outline, sides);
    };
    // The following parts share this `Place`, since `part` sets only the tint.
    b.Place = at * Placed({0, 0, 3}, 0, {1, 1, 0.55f}); // an oval pier, also visible from above
    part({{21, -1}, {21, 2.2f}}, 24, {0.24f, 0.20f, 0.44f});
    part({{21.4f, 2.2f}, {21.4f, 2.9f}, {20.4f, 2.9f}}, 24, light);
    part({{20.4f, 2.9f}, {0, 2.9f}}, 24, {0.62f, 0.42f, 0.50f});
    b.Place = at * Placed({0, 2.9f, 5}, 45);
    part({{4.6f, 0}, {4.6f, 3}}, 4, {1, 0.78f, 0.46f}); // ticket booth
    part({{6, 3}, {0, 5.6f}}, 4, cabin);
}
static const Thing knownWheel("wheel", wheel, {.Turns = 0, .Shines = true});

}
