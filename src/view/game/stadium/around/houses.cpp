/*
 * Builds a house, its lit windows for the evening, and a clock tower. Flat parts on a front lie in
 * layers a few hundredths apart, with the smaller ones further out, so that they aren't hidden.
 * `lightOfHouse` works out the windows again from its own draws instead of sharing values with
 * `house`. Roof and dials are laid out in their own coordinates and turned into position through
 * the builder's `Place`.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

/// A house. Its door and windows face the field. Above them is either a gable or one side of the roof.
static void house(MeshBuilder& b, const Matrix4& at, Colour wall, Colour roof, Chance& chance) {
    constexpr float Deep = 6, Eaves = 0.5f;
    // `width` and `height` have to stay the first two draws, because `lightOfHouse` draws them
    // again in the same order and from the same ranges.
    const float width = chance(5, 9), height = chance(3, 5.5f), rise = chance(2.2f, 3);
    const auto pane = [&](float across, float low, float wide, float high, float before, Colour tint) {
        b.Tint = tint;
        b.Sheet({across + wide / 2, low, Deep / 2 + before}, {-wide, 0, 0}, {0, high, 0});
    };
    static constexpr Colour Paints[] = {{1, 0.80f, 0.62f}, {0.98f, 0.90f, 0.66f}, {0.72f, 0.84f, 0.88f}, {0.95f, 0.95f, 0.92f}};
    // Drawn in a statement of its own, because as an argument beside `chance.Of` it could be drawn
    // before or after the paint.
    const float light = chance(1, 1.12f);
    const Colour plaster = Shade(Colour::Mix(wall, chance.Of(Paints), 0.5f), light),
                 frame = Colour::Mix(plaster, {}, 0.7f), shutters = Shade(Colour::Mix(roof, {0.2f, 0.6f, 0.62f}, chance(0, 0.7f)), 0.9f),
                 glass{0.24f, 0.30f, 0.44f};
    Box(b, at, {0, height / 2, 0}, {width, height, Deep}, plaster);
    b.Place = at;
    for (const float side : {-0.3f, 0.3f}) {
        pane(side * width, height * 0.42f + 0.1f, 2.1f, 1.4f, 0.05f, shutters);
        pane(side * width, height * 0.42f, 1.2f, 1.6f, 0.08f, frame);
        pane(side * width, height * 0.42f + 0.2f, 0.9f, 1.2f, 0.11f, glass);
        // two hedges, with a path to the door between them
        Box(b, at, {side * (width + 1.6f), 0.5f, Deep / 2 + 3}, {width * 0.42f, 1, 0.8f}, Colour{0.36f, 0.58f, 0.27f}.WithAlpha(Leaves));
        // `Box` gets a placement of its own, so `Place` is set again for the panes that follow.
        b.Place = at;
    }
    pane(0, 0, width, 0.5f, 0.03f, Shade(plaster, 0.78f));
    pane(0, 0, 1.2f, 2.1f, 0.05f, roof);
    b.Tint = Colour::Mix(wall, {0.86f, 0.80f, 0.68f}, 0.6f);
    b.Sheet({-0.7f, 0.2f, Deep / 2}, {1.4f, 0, 0}, {0, 0, 4});
    b.Sheet({-width * 0.5f - 2, 0.2f, Deep / 2 + 4}, {width + 4, 0, 0}, {0, 0, 2.4f});
    // A narrow house has its ridge from front to back and shows a gable; a wider one has its roof
    // turned by 90 degrees and shows a slope. `half` is measured across the ridge, `length` along
    // it: width 6 gives 3 and 3, width 8 gives 3 and 4. `low` continues the slope past the wall,
    // so that the roof still meets the wall's top edge: with `half` 3 and `rise` 2.4 it is -0.4.
    const bool hasGable = width < 7;
    const float half = (hasGable ? width : Deep) / 2, length = (hasGable ? Deep : width) / 2, out = half + Eaves, end = length + Eaves,
                low = -Eaves * rise / half;
    b.Place = at * Placed({0, height, 0}, hasGable ? 0 : 90);
    b.Tint = plaster;
    b.Face({half, 0, length}, {0, rise, length}, {0, rise, length}, {-half, 0, length});
    b.Face({-half, 0, -length}, {0, rise, -length}, {0, rise, -length}, {half, 0, -length});
    b.Tint = Shade(roof, chance(0.9f, 1.15f)).WithAlpha(Tiles);
    const Vector2 tiles{std::round(end * 2.6f), 7};
    b.Face({out, low, -end}, {0, rise, -end}, {0, rise, end}, {out, low, end}, {}, tiles);
    b.Face({-out, low, end}, {0, rise, end}, {0, rise, -end}, {-out, low, -end}, {}, tiles);
    if (hasGable) { // the edge of the gable, and a window below it
        b.Tint = frame;
        b.Face({out, low - 0.35f, end}, {out, low, end}, {0, rise, end}, {0, rise - 0.45f, end});
        b.Face({0, rise - 0.45f, end}, {0, rise, end}, {-out, low, end}, {-out, low - 0.35f, end});
        b.Sheet({0.6f, rise * 0.12f, length + 0.03f}, {-1.2f, 0, 0}, {0, rise * 0.46f, 0});
        b.Tint = glass;
        b.Sheet({0.42f, rise * 0.17f, length + 0.06f}, {-0.84f, 0, 0}, {0, rise * 0.36f, 0});
    }
    if (!hasGable) { // two dormers, so that the roof isn't one large area
        constexpr float Half = 0.75f, High = 1, Top = 1.7f, Far = -2;
        for (const float side : {-0.27f, 0.27f}) {
            // The dormer's front is at z 0 and its side walls end at `Far`, inside the roof. With
            // `rise` 2.2 the roof there is about 1.95 above the house's walls, and the dormer's
            // walls reach 0.57 + 1 = 1.57.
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
        // The dormers have changed `Place`, but the chimney is placed relative to the roof.
        b.Place = at * Placed({0, height, 0}, 90);
    }
    b.Tint = Shade(wall, 0.8f);
    b.Place = b.Place * Placed({half * 0.5f, rise * 0.8f, length * -0.4f});
    b.Box({0.8f, 1.6f, 0.8f});
}

/// Lit windows of a house in the evening.
static void lightOfHouse(MeshBuilder& b, const Matrix4& at, Colour, Chance chance) {
    const float width = chance(5, 9), height = chance(3, 5.5f);
    b.Place = at;
    for (const float side : {-0.3f, 0.3f}) {
        b.Tint = Shade({1, 0.82f, 0.42f}, chance(0.8f, 1));
        // The same area as the glass in `house`, but at 3.16 instead of 3 + 0.11, so that the
        // light lies before the pane.
        b.Sheet({side * width + 0.45f, height * 0.42f + 0.2f, 3.16f}, {-0.9f, 0, 0}, {0, 1.2f, 0});
    }
}
static const Thing knownHouse("house", house, {.Wide = 5, .High = 5, .Walls = 4, .Light = lightOfHouse});

/// A tower with a clock on each side and a flag on its roof.
static void clock(MeshBuilder& b, const Matrix4& at, Colour wall, Colour roof, Chance&) {
    constexpr float Half = 2.3f, High = 15;
    const Colour dark{0.2f, 0.2f, 0.24f};
    Box(b, at, {0, 0.7f, 0}, {2 * Half + 0.6f, 1.4f, 2 * Half + 0.6f}, Shade(wall, 0.8f));
    Box(b, at, {0, High * 0.66f, 0}, {2 * Half + 0.7f, 0.5f, 2 * Half + 0.7f}, Shade(wall, 0.82f));
    Box(b, at, {0, High, 0}, {2 * Half + 0.9f, 0.6f, 2 * Half + 0.9f}, Shade(wall, 0.82f));
    for (const float height : {3.4f, 7.f}) {
        Box(b, at, {0, height, Half}, {1.6f, 2.5f, 0.1f}, Shade(wall, 1.15f));
        Box(b, at, {0, height, Half}, {1, 1.9f, 0.16f}, {0.24f, 0.30f, 0.44f});
    }
    for (int side = 0; side < 4; ++side) {
        constexpr float Eaves = Half + 0.35f, Top = High + 0.3f;
        b.Place = at * Placed({}, static_cast<float>(side) * 90);
        b.Tint = wall.WithAlpha(Tiles); // cut stones
        b.Sheet({Half, 0, Half}, {-2 * Half, 0, 0}, {0, High, 0}, {}, {4, 15});
        b.Tint = roof.WithAlpha(Tiles);
        b.Face({Eaves, Top, Eaves}, {0, Top + 5.4f, 0}, {0, Top + 5.4f, 0}, {-Eaves, Top, Eaves}, {}, {7, 9});
        // The turn by 90 degrees about x points the dial's own y axis out of the wall and its z
        // axis down. Heights on the dial are therefore distances from the wall: rim 0.1, dial
        // 0.16, marks 0.18, hands up to 0.2.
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
            // Moving the box by half its length makes the hand start in the middle. The long hand
            // points straight up and the short one is a third of a turn away, which shows a full
            // hour.
            b.Place = face * Placed({0, 0.16f, 0}, turn) * Placed({0, 0, -length / 2});
            b.Box({0.2f, 0.08f, length});
        }
    }
    // The pole reaches from 20 to 24, so its foot is hidden in the roof, whose top is at 20.7.
    Box(b, at, {0, High + 7, 0}, {0.14f, 4, 0.14f}, dark);
    Box(b, at, {1.2f, High + 8.3f, 0}, {2.3f, 1.3f, 0.06f}, roof);
}
static const Thing knownClock("clock", clock, {.ClosesView = true, .Wide = 3, .High = 20, .Walls = 3});

}
