/*
 * Builds a whole cricket ground out of generated meshes and template texts, following the values
 * of a StadiumDescription. OnCreate runs one step after another, and each hangs its objects under
 * this one, so positions count from the middle of the field. A step collects shapes in a
 * MeshBuilder, whose Tint and Place stay in force until they are set again, and add() turns the
 * collected shapes into one rendered object. Flat layers are told apart by small differences in
 * height. Random variation comes from Chance with fixed seeds. The last two steps add the
 * colliders and the objects that a match works with.
 */
#include "view/game/stadium.h"
#include "logic/game/pitch.h"
#include "view/game/game_physical.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/world/body.h"

namespace View {

using Engine::Matrix4;
using Engine::MeshBuilder;
using Engine::Quaternion;
using Engine::SceneObject;

static const Engine::Components::Known<Stadium> known("Stadium");
// The comma operator drops the result of AddDataLoader and yields true, so that the call can run
// as the initialiser of a static.
static const bool loads = (Engine::Assets::AddDataLoader<StadiumDescription>(), true);

namespace {

// Multiply degrees by this to get radians; divide radians by it to get degrees, as done with the
// results of atan2.
constexpr float Radians = std::numbers::pi_v<float> / 180;

/// The same place looks the same every time.
class Chance {
public:
    // Unsigned arithmetic wraps around, so any seed is valid. Equal seeds give equal sequences,
    // and what a call returns depends on how many calls came before it: an added or removed call
    // changes everything drawn later from the same object.
    explicit Chance(std::uint32_t seed) : _state(seed * 747796405u + 1) {}
    float operator()(float low, float high) {
        _state = _state * 1664525u + 1013904223u;
        // The upper 24 bits, divided by 2 to the power of 24, give a share from 0 to just below 1.
        // A float holds 24 bits exactly, so the share is never rounded up to 1.
        return low + (high - low) * static_cast<float>(_state >> 8) / 16777216.f;
    }

private:
    std::uint32_t _state;
};

// The turn is in degrees around the vertical axis. Shapes that also lean or tilt call
// Matrix4::Placed with their own angles instead.
Matrix4 placed(Vector3 position, float turn = 0, Vector3 scale = {1, 1, 1}) {
    return Matrix4::Placed(position, Quaternion::FromAngles({0, turn, 0}), scale);
}

// Light above 1 brightens, and nothing is clamped here: 0.9 at 1.15 becomes 1.035. Alpha is kept
// as it is.
Colour shade(Colour tint, float light) { return {tint.R * light, tint.G * light, tint.B * light, tint.A}; }

/// A sitting and a cheering spectator, side by side.
Ref<Engine::Texture> spectators() {
    constexpr int Size = 16;
    // Two frames of 16 by 16 pixels lie side by side, with four bytes per pixel. Zeros leave
    // everything outside the dots transparent.
    Engine::Bytes pixels(Size * 2 * Size * 4, 0);
    const auto dot = [&](int frame, float x, float y, float rx, float ry, Colour tint) { // y from the ground
        for (int py = 0; py < Size; ++py)
            for (int px = 0; px < Size; ++px) {
                // Tests the centre of the pixel against an ellipse. Rows are stored from the top
                // down while y counts up from the ground, so row 15 has y 0.5 and row 0 has y
                // 15.5. The loops stay within one frame, so a wide dot can't spill into the other.
                const float dx = (static_cast<float>(px) + 0.5f - x) / rx, dy = (static_cast<float>(Size - py) - 0.5f - y) / ry;
                if (dx * dx + dy * dy > 1) continue;
                auto* pixel = &pixels[static_cast<std::size_t>((py * Size * 2 + frame * Size + px) * 4)];
                const float values[] = {tint.R, tint.G, tint.B, 1};
                for (int i = 0; i < 4; ++i) pixel[i] = static_cast<std::uint8_t>(values[i] * 255);
            }
    };
    const Colour shirt{1, 1, 1}, skin{0.72f, 0.52f, 0.40f};
    // Later dots paint over earlier ones, so the head has to follow the shirt. The second frame
    // adds two narrow upright ellipses for the raised arms.
    dot(0, 8, 4.5f, 5.5f, 5.5f, shirt);
    dot(0, 8, 11.5f, 2.9f, 3.2f, skin);
    dot(1, 8, 4, 4.8f, 6, shirt);
    dot(1, 3, 11, 1.3f, 4.5f, skin);
    dot(1, 13, 11, 1.3f, 4.5f, skin);
    dot(1, 8, 10.8f, 2.8f, 3, skin);
    return std::make_shared<Engine::Texture>(Size * 2, Size, std::move(pixels));
}

}

// A point on the ground, relative to the middle of the field. 0 degrees lies towards positive Z
// and 90 towards positive X. With a Boundary of 65 and `beyond` 3, 90 degrees gives about (68, 0,
// 0).
Vector3 Stadium::AtBoundary(float degrees, float beyond) const {
    const float radius = _description->Boundary + beyond;
    return {std::sin(degrees * Radians) * radius, 0, std::cos(degrees * Radians) * radius};
}

// Takes the collected shape out of the builder, so that the caller can go on with the same builder
// for its next object. Tint and Place should be set anew for that. The renderer is returned for
// settings that not all parts need, such as a picture or a shadow.
Engine::Handle<Engine::MeshRenderer> Stadium::add(const std::string& name, MeshBuilder& builder, const std::string& look) {
    const auto object = Engine::Scenes::Create(name, Object());
    const auto renderer = object.Add<Engine::MeshRenderer>();
    renderer->Shape = builder.Take();
    renderer->Shading()->Look = look;
    return renderer;
}

void Stadium::OnCreate() {
    // Logic::Pitch measures Z from another origin than this object does. That is why pitch()
    // subtracts Middle from each Z value that it takes from there.
    _object.SetPosition({0, 0, Middle});
    light();
    field();
    pitch();
    stands();
    boards();
    floodlights();
    around();
    volumes();
    match();
}

void Stadium::light() {
    // The first line of the text names the object and the indented line adds its component, so the
    // Get below finds an Engine::Sun.
    const auto sun = Engine::Scenes::Create(Engine::Template::Read("Sun\n  Sun\n", "stadium"), Object());
    sun.SetAngles(_description->SunTurn);
    sun.Get<Engine::Sun>()->Set(_description->Sun, _description->Sky, _description->IsNight ? 0.25f : 0.4f);
}

/// Mown in stripes, each cut to the round field.
void Stadium::field() {
    const auto& d = *_description;
    MeshBuilder b;
    b.Tint = d.Land;
    // The land lies lowest, at -0.06. Water and mown rings start at -0.03, stripes lie at 0 and
    // painted lines above that, so no two of these layers share a height and flicker.
    b.Place = placed({0, -0.06f, 0});
    b.Disc(420, 40);
    b.Place = {};
    const float outer = d.Boundary + 7;
    constexpr int Stripes = 26, Parts = 10;
    // Pythagoras on the circle of the field. At the rim, rounding can make the difference slightly
    // negative, and the square root would then be NaN; max prevents this.
    const auto edge = [outer](float along) { return std::sqrt(std::max(outer * outer - along * along, 0.f)); }; // half the field's width there
    const std::string kind = d.Stripes;
    if (kind == "rings") {
        // Full discs from large to small, each 0.001 higher than the one before. A disc hides the
        // middle of the larger one below it, which leaves a ring of that one visible.
        for (int ring = 14; ring > 0; --ring) {
            b.Tint = ring % 2 ? d.Grass : d.Mown;
            b.Place = Matrix4::Placed({0, -0.03f + static_cast<float>(14 - ring) * 0.001f, 0}, {}, {outer * static_cast<float>(ring) / 14, 1, outer * static_cast<float>(ring) / 14});
            b.Disc(1, 72);
        }
    } else {
        // Any other word than "rings" and "across" gives stripes that run along the pitch.
        const bool across = kind == "across";
        for (int stripe = 0; stripe < Stripes; ++stripe) {
            b.Tint = stripe % 2 ? d.Grass : d.Mown;
            for (int part = 0; part < Parts; ++part) {
                // Maps a stripe and a step within it to the range from -outer to outer. With outer
                // 78, a stripe is 6 wide: stripe 0 reaches from -78 to -72, and stripe 13 starts
                // at 0.
                const auto at = [&](int step) { return outer * (2 * (static_cast<float>(stripe) + static_cast<float>(step) / Parts) / Stripes - 1); };
                // Each part is a rectangle whose half width is the mean of the circle's at its two
                // sides. Ten parts per stripe keep the steps at the rim small.
                const float from = at(part), to = at(part + 1), width = (edge(from) + edge(to)) / 2;
                if (across)
                    b.Sheet({-width, 0, from}, {2 * width, 0, 0}, {0, 0, to - from});
                else
                    b.Sheet({from, 0, -width}, {to - from, 0, 0}, {0, 0, 2 * width});
            }
        }
    }
    // The inner ring and the rope.
    b.Tint = {0.95f, 0.96f, 0.95f};
    for (int i = 0; i < 60; ++i) {
        const float angle = static_cast<float>(i) * 6;
        // Sixty dashes, 6 degrees apart. Turning each by its own angle keeps its long side along
        // the circle.
        b.Place = placed({std::sin(angle * Radians) * 27.4f, 0.012f, std::cos(angle * Radians) * 27.4f}, angle);
        b.Sheet({-0.35f, 0, -0.1f}, {0.7f, 0, 0}, {0, 0, 0.2f});
    }
    add("Field", b, "Lit");
    b.Tint = {};
    for (int i = 0; i < 120; ++i) {
        // The last piece ends at 360 degrees and so closes the circle. A box is centred between
        // its two ends and made 2% longer than their distance, which covers the gaps where
        // straight pieces meet at an angle.
        const Vector3 from = AtBoundary(static_cast<float>(i) * 3), to = AtBoundary(static_cast<float>(i + 1) * 3), way = to - from;
        b.Place = Matrix4::Placed(from + way * 0.5f + Vector3{0, 0.14f, 0}, Quaternion::Looking(way), {1, 1, 1});
        b.Box({0.26f, 0.26f, way.Length() * 1.02f});
    }
    add("Rope", b, "Rope")->Shading()->Set("_Brightness", _description->IsNight ? 0.7f : 0.3f);
}

void Stadium::pitch() {
    MeshBuilder b;
    b.Tint = _description->Pitch;
    b.Sheet({-1.55f, 0.010f, -11.6f}, {3.1f, 0, 0}, {0, 0, 23.2f});
    Chance chance(7);
    for (int i = 0; i < 60; ++i) { // worn where the ball lands and the feet turn
        b.Tint = shade(_description->Pitch, chance(0.94f, 1.03f));
        const float end = i % 2 ? 1.f : -1.f;
        // Each patch lies 0.0001 higher than the previous one, so overlapping patches don't
        // flicker. The highest is at about 0.018, still below the white lines at 0.022. Odd
        // patches go to the positive Z end and even ones to the other, 3 to 10 from the middle.
        b.Place = placed({chance(-0.4f, 0.4f), 0.012f + static_cast<float>(i) * 0.0001f, end * chance(3, 10)}, chance(0, 360), {chance(0.2f, 0.6f), 1, chance(0.4f, 1.1f)});
        b.Disc(1, 10);
    }
    const Colour white{0.98f, 0.98f, 0.96f};
    b.Tint = white;
    // The distance from stumps to crease has opposite signs at the two ends, because the pitch is
    // mirrored there. The rest of the loop is the same for both.
    for (const auto& [stumps, crease] : {std::pair(Logic::Pitch::BowlersStumpsZ, Logic::Pitch::CreaseToStumps), std::pair(Logic::Pitch::StumpsZ, -Logic::Pitch::CreaseToStumps)}) {
        b.Place = placed({0, 0.022f, stumps + crease - Middle});
        b.Sheet({-1.83f, 0, -0.035f}, {3.66f, 0, 0}, {0, 0, 0.07f});
        b.Place = placed({0, 0.022f, stumps - Middle});
        b.Sheet({-1.32f, 0, -0.035f}, {2.64f, 0, 0}, {0, 0, 0.07f});
        // These lines stand at the two ends of the 2.64 wide line through the stumps, and reach
        // 1.22 to either side of it.
        for (const float side : {-1.32f, 1.32f}) {
            b.Place = placed({side, 0.022f, stumps - Middle});
            b.Sheet({-0.035f, 0, -1.22f}, {0.07f, 0, 0}, {0, 0, 2.44f});
        }
    }
    add("Pitch", b, "Lit");
    // The batter's stumps can fall: a match brings them.
    for (int stump = -1; stump <= 1; ++stump) {
        b.Tint = {0.96f, 0.80f, 0.30f};
        b.Place = placed({static_cast<float>(stump) * 0.095f, 0, Logic::Pitch::BowlersStumpsZ - Middle});
        b.Tube(0.021f, 0.021f, 0.72f, 8);
    }
    b.Tint = {0.90f, 0.25f, 0.20f};
    for (const float side : {-0.05f, 0.05f}) {
        // Two bars of 0.10, centred at -0.05 and 0.05, meet in the middle. Their underside is at
        // 0.719, just within the tops of the 0.72 high stumps.
        b.Place = Matrix4::Placed({side, 0.73f, Logic::Pitch::BowlersStumpsZ - Middle}, {}, {1, 1, 1});
        b.Box({0.10f, 0.022f, 0.022f});
    }
    add("Stumps", b, "Lit")->CastsShadow = true;
    // White screens behind both ends, so that the ball is seen against them.
    for (const float angle : {0.f, 180.f}) {
        b.Tint = _description->IsNight ? Colour{0.16f, 0.18f, 0.24f} : white;
        // Half of the height of 4.4 is added, so that the box stands on the ground. It is 0.5
        // further out than the advertising boards and rises above them.
        b.Place = placed(AtBoundary(angle, 3.5f) + Vector3{0, 2.2f, 0});
        b.Box({11, 4.4f, 0.4f});
    }
    add("Screens", b, "Unlit");
}

/// Steps that rise outwards; on each a row of people.
void Stadium::stands() {
    MeshBuilder steps, crowd;
    Chance chance(11);
    constexpr float Depth = 0.95f, Rise = 0.62f, Piece = 3; // degrees
    for (const auto& stand : _description->Stands.Get()) {
        // Both values run on through all tiers of a stand. With 10 rows, the first tier goes from
        // 9 to 18.5 beyond the boundary and from 1.6 to 7.8 in height. The next then starts at
        // 16.6 and 10.4: it overhangs the last two rows.
        float beyond = 9, height = 1.6f;
        for (int tier = 0; tier < stand->Tiers; ++tier) {
            const float front = beyond;
            for (int row = 0; row < stand->Rows; ++row) {
                // The last piece is cut at the end of the stand: from 10 to 20 degrees, pieces
                // start at 10, 13, 16 and 19. The margin of 0.01 avoids an extra sliver when added
                // floats end just short of the end.
                for (float angle = stand->From; angle < stand->To - 0.01f; angle += Piece) {
                    const float end = std::min(angle + Piece, stand->To.Get());
                    const Vector3 a = AtBoundary(angle, beyond), z = AtBoundary(end, beyond), back = AtBoundary(angle, beyond + Depth), along = z - a, deep = back - a;
                    // The foot of the upright face: the ground for the very first row, 1.2 below
                    // the floor for the front of a higher tier, and otherwise the floor of the row
                    // in front.
                    const float lower = row == 0 ? (tier == 0 ? 0.f : height - 1.2f) : height - Rise;
                    steps.Tint = shade(stand->Seats, row == 0 ? 1.15f : row % 2 ? 0.62f : 0.7f);
                    steps.Sheet(a + Vector3{0, lower, 0}, along, {0, height - lower, 0});
                    steps.Tint = shade(stand->Seats, 0.85f);
                    steps.Sheet(a + Vector3{0, height, 0}, along, deep);
                    // At least one seat, because the count is a divisor below. With a Boundary of
                    // 70, a piece of the first row is about 4.14 long and gets 4 seats.
                    const int seats = std::max(1, static_cast<int>(along.Length() / 0.85f));
                    for (int seat = 0; seat < seats; ++seat) {
                        // A Crowd of 1 fills all seats, as the number stays below 1. An empty seat
                        // uses up one random number and a taken seat several, so changing Crowd
                        // also changes the people in the seats and stands that follow.
                        if (chance(0, 1) > stand->Crowd) continue;
                        // Each spectator stays between 0.2 and 0.8 of their own seat. Neighbours
                        // are therefore at least 0.4 of a seat apart, however uneven the row
                        // looks.
                        const float share = (static_cast<float>(seat) + chance(0.2f, 0.8f)) / static_cast<float>(seats);
                        const Vector3 place = a + along * share + deep * 0.45f + Vector3{0, height, 0}, right = along.Normalised();
                        static constexpr Colour shirts[] = {{0.95f, 0.3f, 0.25f}, {0.98f, 0.8f, 0.2f}, {0.25f, 0.5f, 0.95f}, {0.95f, 0.95f, 0.95f}, {0.3f, 0.75f, 0.4f}, {0.95f, 0.55f, 0.2f}};
                        // The upper limit of 5.99 keeps the truncated index within 0 to 5, the six
                        // shirts.
                        const Colour shirt = Colour::Mix(shirts[static_cast<int>(chance(0, 5.99f))], stand->Seats, chance(0, 0.35f));
                        crowd.Tint = shirt.WithAlpha(chance(0, 1));
                        crowd.Sheet(place - right * 0.42f, right * 0.84f, {0, chance(0.95f, 1.2f), 0});
                    }
                }
                beyond += Depth;
                height += Rise;
            }
            if (stand->Roof.IsSet) { // held by posts behind the last row
                const float top = height + 3.4f;
                for (float angle = stand->From; angle < stand->To - 0.01f; angle += Piece) {
                    const float end = std::min(angle + Piece, stand->To.Get());
                    // The roof of a tier reaches from 2 behind its front edge to 1 behind its last
                    // row, and slopes down by 1.1 towards the back.
                    const Vector3 a = AtBoundary(angle, front + 2), z = AtBoundary(end, front + 2), back = AtBoundary(angle, beyond + 1);
                    steps.Tint = stand->Roof;
                    steps.Sheet(a + Vector3{0, top + 1.1f, 0}, z - a, back - a + Vector3{0, -1.1f, 0});
                    steps.Tint = shade(stand->Roof, 0.55f);
                    // The same sheet from the other end, slightly lower. Reversing one side turns
                    // its face downwards, so that the roof is also seen from the seats.
                    steps.Sheet(z + Vector3{0, top + 1.05f, 0}, a - z, back - a + Vector3{0, -1.1f, 0});
                    steps.Tint = shade(stand->Roof, 1.1f);
                    steps.Sheet(a + Vector3{0, top + 0.5f, 0}, z - a, {0, 0.65f, 0});
                    // Posts stand at every fourth piece, thus 12 degrees apart: a stand from 10
                    // degrees has them at 10, 22, 34 and so on.
                    if (static_cast<int>((angle - stand->From) / Piece) % 4) continue;
                    steps.Tint = {0.75f, 0.77f, 0.8f};
                    steps.Place = placed(AtBoundary(angle, beyond) + Vector3{0, height - 0.5f, 0});
                    steps.Tube(0.16f, 0.16f, top - height + 0.6f, 6);
                    // Sheets of the stand are given in the coordinates of the field. Without this
                    // reset, all that follow would be moved to the last post.
                    steps.Place = {};
                }
            }
            beyond -= Depth * 2;
            height += 2.6f;
        }
        // Closed behind.
        const float wall = beyond + Depth * 2;
        for (float angle = stand->From; angle < stand->To - 0.01f; angle += Piece) {
            const Vector3 a = AtBoundary(angle, wall), z = AtBoundary(std::min(angle + Piece, stand->To.Get()), wall);
            steps.Tint = shade(stand->Seats, 0.5f);
            steps.Sheet(z, a - z, {0, height - 2.6f, 0});
        }
    }
    add("Stands", steps, "Lit");
    const auto& look = add("Crowd", crowd, "Crowd")->Shading();
    look->Picture = spectators();
    look->Set("_Amplitude", 0.06f);
}

void Stadium::boards() {
    MeshBuilder b;
    for (int i = 0; i < 60; ++i) {
        const float angle = static_cast<float>(i) * 6;
        const Vector3 a = AtBoundary(angle, 3), z = AtBoundary(angle + 6, 3);
        // Three neighbouring boards share one picture, a third each: board 4 shows the part from
        // 1/3 to 2/3. The text is thereby repeated 20 times around the field.
        const float from = static_cast<float>(i % 3) / 3;
        b.Sheet(a, z - a, {0, 1.05f, 0}, {from, 0}, {from + 1.f / 3, 1});
    }
    const auto& look = add("Boards", b, "Board")->Shading();
    look->Set("_Colour", _description->Boards);
    look->Set("_TextColour", Colour{1, 0.85f, 0.3f});
    look->Picture = Engine::PictureOfTexts({"WENDROCK  TARVEL", "FOUR!", "SIX!", "OUT!", "YOU WIN!", "", "", ""}, 1024, 64);
    look->Set("_TimeTest", 1.f);
}

void Stadium::floodlights() {
    MeshBuilder b, lamps;
    const int count = _description->Floodlights;
    for (int i = 0; i < count; ++i) {
        // The half step keeps masts away from angle 0, behind the pitch. Four masts stand at 45,
        // 135, 225 and 315 degrees.
        const float angle = 360.f * (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
        const Vector3 foot = AtBoundary(angle, 30);
        // The direction from the foot back to the middle, in degrees. The head uses it to face the
        // field, and its 24 degrees tilt the lamps down.
        const float turn = std::atan2(-foot.X, -foot.Z) / Radians;
        b.Tint = {0.70f, 0.72f, 0.76f};
        b.Place = placed(foot);
        b.Tube(0.8f, 0.4f, 34, 8);
        const Matrix4 head = Matrix4::Placed(foot + Vector3{0, 36, 0}, Quaternion::FromAngles({24, turn, 0}), {1, 1, 1});
        b.Place = head;
        b.Box({9, 6, 0.5f});
        for (int lamp = 0; lamp < 24; ++lamp) {
            lamps.Tint = _description->IsNight ? Colour{1, 0.98f, 0.90f} : Colour{0.88f, 0.9f, 0.95f};
            // Four rows of six lamps. Multiplying by `head` makes them turn and tilt with it, and
            // 0.3 puts them just in front of the box, whose face is at 0.25.
            lamps.Place = head * Matrix4::Placed({static_cast<float>(lamp % 6) * 1.4f - 3.5f, static_cast<float>(lamp / 6) * 1.35f - 2.05f, 0.3f}, {}, {1, 1, 0.4f});
            lamps.Ball(0.55f, 8);
        }
    }
    // Without masts both builders are empty, so no objects are made for them.
    if (count == 0) return;
    add("Masts", b, "Lit");
    add("Lamps", lamps, "Unlit");
}

// ---- what lies around

namespace {

// This and the following makers share one signature, so that around() can call them through a
// table. Each builds around `at`, with its foot on the ground and its front towards positive Z,
// and multiplies its own placements onto `at` to inherit position, turn and size.
void tree(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    b.Place = at;
    b.Tube(0.45f, 0.3f, 3.4f, 7);
    for (int i = 0; i < 4; ++i) {
        b.Tint = shade(leaves, chance(0.8f, 1.15f));
        b.Place = at * Matrix4::Placed({chance(-1.5f, 1.5f), chance(4, 6.4f), chance(-1.5f, 1.5f)}, {}, {1, 0.85f, 1});
        b.Ball(chance(1.7f, 2.6f), 8);
    }
}

void palm(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    const float height = chance(7, 10);
    b.Place = at * Matrix4::Placed({}, Quaternion::FromAngles({chance(-7, 7), 0, chance(-7, 7)}), {1, 1, 1});
    b.Tube(0.32f, 0.2f, height, 7);
    // Derived from the leaning trunk's placement, so the leaves stay attached to its tip.
    const Matrix4 top = b.Place * Matrix4::Placed({0, height, 0}, {}, {1, 1, 1});
    for (int i = 0; i < 8; ++i) {
        b.Tint = shade(leaves, i % 2 ? 0.85f : 1.1f);
        // Eight leaves, 45 degrees apart, bent 62, 74 or 86 degrees from upright. The small Z
        // scale flattens the round shape into a blade.
        b.Place = top * Matrix4::Placed({}, Quaternion::FromAngles({62 + static_cast<float>(i % 3) * 12, static_cast<float>(i) * 45, 0}), {1, 1, 0.16f});
        b.Turned({{0, 0}, {0.5f, 1.2f}, {0.42f, 2.6f}, {0, 4.2f}}, 6);
    }
}

void pine(MeshBuilder& b, const Matrix4& at, Colour leaves, Colour trunk, Chance& chance) {
    b.Tint = trunk;
    b.Place = at;
    b.Tube(0.3f, 0.25f, 2, 6);
    for (int i = 0; i < 3; ++i) {
        b.Tint = shade(leaves, chance(0.8f, 1.1f));
        b.Place = at * Matrix4::Placed({0, 1.5f + static_cast<float>(i) * 2, 0}, {}, {1, 1, 1});
        // Three cones with radii 2.3, 1.75 and 1.2. Each is 3.4 high but the next starts 2 higher,
        // so they overlap without a gap.
        b.Turned({{2.3f - static_cast<float>(i) * 0.55f, 0}, {0, 3.4f}}, 8);
    }
}

void house(MeshBuilder& b, const Matrix4& at, Colour wall, Colour roof, Chance& chance) {
    const float width = chance(5, 9), height = chance(3, 5.5f);
    b.Tint = shade(wall, chance(0.9f, 1.08f));
    b.Place = at * Matrix4::Placed({0, height / 2, 0}, {}, {1, 1, 1});
    b.Box({width, height, 6});
    b.Tint = roof;
    b.Place = at * Matrix4::Placed({0, height, 0}, Quaternion::FromAngles({0, 45, 0}), {1, 1, 1});
    // A cone with four sides is a pyramid, and the turn by 45 degrees lines it up with the walls.
    // The radius is measured to the corners: a width of 8 gives 5.92, thus about 4.19 to each
    // side, a little more than the wall's 4.
    b.Turned({{width * 0.74f, 0}, {0, 2.8f}}, 4);
    for (int i = -1; i <= 1; ++i) {
        b.Tint = {0.20f, 0.22f, 0.28f};
        b.Place = at * Matrix4::Placed({static_cast<float>(i) * width * 0.28f, height * 0.55f, 3.02f}, {}, {1, 1, 1});
        b.Box({0.9f, 1.2f, 0.08f});
    }
}

void tower(MeshBuilder& b, const Matrix4& at, Colour wall, Colour light, Chance& chance) {
    const float width = chance(9, 16), height = chance(24, 62), depth = width * chance(0.7f, 1.1f);
    b.Tint = shade(wall, chance(0.8f, 1.1f));
    b.Place = at * Matrix4::Placed({0, height / 2, 0}, {}, {1, 1, 1});
    b.Box({width, height, depth});
    b.Tint = light;
    // One lit band per floor on the front, ending below the roof. A tower 30 high gets 8 bands,
    // from 3 to 25.4.
    for (float y = 3; y < height - 2; y += 3.2f) {
        b.Place = at * Matrix4::Placed({0, y, depth / 2 + 0.05f}, {}, {1, 1, 1});
        b.Box({width * chance(0.5f, 0.86f), 1.3f, 0.1f});
    }
}

/// A fort's round tower with a domed top.
void dome(MeshBuilder& b, const Matrix4& at, Colour wall, Colour top, Chance& chance) {
    const float height = chance(9, 15);
    b.Tint = shade(wall, chance(0.92f, 1.05f));
    b.Place = at;
    b.Tube(4, 3.4f, height, 12);
    b.Place = at * Matrix4::Placed({0, height, 0}, {}, {1, 1, 1});
    b.Tube(3.9f, 3.9f, 1, 12);
    b.Tint = top;
    b.Place = at * Matrix4::Placed({0, height + 1, 0}, {}, {1, 1, 1});
    b.Turned({{3, 0}, {3.2f, 1.1f}, {2.4f, 2.8f}, {0.5f, 4.2f}, {0, 5.4f}}, 12);
}

void wall(MeshBuilder& b, const Matrix4& at, Colour stone, Colour, Chance& chance) {
    b.Tint = shade(stone, chance(0.9f, 1.05f));
    b.Place = at * Matrix4::Placed({0, 2.6f, 0}, {}, {1, 1, 1});
    b.Box({19, 5.2f, 2});
    for (int i = -4; i <= 4; ++i) {
        // Nine blocks from -8.4 to 8.4 with gaps of 1 between them. They sink 0.05 into the wall,
        // so no slit shows.
        b.Place = at * Matrix4::Placed({static_cast<float>(i) * 2.1f, 5.8f, 0}, {}, {1, 1, 1});
        b.Box({1.1f, 1.3f, 2});
    }
}

void hill(MeshBuilder& b, const Matrix4& at, Colour grass, Colour snow, Chance& chance) {
    const float height = chance(16, 40), width = chance(1.4f, 2.4f);
    b.Tint = shade(grass, chance(0.85f, 1.1f));
    b.Place = at * Matrix4::Placed({0, -2, 0}, Quaternion::FromAngles({0, chance(0, 90), 0}), {width, 1, width * chance(0.7f, 1.1f)});
    b.Turned({{height * 1.05f, 0}, {height * 0.82f, height * 0.3f}, {height * 0.45f, height * 0.72f}, {height * 0.16f, height * 0.95f}, {0, height}}, 9);
    // A default Colour means no snow, and hills lower than 26 stay bare as well.
    if (snow == Colour{} || height < 26) return;
    b.Tint = snow;
    // Built on the hill's own placement, so the cap has the same turn and stretch. It is 2% wider
    // and slightly higher than the peak, otherwise the grass would show through.
    b.Place = b.Place * Matrix4::Placed({0, height * 0.74f, 0}, {}, {1.02f, 1, 1.02f});
    b.Turned({{height * 0.43f, 0}, {height * 0.17f, height * 0.22f}, {0, height * 0.275f}}, 9);
}

void boat(MeshBuilder& b, const Matrix4& at, Colour hull, Colour sail, Chance& chance) {
    b.Tint = hull;
    b.Place = at * Matrix4::Placed({0, 0.2f, 0}, {}, {1, 0.6f, 2.6f});
    b.Turned({{0, 0}, {1.2f, 0.4f}, {1.7f, 1.8f}, {0, 1.9f}}, 10);
    b.Tint = {0.5f, 0.36f, 0.24f};
    b.Place = at * Matrix4::Placed({0, 1, 0}, {}, {1, 1, 1});
    b.Tube(0.12f, 0.08f, 8, 6);
    b.Tint = shade(sail, chance(0.9f, 1.05f));
    // Squeezed to 0.08 in X, the cone becomes a thin sail along the length of the hull.
    b.Place = at * Matrix4::Placed({0, 2, -0.2f}, {}, {0.08f, 1, 1});
    b.Turned({{2.6f, 0}, {0, 6.4f}}, 8);
}

void lantern(MeshBuilder& b, const Matrix4& at, Colour light, Colour, Chance& chance) {
    b.Tint = {0.3f, 0.22f, 0.16f};
    b.Place = at;
    b.Tube(0.1f, 0.08f, 3.4f, 6);
    b.Tint = light;
    b.Place = at * Matrix4::Placed({0, 3.6f, 0}, {}, {1, 1.3f, 1});
    b.Ball(chance(0.4f, 0.6f), 8);
}

}

void Stadium::around() {
    using Maker = void (*)(MeshBuilder&, const Matrix4&, Colour, Colour, Chance&);
    static const std::map<std::string, Maker> makers{{"tree", tree}, {"palm", palm}, {"pine", pine}, {"house", house}, {"tower", tower}, {"dome", dome},
                                                     {"wall", wall}, {"hill", hill}, {"boat", boat}, {"lantern", lantern}};
    const auto& d = *_description;
    MeshBuilder b, lights, water;
    if (d.Water.IsSet) {
        water.Tint = d.Water;
        const Vector2 side = d.WaterSide;
        for (float angle = side.X; angle < side.Y; angle += 5) {
            const Vector3 a = AtBoundary(angle, 34), z = AtBoundary(angle + 5, 34);
            // The vector from the middle also serves as the outward side, so the water reaches six
            // times as far out as its near edge. The second sheet has its sides swapped and faces
            // the other way.
            water.Sheet(Vector3{a.X, -0.03f, a.Z}, a * 5, z - a);
            water.Sheet(Vector3{a.X, -0.03f, a.Z}, z - a, a * 5);
        }
        add("Water", water, "Lit");
    }
    std::uint32_t seed = 1;
    for (const auto& scatter : d.Around.Get()) {
        const auto maker = makers.find(scatter->What);
        // A misspelt name in the description stops the creation of the stadium here, instead of
        // leaving a gap in the scenery.
        if (maker == makers.end()) throw std::runtime_error("Nothing is known of \"" + scatter->What.Get() + "\" around a stadium");
        // Each entry has its own sequence, so changing the count of one leaves the others as they
        // were. Reordering entries does change them.
        Chance chance(++seed * 97);
        for (int i = 0; i < scatter->Count; ++i) {
            // Each thing gets an equal slot and a random place within it. For 3 things from 0 to
            // 90 degrees, the second lands between 34.5 and 55.5, so they neither clump nor line
            // up.
            const float angle = scatter->From + (scatter->To - scatter->From) * (static_cast<float>(i) + chance(0.15f, 0.85f)) / static_cast<float>(scatter->Count);
            const Vector3 place = AtBoundary(angle, chance(scatter->Near, scatter->Far));
            // Things face the middle, give or take 18 degrees. Walls face it exactly, so that
            // neighbouring pieces form a line.
            const float turn = std::atan2(-place.X, -place.Z) / Radians + (scatter->What.Get() == "wall" ? 0 : chance(-18, 18)), size = scatter->Size * chance(0.85f, 1.2f);
            auto& builder = scatter->What.Get() == "lantern" ? lights : b;
            maker->second(builder, placed(place, turn, Vector3{1, 1, 1} * size), scatter->Tint, scatter->Second, chance);
        }
    }
    add("Around", b, "Lit");
    add("Lights", lights, "Unlit");
}

/// A struck ball leaves the inner two, each with a wave on the grass, and enters the last.
void Stadium::volumes() {
    constexpr float Height = 60; // no ball flies over a volume
    const auto volume = [this](const std::string& tag, const char* shape, float share, const std::string& more = "") {
        // The text ends inside the Collider's settings, so `more` has to begin with the
        // indentation of a component or child. With a Boundary of 70, a share of 0.40 gives a
        // radius of 28.
        const std::string radius = Engine::ToText(_description->Boundary * share), text = tag + "\n  tag " + tag + "\n  Collider\n    Shape = " + shape +
                                   "\n    IsVolume = yes\n    Size = " + radius + " " + Engine::ToText(Height) + " " + radius + "\n" + more;
        Engine::Scenes::Create(Engine::Template::Read(text, "stadium"), Object());
    };
    const auto area = [&](const std::string& tag, float share, const std::string& tint) {
        // The two names must match the hidden children added below, one for each side's layer.
        std::string more = "  StadiumRippleTriggerEffects\n    rippleMeshRenderer_Player = Player\n    rippleMeshRenderer_Opponent = Opponent\n";
        for (const auto& [name, layer] : {std::pair("Player", MatchLayers::Player), std::pair("Opponent", MatchLayers::Opponent)})
            more += std::string("  + ") + name + "\n    hidden\n    layer " + std::to_string(layer) + "\n    tag " + tag + "\n    GroundRipple\n      Tint = " + tint + "\n";
        more += "  + Ring\n    position 0 0.03 0\n    GroundMark\n      Radius = " + Engine::ToText(_description->Boundary * share) + "\n      Ring = 0.22\n      Tint = #FFFFFF2E\n";
        volume(tag, "Cylinder", share, more);
    };
    area("Two Detection", 0.40f, "#FFFFFF");
    area("Three Detection", 0.68f, "#7CE08A");
    volume("Boundary Collider", "Beyond", 1); // entered when a ball leaves the field
    Engine::Scenes::Create(Engine::Template::Read("Ground Collider\n  tag Ground Collider\n  Collider\n    Shape = Ground\n    Bounce = 0.55\n", "stadium"), Object());
}

/// What answers to a match: targets, cameras, waves on the grass, stumps that fall.
void Stadium::match() {
    const auto made = Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("Game/StadiumMatch"), Object());
    // The template holds these targets for a boundary of 1; scaling their parent moves them to
    // this field's size.
    for (const char* name : {"RightTargets", "LeftTargets"}) made.Child(name).SetLocalScale(Vector3{1, 1, 1} * _description->Boundary.Get());
}

}
