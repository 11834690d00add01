#pragma once
#include "engine/world/effects.h"
#include "view/game/game_physical.h"

namespace View {

using Engine::Field;

/// The trail of a swinging bat. The first bone moves with the blade; the other four follow, each a little later than the previous one. The trail
/// disappears after the swing, but its object stays active until the ball is over or the batter leaves the image.
class BatTrail final : public Engine::Effect {
public:
    Engine::MeshDraw Draw() const override;
    /// Stores the blade's position and moves the other bones.
    void Step();

private:
    void OnShow() override;
    void OnHide() override { StopRoutines(); }
    Engine::Routine follow();

    Field<Engine::SceneObject> TrailBone1{this, "TrailBone1"}, TrailBone2{this, "TrailBone2"}, TrailBone3{this, "TrailBone3"},
        TrailBone4{this, "TrailBone4"}, TrailBone5{this, "TrailBone5"};
    Field<float> Steps{this, "Steps", 5.f}, Length{this, "Length", 1.f};
    /// Width of the trail in metres: the length of the blade, along the bones' y axis.
    Field<float> _width{this, "Width", 0.5f};
    Field<Engine::Colour> _tint{this, "Tint", Engine::Colour{1, 1, 1, 0.6f}};
    struct Sample {
        Vector3 Position;
        Engine::Quaternion Rotation;
    };
    std::vector<Sample> _samples; // positions of the blade, oldest first; empty after the swing
    mutable Engine::Ref<Engine::Mesh> _mesh;
};

/// Rotates its object towards a moving target, with a delay.
class LookAtTarget final : public Engine::Component {
private:
    void OnFrame(float seconds) override;

    Field<Engine::SceneObject> _target{this, "_target"};
    Field<float> _speed{this, "_speed", 0.5f};
    Vector3 _lookAtTarget;
};

class BatTrailPhysical final : public GamePhysical {
public:
    explicit BatTrailPhysical(Tech::Scope& scope, std::string name = "BatTrailPhysical") : GamePhysical(scope, std::move(name)) {}
    void SetTrailActive(bool active) { SetActive(active); }

private:
    Tech::AssetKey TemplateKey() const override;
};

}
