#pragma once
#include "engine/world/camera.h"

namespace View {

/// A ball with its seam: red by day, white under floodlights. Larger than life. Stands below the object that moves.
class CricketBall final : public Engine::Component {
public:
    /// Larger far away, so that it is never lost, and smaller right before the lens. It still lies on the grass, and neither stand nor ground
    /// cuts into its light, which it has while it moves.
    void ShowFrom(const Engine::Camera& camera);
    /// When something else is looked at: a large one would hang in the air beside it.
    void ShowAside(const Engine::Camera& camera);
    /// It has come down in the crowd, which throws it up until the next ball.
    void Catch() { _isCaught = true; }
    /// To the batter.
    void ShowAsItIs();

private:
    void OnCreate() override;
    void OnHide() override;
    /// Or half of it is lost where it comes down. `up`: at least so much above `place`.
    void standOnGround(Engine::Vector3 place, float up);
    void turnTo(const Engine::Camera& camera, float scale);
    void shine(Engine::Vector3 place);
    void bringNearer(float light, float ball);

    /// Of the sun.
    Engine::Field<bool> _castsShadow{this, "CastsShadow", true};
    /// A soft one, straight below it: it grows with the ball.
    Engine::Field<Engine::SceneObject> _shadow{this, "Shadow", Engine::Optional};
    bool _isCaught = false;
    float _caughtFor = 0, _light = 1;
    std::optional<Engine::Vector3> _last;
};

}
