#include "view/game/stadium/stadium_surroundings.h"
#include "view/game/stadium/stadium_building.h"
#include "view/game/stadium/stadium_stands.h"

namespace View {

namespace {

/// Seen from both sides.
void triangle(MeshBuilder& b, Vector3 foot, Vector3 top, Vector3 other, Colour tint) {
    b.Tint = tint;
    b.Face(foot, top, other, other);
    b.Face(foot, other, top, top);
}

void tree(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    b.Place = at;
    b.Tube(0.45f, 0.3f, 3.4f, 7);
    const float turn = chance(0, 360);
    for (int i = 0; i < 4; ++i) { // from a dark foot to a sunny top
        const float up = static_cast<float>(i) / 3, angle = turn * Radians + static_cast<float>(i) * 2.4f + chance(0, 1), aside = 1.9f * (1 - up),
                    wide = 2.5f - 0.5f * up + chance(-0.2f, 0.2f);
        b.Tint = Shade(leaves, 0.78f + 0.34f * up + chance(-0.05f, 0.05f)).WithAlpha(Leaves);
        b.Place = at * Matrix4::Placed({std::sin(angle) * aside, 3.9f + 2.5f * up, std::cos(angle) * aside}, {}, {1, 0.85f, 1});
        b.Turned({{0.5f * wide, -0.8f * wide}, {wide, -0.1f * wide}, {0.8f * wide, 0.56f * wide}, {0.36f * wide, 0.92f * wide}, {0, wide}}, 10);
    }
}

/// Its trunk bends to one side, and so does each leaf under its own weight.
void palm(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    constexpr int Rings = 4, Leaves = 9, Parts = 4;
    const float height = chance(7, 10), bend = chance(0.8f, 2.4f), turn = chance(0, 360);
    const Matrix4 foot = at * Placed({}, turn);
    const auto stem = [&](int ring) {
        const float up = static_cast<float>(ring) / Rings;
        return Vector3{0, height * up, bend * up * up};
    };
    for (int ring = 0; ring < Rings; ++ring) {
        const Vector3 way = stem(ring + 1) - stem(ring);
        b.Tint = Shade(trunk, ring % 2 ? 0.88f : 1.08f);
        b.Place = foot * Matrix4::Placed(stem(ring), Quaternion::FromAngles({std::atan2(way.Z, way.Y) / Radians, 0, 0}), {1, 1, 1});
        b.Turned({{0.36f - 0.05f * static_cast<float>(ring), 0}, {0.27f - 0.04f * static_cast<float>(ring), way.Length() * 1.03f}}, 6);
    }
    for (int leaf = 0; leaf < Leaves; ++leaf) {
        b.Place = foot * Placed(stem(Rings), static_cast<float>(leaf) * 360 / Leaves + chance(-9, 9));
        const float rise = leaf % 2 ? chance(1.2f, 1.7f) : chance(0.5f, 0.9f), length = chance(3.9f, 4.7f), light = leaf % 2 ? 1.15f : 0.9f;
        const auto spine = [&](int part) {
            const float out = static_cast<float>(part) / Parts;
            return Vector3{0, rise * 2.4f * out - (rise + 2.2f) * out * out * 1.3f, length * out * (1 - 0.12f * out)};
        };
        const auto edge = [&](int part, float side) {
            constexpr float Wide[Parts + 1] = {0.12f, 0.62f, 0.72f, 0.5f, 0};
            return spine(part) + Vector3{side * Wide[part], -0.45f * Wide[part], -0.2f * Wide[part]};
        };
        for (int part = 0; part < Parts; ++part) {
            b.Tint = Shade(leaves, light);
            b.Face(edge(part, -1), edge(part + 1, -1), spine(part + 1), spine(part));
            b.Face(spine(part), spine(part + 1), edge(part + 1, 1), edge(part, 1));
            b.Tint = Shade(leaves, 0.62f * light);
            b.Face(spine(part), spine(part + 1), edge(part + 1, -1), edge(part, -1));
            b.Face(edge(part, 1), edge(part + 1, 1), spine(part + 1), spine(part));
        }
    }
}

void pine(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    b.Place = at;
    b.Tube(0.3f, 0.25f, 2, 6);
    for (int i = 0; i < 4; ++i) {
        b.Tint = Shade(leaves, 0.8f + 0.12f * static_cast<float>(i) + chance(-0.06f, 0.06f)).WithAlpha(Leaves);
        b.Place = at * Placed({0, 1.5f + static_cast<float>(i) * 1.7f, 0}, chance(0, 45));
        b.Turned({{2.3f - static_cast<float>(i) * 0.42f, 0}, {0, 2.9f}}, 9);
    }
}

/// Its windows and its door look at the field, and so does its gable, or one side of its roof.
void house(MeshBuilder& b, const Matrix4& at, Colour wall, Colour roof, Chance& chance) {
    constexpr float Deep = 6, Eaves = 0.5f;
    const float width = chance(5, 9), height = chance(3, 5.5f), rise = chance(2.2f, 3);
    const auto pane = [&](float across, float low, float wide, float high, float before, Colour tint) {
        b.Tint = tint;
        b.Sheet({across + wide / 2, low, Deep / 2 + before}, {-wide, 0, 0}, {0, high, 0});
    };
    static constexpr Colour Paints[] = {{1, 0.80f, 0.62f}, {0.98f, 0.90f, 0.66f}, {0.72f, 0.84f, 0.88f}, {0.95f, 0.95f, 0.92f}};
    const Colour plaster = Shade(Colour::Mix(wall, Paints[static_cast<int>(chance(0, 3.99f))], 0.5f), chance(1, 1.12f)),
                 frame = Colour::Mix(plaster, {}, 0.7f), shutters = Shade(Colour::Mix(roof, {0.2f, 0.6f, 0.62f}, chance(0, 0.7f)), 0.9f),
                 glass{0.24f, 0.30f, 0.44f};
    b.Tint = plaster;
    b.Place = at * Placed({0, height / 2, 0});
    b.Box({width, height, Deep});
    b.Place = at;
    for (const float side : {-0.3f, 0.3f}) {
        pane(side * width, height * 0.42f + 0.1f, 2.1f, 1.4f, 0.05f, shutters);
        pane(side * width, height * 0.42f, 1.2f, 1.6f, 0.08f, frame);
        pane(side * width, height * 0.42f + 0.2f, 0.9f, 1.2f, 0.11f, glass);
        b.Tint = Colour{0.36f, 0.58f, 0.27f}.WithAlpha(Leaves); // a hedge, with the way to the door between
        b.Place = at * Placed({side * (width + 1.6f), 0.5f, Deep / 2 + 3});
        b.Box({width * 0.42f, 1, 0.8f});
        b.Place = at;
    }
    pane(0, 0, width, 0.5f, 0.03f, Shade(plaster, 0.78f));
    pane(0, 0, 1.2f, 2.1f, 0.05f, roof);
    b.Tint = Colour::Mix(wall, {0.86f, 0.80f, 0.68f}, 0.6f);
    b.Sheet({-0.7f, 0.2f, Deep / 2}, {1.4f, 0, 0}, {0, 0, 4});
    b.Sheet({-width * 0.5f - 2, 0.2f, Deep / 2 + 4}, {width + 4, 0, 0}, {0, 0, 2.4f});
    const bool hasGable = width < 7;
    const float half = (hasGable ? width : Deep) / 2, length = (hasGable ? Deep : width) / 2, out = half + Eaves, end = length + Eaves,
                low = -Eaves * rise / half;
    b.Place = at * Placed({0, height, 0}, hasGable ? 0 : 90);
    b.Tint = plaster;
    b.Face({half, 0, length}, {0, rise, length}, {0, rise, length}, {-half, 0, length});
    b.Face({-half, 0, -length}, {0, rise, -length}, {0, rise, -length}, {half, 0, -length});
    b.Tint = Shade(roof, chance(0.9f, 1.15f)).WithAlpha(Tiles);
    const Engine::Vector2 tiles{std::round(end * 2.6f), 7};
    b.Face({out, low, -end}, {0, rise, -end}, {0, rise, end}, {out, low, end}, {}, tiles);
    b.Face({-out, low, end}, {0, rise, end}, {0, rise, -end}, {-out, low, -end}, {}, tiles);
    if (hasGable) { // its edge, and a window below it
        b.Tint = frame;
        b.Face({out, low - 0.35f, end}, {out, low, end}, {0, rise, end}, {0, rise - 0.45f, end});
        b.Face({0, rise - 0.45f, end}, {0, rise, end}, {-out, low, end}, {-out, low - 0.35f, end});
        b.Sheet({0.6f, rise * 0.12f, length + 0.03f}, {-1.2f, 0, 0}, {0, rise * 0.46f, 0});
        b.Tint = glass;
        b.Sheet({0.42f, rise * 0.17f, length + 0.06f}, {-0.84f, 0, 0}, {0, rise * 0.36f, 0});
    }
    if (!hasGable) { // or it would be one large roof
        constexpr float Half = 0.75f, High = 1, Top = 1.7f, Far = -2;
        for (const float side : {-0.27f, 0.27f}) {
            b.Place = at * Placed({side * width, height + rise * 0.26f, Deep / 2 * 0.78f});
            b.Tint = frame;
            b.Sheet({Half, 0, 0}, {-2 * Half, 0, 0}, {0, High, 0});
            b.Face({Half, High, 0}, {0, Top, 0}, {0, Top, 0}, {-Half, High, 0});
            b.Tint = glass;
            b.Sheet({0.5f, 0.15f, 0.03f}, {-1, 0, 0}, {0, 0.8f, 0});
            b.Tint = plaster;
            b.Face({Half, 0, Far}, {Half, High, Far}, {Half, High, 0}, {Half, 0, 0});
            b.Face({-Half, 0, 0}, {-Half, High, 0}, {-Half, High, Far}, {-Half, 0, Far});
            b.Tint = Shade(roof, 1.1f);
            b.Face({Half + 0.2f, High - 0.15f, Far}, {0, Top, Far}, {0, Top, 0.25f}, {Half + 0.2f, High - 0.15f, 0.25f});
            b.Face({-Half - 0.2f, High - 0.15f, 0.25f}, {0, Top, 0.25f}, {0, Top, Far}, {-Half - 0.2f, High - 0.15f, Far});
        }
        b.Place = at * Placed({0, height, 0}, 90);
    }
    b.Tint = Shade(wall, 0.8f);
    b.Place = b.Place * Placed({half * 0.5f, rise * 0.8f, length * -0.4f});
    b.Box({0.8f, 1.6f, 0.8f});
}

/// Somebody is at home.
void lightOfHouse(MeshBuilder& b, const Matrix4& at, Colour, Chance chance) {
    const float width = chance(5, 9), height = chance(3, 5.5f);
    b.Place = at;
    for (const float side : {-0.3f, 0.3f}) {
        b.Tint = Shade({1, 0.82f, 0.42f}, chance(0.8f, 1));
        b.Sheet({side * width + 0.45f, height * 0.42f + 0.2f, 3.16f}, {-0.9f, 0, 0}, {0, 1.2f, 0});
    }
}

/// What a tower and its lights agree on: blocks, each narrower than the one below it.
struct HighRise {
    enum class Front : std::uint8_t { Panes, Ribbons, Columns };
    struct Block {
        float Low, High, Wide, Deep;
    };
    static constexpr float Storey = 3;
    static constexpr int Fronts = 3;

    explicit HighRise(Chance& chance) {
        const float width = chance(10, 17), height = chance(24, 64), depth = width * chance(0.7f, 1);
        const int steps = height < 34 ? 1 : static_cast<int>(chance(1, 3.99f));
        static constexpr float Ends[][3] = {{1}, {0.76f, 1}, {0.58f, 0.84f, 1}}, Shares[] = {1, 0.74f, 0.46f};
        for (int i = 0; i < steps; ++i) {
            const float low = i == 0 ? 0 : Blocks.back().High;
            Blocks.push_back({low, Ends[steps - 1][i] * height, Shares[i] * width, Shares[i] * depth});
        }
        Windows = static_cast<Front>(chance(0, Fronts - 0.01f));
        Rise = steps == 1 && chance(0, 1) < 0.5f ? 0.4f * width : 0;
        static constexpr Colour Neons[] = {{1, 0.34f, 0.62f}, {0.24f, 0.82f, 1}, {1, 0.68f, 0.26f}};
        Neon = Neons[static_cast<int>(chance(0, 2.99f))];
    }
    /// Of a block's front.
    static int Columns(const Block& block) { return std::max(2, static_cast<int>(block.Wide / 2.7f)); }

    std::vector<Block> Blocks;
    Front Windows;
    float Rise; // of a slanting roof, from its right to its left
    Colour Neon;
};

/// Upright and seen from the field.
void front(MeshBuilder& b, float middle, float low, float wide, float high, float before, Colour tint) {
    b.Tint = tint;
    b.Sheet({middle + wide / 2, low, before}, {-wide, 0, 0}, {0, high, 0});
}

void tower(MeshBuilder& b, const Matrix4& at, Colour wall, Colour, Chance& chance) {
    const HighRise plan(chance);
    static constexpr Colour Paints[] = {{0.22f, 0.30f, 0.56f}, {0.42f, 0.27f, 0.56f}, {0.20f, 0.40f, 0.56f}, {0.34f, 0.34f, 0.62f}};
    const Colour own = Shade(Colour::Mix(wall, Paints[static_cast<int>(chance(0, 3.99f))], 0.45f), chance(0.9f, 1.15f)), glass = Shade(own, 0.72f),
                 edge = Shade(own, 1.35f);
    const auto block = [&](Vector3 middle, Vector3 size, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed(middle);
        b.Box(size);
    };
    for (const auto& part : plan.Blocks) {
        const float high = part.High - part.Low;
        block({0, part.Low + high / 2, 0}, {part.Wide, high, part.Deep}, own);
        block({0, part.High, 0}, {part.Wide * 1.05f, 0.9f, part.Deep * 1.05f}, edge);
        b.Place = at;
        if (plan.Windows == HighRise::Front::Ribbons) {
            for (float y = part.Low + 1.6f; y < part.High - 2; y += HighRise::Storey)
                front(b, 0, y, 0.92f * part.Wide, 1.5f, part.Deep / 2 + 0.05f, glass);
            continue;
        }
        const float step = 0.92f * part.Wide / static_cast<float>(HighRise::Columns(part));
        for (int i = 0; i < HighRise::Columns(part); ++i)
            front(b, (static_cast<float>(i) + 0.5f) * step - 0.46f * part.Wide, part.Low + 1.2f, 0.66f * step, high - 2.6f, part.Deep / 2 + 0.05f,
                  glass);
    }
    const auto& top = plan.Blocks.back();
    const float half = top.Wide / 2, deep = top.Deep / 2;
    b.Place = at;
    if (plan.Rise > 0) {
        const Vector3 low{half, top.High + 0.4f, deep}, foot{-half, top.High + 0.4f, deep}, peak{-half, top.High + 0.4f + plan.Rise, deep},
            back{0, 0, -2 * deep};
        b.Tint = Shade(own, 1.2f);
        b.Face(low, peak, foot, foot);
        b.Tint = edge;
        b.Face(low, low + back, peak + back, peak);
        b.Tint = Shade(own, 0.8f);
        b.Face(foot, peak, peak + back, foot + back);
    } else if (plan.Blocks.size() > 1) {
        b.Tint = edge;
        b.Place = at * Placed({0, top.High, 0});
        b.Turned({{0.5f, 0}, {0.12f, 11}}, 4);
    } else {
        block({0.1f * top.Wide, top.High + 1.8f, 0}, {0.5f * top.Wide, 2.8f, 0.5f * top.Deep}, Shade(own, 0.85f));
    }
}

/// Here and there somebody is at home, each step has a rim of light, and a few carry the cup's sign.
void lightOfTower(MeshBuilder& b, const Matrix4& at, Colour light, Chance chance) {
    const HighRise plan(chance);
    b.Place = at;
    const auto lamp = [&] { return Shade(Colour::Mix(light, {1, 0.62f, 0.34f}, chance(0, 0.5f)), chance(0.6f, 0.98f)); };
    for (const auto& part : plan.Blocks) {
        const int columns = HighRise::Columns(part);
        const float wide = 0.92f * part.Wide, step = wide / static_cast<float>(columns), before = part.Deep / 2 + 0.1f;
        for (float y = part.Low + 1.6f; y < part.High - 2; y += HighRise::Storey) {
            if (plan.Windows == HighRise::Front::Ribbons) { // whole offices
                const float from = chance(0, 0.8f), to = std::min(1.f, from + chance(0.15f, 0.6f));
                if (chance(0, 1) < 0.75f) front(b, wide * (0.5f - (from + to) / 2), y + 0.1f, wide * (to - from), 1.3f, before, lamp());
                continue;
            }
            const bool isTall = plan.Windows == HighRise::Front::Columns;
            for (int i = 0; i < columns; ++i)
                if (chance(0, 1) < 0.55f)
                    front(b, (static_cast<float>(i) + 0.5f) * step - wide / 2, y, (isTall ? 0.4f : 0.62f) * step, isTall ? 2.3f : 1.5f, before,
                          lamp());
        }
        if (part.High > 34 && plan.Rise == 0) front(b, 0, part.High - 0.3f, part.Wide * 1.05f, 0.6f, part.Deep * 0.525f + 0.05f, plan.Neon);
    }
    const auto& top = plan.Blocks.back();
    const float before = top.Deep / 2 + 0.15f;
    if (plan.Rise > 0) {
        const Vector3 low{top.Wide / 2, top.High + 0.4f, before}, peak{-top.Wide / 2, top.High + 0.4f + plan.Rise, before}, thick{0, 0.6f, 0};
        b.Tint = plan.Neon;
        b.Face(low - thick, low, peak, peak - thick);
    } else if (plan.Blocks.size() > 1) {
        b.Tint = plan.Neon;
        b.Place = at * Placed({0, top.High + 11, 0});
        b.Ball(0.6f, 6);
    }
    if (plan.Blocks.size() != 1 || plan.Rise > 0 || chance(0, 1) < 0.65f) return;
    const float size = 0.36f * top.Wide, low = top.High - 1.35f * size - 1.5f;
    b.Place = at;
    front(b, 0, low - 0.15f * size, 1.3f * size, 1.4f * size, before, {0.10f, 0.09f, 0.26f});
    for (const float stump : {-0.34f, 0.f, 0.34f}) front(b, stump * size, low, 0.17f * size, 0.86f * size, before + 0.05f, plan.Neon);
    for (const float bail : {-0.22f, 0.22f}) front(b, bail * size, low + 0.95f * size, 0.38f * size, 0.13f * size, before + 0.05f, plan.Neon);
}

/// A whole cricket ground, to be seen from high above: mown in stripes, with a rope, and stands all round below roofs in two colours.
void oval(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr float Wide = 18, Deep = 13.5f, Lawn = 0.7f; // half of the field, and its height: what is sown there lies below
    constexpr int Strips = 24, Pieces = 36;
    constexpr Colour Grass{0.30f, 0.62f, 0.20f};
    b.Tint = Grass;
    b.Place = at * Placed({0, Lawn - 0.1f, 0}, 0, {Wide + 0.2f, 1, Deep + 0.2f});
    b.Disc(1, Pieces);
    b.Place = at;
    const auto flat = [&](float half, float deep, Colour tint) {
        b.Tint = tint;
        b.Sheet({-half, Lawn + 0.1f, -deep}, {2 * half, 0, 0}, {0, 0, 2 * deep});
    };
    const auto on = [](int piece, float out, float up) {
        const float angle = static_cast<float>(piece) * 2 * std::numbers::pi_v<float> / Pieces;
        return Vector3{std::sin(angle) * (Wide + out), up, std::cos(angle) * (Deep + out)};
    };
    const auto ring = [&](int piece, float from, float low, float to, float high, Colour tint) {
        b.Tint = tint;
        b.Face(on(piece, from, low), on(piece, to, high), on(piece + 1, to, high), on(piece + 1, from, low));
    };
    for (int strip = 1; strip < Strips - 1; ++strip) { // the outermost have no corner to tell what is up
        const auto edge = [&](int number, float side) {
            const float x = 2 * static_cast<float>(number) / Strips - 1;
            return Vector3{x * Wide, Lawn, side * Deep * std::sqrt(1 - x * x)};
        };
        b.Tint = strip / 2 % 2 ? Grass : Colour{0.42f, 0.76f, 0.27f};
        b.Face(edge(strip, -1), edge(strip, 1), edge(strip + 1, 1), edge(strip + 1, -1));
    }
    flat(1.5f, 4.6f, {0.90f, 0.74f, 0.48f});
    for (const float end : {-3.7f, 3.7f}) {
        b.Tint = {1, 1, 1};
        b.Sheet({-1.5f, Lawn + 0.2f, end - 0.15f}, {3, 0, 0}, {0, 0, 0.3f});
    }
    for (int piece = 0; piece < Pieces; ++piece) {
        const Colour roof = piece / 2 % 2 ? one : other;
        ring(piece, -1.1f, Lawn + 0.1f, -0.6f, Lawn + 0.1f, {1, 1, 1}); // the rope
        ring(piece, -0.1f, Lawn, 0.3f, 1.6f, other);
        for (int row = 0; row < 3; ++row) {
            const float out = 0.3f + 0.8f * static_cast<float>(row), up = 1.6f + 0.6f * static_cast<float>(row);
            ring(piece, out, up, out + 0.8f, up + 0.6f, Shade(Colour::Mix(other, {0.25f, 0.45f, 0.85f}, chance(0.2f, 0.9f)), chance(0.8f, 1)));
        }
        ring(piece, 2.2f, 4.8f, 4.8f, 4.2f, roof);
        b.Tint = Shade(roof, 0.8f);
        b.Face(on(piece + 1, 4.6f, 0), on(piece + 1, 4.6f, 4.2f), on(piece, 4.6f, 4.2f), on(piece, 4.6f, 0));
    }
}

/// Where a town meets the far edge of the sea: a dark wall with warm lamps, whose light lies broken on the waves before it.
void quay(MeshBuilder& b, const Matrix4& at, Colour wall, Colour light, Chance& chance) {
    constexpr float Wide = 29, High = 3, Sea = 16.1f, Slope = 16 / 190.f, Before = 13; // the sea rises to there, see Stadium::water
    b.Place = at * Placed({0, Sea, 0});
    const auto band = [&](float middle, float wide, float low, float high, float before, Colour tint) {
        b.Tint = tint;
        b.Sheet({middle + wide / 2, low, before}, {-wide, 0, 0}, {0, high - low, 0});
    };
    band(0, Wide, -2, High, Before, wall); // the towers' feet
    band(0, Wide, High, High + 0.5f, Before, Shade(wall, 1.7f));
    for (const float lamp : {-0.36f, -0.12f, 0.12f, 0.36f}) {
        band(lamp * Wide, 1.4f, High - 1.9f, High - 0.5f, Before + 0.3f, light);
        const float far = chance(90, 170);
        for (float away = Before + 2; away < far; away += chance(10, 16)) {
            const float faded = away / far, wide = chance(2, 5) * (1 - 0.5f * faded), deep = chance(5, 8);
            const float middle = (lamp * Wide + chance(-0.7f, 0.7f)) * (1 - away / 410); // upright for who looks from the field
            b.Tint = Colour::Mix(light, {0.62f, 0.44f, 0.72f}, 0.1f + 0.7f * faded);
            b.Sheet({middle + wide / 2, 0.3f - Slope * (away + deep), away + deep}, {-wide, 0, 0}, {0, Slope * deep, -deep});
        }
    }
}

/// Pointed, in a frame.
void fortWindow(MeshBuilder& b, float foot, float before, Colour frame) {
    for (const auto& [half, out, tint] : {std::tuple(0.72f, 0.f, frame), std::tuple(0.5f, 0.06f, Colour{0.42f, 0.22f, 0.18f})}) {
        const float low = foot - half, high = foot + 1;
        b.Tint = tint;
        b.Sheet({half, low, before + out}, {-2 * half, 0, 0}, {0, high - low, 0});
        b.Face({half, high, before + out}, {0, high + 1.5f * half, before + out}, {-half, high, before + out}, {-half, high, before + out});
    }
}

/// A fort's round tower with a domed top.
void dome(MeshBuilder& b, const Matrix4& at, Colour wall, Colour top, Chance& chance) {
    const float height = chance(9, 15);
    b.Tint = Shade(wall, chance(0.92f, 1.05f));
    b.Place = at;
    b.Tube(4, 3.4f, height, 12);
    b.Place = at * Matrix4::Placed({0, height, 0}, {}, {1, 1, 1});
    b.Tube(3.9f, 3.9f, 1, 12);
    for (int i = -2; i < 2; ++i) { // windows, on the sides that look at the field
        b.Place = at * Placed({}, static_cast<float>(i) * 30 + 15);
        fortWindow(b, height - 3.6f, 3.56f, top);
    }
    b.Tint = top;
    b.Place = at * Placed({0, height - 0.7f, 0});
    b.Tube(3.6f, 3.6f, 0.7f, 12);
    b.Place = at * Placed({0, height + 1, 0});
    b.Turned({{3, 0}, {3.2f, 1.1f}, {2.4f, 2.8f}, {0.5f, 4.2f}, {0, 5.4f}}, 12);
}

/// A fort's gate: a pointed arch between two towers, with the sun above it in gold.
void gate(MeshBuilder& b, const Matrix4& at, Colour stone, Colour top, Chance&) {
    constexpr float Half = 7, High = 13, Deep = 4;
    constexpr int Columns = 16, Rays = 12;
    const Colour pale = Colour::Mix(stone, {1, 0.95f, 0.82f}, 0.6f), gold{1.25f, 0.86f, 0.26f};
    const auto turned = [&](Vector3 place, const std::vector<Engine::Vector2>& outline, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed(place);
        b.Turned(outline, 12);
    };
    const auto block = [&](Vector3 middle, Vector3 size, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed(middle);
        b.Box(size);
    };
    block({0, High / 2, 0}, {2 * Half, High, Deep}, stone);
    block({0, High, 0}, {2 * Half, 0.7f, Deep + 0.6f}, top);
    for (int i = -3; i <= 3; ++i) turned({static_cast<float>(i) * 1.7f, High + 0.3f, 1.4f}, {{0.62f, 0}, {0.62f, 1.1f}, {0, 1.9f}}, pale);
    b.Place = at;
    const auto arch = [&](float half, float high, float before, Colour tint) {
        b.Tint = tint;
        const auto edge = [&](int column) {
            const float x = 1 - 2 * static_cast<float>(column) / Columns;
            return Vector3{x * half, high * (0.55f + 0.45f * std::pow(1 - std::abs(x), 0.6f)), Deep / 2 + before};
        };
        for (int i = 0; i < Columns; ++i) b.Face(edge(i) * Vector3{1, 0, 1}, edge(i), edge(i + 1), edge(i + 1) * Vector3{1, 0, 1});
    };
    arch(4.3f, 9.7f, 0.08f, top);
    arch(3.9f, 9.2f, 0.16f, pale);
    arch(3, 8, 0.24f, {0.42f, 0.22f, 0.18f});
    const Vector3 sun{0, 10.9f, Deep / 2 + 0.4f};
    const auto on = [&](float ray, float out) {
        const float angle = ray * 2 * std::numbers::pi_v<float> / Rays;
        return sun + Vector3{std::sin(angle) * out, std::cos(angle) * out, 0};
    };
    for (int ray = 0; ray < Rays; ++ray) {
        const float turn = static_cast<float>(ray);
        b.Tint = gold;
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

void wall(MeshBuilder& b, const Matrix4& at, Colour stone, Colour, Chance& chance) {
    b.Tint = Shade(stone, chance(0.9f, 1.05f));
    b.Place = at * Matrix4::Placed({0, 2.6f, 0}, {}, {1, 1, 1});
    b.Box({19, 5.2f, 2});
    for (int i = -4; i <= 4; ++i) {
        b.Place = at * Matrix4::Placed({static_cast<float>(i) * 2.1f, 5.8f, 0}, {}, {1, 1, 1});
        b.Box({1.1f, 1.3f, 2});
    }
}

/// Of stones that nobody has hewn, between two meadows; the next one joins it.
void fieldWall(MeshBuilder& b, const Matrix4& at, Colour stone, Colour, Chance& chance) {
    constexpr float Wide = 12.2f, High = 1.3f, Thick = 0.9f;
    constexpr int Stones = 9, Rows = 2;
    b.Tint = Shade(stone, 0.62f);
    b.Place = at * Placed({0, High / 2, 0});
    b.Box({Wide, High, Thick});
    b.Place = at;
    for (int row = 0; row < Rows; ++row)
        for (int i = 0; i < Stones; ++i) {
            const float step = Wide / Stones, left = Wide / 2 - (static_cast<float>(i) + (row ? 0.35f : 0)) * step, tall = High / Rows;
            b.Tint = Shade(stone, chance(0.8f, 1.15f));
            b.Sheet({left, static_cast<float>(row) * tall + 0.05f, Thick / 2 + 0.06f}, {-step * chance(0.84f, 0.95f), 0, 0}, {0, tall * 0.88f, 0});
        }
    for (int i = 0; i < Stones; ++i) { // on top, each as high as it is
        const float step = Wide / Stones, high = chance(0.25f, 0.5f);
        b.Tint = Shade(stone, chance(0.95f, 1.25f));
        b.Place = at * Placed({(static_cast<float>(i) + 0.5f) * step - Wide / 2, High + high / 2, 0}, chance(-6, 6));
        b.Box({step * 0.9f, high, Thick + 0.2f});
    }
}

/// Round, and broader than deep, with woods on the side that the field sees.
void mound(MeshBuilder& b, const Matrix4& at, float height, float width, Colour grass, int woods, Chance& chance) {
    static const std::vector<Engine::Vector2> Slope{{1.05f, 0}, {0.86f, 0.36f}, {0.6f, 0.7f}, {0.32f, 0.92f}, {0, 1}};
    constexpr int Trees = 4;
    const Vector3 size{height * width, height, height * width * 0.7f};
    b.Place = at * Placed({}, 0, size);
    b.Tint = grass;
    b.Turned(Slope, 14);
    for (int wood = 0; wood < woods; ++wood) {
        const float part = chance(0.4f, 2.7f), angle = (static_cast<float>(wood) + chance(0.1f, 0.9f)) * 130 / static_cast<float>(woods) - 75;
        for (int tree = 0; tree < Trees; ++tree) {
            const float down = std::clamp(part + chance(-0.3f, 0.3f), 0.f, 3.9f), turn = (angle + 6 * static_cast<float>(tree)) * Radians,
                        wide = chance(2.8f, 5.2f);
            const auto& low = Slope[static_cast<std::size_t>(down)];
            const auto& high = Slope[static_cast<std::size_t>(down) + 1];
            const Engine::Vector2 on = low + (high - low) * (down - std::floor(down));
            b.Place = at * Placed({std::sin(turn) * on.X * size.X, on.Y * size.Y - 1, std::cos(turn) * on.X * size.Z}, 0, {wide, wide, wide});
            b.Tint = Shade(Colour::Mix(grass, {0.2f, 0.5f, 0.28f}, 0.4f), chance(0.82f, 0.98f)).WithAlpha(Leaves);
            b.Turned({{1, 0.2f}, {0.78f, 1.05f}, {0, 1.4f}}, 6);
        }
    }
}

/// Soft ridges run down from its top to slopes on which the land's green goes on; snow reaches down between them. Only the half that the field sees.
void peak(MeshBuilder& b, float height, float width, Colour rock, Colour snow, Colour land, Chance chance) {
    constexpr int Sides = 16, Rings = 5;
    constexpr Engine::Vector2 Slope[Rings] = {{1.05f, 0}, {0.74f, 0.2f}, {0.46f, 0.45f}, {0.21f, 0.74f}, {0.02f, 1}}; // radius and height
    constexpr float Ridge[] = {0.16f, 0, -0.16f, 0}, Green[Rings] = {1, 0.9f, 0.45f, 0, 0};
    MeshBuilder::Corner points[Rings][Sides + 1];
    for (int side = 0; side <= Sides; ++side) {
        const float angle = (static_cast<float>(side) / Sides * 220 - 110 + chance(-5, 5)) * Radians;
        const float ridge = Ridge[side % 4] + chance(-0.07f, 0.07f);
        for (int ring = 0; ring < Rings; ++ring) {
            const float own = ring + 1 == Rings ? 0 : ridge + chance(-0.04f, 0.04f), radius = height * width * Slope[ring].X * (1 + own);
            const float up = Slope[ring].Y * (1 + 0.6f * own), aside = 0.36f * up * up * height * width; // one slope is steeper
            points[ring][side] = {{std::sin(angle) * radius - aside, height * up, std::cos(angle) * radius},
                                  {},
                                  Shade(Colour::Mix(rock, land, std::clamp(Green[ring] - 2 * ridge * Slope[ring].X, 0.f, 1.f)),
                                        0.92f + 0.07f * static_cast<float>(ring) + chance(-0.03f, 0.03f))};
        }
    }
    for (int ring = 0; ring < Rings; ++ring)
        for (int side = 0; side <= Sides; ++side)
            points[ring][side].Normal = Cross(points[std::min(ring + 1, Rings - 1)][side].Place - points[std::max(ring - 1, 0)][side].Place,
                                              points[ring][std::max(side - 1, 0)].Place - points[ring][std::min(side + 1, Sides)].Place)
                                            .Normalised();
    for (int ring = 0; ring + 1 < Rings; ++ring)
        for (int side = 0; side < Sides; ++side) {
            const int valley = side % 2 ? side : side + 1, crest = side % 2 ? side + 1 : side;
            const auto half = [&](MeshBuilder::Corner one, MeshBuilder::Corner two, MeshBuilder::Corner three, bool isWhite) {
                if (isWhite && snow != Colour{}) one.Tint = two.Tint = three.Tint = snow;
                if (side % 2) std::swap(two, three);
                b.Soft(one, two, three);
            };
            half(points[ring][valley], points[ring + 1][valley], points[ring + 1][crest], ring + 3 >= Rings);
            half(points[ring][valley], points[ring + 1][crest], points[ring][crest], ring + 2 >= Rings);
        }
}

/// Two tops, one beside the other.
void hill(MeshBuilder& b, const Matrix4& at, Colour grass, Colour, Chance& chance) {
    const float height = chance(16, 40), width = chance(1.7f, 2.5f), aside = chance(0.5f, 0.75f) * (chance(0, 1) < 0.5f ? -1.f : 1.f);
    const Colour tint = Shade(grass, chance(0.88f, 1.08f));
    const Matrix4 foot = at * Placed({0, -2, 0}, chance(-25, 25));
    mound(b, foot, 0.8f * height, width, tint, 2, chance);
    mound(b, foot * Placed({aside * height * width, 0, chance(-0.1f, 0.3f) * height}), height * chance(0.42f, 0.62f), width, Shade(tint, 0.95f), 1,
          chance);
}

/// The builder brings the land's tint.
void mountain(MeshBuilder& b, const Matrix4& at, Colour rock, Colour snow, Chance& chance) {
    const Colour land = Shade(b.Tint, 1.4f); // the field sees their shaded side
    const float height = chance(16, 40), width = chance(1.4f, 2.1f), aside = chance(0.6f, 0.9f) * (chance(0, 1) < 0.5f ? -1.f : 1.f);
    const Colour tint = Shade(rock, chance(0.88f, 1.08f));
    b.Place = at * Placed({0, -2, 0}, chance(-25, 25));
    const Matrix4 beside = b.Place * Placed({aside * height * width, 0, chance(-0.1f, 0.3f) * height});
    peak(b, height, width, tint, height < 22 ? Colour{} : snow, land, chance);
    b.Place = beside;
    peak(b, height * chance(0.5f, 0.72f), width, tint, {}, land, chance);
}

/// Rows of what grows there, flat on the land.
void field(MeshBuilder& b, const Matrix4& at, Colour crop, Colour other, Chance& chance) {
    constexpr int Rows = 6;
    const float width = chance(16, 26), depth = chance(2.2f, 3.2f);
    b.Place = at;
    for (int row = 0; row < Rows; ++row) {
        b.Tint = Shade(row % 2 ? other : crop, chance(0.92f, 1.06f));
        b.Sheet({-width / 2, 0.25f, static_cast<float>(row) * depth}, {width, 0, 0}, {0, 0, depth * 0.96f});
    }
}

/// Trees from afar.
void grove(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour, Chance& chance) {
    for (int i = 0; i < 3; ++i) {
        const float size = chance(2.4f, 3.6f);
        b.Tint = Shade(leaves, chance(0.8f, 1.1f)).WithAlpha(Leaves);
        b.Place = at * Placed({static_cast<float>(i) * 3.4f - 3.4f + chance(-1, 1), 0, chance(-2, 2)}, chance(0, 40),
                              Vector3{1, chance(1, 1.35f), 1} * size);
        b.Turned({{0.72f, 0}, {1, 0.5f}, {0.88f, 1.02f}, {0.5f, 1.36f}, {0, 1.48f}}, 9);
    }
}

void haystack(MeshBuilder& b, const Matrix4& at, Colour hay, Colour, Chance& chance) {
    b.Tint = Shade(hay, chance(0.9f, 1.08f));
    b.Place = at;
    b.Turned({{1.7f, 0}, {1.9f, 1.2f}, {1.2f, 2.8f}, {0, 3.9f}}, 8);
}

/// Sells drinks and scarves under a striped roof.
void stall(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr int Stripes = 6;
    constexpr float Wide = 4.2f, Deep = 2.6f, Low = 2.3f, High = 3.4f, Stripe = Wide / Stripes;
    const auto box = [&](Vector3 place, Vector3 size, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed(place);
        b.Box(size);
    };
    box({0, 0.55f, 0.6f}, {Wide - 0.4f, 1.1f, 0.7f}, Shade(other, chance(0.7f, 0.85f)));
    for (const float side : {-1.f, 1.f}) box({side * (Wide / 2 - 0.15f), Low / 2, Deep / 2 - 0.2f}, {0.14f, Low, 0.14f}, {0.5f, 0.38f, 0.26f});
    b.Place = at;
    b.Tint = Shade(one, 0.45f);
    b.Sheet({Wide / 2, 0, -Deep / 2}, {-Wide, 0, 0}, {0, High, 0});
    for (int i = 0; i < Stripes; ++i) {
        const float x = Wide / 2 - static_cast<float>(i) * Stripe;
        b.Tint = (i % 2 ? one : other).WithAlpha(Cloth);
        b.Face({x, Low, Deep / 2}, {x, High, -Deep / 2}, {x - Stripe, High, -Deep / 2}, {x - Stripe, Low, Deep / 2});
        b.Tint = Shade(b.Tint, 0.85f);
        b.Face({x, Low - 0.5f, Deep / 2}, {x, Low, Deep / 2}, {x - Stripe, Low, Deep / 2}, {x - Stripe, Low - 0.5f, Deep / 2});
    }
}

/// On the beach, with a towel beside it.
void parasol(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr int Panels = 8;
    constexpr float Wide = 1.7f, Low = 2.1f, High = 2.9f;
    const Matrix4 stands = at * Matrix4::Placed({}, Quaternion::FromAngles({chance(-14, 14), chance(0, 45), chance(-14, 14)}), {1, 1, 1});
    b.Place = stands;
    b.Tint = {0.93f, 0.92f, 0.88f};
    b.Tube(0.06f, 0.06f, High + 0.15f, 4);
    for (int i = 0; i < Panels; ++i) {
        b.Place = stands * Placed({}, static_cast<float>(i) * 360 / Panels);
        const Vector3 left{-0.415f * Wide, Low, Wide}, right{0.415f * Wide, Low, Wide}, top{0, High, 0};
        triangle(b, left, top, right, (i % 2 ? one : other).WithAlpha(Cloth));
    }
    b.Place = at * Placed({chance(1.2f, 2), 0.12f, chance(-0.5f, 0.8f)}, chance(-30, 30));
    for (int stripe = 0; stripe < 3; ++stripe) {
        b.Tint = stripe % 2 ? other : one;
        b.Sheet({static_cast<float>(stripe) * 0.35f, 0, -1}, {0.35f, 0, 0}, {0, 0, 2});
    }
}

/// Of puffs of wool; every other one grazes.
void sheep(MeshBuilder& b, const Matrix4& at, Colour wool, Colour face, Chance& chance) {
    const Matrix4 stands = at * Placed({}, chance(0, 360));
    const Colour own = Shade(wool, chance(1.12f, 1.25f)); // most are seen from their shaded side
    const auto puff = [&](Vector3 place, float size, float light) {
        b.Tint = Shade(own, light);
        b.Place = stands * Placed(place, 0, Vector3{1, 1, 1} * size);
        b.Turned({{0.6f, -0.75f}, {1, -0.1f}, {0.78f, 0.62f}, {0, 1}}, 8);
    };
    for (const float side : {-0.24f, 0.24f}) {
        for (const float end : {-0.52f, 0.45f}) {
            puff({side, 0.95f, end}, 0.5f, 0.93f);
            b.Tint = face;
            b.Place = stands * Placed({side, 0, end});
            b.Turned({{0.1f, 0}, {0.12f, 0.7f}}, 4);
        }
        puff({0.5f * side, 1.16f, side}, 0.54f, 1);
    }
    const bool isGrazing = chance(0, 1) < 0.5f;
    const Vector3 neck = isGrazing ? Vector3{0, 0.85f, 0.95f} : Vector3{0, 1.32f, 0.85f};
    puff(neck, 0.34f, 1);
    const Matrix4 head = stands * Matrix4::Placed(neck, Quaternion::FromAngles({isGrazing ? 150.f : 108.f, 0, 0}), {1, 1, 1});
    b.Place = head;
    b.Tint = face;
    b.Turned({{0.22f, 0.1f}, {0.29f, 0.4f}, {0.2f, 0.82f}, {0, 0.92f}}, 6);
    for (const float side : {-1.f, 1.f}) triangle(b, {side * 0.2f, 0.28f, -0.1f}, {side * 0.66f, 0.42f, -0.02f}, {side * 0.22f, 0.5f, -0.1f}, face);
}

/// A tower with a clock on each side and a flag on its roof.
void clock(MeshBuilder& b, const Matrix4& at, Colour wall, Colour roof, Chance&) {
    constexpr float Half = 2.3f, High = 15;
    const auto box = [&](Vector3 place, Vector3 size, Colour tint) {
        b.Tint = tint;
        b.Place = at * Matrix4::Placed(place, {}, {1, 1, 1});
        b.Box(size);
    };
    const Colour dark{0.2f, 0.2f, 0.24f};
    box({0, 0.7f, 0}, {2 * Half + 0.6f, 1.4f, 2 * Half + 0.6f}, Shade(wall, 0.8f));
    box({0, High * 0.66f, 0}, {2 * Half + 0.7f, 0.5f, 2 * Half + 0.7f}, Shade(wall, 0.82f));
    box({0, High, 0}, {2 * Half + 0.9f, 0.6f, 2 * Half + 0.9f}, Shade(wall, 0.82f));
    for (const float height : {3.4f, 7.f}) {
        box({0, height, Half}, {1.6f, 2.5f, 0.1f}, Shade(wall, 1.15f));
        box({0, height, Half}, {1, 1.9f, 0.16f}, {0.24f, 0.30f, 0.44f});
    }
    for (int side = 0; side < 4; ++side) {
        constexpr float Eaves = Half + 0.35f, Top = High + 0.3f;
        b.Place = at * Placed({}, static_cast<float>(side) * 90);
        b.Tint = wall.WithAlpha(Tiles); // of hewn stones
        b.Sheet({Half, 0, Half}, {-2 * Half, 0, 0}, {0, High, 0}, {}, {4, 15});
        b.Tint = roof.WithAlpha(Tiles);
        b.Face({Eaves, Top, Eaves}, {0, Top + 5.4f, 0}, {0, Top + 5.4f, 0}, {-Eaves, Top, Eaves}, {}, {7, 9});
        const Matrix4 face =
            at * Placed({}, static_cast<float>(side) * 90) * Matrix4::Placed({0, High * 0.83f, Half}, Quaternion::FromAngles({90, 0, 0}), {1, 1, 1});
        b.Place = face;
        b.Tint = dark;
        b.Tube(1.75f, 1.75f, 0.1f, 16);
        b.Tint = {0.97f, 0.94f, 0.84f};
        b.Tube(1.5f, 1.5f, 0.16f, 16);
        b.Tint = dark;
        for (int quarter = 0; quarter < 4; ++quarter) {
            b.Place = face * Placed({0, 0.18f, 0}, static_cast<float>(quarter) * 90);
            b.Sheet({-0.1f, 0, 1}, {0.2f, 0, 0}, {0, 0, 0.36f});
        }
        for (const auto& [turn, length] : {std::pair(0.f, 1.2f), std::pair(-120.f, 0.85f)}) {
            b.Place = face * Placed({0, 0.16f, 0}, turn) * Matrix4::Placed({0, 0, -length / 2}, {}, {1, 1, 1});
            b.Box({0.2f, 0.08f, length});
        }
    }
    box({0, High + 7, 0}, {0.14f, 4, 0.14f}, dark);
    box({1.2f, High + 8.3f, 0}, {2.3f, 1.3f, 0.06f}, roof);
}

/// Small flags on a string between two poles; others stand beside it.
void bunting(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance&) {
    constexpr float Half = 5, High = 4.2f;
    constexpr int Flags = 13;
    b.Tint = {0.45f, 0.33f, 0.24f};
    b.Place = at * Matrix4::Placed({-Half, 0, 0}, {}, {1, 1, 1});
    b.Tube(0.11f, 0.09f, High + 0.3f, 5);
    b.Place = at;
    const auto string = [](int i) {
        const float x = 2 * static_cast<float>(i) / Flags - 1;
        return Vector3{x * Half, High - 1.1f * (1 - x * x), 0};
    };
    for (int i = 0; i < Flags; ++i) {
        const Vector3 from = string(i), to = string(i + 1), tip = (from + to) / 2 - Vector3{0, 0.85f, 0}, aside = (to - from) * 0.06f;
        b.Tint = (i % 3 == 0 ? one : i % 3 == 1 ? other : Colour{0.96f, 0.95f, 0.9f}).WithAlpha(Cloth);
        b.Face(tip - aside, from, to, tip + aside); // from the field, and from behind
        b.Face(tip + aside, to, from, tip - aside);
    }
}

void boat(MeshBuilder& b, const Matrix4& at, Colour hull, Colour sail, Chance& chance) {
    b.Tint = hull;
    b.Place = at * Matrix4::Placed({0, 0.2f, 0}, {}, {1, 0.6f, 2.6f});
    b.Turned({{0, 0}, {1.2f, 0.4f}, {1.7f, 1.8f}, {0, 1.9f}}, 10);
    b.Tint = {0.5f, 0.36f, 0.24f};
    b.Place = at * Matrix4::Placed({0, 1, 0}, {}, {1, 1, 1});
    b.Tube(0.12f, 0.08f, 8, 6);
    b.Tint = Colour::Mix(hull, sail, 0.7f);
    b.Place = at * Matrix4::Placed({0, 1.28f, 0}, {}, {1, 0.6f, 2.6f});
    b.Turned({{1.62f, -0.25f}, {1.8f, 0.12f}, {1.5f, 0.12f}}, 10);
    const Colour cloth = Shade(sail, chance(0.9f, 1.05f));
    b.Place = at;
    const auto spread = [&](float mast, float top, float out, float low, Colour tint) { // bellies in the wind, with a stripe
        constexpr int Parts = 5;
        const auto edge = [&](int part) {
            const float up = static_cast<float>(part) / Parts;
            return Vector3{0, low + (top - low) * up, mast + out * (1 - up) * (1 + 0.55f * up)};
        };
        for (int part = 0; part < Parts; ++part) {
            const Vector3 a = edge(part), z = edge(part + 1), foot{0, a.Y, mast}, head{0, z.Y, mast};
            b.Tint = part == 2 ? Colour::Mix(hull, tint, 0.25f) : tint;
            b.Face(foot, head, z, a);
            b.Face(a, z, head, foot);
        }
    };
    spread(-0.2f, 9, -3.4f, 2.3f, cloth);
    spread(0.3f, 7.6f, 2.8f, 2.3f, Shade(cloth, 0.9f));
}

/// On its rock in the water.
void lighthouse(MeshBuilder& b, const Matrix4& at, Colour wall, Colour band, Chance&) {
    constexpr int Rings = 5;
    constexpr float High = 3.8f;
    const auto ring = [&](float height, std::vector<Engine::Vector2> outline, Colour tint) {
        b.Tint = tint;
        b.Place = at * Placed({0, height, 0});
        b.Turned(outline, 12);
    };
    ring(-1, {{7.5f, 0}, {6, 1.8f}, {4, 2.8f}, {0, 3}}, {0.46f, 0.40f, 0.42f});
    const auto wide = [](int i) { return 2.8f - 0.24f * static_cast<float>(i); };
    for (int i = 0; i < Rings; ++i) ring(1.8f + High * static_cast<float>(i), {{wide(i), 0}, {wide(i + 1), High}}, i % 2 ? band : wall);
    const float top = 1.8f + High * Rings;
    ring(top, {{1.6f, -0.5f}, {2.5f, 0}, {2.5f, 0.4f}, {0, 0.4f}}, Shade(band, 0.8f));
    ring(top + 0.4f, {{1.3f, 0}, {1.3f, 2}}, {1.6f, 1.35f, 0.75f});
    ring(top + 2.4f, {{1.9f, 0}, {1.1f, 0.9f}, {0, 1.7f}}, band);
}

/// Turns high over a city's water, full of lights, on a pier of its own.
void wheel(MeshBuilder& b, const Matrix4& at, Colour light, Colour cabin, Chance&) {
    constexpr int Cabins = 16;
    constexpr float Radius = 17, Inner = 0.87f * Radius, Hub = 23;
    const Colour other{0.2f, 0.72f, 0.95f}, steel = Colour::Mix(cabin, {0.16f, 0.12f, 0.42f}, 0.72f);
    b.Place = at;
    const auto on = [](float turn, float out, float before = 0) {
        const float angle = turn * 2 * std::numbers::pi_v<float> / Cabins;
        return Vector3{std::sin(angle) * out, Hub + std::cos(angle) * out, before};
    };
    const auto bar = [&](Vector3 from, Vector3 to, float wide, Colour tint) { // towards the field
        const Vector3 aside = Cross({0, 0, 1}, to - from).Normalised() * (wide / 2);
        b.Tint = tint;
        b.Face(from + aside, to + aside, to - aside, from - aside);
        b.Face(from - aside, to - aside, to + aside, from + aside);
    };
    for (int i = 0; i < Cabins; ++i) {
        const float turn = static_cast<float>(i);
        bar(on(turn, 1), on(turn, Inner), 0.3f, i % 2 ? Shade(light, 0.92f) : cabin);
        for (const float part : {0.f, 0.25f, 0.5f, 0.75f}) {
            bar(on(turn + part, Radius), on(turn + part + 0.26f, Radius), 0.8f, light);
            bar(on(turn + part, Inner), on(turn + part + 0.26f, Inner), 0.4f, cabin);
        }
        for (const float part : {0.f, 0.5f}) {
            bar(on(turn + part, part > 0 ? Radius : Inner), on(turn + part + 0.5f, part > 0 ? Inner : Radius), 0.24f, Shade(light, 0.85f));
            bar(on(turn + part, Radius - 0.3f, 0.1f), on(turn + part, Radius + 0.3f, 0.1f), 0.6f, {1, 0.97f, 0.82f});
        }
    }
    for (const float side : {-1.f, 1.f}) {
        bar({side * 9, 1, 0.3f}, {0, Hub, 0.3f}, 1.3f, steel);
        bar({side * 9 - 0.2f, 1, 0.35f}, {-0.2f, Hub, 0.35f}, 0.35f, Colour::Mix(steel, light, 0.6f));
    }
    for (const auto& [size, before, tint] : {std::tuple(2.6f, 0.5f, cabin), std::tuple(1.9f, 0.6f, light), std::tuple(0.9f, 0.7f, other)}) {
        b.Tint = tint;
        b.Place = at * Matrix4::Placed({0, Hub, before}, Quaternion::FromAngles({90, 0, 0}), {1, 1, 1});
        b.Disc(size, 16);
    }
    for (int i = 0; i < Cabins; ++i) { // hang from the rim
        const Matrix4 hangs = at * Placed(on(static_cast<float>(i), Radius, 0.8f) - Vector3{0, 1.5f, 0});
        b.Place = hangs;
        b.Tint = (i % 2 ? cabin : other).WithAlpha(Polished);
        b.Turned({{0, -1.2f}, {1, -1}, {1.4f, 0}, {1.3f, 0.3f}}, 8);
        b.Turned({{1.5f, 1}, {1, 1.5f}, {0, 1.7f}}, 8);
        b.Tint = {1, 0.9f, 0.62f};
        b.Turned({{1.2f, 0.3f}, {1.2f, 1}}, 8);
    }
    const auto part = [&](const std::vector<Engine::Vector2>& outline, int sides, Colour tint) {
        b.Tint = tint;
        b.Turned(outline, sides);
    };
    b.Place = at * Placed({0, 0, 3}, 0, {1, 1, 0.55f}); // a round pier, seen from above too
    part({{21, -1}, {21, 2.2f}}, 24, {0.24f, 0.20f, 0.44f});
    part({{21.4f, 2.2f}, {21.4f, 2.9f}, {20.4f, 2.9f}}, 24, light);
    part({{20.4f, 2.9f}, {0, 2.9f}}, 24, {0.62f, 0.42f, 0.50f});
    b.Place = at * Placed({0, 2.9f, 5}, 45);
    part({{4.6f, 0}, {4.6f, 3}}, 4, {1, 0.78f, 0.46f}); // tickets
    part({{6, 3}, {0, 5.6f}}, 4, cabin);
}

void lantern(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    b.Tint = {0.3f, 0.22f, 0.16f};
    b.Place = at;
    b.Tube(0.1f, 0.08f, 3.4f, 6);
    b.Tint = light;
    b.Place = at * Matrix4::Placed({0, 3.6f, 0}, {}, {1, 1.3f, 1});
    b.Ball(chance(0.4f, 0.6f), 8);
}

void kite(MeshBuilder& b, const Matrix4& at, Colour left, Colour right, Chance& chance) {
    b.Place = at * Matrix4::Placed({0, chance(12, 34), 0}, Quaternion::FromAngles({0, 0, chance(-35, 35)}), {1, 1, 1});
    triangle(b, {0, -1.3f, 0}, {0, 1.1f, 0}, {-0.9f, 0.2f, 0}, left);
    triangle(b, {0, -1.3f, 0}, {0, 1.1f, 0}, {0.9f, 0.2f, 0}, right);
    for (int i = 0; i < 3; ++i) {
        const float height = -1.9f - 0.7f * static_cast<float>(i);
        triangle(b, {-0.25f, height, 0}, {0, height + 0.35f, 0}, {0.25f, height, 0}, i == 1 ? left : right);
    }
}

/// Of paper, and carried by its own flame.
void skyLantern(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    b.Place = at * Matrix4::Placed({0, chance(9, 38), 0}, Quaternion::FromAngles({chance(-8, 8), 0, chance(-8, 8)}), {1, 1, 1});
    b.Tint = Colour::Mix(light, {1, 1, 0.8f}, 0.5f).WithAlpha(light.A);
    b.Turned({{0.45f, 0}, {0.6f, 0.5f}}, 6);
    b.Tint = light;
    b.Turned({{0.6f, 0.5f}, {0.7f, 1.3f}, {0, 1.7f}}, 6);
}

/// Carries a basket, and glows from within.
void balloon(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr int Gores = 12;
    constexpr Engine::Vector2 Outline[] = {{0.9f, 0}, {2.7f, 2.4f}, {4, 5.2f}, {4.3f, 7.6f}, {3.5f, 10}, {1.8f, 11.7f}, {0, 12.2f}}; // radius, height
    b.Place = at * Placed({0, chance(22, 46), 0});
    for (int gore = 0; gore < Gores; ++gore)
        for (std::size_t ring = 0; ring + 1 < std::size(Outline); ++ring) {
            const auto point = [&](int side, Engine::Vector2 of) {
                const float angle = static_cast<float>(side) * 2 * std::numbers::pi_v<float> / Gores;
                return Vector3{std::sin(angle) * of.X, of.Y, std::cos(angle) * of.X};
            };
            const float light = 0.84f + 0.16f * std::cos(static_cast<float>(gore) * 0.52f - 0.9f) + 0.025f * static_cast<float>(ring);
            b.Tint = Shade(ring == 2 ? other : gore % 2 ? one : other, light);
            b.Face(point(gore + 1, Outline[ring]), point(gore + 1, Outline[ring + 1]), point(gore, Outline[ring + 1]), point(gore, Outline[ring]));
        }
    const Matrix4 basket = b.Place * Placed({0, -1.5f, 0});
    b.Place = basket;
    b.Tint = Colour{0.52f, 0.32f, 0.18f}.WithAlpha(one.A);
    b.Box({1.9f, 1.3f, 1.9f});
    for (const float side : {-1.f, 1.f}) b.Sheet({side * 0.75f + 0.13f, 0.6f, 0.5f}, {-0.26f, 0, 0}, {0, 1.1f, 0}); // ropes
    b.Place = basket * Placed({0, 0.7f, 0});
    b.Tint = Colour{0.80f, 0.56f, 0.32f}.WithAlpha(one.A);
    b.Box({2.1f, 0.25f, 2.1f});
}

/// One point of a crown that lies on a roof, with its jewel.
void crown(MeshBuilder& b, const Matrix4& at, Colour gold, Colour jewel, Chance&) {
    constexpr float Foot = 28, Wide = 10.2f, High = 14;
    constexpr int Parts = 4, Lamps = 8;
    b.Place = at;
    const auto edge = [](auto part, float side) { // hollow sides
        const float up = static_cast<float>(part) / Parts;
        return Vector3{side * Wide * std::pow(1 - up, 2.2f), Foot + 2.4f + (High - 2.4f) * up, 0.8f * (1 - up) * (1 - std::abs(side))};
    };
    for (const float side : {1.f, -1.f}) {
        const auto cloth = [&](float from, float to, Colour tint) { // from its middle to its edge
            b.Tint = Shade(tint, side > 0 ? 1.05f : 0.74f).WithAlpha(Polished);
            const float left = side > 0 ? to : -from, right = side > 0 ? from : -to;
            b.Sheet({left * Wide, Foot, 0}, {(right - left) * Wide, 0, 0}, {0, 2.4f, 0}, {0, 0.9f}, {1, 1});
            for (int part = 0; part < Parts; ++part)
                b.Face(edge(part, left), edge(part + 1, left), edge(part + 1, right), edge(part, right),
                       {0, 0.9f * (1 - static_cast<float>(part + 1) / Parts)}, {1, 0.9f * (1 - static_cast<float>(part) / Parts)});
        };
        cloth(0, 0.34f, gold);
        cloth(0.34f, 0.68f, Shade(jewel, 0.8f));
        cloth(0.68f, 1, gold);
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

// ---- behind the boards

void box(MeshBuilder& b, const Matrix4& at, Vector3 middle, Vector3 size, Colour tint) {
    b.Tint = tint;
    b.Place = at * Placed(middle);
    b.Box(size);
}

constexpr Colour Skins[] = {{0.92f, 0.64f, 0.46f}, {0.70f, 0.45f, 0.31f}, {0.54f, 0.34f, 0.24f}};

/// Three who meet before the match goes on.
void visitors(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    for (int i = 0; i < 3; ++i) {
        const Matrix4 stands = at * Placed({}, static_cast<float>(i) * 120 + chance(-25, 25)) * Placed({0, 0, -chance(0.6f, 0.9f)}, 0);
        const Colour skin = Skins[static_cast<int>(chance(0, 2.99f))], shirt = i == 0 ? one : i == 1 ? other : Colour{0.16f, 0.62f, 0.72f};
        const auto part = [&](float height, const std::vector<Engine::Vector2>& outline, Colour tint) {
            b.Tint = tint.WithAlpha(Cloth);
            b.Place = stands * Placed({0, height, 0}, 0, {1, 1, 0.72f});
            b.Turned(outline, 6);
        };
        part(0, {{0.17f, 0}, {0.26f, 0.85f}}, i == 1 ? Colour{0.2f, 0.26f, 0.5f} : Colour{0.86f, 0.76f, 0.6f});
        part(0.75f, {{0.26f, 0}, {0.36f, 0.55f}, {0.3f, 0.7f}, {0.1f, 0.76f}}, shirt);
        for (const float side : {-0.4f, 0.4f}) box(b, stands, {side, 1.05f, 0.05f}, {0.13f, 0.62f, 0.15f}, skin);
        b.Tint = Shade(skin, 1.2f);
        b.Place = stands * Placed({0, 1.74f, 0});
        b.Ball(0.25f, 6);
        part(1.76f, {{0.28f, -0.06f}, {0.27f, 0.12f}, {0, 0.28f}}, i == 1 ? Colour{0.95f, 0.93f, 0.88f} : Colour{0.2f, 0.13f, 0.1f});
    }
}

/// Somebody who works, with both hands on what he holds `before` him.
void worker(MeshBuilder& b, const Matrix4& at, Colour shirt, Vector3 before, Chance& chance) {
    const Colour skin = Skins[static_cast<int>(chance(0, 2.99f))];
    b.Tint = shirt.WithAlpha(Cloth);
    b.Place = at * Matrix4::Placed({}, {}, {1, 1, 0.7f});
    b.Turned({{0.38f, 0.6f}, {0.42f, 1.1f}, {0.16f, 1.38f}}, 7);
    b.Tint = Colour{0.20f, 0.24f, 0.40f}.WithAlpha(Cloth);
    b.Turned({{0.3f, 0}, {0.36f, 0.6f}}, 7);
    for (const float side : {-1.f, 1.f}) {
        const Vector3 shoulder{side * 0.38f, 1.16f, 0}, way = before + Vector3{side * 0.12f, -0.06f, 0} - shoulder;
        const float turn = std::atan2(way.X, way.Z) / Radians, up = std::atan2(way.Y, std::hypot(way.X, way.Z)) / Radians;
        b.Tint = Shade(shirt, side < 0 ? 0.95f : 0.88f).WithAlpha(Cloth);
        b.Place = at * Matrix4::Placed(shoulder, Quaternion::FromAngles({0, turn, 0}) * Quaternion::FromAngles({90 - up, 0, 0}), {1, 1, 1});
        b.Turned({{0.13f, -0.05f}, {0.09f, way.Length()}}, 4);
    }
    b.Tint = skin;
    b.Place = at * Placed({0, 1.66f, 0});
    b.Turned({{0.14f, -0.25f}, {0.27f, -0.04f}, {0.26f, 0.1f}}, 7);
    b.Tint = Shade(shirt, 0.75f).WithAlpha(Cloth); // a cap and its peak
    b.Place = at * Placed({0, 1.72f, 0});
    b.Turned({{0.29f, 0}, {0.24f, 0.17f}, {0, 0.25f}}, 7);
    b.Place = at;
    b.Face({0.2f, 1.75f, 0.2f}, {0.14f, 1.73f, 0.5f}, {-0.14f, 1.73f, 0.5f}, {-0.2f, 1.75f, 0.2f});
}

/// Looks ahead through a lens in a pale hood.
void camera(MeshBuilder& b, const Matrix4& at, float size, Colour hood) {
    box(b, at, {}, Vector3{0.32f, 0.24f, 0.2f} * size, {0.17f, 0.18f, 0.23f});
    b.Place = at * Matrix4::Placed({0, 0, 0.08f * size}, Quaternion::FromAngles({90, 0, 0}), {1, 1, 1});
    b.Tint = hood;
    b.Turned({{0.1f * size, 0}, {0.14f * size, 0.42f * size}}, 8);
    b.Tint = {0.20f, 0.32f, 0.50f};
    b.Turned({{0.12f * size, 0.41f * size}, {0, 0.41f * size}}, 8);
}

void photographers(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    for (int i = 0; i < 3; ++i) {
        const Matrix4 own = at * Placed({static_cast<float>(i) * 1.4f - 1.4f, chance(-0.1f, 0.1f), chance(-0.3f, 0.3f)}, chance(-25, 25));
        const Vector3 held{0, chance(1.22f, 1.42f), 0.46f}; // his face is seen above it
        worker(b, own, i == 1 ? other : one, held, chance);
        camera(b, own * Placed(held), 1, {0.94f, 0.93f, 0.90f});
    }
}

/// High enough to see over all others.
void television(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr float High = 1.9f;
    box(b, at, {0, High / 2, 0}, {2.6f, High, 2}, Shade(one, 0.9f));
    for (const float height : {High, High + 0.75f}) box(b, at, {0, height, 0.95f}, {2.8f, height > High ? 0.1f : 0.22f, 0.2f}, other);
    box(b, at, {0, High, 0}, {2.8f, 0.2f, 2}, other);
    for (const float side : {-1.35f, 1.35f}) {
        box(b, at, {side, High + 0.4f, 0.95f}, {0.1f, 0.8f, 0.1f}, other);
        box(b, at, {side, High + 0.75f, 0}, {0.1f, 0.1f, 2}, other);
    }
    const Vector3 lens{0.42f, High + 1.42f, 0.3f};
    worker(b, at * Placed({-0.3f, High + 0.1f, -0.35f}), {0.36f, 0.56f, 0.76f}, {0.4f, 1.25f, 0.4f}, chance);
    camera(b, at * Placed(lens), 2.6f, {0.20f, 0.21f, 0.26f});
    box(b, at, lens + Vector3{0, 0.42f, -0.1f}, {0.14f, 0.12f, 0.3f}, {0.95f, 0.22f, 0.2f}); // it films
    box(b, at, lens - Vector3{0, 0.85f, 0}, {0.14f, 1.2f, 0.14f}, {0.30f, 0.31f, 0.36f});
}

/// Drinks, kept cold below a parasol.
void cart(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance& chance) {
    constexpr int Panels = 8;
    box(b, at, {0, 0.75f, 0}, {2.2f, 1.1f, 1.1f}, one);
    box(b, at, {0, 1.35f, 0}, {2.4f, 0.14f, 1.3f}, other);
    for (int i = 0; i < 4; ++i)
        box(b, at, {static_cast<float>(i) * 0.36f - 0.9f, 1.62f, 0.3f}, {0.2f, 0.42f, 0.2f},
            i % 2 ? Colour{0.16f, 0.62f, 0.9f} : Colour{1, 0.62f, 0.12f});
    box(b, at, {0.7f, 1.6f, 0}, {0.08f, 3.2f, 0.08f}, {0.9f, 0.9f, 0.88f});
    const Matrix4 top = at * Placed({0.7f, 0, 0}, chance(0, 45));
    for (int i = 0; i < Panels; ++i) {
        b.Place = top * Placed({}, static_cast<float>(i) * 360 / Panels);
        triangle(b, {-0.83f, 2.6f, 2}, {0, 3.5f, 0}, {0.83f, 2.6f, 2}, (i % 2 ? one : other).WithAlpha(Cloth));
    }
}

/// Rolled up until it rains, and beside them the roller.
void covers(MeshBuilder& b, const Matrix4& at, Colour one, Colour other, Chance&) {
    const auto roll = [&](float x, float radius, float length, Colour tint) {
        b.Tint = tint;
        b.Place = at * Matrix4::Placed({x, radius + 0.3f, 0}, Quaternion::FromAngles({0, 0, 90}), {1, 1, 1});
        b.Tube(radius, radius, length, 12);
    };
    roll(4.5f, 0.75f, 7, one);
    for (const float band : {3.6f, 1.2f, -1.2f}) roll(band, 0.79f, 0.4f, other);
    roll(-3.6f, 0.85f, 1.7f, {0.95f, 0.72f, 0.16f});
    box(b, at, {-4.4f, 1.6f, -0.7f}, {1.9f, 0.12f, 0.12f}, {0.25f, 0.26f, 0.3f});
}

/// Four thin points: nobody takes it for a ball.
void star(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    b.Tint = light;
    b.Place = at * Placed({0, 40 + 170 * chance(0, 1), 0});
    const float half = chance(1.2f, 2.6f), thin = half / 4;
    b.Face({half, 0, 0}, {0, thin, 0}, {-half, 0, 0}, {0, -thin, 0});
    b.Face({thin, 0, 0}, {0, half, 0}, {-thin, 0, 0}, {0, -half, 0});
}

/// The cup's own: on a cushion, on a stone that stands behind the boards. Flat, as only the field sees it.
void greatCrown(MeshBuilder& b, const Matrix4& at, Colour gold, Colour velvet, Chance&) {
    constexpr int Points = 10, Parts = 4;
    constexpr float Top = 3.9f, Wide = 4.9f, Band = 2, High = 7.6f, Deep = 0.5f, Round = 2 * std::numbers::pi_v<float> / Points;
    const auto turned = [&](const Matrix4& place, const std::vector<Engine::Vector2>& outline, int sides, Colour tint) {
        b.Tint = tint.WithAlpha(Polished);
        b.Place = place;
        b.Turned(outline, sides);
    };
    const auto ball = [&](const Matrix4& place, Vector3 middle, Vector3 size, Colour tint) {
        b.Tint = tint.WithAlpha(Polished);
        b.Place = place * Placed(middle, 0, size);
        b.Ball(1, 10);
    };
    const auto block = [&](float low, float high, float wide, float deep, Colour tint) {
        box(b, at, {0, (low + high) / 2, 0}, {wide, high - low, deep}, tint.WithAlpha(Polished));
    };
    const Colour stone = Shade(Colour::Mix(velvet, {0.5f, 0.45f, 0.8f}, 0.3f), 0.72f), cloth{0.86f, 0.10f, 0.26f};
    block(0, 1.5f, 12.6f, 4.2f, stone);
    block(1.5f, 1.75f, 12.8f, 4.4f, gold);
    block(1.75f, Top - 0.45f, 11.2f, 3.4f, stone);
    block(Top - 0.45f, Top, 12, 4, gold);
    b.Place = at;
    b.Tint = gold.WithAlpha(Polished);
    for (const float x : {-0.52f, 0.f, 0.52f}) b.Sheet({x + 0.16f, 1.9f, 1.75f}, {-0.32f, 0, 0}, {0, 1.2f, 0});
    for (const float x : {-0.29f, 0.29f}) b.Sheet({x + 0.26f, 3.16f, 1.75f}, {-0.52f, 0, 0}, {0, 0.2f, 0});

    const Matrix4 cushion = at * Placed({0, Top, 0}, 0, {1, 1, 0.45f});
    turned(cushion, {{4.9f, 0}, {5.9f, 0.3f}, {6.2f, 0.75f}, {5.9f, 1.2f}, {4.8f, 1.5f}}, 24, velvet);
    turned(cushion, {{6.1f, 0.6f}, {6.36f, 0.75f}, {6.1f, 0.9f}}, 24, gold);

    const Matrix4 crown = at * Placed({0, Top + 1.3f, 0}, 0, {1, 1, Deep});
    const auto on = [](float point, float out, float height) {
        return Vector3{std::sin(point * Round) * out, height, std::cos(point * Round) * out};
    };
    turned(crown, {{0.86f * Wide, Band}, {0.98f * Wide, 3.6f}, {0.84f * Wide, 4.9f}, {0.45f * Wide, 5.7f}, {0, 5.9f}}, 20, cloth);
    turned(crown, {{Wide, 0}, {1.02f * Wide, Band}}, 30, Shade(gold, 0.86f));
    for (const float height : {0.2f, Band})
        turned(
            crown,
            {{Wide, height - 0.26f}, {1.07f * Wide, height - 0.16f}, {1.09f * Wide, height}, {1.07f * Wide, height + 0.16f}, {Wide, height + 0.26f}},
            30, gold);
    for (int i = 0; i < Points; ++i) {
        const float point = static_cast<float>(i);
        const auto edge = [&](int part, float side, float before) { // hollow sides that lean out
            const float up = static_cast<float>(part) / Parts, half = 0.5f * std::pow(1 - up, 1.25f);
            return on(point + side * half, (1.02f + 0.3f * up * up) * Wide + before * (1 - up), Band + (High - Band) * up);
        };
        b.Place = crown;
        for (int part = 0; part < Parts; ++part) { // folded, so that one half is lit
            const Engine::Vector2 low{0, 1 - static_cast<float>(part + 1) / Parts}, high{1, 1 - static_cast<float>(part) / Parts};
            b.Tint = Shade(gold, 1.12f).WithAlpha(Polished);
            b.Face(edge(part, 1, 0), edge(part + 1, 1, 0), edge(part + 1, 0, 0.9f), edge(part, 0, 0.9f), low, high);
            b.Tint = Shade(gold, 0.9f).WithAlpha(Polished);
            b.Face(edge(part, 0, 0.9f), edge(part + 1, 0, 0.9f), edge(part + 1, -1, 0), edge(part, -1, 0), low, high);
            b.Tint = Shade(gold, 0.62f).WithAlpha(Polished);
            b.Face(edge(part, -1, 0), edge(part + 1, -1, 0), edge(part + 1, 1, 0), edge(part, 1, 0), low, high);
        }
        ball(crown, on(point, 1.32f * Wide, High + 0.3f), {0.55f, 0.55f, 0.55f / Deep}, Shade(gold, 1.25f));
        if (i > 2 && i < Points - 2) continue; // on its far side
        constexpr Colour Jewels[] = {{0.1f, 0.62f, 1}, {1, 0.16f, 0.34f}, {0.1f, 0.85f, 0.5f}};
        ball(crown, on(point, 1.02f * Wide, 1.1f), {0.78f, 0.72f, 0.4f}, gold);
        ball(crown, on(point, 1.05f * Wide, 1.1f), {0.58f, 0.52f, 0.6f}, Jewels[i % 3]);
        ball(crown, on(point + 0.5f, 1.03f * Wide, 1.1f), {0.26f, 0.26f, 0.5f}, {1, 0.96f, 0.9f});
    }
}
}

StadiumSurroundings::StadiumSurroundings(const Stadium& stadium, MeshBuilder lit) : Lit(std::move(lit)) {
    struct Kind {
        void (*Make)(MeshBuilder&, const Matrix4&, Colour, Colour, Chance&);
        float Turns = 18; // at most so many degrees from looking at the field
        float Aside = 0; // looks past it by so many
        bool IsInRow = false; // stands beside the next, as high as all of them
        bool ClosesView = false; // stands on weak phones too
        bool Shines = false;
        bool IsAfloat = false;
        float Wide = 0, High = 0; // metres; throws a soft shadow
        float Walls = 0; // metres from its middle: nothing grows through them
        void (*Light)(MeshBuilder&, const Matrix4&, Colour, Chance) = nullptr; // in the evening; gets the same chance
        float Glow = 0; // metres of light that lie around it at night
    };
    static const std::map<std::string, Kind> kinds{
        {"tree", {.Make = tree, .Wide = 3.2f, .High = 7}},
        {"palm", {.Make = palm, .Wide = 2, .High = 8}},
        {"pine", {.Make = pine, .Wide = 2.2f, .High = 8}},
        {"grove", {.Make = grove, .Wide = 6, .High = 3}},
        {"field", {field}},
        {"haystack", {.Make = haystack, .Wide = 2.2f, .High = 3}},
        {"stall", {.Make = stall, .Wide = 2.6f, .High = 3, .Walls = 2}},
        {"parasol", {.Make = parasol, .Wide = 1.6f, .High = 2}},
        {"visitors", {.Make = visitors, .Turns = 180, .Wide = 1.6f, .High = 1.7f}},
        {"sheep", {.Make = sheep, .Wide = 0.9f, .High = 1}},
        {"house", {.Make = house, .Wide = 5, .High = 5, .Walls = 4, .Light = lightOfHouse}},
        {"tower", {.Make = tower, .Light = lightOfTower}},
        {"oval", {.Make = oval, .Turns = 0, .IsInRow = true, .ClosesView = true, .Wide = 20, .High = 4, .Walls = 22}},
        {"quay", {.Make = quay, .Turns = 0, .IsInRow = true, .Shines = true}},
        {"dome", {.Make = dome, .Wide = 5, .High = 15, .Walls = 4}},
        {"clock", {.Make = clock, .ClosesView = true, .Wide = 3, .High = 20, .Walls = 3}},
        {"hill", {.Make = hill, .ClosesView = true}},
        {"mountain", {.Make = mountain, .ClosesView = true}},
        {"gate", {.Make = gate, .Turns = 0, .ClosesView = true, .Walls = 9}},
        {"wall", {.Make = wall, .Turns = 0, .ClosesView = true}},
        {"field wall", {.Make = fieldWall, .Turns = 0, .IsInRow = true, .ClosesView = true}},
        {"bunting", {.Make = bunting, .Turns = 0, .IsInRow = true}},
        {"lighthouse", {.Make = lighthouse, .ClosesView = true}},
        {"wheel", {.Make = wheel, .Turns = 0, .Shines = true}},
        {"boat", {.Make = boat, .Aside = 70, .Shines = true}}, // or its sail would be seen from the edge, and be dark at dusk
        {"lantern", {.Make = lantern, .Shines = true, .Glow = 7}},
        {"kite", {.Make = kite, .IsAfloat = true}},
        {"balloon", {.Make = balloon, .IsAfloat = true}},
        {"sky lantern", {.Make = skyLantern, .IsAfloat = true}},
        {"crown", {.Make = crown, .Turns = 0, .IsInRow = true, .Shines = true}},
        {"great crown", {.Make = greatCrown, .Turns = 0, .IsInRow = true, .Shines = true}},
        {"star", {.Make = star, .Turns = 0, .Shines = true}}};
    const bool isEvening = stadium.Description()->IsNight || stadium.Description()->SunTurn->X < 37;
    std::vector<std::pair<Vector3, float>> walls;
    const auto build = [&](const StadiumDescription::Scatter& scatter, const Kind& kind, Chance chance) {
        for (int i = 0; i < scatter.Count; ++i) {
            const float along = static_cast<float>(i) + (kind.IsInRow ? 0.5f : chance(0.15f, 0.85f));
            const float angle = scatter.From + (scatter.To - scatter.From) * along / static_cast<float>(scatter.Count);
            const float free =
                kind.IsInRow || kind.IsAfloat ? 0 : StadiumStands::DepthAt(*stadium.Description(), angle) + kind.Wide * scatter.Size + 4;
            const Vector3 middle = stadium.AtBoundary(angle, std::max(free, chance(scatter.Near, scatter.Far)));
            const float turn = std::atan2(-middle.X, -middle.Z) / Radians + kind.Aside + (kind.Turns > 0 ? chance(-kind.Turns, kind.Turns) : 0),
                        size = scatter.Size * (kind.IsInRow ? 1 : chance(0.85f, 1.2f));
            auto& builder = kind.IsAfloat ? Afloat : kind.Shines ? Shining : i % 2 && !kind.ClosesView ? More : Lit;
            const float moment = kind.IsAfloat ? chance(0, 1) : 1;
            const std::size_t others = walls.size();
            for (int one = 0; one < scatter.Row; ++one) {
                const Matrix4 at =
                    Placed(middle, turn) * Placed({(static_cast<float>(one) - static_cast<float>(scatter.Row - 1) / 2) * 2 * kind.Wide * size, 0, 0},
                                                  0, Vector3{1, 1, 1} * size);
                const Vector3 foot = at.Point({});
                const float reach = std::max(kind.Walls, 0.5f * kind.Wide) * size;
                const auto stands = walls.begin() + static_cast<std::ptrdiff_t>(others);
                if ((kind.Wide > 0 || kind.Glow > 0) && !kind.ClosesView &&
                    std::any_of(walls.begin(), stands, [&](const auto& wall) { return (wall.first - foot).Length() < wall.second + reach; })) {
                    MeshBuilder nothing;
                    kind.Make(nothing, at, {}, {}, chance); // or all that follows would stand elsewhere
                    continue;
                }
                if (kind.Walls > 0) walls.emplace_back(foot, kind.Walls * size);
                if (kind.Light && isEvening) kind.Light(&builder == &More ? MoreShining : Shining, at, scatter.Second, chance);
                builder.Tint = stadium.Description()->Land;
                kind.Make(builder, at, scatter.Tint->WithAlpha(moment), scatter.Second->WithAlpha(moment), chance);
                if (kind.Wide > 0) shade(stadium, foot, kind.Wide * size, kind.High * size);
                if (kind.Glow == 0 || !stadium.Description()->IsNight) continue;
                Shadows.Place = Placed(foot + Vector3{0, 0.32f, 0}, 0, Vector3{kind.Glow, 1, kind.Glow} * size);
                Shadows.Tint = scatter.Tint->WithAlpha(Polished);
                Shadows.Disc(1, 10);
                Shadows.Tint = {};
            }
        }
    };
    for (const int turn : {0, 1, 2}) { // landmarks, then houses, then what grows around them
        std::uint32_t seed = 1;
        for (const auto& scatter : stadium.Description()->Around.Get()) {
            const auto known = kinds.find(scatter->What);
            if (known == kinds.end()) throw std::runtime_error("Nothing is known of \"" + *scatter->What + "\" around a stadium");
            const Kind& kind = known->second;
            ++seed;
            if (turn == (kind.Walls == 0 ? 2 : kind.ClosesView ? 0 : 1)) build(*scatter, kind, Chance(seed * 97));
        }
    }
    // At each ground, behind the boards and clear of the ball's way from the hand.
    static constexpr std::pair<decltype(Kind::Make), float> Work[] = {
        {photographers, 170}, {television, 196.5f}, {cart, 159},         {covers, 204},    {photographers, 217}, {television, 145},
        {cart, 232},          {photographers, 125}, {television, 90},    {cart, 105},      {television, 270},    {photographers, 250},
        {covers, 68},         {cart, 292},          {photographers, 48}, {television, 33}, {photographers, 318}, {cart, 333}};
    Chance chance(7);
    for (const auto& [make, angle] : Work) {
        const Vector3 place = stadium.AtBoundary(angle, 5);
        make(More, Placed(place, std::atan2(-place.X, -place.Z) / Radians), stadium.Description()->Fans, {0.95f, 0.94f, 0.90f}, chance);
        shade(stadium, place, 1.6f, 2);
    }
}

/// Lies on the land, away from the sun.
void StadiumSurroundings::shade(const Stadium& stadium, Vector3 foot, float wide, float high) {
    const Vector3 sun = stadium.Description()->SunTurn;
    const float half = high / (2 * std::tan(sun.X * Radians));
    Shadows.Place = Placed(foot, sun.Y) * Placed({0, 0.3f, 0.55f * half}, 0, {wide, 1, half + 0.7f * wide});
    Shadows.Disc(1, 10);
}

}
