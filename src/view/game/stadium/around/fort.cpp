/*
 * Builds the parts of a fort: a round domed tower, a gate and a length of wall. The functions set
 * the mesh builder's `Place` and `Tint` and then add shapes, which use whatever was set last.
 * Sizes come from constants or from draws of `chance`, where the order of the draws decides the
 * result. The `known` constants pair a function with a name and options.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// A pointed window with a frame.
static void fortWindow(MeshBuilder& b, float foot, float before, Colour frame) {
    // Two layers from back to front: the frame, and a smaller pane 0.06 before it. With `foot` 0
    // the frame reaches from -0.72 to a point at 1 + 1.5 * 0.72 = 2.08, the pane from -0.5 to
    // 1.75, so a rim shows all round.
    for (const auto& [half, out, tint] : {std::tuple(0.72f, 0.f, frame), std::tuple(0.5f, 0.06f, Colour{0.42f, 0.22f, 0.18f})}) {
        const float low = foot - half, high = foot + 1;
        b.Tint = tint;
        b.Sheet({half, low, before + out}, {-2 * half, 0, 0}, {0, high - low, 0});
        b.Face({half, high, before + out}, {0, high + 1.5f * half, before + out}, {-half, high, before + out}, {-half, high, before + out});
    }
}

/// A fort's round tower with a domed top.
static void dome(MeshBuilder& b, const Matrix4& at, Colour wall, Colour top, Chance& chance) {
    const float height = chance(9, 15);
    b.Tint = Shade(wall, chance(0.92f, 1.05f));
    b.Place = at;
    b.Tube(4, 3.4f, height, 12);
    b.Place = at * Placed({0, height, 0});
    b.Tube(3.9f, 3.9f, 1, 12);
    for (int i = -2; i < 2; ++i) { // windows, only on the sides visible from the field
        // The angles are -45, -15, 15 and 45 degrees, one side of the twelve-sided tower apart.
        b.Place = at * Placed({}, static_cast<float>(i) * 30 + 15);
        fortWindow(b, height - 3.6f, 3.56f, top);
    }
    b.Tint = top;
    b.Place = at * Placed({0, height - 0.7f, 0});
    b.Tube(3.6f, 3.6f, 0.7f, 12);
    b.Place = at * Placed({0, height + 1, 0});
    b.Turned({{3, 0}, {3.2f, 1.1f}, {2.4f, 2.8f}, {0.5f, 4.2f}, {0, 5.4f}}, 12);
}
static const Thing knownDome("dome", dome, {.Wide = 5, .High = 15, .Walls = 4});

/// A fort's gate: a pointed arch between two towers, with the sun above it in gold.
static void gate(MeshBuilder& b, const Matrix4& at, Colour stone, Colour top, Chance&) {
    constexpr float Half = 7, High = 13, Deep = 4;
    constexpr int Columns = 16, Rays = 12;
    const Colour pale = Colour::Mix(stone, {1, 0.95f, 0.82f}, 0.6f), gold{1.25f, 0.86f, 0.26f};
    const auto turned = [&](Vector3 place, const std::vector<Vector2>& outline, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed(place);
        b.Turned(outline, 12);
    };
    Box(b, at, {0, High / 2, 0}, {2 * Half, High, Deep}, stone);
    Box(b, at, {0, High, 0}, {2 * Half, 0.7f, Deep + 0.6f}, top);
    for (int i = -3; i <= 3; ++i) turned({static_cast<float>(i) * 1.7f, High + 0.3f, 1.4f}, {{0.62f, 0}, {0.62f, 1.1f}, {0, 1.9f}}, pale);
    b.Place = at;
    const auto arch = [&](float half, float high, float before, Colour tint) {
        b.Tint = tint;
        const auto edge = [&](int column) {
            // `x` runs from 1 down to -1. `Columns` is a power of two, so the ends are met exactly
            // and `1 - |x|` can't fall below 0, where `pow` would give no number. With `high` 8
            // the arch is 4.4 high at its sides and 8 in the middle.
            const float x = 1 - 2 * static_cast<float>(column) / Columns;
            return Vector3{x * half, high * (0.55f + 0.45f * std::pow(1 - std::abs(x), 0.6f)), Deep / 2 + before};
        };
        for (int i = 0; i < Columns; ++i) b.Face(edge(i) * Vector3{1, 0, 1}, edge(i), edge(i + 1), edge(i + 1) * Vector3{1, 0, 1});
    };
    arch(4.3f, 9.7f, 0.08f, top);
    arch(3.9f, 9.2f, 0.16f, pale);
    arch(3, 8, 0.24f, {0.42f, 0.22f, 0.18f});
    // 0.4 before the wall is further out than the arches, at most 0.24, and the slab's front, 0.3.
    // The sun overlaps both.
    const Vector3 sun{0, 10.9f, Deep / 2 + 0.4f};
    const auto on = [&](float ray, float out) {
        const float angle = ray * 2 * std::numbers::pi_v<float> / Rays;
        return sun + Vector3{std::sin(angle) * out, std::cos(angle) * out, 0};
    };
    for (int ray = 0; ray < Rays; ++ray) {
        const float turn = static_cast<float>(ray);
        b.Tint = gold;
        // Ray 0 has its tip at 0 degrees and its shoulders at -15 and 15. Neighbours share a
        // shoulder, so the star has no gaps.
        b.Face(on(turn + 0.5f, 1), on(turn, 1.9f), on(turn - 0.5f, 1), sun);
    }
    for (const float side : {-1.f, 1.f}) {
        const float x = side * (Half + 1);
        turned({x, 0, 0.6f}, {{2.7f, 0}, {2.3f, High - 1}, {2.8f, High - 0.4f}, {2.8f, High + 0.3f}, {0, High + 0.3f}}, Shade(stone, 1.06f));
        turned({x, High - 2.2f, 0.6f}, {{2.5f, 0}, {2.5f, 0.7f}}, top);
        turned({x, High + 0.3f, 0.6f}, {{1.9f, 0}, {2.2f, 0.8f}, {1.7f, 2}, {0.4f, 3}, {0, 3.8f}}, top);
        turned({x, High + 3.8f, 0.6f}, {{0, 0}, {0.35f, 0.35f}, {0, 1.5f}}, gold);
        for (const float height : {3.4f, 7.6f}) {
            b.Place = at * Placed({x, height, 0});
            fortWindow(b, 0, 3.2f, top);
        }
    }
}
static const Thing knownGate("gate", gate, {.Turns = 0, .ClosesView = true, .Walls = 9});

static void wall(MeshBuilder& b, const Matrix4& at, Colour stone, Colour, Chance& chance) {
    const Colour own = Shade(stone, chance(0.9f, 1.05f));
    Box(b, at, {0, 2.6f, 0}, {19, 5.2f, 2}, own);
    // The blocks are 1.1 wide and 2.1 apart, which leaves gaps of 1. They start 0.05 below the
    // wall's top.
    for (int i = -4; i <= 4; ++i) Box(b, at, {static_cast<float>(i) * 2.1f, 5.8f, 0}, {1.1f, 1.3f, 2}, own);
}
static const Thing knownWall("wall", wall, {.Turns = 0, .ClosesView = true});

}
