#include "view/game/stadium/stadium_surroundings.h"
#include "view/game/stadium/around/thing.h"
#include "view/game/stadium/stadium_stands.h"

namespace View {

StadiumSurroundings::StadiumSurroundings(const Stadium& stadium, MeshBuilder lit) : Lit(std::move(lit)) {
    const bool isEvening = stadium.Description()->IsNight || stadium.Description()->SunTurn->X < 37;
    std::vector<std::pair<Vector3, float>> walls;
    const auto build = [&](const StadiumDescription::Scatter& scatter, const Around::Thing& kind, Chance chance) {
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
            const auto& kind = Around::Thing::Named(scatter->What);
            ++seed;
            if (turn == (kind.Walls == 0 ? 2 : kind.ClosesView ? 0 : 1)) build(*scatter, kind, Chance(seed * 97));
        }
    }
    // At each ground, behind the boards and clear of the ball's way from the hand.
    static constexpr std::pair<const char*, float> Work[] = {
        {"photographers", 170}, {"television", 196.5f}, {"cart", 159},         {"covers", 204},    {"photographers", 217}, {"television", 145},
        {"cart", 232},          {"photographers", 125}, {"television", 90},    {"cart", 105},      {"television", 270},    {"photographers", 250},
        {"covers", 68},         {"cart", 292},          {"photographers", 48}, {"television", 33}, {"photographers", 318}, {"cart", 333}};
    Chance chance(7);
    for (const auto& [what, angle] : Work) {
        const auto& kind = Around::Thing::Named(what);
        const Vector3 place = stadium.AtBoundary(angle, 5);
        kind.Make(More, Placed(place, std::atan2(-place.X, -place.Z) / Radians), stadium.Description()->Fans, {0.95f, 0.94f, 0.90f}, chance);
        shade(stadium, place, kind.Wide, kind.High);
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
