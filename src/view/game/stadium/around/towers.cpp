/*
 * Builds high-rise towers, and separately their lights for the evening. Both functions first
 * derive a `HighRise` from the same random values, so shape and lights agree on blocks, windows
 * and roof without sharing any data. After that their draws differ, so whatever both need must be
 * decided in the plan.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// The random plan of a tower, used for its shape and its lights. The tower consists of blocks that get narrower towards the top.
struct HighRise {
    enum class Front : std::uint8_t { Panes, Ribbons, Columns };
    struct Block {
        float Low, High, Wide, Deep;
    };
    static constexpr float Storey = 3;
    static constexpr int Fronts = 3;

    explicit HighRise(Chance& chance) {
        const float width = chance(10, 17), height = chance(24, 64), depth = width * chance(0.7f, 1);
        // Low towers have one block, others one to three. The upper limit stays below 4 because
        // the conversion cuts off the decimals.
        const int steps = height < 34 ? 1 : static_cast<int>(chance(1, 3.99f));
        // `Ends` has a row for each number of blocks, with the tops as shares of the height; a row
        // ends with 1, so the last block reaches the full height. `Shares` are the widths. Three
        // blocks with a height of 50 and a width of 12 end at 29, 42 and 50 and are 12, 8.88 and
        // 5.52 wide.
        static constexpr float Ends[][3] = {{1}, {0.76f, 1}, {0.58f, 0.84f, 1}}, Shares[] = {1, 0.74f, 0.46f};
        for (int i = 0; i < steps; ++i) {
            const float low = i == 0 ? 0 : Blocks.back().High;
            Blocks.push_back({low, Ends[steps - 1][i] * height, Shares[i] * width, Shares[i] * depth});
        }
        Windows = static_cast<Front>(chance(0, Fronts - 0.01f));
        // About half of the towers with a single block get a slanting roof.
        Rise = steps == 1 && chance(0, 1) < 0.5f ? 0.4f * width : 0;
        static constexpr Colour Neons[] = {{1, 0.34f, 0.62f}, {0.24f, 0.82f, 1}, {1, 0.68f, 0.26f}};
        Neon = chance.Of(Neons);
    }
    /// Number of window columns at the front of a block.
    static int Columns(const Block& block) { return std::max(2, static_cast<int>(block.Wide / 2.7f)); }

    std::vector<Block> Blocks;
    Front Windows;
    float Rise; // height difference of a slanting roof, which rises towards -x; 0: flat
    Colour Neon;
};

/// Adds a vertical rectangle that faces the field.
static void front(MeshBuilder& b, float middle, float low, float wide, float high, float before, Colour tint) {
    b.Tint = tint;
    // Starts at +x, the left side as seen from the field.
    b.Sheet({middle + wide / 2, low, before}, {-wide, 0, 0}, {0, high, 0});
}

static void tower(MeshBuilder& b, const Matrix4& at, Colour wall, Colour, Chance& chance) {
    // Must come before any other draw, here and in `lightOfTower`, or the lights would belong to a
    // different tower.
    const HighRise plan(chance);
    static constexpr Colour Paints[] = {{0.22f, 0.30f, 0.56f}, {0.42f, 0.27f, 0.56f}, {0.20f, 0.40f, 0.56f}, {0.34f, 0.34f, 0.62f}};
    const float light = chance(0.9f, 1.15f);
    const Colour own = Shade(Colour::Mix(wall, chance.Of(Paints), 0.45f), light), glass = Shade(own, 0.72f), edge = Shade(own, 1.35f);
    for (const auto& part : plan.Blocks) {
        const float high = part.High - part.Low;
        Box(b, at, {0, part.Low + high / 2, 0}, {part.Wide, high, part.Deep}, own);
        // A ledge around the top of the block, 0.45 of it above the edge.
        Box(b, at, {0, part.High, 0}, {part.Wide * 1.05f, 0.9f, part.Deep * 1.05f}, edge);
        b.Place = at;
        if (plan.Windows == HighRise::Front::Ribbons) {
            // `lightOfTower` has the same loop, so its lights lie on these strips. The limit keeps
            // the highest strip just below the ledge.
            for (float y = part.Low + 1.6f; y < part.High - 2; y += HighRise::Storey)
                front(b, 0, y, 0.92f * part.Wide, 1.5f, part.Deep / 2 + 0.05f, glass);
            continue;
        }
        // The columns share 92 percent of the width. With a width of 13.5 there are 5 with a step
        // of 2.48, and their middles are at -4.97, -2.48, 0, 2.48 and 4.97.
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
        // A repeated corner turns the face into a triangle: the gable below the slanting roof.
        b.Face(low, peak, foot, foot);
        b.Tint = edge;
        b.Face(low, low + back, peak + back, peak);
        b.Tint = Shade(own, 0.8f);
        b.Face(foot, peak, peak + back, foot + back);
    } else if (plan.Blocks.size() > 1) {
        b.Tint = edge;
        b.Place = at * Placed({0, top.High, 0});
        // A mast. The neon ball in `lightOfTower` sits on its tip, so the height of 11 must be the
        // same there.
        b.Turned({{0.5f, 0}, {0.12f, 11}}, 4);
    } else {
        Box(b, at, {0.1f * top.Wide, top.High + 1.8f, 0}, {0.5f * top.Wide, 2.8f, 0.5f * top.Deep}, Shade(own, 0.85f));
    }
}

/// The lights of a tower: some lit windows, neon lights at the top of most towers, and on some a wicket.
static void lightOfTower(MeshBuilder& b, const Matrix4& at, Colour light, Chance chance) {
    const HighRise plan(chance);
    b.Place = at;
    const auto lamp = [&] {
        // Drawn first, since the order of evaluation within the next line isn't fixed.
        const float bright = chance(0.6f, 0.98f);
        return Shade(Colour::Mix(light, {1, 0.62f, 0.34f}, chance(0, 0.5f)), bright);
    };
    for (const auto& part : plan.Blocks) {
        const int columns = HighRise::Columns(part);
        // Slightly further out than the glass, which is at 0.05, so that the lights aren't hidden
        // by it.
        const float wide = 0.92f * part.Wide, step = wide / static_cast<float>(columns), before = part.Deep / 2 + 0.1f;
        for (float y = part.Low + 1.6f; y < part.High - 2; y += HighRise::Storey) {
            if (plan.Windows == HighRise::Front::Ribbons) { // lit offices: several windows side by side
                const float from = chance(0, 0.8f), to = std::min(1.f, from + chance(0.15f, 0.6f));
                // `from` and `to` are shares of the width, counted from the +x side: 0 and 0.4
                // give a middle at 0.3 of the width.
                if (chance(0, 1) < 0.75f) front(b, wide * (0.5f - (from + to) / 2), y + 0.1f, wide * (to - from), 1.3f, before, lamp());
                continue;
            }
            const bool isTall = plan.Windows == HighRise::Front::Columns;
            for (int i = 0; i < columns; ++i)
                if (chance(0, 1) < 0.55f)
                    front(b, (static_cast<float>(i) + 0.5f) * step - wide / 2, y, (isTall ? 0.4f : 0.62f) * step, isTall ? 2.3f : 1.5f, before,
                          lamp());
        }
        // Lies on the front of the ledge: 0.525 is half of its 1.05 times larger depth.
        if (part.High > 34 && plan.Rise == 0) front(b, 0, part.High - 0.3f, part.Wide * 1.05f, 0.6f, part.Deep * 0.525f + 0.05f, plan.Neon);
    }
    const auto& top = plan.Blocks.back();
    const float before = top.Deep / 2 + 0.15f;
    if (plan.Rise > 0) {
        const Vector3 low{top.Wide / 2, top.High + 0.4f, before}, peak{-top.Wide / 2, top.High + 0.4f + plan.Rise, before}, thick{0, 0.6f, 0};
        b.Tint = plan.Neon;
        // A line of light along the slope, directly below the edge of the roof.
        b.Face(low - thick, low, peak, peak - thick);
    } else if (plan.Blocks.size() > 1) {
        b.Tint = plan.Neon;
        b.Place = at * Placed({0, top.High + 11, 0});
        b.Ball(0.6f, 6);
    }
    // Only a single block with a flat roof can get the wicket, since the other towers already have
    // a light at the top.
    if (plan.Blocks.size() != 1 || plan.Rise > 0 || chance(0, 1) < 0.65f) return;
    // Leaves 1.5 plus a tenth of `size` between the dark panel and the top. For a width of 12,
    // `size` is 4.32 and the panel ends 1.93 below the top.
    const float size = 0.36f * top.Wide, low = top.High - 1.35f * size - 1.5f;
    b.Place = at;
    // The dark panel lies in front of the lit windows and hides them behind the wicket.
    front(b, 0, low - 0.15f * size, 1.3f * size, 1.4f * size, before, {0.10f, 0.09f, 0.26f});
    for (const float stump : {-0.34f, 0.f, 0.34f}) front(b, stump * size, low, 0.17f * size, 0.86f * size, before + 0.05f, plan.Neon);
    for (const float bail : {-0.22f, 0.22f}) front(b, bail * size, low + 0.95f * size, 0.38f * size, 0.13f * size, before + 0.05f, plan.Neon);
}
static const Thing knownTower("tower", tower, {.Light = lightOfTower});

}
