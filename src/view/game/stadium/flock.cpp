#include "view/game/stadium/flock.h"
#include "engine/core/device.h"
#include "logic/game/ball/pitch.h"
#include "view/game/game_physical.h"
#include "view/game/stadium/stadium_building.h"
#include "view/game/stadium/stadium_references.h"
#include <numbers>

namespace View {

static const Engine::Components::Known<Flock> knownFlock("Flock");

namespace {

constexpr int JointsABird = 5; // the body, and two joints per wing
constexpr float FullTurn = 2 * std::numbers::pi_v<float>; // in radians
constexpr Vector3 Shoulder{0.07f, 0.2f, 0.05f}, Wrist{0.2f, 0.01f, 0};

float smooth(float from, float to, float at) {
    const float part = std::clamp((at - from) / (to - from), 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

Matrix4 turned(Vector3 place, Vector3 angles, float size = 1) {
    return Matrix4::Placed(place, Quaternion::FromAngles(angles), Vector3{1, 1, 1} * size);
}

/// Builds a pigeon that stands at `at`, facing +z. Closed wings are part of the body; the spread wings are visible only in flight. `isFar`:
/// leaves out most details, for birds seen only in flight at a distance.
void pigeon(MeshBuilder& b, const Matrix4& at, Colour feathers, float light, int joint, bool isFar) {
    const Colour dark = Shade(feathers, 0.4f), wing = Shade(feathers, 0.86f), warm = Shade({1, 0.60f, 0.22f}, light);
    using Outline = std::vector<Vector2>;
    const auto part = [&](Colour tint, Vector3 place, Vector3 angles, int sides, const Outline& outline, Vector3 size = {1, 1, 1}) {
        b.Tint = tint;
        b.Place = at * Matrix4::Placed(place, Quaternion::FromAngles(angles), size);
        b.Turned(outline, sides);
    };
    b.Bone = joint;
    const Outline body{{0, -0.25f}, {0.055f, -0.2f}, {0.105f, -0.08f}, {0.12f, 0.03f}, {0.1f, 0.12f}, {0, 0.18f}};
    part(feathers, {0, 0.165f, 0}, {68, 0, 0}, isFar ? 5 : 9, body);
    part(feathers, {0, 0.36f, 0.13f}, {}, isFar ? 4 : 8, {{0, -0.07f}, {0.057f, -0.04f}, {0.07f, 0}, {0.057f, 0.04f}, {0, 0.07f}});
    if (!isFar) {
        for (const float side : {-1.f, 1.f}) {
            part(warm, {side * 0.045f, 0, 0.03f}, {}, 3, {{0.018f, 0}, {0.018f, 0.08f}});
            part(Shade(dark, 0.3f), {side * 0.06f, 0.372f, 0.155f}, {0, 0, side * -90}, 4, {{0.017f, 0}, {0, 0.014f}});
            // The closed wing, with a stripe and a dark tip.
            const auto leaf = [&](Colour tint, const Outline& outline) {
                part(tint, {side * 0.083f, 0.175f, -0.04f}, {72, side * 6, 0}, 8, outline, {0.5f, 1, 1});
            };
            leaf(wing, {{0.078f, -0.02f}, {0.085f, 0.03f}, {0.07f, 0.09f}, {0, 0.13f}});
            leaf(dark, {{0.064f, -0.065f}, {0.078f, -0.02f}});
            leaf(wing, {{0.043f, -0.125f}, {0.064f, -0.065f}});
            leaf(dark, {{0, -0.24f}, {0.043f, -0.125f}});
        }
        const Colour breast = Shade({0.80f, 0.83f, 0.88f}, light), neck = Colour::Mix(feathers, Shade({0.10f, 0.42f, 0.44f}, light), 0.6f);
        part(breast, {0, 0.15f, 0.075f}, {50, 0, 0}, 9, {{0.075f, -0.07f}, {0.1f, 0}, {0.085f, 0.07f}, {0, 0.11f}});
        part(neck, {0, 0.2f, 0.085f}, {14, 0, 0}, 8, {{0.1f, 0}, {0.07f, 0.08f}, {0.05f, 0.14f}});
        part(warm, {0, 0.35f, 0.185f}, {102, 0, 0}, 4, {{0.027f, 0}, {0, 0.065f}});
    }
    part(dark, {0, 0.095f, -0.17f}, {-104, 0, 0}, 4, {{0.04f, 0}, {0.062f, 0.13f}, {0, 0.14f}}, {1, 1, 0.35f});
    const auto sheet = [&](Vector3 a, Vector3 c, Vector3 d, Vector3 e, Colour tint) { // brighter on the upper side
        const bool isUp = Cross(c - a, d - a).Y > 0;
        b.Tint = Shade(tint, isUp ? 1.3f : 0.85f);
        b.Face(a, c, d, e);
        b.Tint = Shade(tint, isUp ? 0.85f : 1.3f);
        b.Face(e, d, c, a);
    };
    for (const float side : {-1.f, 1.f}) {
        const auto point = [side](float out, float up, float ahead) { return Vector3{side * out, up, ahead}; };
        ++b.Bone;
        b.Place = at * turned(Shoulder * Vector3{side, 1, 1}, {});
        // The rear edge is lower, so that the wing is visible from behind.
        sheet(point(0, -0.05f, -0.13f), point(0, 0, 0.07f), point(Wrist.X, Wrist.Y, 0.1f), point(Wrist.X, Wrist.Y - 0.07f, -0.13f), feathers);
        ++b.Bone;
        b.Place = b.Place * turned(Wrist * Vector3{side, 1, 1}, {});
        sheet(point(0, -0.07f, -0.13f), point(0, 0, 0.1f), point(0.14f, -0.01f, 0.05f), point(0.13f, -0.08f, -0.14f), wing);
        sheet(point(0.13f, -0.08f, -0.14f), point(0.14f, -0.01f, 0.05f), point(0.28f, -0.04f, -0.08f), point(0.23f, -0.08f, -0.15f),
              Shade(feathers, 0.6f));
    }
}

/// Adds the joints of a body and its wings. `spread`: size of the wings, from 0 (on the grass) to 1 (flying). `arm`: angle of the inner part of the
/// wing above the horizontal, in degrees. `hand`: angle between the outer and the inner part, in degrees.
void addJoints(std::vector<Matrix4>& joints, const Matrix4& body, float spread, float arm, float hand) {
    joints.push_back(body);
    for (const float side : {-1.f, 1.f}) {
        joints.push_back(body * turned(Shoulder * Vector3{side, 1, 1}, {0, 0, side * arm}, spread));
        joints.push_back(joints.back() * turned(Wrist * Vector3{side, 1, 1}, {0, side * 12, side * hand}));
    }
}

/// Where a bird stands, as seen by the camera behind the batter. `Aside`: distance from the middle of the image, relative to `Away`; `Away`: distance
/// from the camera in metres; `Turn`: direction of the bird in degrees. Birds at `InSight` stand apart and are seen from the side, so that they are
/// recognisable although they are small. Birds at `Beyond` wait outside the image and join the flight.
struct Spot {
    float Aside, Away, Turn;

    Vector3 OnGrass() const { return {-Aside * Away, 0, StadiumSceneReferences::BattingEye.Z - Away - Stadium::Middle}; }
};
constexpr Spot InSight[] = {{-0.45f, 19.5f, 75},  {-0.53f, 17, -70},  {-0.51f, 24, -110}, {-0.43f, 31, 70},  {-0.57f, 20.5f, 110},
                            {0.455f, 16.8f, -75}, {0.53f, 15.4f, 65}, {0.5f, 20.5f, 100}, {0.44f, 26, -100}, {0.57f, 18, -60}};
constexpr Spot Beyond[] = {{-0.82f, 15, 40}, {-0.9f, 18, -60}, {-0.84f, 21, 100}, {0.8f, 16, -30},
                           {0.88f, 14, 80},  {0.9f, 19, -100}, {0.82f, 22, 60}};
constexpr std::size_t Seen = 5; // number of birds at places of `InSight`; each ball uses other places
constexpr float Never = 1e6f; // delay of a bird that stays on the grass until the ball is near

}

void Flock::OnCreate() {
    constexpr Colour Feathers[] = {{0.42f, 0.51f, 0.64f}, {0.48f, 0.56f, 0.67f}, {0.36f, 0.44f, 0.58f}};
    const auto stadium = _object.Parent().Parent().Get<Stadium>(); // not yet in `StadiumSceneReferences`, because it is still being built
    const float light = stadium->Description()->IsNight ? 0.78f : 1; // darker at night, because the ball is white
    Chance chance(23);
    MeshBuilder b;
    for (std::size_t number = 0; number < Seen + std::size(Beyond); ++number) {
        const Spot& spot = number < Seen ? InSight[number] : Beyond[number - Seen];
        const Bird bird{spot.OnGrass(), {}, spot.Turn, std::fmod(0.618f * static_cast<float>(number), 1.f), 0, chance(1.3f, 1.45f)};
        const Matrix4 rest = Placed(bird.Home); // not the origin, because a mesh is drawn only if the camera sees the area around its vertices
        pigeon(b, rest, Shade(Feathers[number % std::size(Feathers)], light), light, JointsABird * static_cast<int>(number), number >= Seen);
        _toRest.push_back(rest.Inverse());
        _birds.push_back(bird);
    }
    _object.SetLayer(MatchLayers::Player); // not visible in the opponent's part of the split screen
    const auto renderer = _object.Add<Engine::MeshRenderer>();
    renderer->Shape = b.Take();
    renderer->CastsShadow = true;
    renderer->Bones = [this] { return joints(); };
}

void Flock::Settle() {
    _isWatching = _isBeforeBall = false;
    _flown = -1;
    Chance chance(++_balls);
    auto spots = std::to_array(InSight);
    for (std::size_t i = 0; i < Seen; ++i) {
        std::swap(spots[i], spots[static_cast<std::size_t>(chance(static_cast<float>(i), std::size(InSight) - 0.01f))]);
        _birds[i].Home = spots[i].OnGrass();
        _birds[i].Turn = spots[i].Turn;
    }
    for (Bird& bird : _birds) {
        bird.Wheels = {bird.Home.X < 0 ? -24.f : 24.f, 11, -40};
        bird.Delay = chance(0.05f, 0.45f);
    }
}
void Flock::FlyUp() {
    if (_flown < 0) _flown = 0;
    _isWatching = false;
}

void Flock::sitBefore(Vector3 ball) {
    const float boundary = StadiumSceneReferences::Place()->Description()->Boundary;
    const Vector3 bat{0, 0, Logic::Pitch::StumpsZ - Stadium::Middle};
    const Vector3 ahead = ((ball - bat) * Vector3{1, 0, 1}).Normalised(), right{ahead.Z, 0, -ahead.X};
    Chance chance(_balls);
    for (std::size_t i = 0; i < Seen; ++i) {
        const float side = i == 0 ? -1.f : 1.f; // most birds are on the right, because the number of runs is shown on the left
        // Each bird has its own lane and flies away from the others, because two birds at the same position would look like one bird with four wings.
        const float lane = static_cast<float>(i), apart = std::max(lane, 1.f); // the first two birds sit opposite each other
        const float along = Dot(bat, ahead), out = boundary - 6 - 5 * apart - chance(-1.5f, 1.5f);
        const float way = std::sqrt(along * along - Dot(bat, bat) + out * out) - along; // from the bat to `out` metres from the field's middle
        _birds[i].Home = bat + ahead * way + right * (side * (2.4f + 2.2f * apart + chance(-0.5f, 0.5f)));
        _birds[i].Wheels = _birds[i].Home + right * (side * (3 + 3 * lane)) + ahead * (11 - 3 * lane) + Vector3{0, 5, 0};
        _birds[i].Turn = chance(0, 360);
        _birds[i].Delay = Never;
    }
}

void Flock::SeeFrom(const Engine::Camera& camera, Vector3 ball) {
    constexpr float Most = 0.05f; // maximum size of a bird, relative to the width of the camera's image
    constexpr float Near = 10, Shy = 6; // distances in metres: at `Near` from the ball, all birds have taken off, the shyest at `Near` + `Shy`
    const Vector3 middle{0, 0, Stadium::Middle};
    const Vector3 eye = camera.Object().Position();
    const bool isAtBat = StadiumSceneReferences::IsBehindBatter(eye);
    _eye = eye - middle;
    if (_flown >= 0 && !isAtBat && !std::exchange(_isBeforeBall, true)) sitBefore(ball - middle);
    for (Bird& bird : _birds)
        if (bird.Delay == Never && (ball - middle - bird.Home).Length() < Near + Shy * bird.Moment) bird.Delay = _flown;
    _right = camera.Object().Rotation() * Vector3{1, 0, 0};
    // Flying birds cast shadows only in the batter's view. From other positions, their shadows look like holes in the grass.
    _object.Get<Engine::MeshRenderer>()->CastsShadow = _flown < 0 || isAtBat;
    _least = 1 / (2 * Most * std::tan(camera.FieldOfView() * Engine::DegreesToRadians / 2) * Engine::Display().Shape());
}

float Flock::shown(Vector3 place, float wide) const {
    const Vector3 way = place - _eye;
    return smooth(1, 1.25f, way.Length() / (wide * _least)) * smooth(0.07f, 0.12f, std::abs(Dot(way.Normalised(), _right)));
}

void Flock::OnFrame(float seconds) {
    if (_flown >= 0) _flown += seconds;
    if (!_isWatching) _picking += seconds;
    _looking = std::clamp(_looking + (_isWatching ? seconds : -seconds) * 5, 0.f, 1.f);
}

/// Pose on the grass: the bird walks, pecks and looks around.
Matrix4 Flock::onGrass(const Bird& bird) const {
    const float time = _picking + 40 * bird.Moment, turn = std::fmod(0.4f * time, 1.f), pecks = smooth(0.6f, 0.65f, turn) * smooth(0.95f, 0.9f, turn);
    const Vector3 steps{std::sin(0.4f * time), 0, std::cos(0.31f * time)};
    const float down = pecks * (34 + 12 * std::sin(18 * time)) * (1 - _looking);
    return turned(bird.Home + steps * 0.15f, {down - 4, bird.Turn + 20 * std::sin(0.33f * time), 0}, bird.Size);
}

/// Position in flight: up and away from the pitch, then in circles in front of the stands, slowly rising.
Vector3 Flock::way(const Bird& bird, float flown) const {
    constexpr float Arrives = 3.6f; // seconds until the bird circles
    const float side = bird.Home.X < 0 ? -1.f : 1.f, round = 4 * bird.Moment + 0.85f * flown, wide = 7 + 2 * bird.Moment;
    const Vector3 wheels = bird.Wheels + Vector3{0, 0.9f * flown + 3 * bird.Moment, 0} + Vector3{std::cos(round), 0, side * std::sin(round)} * wide;
    const float there = std::min(flown / Arrives, 1.f), along = smooth(0, 1, there);
    const Vector3 from = onGrass(bird).Point({});
    return {std::lerp(from.X, wheels.X, along), std::lerp(from.Y, wheels.Y, std::pow(there, 0.9f)), std::lerp(from.Z, wheels.Z, along)};
}

/// Adds the joints of a bird that has taken off `flown` seconds ago.
void Flock::addFlying(std::vector<Matrix4>& joints, const Bird& bird, float flown) const {
    // The body points upwards less steeply than the bird flies. Otherwise, it would seem to hang upright in the air.
    // `Ahead`: seconds over which the direction of flight is measured; `Climbs`: factor for the climb; `Leans`: degrees by which the head is lowered
    constexpr float Ahead = 0.3f, Climbs = 0.3f, Leans = 28;
    const Vector3 place = way(bird, flown), next = way(bird, flown + Ahead), ahead = (next - place) * Vector3{1, Climbs, 1};
    const Vector3 later = way(bird, flown + 2 * Ahead) - next;
    // The bird leans into curves, depending on its speed.
    const float turns = std::remainder(std::atan2(later.X, later.Z) - std::atan2(ahead.X, ahead.Z), FullTurn) / Ahead;
    const float banks = std::atan(turns * later.Length() / Ahead / 9.8f) / Engine::DegreesToRadians;
    const Quaternion turn = Quaternion::Looking(ahead.Normalised()) * Quaternion::FromAngles({Leans, 0, 0}) * Quaternion::FromAngles({0, 0, -banks});
    const Matrix4 body = Matrix4::Placed(place, turn, Vector3{1, 1, 1} * (bird.Size * shown(place, 0.7f * bird.Size)));
    // Each bird beats its wings in its own rhythm and glides at times. The outer part of the wing follows the inner one.
    const float own = FullTurn * bird.Moment, beat = (32 + 9 * bird.Moment) * flown + 1.5f * std::sin(1.3f * flown + own) + own;
    const float beats = 1 - smooth(0.2f, 0.6f, std::sin(1.9f * flown + own)) * smooth(1.5f, 2, flown);
    addJoints(joints, body, std::min(flown * 8, 1.f), std::lerp(16.f, 10 + 46 * std::sin(beat), beats),
              std::lerp(-20.f, -16 - 34 * std::cos(beat), beats));
}

std::vector<Matrix4> Flock::joints() const {
    std::vector<Matrix4> joints;
    for (std::size_t i = 0; i < _birds.size(); ++i) {
        const Bird& bird = _birds[i];
        const float flown = _flown - bird.Delay;
        const std::size_t first = joints.size();
        if (flown > 0) {
            addFlying(joints, bird, flown);
        } else {
            const Matrix4 body = onGrass(bird);
            addJoints(joints, body * Matrix4::Placed({}, {}, Vector3{1, 1, 1} * shown(body.Point({}), 0.5f * bird.Size)), 0, 0, 0);
        }
        // The mesh contains the birds at their resting positions, so each joint's matrix begins with the inverse of that position.
        joints[first] = joints[first] * _toRest[i];
        for (const float side : {-1.f, 1.f}) {
            const std::size_t arm = first + (side < 0 ? 1 : 3);
            const Matrix4 back = turned(Shoulder * Vector3{-side, -1, -1}, {}) * _toRest[i];
            joints[arm] = joints[arm] * back;
            joints[arm + 1] = joints[arm + 1] * turned(Wrist * Vector3{-side, -1, -1}, {}) * back;
        }
    }
    return joints;
}

}
