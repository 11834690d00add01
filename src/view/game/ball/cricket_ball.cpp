#include "view/game/ball/cricket_ball.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "view/game/stadium/stadium.h"

namespace View {

static const Engine::Components::Known<CricketBall> knownCricketBall("CricketBall");

static constexpr float Radius = 0.07f;

void CricketBall::OnCreate() {
    const auto place = Engine::Scenes::Find("Stadium");
    const auto stadium = place.Exists() ? place.Get<Stadium>() : nullptr;
    const bool isWhite = stadium && stadium->Description()->IsNight;
    Engine::MeshBuilder b;
    b.Tint = isWhite ? Engine::Colour{1, 1, 0.96f} : Engine::Colour{0.85f, 0.12f, 0.10f};
    b.Ball(Radius, 12);
    b.Tint = isWhite ? Engine::Colour{0.25f, 0.45f, 0.25f} : Engine::Colour{1, 0.95f, 0.85f};
    b.Place = Engine::Matrix4::Placed({0, -0.008f, 0}, {}, {1, 1, 1});
    b.Turned({{Radius + 0.001f, 0}, {Radius + 0.001f, 0.016f}}, 12);
    auto renderer = _object.Get<Engine::MeshRenderer>();
    if (!renderer) renderer = _object.Add<Engine::MeshRenderer>();
    renderer->Shape = b.Take();
    renderer->Shading()->Set("_Zing", 1);
    renderer->CastsShadow = _castsShadow;
    renderer->Outline = 1.5f; // stands out before an evening's sky too
}

void CricketBall::ShowFrom(const Engine::Camera& camera) {
    constexpr float Smallest = 0.034f, Largest = 0.09f; // of the picture's height; small pictures need more
    const auto moving = _object.Parent();
    const auto place = moving.ToWorld();
    const float seen = 2 * std::tan(camera.FieldOfView() * Engine::DegreesToRadians / 2) * (camera.Object().Position() - place.Point({})).Length();
    const float inLife = 2 * Radius * place.Direction({1, 0, 0}).Length(), least = Smallest / std::sqrt(camera.Area().W) * seen;
    const float scale = std::min(std::max(inLife, least), Largest * seen) / inLife;
    _object.SetLocalScale(Engine::Vector3{1, 1, 1} * scale);
    const Engine::Vector3 up{0, Radius * std::max(scale - 1, 0.f), 0};
    _object.SetLocalPosition(moving.Rotation().Inverse() * up);
}

void CricketBall::ShowAsItIs() {
    _object.SetLocalScale({1, 1, 1});
    _object.SetLocalPosition({});
}

}
