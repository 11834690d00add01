#pragma once
#include "engine/world/camera.h"
#include "engine/world/effects.h"

namespace View {

/// A ball with its seam: red by day, white under floodlights. Larger than life. Stands below the object that moves.
class CricketBall final : public Engine::Component {
public:
    /// Larger far away, so that it is never lost, and smaller right before the lens. It still lies on the grass, and neither stand nor ground
    /// cuts into its light. What a camera follows is large at once and has a tail, however slowly it rolls: there is nothing else on the grass.
    void ShowFrom(const Engine::Camera& camera, bool isFollowed);
    /// When something else is looked at: a large one would hang in the air beside it.
    void ShowAside(const Engine::Camera& camera);
    /// It has come down in the crowd, which throws it up until the next ball.
    void Catch() { _isCaught = true; }
    /// To the batter. It leaves the hand as small as it was there.
    void ShowAsItIs();

private:
    void OnCreate() override;
    void OnHide() override;
    /// Or half of it is lost where it comes down. `up`: at least so much above `place`.
    void standOnGround(Engine::Vector3 place, float up);
    void turnTo(const Engine::Camera& camera, float scale);
    void shine(const Engine::Camera& camera, bool isFollowed);
    void bringNearer(float light, float ball);

    /// Of the sun.
    Engine::Field<bool> _castsShadow{this, "CastsShadow", true};
    /// A soft one, straight below it: it grows with the ball.
    Engine::Field<Engine::SceneObject> _shadow{this, "Shadow", Engine::Optional};
    /// What flies from the grass where it rolls.
    Engine::Field<Engine::Handle<Engine::Particles>> _clippings{this, "Clippings", Engine::Optional};
    bool _isCaught = false, _isRolling = false;
    float _caughtFor = 0, _bowledFor = 0, _light = 1;
    std::optional<Engine::Vector3> _last;
};

}
