/*
 * Draws the things that hang, float or shine above a stadium's surroundings: flags, lanterns,
 * kites, balloons and stars. Each function adds one thing to the given MeshBuilder, relative to
 * the placement `at`, and takes its variation from the given Chance. A static Thing after each
 * function ties it to a name and to settings such as IsAfloat or Shines. Several functions set the
 * alpha of their own colours explicitly, so that it survives mixing or matches that of the given
 * tint.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// A pole, and a string of small flags to the next pole. Several of these objects in a row form a long string.
static void bunting(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance&) {
    constexpr float Half = 5, High = 4.2f;
    constexpr int Flags = 13;
    b.Tint = {0.45f, 0.33f, 0.24f};
    // The pole stands at the left end only. The right end hangs at 5, where the next piece has its
    // pole if it is placed 10 further on.
    b.Place = at * Placed({-Half, 0, 0});
    b.Tube(0.11f, 0.09f, High + 0.3f, 5);
    b.Place = at;
    const auto string = [](int i) {
        const float x = 2 * static_cast<float>(i) / Flags - 1;
        // A parabola: x runs from -1 to 1, so the string is at 4.2 at both ends and sags to 3.1 in
        // the middle.
        return Vector3{x * Half, High - 1.1f * (1 - x * x), 0};
    };
    for (int i = 0; i < Flags; ++i) {
        // The tip hangs 0.85 below the middle of the flag's upper edge. `aside` gives it a little
        // width, as a face needs four corners.
        const Vector3 from = string(i), to = string(i + 1), tip = (from + to) / 2 - Vector3{0, 0.85f, 0}, aside = (to - from) * 0.06f;
        b.Tint = (i % 3 == 0 ? one : i % 3 == 1 ? other : Colour{0.96f, 0.95f, 0.9f}).WithAlpha(Woven);
        b.Face(tip - aside, from, to, tip + aside); // visible from the field and from behind
        b.Face(tip + aside, to, from, tip - aside);
    }
}
static const Thing knownBunting("bunting", bunting, {.Turns = 0, .IsInRow = true});

static void lantern(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    b.Tint = {0.3f, 0.22f, 0.16f};
    b.Place = at;
    b.Tube(0.1f, 0.08f, 3.4f, 6);
    b.Tint = light;
    // The ball is stretched upwards and hides the top of the pole at 3.4, even at its smallest
    // radius of 0.4.
    b.Place = at * Matrix4::Placed({0, 3.6f, 0}, {}, {1, 1.3f, 1});
    b.Ball(chance(0.4f, 0.6f), 8);
}
static const Thing knownLantern("lantern", lantern, {.Shines = true, .Glow = 7});

static void kite(MeshBuilder& b, const Matrix4& at, Colour left, Colour right, Chance& chance) {
    const float tilt = chance(-35, 35), height = chance(12, 34);
    // The tilt is around Z, so the kite leans sideways but stays flat towards the field. The tail
    // uses the same placement and leans with it.
    b.Place = at * Matrix4::Placed({0, height, 0}, Quaternion::FromAngles({0, 0, tilt}), {1, 1, 1});
    Triangle(b, {0, -1.3f, 0}, {0, 1.1f, 0}, {-0.9f, 0.2f, 0}, left);
    Triangle(b, {0, -1.3f, 0}, {0, 1.1f, 0}, {0.9f, 0.2f, 0}, right);
    for (int i = 0; i < 3; ++i) {
        // Three bows below the kite's lower tip, at -1.9, -2.6 and -3.3. The middle one takes the
        // left colour.
        const float bow = -1.9f - 0.7f * static_cast<float>(i);
        Triangle(b, {-0.25f, bow, 0}, {0, bow + 0.35f, 0}, {0.25f, bow, 0}, i == 1 ? left : right);
    }
}
static const Thing knownKite("kite", kite, {.IsAfloat = true});

/// A paper lantern lifted by its flame.
static void skyLantern(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    const Vector3 tilt{chance(-8, 8), 0, chance(-8, 8)};
    b.Place = at * Matrix4::Placed({0, chance(9, 38), 0}, Quaternion::FromAngles(tilt), {1, 1, 1});
    // The part near the flame is paler. Mixing also affects alpha, so that of `light` is put back.
    b.Tint = Colour::Mix(light, {1, 1, 0.8f}, 0.5f).WithAlpha(light.A);
    b.Turned({{0.45f, 0}, {0.6f, 0.5f}}, 6);
    b.Tint = light;
    // Starts at the radius and height where the lower part ended, which leaves no seam, and closes
    // at the top with radius 0.
    b.Turned({{0.6f, 0.5f}, {0.7f, 1.3f}, {0, 1.7f}}, 6);
}
static const Thing knownSkyLantern("sky lantern", skyLantern, {.IsAfloat = true});

/// A hot-air balloon with a basket.
static void balloon(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr int Gores = 12;
    constexpr Vector2 Outline[] = {{0.9f, 0}, {2.7f, 2.4f}, {4, 5.2f}, {4.3f, 7.6f}, {3.5f, 10}, {1.8f, 11.7f}, {0, 12.2f}}; // radius, height
    b.Place = at * Placed({0, chance(22, 46), 0});
    for (int gore = 0; gore < Gores; ++gore)
        for (std::size_t ring = 0; ring + 1 < std::size(Outline); ++ring) {
            const auto point = [&](int side, Vector2 of) {
                const float angle = static_cast<float>(side) * 2 * std::numbers::pi_v<float> / Gores;
                return Vector3{std::sin(angle) * of.X, of.Y, std::cos(angle) * of.X};
            };
            // Light painted into the colours: 0.52 is about a twelfth of a full turn in radians,
            // so brightness rises and falls once around the balloon. Higher rings are slightly
            // lighter.
            const float light = 0.84f + 0.16f * std::cos(static_cast<float>(gore) * 0.52f - 0.9f) + 0.025f * static_cast<float>(ring);
            // Ring 2 forms a band in one colour. Elsewhere the colours alternate, which needs an
            // even number of gores to close without two equal neighbours.
            b.Tint = Shade(ring == 2 ? other : gore % 2 ? one : other, light);
            b.Face(point(gore + 1, Outline[ring]), point(gore + 1, Outline[ring + 1]), point(gore, Outline[ring + 1]), point(gore, Outline[ring]));
        }
    // Kept in a variable because the rim below is placed from it too. The basket's centre hangs
    // 1.5 below the opening of the balloon.
    const Matrix4 basket = b.Place * Placed({0, -1.5f, 0});
    b.Place = basket;
    b.Tint = Colour{0.52f, 0.32f, 0.18f}.WithAlpha(one.A);
    b.Box({1.9f, 1.3f, 1.9f});
    // From 0.6 to 1.7 above the basket's centre, thus from just inside the basket to 0.2 above the
    // opening. At 0.75 and 0.5 from the axis, they meet its radius of 0.9.
    for (const float side : {-1.f, 1.f}) b.Sheet({side * 0.75f + 0.13f, 0.6f, 0.5f}, {-0.26f, 0, 0}, {0, 1.1f, 0}); // ropes
    Box(b, basket, {0, 0.7f, 0}, {2.1f, 0.25f, 2.1f}, Colour{0.80f, 0.56f, 0.32f}.WithAlpha(one.A));
}
static const Thing knownBalloon("balloon", balloon, {.IsAfloat = true});

/// A star with four thin points, so that it can't be mistaken for a ball.
static void star(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    b.Tint = light;
    // Between 40 and 210 high.
    b.Place = at * Placed({0, 40 + 170 * chance(0, 1), 0});
    // Two crossed diamonds, each a quarter as thick as it is long: a half length of 2 gives a half
    // thickness of 0.5.
    const float half = chance(1.2f, 2.6f), thin = half / 4;
    b.Face({half, 0, 0}, {0, thin, 0}, {-half, 0, 0}, {0, -thin, 0});
    b.Face({thin, 0, 0}, {0, half, 0}, {-thin, 0, 0}, {0, -half, 0});
}
static const Thing knownStar("star", star, {.Turns = 0, .Shines = true});

}
