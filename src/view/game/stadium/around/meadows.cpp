/*
 * Builds things for meadows: a tilled field, a haystack, a section of stone wall and a sheep. They
 * are simple shapes, varied by draws of `chance` for size, shade or posture. The wall is a plain
 * core with single stones before and on top of it; the sheep's parts share one placement, which
 * turns the whole animal.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// A tilled field with rows of crops, flat on the ground.
static void field(MeshBuilder& b, const Matrix4& at, Colour crop, Colour other, Chance& chance) {
    constexpr int Rows = 6;
    const float width = chance(16, 26), depth = chance(2.2f, 3.2f);
    b.Place = at;
    for (int row = 0; row < Rows; ++row) {
        b.Tint = Shade(row % 2 ? other : crop, chance(0.92f, 1.06f));
        // The field is centred in x but starts at z 0 and reaches forward: with `depth` 3 the last
        // row ends at 17.88. The missing 0.04 of a row leaves a gap before the next.
        b.Sheet({-width / 2, 0.25f, static_cast<float>(row) * depth}, {width, 0, 0}, {0, 0, depth * 0.96f});
    }
}
static const Thing knownField("field", field);

static void haystack(MeshBuilder& b, const Matrix4& at, Colour hay, Colour, Chance& chance) {
    b.Tint = Shade(hay, chance(0.9f, 1.08f));
    b.Place = at;
    b.Turned({{1.7f, 0}, {1.9f, 1.2f}, {1.2f, 2.8f}, {0, 3.9f}}, 8);
}
static const Thing knownHaystack("haystack", haystack, {.Wide = 2.2f, .High = 3});

/// A section of a dry stone wall between meadows. Several sections in a row form a long wall.
static void fieldWall(MeshBuilder& b, const Matrix4& at, Colour stone, Colour, Chance& chance) {
    constexpr float Wide = 12.2f, High = 1.3f, Thick = 0.9f;
    constexpr int Stones = 9, Rows = 2;
    // A dark core, which shows between the lighter stones.
    Box(b, at, {0, High / 2, 0}, {Wide, High, Thick}, Shade(stone, 0.62f));
    b.Place = at;
    for (int row = 0; row < Rows; ++row)
        for (int i = 0; i < Stones; ++i) {
            // The upper row is shifted by 0.35 of a stone, about 0.47, so that the joints don't
            // line up. Its last stone sticks out at the far end by 0.26 to 0.41, where it can fill
            // the gap at the start of an adjoining section.
            const float step = Wide / Stones, left = Wide / 2 - (static_cast<float>(i) + (row ? 0.35f : 0)) * step, tall = High / Rows;
            b.Tint = Shade(stone, chance(0.8f, 1.15f));
            b.Sheet({left, static_cast<float>(row) * tall + 0.05f, Thick / 2 + 0.06f}, {-step * chance(0.84f, 0.95f), 0, 0}, {0, tall * 0.88f, 0});
        }
    for (int i = 0; i < Stones; ++i) { // stones of different heights on top
        const float step = Wide / Stones, high = chance(0.25f, 0.5f);
        b.Tint = Shade(stone, chance(0.95f, 1.25f));
        b.Place = at * Placed({(static_cast<float>(i) + 0.5f) * step - Wide / 2, High + high / 2, 0}, chance(-6, 6));
        b.Box({step * 0.9f, high, Thick + 0.2f});
    }
}
static const Thing knownFieldWall("field wall", fieldWall, {.Turns = 0, .IsInRow = true, .ClosesView = true});

/// A sheep made of balls of wool. About half of them graze.
static void sheep(MeshBuilder& b, const Matrix4& at, Colour wool, Colour face, Chance& chance) {
    const Matrix4 stands = at * Placed({}, chance(0, 360));
    const Colour own = Shade(wool, chance(1.12f, 1.25f));
    const auto puff = [&](Vector3 place, float size, float light) {
        b.Tint = Shade(own, light);
        b.Place = stands * Placed(place, 0, Vector3{1, 1, 1} * size);
        b.Turned({{0.6f, -0.75f}, {1, -0.1f}, {0.78f, 0.62f}, {0, 1}}, 8);
    };
    for (const float side : {-0.24f, 0.24f}) {
        for (const float end : {-0.52f, 0.45f}) {
            puff({side, 0.95f, end}, 0.5f, 0.93f);
            // `puff` has changed `Tint` and `Place`, so the leg sets its own. It is 0.7 high and
            // ends inside the wool, which starts at 0.95 - 0.75 * 0.5 = 0.575.
            b.Tint = face;
            b.Place = stands * Placed({side, 0, end});
            b.Turned({{0.1f, 0}, {0.12f, 0.7f}}, 4);
        }
        puff({0.5f * side, 1.16f, side}, 0.54f, 1);
    }
    const bool isGrazing = chance(0, 1) < 0.5f;
    const Vector3 neck = isGrazing ? Vector3{0, 0.85f, 0.95f} : Vector3{0, 1.32f, 0.85f};
    puff(neck, 0.34f, 1);
    // The head's own y axis points to the muzzle, 0.92 away. At 150 degrees the muzzle is about
    // 0.05 above the ground, at 108 degrees about 1.04. The ears below use this placement too.
    const Matrix4 head = stands * Matrix4::Placed(neck, Quaternion::FromAngles({isGrazing ? 150.f : 108.f, 0, 0}), {1, 1, 1});
    b.Place = head;
    b.Tint = face;
    b.Turned({{0.22f, 0.1f}, {0.29f, 0.4f}, {0.2f, 0.82f}, {0, 0.92f}}, 6);
    for (const float side : {-1.f, 1.f}) Triangle(b, {side * 0.2f, 0.28f, -0.1f}, {side * 0.66f, 0.42f, -0.02f}, {side * 0.22f, 0.5f, -0.1f}, face);
}
static const Thing knownSheep("sheep", sheep, {.Wide = 0.9f, .High = 1});

}
