/*
 * Builds trees of several kinds from a few turned outlines and flat faces, and registers them by
 * name. Foliage is made of overlapping solids, with random shades and positions so that copies of
 * a plant differ. The order of the random draws is part of the shape, because they come from one
 * sequence.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

static void tree(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    b.Place = at;
    b.Tube(0.45f, 0.3f, 3.4f, 7);
    const float turn = chance(0, 360);
    for (int i = 0; i < 4; ++i) { // dark at the bottom, bright at the top
        // `up` goes from 0 for the lowest clump to 1 for the highest. Each clump is about 137
        // degrees further round than the one before, plus up to one radian, so that they spread
        // around the trunk.
        const float up = static_cast<float>(i) / 3, angle = turn * DegreesToRadians + static_cast<float>(i) * 2.4f + chance(0, 1),
                    aside = 1.9f * (1 - up), wide = 2.5f - 0.5f * up + chance(-0.2f, 0.2f);
        b.Tint = Shade(leaves, 0.78f + 0.34f * up + chance(-0.05f, 0.05f)).WithAlpha(Leaves);
        // The clumps move inwards as they rise: the lowest is 1.9 from the axis at height 3.9, the
        // highest on the axis at 6.4. The lowest one reaches down to about 2.2, below the end of
        // the trunk at 3.4.
        b.Place = at * Matrix4::Placed({std::sin(angle) * aside, 3.9f + 2.5f * up, std::cos(angle) * aside}, {}, {1, 0.85f, 1});
        b.Turned({{0.5f * wide, -0.8f * wide}, {wide, -0.1f * wide}, {0.8f * wide, 0.56f * wide}, {0.36f * wide, 0.92f * wide}, {0, wide}}, 10);
    }
}
static const Thing knownTree("tree", tree, {.Wide = 3.2f, .High = 7});

/// A palm tree with a curved trunk and hanging leaves.
static void palm(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    constexpr int Rings = 4, Leaves = 9, Parts = 4;
    const float height = chance(7, 10), bend = chance(0.8f, 2.4f), turn = chance(0, 360);
    const Matrix4 foot = at * Placed({}, turn);
    // Points on the middle line of the trunk. The sideways shift grows with the square of the
    // height, so with a bend of 1.6 it is 0, 0.1, 0.4, 0.9 and 1.6.
    const auto stem = [&](int ring) {
        const float up = static_cast<float>(ring) / Rings;
        return Vector3{0, height * up, bend * up * up};
    };
    for (int ring = 0; ring < Rings; ++ring) {
        const Vector3 way = stem(ring + 1) - stem(ring);
        b.Tint = Shade(trunk, ring % 2 ? 0.88f : 1.08f);
        // Tilts the piece so that its upward axis follows the line to the next point.
        b.Place = foot * Matrix4::Placed(stem(ring), Quaternion::FromAngles({std::atan2(way.Z, way.Y) / DegreesToRadians, 0, 0}), {1, 1, 1});
        // Slightly too long, so that the bend opens no gaps. Each piece starts wider than the one
        // below ends (0.31 on 0.27), which gives the trunk its steps.
        b.Turned({{0.36f - 0.05f * static_cast<float>(ring), 0}, {0.27f - 0.04f * static_cast<float>(ring), way.Length() * 1.03f}}, 6);
    }
    for (int leaf = 0; leaf < Leaves; ++leaf) {
        // Takes the position of the trunk's end but not its tilt, so the crown stays level.
        b.Place = foot * Placed(stem(Rings), static_cast<float>(leaf) * 360 / Leaves + chance(-9, 9));
        const float rise = leaf % 2 ? chance(1.2f, 1.7f) : chance(0.5f, 0.9f), length = chance(3.9f, 4.7f), light = leaf % 2 ? 1.15f : 0.9f;
        const auto spine = [&](int part) {
            const float out = static_cast<float>(part) / Parts;
            // The leaf first rises and then droops. With a `rise` of 1.5 it is 0.6 above the
            // trunk's end after a quarter and 1.21 below it at the tip.
            return Vector3{0, rise * 2.4f * out - (rise + 2.2f) * out * out * 1.3f, length * out * (1 - 0.12f * out)};
        };
        const auto edge = [&](int part, float side) {
            // Half the width at each point of the spine, so it needs `Parts` + 1 values. The last
            // one is 0, which lets both edges meet in a tip.
            constexpr float Wide[Parts + 1] = {0.12f, 0.62f, 0.72f, 0.5f, 0};
            return spine(part) + Vector3{side * Wide[part], -0.45f * Wide[part], -0.2f * Wide[part]};
        };
        for (int part = 0; part < Parts; ++part) {
            b.Tint = Shade(leaves, light);
            b.Face(edge(part, -1), edge(part + 1, -1), spine(part + 1), spine(part));
            b.Face(spine(part), spine(part + 1), edge(part + 1, 1), edge(part, 1));
            // The same surfaces with the corners in reverse order: the underside, which is darker.
            b.Tint = Shade(leaves, 0.62f * light);
            b.Face(spine(part), spine(part + 1), edge(part + 1, -1), edge(part, -1));
            b.Face(edge(part, 1), edge(part + 1, 1), spine(part + 1), spine(part));
        }
    }
}
static const Thing knownPalm("palm", palm, {.Wide = 2, .High = 8});

static void pine(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    b.Place = at;
    b.Tube(0.3f, 0.25f, 2, 6);
    for (int i = 0; i < 4; ++i) {
        b.Tint = Shade(leaves, 0.8f + 0.12f * static_cast<float>(i) + chance(-0.06f, 0.06f)).WithAlpha(Leaves);
        b.Place = at * Placed({0, 1.5f + static_cast<float>(i) * 1.7f, 0}, chance(0, 45));
        // The cones start 1.7 apart but are 2.9 high, so each tip is hidden 1.2 deep in the next
        // cone. The radius shrinks from 2.3 to 1.04.
        b.Turned({{2.3f - static_cast<float>(i) * 0.42f, 0}, {0, 2.9f}}, 9);
    }
}
static const Thing knownPine("pine", pine, {.Wide = 2.2f, .High = 8});

/// A simple group of trees, for large distances.
static void grove(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour, Chance& chance) {
    for (int i = 0; i < 3; ++i) {
        const float size = chance(2.4f, 3.6f);
        b.Tint = Shade(leaves, chance(0.8f, 1.1f)).WithAlpha(Leaves);
        // Drawn before the call below, so that the sequence of random values doesn't depend on the
        // order in which arguments are evaluated.
        const float tall = chance(1, 1.35f), turn = chance(0, 40);
        b.Place = at * Placed({static_cast<float>(i) * 3.4f - 3.4f + chance(-1, 1), 0, chance(-2, 2)}, turn, Vector3{1, tall, 1} * size);
        // The outline starts on the ground, so there is no trunk, and the second colour isn't
        // used.
        b.Turned({{0.72f, 0}, {1, 0.5f}, {0.88f, 1.02f}, {0.5f, 1.36f}, {0, 1.48f}}, 9);
    }
}
static const Thing knownGrove("grove", grove, {.Wide = 6, .High = 3});

}
