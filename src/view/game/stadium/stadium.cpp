#include "view/game/stadium/stadium.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/world/body.h"
#include "engine/world/effects.h"
#include "logic/game/ball/pitch.h"
#include "view/game/game_physical.h"
#include "view/game/stadium/cladding_picture.h"
#include "view/game/stadium/flock.h"
#include "view/game/stadium/outfield_crest.h"
#include "view/game/stadium/stadium_building.h"
#include "view/game/stadium/stadium_references.h"
#include "view/game/stadium/stadium_stands.h"
#include "view/game/stadium/stadium_surroundings.h"
#include "view/game/stadium/turf_picture.h"

namespace View {

using Engine::SceneObject;

static const Engine::Components::Known<Stadium> knownStadium("Stadium");
static const bool loadsStadiums = (Engine::Assets::AddDataLoader<StadiumDescription>(), true);

static constexpr Colour White{0.98f, 0.98f, 0.96f};
static constexpr float BoardsHeight = 1.3f;
static constexpr float TwoRuns = 0.40f, ThreeRuns = 0.68f; // radii of the areas for two and three runs, relative to the boundary's radius

Vector3 Stadium::AtBoundary(float degrees, float beyond) const {
    const float radius = _description->Boundary + beyond;
    return {std::sin(degrees * DegreesToRadians) * radius, 0, std::cos(degrees * DegreesToRadians) * radius};
}

/// Removes triangles that are never visible to a camera above the field.
static Ref<Engine::Mesh> withoutBacks(Ref<Engine::Mesh> mesh) {
    // In metres. The camera is at most `Reach` from the middle and `Highest` above the ground; `Sways`: tolerance for moving vertices.
    constexpr float Reach = 55, Highest = 32, Sways = 2;
    std::vector<std::uint32_t> visible;
    for (std::size_t i = 0; i < mesh->Indices.size(); i += 3) {
        const std::uint32_t* corners = &mesh->Indices[i];
        const auto at = [&](int corner) { return mesh->Vertices[corners[corner]].Position; };
        const Vector3 out = Cross(at(1) - at(0), at(2) - at(0)).Normalised();
        if (Dot(out, at(0)) > std::hypot(out.X, out.Z) * Reach + std::max(out.Y, 0.f) * Highest + Sways) continue;
        visible.insert(visible.end(), corners, corners + 3);
    }
    mesh->Indices = std::move(visible);
    return mesh;
}

Colour Stadium::LightOfStumps() const {
    const Vector3 turn = _description->SunTurn;
    return Shade({}, std::max(1.f, 0.74f / std::cos(turn.X * DegreesToRadians)));
}

Engine::Handle<Engine::MeshRenderer> Stadium::add(const std::string& name, MeshBuilder& builder, const std::string& look) {
    const auto object = Engine::Scenes::Create(name, Object());
    const auto renderer = object.Add<Engine::MeshRenderer>();
    const bool hasBacks = look != "Soft" && look != "Additive"; // transparent surfaces are visible from both sides
    renderer->Shape = hasBacks && !isMap() ? withoutBacks(builder.Take()) : builder.Take();
    renderer->Shading()->Look = look;
    return renderer;
}

Engine::Handle<Engine::MeshRenderer> Stadium::addMore(const std::string& name, MeshBuilder& builder, const std::string& look) {
    const auto renderer = add(name, builder, look);
    renderer->Object().SetParent(Object().Child("HighQuality"), false);
    return renderer;
}

void Stadium::OnCreate() {
    _object.SetPosition({0, 0, Middle});
    Engine::Scenes::Create("HighQuality", Object());
    light();
    ground();
    if (_description->Water.IsSet) water();
    rope();
    stumps();
    around(stands());
    boards();
    volumes();
    walls();
    match();
}

void Stadium::light() {
    const auto sun = Engine::Scenes::Create("Sun", Object()).Add<Engine::Sun>();
    sun->Object().SetAngles(_description->SunTurn);
    sun->Set(_description->Sun, _description->Sky, _description->IsNight ? 0.25f : 0.4f);
    sun->SetGround(Shade(_description->Sky, 0.85f));
    const Vector2 low = _description->LowSun;
    const Vector3 toLow = low.Y > 0 ? Quaternion::FromAngles({-low.Y, low.X, 0}) * Vector3{0, 0, 1} : Vector3{};
    sun->SetAir({_description->Above, _description->Horizon, _description->Clouds, _description->Haze, toLow, _description->IsNight});
}

/// Builds the ground as a single mesh.
void Stadium::ground() {
    MeshBuilder b;
    turf(b); // first, because it repaints the whole mesh
    creases(b);
    countryside(b);
    lawn(b);
    const auto& look = add("Ground", b, "Ground")->Shading();
    look->Picture = PictureOfTurf();
    look->Set("_Pitch", Engine::Vector4{Logic::Pitch::HalfWidth, HalfPitch, 0, 0});
    look->Map = MapOfGround(_description->Stripes, _description->Boundary);
    look->Set("_Rough", _description->IsNight ? 0.2f : 0.3f);
    look->Set("_Middle", Engine::Vector4{0, Middle, _description->Boundary, 0});
    look->Set("_Far", _description->IsNight ? Colour{0.8f, 0.93f, 0.97f, 1} : Colour{0.97f, 0.98f, 0.95f, 0});
    look->Set("_Grass", _description->Grass);
    look->Set("_Mown", _description->Mown);
}

/// Builds the boundary: a ring of foam cushions, some of them coloured.
void Stadium::rope() {
    MeshBuilder b;
    constexpr int Cushions = 180;
    for (int i = 0; i < Cushions; ++i) {
        const float turn = 360.f / Cushions, from = static_cast<float>(i) * turn, to = from + turn * 0.97f;
        const auto at = [&](float degrees, float beyond, float height) { return AtBoundary(degrees, beyond) + Vector3{0, height, 0}; };
        b.Tint = i % 6 < 2 ? Shade(Colour::Mix(_description->Boards, White, 0.12f), 1.6f) : White;
        b.Face(at(from, -0.5f, 0), at(from, 0, 0.34f), at(to, 0, 0.34f), at(to, -0.5f, 0));
        b.Face(at(to, 0.4f, 0), at(to, 0, 0.34f), at(from, 0, 0.34f), at(from, 0.4f, 0));
    }
    add("Rope", b, "Rope");
}

/// Mixes distant land with the colour of the sky, unless the air is very clear. `far` is 0..1.
Colour Stadium::throughAir(Colour own, float far) const {
    return Colour::Mix(own, Colour::Mix(_description->Horizon, _description->Above, 0.4f), _description->Haze < 2000 ? 0.4f * far : 0);
}

static Vector3 towardsSun(const StadiumDescription& place) { return Quaternion::FromAngles(place.SunTurn) * Vector3{0, 0, -1}; }

/// Adjusts the normals of cloth, which is nearly as bright on its shaded side.
void Stadium::shineThrough(MeshBuilder& b) const {
    const Vector3 toSun = towardsSun(*_description);
    b.TurnNormals([&](const Engine::MeshVertex& corner) { return corner.Tint.A == Woven ? corner.Normal * 0.8f + toSun : corner.Normal; });
}

/// Colour of the worn grass around the pitch.
static Colour wornColour(const StadiumDescription& place) { return *place.Pitch * Colour{0.95f, 0.98f, 1, 0}; }

static constexpr float LawnBeyondBoundary = 7; // metres

/// Builds the land around the lawn.
void Stadium::countryside(MeshBuilder& b) const {
    const auto& d = *_description;
    const float outer = d.Boundary + LawnBeyondBoundary;
    b.Place = Placed({0, -0.06f, 0});
    Chance chance(3);
    constexpr int Parts = 40, Rings = 6; // `Parts`: pieces of each ring
    Vector3 corners[Rings + 1][Parts + 1];
    for (int ring = 0; ring <= Rings; ++ring) {
        for (int part = 0; part < Parts; ++part) {
            const float angle = static_cast<float>(part) * 360 / Parts * DegreesToRadians, far = static_cast<float>(ring) / Rings;
            const float out = outer - 2 + (420 - outer) * far * far * (ring == Rings ? 1 : chance(0.8f, 1.2f));
            corners[ring][part] = {std::sin(angle) * out, 0, std::cos(angle) * out};
        }
        corners[ring][Parts] = corners[ring][0];
    }
    for (int ring = 0; ring < Rings; ++ring)
        for (int part = 0; part < Parts; ++part)
            b.Face(corners[ring][part], corners[ring + 1][part], corners[ring + 1][part + 1], corners[ring][part + 1]);
    b.Repaint([&](const Engine::MeshVertex& corner) { // smooth transitions between the colours of the land
        if (corner.Position.Y > -0.05f) return corner.Tint; // belongs to the pitch
        const float own = std::sin(corner.Position.X + 0.7f * corner.Position.Z), out = corner.Position.Length() - outer;
        float green = 1;
        Colour land = d.Land;
        if (d.Inland.IsSet) { // sand along the water
            const Vector2 side = d.WaterSide;
            const float off = FromMiddleOf(side.X, side.Y, std::atan2(corner.Position.X, corner.Position.Z) / DegreesToRadians);
            green = 1 - std::clamp(((side.Y - side.X) / 2 - std::abs(off)) / 15, 0.f, 1.f);
            land = Colour::Mix(land, d.Inland, green * std::clamp((out - 2) / 14, 0.f, 1.f));
        }
        const Colour grown = Shade(Colour::Mix(land, d.Mown, out > 4 ? 0.3f * green * std::max(0.f, own) : 0), 1 + 0.05f * own);
        return throughAir(grown, std::clamp((out - 80) / 150, 0.f, 1.f));
    });
    b.Place = {};
}

/// Paints the white marks of the field's "inner circle": two half circles around the middle stumps, joined by straight lines.
static void paintInnerCircle(MeshBuilder& b) {
    constexpr float Middle = Stadium::Middle;
    b.Tint = {0.95f, 0.96f, 0.95f};
    constexpr float Inner = 27.43f, Length = Logic::Pitch::StumpsZ - Logic::Pitch::BowlersStumpsZ;
    const auto mark = [&](float x, float z, float angle) {
        b.Place = Placed({x, 0.012f, z}, angle);
        b.Sheet({-0.35f, 0, -0.1f}, {0.7f, 0, 0}, {0, 0, 0.2f});
    };
    for (const auto& [stumps, end] : {std::pair(Logic::Pitch::BowlersStumpsZ, -1.f), std::pair(Logic::Pitch::StumpsZ, 1.f)}) {
        for (int i = 0; i < 30; ++i) {
            const float angle = static_cast<float>(i) * 6 - 87, turn = angle * DegreesToRadians;
            mark(std::sin(turn) * Inner, stumps - Middle + end * std::cos(turn) * Inner, end * angle);
        }
        // one of the straight lines; `end` is also its side
        for (int i = 0; i < 7; ++i) mark(end * Inner, Logic::Pitch::BowlersStumpsZ - Middle + (static_cast<float>(i) + 0.5f) * Length / 7, 90);
    }
    b.Place = {};
}

/// Paints emblems of stumps on the grass in a circle, upright when seen from the middle.
static void paintEmblems(MeshBuilder& b, const StadiumDescription& d) {
    const float far = d.Boundary * 0.84f, size = d.Boundary * 0.032f;
    for (const float angle : {22.f, 72.f, 118.f, 163.f, 197.f, 242.f, 288.f, 338.f}) {
        b.Place = Placed({std::sin(angle * DegreesToRadians) * far, 0.012f, std::cos(angle * DegreesToRadians) * far}, angle, {size, 1, size});
        b.Tint = Shade(d.Boards, 1.2f).WithAlpha(0.19f);
        b.Disc(0.88f, 16);
        b.Tint = White.WithAlpha(0.26f);
        b.Turned({{1, 0}, {0.88f, 0}}, 16);
        b.Place = b.Place * Placed({0, 0.004f, 0});
        for (const float stump : {-0.3f, 0.f, 0.3f}) b.Sheet({stump - 0.08f, 0, -0.55f}, {0.16f, 0, 0}, {0, 0, 0.95f});
        for (const float bail : {-0.36f, 0.03f}) b.Sheet({bail, 0, 0.46f}, {0.33f, 0, 0}, {0, 0, 0.12f});
    }
    b.Place = {};
}

/// Builds the lawn with its marks. The look "Ground" draws vertices with alpha 0 as lawn; their colour is visible where the grass is worn.
void Stadium::lawn(MeshBuilder& b) const {
    const auto& d = *_description;
    b.Tint = wornColour(d);
    std::vector<Vector2> rings; // rings of vertices, denser where the light changes: at the boundary and around the pitch
    for (const float beyond : {LawnBeyondBoundary, BoardsDistance, 0.8f, 0.f, -0.8f}) rings.push_back({d.Boundary + beyond, 0});
    for (const float out : {53.f, 44.f, 35.f, 27.f, 20.f, 15.f, 11.f, 8.f, 5.f, 2.5f, 0.f}) rings.push_back({out, 0});
    b.Turned(rings, 36);
    paintInnerCircle(b);
    b.Place = Placed({0, 0.012f, 0});
    b.Tint = White.WithAlpha(0.19f);
    for (const float radius : {TwoRuns * d.Boundary, ThreeRuns * d.Boundary}) b.Turned({{radius, 0}, {radius - 0.22f, 0}}, 60);
    paintEmblems(b, d);
    if (_isPlayedAt) MowCrests(b);
}

/// Builds the pitch: bright along its middle and where balls land, worn where cricketers stand, with footprints behind the creases.
void Stadium::turf(MeshBuilder& b) const {
    constexpr int Across = 10, Along = 34;
    constexpr float Wide = 2 * Logic::Pitch::HalfWidth / Across, Long = 2 * HalfPitch / Along;
    for (int i = 0; i < Across * Along; ++i)
        b.Sheet({static_cast<float>(i % Across) * Wide - Logic::Pitch::HalfWidth, 0.010f, static_cast<float>(i / Across) * Long - HalfPitch},
                {Wide, 0, 0}, {0, 0, Long});
    constexpr float BootMark = 0.014f; // height of the footprints' centres, by which they are recognised below
    Chance chance(5);
    for (int i = 0; i < 72; ++i) {
        const float end = chance(1.3f, 2.9f), x = chance(-1.1f, 1.1f), size = chance(0.7f, 1.2f);
        b.Place = Placed({x, 0.012f, (HalfPitch - end) * (i % 2 ? 1.f : -1.f)}, chance(-50, 50), {0.06f * size, 1, 0.16f * size});
        b.Turned({{1, 0}, {0, BootMark - 0.012f}}, 6);
    }
    b.Place = {};
    b.Repaint([&](const Engine::MeshVertex& corner) {
        const float x = std::abs(corner.Position.X), end = HalfPitch - std::abs(corner.Position.Z);
        if (std::min(Logic::Pitch::HalfWidth - x, end) < 0.01f) return wornColour(*_description); // the edges blend into the worn grass
        const auto spot = [](float across, float along, float wide, float length) {
            return std::exp(-across * across / (wide * wide) - along * along / (length * length));
        };
        const float trodden = spot(x - 0.5f, end - 3.1f, 0.3f, 0.8f) + 0.7f * spot(x, end - 2.1f, 0.5f, 0.5f);
        const float light = 0.96f + 0.09f * spot(x, 0, 0.8f, 1) - 0.14f * trodden + 0.06f * spot(x, end - 7, 0.9f, 3);
        return Shade(_description->Pitch, light - (corner.Position.Y > BootMark - 0.001f ? 0.13f : 0)) *
               Colour{0.97f, 1, 1.05f, 0}; // slightly blue, because the warm light would make the pitch look orange
    });
}

void Stadium::creases(MeshBuilder& b) const {
    b.Tint = White;
    for (const auto& [stumps, crease] :
         {std::pair(Logic::Pitch::BowlersStumpsZ, Logic::Pitch::CreaseToStumps), std::pair(Logic::Pitch::StumpsZ, -Logic::Pitch::CreaseToStumps)}) {
        b.Place = Placed({0, 0.022f, stumps + crease - Middle});
        b.Sheet({-1.83f, 0, -0.035f}, {3.66f, 0, 0}, {0, 0, 0.07f});
        b.Place = Placed({0, 0.022f, stumps - Middle});
        b.Sheet({-1.32f, 0, -0.035f}, {2.64f, 0, 0}, {0, 0, 0.07f});
        for (const float side : {-1.32f, 1.32f}) {
            b.Place = Placed({side, 0.022f, stumps - Middle});
            b.Sheet({-0.035f, 0, -1.22f}, {0.07f, 0, 0}, {0, 0, 2.44f});
        }
    }
    b.Place = {};
}

/// Builds the stumps at the bowler's end. `match()` adds the batter's stumps as separate objects, because they can fall.
void Stadium::stumps() {
    MeshBuilder b;
    b.Tint = {0.96f, 0.80f, 0.30f};
    for (int stump = -1; stump <= 1; ++stump) {
        b.Place = Placed(
            {static_cast<float>(stump) * (Logic::Pitch::StumpsHalfWidth - Logic::Pitch::StumpRadius), 0, Logic::Pitch::BowlersStumpsZ - Middle});
        b.Tube(Logic::Pitch::StumpRadius, Logic::Pitch::StumpRadius, Logic::Pitch::StumpsHeight, 8);
    }
    b.Tint = {0.90f, 0.25f, 0.20f};
    for (const float side : {-0.05f, 0.05f}) {
        b.Place = Placed({side, Logic::Pitch::StumpsHeight + 0.01f, Logic::Pitch::BowlersStumpsZ - Middle});
        b.Box({0.10f, 0.022f, 0.022f});
    }
    const auto stumps = add("Stumps", b, "Lit");
    stumps->CastsShadow = true;
    stumps->Shading()->Set("_Tint", LightOfStumps());
}

void Stadium::SeeFrom(Vector3 eye) {
    if (_beams.Exists()) _beams->Object().SetActive(StadiumSceneReferences::IsBehindBatter(eye));
}

MeshBuilder Stadium::stands() {
    StadiumStands built(*this);
    const auto& crowd = add("Crowd", built.Crowd, "Crowd")->Shading();
    addMore("MoreCrowd", built.MoreCrowd, "Crowd")->SetShading(crowd); // both meshes share this material, so that all spectators cheer together
    crowd->Picture = StadiumStands::PictureOfPeople();
    crowd->Set("_Amplitude", 0.06f);
    if (_description->IsNight) crowd->Set("_Tint", Colour{0.88f, 0.9f, 1}); // lit by the floodlights
    for (const Slope& slope : built.Slopes) land(slope);
    const auto prints = StadiumStands::PictureOfPrints(*_description);
    if (!built.Lamps.IsEmpty()) add("Lamps", built.Lamps, "Unlit")->Shading()->Picture = prints;
    shineThrough(built.Cloths);
    built.Cloths.Repaint([](const Engine::MeshVertex&) { return Colour{}; }); // removes the mark `Woven`; the picture contains the colours
    if (!built.Cloths.IsEmpty()) add("Cloths", built.Cloths, "Lit")->Shading()->Picture = prints;
    if (!built.Glow.IsEmpty()) addMore("Glow", built.Glow, "Additive")->Shading()->Picture = StadiumStands::PictureOfGlow();
    if (_isPlayedAt) {
        _beams = addMore("Beams", built.Beams, "Additive");
        _beams->Shading()->Picture = StadiumStands::PictureOfGlow();
        _beams->Object().SetLayer(MatchLayers::Player);
    }
    return std::move(built.Solid);
}

/// The texture of the LED boards. Each row contains a text: the game's name beside three wickets, or a result repeated four times. `tileID` in
/// StadiumMatch.txt chooses the row. The red channel contains the letters, the green channel lighter areas.
static Ref<Engine::Texture> pictureOfBoards() {
    constexpr int Word = 248, High = 40, Air = 5; // in pixels; `Air` is the margin above and below the letters
    const auto name = Engine::PictureOfTexts({"WENDROCK  TARVEL"}, 2 * Word, High + 2 * Air),
               news = Engine::PictureOfTexts({"FOUR!", "SIX!", "OUT!", "YOU WIN!"}, Word, High + 2 * Air);
    const auto letterAt = [](const Engine::Texture& texts, int row, int x, int y) {
        return texts.Pixels()[std::size_t(4) * ((row * (High + 2 * Air) + Air + y) * texts.Width + x % texts.Width) + 3];
    };
    const auto wicketAt = [](int x, int y) -> std::uint8_t {
        const int aside = std::abs(x % (2 * Word / 3) - Word / 3);
        const bool isStump = (aside < 3 || std::abs(aside - 8) < 3) && y > 12 && y < 32, isBail = aside < 12 && y > 7 && y < 12;
        return isStump || isBail ? 255 : 0;
    };
    Engine::Bytes pixels;
    for (int row = 0; row < 5; ++row)
        for (int y = 0; y < High; ++y)
            for (int x = 0; x < 4 * Word; ++x) {
                const bool isSign = row == 0 && x >= 2 * Word;
                const auto letter = isSign ? wicketAt(x - 2 * Word, y) : row == 0 ? letterAt(*name, 0, x, y) : letterAt(*news, row - 1, x, y);
                pixels.insert(pixels.end(), {letter, std::uint8_t(isSign ? 255 : 0), 0, 255});
            }
    return std::make_shared<Engine::Texture>(4 * Word, 5 * High, std::move(pixels));
}

void Stadium::boards() {
    MeshBuilder b;
    constexpr float Screen = 8; // degrees to both sides of the sight screen's middle in which the boards have no text
    constexpr int Words = 52, Pieces = 2;
    const auto board = [&](float from, float to, float uFrom, float uTo) {
        const Vector3 a = AtBoundary(from, BoardsDistance), z = AtBoundary(to, BoardsDistance);
        b.Sheet(a, z - a, {0, BoardsHeight, 0}, {uFrom, 0}, {uTo, 1});
    };
    for (int word = 0; word < Words; ++word) {
        b.Tint.R = std::fmod(0.37f * static_cast<float>(word), 1.f); // order in which the words appear on the boards: low values first
        for (int piece = word * Pieces; piece < (word + 1) * Pieces; ++piece) {
            constexpr float Turn = (360 - 2 * Screen) / (Words * Pieces);
            const float from = 180 + Screen + static_cast<float>(piece) * Turn, u = static_cast<float>(piece) / (4 * Pieces);
            board(from, from + Turn, u, u + 1.f / (4 * Pieces));
        }
    }
    for (float from = 180 - Screen; from < 180 + Screen; from += 4) board(from, from + 4, 0.01f, 0.01f);
    const auto& look = add("Boards", b, "Board")->Shading();
    look->Set("_Colour", _description->Boards);
    look->Set("_TextColour", Colour{1, 0.85f, 0.3f});
    look->Picture = pictureOfBoards();
}

/// Builds the sea and its beach. In a stadium, the sea rises towards the horizon, because a flat sea would be only a line when seen from behind the
/// batter.
void Stadium::water() {
    MeshBuilder b;
    b.Tint = _description->Water;
    const Vector2 side = _description->WaterSide;
    const float Step = isMap() ? 0.25f : 1, Rise = isMap() ? 0 : 16, Bend = _description->WaterBend;
    constexpr float Shore = 34, Far = 350; // metres from the boundary to the shore and to the horizon
    constexpr float Flat = 0.4f; // the nearest 40 % of the sea are flat, because boats are there
    // Returns a point of the sea and its distance from the shore. `out`: 0 at the shore, 1 at the horizon. `share`: how far the shore has moved
    // towards the horizon, which it nearly reaches at the ends of the sea.
    const auto corner = [&](float angle, float out) {
        const float share = std::pow(std::clamp(std::max(side.X - angle, angle - side.Y) / Bend, 0.f, 0.99f), isMap() ? 1.5f : 2),
                    way = (Far - Shore) * (1 - share);
        // With deeper or shorter bays, the mesh would overlap itself.
        const float bay = isMap() ? (1 - out) * 0.95f * std::sin(0.033f * way + 0.6f) : 0;
        return std::pair(AtBoundary(angle + bay, Far - way * (1 - out)) +
                             Vector3{0, 0.1f + (out > Flat ? Rise * std::min(1.f, 2.5f * (1 - share)) : 0), 0},
                         way * out);
    };
    for (float angle = side.X - Bend; angle < side.Y + Bend; angle += Step)
        for (const auto& [from, to] : {std::pair(0.f, Flat), std::pair(Flat, 1.f)}) {
            const auto [a, low] = corner(angle, from);
            const auto [z, high] = corner(angle, to);
            b.Face(a, z, corner(angle + Step, to).first, corner(angle + Step, from).first, {angle * DegreesToRadians, high},
                   {(angle + Step) * DegreesToRadians, low});
        }
    add("Water", b, "Water");
    if (!_description->Beach.IsSet) return;
    b.Tint = _description->Beach;
    b.Place = Placed({0, 0.1f, 0});
    const auto inland = [&](float angle) {
        const Vector3 before = corner(angle - Step, 0).first, along = corner(angle + Step, 0).first - before;
        return corner(angle, 0).first + Cross({0, 1, 0}, along).Normalised() * (7 + 2.5f * std::sin(angle * (isMap() ? 1.7f : 0.5f)));
    };
    for (float angle = side.X - Bend; angle < side.Y + Bend - Step; angle += Step)
        b.Face(inland(angle), corner(angle, 0).first, corner(angle + Step, 0).first, inland(angle + Step));
    add("Beach", b, "Lit");
}

/// The sight screen's size and place in metres. `ScreenBottom`: height of its lower edge; `ScreenRim`: radius of the tubes around it;
/// `ScreenDistance`: distance from the boundary.
static constexpr float ScreenWidth = 12, ScreenHeight = 3.7f, ScreenBottom = 0.75f, ScreenRim = 0.26f, ScreenDistance = 2.3f;

/// Builds the sight screen's back, the tubes around it and its wheels.
static void buildScreenFrame(MeshBuilder& b, const Matrix4& foot, Colour frame) {
    constexpr float Top = ScreenBottom + ScreenHeight;
    const auto tube = [&](Vector3 from, Vector3 turn, float radius, float length, Colour tint) {
        b.Tint = tint;
        b.Place = foot * Matrix4::Placed(from, Quaternion::FromAngles(turn), {1, 1, 1});
        b.Tube(radius, radius, length, 10);
    };
    b.Tint = Shade(frame, 0.7f);
    b.Place = foot * Placed({0, ScreenBottom + ScreenHeight / 2, -0.2f});
    b.Box({ScreenWidth, ScreenHeight, 0.2f});
    for (const float height : {ScreenBottom, Top}) tube({ScreenWidth / 2, height, 0}, {0, 0, 90}, ScreenRim, ScreenWidth, frame);
    for (const float side : {-ScreenWidth / 2, ScreenWidth / 2}) {
        tube({side, ScreenBottom, 0}, {}, ScreenRim, ScreenHeight, frame);
        for (const float height : {ScreenBottom, Top}) {
            b.Place = foot * Placed({side, height, 0});
            b.Ball(ScreenRim, 10);
        }
    }
    for (const float across : {-5.f, -1.7f, 1.7f, 5.f}) {
        tube({across + 0.14f, 0.32f, 0.15f}, {0, 0, 90}, 0.32f, 0.28f, {0.13f, 0.13f, 0.17f});
        tube({across + 0.17f, 0.32f, 0.15f}, {0, 0, 90}, 0.14f, 0.34f, {0.9f, 0.88f, 0.82f});
    }
}

/// Builds the sight screen behind the bowler, against which the ball is clearly visible: slats in a rounded frame on wheels. Its middle is plain.
void Stadium::screen(StadiumSurroundings& built) const {
    constexpr float Wide = ScreenWidth, High = ScreenHeight, Inset = ScreenRim; // `Inset`: distance of the drawn lines from the edges
    constexpr float Side = 4.1f; // position of the posts between the plain middle and the wicket on each side
    constexpr int Slats = 8;
    const bool isNight = _description->IsNight;
    const Matrix4 foot = Placed(AtBoundary(180, ScreenDistance));
    const Colour slat = isNight ? Colour{0.12f, 0.18f, 0.40f} : Colour{0.97f, 0.94f, 0.85f},
                 frame = Shade(Colour::Mix(_description->Boards, _description->Fans, 0.5f), 1.15f),
                 rim = Colour::Mix(frame, White, isNight ? 0.45f : 0.3f);
    built.Shining.Place = foot;
    const auto sheet = [&](float left, float right, float low, float high, float before, Colour tint) {
        built.Shining.Tint = tint;
        built.Shining.Sheet({right, ScreenBottom + low, before}, {left - right, 0, 0}, {0, high - low, 0});
    };
    for (int i = 0; i < Slats; ++i) { // inclined slats with a bright edge and a shadow below
        constexpr float Tall = High / Slats;
        const float from = Tall * static_cast<float>(i),
                    own = isNight ? 1.25f - 0.05f * static_cast<float>(i) : 0.97f + 0.004f * static_cast<float>(i);
        for (const auto& [low, high, light] : {std::tuple(0.f, 0.14f, 0.86f), {0.14f, 0.45f, 0.95f}, {0.45f, 0.85f, 0.99f}, {0.85f, 1.f, 1.03f}})
            sheet(-Wide / 2, Wide / 2, from + Tall * low, from + Tall * high, 0, Shade(slat, own * light));
    }
    const Colour faint = isNight ? Colour::Mix(slat, rim, 0.4f) : Shade(slat, 0.86f);
    for (const float side : {-1.f, 1.f}) {
        sheet(side * Side - 0.07f, side * Side + 0.07f, 0, High, 0.02f, Shade(slat, isNight ? 1.9f : 0.82f));
        sheet(side * (Wide / 2 - Inset) - 0.07f, side * (Wide / 2 - Inset) + 0.07f, Inset, High - Inset, 0.04f, rim);
        const float middle = side * (Side + Wide / 2 - Inset) / 2;
        for (const float stump : {-0.34f, 0.f, 0.34f}) sheet(middle + stump - 0.08f, middle + stump + 0.08f, 1, 2.4f, 0.02f, faint);
        for (const float bail : {-0.23f, 0.23f}) sheet(middle + bail - 0.2f, middle + bail + 0.2f, 2.49f, 2.65f, 0.02f, faint);
    }
    for (const float height : {Inset, High - Inset}) sheet(Inset - Wide / 2, Wide / 2 - Inset, height - 0.07f, height + 0.07f, 0.04f, rim);
    buildScreenFrame(built.Lit, foot, frame);
    built.Shadows.Place = foot * Placed({0, 0.03f, 0.3f}, 0, {Wide * 0.56f, 1, 1.5f});
    built.Shadows.Disc(1, 16);
}

/// Texture coordinates for the type of surface, which is the alpha of the vertex's colour.
static Vector2 claddingAt(const Engine::MeshVertex& corner) {
    const float up = corner.Normal.Y;
    if (corner.Tint.A == Tiles)
        // steep roofs have tiles; walls and flat roofs have stones
        return up > 0.1f && up < 0.95f ? Cladding::OfTiles(corner.Uv) : Cladding::OfStones(corner.Uv);
    if (corner.Tint.A != Leaves) return Cladding::OfPlain();
    const bool isHedge = std::abs(up) < 0.01f; // on the side of a hedge, fewer leaves fit than around a tree
    return Cladding::OfLeaves(corner.Uv.X * (isHedge ? 0.25f : 1), corner.Position.Y);
}

/// Gives a lit mesh of the surroundings its texture. Makes it darker on lower sides and near the ground; leaves are bright at the top.
void Stadium::shadeSurroundings(MeshBuilder& lit) const {
    const Vector3 toSun = towardsSun(*_description);
    shineThrough(lit);
    lit.Lay(claddingAt);
    lit.Repaint([&](const Engine::MeshVertex& corner) -> Colour {
        const float up = corner.Normal.Y, foot = 1 - 0.22f * std::exp(-std::max(0.f, corner.Position.Y) / 1.5f);
        const Colour tint = corner.Tint.WithAlpha(1);
        if (corner.Tint.A == Woven) return tint;
        if (corner.Tint.A == Leaves) return Shade(Colour::Mix(tint, {1, 0.95f, 0.45f}, 0.16f * std::max(0.f, up)), (0.92f + 0.26f * up) * foot);
        // Haze hides the shading of distant hills, so additional bluish shading is added.
        const float far = std::clamp((corner.Position.Length() - 200) / 100, 0.f, 1.f),
                    sunny = far * std::max(Dot(corner.Normal, toSun) - 0.75f, -0.55f);
        const float valley = far * std::exp(-std::max(0.f, corner.Position.Y) / 12), top = far * std::min(1.f, corner.Position.Y / 70);
        const Colour own = Shade(throughAir(tint, valley), (0.94f + 0.06f * up) * foot * (1 + 0.12f * top));
        return {own.R * (1 + 0.8f * sunny), own.G * (1 + 0.5f * sunny), own.B * (1 + 0.1f * sunny)};
    });
}

/// Colour of gold and other polished surfaces: bright at the top, dark amber at the bottom. Other colours stay as they are.
static Colour gleaming(const Engine::MeshVertex& corner) {
    if (corner.Tint.A != Polished) return corner.Tint;
    const Vector3 up{0, 1, 0}, back = (corner.Position * Vector3{-1, 0, -1}).Normalised(), // towards the field
        toLight = Cross(up, back) * 0.55f + up * 0.62f + back * 0.56f;
    const float towards = Dot(corner.Normal, toLight), light = 0.72f + towards * (towards > 0 ? 0.74f : 0.3f) - 0.3f * corner.Uv.Y,
                gleam = std::pow(std::max(0.f, Dot(corner.Normal, (toLight + back).Normalised())), 12.f);
    const Colour own{corner.Tint.R * std::sqrt(light), corner.Tint.G * light, corner.Tint.B * std::pow(light, 1.5f)};
    return Colour::Mix(own, {1, 0.98f, 0.86f}, 0.5f * gleam);
}

void Stadium::around(MeshBuilder stands) {
    StadiumSurroundings built(*this, std::move(stands));
    screen(built);
    built.Shadows.Repaint([](const Engine::MeshVertex& corner) { // this mesh contains shadows, and also the light around lamps
        const float near = 1 - corner.Uv.Y;
        return corner.Tint.A == Polished ? corner.Tint.WithAlpha(0.7f * near) : Colour{0.10f, 0.10f, 0.20f, 0.5f * near};
    });
    shadeSurroundings(built.Lit);
    shadeSurroundings(built.More);
    built.Shining.Repaint(gleaming);
    const auto& clad = add("Around", built.Lit, "Lit")->Shading();
    clad->Picture = Cladding::Picture();
    clad->Set("_Tint", Shade({}, 1 / Cladding::Even));
    addMore("MoreAround", built.More, "Lit")->SetShading(clad);
    add("Lights", built.Shining, "Unlit");
    if (!built.MoreShining.IsEmpty()) addMore("MoreLights", built.MoreShining, "Unlit");
    addMore("Shadows", built.Shadows, "Soft")->Shading()->Set("_Farther", 1000.f); // drawn before all other transparent objects
    if (!built.Afloat.IsEmpty()) addMore("Afloat", built.Afloat, "Afloat");
    const auto flock = Engine::Scenes::Create("Flock", Object().Child("HighQuality"));
    // created even if no match is played here, because the match's template refers to this object; a hidden flock does nothing
    flock.SetActive(_isPlayedAt);
    flock.Add<Flock>();
}

/// Creates the volumes for counting runs. A hit ball leaves the two inner volumes, where a wave and the runs appear if it is close to the ground, and
/// enters the outer volume at the boundary.
void Stadium::volumes() {
    constexpr float Height = 60; // higher than any ball flies
    const auto volume = [this](const std::string& tag, const char* shape, float share, const std::string& more = "") {
        const std::string radius = Engine::ToText(_description->Boundary * share),
                          text = tag + "\n  tag " + tag + "\n  Collider\n    Shape = " + shape + "\n    IsVolume = yes\n    Size = " + radius + " " +
                                 Engine::ToText(Height) + " " + radius + "\n" + more;
        Engine::Scenes::Create(Engine::Template::Read(text, "stadium"), Object());
    };
    const auto area = [&](const std::string& tag, float share, const std::string& sign) {
        std::string more = "  StadiumRippleTriggerEffects\n    rippleMeshRenderer_Player = Player\n    rippleMeshRenderer_Opponent = Opponent\n";
        for (const auto& [name, layer] : {std::pair("Player", MatchLayers::Player), std::pair("Opponent", MatchLayers::Opponent)})
            more += std::string("  + ") + name + "\n    like Game/Stadium/RunsSign\n    hidden\n    layer " + std::to_string(layer) +
                    "\n    GroundSign\n      Sign = Miscellaneous/" + sign + "\n";
        volume(tag, "Cylinder", share, more);
    };
    area("Two Detection", TwoRuns, "Two");
    area("Three Detection", ThreeRuns, "Three");
    volume("Boundary Collider", "Beyond", 1); // entered by balls that leave the field
    Engine::Scenes::Create(
        Engine::Template::Read("Ground Collider\n  tag Ground Collider\n  Collider\n    Shape = Ground\n    Bounce = 0.55\n", "stadium"), Object());
}

constexpr float DegreesAWall = 10;

void Stadium::wall(const std::string& name, float degrees, float beyond, float height, float rise, Vector3 halfSize) {
    const Vector3 place = AtBoundary(degrees, beyond) + Vector3{0, height, 0};
    const auto text = [](Vector3 v) { return Engine::ToText(v.X, 3) + " " + Engine::ToText(v.Y, 3) + " " + Engine::ToText(v.Z, 3); };
    Engine::Scenes::Create(Engine::Template::Read(name + "\n" + (rise == 0 ? "" : "  tag Ground Collider\n") + "  position " + text(place) +
                                                      "\n  angles " + text({-rise, degrees, 0}) + "\n  Collider\n    Size = " + text(halfSize) +
                                                      "\n    Bounce = 0.3\n",
                                                  "stadium"),
                           Object());
}

/// Creates the colliders of the boards and of the sight screen, from which balls bounce back.
void Stadium::walls() {
    constexpr float Thick = 0.25f, ScreenThick = 0.2f, ScreenTop = ScreenBottom + ScreenHeight + ScreenRim;
    const float half = (_description->Boundary + BoardsDistance) * std::tan(DegreesAWall / 2 * DegreesToRadians) + 0.1f;
    for (float degrees = 0; degrees < 360; degrees += DegreesAWall)
        wall(Boards, degrees, BoardsDistance + Thick, BoardsHeight / 2, 0, {half, BoardsHeight / 2, Thick});
    wall(Boards, 180, ScreenDistance + ScreenThick, ScreenTop / 2, 0, {ScreenWidth / 2, ScreenTop / 2, ScreenThick});
}

/// Adds the boxes on which a ball lands, in a row along the stand.
void Stadium::land(const Slope& slope) {
    constexpr float Thick = 0.8f;
    const float depth = slope.Back - slope.Front, high = slope.High - slope.Low, rise = std::atan2(high, depth) / DegreesToRadians;
    const int pieces = static_cast<int>(std::ceil((slope.To - slope.From) / DegreesAWall));
    const float step = (slope.To - slope.From) / static_cast<float>(pieces),
                half = (_description->Boundary + slope.Back) * std::tan(step / 2 * DegreesToRadians);
    const float beyond = (slope.Front + slope.Back) / 2 + Thick * std::sin(rise * DegreesToRadians),
                height = (slope.Low + slope.High) / 2 - Thick * std::cos(rise * DegreesToRadians);
    for (int i = 0; i < pieces; ++i)
        wall(slope.IsRoof ? "Roof" : "Seats", slope.From + (static_cast<float>(i) + 0.5f) * step, beyond, height, rise,
             {half, Thick, std::hypot(depth, high) / 2});
}

/// Adds the objects needed for a match: targets, cameras, waves on the grass and the batter's stumps.
void Stadium::match() {
    const auto made = Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("Game/StadiumMatch"), Object());
    // multiplies the existing scale, because the left targets are mirrored by a negative scale
    for (const char* name : {"RightTargets", "LeftTargets"}) {
        auto targets = made.Child(name);
        targets.SetLocalScale(targets.LocalScale() * _description->Boundary.Get());
    }
    const bool isHigh = std::ranges::any_of(_description->Stands.Get(), [](const auto& stand) { return stand->Tiers > 2; });
    if (isHigh) { // moves the fireworks closer to the middle, because high stands would hide them
        const auto shells = made.Child("Victory/Fireworks");
        shells.SetLocalPosition(shells.LocalPosition() * Vector3{0.65f, 1, 1});
    }
    PaintForSky(made);
}

void Stadium::PaintForSky(const Engine::SceneObject& thing) const {
    if (_description->IsNight) return;
    for (const auto& particles : thing.GetAllBelow<Engine::Particles>()) particles->SetByDay(_description->Above, _description->Horizon);
}

}
