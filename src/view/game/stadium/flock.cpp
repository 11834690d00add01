#include "view/game/stadium/flock.h"
#include "view/game/game_physical.h"
#include "view/game/stadium/stadium_building.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

static const Engine::Components::Known<Flock> knownFlock("Flock");

namespace {

constexpr int JointsABird = 3; // body and wings
constexpr Vector3 Shoulder{0.07f, 0.2f, 0.05f};

float smooth(float from, float to, float at) {
    const float part = std::clamp((at - from) / (to - from), 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

Matrix4 turned(Vector3 place, Vector3 angles, float size = 1) {
    return Matrix4::Placed(place, Quaternion::FromAngles(angles), Vector3{1, 1, 1} * size);
}

/// Stands on the origin and looks along +z, its wings spread.
void pigeon(MeshBuilder& b, const Matrix4& at, Colour feathers, int joint) {
    const Colour neck = Colour::Mix(feathers, {0.10f, 0.30f, 0.32f}, 0.6f), dark = Shade(feathers, 0.45f);
    b.Bone = joint;
    b.Tint = feathers;
    b.Place = at * turned({0, 0.15f, 0}, {70, 0, 0});
    b.Turned({{0, -0.2f}, {0.095f, -0.05f}, {0.1f, 0.06f}, {0.06f, 0.15f}}, 7);
    b.Tint = neck;
    b.Place = at * turned({0, 0.17f, 0.1f}, {16, 0, 0});
    b.Turned({{0.072f, 0}, {0.046f, 0.09f}}, 6);
    b.Tint = Shade(feathers, 0.82f);
    b.Turned({{0.046f, 0.09f}, {0.052f, 0.12f}, {0.04f, 0.155f}, {0, 0.17f}}, 6);
    const auto sheet = [&](Vector3 a, Vector3 c, Vector3 d, Vector3 e) {
        b.Face(a, c, d, e);
        b.Face(e, d, c, a);
    };
    b.Place = at;
    b.Tint = {0.95f, 0.72f, 0.42f};
    sheet({-0.018f, 0.285f, 0.18f}, {0, 0.28f, 0.25f}, {0, 0.28f, 0.25f}, {0.018f, 0.285f, 0.18f});
    b.Tint = dark;
    sheet({-0.035f, 0.11f, -0.13f}, {-0.07f, 0.07f, -0.33f}, {0.07f, 0.07f, -0.33f}, {0.035f, 0.11f, -0.13f});
    for (const float side : {-1.f, 1.f}) {
        ++b.Bone;
        b.Place = at * turned(Shoulder * Vector3{side, 1, 1}, {});
        const auto point = [side](float out, float ahead) { return Vector3{side * out, 0, ahead}; };
        b.Tint = Shade(feathers, 1.12f);
        sheet(point(0, -0.11f), point(0, 0.07f), point(0.2f, 0.09f), point(0.2f, -0.11f));
        b.Tint = dark;
        sheet(point(0.2f, -0.11f), point(0.2f, 0.09f), point(0.4f, -0.04f), point(0.37f, -0.12f));
    }
}

/// The wings on the sides of a body: `spread` 0 folded, 1 flying; `beat`: degrees above level.
void addJoints(std::vector<Matrix4>& joints, const Matrix4& body, float spread, float beat) {
    joints.push_back(body);
    for (const float side : {-1.f, 1.f}) {
        const float folded = 1 - spread; // back along the body
        joints.push_back(body * turned(Shoulder * Vector3{side, 1, 1}, {-18 * folded, 0, 0}) *
                         turned({}, {-66 * folded, side * 86 * folded, side * beat * spread}));
    }
}

}

void Flock::OnCreate() {
    /// Where the batting view shows a few of them together: to the side and away, as parts of the distance and in metres.
    struct Group {
        float Aside, Away, Wide;
        int Count;
    };
    constexpr Group Groups[] = {{-0.52f, 15.5f, 1.3f, 5}, {0.53f, 17.5f, 1.5f, 6}, {-0.33f, 33, 3, 5}, {0.36f, 37, 3, 4}};
    constexpr Colour Feathers[] = {{0.42f, 0.47f, 0.56f}, {0.52f, 0.57f, 0.64f}, {0.36f, 0.40f, 0.48f}, {0.50f, 0.42f, 0.38f}};
    constexpr Vector3 eye = StadiumSceneReferences::BattingEye;
    const float light = _object.Parent().Parent().Get<Stadium>()->Description()->IsNight ? 0.6f : 1; // then the ball is white
    Chance chance(23);
    MeshBuilder b;
    for (const Group& group : Groups)
        for (int i = 0; i < group.Count; ++i) {
            const Vector3 middle{-group.Aside * group.Away, 0, eye.Z - group.Away - Stadium::Middle};
            const Bird bird{middle + Vector3{chance(-1, 1), 0, chance(-1.6f, 1.6f)} * group.Wide, chance(0, 360), chance(0, 1), chance(0.05f, 0.45f),
                            chance(1.15f, 1.4f)};
            const Matrix4 rest = Placed(bird.Home);
            pigeon(b, rest, Shade(Feathers[_birds.size() % std::size(Feathers)], light), JointsABird * static_cast<int>(_birds.size()));
            _toRest.push_back(rest.Inverse());
            _birds.push_back(bird);
        }
    _object.SetLayer(MatchLayers::Player); // the other side's picture is small
    const auto renderer = _object.Add<Engine::MeshRenderer>();
    renderer->Shape = b.Take();
    renderer->CastsShadow = true;
    renderer->Bones = [this] { return joints(); };
}

void Flock::Settle() {
    _isWatching = false;
    _flown = -1;
}
void Flock::FlyUp() {
    if (_flown < 0) _flown = 0;
}

void Flock::OnFrame(float seconds) {
    if (_flown >= 0) _flown += seconds;
    if (!_isWatching) _picking += seconds;
    _looking = std::clamp(_looking + (_isWatching ? seconds : -seconds) * 5, 0.f, 1.f);
}

/// A few steps, a few pecks, and a look round.
Matrix4 Flock::onGrass(const Bird& bird) const {
    const float time = _picking + 40 * bird.Moment, turn = std::fmod(0.4f * time, 1.f), pecks = smooth(0.35f, 0.4f, turn) * smooth(0.95f, 0.9f, turn);
    const Vector3 steps{std::sin(0.4f * time), 0, std::cos(0.31f * time)};
    const float down = pecks * (34 + 16 * std::sin(18 * time)) * (1 - _looking);
    return turned(bird.Home + steps * 0.5f, {down - 8, bird.Turn + 50 * std::sin(0.33f * time), 0}, bird.Size);
}

/// Up and away from the pitch, then round and round before the stands, and higher at last.
Vector3 Flock::way(const Bird& bird, float flown) const {
    constexpr float Arrives = 3.6f;
    const float side = bird.Home.X < 0 ? -1.f : 1.f, round = 1.5f * bird.Moment + 0.85f * flown, wide = 7 + 5 * bird.Delay;
    const Vector3 wheels = Vector3{side * 24, 11 + 0.9f * flown + 3 * bird.Moment, -40} + Vector3{std::cos(round), 0, side * std::sin(round)} * wide;
    const float there = std::min(flown / Arrives, 1.f), along = smooth(0, 1, there);
    const Vector3 from = onGrass(bird).Point({});
    return {std::lerp(from.X, wheels.X, along), std::lerp(from.Y, wheels.Y, std::pow(there, 0.9f)), std::lerp(from.Z, wheels.Z, along)};
}

std::vector<Matrix4> Flock::joints() const {
    std::vector<Matrix4> joints;
    for (std::size_t i = 0; i < _birds.size(); ++i) {
        const Bird& bird = _birds[i];
        const float flown = _flown - bird.Delay;
        const std::size_t first = joints.size();
        if (flown <= 0) {
            addJoints(joints, onGrass(bird), 0, 0);
        } else {
            const Vector3 place = way(bird, flown), ahead = way(bird, flown + 0.05f) - place;
            const Matrix4 body = Matrix4::Placed(place, Quaternion::Looking(ahead.Normalised()), Vector3{1, 1, 1} * bird.Size);
            addJoints(joints, body, std::min(flown * 8, 1.f), 12 + 48 * std::sin(40 * flown + 6 * bird.Moment));
        }
        // The mesh lies where the birds rest.
        joints[first] = joints[first] * _toRest[i];
        for (const float side : {-1.f, 1.f}) {
            Matrix4& wing = joints[first + (side < 0 ? 1 : 2)];
            wing = wing * turned(Shoulder * Vector3{-side, -1, -1}, {}) * _toRest[i];
        }
    }
    return joints;
}

}
