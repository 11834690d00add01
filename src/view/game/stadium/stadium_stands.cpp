#include "view/game/stadium/stadium_stands.h"
#include "view/game/stadium/stadium_building.h"

namespace View {

namespace {

constexpr float Depth = 0.95f, Rise = 0.62f; // of a row
constexpr float First = 9, Storey = 2.6f;    // metres beyond the boundary; between the last row and the first of the next tier
constexpr float DegreesAPiece = 4;
constexpr float StairsWidth = 0.9f;
constexpr int People = 14; // in the picture

/// Calls `build(from, to, number)` for each piece of a stand.
void forEachPiece(const StadiumDescription::Stand& stand, auto&& build) {
    int number = 0;
    for (float from = stand.From; from < stand.To - 0.01f; from += DegreesAPiece)
        build(from, std::min(from + DegreesAPiece, stand.To.Get()), number++);
}

/// Stairs part the blocks, and nobody sits there.
constexpr int PiecesABlock = 3;
bool hasStairs(int piece) { return piece > 0 && piece % PiecesABlock == 0; }

/// Pixels of a small picture, painted with soft-edged ovals.
struct Canvas {
    int Width, Height;
    Engine::Bytes Pixels = Engine::Bytes(static_cast<std::size_t>(Width * Height * 4), 0);

    void Oval(float x, float y, float rx, float ry, Colour tint) { // y from below
        for (int row = std::max(0, static_cast<int>(static_cast<float>(Height) - y - ry));
             row < std::min(Height, static_cast<int>(static_cast<float>(Height) - y + ry) + 1); ++row)
            for (int column = std::max(0, static_cast<int>(x - rx)); column < std::min(Width, static_cast<int>(x + rx) + 1); ++column) {
                const float dx = (static_cast<float>(column) + 0.5f - x) / rx, dy = (static_cast<float>(Height - row) - 0.5f - y) / ry;
                if (dx * dx + dy * dy <= 1) Set(column, row, tint);
            }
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
    buildPavilion();
    buildMasts();
}

/// The teams' own, close behind the batter: whoever is looked at stands before it.
void StadiumStands::buildPavilion() {
    const auto& d = *_stadium.Description();
    StadiumDescription::Stand own;
    own.From = -7.f;
    own.To = 7.f;
    own.Rows = 4;
    own.Crowd = 0.9f;
    own.Seats = Shade(Colour::Mix(d.Boards, {}, 0.12f), 1.2f);
    own.Roof = Colour{0.95f, 0.94f, 0.90f};
    own.Awning = Colour::Mix(d.Boards, {}, 0.2f);
    own.Fans = Colour{0.18f, 0.42f, 0.92f};
    build(own, 3.6f);
}

/// Steps that rise outwards, tier over tier; on each a row of people.
void StadiumStands::build(const StadiumDescription::Stand& stand, float beyond) {
    float height = 1.6f;
    for (int tier = 0; tier < stand.Tiers; ++tier) {
        const float front = beyond, low = height;
        const bool isLast = tier + 1 == stand.Tiers, isCovered = !isLast || stand.Roof.IsSet;
        for (int row = 0; row < stand.Rows; ++row) {
            const float below = row > 0    ? height - Rise
                                : tier > 0 ? height - 1.2f
                                           : 0,
                        back = static_cast<float>(row) / static_cast<float>(stand.Rows);
            const float light = 1 - (isCovered ? 0.55f : 0.2f) * back;
            forEachPiece(stand, [&](float from, float to, int number) {
                buildRow(stand, {from, to, number}, beyond, height, below, light, row % 2 ? MoreCrowd : Crowd);
            });
            beyond += Depth;
            height += Rise;
        }
        constexpr float Lap = 0.5f; // above the step that he sits on
        Slopes.push_back({false, stand.From, stand.To, front, beyond, low + Lap, height + Lap});
        buildStairs(stand, front, beyond, low, height, isCovered);
        close(stand, front, beyond, low, height, isLast ? 0 : Storey + Rise);
        if (isLast) {
            if (stand.Roof.IsSet) buildRoof(stand, front, beyond, height);
            _reaches.push_back({stand.From, stand.To, beyond, height + (stand.Roof.IsSet ? 5 : 0)});
        }
        beyond -= Depth * 2;
        height += Storey;
    }
}

void StadiumStands::buildRow(const StadiumDescription::Stand& stand, Piece piece, float beyond, float height, float below, float light,
                             MeshBuilder& people) {
    const Vector3 a = _stadium.AtBoundary(piece.From, beyond), z = _stadium.AtBoundary(piece.To, beyond), up{0, height, 0}, foot{0, below, 0};
    const bool isFront = height - below > Rise + 0.01f;
    Solid.Tint = isFront && height > 2 && stand.Roof.IsSet ? Shade(stand.Roof, 1.05f) : Shade(stand.Seats, isFront ? 1.1f : 0.62f * light);
    Solid.Face(a + foot, a + up, z + up, z + foot);
    Solid.Tint = Shade(stand.Seats, 0.85f * light);
    Solid.Face(a + up, _stadium.AtBoundary(piece.From, beyond + Depth) + up, _stadium.AtBoundary(piece.To, beyond + Depth) + up, z + up);
    const Vector3 deep = a.Normalised() * (Depth * 0.45f), stairs = (z - a).Normalised() * (hasStairs(piece.Number) ? StairsWidth : 0);
    const Colour fans = piece.Number / PiecesABlock % 2 && stand.Others.IsSet ? stand.Others : stand.Fans.IsSet ? stand.Fans : stand.Seats;
    seat(stand, fans, a + deep + up + stairs, z - a - stairs, light, people);
}

void StadiumStands::buildStairs(const StadiumDescription::Stand& stand, float front, float back, float low, float high, bool isCovered) {
    Solid.Tint = Shade(Colour::Mix(stand.Seats, {0.80f, 0.78f, 0.74f}, 0.45f), isCovered ? 0.56f : 0.9f);
    forEachPiece(stand, [&](float from, float to, int number) {
        if (!hasStairs(number)) return;
        const Vector3 a = _stadium.AtBoundary(from, front) + Vector3{0, low + 0.05f, 0},
                      z = _stadium.AtBoundary(from, back) + Vector3{0, high + 0.05f, 0},
                      aside = (_stadium.AtBoundary(to) - _stadium.AtBoundary(from)).Normalised() * StairsWidth;
        Solid.Face(a, z, z + aside, a + aside);
    });
}

/// Three on a sheet, fewer where seats are free.
void StadiumStands::seat(const StadiumDescription::Stand& stand, Colour fans, Vector3 from, Vector3 along, float light, MeshBuilder& crowd) {
    Chance chance(_people++);
    const int threes = std::max(1, static_cast<int>(std::lround(along.Length() / 2.4f)));
    const Vector3 place = along / static_cast<float>(threes * 3);
    for (int i = 0; i < threes; ++i) {
        int people = 0;
        for (int seat = 0; seat < 3; ++seat) people += chance(0, 1) < stand.Crowd;
        if (people == 0) continue;
        const int first = static_cast<int>(chance(0, static_cast<float>(People - people) + 0.99f));
        const float left = static_cast<float>(i * 3) + static_cast<float>(3 - people) * chance(0, 1);
        const Colour shirts = chance(0, 1) < 0.75f ? Colour::Mix({}, fans, 0.8f) : Colour{};
        crowd.Tint = Shade(shirts, 0.4f + 0.6f * light).WithAlpha(chance(0, 1));
        crowd.Sheet(from + place * left, place * static_cast<float>(people), {0, chance(1.02f, 1.2f), 0}, {static_cast<float>(first) / People, 0},
                    {static_cast<float>(first + people) / People, 1});
    }
}

/// Walls behind a tier and at its two ends; `above`: how much higher the one behind it goes, up to the next tier.
void StadiumStands::close(const StadiumDescription::Stand& stand, float front, float back, float low, float high, float above) {
    const auto at = [&](float angle, float beyond, float height) { return _stadium.AtBoundary(angle, beyond) + Vector3{0, height, 0}; };
    forEachPiece(stand, [&](float a, float z, int) {
        Solid.Tint = Shade(stand.Seats, 0.5f);
        Solid.Face(at(z, back, 0), at(z, back, high + above), at(a, back, high + above), at(a, back, 0));
        if (above == 0) return;
        Solid.Tint = Shade(stand.Seats, 0.2f);
        Solid.Face(at(a, back, high - Rise), at(a, back, high + above), at(z, back, high + above), at(z, back, high - Rise));
    });
    if (stand.To - stand.From >= 360) return;
    Solid.Tint = Shade(stand.Seats, 0.7f);
    Solid.Face(at(stand.From, back, 0), at(stand.From, back, high), at(stand.From, front, low), at(stand.From, front, 0));
    Solid.Face(at(stand.To, front, 0), at(stand.To, front, low), at(stand.To, back, high), at(stand.To, back, 0));
}

/// Held by posts behind the last row.
void StadiumStands::buildRoof(const StadiumDescription::Stand& stand, float front, float back, float height) {
    const float top = height + 3.4f;
    Slopes.push_back({true, stand.From, stand.To, front + 2, back + 1, top + 1.1f, top});
    forEachPiece(stand, [&](float from, float to, int piece) {
        const Vector3 edge{0, top + 1.1f, 0}, end{0, top, 0}, thick{0, -0.7f, 0};
        const Vector3 a = _stadium.AtBoundary(from, front + 2) + edge, z = _stadium.AtBoundary(to, front + 2) + edge;
        const Vector3 aBack = _stadium.AtBoundary(from, back + 1) + end, zBack = _stadium.AtBoundary(to, back + 1) + end;
        const Colour roof = stand.Awning.IsSet && piece % 2 ? stand.Awning : stand.Roof;
        Solid.Tint = roof;
        Solid.Face(a, aBack, zBack, z);
        Solid.Tint = Shade(roof, 0.75f);
        Solid.Face(z, zBack, aBack, a);
        Solid.Tint = Shade(roof, 1.1f);
        Solid.Face(a + thick, a, z, z + thick);
        if (piece % 3) return;
        Solid.Tint = {0.75f, 0.77f, 0.8f};
        Solid.Place = Placed(_stadium.AtBoundary(from, back) + Vector3{0, height - 0.5f, 0});
        Solid.Tube(0.16f, 0.16f, top - height + 0.6f, 5);
        Solid.Place = {};
        const Colour fans = stand.Fans.IsSet ? stand.Fans : stand.Seats;
        buildFlag(a, piece % 2 ? stand.Others.IsSet ? stand.Others : Colour::Mix(fans, {}, 0.6f) : fans);
    });
}

/// Seen from the field and from behind.
void StadiumStands::buildFlag(Vector3 foot, Colour tint) {
    const Vector3 aside = Cross({0, 1, 0}, foot * Vector3{1, 0, 1}).Normalised(), up{0, 1, 0};
    const auto sheet = [&](float from, float to, float low, float high, float sag) {
        const Vector3 a = foot + aside * from + up * low, z = foot + aside * to + up * (low - sag), tall = up * (high - low);
        Solid.Face(a, a + tall, z + tall, z);
        Solid.Face(z, z + tall, a + tall, a);
    };
    Solid.Tint = {0.86f, 0.87f, 0.9f};
    sheet(-0.07f, 0.07f, -0.2f, 3.8f, 0);
    Solid.Tint = Shade(tint, 1.3f);
    sheet(0.07f, 1.1f, 2.3f, 3.7f, 0.25f);
    Solid.Tint = Shade(Solid.Tint, 0.86f);
    sheet(1.1f, 2.2f, 2.05f, 3.45f, -0.12f);
}

/// Outside whatever stands there, and higher.
void StadiumStands::buildMasts() {
    const auto& d = *_stadium.Description();
    for (int i = 0; i < d.Floodlights; ++i) {
        const float angle = 360.f * (static_cast<float>(i) + 0.5f) / static_cast<float>(d.Floodlights);
        float beyond = 26, height = 32;
        for (const Reach& reach : _reaches) {
            if (angle < reach.From - 3 || angle > reach.To + 3) continue;
            beyond = std::max(beyond, reach.Depth + 5);
            height = std::max(height, reach.Height + 8);
        }
        const Vector3 foot = _stadium.AtBoundary(angle, beyond);
        Solid.Tint = {0.62f, 0.65f, 0.70f};
        Solid.Place = Placed(foot);
        Solid.Tube(0.8f, 0.4f, height, 8);
        const Matrix4 head =
            Matrix4::Placed(foot + Vector3{0, height + 2, 0}, Quaternion::FromAngles({24, std::atan2(-foot.X, -foot.Z) / Radians, 0}), {1, 1, 1});
        Solid.Place = head;
        Solid.Box({9.4f, 6.4f, 0.5f});
        Lamps.Place = Glow.Place = head;
        Lamps.Tint = d.IsNight ? Colour{} : Colour{0.92f, 0.92f, 0.9f};
        Lamps.Sheet({4.5f, -3, 0.3f}, {-9, 0, 0}, {0, 6, 0});
        Glow.Tint = Colour{1, 0.96f, 0.84f}.WithAlpha(d.IsNight ? 0.75f : 0.25f);
        Glow.Sheet({17, -15, 0.8f}, {-34, 0, 0}, {0, 30, 0});
        if (!d.IsNight) continue;
        Glow.Tint.A = 0.45f; // and falls on the field
        Glow.Face({26, -34, 0.9f}, {5, 1, 0.9f}, {-5, 1, 0.9f}, {-26, -34, 0.9f}, {0, 0.5f}, {1, 1});
    }
    Solid.Place = {};
}

// ---- pictures

Ref<Engine::Texture> StadiumStands::PictureOfPeople() {
    constexpr int Wide = 32, High = 44;
    // Pale ones are dyed in the colour of their block.
    static constexpr Colour shirts[] = {{0.96f, 0.96f, 0.94f}, {0.98f, 0.78f, 0.18f}, {0.86f, 0.86f, 0.84f}, {0.96f, 0.96f, 0.94f},
                                        {0.20f, 0.45f, 0.92f}, {0.90f, 0.90f, 0.88f}, {0.93f, 0.36f, 0.22f}, {0.80f, 0.80f, 0.78f}};
    static constexpr Colour skins[] = {{0.78f, 0.56f, 0.42f}, {0.55f, 0.36f, 0.25f}, {0.90f, 0.70f, 0.50f}, {0.42f, 0.27f, 0.19f}};
    static constexpr Colour hairs[] = {{0.13f, 0.10f, 0.09f}, {0.30f, 0.17f, 0.10f}, {0.10f, 0.09f, 0.12f}, {0.45f, 0.42f, 0.40f}};
    static constexpr Colour dark{0.12f, 0.08f, 0.08f}, gold{0.98f, 0.78f, 0.18f}, red{0.90f, 0.26f, 0.20f};
    Canvas canvas{2 * People * Wide, 2 * High}; // clear above them: pictures repeat, and their shirts would float over raised hands
    Chance chance(5);
    for (int i = 0; i < People; ++i) {
        const Colour shirt = shirts[i * 3 % 8], skin = skins[(i + i / 4) % 4], hair = hairs[i * 5 % 4], hat = shirts[(i * 3 + 4) % 8];
        const float tall = chance(-3.5f, 2), broad = chance(0.88f, 1.06f), looks = chance(-1.6f, 1.6f);
        const auto body = [&](float x, float up) { // lit from the left
            canvas.Oval(x, 6 + up, 12.5f * broad, 14.5f + tall, Shade(shirt, 0.8f));
            canvas.Oval(x - 2, 6 + up, 10.5f * broad, 14.5f + tall, shirt);
            canvas.Oval(x, 20 + tall + up, 3, 3.5f, Shade(skin, 0.72f));
        };
        const auto head = [&](float x, float y, bool isCheering) {
            if (i % 3 == 2) { // long hair
                canvas.Oval(x, y - 2.5f, 7.6f, 9, hair);
            } else {
                canvas.Oval(x, y + 1.5f, 7, 7.2f, hair);
            }
            canvas.Oval(x + looks, y - 0.6f, 5.7f, 6.4f, skin);
            canvas.Oval(x + looks * 1.4f, y + 4.2f, 5, 2.4f, hair);
            if (i % 3 == 1) { // a cap and its peak
                canvas.Oval(x, y + 4, 7.2f, 4.4f, hat);
                canvas.Oval(x + looks * 2, y + 1.8f, 6.4f, 1.5f, Shade(hat, 0.72f));
            }
            for (const float side : {-2.2f, 2.2f}) canvas.Oval(x + looks * 1.5f + side, y - 0.2f, 0.95f, 1.2f, dark);
            canvas.Oval(x + looks * 1.5f, y - 3.6f, isCheering ? 2.2f : 1.6f, isCheering ? 1.7f : 0.7f, isCheering ? dark : Shade(skin, 0.6f));
        };
        const float x = (static_cast<float>(i) + 0.5f) * Wide, up = x + People * Wide;
        body(x, 0);
        for (const float side : {-1.f, 1.f}) { // hands in the lap, or clapping
            canvas.Oval(x + side * 10.5f * broad, 7 + tall, 3, 7, Shade(shirt, side < 0 ? 0.92f : 0.7f));
            canvas.Oval(x + side * (i % 2 ? 2.4f : 7), i % 2 ? 9.f : 3.f, 2.8f, 2.8f, skin);
        }
        head(x, 28.5f + tall, false);
        for (const float side : {-1.f, 1.f}) { // white sleeves look like letters from afar
            if (i % 4 == 3 && side > 0) continue;
            canvas.Oval(up + side * 11, 26, 2.6f, 11, skin);
            canvas.Oval(up + side * 11.4f, 37.5f, 3, 3.4f, skin);
        }
        body(up, 1);
        head(up, 30 + tall, true);
        if (i % 4 == 1) { // a scarf over his head
            for (int part = 0; part < 8; ++part) canvas.Oval(up - 10.5f + 3 * static_cast<float>(part), 40, 2, 2.4f, part % 2 ? gold : red);
        }
    }
    return canvas.Take();
}

Ref<Engine::Texture> StadiumStands::PictureOfLamps() {
    constexpr int Cell = 16, Columns = 6, Rows = 4;
    Canvas canvas{Columns * Cell, Rows * Cell};
    canvas.Oval(Columns * Cell / 2.f, Rows * Cell / 2.f, 999, 999, {0.40f, 0.42f, 0.48f});
    for (int i = 0; i < Columns * Rows; ++i) {
        const float x = (static_cast<float>(i % Columns) + 0.5f) * Cell, y = (static_cast<float>(i / Columns) + 0.5f) * Cell;
        canvas.Oval(x, y, 7, 7, {0.95f, 0.88f, 0.70f});
        canvas.Oval(x, y, 5.5f, 5.5f, {1, 1, 0.97f});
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
