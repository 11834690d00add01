#pragma once
#include "logic/game/ball/batting_action.h"
#include "tech/flow/flow.h"
#include "view/game/cameras/camera_behaviour_setup.h"
#include "view/game/cameras/game_camera_physical.h"

namespace View {

class CricketBall;

/// Shakes the camera briefly when the bat hits the ball.
class CameraShakeEffect final : public Tech::Transient {
public:
    explicit CameraShakeEffect(Engine::SceneObject cameraTransform) : _camera(std::move(cameraTransform)), _startPos(_camera.Position()) {}
    void ShakeCamera();

private:
    void shake();
    void EndShakeEffect();

    static constexpr float screenShakeScale = 0.1f;
    Engine::SceneObject _camera;
    const Vector3 _startPos;
};

/// Moves the camera of one side of a match. The camera is behind the batter while the ball approaches, and then follows the hit ball with one of the
/// stadium's set-ups. The owner must call `DoCameraLateUpdate` after all other work of a frame.
class GameCameraController final : public Tech::Transient {
public:
    /// Seconds for which a set-up moves the camera. Afterwards, the set-up stays in its final state until the next one starts. `ForGood`: longer than
    /// any set-up is shown.
    static constexpr float DefaultStadiumCameraTime = 5, ForGood = 300;

    /// Raised when the camera stops following a ball that has reached the boundary.
    Engine::Event<> CameraStoppedTracking;
    /// Raised with the ball's position when it has stopped inside the boundary, before the camera turns to the batter.
    Engine::Event<Vector3> BallLies;
    /// Raised when the camera turns from the ball to the batter, or stops following a ball that has reached the boundary.
    Engine::Event<> BallIsOver;
    const Engine::Ref<IGameCameraPhysical> CameraPhysical;

    explicit GameCameraController(Engine::Ref<IGameCameraPhysical> cameraPhysical)
        : Transient("Game Camera"), CameraPhysical(std::move(cameraPhysical)) {}

    void SetupCamera();
    void UpdateCamera(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand);
    /// Moves the camera back behind the batter. Cancels all pending changes. `blurActive` has no effect, because blur isn't implemented.
    void ResetCamera(bool blurActive);
    /// Called after a hit. The camera stays behind the batter for 0.5 s, or until he hides the ball, and then follows the ball.
    void BeginFollowBallObject(const Engine::SceneObject& ball, Logic::BattingHitZone hitZone, float ballForce, bool isPlayerSide);
    /// Called after a miss. The camera stays behind the batter until the ball has passed, and then shows his reaction.
    void ShowMiss(const Engine::SceneObject& ball);
    void SwapToStadiumCamera(const Engine::SceneObject& ball, Logic::BattingHitZone hitZone, float ballForce, bool isPlayerSide);
    void SwapToCameraBehaviour(const Engine::Handle<CameraBehaviourSetup>& setup, float cameraTime);
    /// Shows the batter, because the ball is over. Has no effect if the camera already shows him.
    void TurnToBatter();
    void DoCameraLateUpdate();
    /// Called when the ball has reached the boundary. The camera then doesn't turn to the batter when the ball stops.
    void BallIsAway() { _hasReachedRope = true; }
    /// Called after `BallIsAway` on the player's side. Stops following the ball if the current set-up has `stopLookAtOnBoundary`.
    void BoundaryHit();
    void SetCameraActive(bool active) { CameraPhysical->SetActive(active); }
    bool CameraFollowingBall() const { return _isFollowingBall; }

private:
    /// Stops following the ball: cancels the timers and the shaking of the last shot.
    void callOff();
    void apply(const Engine::Handle<CameraBehaviourSetup>& setup, float seconds);
    void choosePath(const CameraBehaviourSetup& setup);
    void turn(const CameraBehaviourSetup& setup, Vector3 angles) const;
    /// True for views of a left-handed batter's face: the setups are made for right-handers.
    bool isMirrored(const CameraBehaviourSetup& setup) const;
    void animate(const CameraBehaviourSetup& setup);
    void look(const CameraBehaviourSetup& setup, float time);
    bool isBehindBatter() const;
    void watchForRest();
    void compose(Vector3 ball, float horizon);
    void zoom(const CameraBehaviourSetup& setup);

    Engine::SceneObject _target; // the hit ball, which may have been destroyed
    Engine::Handle<CricketBall> _seenBall;
    Engine::Handle<CameraBehaviourSetup> _setup;
    Engine::Ref<Tech::Timer> _followTimer; // kept after it has elapsed, so that the set-up stays in its final state
    Tech::Link<Tech::Timer> _hitDelay, _stopDelay;
    Tech::Link<CameraShakeEffect> _shake;
    Vector3 _moveFrom, _moveTo;
    Vector3 _startLook; // a distant point at which the set-up looks at first
    bool _doLookAt = false, _isFollowingBall = false, _hasReachedRope = false, _isLeftHander = false;
    Vector3 _lastTarget;
    float _restSeconds = 0; // seconds since the followed ball has almost stopped; 0: it still moves
};

}
