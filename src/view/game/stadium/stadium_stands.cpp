#include "view/game/stadium/stadium_stands.h"
#include "view/game/stadium/stadium_building.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

namespace {

constexpr float Depth = 0.95f, Rise = 0.62f; // depth of a row of seats, and height of a step, in metres
constexpr float First = 9, Storey = 2.6f; // `First`: metres from the boundary to the first row; `Storey`: height between two tiers
constexpr float UnderRoof = 3.2f; // height of the wall between the last row and the roof
constexpr int Overlap = 2; // rows of a tier that are below the next tier
constexpr float DegreesAPiece = 4;
constexpr float Dim = 0.3f; // brightness limit: higher tiers are darker than this, so that they don't distract from the match
constexpr float StairsWidth = 0.9f;
constexpr float Rail = 1; // height of the walls beside the steps
constexpr int People = 14, Held = 7; // number of different people and held objects in the texture

/// Sizes in pixels of the texture with lamps (at the bottom), windows, and the banners of both teams.
constexpr int PrintsWide = 256, PrintsHigh = 160, LampsWide = 96, LampsHigh = 64, PrintWide = PrintsWide / 2, PrintHigh = 32;
struct Print {
    Vector2 Min, Max;
    Print(int x, int y, int width, int height) // `x`, `y`: lower left corner
        : Min{static_cast<float>(x) / PrintsWide, 1 - static_cast<float>(y + height) / PrintsHigh}, Max{static_cast<float>(x + width) / PrintsWide,
                                                                                                        1 - static_cast<float>(y) / PrintsHigh} {}
    /// One of the two variants in a row of the texture.
    Print(int row, int one) : Print(one % 2 * PrintWide, LampsHigh + row * PrintHigh, PrintWide, PrintHigh) {}
};
/// Texture coordinates inside a lamp, for surfaces that only have their own colour.
constexpr Vector2 Shining{8.f / PrintsWide, 1 - 8.f / PrintsHigh};
enum { Windows, FansCloth, OthersCloth }; // rows of the texture, counted upwards from the lamps

/// Calls `build(from, to, number)` for each piece of a stand.
void forEachPiece(const StadiumDescription::Stand& stand, auto&& build) {
    int number = 0;
    for (float from = stand.From; from < stand.To - 0.01f; from += DegreesAPiece)
        build(from, std::min(from + DegreesAPiece, stand.To.Get()), number++);
}

/// Number of pieces in a block of seats. Stairs separate the blocks.
constexpr int PiecesABlock = 3;
bool hasStairs(int piece) { return piece > 0 && piece % PiecesABlock == 0; }
/// True if the piece's block belongs to the supporters of the other team. The blocks alternate.
bool isForOthers(int piece) { return piece / PiecesABlock % 2; }

/// True if the angle `degrees` is between `from` and `to`. The range may cross 0 or 360.
bool isBetween(float from, float to, float degrees) { return std::abs(Stadium::FromMiddleOf(from, to, degrees)) <= (to - from) / 2; }
/// True if a stand between the angles `from` and `to` is at the angle `degrees`, or at most 3 degrees beside it.
bool isStandAt(float from, float to, float degrees) { return isBetween(from - 3, to + 3, degrees); }

/// Brightness of a row. The first rows are bright; higher rows are darker, so that a ball in front of them is visible.
float lightOf(const StadiumDescription::Stand& stand, int tier, int row) {
    const float up = static_cast<float>(row) / static_cast<float>(stand.Rows);
    if (tier > 0) return Dim - 0.1f - 0.2f * up;
    if (row < 3) return 1;
    const bool isCovered = stand.Tiers > 1 || stand.Roof.IsSet;
    return (isCovered ? 0.8f : 0.95f) - 0.3f * up;
}

/// A small image that is drawn by code.
struct Canvas {
    int Width, Height;
    Engine::Bytes Pixels = Engine::Bytes(static_cast<std::size_t>(Width * Height * 4), 0);

    void Oval(float x, float y, float rx, float ry, Colour tint, bool isSquare = false) { // y upwards; `isSquare`: a rectangle with round corners
        for (int row = std::max(0, static_cast<int>(static_cast<float>(Height) - y - ry));
             row < std::min(Height, static_cast<int>(static_cast<float>(Height) - y + ry) + 1); ++row)
            for (int column = std::max(0, static_cast<int>(x - rx)); column < std::min(Width, static_cast<int>(x + rx) + 1); ++column) {
                const float dx = (static_cast<float>(column) + 0.5f - x) / rx, dy = (static_cast<float>(Height - row) - 0.5f - y) / ry;
                if ((isSquare ? dx * dx * dx * dx + dy * dy * dy * dy : dx * dx + dy * dy) <= 1) Set(column, row, tint);
            }
    }
    void Fill(int x, int y, int width, int height, Colour tint) { // x, y: lower left corner
        for (int row = Height - y - height; row < Height - y; ++row)
            for (int column = x; column < x + width; ++column) Set(column, row, tint);
    }
    void Set(int column, int row, Colour tint) {
        auto* pixel = &Pixels[static_cast<std::size_t>((row * Width + column) * 4)];
        for (const float part : {tint.R, tint.G, tint.B, tint.A}) *pixel++ = static_cast<std::uint8_t>(std::clamp(part, 0.f, 1.f) * 255);
    }
    Ref<Engine::Texture> Take() { return std::make_shared<Engine::Texture>(Width, Height, std::move(Pixels)); }
};

}

StadiumStands::StadiumStands(const Stadium& stadium) : _stadium(stadium) {
    for (const auto& stand : stadium.Description()->Stands.Get()) build(*stand, First);
    if (!stadium.Description()->Stands->empty() && DepthAt(*stadium.Description(), 0) == 0) buildPavilion(); // only if no stand is behind the batter
    buildMasts();
    if (!stadium.Description()->IsNight) buildSunbeams();
}

float StadiumStands::DepthAt(const StadiumDescription& place, float degrees) {
    float depth = 0;
    for (const auto& stand : place.Stands.Get())
        if (isStandAt(stand->From, stand->To, degrees))
            depth = std::max(depth, First + Depth * static_cast<float>(stand->Rows * stand->Tiers - Overlap * (stand->Tiers - 1)));
    return depth;
}

/// Builds the cricketers' pavilion, close to the boundary behind the batter. It is the background when a camera shows the batter from the front.
void StadiumStands::buildPavilion() {
    const auto& d = *_stadium.Description();
    StadiumDescription::Stand own;
    own.From = -7.f;
    own.To = 7.f;
    own.Rows = 4;
    own.Crowd = 0.9f;
    own.Seats = *d.Stands->front()->Seats;
    own.Roof = Colour{0.98f, 0.95f, 0.88f};
    own.Awning = Shade(d.Fans, 0.9f);
    build(own, 3.6f);
}

/// Builds the tiers of a stand: rising steps with a row of spectators on each.
void StadiumStands::build(const StadiumDescription::Stand& stand, float beyond) {
    float height = 1.6f;
    for (int tier = 0; tier < stand.Tiers; ++tier) {
        const float front = beyond, low = height;
        const bool isLast = tier + 1 == stand.Tiers, hasRoof = isLast && stand.Roof.IsSet;
        for (int row = 0; row < stand.Rows; ++row) {
            forEachPiece(stand, [&](float from, float to, int number) { buildRow(stand, {from, to, number}, tier, row, beyond, height); });
            beyond += Depth;
            height += Rise;
        }
        constexpr float Lap = 0.5f; // height of a spectator's lap above the step
        Slopes.push_back({false, stand.From, stand.To, front, beyond, low + Lap, height + Lap});
        buildStairs(stand, front, beyond, low, height, !isLast || hasRoof);
        close(stand, front, beyond, low, height, !isLast ? Storey + Rise : hasRoof ? UnderRoof : 0, hasRoof);
        if (hasRoof) buildRoof(stand, front, beyond, height);
        if (isLast) _reaches.push_back({stand.From, stand.To, beyond, height + (hasRoof ? 5 : 0)}); // 5: height of the roof's front edge, rounded up
        beyond -= Depth * Overlap;
        height += Storey;
    }
}

void StadiumStands::buildRow(const StadiumDescription::Stand& stand, Piece piece, int tier, int row, float beyond, float height) {
    const bool isFront = row == 0, isUpperFront = isFront && tier > 0;
    const float below = isUpperFront ? height - 1.2f : isFront ? 0 : height - Rise, light = lightOf(stand, tier, row);
    const Vector3 a = _stadium.AtBoundary(piece.From, beyond), z = _stadium.AtBoundary(piece.To, beyond), up{0, height, 0}, foot{0, below, 0};
    Solid.Tint = isUpperFront && stand.Roof.IsSet ? Shade(stand.Roof, 1.05f) : Shade(stand.Seats, isFront ? 1.1f : 0.5f + 0.4f * light);
    Solid.Face(a + foot, a + up, z + up, z + foot);
    Solid.Tint = floodlit(Shade(stand.Seats, 0.6f + 0.4f * light), a + up, light);
    Solid.Face(a + up, _stadium.AtBoundary(piece.From, beyond + Depth) + up, _stadium.AtBoundary(piece.To, beyond + Depth) + up, z + up);
    const Vector3 deep = a.Normalised() * (Depth * 0.45f), stairs = (z - a).Normalised() * (hasStairs(piece.Number) ? StairsWidth : 0);
    const auto& d = *_stadium.Description();
    const bool isOthers = isForOthers(piece.Number);
    seat(stand, isOthers ? d.Others : d.Fans, a + deep + up + stairs, z - a - stairs, light, row % 2 ? MoreCrowd : Crowd);
    if (!isFront) return;
    if (isUpperFront) return glowAlong(a + up, z + up, stand.Roof.IsSet ? stand.Roof : stand.Seats);
    if (piece.To - piece.From < 0.7f * DegreesAPiece) return; // too narrow for a banner
    // a banner that hangs over the wall, in the colour of the next block, so that it differs from the shirts above it
    const Print cloth(isOthers ? FansCloth : OthersCloth, piece.Number);
    const Vector3 wide = (z - a) * 0.62f;
    Cloths.Tint = Colour{}.WithAlpha(Woven);
    Cloths.Sheet((a + z - wide) / 2 + up + a.Normalised() * -0.08f - Vector3{0, 1, 0}, wide, {0, 1.04f, 0}, cloth.Min, cloth.Max);
}

/// At night, adds soft areas of warm light to dark parts of the stands.
Colour StadiumStands::floodlit(Colour tint, Vector3 place, float light) const {
    if (!_stadium.Description()->IsNight) return tint;
    const float pool = std::sin(18 * std::atan2(place.X, place.Z)) * std::sin(0.5f * place.Y), strength = 1 - light;
    return Shade(tint, 1 + strength * (0.35f + 0.5f * pool)) * Colour::Mix({}, {1.18f, 1.06f, 0.92f}, strength);
}

/// At night, adds a line of light below the edge from `a` to `z`.
void StadiumStands::glowAlong(Vector3 a, Vector3 z, Colour tint) {
    if (!_stadium.Description()->IsNight) return;
    constexpr float High = 0.3f;
    const Vector3 before = (a * Vector3{1, 0, 1}).Normalised() * -0.06f, foot = before - Vector3{0, 0.5f, 0}, top = foot + Vector3{0, High, 0};
    Lamps.Tint = Colour::Mix(tint, {1, 0.95f, 0.85f}, 0.35f);
    Lamps.Face(a + foot, a + top, z + top, z + foot, Shining, Shining);
}

void StadiumStands::buildStairs(const StadiumDescription::Stand& stand, float front, float back, float low, float high, bool isCovered) {
    Solid.Tint = Shade(Colour::Mix(stand.Seats, {0.80f, 0.78f, 0.74f}, 0.45f), isCovered ? 0.56f : 0.9f);
    forEachPiece(stand, [&](float from, float to, int number) {
        if (!hasStairs(number)) return;
        const Vector3 a = at(from, front, low + 0.05f), z = at(from, back, high + 0.05f),
                      aside = (_stadium.AtBoundary(to) - _stadium.AtBoundary(from)).Normalised() * StairsWidth;
        Solid.Face(a, z, z + aside, a + aside);
    });
}

/// Adds spectators, up to three per sheet. Some hold up a flag or a scarf; at night, others hold a lit phone.
void StadiumStands::seat(const StadiumDescription::Stand& stand, Colour team, Vector3 from, Vector3 along, float light, MeshBuilder& crowd) {
    Chance chance(_nextSeed++);
    const int threes = std::max(1, static_cast<int>(std::lround(along.Length() / 2.4f)));
    const Vector3 seatWidth = along / static_cast<float>(threes * 3);
    for (int i = 0; i < threes; ++i) {
        int people = 0;
        for (int seat = 0; seat < 3; ++seat) people += chance(0, 1) < stand.Crowd;
        if (people == 0) continue;
        const int first = static_cast<int>(chance(0, static_cast<float>(People - people) + 0.99f));
        const float left = static_cast<float>(i * 3) + static_cast<float>(3 - people) * chance(0, 1);
        const Colour shirt = Shade(team, 0.55f + 0.5f * light);
        const float grey = 0.3f * shirt.R + 0.59f * shirt.G + 0.11f * shirt.B;
        // The look "Crowd" reads two values from the alpha: from 0.5, the spectators sit far up; the rest is the moment at which they hop.
        const float farUp = light < (stand.Tiers > 1 ? Dim : 0.72f) ? 0.51f : 0;
        crowd.Tint = floodlit(Colour::Mix(shirt, {grey, grey, grey}, light > Dim ? 0 : 0.35f), from + seatWidth * left, light)
                         .WithAlpha(farUp + chance(0, 0.49f));
        // The sheets lean back, so that empty steps aren't visible from above.
        const Vector3 back = Cross({0, 1, 0}, along).Normalised() * -0.3f;
        crowd.Sheet(from + seatWidth * left, seatWidth * static_cast<float>(people), back + Vector3{0, chance(1.14f, 1.32f), 0},
                    {static_cast<float>(first) / People, 0}, {static_cast<float>(first + people) / People, 1});
        const Vector3 one = from + seatWidth * (left + std::floor(chance(0, static_cast<float>(people) - 0.01f))) + back * 0.4f;
        if (chance(0, 1) < (light == 1 ? 0.17f : 0.06f)) { // more often in the first rows
            const float held = std::floor(chance(0, Held - 0.01f));
            // Negative texture coordinates are in the upper half of the texture, which contains the held objects.
            crowd.Sheet(one - seatWidth * 0.5f + Vector3{0, 0.84f, 0} - back * 0.7f, seatWidth * 2, {0, 1.2f, 0}, {held / Held, -0.97f},
                        {(held + 1) / Held, 0});
        } else if (_stadium.Description()->IsNight && chance(0, 1) < 0.08f) {
            Lamps.Tint = {1, 0.95f, 0.78f};
            Lamps.Sheet(one + seatWidth * 0.9f + Vector3{0, 0.95f, 0}, seatWidth * 0.16f, {0, 0.2f, 0}, Shining, Shining);
        }
    }
}

/// Adds walls behind a tier and at its ends. `above`: additional height of the wall behind the tier, up to the next tier or the roof. `hasRoof`: true
/// for the last tier of a covered stand, which has a stairwell at each end.
void StadiumStands::close(const StadiumDescription::Stand& stand, float front, float back, float low, float high, float above, bool hasRoof) {
    forEachPiece(stand, [&](float a, float z, int) {
        Solid.Tint = Shade(stand.Seats, 0.5f);
        Solid.Face(at(z, back, 0), at(z, back, high + above), at(a, back, high + above), at(a, back, 0));
        if (above == 0) return;
        Solid.Face(at(a, back, high - Rise), at(a, back, high + above), at(z, back, high + above), at(z, back, high - Rise));
    });
    if (stand.To - stand.From >= 360) return;
    const float thick = 0.8f / (_stadium.Description()->Boundary + front) / DegreesToRadians;
    const Colour wall = Colour::Mix(stand.Seats, {0.95f, 0.92f, 0.86f}, 0.5f);
    for (const bool isFirst : {true, false}) { // a low wall beside the steps
        const float left = isFirst ? stand.From - thick : stand.To, right = left + thick;
        const auto side = [&](float angle, bool isLeft) {
            const Vector3 a = at(angle, front, 0), b = at(angle, front, low + Rail), c = at(angle, back, high + Rail), d = at(angle, back, 0);
            isLeft ? Solid.Face(d, c, b, a) : Solid.Face(a, b, c, d);
        };
        Solid.Tint = Shade(wall, 0.75f);
        side(left, true);
        side(right, false);
        Solid.Tint = wall;
        Solid.Face(at(left, front, 0), at(left, front, low + Rail), at(right, front, low + Rail), at(right, front, 0));
        Solid.Tint = Shade(wall, 1.15f);
        Solid.Face(at(left, front, low + Rail), at(left, back, high + Rail), at(right, back, high + Rail), at(right, front, low + Rail));
        if (hasRoof) // overlaps the wall, so that no sky is visible between the stairwell and the roof
            buildStairwell(stand, isFirst ? right - thick * 0.15f : left + thick * 0.15f, isFirst ? -1 : 1, back, high + above);
    }
}

/// Builds a stairwell with a banner in the team's colour at the end of a covered stand.
void StadiumStands::buildStairwell(const StadiumDescription::Stand& stand, float end, float side, float back, float top) {
    constexpr float Wide = 4.2f, Deep = 5;
    const float angle = end + side * Wide / 2 / (_stadium.Description()->Boundary + back) / DegreesToRadians;
    const float high = top + 2.4f, low = high * 0.45f;
    const Colour wall = Shade(Colour::Mix(stand.Seats, {0.95f, 0.92f, 0.86f}, 0.8f), 0.9f), fans = _stadium.Description()->Fans;
    const Matrix4 foot = Placed(_stadium.AtBoundary(angle, back - Deep / 2 + 1), angle);
    const auto box = [&](float from, float to, float more, Colour tint) {
        Solid.Tint = tint;
        Solid.Place = foot * Placed({0, (from + to) / 2, 0});
        Solid.Box({Wide + more, to - from, Deep + more});
    };
    box(0, high, 0, wall.WithAlpha(Woven)); // marked as cloth, because the wall would look brown in the shade
    box(0, 1.3f, 0.3f, Shade(wall, 0.8f));
    box(low - 0.9f, low - 0.5f, 0.3f, Shade(stand.Roof, 0.95f).WithAlpha(Woven));
    box(high, high + 0.5f, 0.7f, stand.Roof);
    Solid.Place = foot;
    const auto cloth = [&](float wide, float from, float to, float before, Colour tint) {
        Solid.Tint = tint.WithAlpha(Woven);
        Solid.Sheet({-wide / 2, from, -Deep / 2 - before}, {wide, 0, 0}, {0, to - from, 0});
    };
    cloth(2.9f, low - 0.2f, high - 0.8f, 0.06f, {0.97f, 0.95f, 0.90f});
    cloth(2.5f, low, high - 1, 0.1f, fans);
    Solid.Tint = Colour{0.97f, 0.95f, 0.90f}.WithAlpha(Woven);
    const float ground = (low + high) / 2 - 1.7f, before = -Deep / 2 - 0.14f;
    for (const float stump : {-0.6f, 0.f, 0.6f}) Solid.Sheet({stump - 0.14f, ground, before}, {0.28f, 0, 0}, {0, 2.4f, 0});
    // the bails, so that the emblem is recognisable as a wicket
    for (const float bail : {-0.84f, 0.04f}) Solid.Sheet({bail, ground + 2.52f, before}, {0.8f, 0, 0}, {0, 0.24f, 0});
    Solid.Place = {};
    MeshBuilder& window = glass(); // a window on the side without seats
    window.Place = foot;
    window.Sheet({side * (Wide / 2 + 0.05f), 2, -side * 0.9f}, {0, 0, side * 1.8f}, {0, high - 4, 0}, Shining, Shining);
    window.Place = {};
}

/// Returns the builder for windows, with their colour: lit at night, reflecting the sky by day.
MeshBuilder& StadiumStands::glass() {
    const auto& d = *_stadium.Description();
    Lamps.Tint = d.IsNight ? Colour{1, 0.80f, 0.46f} : Shade(Colour::Mix(d.Horizon, d.Above, 0.55f), 0.85f);
    return Lamps;
}

/// Builds a roof that is dark below, and windows behind the last rows.
void StadiumStands::buildRoof(const StadiumDescription::Stand& stand, float front, float back, float height) {
    constexpr float Thick = 1.5f, ThickBehind = 0.2f; // thickness of the roof at its front edge and at its rear edge
    constexpr float Lip = 1.1f; // how much higher the front edge is
    const float edge = front + 2, rear = back + 1, top = UnderRoof + ThickBehind + height, high = top + Lip;
    Slopes.push_back({true, stand.From, stand.To, edge, rear, high, top});
    const Colour fans = _stadium.Description()->Fans;
    forEachPiece(stand, [&](float from, float to, int piece) {
        // A: lower edge, B: upper edge, as seen from the field
        const auto face = [&](Colour tint, float outA, float highA, float outB, float highB) {
            Solid.Tint = tint;
            Solid.Face(at(from, outA, highA), at(from, outB, highB), at(to, outB, highB), at(to, outA, highA));
        };
        const Colour roof = stand.Awning.IsSet && piece % 2 ? stand.Awning : stand.Roof;
        Solid.Tint = roof.WithAlpha(Tiles); // panels
        Solid.Face(at(from, edge, high), at(from, rear, top), at(to, rear, top), at(to, edge, high), {}, {3, 1});
        face(Shade(roof, 1.1f).WithAlpha(Woven), edge, high - Thick * 0.7f, edge, high);
        face(Shade(roof, 0.6f), edge + 0.15f, high - Thick, edge, high - Thick * 0.7f);
        face(Shade(roof, 0.55f), rear, top - ThickBehind, edge + 0.15f, high - Thick);
        const Vector3 pane{0, 1.4f, 0}, left = at(from, back - 0.1f, height + 0.7f), right = at(to, back - 0.1f, height + 0.7f);
        Print windows(Windows, piece);
        windows.Max.X = windows.Min.X + (windows.Max.X - windows.Min.X) * (to - from) / DegreesAPiece;
        glass().Face(left, left + pane, right + pane, right, windows.Min, windows.Max);
        Solid.Tint = Shade(stand.Seats, 0.55f); // a post between windows
        const Vector3 wide = (at(to, 0, 0) - at(from, 0, 0)).Normalised() * 0.5f;
        Solid.Sheet(at(from, back - 0.2f, height + 0.7f), wide, {0, 1.4f, 0});
        glowAlong(at(from, edge, high), at(to, edge, high), fans);
        if (piece % PiecesABlock) return;
        buildFlag(at(from, edge, high), isForOthers(piece) ? _stadium.Description()->Others : fans);
    });
}

/// Builds a flag that is visible from both sides.
void StadiumStands::buildFlag(Vector3 foot, Colour tint) {
    const Vector3 aside = Cross({0, 1, 0}, foot * Vector3{1, 0, 1}).Normalised(), up{0, 1, 0};
    const bool isNight = _stadium.Description()->IsNight; // lit from below at night
    MeshBuilder& b = isNight ? Lamps : Solid;
    const auto sheet = [&](float from, float to, float low, float high, float sag) {
        const Vector3 a = foot + aside * from + up * low, z = foot + aside * to + up * (low - sag), tall = up * (high - low);
        b.Face(a, a + tall, z + tall, z, Shining, Shining);
        b.Face(z, z + tall, a + tall, a, Shining, Shining);
    };
    b.Tint = Shade({0.86f, 0.87f, 0.9f}, isNight ? 0.6f : 1);
    sheet(-0.07f, 0.07f, -0.2f, 3.8f, 0);
    b.Bone = 1; // the shader moves these vertices in the wind
    constexpr int Folds = 4;
    constexpr float Wide = 2.3f / Folds;
    const auto hangs = [](int fold) { return 0.05f * static_cast<float>(fold) + 0.13f * std::sin(1.7f * static_cast<float>(fold)); };
    for (int fold = 0; fold < Folds; ++fold) {
        const float from = 0.07f + Wide * static_cast<float>(fold), top = 3.72f - hangs(fold), sag = hangs(fold + 1) - hangs(fold),
                    light = sag > 0.05f ? 0.84f : 1;
        for (const auto& [high, low] : {std::pair(0.f, 0.8f), {0.8f, 1.05f}, {1.05f, 1.42f}}) {
            const Colour own = Shade(high == 0.8f ? Colour{0.97f, 0.95f, 0.9f} : tint, light * (isNight ? 0.9f : 1));
            b.Tint = isNight ? own : own.WithAlpha(Woven);
            sheet(from, from + Wide, top - low, top - high, sag);
        }
    }
    b.Bone = 0;
}

/// Builds the floodlight masts, outside the stands and higher.
void StadiumStands::buildMasts() {
    const auto& d = *_stadium.Description();
    for (int i = 0; i < d.Floodlights; ++i) {
        const float angle = 360.f * (static_cast<float>(i) + 0.5f) / static_cast<float>(d.Floodlights);
        // No masts in front of the sea, where they would disturb the view of a rolling ball.
        if (d.Water.IsSet && isBetween(d.WaterSide->X, d.WaterSide->Y, angle)) continue;
        float beyond = 26, height = 32;
        for (const Reach& reach : _reaches) {
            if (!isStandAt(reach.From, reach.To, angle)) continue;
            beyond = std::max(beyond, reach.Depth + 5);
            height = std::max(height, reach.Height + 8);
        }
        const Vector3 foot = _stadium.AtBoundary(angle, beyond);
        Solid.Tint = {0.62f, 0.65f, 0.70f};
        Solid.Place = Placed(foot);
        Solid.Tube(0.8f, 0.4f, height, 8);
        const Matrix4 head = Matrix4::Placed(foot + Vector3{0, height + 2, 0},
                                             Quaternion::FromAngles({24, std::atan2(-foot.X, -foot.Z) / DegreesToRadians, 0}), {1, 1, 1});
        Solid.Place = head;
        Solid.Box({9.4f, 6.4f, 0.5f});
        Lamps.Place = Glow.Place = head;
        Lamps.Tint = d.IsNight ? Colour{} : Colour{0.92f, 0.92f, 0.9f};
        const Print lamps(0, 0, LampsWide, LampsHigh);
        Lamps.Sheet({4.5f, -3, 0.3f}, {-9, 0, 0}, {0, 6, 0}, lamps.Min, lamps.Max);
        Glow.Tint = Colour{1, 0.96f, 0.84f}.WithAlpha(d.IsNight ? 0.75f : 0.25f);
        Glow.Sheet({17, -15, 0.8f}, {-34, 0, 0}, {0, 30, 0});
        if (!d.IsNight) continue;
        Glow.Tint.A = 0.45f; // light that falls towards the field
        Glow.Face({26, -34, 0.9f}, {5, 1, 0.9f}, {-5, 1, 0.9f}, {-26, -34, 0.9f}, {0, 0.5f}, {1, 1});
        if (foot.Z < -10) shineOnPitch(head.Point({}), {1, 0.96f, 0.84f, 0.5f}); // only in front of the batter
        if (height > 36) shineOnSky(angle + 180.f / static_cast<float>(d.Floodlights), beyond);
    }
    Solid.Place = Lamps.Place = Glow.Place = {};
}

void StadiumStands::buildSunbeams() {
    const float side = std::sin(_stadium.Description()->SunTurn->Y * DegreesToRadians) < 0 ? 1.f : -1.f; // the side of the sun
    for (const float far : {-50.f, -20.f}) shineOnPitch({side * 75, 50, far}, {1, 0.74f, 0.32f, 0.25f});
}

/// Adds two crossing searchlight beams above a large stadium.
void StadiumStands::shineOnSky(float angle, float beyond) {
    constexpr int Parts = 6;
    constexpr float Low = 20, High = 120;
    const Vector3 foot = _stadium.AtBoundary(angle, beyond);
    Glow.Place = Placed(foot, std::atan2(-foot.X, -foot.Z) / DegreesToRadians);
    for (const float side : {-1.f, 1.f}) {
        Glow.Tint = side < 0 ? Colour{0.66f, 0.56f, 1, 1} : Colour{1, 0.82f, 0.56f, 0.8f};
        const auto at = [&](int part, float edge) {
            const float up = static_cast<float>(part) / Parts;
            return Vector3{side * (46 * up - 12) + edge * (3 + 9 * up), Low + (High - Low) * up, 0};
        };
        const auto faded = [](int part) { return 0.5f + 0.5f * static_cast<float>(part) / Parts; };
        for (int i = 0; i < Parts; ++i) Glow.Face(at(i, 1), at(i + 1, 1), at(i + 1, -1), at(i, -1), {0, faded(i)}, {1, faded(i + 1)});
    }
}

/// Adds a beam from a lamp, or by day from the sun, towards the side of the pitch. It fades out above the grass.
void StadiumStands::shineOnPitch(Vector3 lamp, Colour light) {
    constexpr int Parts = 8; // several parts, so that the texture isn't distorted
    const Vector3 eye = StadiumSceneReferences::BattingEye - Vector3{0, 0, Stadium::Middle}, foot{lamp.X < 0 ? -11.f : 11.f, 0, -14},
                  aside = Cross(foot - lamp, eye - foot).Normalised();
    Beams.Tint = light;
    // distance from the lower end of the beam, relative to the beam's length
    const auto along = [](int part) { return std::pow(1 - static_cast<float>(part) / Parts, 3.f); };
    const auto at = [&](int part, float side) { return foot + (lamp - foot) * along(part) + aside * (side * (12 - 9 * along(part))); };
    // texture coordinate at which the texture has the beam's brightness
    const auto faded = [&](int part) { return 1 - 0.5f * std::cbrt(std::min(1.f, 7 * along(part))); };
    for (int i = 0; i < Parts; ++i) Beams.Face(at(i + 1, -1), at(i, -1), at(i, 1), at(i + 1, 1), {0, faded(i)}, {1, faded(i + 1)});
}

// ---- textures

/// Pure blue, which the look "Crowd" replaces by the colour of the block.
static constexpr Colour Dyed{0, 0, 1};

static constexpr Colour Linen{0.93f, 0.92f, 0.89f}, Skin{0.72f, 0.47f, 0.33f};
static constexpr int PersonWide = 32, PersonHigh = 44; // size in pixels of a person in the texture

/// Draws the objects that spectators hold up, in the upper half of the texture. `wave`: how far the objects lean.
static void paintHeld(Canvas& canvas, float from, float wave) {
    constexpr float Wide = People * PersonWide / Held, Foot = PersonHigh + 1; // the row of objects is as wide as the row of people
    const auto block = [&](int thing, float x, float y, float rx, float ry, Colour tint) {
        canvas.Oval(from + (static_cast<float>(thing) + 0.5f) * Wide + x + wave * y / 20, Foot + y + wave, rx, ry, tint, true);
    };
    for (const int scarf : {0, 5}) {
        for (const float side : {-1.f, 1.f})
            for (float up = 2; up < 20; up += 2) block(scarf, side * (13 + up * 0.35f), up, 2.6f, 2.6f, Skin);
        for (int part = -12; part <= 12; ++part) {
            const float x = static_cast<float>(part) * 2, sag = x * x * 0.012f;
            const Colour stripe = (std::abs(part) / 3 + scarf) % 2 ? Linen : Dyed;
            block(scarf, x, 19 + sag, 1.6f, 5, stripe);
            block(scarf, x, 15.5f + sag, 1.6f, 1.4f, Shade(stripe, 0.72f));
        }
    }
    for (const int flag : {1, 4}) {
        for (float up = 2; up < 38; up += 2) block(flag, 20, up, 1.3f, 2, Shade(Linen, 0.7f));
        block(flag, 20, 3, 3, 3.4f, Skin);
        for (int part = 0; part < 22; ++part) {
            const float x = 18 - static_cast<float>(part) * 2, sway = 1.8f * std::sin(static_cast<float>(part) * 0.45f + wave);
            const Colour edge = flag == 1 ? Dyed : Linen, middle = flag == 1 ? Linen : Dyed;
            const float light = 0.9f + 0.1f * std::cos(static_cast<float>(part) * 0.45f + wave);
            block(flag, x, 26 + sway, 1.5f, 11, Shade(edge, light));
            block(flag, x, 26 + sway, 1.5f, 3.8f, Shade(middle, light));
        }
    }
    for (const int pennant : {2, 6}) {
        for (float up = 2; up < 34; up += 2) block(pennant, -14, up, 1.3f, 2, Shade(Linen, 0.7f));
        block(pennant, -14, 3, 3, 3.4f, Skin);
        for (int part = 0; part < 17; ++part) {
            const float x = -12 + static_cast<float>(part) * 2, sway = 1.4f * std::sin(static_cast<float>(part) * 0.5f + wave);
            block(pennant, x, 25 + sway, 1.5f, 10.5f - 0.6f * static_cast<float>(part), (part / 4 + pennant / 4) % 2 ? Linen : Dyed);
        }
    }
    for (const float side : {-15.f, 15.f}) block(3, side, 8, 3, 6, Skin);
    block(3, 0, 23, 21, 12, Shade(Dyed, 0.8f));
    block(3, 0, 23.5f, 19, 10.5f, Linen);
    for (const float stump : {-6.f, 0.f, 6.f}) block(3, stump, 21.5f, 1.5f, 7, Dyed);
    block(3, 0, 30.5f, 8, 1.2f, Dyed);
}

namespace {

/// Draws one person of the texture of spectators.
struct PersonPainter {
    Canvas& On;
    int Number; // selects hair, cap and gestures
    Colour Shirt, Skin, Hair, Hat;
    float Tall, Broad, Looks; // `Tall`: added height in pixels; `Broad`: a factor; `Looks`: how far the face is turned aside, in pixels

    void Sitting(float x) const {
        body(x, 0);
        for (const float side : {-1.f, 1.f}) { // hands in the lap or clapping
            On.Oval(x + side * 11.5f * Broad, 8 + Tall, 3, 7, Shade(Shirt, side < 0 ? 0.9f : 0.66f));
            On.Oval(x + side * (Number % 2 ? 2.4f : 7), Number % 2 ? 9.f : 3.f, 2.8f, 2.8f, Skin);
        }
        head(x, 28 + Tall, false);
    }
    void Cheering(float x) const {
        // One or both arms are raised outwards. Vertical arms would look like letters from a distance.
        constexpr float Out[] = {13, 9, 13.5f, 11.5f}, Up[] = {36, 39, 33, 38};
        const int pose = Number % 4;
        for (const float side : {-1.f, 1.f}) {
            if (pose == 3 && side > 0) continue;
            const Vector2 hand{side * Out[pose], Up[pose]};
            for (float part = 0; part <= 1; part += 0.1f)
                On.Oval(x + side * 9.5f + (hand.X - side * 9.5f) * part, 18 + (hand.Y - 18) * part, 3.2f - 0.8f * part, 3,
                        part < 0.6f ? Shade(Shirt, 0.9f) : Skin);
            On.Oval(x + hand.X, hand.Y + 1, 2.7f, 2.9f, Skin);
        }
        body(x, 1);
        head(x, 29 + Tall, true);
    }

private:
    void body(float x, float up) const { // lit from the upper left
        On.Oval(x, 6 + up, 14.4f * Broad, 14 + Tall, Shade(Shirt, 0.8f), true);
        On.Oval(x - 1.5f, 6.5f + up, 12.6f * Broad, 14 + Tall, Shirt, true);
        On.Oval(x, up, 14.4f * Broad, 7.5f, Shade(Shirt, 0.7f), true);
        On.Oval(x, 20 + Tall + up, 3.6f, 3.5f, Shade(Skin, 0.7f));
    }
    void head(float x, float y, bool isCheering) const {
        constexpr Colour Dark{0.12f, 0.08f, 0.08f};
        if (Number % 3 == 2) On.Oval(x, y - 2.5f, 8.4f, 9.6f, Hair); // long hair
        else On.Oval(x, y + 1.5f, 7.7f, 7.6f, Hair);
        On.Oval(x + Looks, y - 0.8f, 6.5f, 6.9f, Shade(Skin, 0.86f));
        On.Oval(x + Looks - 0.6f, y - 0.3f, 5.8f, 6.2f, Skin);
        On.Oval(x + Looks * 1.4f, y + 4.4f, 5.6f, 2.4f, Hair);
        if (Number % 3 == 1) { // a cap with a peak
            On.Oval(x, y + 4, 8, 4.8f, Hat);
            On.Oval(x + Looks * 2, y + 1.8f, 7, 1.5f, Shade(Hat, 0.66f));
        }
        for (const float side : {-2.4f, 2.4f}) On.Oval(x + Looks * 1.5f + side, y - 0.2f, 1, 1.3f, Dark);
        On.Oval(x + Looks * 1.5f, y - 3.8f, isCheering ? 2.4f : 1.7f, isCheering ? 1.9f : 0.7f, isCheering ? Dark : Shade(Skin, 0.6f));
    }
};

}

Ref<Engine::Texture> StadiumStands::PictureOfPeople() {
    static constexpr Colour crimson{0.92f, 0.28f, 0.28f}, teal{0.10f, 0.74f, 0.64f};
    static constexpr Colour shirts[People] = {Dyed, Linen, Dyed, Dyed, crimson, Dyed, Dyed, Dyed, Linen, Dyed, teal, Dyed, Linen, Dyed};
    static constexpr Colour skins[] = {{0.86f, 0.58f, 0.41f}, {0.64f, 0.40f, 0.27f}, {0.98f, 0.75f, 0.55f}, {0.48f, 0.30f, 0.21f}};
    static constexpr Colour hairs[] = {{0.13f, 0.10f, 0.09f}, {0.32f, 0.18f, 0.10f}, {0.12f, 0.10f, 0.10f}, {0.24f, 0.20f, 0.18f}};
    // People are in the lower half of the texture, held objects in the upper half. Transparent gaps separate the halves, so that texture filtering
    // doesn't mix their edges.
    Canvas canvas{2 * People * PersonWide, 2 * PersonHigh};
    Chance chance(5);
    for (int i = 0; i < People; ++i) {
        const float x = (static_cast<float>(i) + 0.5f) * PersonWide, tall = chance(-3, 1.5f), broad = chance(0.95f, 1.08f),
                    looks = chance(-1.6f, 1.6f);
        const PersonPainter person{canvas, i, shirts[i], skins[(i + i / 4) % 4], hairs[i % 4], i == 7 ? Linen : Dyed, tall, broad, looks};
        person.Sitting(x);
        person.Cheering(x + People * PersonWide);
    }
    paintHeld(canvas, 0, 0);
    paintHeld(canvas, People * PersonWide, 3);
    return canvas.Take();
}

/// Draws guests behind a window, with lamps above them and a reflection.
static void paintWindows(Canvas& canvas, int left, int low) {
    constexpr Colour Frame{0.34f, 0.32f, 0.42f}, Guest{0.44f, 0.36f, 0.46f};
    Chance chance(static_cast<std::uint32_t>(left) + 3);
    for (int y = 0; y < PrintHigh; ++y) {
        const float light = 0.72f + 0.28f * static_cast<float>(y) / PrintHigh;
        canvas.Fill(left, low + y, PrintWide, 1, {light, light, light});
    }
    const float foot = static_cast<float>(low), from = static_cast<float>(left);
    for (float x = 10; x < PrintWide; x += 21) canvas.Oval(from + x, foot + 28, 6, 2, {1.f, 1.f, 1.f});
    for (float x = chance(6, 14); x < PrintWide - 6; x += chance(9, 25)) {
        const float tall = chance(12, 16);
        canvas.Oval(from + x, foot, 5.5f, tall - 3, Guest, true);
        canvas.Oval(from + x, foot + tall + 1, 3.2f, 3.8f, Guest);
    }
    for (int y = 0; y < PrintHigh; ++y) canvas.Fill(left + 24 + y / 2, low + y, 5, 1, {0.98f, 0.98f, 0.98f});
    for (const int post : {0, 42, 85}) canvas.Fill(left + post, low, 3, PrintHigh, Frame);
    canvas.Fill(left, low, PrintWide, 2, Frame);
}

/// Draws a banner with a hem. `hasWicket` true: a wicket between stripes; false: pennants.
static void paintCloth(Canvas& canvas, int left, int low, Colour tint, bool hasWicket) {
    constexpr Colour Hem{0.96f, 0.95f, 0.91f};
    const Colour light = Colour::Mix(tint, Hem, 0.4f);
    canvas.Fill(left, low, PrintWide, PrintHigh, Hem);
    canvas.Fill(left + 4, low + 4, PrintWide - 8, PrintHigh - 8, tint);
    if (!hasWicket) {
        for (int y = 0; y < 15; ++y)
            for (int pennant = 0; pennant < 6; ++pennant)
                canvas.Fill(left + 6 + 20 * pennant + y / 2 + 1, low + PrintHigh - 5 - y, 15 - y, 1, pennant % 2 ? Hem : light);
        return;
    }
    for (int y = 4; y < PrintHigh - 4; ++y)
        for (const int stripe : {0, 14, 82, 96}) canvas.Fill(left + 8 + stripe + (y - 4) / 3, low + y, 7, 1, light);
    for (const int stump : {-8, -1, 6}) canvas.Fill(left + PrintWide / 2 + stump - 1, low + 6, 4, 14, Hem);
    for (const int bail : {-10, 1}) canvas.Fill(left + PrintWide / 2 + bail, low + 22, 9, 3, Hem);
}

Ref<Engine::Texture> StadiumStands::PictureOfPrints(const StadiumDescription& place) {
    constexpr int Cell = 16;
    Canvas canvas{PrintsWide, PrintsHigh};
    for (const int one : {0, 1}) {
        paintWindows(canvas, one * PrintWide, LampsHigh + Windows * PrintHigh);
        paintCloth(canvas, one * PrintWide, LampsHigh + FansCloth * PrintHigh, place.Fans, one == 0);
        paintCloth(canvas, one * PrintWide, LampsHigh + OthersCloth * PrintHigh, place.Others, one == 0);
    }
    // Drawn last, because the figures behind the windows extend below the windows.
    canvas.Fill(0, 0, PrintsWide, LampsHigh, {0.40f, 0.42f, 0.48f});
    for (int x = Cell / 2; x < LampsWide; x += Cell)
        for (int y = Cell / 2; y < LampsHigh; y += Cell) {
            canvas.Oval(static_cast<float>(x), static_cast<float>(y), 7, 7, {0.95f, 0.88f, 0.70f});
            canvas.Oval(static_cast<float>(x), static_cast<float>(y), 5.5f, 5.5f, {1, 1, 0.97f});
        }
    return canvas.Take();
}

Ref<Engine::Texture> StadiumStands::PictureOfGlow() {
    constexpr int Side = 64;
    Canvas canvas{Side, Side};
    for (int row = 0; row < Side; ++row)
        for (int column = 0; column < Side; ++column) {
            const float x = (static_cast<float>(column) + 0.5f) / Side * 2 - 1, y = (static_cast<float>(row) + 0.5f) / Side * 2 - 1;
            const float near = std::max(0.f, 1 - std::sqrt(x * x + y * y));
            canvas.Set(column, row, Colour{}.WithAlpha(near * near * near));
        }
    return canvas.Take();
}

}
