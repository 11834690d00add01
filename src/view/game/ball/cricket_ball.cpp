#include "view/game/ball/cricket_ball.h"
#include "engine/core/app.h"
#include "engine/render/mesh_builder.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

static const Engine::Components::Known<CricketBall> knownCricketBall("CricketBall");

using Engine::Colour;
using Engine::Vector3;

static constexpr float Radius = 0.07f; // metres
static constexpr float Rim = 1.13f, OuterRim = 1.26f; // radii of the rings around the ball, relative to `Radius`
static constexpr float Low = 0.6f; // metres; a ball below this height counts as rolling, because rolling balls bounce a little
/// Values of the shader property `_Nearer`, which draws the ball over the bat. `BeforeTheSwing`: for the bowled ball; `BeforeTheBat`: minimum for
/// the hit ball while the camera is behind the batter.
static constexpr float BeforeTheSwing = 0.14f, BeforeTheBat = 0.07f;

void CricketBall::OnCreate() {
    const bool isWhite = StadiumSceneReferences::HasWhiteBall();
    const Colour dark = isWhite ? Colour{0.8f, 0.82f, 0.92f} : Colour{0.55f, 0, 0.07f},
                 leather = isWhite ? Colour{1, 1, 0.97f} : Colour{0.93f, 0.06f, 0.08f}, highlight = isWhite ? Colour{} : Colour{1, 0.62f, 0.52f};
    Engine::MeshBuilder b;
    b.Ball(Radius, 18);
    b.Repaint([&](const Engine::MeshVertex& corner) { // fixed lighting, because the stadium's lights would make a red ball look orange
        const Vector3 out = corner.Normal.Normalised();
        const float light = 0.7f * out.Y - 0.4f * out.X + 0.59f * std::abs(out.Z);
        return light < 0.5f ? Colour::Mix(dark, leather, std::max(0.f, (light + 0.4f) / 0.9f))
                            : Colour::Mix(leather, highlight, std::max(0.f, light - 0.8f) * 5);
    });
    b.Tint = isWhite ? Colour{0.85f, 0.1f, 0.12f} : Colour{1, 0.95f, 0.85f};
    b.Place = Engine::Matrix4::Placed({}, Engine::Quaternion::FromAngles({-14, 0, -24}), {1, 1, 1});
    b.Turned({{Radius * 1.01f, -0.007f}, {Radius * 1.01f, 0.007f}}, 18);
    for (const float side : {-90.f, 90.f}) { // on each side, a bright ring and a dark ring make the ball visible in front of trees and shirts
        b.Place = Engine::Matrix4::Placed({}, Engine::Quaternion::FromAngles({side, 0, 0}), {1, 1, 1});
        b.Tint = isWhite ? Colour{1, 0.72f, 0.2f} : Colour{};
        b.Turned({{Radius * Rim, 0}, {Radius * 0.9f, 0}}, 24);
        b.Tint = {0.05f, 0.05f, 0.11f};
        b.Turned({{Radius * OuterRim, 0}, {Radius * Rim, 0}}, 24);
    }
    const auto renderer = _object.Add<Engine::MeshRenderer>();
    renderer->Shape = b.Take();
    renderer->Shading()->Look = "Unlit";
}

/// Returns where to draw the ball. The stands would hide a ball behind the boards, so it is drawn where the line of sight crosses the boards.
static Vector3 beforeTheStands(Vector3 eye, Vector3 ball) {
    constexpr float Before = Stadium::BoardsDistance - 0.2f; // from the boundary
    const auto stadium = StadiumSceneReferences::Place();
    if (!stadium.Exists()) return ball;
    const Vector3 way = ball - eye;
    const float radius = stadium->Description()->Boundary + Before, x = eye.X, z = eye.Z - Stadium::Middle;
    const float a = way.X * way.X + way.Z * way.Z, b = x * way.X + z * way.Z, c = x * x + z * z - radius * radius;
    return a > 0 && c < 0 ? eye + way * std::min(1.f, (std::sqrt(b * b - a * c) - b) / a) : ball;
}

/// Height in metres that the camera's image covers at a distance of `away` metres.
static float heightSeen(const Engine::Camera& camera, float away) { return 2 * std::tan(camera.FieldOfView() * Engine::DegreesToRadians / 2) * away; }

/// Diameter of a ball that isn't enlarged, in metres. `moving`: the object that contains the ball.
static float diameterIn(const Engine::SceneObject& moving) { return 2 * Radius * moving.ToWorld().Direction({1, 0, 0}).Length(); }

/// Returns the factor by which the ball is enlarged or reduced. `away`: its distance from the camera in metres; `inLife`: its real diameter.
static float scaleFor(const Engine::Camera& camera, float away, float inLife, bool isFollowed) {
    // Minimum and maximum sizes of the ball, relative to the height of the camera's image. The minimum is larger if the image covers only part of the
    // screen's height.
    constexpr float Least = 0.034f, LeastFarAway = 0.07f, Most = 0.09f;
    // Distances from the camera in metres. In the batter's view, the minimum size grows from `Least` at `Near` to `LeastFarAway` at `Far`, so that
    // the ball doesn't suddenly change its size at the bat.
    constexpr float Near = 9, Far = 20;
    const float share = isFollowed ? LeastFarAway : Least + (LeastFarAway - Least) * std::clamp((away - Near) / (Far - Near), 0.f, 1.f);
    const float seen = heightSeen(camera, away), least = share / std::sqrt(camera.Area().W) * seen;
    return std::min(std::max(inLife, least), Most * seen) / inLife;
}

void CricketBall::ShowFrom(const Engine::Camera& camera, bool isFollowed) {
    const auto moving = _object.Parent();
    const Vector3 eye = camera.Object().Position(), place = beforeTheStands(eye, moving.Position());
    const float inLife = diameterIn(moving), scale = scaleFor(camera, (eye - place).Length(), inLife, isFollowed);
    turnTo(camera);
    resize(scale);
    if (_isCaught) _caughtFor += Engine::App::FrameSeconds();
    const float thrown = 3 * std::abs(std::sin(5 * _caughtFor)); // height to which spectators throw a caught ball, in radii of the ball
    const float radius = inLife / 2, raised = radius * std::max(scale - 1, 0.f); // keeps the lower edge of an enlarged ball at its real height
    standOnGround(place, raised + thrown * radius * scale);
    shine(camera, isFollowed);
    constexpr float Glow = 4.5f; // how far the glow reaches below the ball's centre, in radii of the ball
    const float belowGround = Glow * radius * scale - _object.Position().Y;
    // Draws the glow closer to the camera, so that the ground doesn't hide the glow's lower part.
    const float glowNearer = std::max(belowGround, 0.f) / std::max(eye.Y, 1.f);
    // Draws the ball over its trail, which leads towards the camera.
    bringNearer(glowNearer, glowNearer + std::clamp(0.05f * (scale - 1), isFollowed ? 0.15f : BeforeTheBat, 0.25f));
}

void CricketBall::bringNearer(float glow, float ball) {
    _object.Get<Engine::MeshRenderer>()->Shading()->Set("_Nearer", ball);
    if (const auto trail = _object.Get<Engine::Trail>(); trail.Exists()) trail->Nearer = glow;
}

void CricketBall::ShowAside(const Engine::Camera& camera) {
    constexpr float Most = 0.03f; // maximum size of the ball, relative to the height of the camera's image
    const Vector3 place = _object.Parent().Position();
    turnTo(camera);
    resize(std::min(1.f, Most * heightSeen(camera, (camera.Object().Position() - place).Length()) / diameterIn(_object.Parent())));
    if (const auto trail = _object.Get<Engine::Trail>(); trail.Exists()) trail->Clear();
    setRolling(false);
    standOnGround(place, 0);
    bringNearer(0, 0);
}

void CricketBall::turnTo(const Engine::Camera& camera) { _object.SetRotation(camera.Object().Rotation()); }

void CricketBall::resize(float scale) {
    _object.SetLocalScale(Vector3{1, 1, 1} * scale);
    if (_shadow.IsSet) placeShadow(scale);
}

void CricketBall::placeShadow(float scale) {
    constexpr float Above = 0.02f;
    const Vector3 place = _object.Parent().Position();
    _shadow->SetPosition({place.X, Above, place.Z});
    _shadow->SetAngles({});
    _shadow->SetLocalScale(Vector3{1, 1, 1} * scale);
    // `High` and `Highest`: heights of the ball in metres; the others: opacities of the shadow. Between `Low` and `High`, the shadow is fainter while
    // the ball glows.
    constexpr float Faint = 0.4f, Dark = 0.9f, High = 3, Pale = 0.55f, Highest = 14;
    const auto renderer = _shadow->Get<Engine::MeshRenderer>();
    // below a high ball, a dark shadow would look like a hole in the grass
    const float far = std::clamp((place.Y - High) / (Highest - High), 0.f, 1.f);
    const bool isLow = place.Y < Low; // if so, the shadow is drawn over the glow, to show that the ball is on the grass
    renderer->Tint = Colour{}.WithAlpha(isLow ? Dark : std::clamp(place.Y / High, std::lerp(Dark, Faint, _light), 1.f) * std::lerp(1.f, Pale, far));
    renderer->Shading()->Set("_Farther", isLow ? -1.f : 20.f);
}

/// Updates the tail, the glow and the flying grass. When the ball stops, its tail fades out and its glow dims. If a spectator catches the ball, the
/// glow fades out completely.
void CricketBall::shine(const Engine::Camera& camera, bool isFollowed) {
    // `Slow`: a ball below this speed, in metres per second, counts as stopped. Changes of `_light` per second: `GoesOut` after the ball has stopped,
    // otherwise `Change`.
    constexpr float Slow = 1, Change = 3, GoesOut = 1.2f;
    // `Tail`: length of the tail, relative to the height of the camera's image; `Still`: brightness of the glow after the ball has stopped, 0..1
    constexpr float Tail = 0.3f, Still = 0.3f;
    const auto trail = _object.Get<Engine::Trail>();
    const float seconds = Engine::App::FrameSeconds();
    if (!trail.Exists() || seconds <= 0) return;
    const Vector3 place = _object.Parent().Position();
    const bool isAlive = !_isCaught && (!_lastPlace || (place - *_lastPlace).Length() > Slow * seconds);
    _lastPlace = place;
    _light = std::clamp(_light + (isAlive ? Change : _isCaught ? -Change : -GoesOut) * seconds, 0.f, 1.f);
    trail->Light = _isCaught ? _light : Still + (1 - Still) * _light;
    trail->SeeFrom(camera.Object().Position(), isFollowed ? Tail * _light * camera.FieldOfView() * Engine::DegreesToRadians : 0);
    setRolling(isAlive && place.Y < Low);
}

void CricketBall::setRolling(bool isRolling) {
    if (std::exchange(_isRolling, isRolling) == isRolling || !_clippings.IsSet) return;
    isRolling ? _clippings->Play() : _clippings->Stop();
}

void CricketBall::OnHide() {
    _isCaught = _isRolling = false;
    _caughtFor = _bowledFor = 0;
    _lastPlace = {};
    _light = 1;
}

void CricketBall::ShowToBatter() {
    constexpr float InTheHand = 0.4f, Grows = 0.2f; // `InTheHand`: scale at the release; `Grows`: seconds until full size
    _bowledFor += Engine::App::FrameSeconds();
    _object.SetLocalScale(Vector3{1, 1, 1} * std::lerp(InTheHand, 1.f, std::min(_bowledFor / Grows, 1.f)));
    _object.SetRotation(Engine::Quaternion::FromAngles({0, 180, 0})); // faces the batter
    standOnGround(_object.Parent().Position(), 0);
    bringNearer(0, BeforeTheSwing);
}

void CricketBall::standOnGround(Vector3 place, float up) {
    const float radius = Radius * OuterRim * _object.ToWorld().Direction({1, 0, 0}).Length();
    _object.SetPosition(place + Vector3{0, std::max(up, radius - place.Y), 0});
}

}
