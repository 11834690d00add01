/*
 * Builds the people and their equipment around a stadium and registers the finished objects by
 * name, while `canopy`, `worker` and `camera` are shared pieces for them. The builders work
 * through state: `Place` and `Tint` of the mesh builder hold for the shapes added after them, so a
 * part must set again whatever the part before it changed. Random values come from one sequence,
 * so adding or moving a draw also changes the later ones.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

static constexpr Colour Skins[] = {{0.92f, 0.64f, 0.46f}, {0.70f, 0.45f, 0.31f}, {0.54f, 0.34f, 0.24f}};

/// A group of three visitors.
static void visitors(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    for (int i = 0; i < 3; ++i) {
        const float away = chance(0.6f, 0.9f), turn = static_cast<float>(i) * 120 + chance(-25, 25);
        // The person steps back along its own turned z axis and so faces the middle of the group.
        // The turns are 120 degrees apart with a deviation of up to 25, so neighbours are at least
        // 70 degrees apart.
        const Matrix4 stands = at * Placed({}, turn) * Placed({0, 0, -away});
        const Colour skin = chance.Of(Skins), shirt = i == 0 ? one : i == 1 ? other : Colour{0.16f, 0.62f, 0.72f};
        const auto part = [&](float height, const std::vector<Vector2>& outline, Colour tint) {
            b.Tint = tint.WithAlpha(Woven);
            // An outline lists radii and heights and is turned around the vertical axis. `height`
            // is where its zero lies, and the scale makes the body flatter from front to back.
            b.Place = stands * Placed({0, height, 0}, 0, {1, 1, 0.72f});
            b.Turned(outline, 6);
        };
        part(0, {{0.17f, 0}, {0.26f, 0.85f}}, i == 1 ? Colour{0.2f, 0.26f, 0.5f} : Colour{0.86f, 0.76f, 0.6f});
        // Starts at 0.75 although the legs reach 0.85, so that no gap shows at the waist.
        part(0.75f, {{0.26f, 0}, {0.36f, 0.55f}, {0.3f, 0.7f}, {0.1f, 0.76f}}, shirt);
        for (const float side : {-0.4f, 0.4f}) Box(b, stands, {side, 1.05f, 0.05f}, {0.13f, 0.62f, 0.15f}, skin);
        b.Tint = Shade(skin, 1.2f);
        b.Place = stands * Placed({0, 1.74f, 0});
        b.Ball(0.25f, 6);
        part(1.76f, {{0.28f, -0.06f}, {0.27f, 0.12f}, {0, 0.28f}}, i == 1 ? Colour{0.95f, 0.93f, 0.88f} : Colour{0.2f, 0.13f, 0.1f}); // hat or hair
    }
}
// The group has no front, so it may be turned in any direction.
static const Thing knownVisitors("visitors", visitors, {.Turns = 180, .Wide = 1.6f, .High = 1.7f});

/// A stall with a counter and a striped roof.
static void stall(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr int Stripes = 6;
    constexpr float Wide = 4.2f, Deep = 2.6f, Low = 2.3f, High = 3.4f, Stripe = Wide / Stripes;
    // The counter ends at z = 0.95, behind the posts at 1.1 and the edge of the roof at 1.3.
    Box(b, at, {0, 0.55f, 0.6f}, {Wide - 0.4f, 1.1f, 0.7f}, Shade(other, chance(0.7f, 0.85f)));
    for (const float side : {-1.f, 1.f}) Box(b, at, {side * (Wide / 2 - 0.15f), Low / 2, Deep / 2 - 0.2f}, {0.14f, Low, 0.14f}, {0.5f, 0.38f, 0.26f});
    b.Place = at;
    b.Tint = Shade(one, 0.45f);
    // Runs from +x to -x and then up, which makes the visible side of the wall face the field.
    b.Sheet({Wide / 2, 0, -Deep / 2}, {-Wide, 0, 0}, {0, High, 0});
    for (int i = 0; i < Stripes; ++i) {
        const float x = Wide / 2 - static_cast<float>(i) * Stripe;
        b.Tint = (i % 2 ? one : other).WithAlpha(Woven);
        // A face is visible from one side, from which its corners run clockwise. The stripes start
        // at x = 2.1 and go in steps of 0.7 to -2.1.
        b.Face({x, Low, Deep / 2}, {x, High, -Deep / 2}, {x - Stripe, High, -Deep / 2}, {x - Stripe, Low, Deep / 2});
        b.Tint = Shade(b.Tint, 0.85f);
        // The cloth hangs 0.5 below the edge of the roof and is darker, so that the edge stays
        // visible.
        b.Face({x, Low - 0.5f, Deep / 2}, {x, Low, Deep / 2}, {x - Stripe, Low, Deep / 2}, {x - Stripe, Low - 0.5f, Deep / 2});
    }
}
// The radius covers the corners of the stall, which are hypot(2.1, 1.3) = 2.47 from its middle.
static const Thing knownStall("stall", stall, {.Wide = 2.6f, .High = 3, .Walls = 2});

/// The cloth of a parasol, in two colours. `wide`: its radius; `low`, `high`: heights of its edge and its top.
static void canopy(MeshBuilder& b, const Matrix4& at, float wide, float low, float high, Colour one, Colour other) {
    // Must stay even, or the first and the last panel would be neighbours of the same colour.
    constexpr int Panels = 8;
    // half the width of a panel at its edge: slightly more than tan(180 degrees / `Panels`), so that there are no gaps
    const float half = 0.415f * wide;
    for (int i = 0; i < Panels; ++i) {
        b.Place = at * Placed({}, static_cast<float>(i) * 360 / Panels);
        // Needs both sides, because the cloth is also seen from below.
        Triangle(b, {-half, low, wide}, {0, high, 0}, {half, low, wide}, (i % 2 ? one : other).WithAlpha(Woven));
    }
}

/// A parasol on the beach, with a towel beside it.
static void parasol(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr float High = 2.9f;
    // Pole and cloth share this tilted matrix, so they lean together. The towel starts from `at`
    // again and stays level.
    const Matrix4 stands = at * Matrix4::Placed({}, Quaternion::FromAngles({chance(-14, 14), chance(0, 45), chance(-14, 14)}), {1, 1, 1});
    b.Place = stands;
    b.Tint = {0.93f, 0.92f, 0.88f};
    b.Tube(0.06f, 0.06f, High + 0.15f, 4);
    canopy(b, stands, 1.7f, 2.1f, High, one, other);
    // Drawn before the next call, because C++ doesn't fix the order in which arguments are
    // evaluated, and the random values would depend on the compiler.
    const float turn = chance(-30, 30);
    b.Place = at * Placed({chance(1.2f, 2), 0.12f, chance(-0.5f, 0.8f)}, turn);
    for (int stripe = 0; stripe < 3; ++stripe) {
        b.Tint = stripe % 2 ? other : one;
        b.Sheet({static_cast<float>(stripe) * 0.35f, 0, -1}, {0.35f, 0, 0}, {0, 0, 2});
    }
}
static const Thing knownParasol("parasol", parasol, {.Wide = 1.6f, .High = 2});

/// A person who holds an object with both hands. `held`: position of the object.
static void worker(MeshBuilder& b, const Matrix4& at, Colour shirt, Vector3 held, Chance& chance) {
    const Colour skin = chance.Of(Skins);
    b.Tint = shirt.WithAlpha(Woven);
    b.Place = at * Matrix4::Placed({}, {}, {1, 1, 0.7f});
    b.Turned({{0.38f, 0.6f}, {0.42f, 1.1f}, {0.16f, 1.38f}}, 7);
    b.Tint = Colour{0.20f, 0.24f, 0.40f}.WithAlpha(Woven);
    b.Turned({{0.3f, 0}, {0.36f, 0.6f}}, 7);
    for (const float side : {-1.f, 1.f}) {
        // An arm goes from the shoulder to a point 0.12 beside the middle of the object and 0.06
        // below it, so the hands are on both sides of it.
        const Vector3 shoulder{side * 0.38f, 1.16f, 0}, way = held + Vector3{side * 0.12f, -0.06f, 0} - shoulder;
        // Direction of the arm as a turn around y and an angle above the horizon. With `held` =
        // {0, 1.3, 0.46} and side 1, `way` is {-0.26, 0.08, 0.46}, so `turn` is about -29.5, `up`
        // about 8.6 and the length about 0.53.
        const float turn = std::atan2(way.X, way.Z) / DegreesToRadians, up = std::atan2(way.Y, std::hypot(way.X, way.Z)) / DegreesToRadians;
        b.Tint = Shade(shirt, side < 0 ? 0.95f : 0.88f).WithAlpha(Woven);
        // The arm is built along +y. The tilt by 90 - `up` is applied first and lowers it towards
        // +z, then `turn` swings it sideways; in the other order it would miss the hand.
        b.Place = at * Matrix4::Placed(shoulder, Quaternion::FromAngles({0, turn, 0}) * Quaternion::FromAngles({90 - up, 0, 0}), {1, 1, 1});
        b.Turned({{0.13f, -0.05f}, {0.09f, way.Length()}}, 4);
    }
    b.Tint = skin;
    b.Place = at * Placed({0, 1.66f, 0});
    b.Turned({{0.14f, -0.25f}, {0.27f, -0.04f}, {0.26f, 0.1f}}, 7);
    b.Tint = Shade(shirt, 0.75f).WithAlpha(Woven); // a cap with a peak
    b.Place = at * Placed({0, 1.72f, 0});
    // Covers the top of the head, whose outline ends at height 1.76 with a radius of 0.26 instead
    // of closing.
    b.Turned({{0.29f, 0}, {0.24f, 0.17f}, {0, 0.25f}}, 7);
    b.Place = at;
    b.Face({0.2f, 1.75f, 0.2f}, {0.14f, 1.73f, 0.5f}, {-0.14f, 1.73f, 0.5f}, {-0.2f, 1.75f, 0.2f});
}

/// A camera. `hood`: colour of its lens hood.
static void camera(MeshBuilder& b, const Matrix4& at, float size, Colour hood) {
    Box(b, at, {}, Vector3{0.32f, 0.24f, 0.2f} * size, {0.17f, 0.18f, 0.23f});
    // Turns the outline's upward axis to +z, so the lens points where the camera looks.
    b.Place = at * Matrix4::Placed({0, 0, 0.08f * size}, Quaternion::FromAngles({90, 0, 0}), {1, 1, 1});
    b.Tint = hood;
    b.Turned({{0.1f * size, 0}, {0.14f * size, 0.42f * size}}, 8);
    b.Tint = {0.20f, 0.32f, 0.50f};
    // Both points have the same height, which gives a flat disc: the glass, just inside the end of
    // the hood at 0.42.
    b.Turned({{0.12f * size, 0.41f * size}, {0, 0.41f * size}}, 8);
}

static void photographers(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    for (int i = 0; i < 3; ++i) {
        const float turn = chance(-25, 25);
        // The people stand at x = -1.4, 0 and 1.4, each with a small random shift.
        const Matrix4 own = at * Placed({static_cast<float>(i) * 1.4f - 1.4f, chance(-0.1f, 0.1f), chance(-0.3f, 0.3f)}, turn);
        const Vector3 held{0, chance(1.22f, 1.42f), 0.46f}; // position of the camera in the person's hands, below the face
        worker(b, own, i == 1 ? other : one, held, chance);
        // Uses the same `held` as the arms, in the same frame, so the camera stays in the hands
        // however the person is turned.
        camera(b, own * Placed(held), 1, {0.94f, 0.93f, 0.90f});
    }
}
static const Thing knownPhotographers("photographers", photographers, {.Wide = 1.6f, .High = 2});

/// A TV camera with its operator on a platform.
static void television(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr float High = 1.9f;
    Box(b, at, {0, High / 2, 0}, {2.6f, High, 2}, Shade(one, 0.9f));
    Box(b, at, {0, High, 0.95f}, {2.8f, 0.22f, 0.2f}, other);
    Box(b, at, {0, High + 0.75f, 0.95f}, {2.8f, 0.1f, 0.2f}, other);
    // The top of this floor is at `High` + 0.1, which is also the height of the operator's feet
    // below.
    Box(b, at, {0, High, 0}, {2.8f, 0.2f, 2}, other);
    for (const float side : {-1.35f, 1.35f}) {
        Box(b, at, {side, High + 0.4f, 0.95f}, {0.1f, 0.8f, 0.1f}, other);
        Box(b, at, {side, High + 0.75f, 0}, {0.1f, 0.1f, 2}, other);
    }
    const Vector3 cameraMiddle{0.42f, High + 1.42f, 0.3f};
    // The hands reach for {0.1, 3.25, 0.05} on the platform, the rear corner of the camera. If
    // `cameraMiddle` or the operator moves, `held` must follow.
    worker(b, at * Placed({-0.3f, High + 0.1f, -0.35f}), {0.36f, 0.56f, 0.76f}, {0.4f, 1.25f, 0.4f}, chance);
    camera(b, at * Placed(cameraMiddle), 2.6f, {0.20f, 0.21f, 0.26f});
    Box(b, at, cameraMiddle + Vector3{0, 0.42f, -0.1f}, {0.14f, 0.12f, 0.3f}, {0.95f, 0.22f, 0.2f}); // recording light
    // The post goes from 1.87, inside the floor, to 3.07, just inside the camera.
    Box(b, at, cameraMiddle - Vector3{0, 0.85f, 0}, {0.14f, 1.2f, 0.14f}, {0.30f, 0.31f, 0.36f});
}
static const Thing knownTelevision("television", television, {.Wide = 1.6f, .High = 2});

/// A drinks cart below a parasol.
static void cart(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    Box(b, at, {0, 0.75f, 0}, {2.2f, 1.1f, 1.1f}, one);
    Box(b, at, {0, 1.35f, 0}, {2.4f, 0.14f, 1.3f}, other);
    // The bottles end at x = 0.28, which leaves room for the pole at 0.7.
    for (int i = 0; i < 4; ++i)
        Box(b, at, {static_cast<float>(i) * 0.36f - 0.9f, 1.62f, 0.3f}, {0.2f, 0.42f, 0.2f},
            i % 2 ? Colour{0.16f, 0.62f, 0.9f} : Colour{1, 0.62f, 0.12f});
    Box(b, at, {0.7f, 1.6f, 0}, {0.08f, 3.2f, 0.08f}, {0.9f, 0.9f, 0.88f});
    canopy(b, at * Placed({0.7f, 0, 0}, chance(0, 45)), 2, 2.6f, 3.5f, one, other);
}
static const Thing knownCart("cart", cart, {.Wide = 1.6f, .High = 2});

/// Rolled-up rain covers, with a pitch roller beside them.
static void covers(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance&) {
    const auto roll = [&](float x, float radius, float length, Colour tint) {
        b.Tint = tint;
        // The tube is built upwards and then laid on its side, so it starts at `x` and extends
        // towards -x: the long roll goes from 4.5 to -2.5.
        b.Place = at * Matrix4::Placed({x, radius + 0.3f, 0}, Quaternion::FromAngles({0, 0, 90}), {1, 1, 1});
        b.Tube(radius, radius, length, 12);
    };
    roll(4.5f, 0.75f, 7, one);
    // The height of the axis depends on the radius, so the bands are level with the roll at the
    // bottom and stand out by 0.08 at the top.
    for (const float band : {3.6f, 1.2f, -1.2f}) roll(band, 0.79f, 0.4f, other);
    roll(-3.6f, 0.85f, 1.7f, {0.95f, 0.72f, 0.16f});
    Box(b, at, {-4.4f, 1.6f, -0.7f}, {1.9f, 0.12f, 0.12f}, {0.25f, 0.26f, 0.3f});
}
static const Thing knownCovers("covers", covers, {.Wide = 1.6f, .High = 2});

}
