#pragma once
#include "engine/world/camera.h"

namespace View {

/// A disc or a ring on the ground, such as the shadow below a ball.
class GroundMark final : public Engine::Component {
private:
    void OnCreate() override;

    Engine::Field<float> _radius{this, "Radius", 0.1f};
    /// Width of the ring; 0: a full disc.
    Engine::Field<float> _ring{this, "Ring", 0.f};
    Engine::Field<Engine::Colour> _tint{this, "Tint", Engine::Colour{0, 0, 0, 0.4f}};
    /// True: fades out towards the edge.
    Engine::Field<bool> _isSoft{this, "Soft", false};
    /// True: visible through objects in front of it.
    Engine::Field<bool> _isNeverHidden{this, "IsNeverHidden", false};
};

/// A vertical line from the mark below a ball towards the ball. Faces along the pitch, and is visible through figures.
class PlumbLine final : public Engine::Component {
public:
    void ReachUp(float metres) { _object.SetLocalScale({1, metres, 1}); }

private:
    void OnCreate() override;

    Engine::Field<float> _width{this, "Width", 0.03f};
    Engine::Field<Engine::Colour> _tint{this, "Tint", Engine::Colour{}};
};

}
