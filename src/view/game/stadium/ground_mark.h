#pragma once
#include "engine/world/camera.h"

namespace View {

/// A disc or a ring on the ground, as below a ball.
class GroundMark final : public Engine::Component {
private:
    void OnCreate() override;

    Engine::Field<float> _radius{this, "Radius", 0.1f};
    /// How wide its rim is; 0: a full disc.
    Engine::Field<float> _ring{this, "Ring", 0.f};
    Engine::Field<Engine::Colour> _tint{this, "Tint", Engine::Colour{0, 0, 0, 0.4f}};
    /// Gone towards its edge.
    Engine::Field<bool> _isSoft{this, "Soft", false};
    /// Seen through whoever stands before it.
    Engine::Field<bool> _isNeverHidden{this, "IsNeverHidden", false};
};

/// Stands on such a mark and reaches up to what that belongs to. Seen from along the pitch, through whoever stands there.
class PlumbLine final : public Engine::Component {
public:
    void ReachUp(float metres) { _object.SetLocalScale({1, metres, 1}); }

private:
    void OnCreate() override;

    Engine::Field<float> _width{this, "Width", 0.03f};
    Engine::Field<Engine::Colour> _tint{this, "Tint", Engine::Colour{}};
};

}
