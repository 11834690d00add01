/*
 * Fills the ground outside the boundary with objects and collects them in a few meshes, with flat
 * discs for shadows and light on the ground. The constructor scatters the description's entries in
 * three turns, then sets up a fixed list of people and equipment. The turns share `_walls`:
 * objects with walls add circles there, which later entries avoid. Fixed seeds make the result
 * repeatable.
 */
#include "view/game/stadium/stadium_surroundings.h"
#include "view/game/stadium/stadium_stands.h"

namespace View {

// The direction from `place` to the middle of the field, in degrees from the z axis: 0 at z = -70,
// -90 at x = 70.
static float towardsField(Vector3 place) { return std::atan2(-place.X, -place.Z) / DegreesToRadians; }

StadiumSurroundings::StadiumSurroundings(const Stadium& stadium, MeshBuilder lit) : Lit(std::move(lit)), _stadium(stadium) {
    for (const int turn : {0, 1, 2}) { // first landmarks, then other buildings, then all other objects
        std::uint32_t seed = 1;
        for (const auto& some : stadium.Description()->Around.Get()) {
            const auto& thing = Around::Thing::Named(some->What);
            // Counts skipped entries too, so that an entry has the same seed in whichever turn it
            // is built: 2 for the first, 3 for the second.
            ++seed;
            if (turn == (thing.Walls == 0 ? 2 : thing.ClosesView ? 0 : 1)) scatter(*some, thing, Chance(seed * 97));
        }
    }
    // People and equipment behind the boards. There are none behind the bowler's hand, where they would distract the batter.
    static constexpr std::pair<const char*, float> Work[] = {
        {"photographers", 170}, {"television", 196.5f}, {"cart", 159},         {"covers", 204},    {"photographers", 217}, {"television", 145},
        {"cart", 232},          {"photographers", 125}, {"television", 90},    {"cart", 105},      {"television", 270},    {"photographers", 250},
        {"covers", 68},         {"cart", 292},          {"photographers", 48}, {"television", 33}, {"photographers", 318}, {"cart", 333}};
    Chance chance(7);
    for (const auto& [what, angle] : Work) {
        const auto& thing = Around::Thing::Named(what);
        const Vector3 place = stadium.AtBoundary(angle, 5);
        thing.Make(More, Placed(place, towardsField(place)), stadium.Description()->Fans, {0.95f, 0.94f, 0.90f}, chance);
        shade(place, thing.Wide, thing.High);
    }
}

void StadiumSurroundings::scatter(const StadiumDescription::Scatter& some, const Around::Thing& thing, Chance chance) {
    const auto& place = *_stadium.Description();
    for (int i = 0; i < some.Count; ++i) {
        // Each object has its own share of the angle. With 3 objects from 0 to 90 degrees, those
        // in a row stand at 15, 45 and 75; others vary within the middle 70 % of their 30 degrees.
        const float along = static_cast<float>(i) + (thing.IsInRow ? 0.5f : chance(0.15f, 0.85f)),
                    angle = some.From + (some.To - some.From) * along / static_cast<float>(some.Count),
                    free = thing.IsInRow || thing.IsAfloat ? 0 : StadiumStands::DepthAt(place, angle) + thing.Wide * some.Size + 4;
        // `free` keeps scattered objects behind the stands when the random distance is too small.
        const Vector3 middle = _stadium.AtBoundary(angle, std::max(free, chance(some.Near, some.Far)));
        const float turn = towardsField(middle) + thing.Aside + (thing.Turns > 0 ? chance(-thing.Turns, thing.Turns) : 0),
                    size = some.Size * (thing.IsInRow ? 1 : chance(0.85f, 1.2f)), moment = thing.IsAfloat ? chance(0, 1) : 1;
        // Of 5 ordinary objects, numbers 1 and 3 go to `More`. Objects that close the view are
        // exempt, so weak phones show them too.
        auto& builder = thing.IsAfloat ? Afloat : thing.Shines ? Shining : i % 2 && !thing.ClosesView ? More : Lit;
        const auto others = _walls; // a copy without the objects of this row, because neighbours in a row may touch each other
        for (int one = 0; one < some.Row; ++one) {
            // Centres the row: 3 objects with `Wide` 2 and size 1 stand at -4, 0 and 4.
            const float aside = (static_cast<float>(one) - static_cast<float>(some.Row - 1) / 2) * 2 * thing.Wide * size,
                        reach = std::max(thing.Walls, 0.5f * thing.Wide) * size;
            const Matrix4 at = Placed(middle, turn) * Placed({aside, 0, 0}, 0, Vector3{1, 1, 1} * size);
            const Vector3 foot = at.Point({});
            const auto isInside = [&](const auto& wall) { return (wall.first - foot).Length() < wall.second + reach; };
            if ((thing.Wide > 0 || thing.Glow > 0) && !thing.ClosesView && std::ranges::any_of(others, isInside)) {
                MeshBuilder nothing;
                // builds and discards the object, to use the same number of random values; otherwise, this entry's later objects would be elsewhere
                thing.Make(nothing, at, {}, {}, chance);
                continue;
            }
            if (thing.Walls > 0) _walls.emplace_back(foot, thing.Walls * size);
            const bool isEvening = place.IsNight || place.SunTurn->X < 37;
            // Lights follow their object into `MoreShining`; otherwise, weak phones would show
            // lights without the object.
            if (thing.Light && isEvening) thing.Light(&builder == &More ? MoreShining : Shining, at, some.Second, chance);
            builder.Tint = place.Land;
            thing.Make(builder, at, some.Tint->WithAlpha(moment), some.Second->WithAlpha(moment), chance);
            if (thing.Wide > 0) shade(foot, thing.Wide * size, thing.High * size);
            if (thing.Glow == 0 || !place.IsNight) continue;
            Shadows.Place = Placed(foot + Vector3{0, 0.32f, 0}, 0, Vector3{thing.Glow, 1, thing.Glow} * size);
            Shadows.Tint = some.Tint->WithAlpha(Polished);
            Shadows.Disc(1, 10);
            // `shade` sets no tint, so this light would otherwise colour the next shadow.
            Shadows.Tint = {};
        }
    }
}

/// Adds a shadow on the ground, away from the sun.
void StadiumSurroundings::shade(Vector3 foot, float wide, float high) {
    const Vector3 sun = _stadium.Description()->SunTurn;
    // The sun must be above the horizon, because the tangent is a divisor. With a height of 10
    // metres and the sun at 45 degrees, `half` is 5 and the disc's centre lies 2.75 metres from
    // the foot.
    const float half = high / (2 * std::tan(sun.X * DegreesToRadians));
    Shadows.Place = Placed(foot, sun.Y) * Placed({0, 0.3f, 0.55f * half}, 0, {wide, 1, half + 0.7f * wide});
    Shadows.Disc(1, 10);
}
}
