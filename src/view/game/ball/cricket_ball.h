#pragma once
#include "engine/world/camera.h"

namespace View {

/// A ball with its seam: red by day, white under floodlights. Larger than life. Stands below the object that moves.
class CricketBall final : public Engine::Component {
public:
    /// Larger far away, so that it is never lost, and smaller right before the lens. It still lies on the grass, and no stand hides it.
    void ShowFrom(const Engine::Camera& camera);
    /// It has come down in the crowd, which throws it up until the next ball.
    void Catch() { _isCaught = true; }
    /// When something else is looked at: a large one would hang in the air beside it.
    void ShowAsItIs();

private:
    void OnCreate() override;
    void OnHide() override { _isCaught = false; }
    /// Or half of it is lost where it comes down. `up`: at least so much above `place`.
    void standOnGround(Engine::Vector3 place, float up);

    /// Of the sun.
    Engine::Field<bool> _castsShadow{this, "CastsShadow", true};
    bool _isCaught = false;
    float _caughtFor = 0;
};

}
