#pragma once
#include "engine/world/camera.h"
#include "engine/world/effects.h"

namespace View {

/// Draws a cricket ball, larger than a real one: red by day, white under floodlights. This component's object is a descendant of the moving object.
class CricketBall final : public Engine::Component {
public:
    /// Shows the ball to a camera that looks at it: enlarged far away, reduced right in front of the lens, always above the grass, and with its whole
    /// glow visible. `isFollowed`: false for the camera behind the batter, true for a camera that follows the ball. A followed ball is larger near
    /// the camera, and has a tail even if it rolls slowly.
    void ShowFrom(const Engine::Camera& camera, bool isFollowed);
    /// Shows the ball to a camera that looks at something else. Not enlarged, because a large ball would seem to float in the air.
    void ShowAside(const Engine::Camera& camera);
    /// Called when the ball lands behind the boards: on the ground, in a stand or on a roof. Until it is hidden, the ball is drawn moving up and
    /// down, as if spectators threw it.
    void Catch() { _isCaught = true; }
    /// Shows the bowled ball to the batter. The ball grows after the release, because it is smaller in the bowler's hand.
    void ShowToBatter();

private:
    void OnCreate() override;
    void OnHide() override;
    /// Places the ball so that it doesn't sink into the ground. `up`: minimum height above `place`.
    void standOnGround(Engine::Vector3 place, float up);
    void turnTo(const Engine::Camera& camera);
    /// Scales the ball and its shadow.
    void resize(float scale);
    void placeShadow(float scale);
    void shine(const Engine::Camera& camera, bool isFollowed);
    /// Starts or stops the flying grass.
    void setRolling(bool isRolling);
    /// Draws the glow and the ball over objects that are slightly closer to the camera. Both values are for the material's property `_Nearer`.
    void bringNearer(float glow, float ball);

    // Only the hit ball has the following two parts.
    /// A soft shadow directly below the ball. The shadow grows with the ball.
    Engine::Field<Engine::SceneObject> _shadow{this, "Shadow", Engine::Optional};
    /// Blades of grass that fly up where the ball rolls.
    Engine::Field<Engine::Handle<Engine::Particles>> _clippings{this, "Clippings", Engine::Optional};
    bool _isCaught = false, _isRolling = false;
    float _caughtFor = 0, _bowledFor = 0; // seconds since the catch and since the release
    float _light = 1; // brightness of the tail and the glow, 0..1
    std::optional<Engine::Vector3> _lastPlace;
};

}
