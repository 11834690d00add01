#pragma once
#include "logic/game/ball/batting_action.h"
#include "tech/flow/flow.h"
#include "view/game/cameras/camera_behaviour_setup.h"
#include "view/game/cameras/game_camera_physical.h"

namespace View {

class CricketBall;

/// A short jolt as the bat meets the ball.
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

/// Where the match is seen from: behind the batter while the ball comes, then after the struck ball by one of the stadium's set-ups.
/// Whoever makes one lets it take `DoCameraLateUpdate` after all other work of a frame.
class GameCameraController final : public Tech::Transient {
public:
    static constexpr float DefaultStadiumCameraTime = 5;

    /// After a ball that has reached the rope.
    Engine::Event<> CameraStoppedTracking;
    /// A followed ball has come to rest inside the rope. A moment later the camera turns to who has struck it.
    Engine::Event<Vector3> BallLies;
    /// From here on nothing more comes of the ball: missed, at rest, or over the rope.
    Engine::Event<> BallIsOver;
    const Engine::Ref<IGameCameraPhysical> CameraPhysical;

    explicit GameCameraController(Engine::Ref<IGameCameraPhysical> cameraPhysical)
        : Transient("Game Camera"), CameraPhysical(std::move(cameraPhysical)) {}

    void SetupCamera();
    void UpdateCamera(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand);
    /// Before each ball and after cut-scenes. What was still to come is called off.
    void ResetCamera(bool blurActive);
    /// After a hit: stays half a second, or until the batter hides the ball, then follows it.
    void BeginFollowBallObject(const Engine::SceneObject& ball, Logic::BattingHitZone hitZone, float ballForce, bool isPlayerSide);
    /// After a miss: stays until the ball has passed, then shows what the batter makes of it.
    void ShowMiss(const Engine::SceneObject& ball);
    void SwapToStadiumCamera(const Engine::SceneObject& ball, Logic::BattingHitZone hitZone, float ballForce, bool isPlayerSide);
    void SwapToCameraBehaviour(const Engine::Handle<CameraBehaviourSetup>& setup, float cameraTime);
    /// Nothing more comes of the ball. Does nothing while it rests there already.
    void TurnToBatter();
    void DoCameraLateUpdate();
    /// On either side: it won't come to rest where it can be waited for.
    void BallIsAway() { _hasReachedRope = true; }
    void BoundaryHit();
    void SetCameraActive(bool active) { CameraPhysical->SetActive(active); }
    bool CameraFollowingBall() const { return _isFollowingBall; }

private:
    /// All that the last stroke or cut would still do.
    void callOff();
    void apply(const Engine::Handle<CameraBehaviourSetup>& setup, float seconds);
    void look(const CameraBehaviourSetup& setup, float time);
    bool isBehindBatter() const;
    void watchForRest(float time);
    void compose(Vector3 ball, float horizon);
    void zoom(const CameraBehaviourSetup& setup);

    Engine::SceneObject _target; // the struck ball, which may be gone
    Engine::Handle<CricketBall> _seenBall;
    Engine::Handle<CameraBehaviourSetup> _setup;
    Engine::Ref<Tech::Timer> _followTimer; // kept after its end: the set-up stays at its last moment
    Tech::Link<Tech::Timer> _hitDelay, _stopDelay;
    Tech::Link<CameraShakeEffect> _shake;
    Vector3 _moveFrom, _moveTo;
    Vector3 _startLook; // far away, where the set-up looked at first
    bool _doLookAt = false, _isFollowingBall = false, _hasReachedRope = false, _isLeftHander = false;
    Vector3 _lastTarget;
    float _restSeconds = 0; // that the followed ball has hardly moved
};

}
