/*
 * Builds the ball's mesh once, in colours that depend on the stadium, and later scales the ball by
 * its distance from the viewer. Without a stadium, the ball is red.
 */
#include "view/game/cricket_ball.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "view/game/stadium.h"

namespace View {

static const Engine::Components::Known<CricketBall> known("CricketBall");

void CricketBall::OnCreate() {
    const auto place = Engine::Scenes::Find("Stadium");
    const auto stadium = place.Exists() ? place.Get<Stadium>() : nullptr;
    const bool isWhite = stadium && stadium->Description()->IsNight;
    Engine::MeshBuilder b;
    b.Tint = isWhite ? Engine::Colour{1, 1, 0.96f} : Engine::Colour{0.85f, 0.12f, 0.10f};
    b.Ball(0.07f, 12);
    b.Tint = isWhite ? Engine::Colour{0.25f, 0.45f, 0.25f} : Engine::Colour{1, 0.95f, 0.85f};
    b.Place = Engine::Matrix4::Placed({0, -0.008f, 0}, {}, {1, 1, 1});
    // The ring is 0.016 high and begins at -0.008, so it lies around the middle; its radius
    // exceeds the ball's by 0.001, which keeps it visible.
    b.Turned({{0.071f, 0}, {0.071f, 0.016f}}, 12);
    auto renderer = _object.Get<Engine::MeshRenderer>();
    if (!renderer) renderer = _object.Add<Engine::MeshRenderer>();
    renderer->Shape = b.Take();
    renderer->Shading()->Set("_Zing", 1);
    renderer->CastsShadow = true;
}

void CricketBall::ShowFrom(Engine::Vector3 eye) {
    // Size 1 up to a distance of 20, 3 at 60, and 5 from 100 on.
    _object.SetLocalScale(Engine::Vector3{1, 1, 1} * std::clamp((eye - _object.Position()).Length() / 20, 1.f, 5.f));
}

}
