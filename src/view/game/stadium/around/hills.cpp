/*
 * Builds hills and mountains, which have two overlapping tops. `hill` draws the sizes and calls
 * `mound` twice, which turns a scaled outline and puts trees on it. `mountain` does the same with
 * `peak`, which computes a grid of corners, then their normals, then the triangles. `mound` sets
 * the builder's `Place` itself, while `peak` builds at the `Place` its caller has set.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// A round hill, wider than deep, with trees on the side visible from the field.
static void mound(MeshBuilder& b, const Matrix4& at, float height, float width, Colour grass, int woods, Chance& chance) {
    static const std::vector<Vector2> Slope{{1.05f, 0}, {0.86f, 0.36f}, {0.6f, 0.7f}, {0.32f, 0.92f}, {0, 1}};
    constexpr int Trees = 4;
    const Vector3 size{height * width, height, height * width * 0.7f};
    b.Place = at * Placed({}, 0, size);
    b.Tint = grass;
    b.Turned(Slope, 14);
    for (int wood = 0; wood < woods; ++wood) {
        // The woods share 130 degrees, starting at -75 because the trees of a wood add up to 18
        // more. `part` is a position along `Slope`.
        const float part = chance(0.4f, 2.7f), angle = (static_cast<float>(wood) + chance(0.1f, 0.9f)) * 130 / static_cast<float>(woods) - 75;
        for (int tree = 0; tree < Trees; ++tree) {
            // The whole part of `down` picks a section of `Slope` and the rest a point in it: 1.5
            // gives {0.73, 0.53}, halfway between points 1 and 2. The clamp keeps `down` + 1
            // within the five points and the cast away from negative numbers.
            const float down = std::clamp(part + chance(-0.3f, 0.3f), 0.f, 3.9f), turn = (angle + 6 * static_cast<float>(tree)) * DegreesToRadians,
                        wide = chance(2.8f, 5.2f);
            const auto& low = Slope[static_cast<std::size_t>(down)];
            const auto& high = Slope[static_cast<std::size_t>(down) + 1];
            const Vector2 on = low + (high - low) * (down - std::floor(down));
            // Placed from `at`, with `size` multiplied in by hand, because the hill's own
            // placement would stretch the trees too. They are sunk by 1 into the slope.
            b.Place = at * Placed({std::sin(turn) * on.X * size.X, on.Y * size.Y - 1, std::cos(turn) * on.X * size.Z}, 0, {wide, wide, wide});
            b.Tint = Shade(Colour::Mix(grass, {0.2f, 0.5f, 0.28f}, 0.4f), chance(0.82f, 0.98f)).WithAlpha(Leaves);
            b.Turned({{1, 0.2f}, {0.78f, 1.05f}, {0, 1.4f}}, 6);
        }
    }
}

/// A hill with two tops side by side.
static void hill(MeshBuilder& b, const Matrix4& at, Colour grass, Colour, Chance& chance) {
    const float height = chance(16, 40), width = chance(1.7f, 2.5f), away = chance(0.5f, 0.75f),
                aside = chance(0, 1) < 0.5f ? -away : away;
    const Colour tint = Shade(grass, chance(0.88f, 1.08f));
    const Matrix4 foot = at * Placed({0, -2, 0}, chance(-25, 25));
    mound(b, foot, 0.8f * height, width, tint, 2, chance);
    const float second = height * chance(0.42f, 0.62f), before = chance(-0.1f, 0.3f) * height;
    mound(b, foot * Placed({aside * height * width, 0, before}), second, width, Shade(tint, 0.95f), 1, chance);
}
static const Thing knownHill("hill", hill, {.ClosesView = true});

/// A mountain top with soft ridges. `land`: colour of the lower slopes; `snow`: colour of the top, or {} for no snow. Only the side visible from the
/// field is built.
static void peak(MeshBuilder& b, float height, float width, Colour rock, Colour snow, Colour land, Chance chance) {
    constexpr int Sides = 16, Rings = 5;
    constexpr Vector2 Slope[Rings] = {{1.05f, 0}, {0.74f, 0.2f}, {0.46f, 0.45f}, {0.21f, 0.74f}, {0.02f, 1}}; // radius and height
    constexpr float Ridge[] = {0.16f, 0, -0.16f, 0}, Green[Rings] = {1, 0.9f, 0.45f, 0, 0};
    MeshBuilder::Corner points[Rings][Sides + 1];
    for (int side = 0; side <= Sides; ++side) {
        const float angle = (static_cast<float>(side) / Sides * 220 - 110 + chance(-5, 5)) * DegreesToRadians;
        const float ridge = Ridge[side % 4] + chance(-0.07f, 0.07f);
        for (int ring = 0; ring < Rings; ++ring) {
            // The top ring gets no ridge, so the peak is exactly `height` high. The lowest has
            // height 0 in `Slope`, so the foot stays level.
            const float own = ring + 1 == Rings ? 0 : ridge + chance(-0.04f, 0.04f), radius = height * width * Slope[ring].X * (1 + own);
            // shifts the top, so that one slope is steeper
            const float up = Slope[ring].Y * (1 + 0.6f * own), aside = 0.36f * up * up * height * width;
            // Ridges that stand out get more rock, hollows more land: in ring 2 a `ridge` of 0.16
            // gives 0.45 - 2 * 0.16 * 0.46, about 0.3 of `land`, and -0.16 gives about 0.6.
            points[ring][side] = {{std::sin(angle) * radius - aside, height * up, std::cos(angle) * radius},
                                  {},
                                  Shade(Colour::Mix(rock, land, std::clamp(Green[ring] - 2 * ridge * Slope[ring].X, 0.f, 1.f)),
                                        0.92f + 0.07f * static_cast<float>(ring) + chance(-0.03f, 0.03f))};
        }
    }
    // A second pass, since a normal needs the neighbouring corners. At the grid's borders the
    // corner itself replaces the missing neighbour. The top ring's radius of 0.02 keeps its
    // corners apart; with 0 they would give no direction for a normal.
    for (int ring = 0; ring < Rings; ++ring)
        for (int side = 0; side <= Sides; ++side)
            points[ring][side].Normal = Cross(points[std::min(ring + 1, Rings - 1)][side].Place - points[std::max(ring - 1, 0)][side].Place,
                                              points[ring][std::max(side - 1, 0)].Place - points[ring][std::min(side + 1, Sides)].Place)
                                            .Normalised();
    for (int ring = 0; ring + 1 < Rings; ++ring)
        for (int side = 0; side < Sides; ++side) {
            // The diagonal runs from the odd column below to the even column above, so it is
            // mirrored from side to side. That mirrors the triangles too, which is why `half`
            // swaps two corners on odd sides.
            const int valley = side % 2 ? side : side + 1, crest = side % 2 ? side + 1 : side;
            const auto half = [&](MeshBuilder::Corner one, MeshBuilder::Corner two, MeshBuilder::Corner three, bool isWhite) {
                if (isWhite && snow != Colour{}) one.Tint = two.Tint = three.Tint = snow;
                if (side % 2) std::swap(two, three);
                b.Soft(one, two, three);
            };
            // In ring 2 only this triangle can be white, in ring 3 both can, so the snow ends in a
            // zigzag.
            half(points[ring][valley], points[ring + 1][valley], points[ring + 1][crest], ring + 3 >= Rings);
            half(points[ring][valley], points[ring + 1][crest], points[ring][crest], ring + 2 >= Rings);
        }
}

/// A mountain with two peaks. When this function is called, the builder's tint is the land's colour.
static void mountain(MeshBuilder& b, const Matrix4& at, Colour rock, Colour snow, Chance& chance) {
    const Colour land = Shade(b.Tint, 1.4f);
    const float height = chance(16, 40), width = chance(1.4f, 2.1f), away = chance(0.6f, 0.9f),
                aside = chance(0, 1) < 0.5f ? -away : away;
    const Colour tint = Shade(rock, chance(0.88f, 1.08f));
    b.Place = at * Placed({0, -2, 0}, chance(-25, 25));
    const Matrix4 beside = b.Place * Placed({aside * height * width, 0, chance(-0.1f, 0.3f) * height});
    // A mountain lower than 22 gets no snow. `peak` takes `chance` by value, so the draws below
    // don't depend on how many it makes.
    peak(b, height, width, tint, height < 22 ? Colour{} : snow, land, chance);
    b.Place = beside;
    const float lower = height * chance(0.5f, 0.72f); // drawn before the call, because C++ doesn't define the order in which arguments are evaluated
    peak(b, lower, width, tint, {}, land, chance);
}
static const Thing knownMountain("mountain", mountain, {.ClosesView = true});

}
