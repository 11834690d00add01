#include "view/game/cameras/game_camera_controller.h"
#include "engine/core/device.h"
#include "engine/core/dice.h"
#include "logic/game/ball/pitch.h"
#include "view/game/ball/cricket_ball.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

void CameraShakeEffect::ShakeCamera() {
    const auto timer = NewTimerInSeconds(0.25f, "Cam Shake Timer");
    On(timer->Tick, &CameraShakeEffect::shake);
    On(timer->Deleted, &CameraShakeEffect::EndShakeEffect);
}

void CameraShakeEffect::shake() {
    if (!_camera.Exists()) return;
    const float x = Engine::Dice::Range(-screenShakeScale, screenShakeScale), y = Engine::Dice::Range(-screenShakeScale, screenShakeScale);
    _camera.SetPosition(_startPos + Vector3{x, y, 0});
}

void CameraShakeEffect::EndShakeEffect() {
    if (_camera.Exists()) _camera.SetPosition(_startPos);
    Delete();
}

void GameCameraController::SetupCamera() {
    CameraPhysical->Instantiate();
    CameraPhysical->SetBlurActive(false);
}

void GameCameraController::UpdateCamera(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand) {
    _isLeftHander = batterHand == Logic::BowlerHand::Left;
    CameraPhysical->PositionCameraForBowler(bowlerHand, batterHand);
}

void GameCameraController::callOff() {
    _isFollowingBall = _hasReachedRope = false;
    const auto end = [](const auto& begun) {
        if (begun) begun->Delete();
    };
    end(_shake), end(_hitDelay), end(_stopDelay), end(_followTimer);
}

void GameCameraController::ResetCamera(bool blurActive) {
    callOff();
    _setup = nullptr;
    CameraPhysical->ResetCamera();
    CameraPhysical->SetBlurActive(blurActive);
}

void GameCameraController::BeginFollowBallObject(const Engine::SceneObject& ball, Logic::BattingHitZone hitZone, float ballForce, bool isPlayerSide) {
    if (isPlayerSide) {
        const auto shake = AddDependant(Tech::New<CameraShakeEffect>(CameraPhysical->SceneObject));
        _shake = shake;
        shake->ShakeCamera();
    }
    _target = ball;
    _seenBall = ball.GetBelow<CricketBall>();
    const auto delay = NewTimerInSeconds(0.5f, "Ball Hit Delay Timer");
    _hitDelay = delay;
    On(delay->Tick, [this, clock = delay.get()] {
        constexpr float Contact = 0.1f; // seconds in which the contact stays visible, even if the batter hides the ball
        if (clock->ElapsedTimeInSeconds() >= Contact && isBehindBatter()) clock->UpdateTimer(clock->DurationInMilliSeconds());
    });
    On(delay->Elapsed, [this, ball, hitZone, ballForce, isPlayerSide](Tech::Timer&) { SwapToStadiumCamera(ball, hitZone, ballForce, isPlayerSide); });
}

/// True if the batter hides the ball from the camera behind him, as in a straight drive along the ground.
bool GameCameraController::isBehindBatter() const {
    if (!_target.Exists()) return false;
    constexpr float BatterZ = Logic::Pitch::StumpsZ - 0.8f, HalfWidth = 0.55f, Height = 1.95f;
    const Vector3 eye = CameraPhysical->SceneObject.Position(), ball = _target.Position();
    if (eye.Z <= BatterZ || ball.Z >= BatterZ) return false;
    const Vector3 passes = eye + (ball - eye) * ((eye.Z - BatterZ) / (eye.Z - ball.Z));
    return std::abs(passes.X) < HalfWidth && passes.Y < Height;
}

void GameCameraController::ShowMiss(const Engine::SceneObject& ball) {
    _seenBall = ball.GetBelow<CricketBall>(); // a ball that drops from the batter's body must also be scaled for the camera
    const auto delay = NewTimerInSeconds(0.9f, "Miss Delay Timer"); // by then, the ball has passed or the stumps have fallen
    _hitDelay = delay;
    On(delay->Elapsed, [this](Tech::Timer&) { TurnToBatter(); });
}

void GameCameraController::TurnToBatter() {
    const auto& restCamera = StadiumEnvironmentReferences::Instance->restCamera.Get();
    if (_setup == restCamera) return; // applying the set-up again would restart its movement
    callOff();
    apply(restCamera, DefaultStadiumCameraTime);
    BallIsOver.Raise();
}

void GameCameraController::SwapToStadiumCamera(const Engine::SceneObject& ball, Logic::BattingHitZone hitZone, float ballForce, bool isPlayerSide) {
    _target = ball;
    _seenBall = ball.GetBelow<CricketBall>();
    constexpr float High = 5; // metres; if the ball is higher, the camera uses the set-up `forHighBall`
    const auto setup = StadiumEnvironmentReferences::Instance->GetStadiumCameraForHitZone(hitZone, ballForce, isPlayerSide);
    apply(setup->forHighBall.Get() && ball.Position().Y > High ? setup->forHighBall.Get() : setup, DefaultStadiumCameraTime);
    _isFollowingBall = true;
    _restSeconds = 0;
}

/// Turns to the batter when the ball has stopped, because his reaction is more interesting.
void GameCameraController::watchForRest() {
    // `Slow`: metres per second; `Rest`: seconds until a slow ball counts as stopped; `Look`: seconds from then until the camera turns to the batter
    constexpr float Slow = 2.5f, Rest = 0.2f, Look = 0.8f;
    // Latest time at which the camera still turns to the batter, in seconds since the camera began to follow the ball. After that, the next ball
    // follows too soon.
    constexpr float Latest = 4.1f;
    const float seconds = Tech::Service::DeltaTimeInSeconds;
    const Vector3 now = _target.Position();
    const bool rests = (now - std::exchange(_lastTarget, now)).Length() < Slow * seconds;
    const float before = _restSeconds;
    _restSeconds = rests || before >= Rest ? before + seconds : 0;
    if (before < Rest && _restSeconds >= Rest) BallLies.Raise(now);
    if (_restSeconds >= Rest + Look && _followTimer->ElapsedTimeInSeconds() <= Latest) TurnToBatter();
}

void GameCameraController::SwapToCameraBehaviour(const Engine::Handle<CameraBehaviourSetup>& setup, float cameraTime) {
    callOff();
    const auto missing = [](const std::string& what) {
        return std::logic_error("GameCameraController => SwapToCameraBehaviour: " + what + " reference as null");
    };
    if (!CameraPhysical->SceneObject.Exists()) throw missing("CameraPhysical.SceneObject");
    if (!CameraPhysical->Camera()) throw missing("CameraPhysical.Camera");
    if (!setup) throw missing("currentBehaviourSetup");
    if (!setup->cameraRef.Get()) throw missing("currentBehaviourSetup.cameraRef");
    apply(setup, cameraTime);
    CameraPhysical->SetBlurActive(setup->doBlurEffect);
}

void GameCameraController::apply(const Engine::Handle<CameraBehaviourSetup>& setup, float seconds) {
    if (_shake) _shake->Delete(); // the shaking would keep the camera at its old position
    const bool looksAtHimAlready = _setup && _setup->facesBatter && setup->facesBatter;
    _setup = setup;
    choosePath(*setup);
    turn(*setup, setup->doAniRotate ? setup->cameraStartEul.Get() : setup->cameraRef.Get()->Object().Angles());
    const auto camera = CameraPhysical->SceneObject;
    // continues from the current position, because a cut to nearly the same view would look like a jerk
    if (looksAtHimAlready) _moveFrom = camera.Position();
    camera.SetPosition(setup->doAniMove ? _moveFrom : setup->cameraRef.Get()->Object().Position());
    _startLook = camera.Position() + camera.Rotation() * Vector3{0, 0, 100};
    CameraPhysical->Camera()->SetFieldOfView(setup->fieldOfView);
    _doLookAt = setup->doLookAt;
    _followTimer = NewTimerInSeconds(seconds, "Ball Follow Timer");
}

bool GameCameraController::isMirrored(const CameraBehaviourSetup& setup) const { return setup.facesBatter && _isLeftHander; }

/// Sets the start and the end of the camera's movement.
void GameCameraController::choosePath(const CameraBehaviourSetup& setup) {
    _moveFrom = setup.cameraStartPos, _moveTo = setup.cameraEndPos;
    if (setup.movesAlongStroke && _target.Exists()) {
        const Vector3 batter{0, 0, Logic::Pitch::StumpsZ - Logic::Pitch::CreaseToStumps}, way = _target.Position() - batter;
        const auto turn = Engine::Quaternion::Looking({way.X, 0, way.Z});
        _moveFrom = batter + turn * _moveFrom, _moveTo = batter + turn * _moveTo;
    }
    if (isMirrored(setup)) _moveFrom.X = -_moveFrom.X, _moveTo.X = -_moveTo.X;
}

/// Sets the camera's angles, adapted to the batter's hand and to the shape of the screen.
void GameCameraController::turn(const CameraBehaviourSetup& setup, Vector3 angles) const {
    if (isMirrored(setup)) angles = {angles.X, -angles.Y, -angles.Z};
    const bool isWide = CameraPhysical->Camera()->Area().Z == 1 && Engine::Display().Shape() >= Engine::DisplayInfo::NarrowShape;
    if (isWide) angles.Y -= setup.looksPast;
    CameraPhysical->SceneObject.SetAngles(angles);
}

void GameCameraController::DoCameraLateUpdate() {
    if (!CameraPhysical->SceneObject.Exists()) return;
    if (_isFollowingBall && !_hasReachedRope && _target.Exists()) watchForRest();
    if (_setup) animate(*_setup);
    // Must be done last, because after a cut the ball must face the camera's new position.
    if (!_seenBall || !_seenBall->Object().IsActiveInScene()) return;
    if (_setup && !_setup->doLookAt) _seenBall->ShowAside(*CameraPhysical->Camera());
    else _seenBall->ShowFrom(*CameraPhysical->Camera(), _setup.Exists());
}

/// Moves, rotates and zooms the camera as its set-up describes.
void GameCameraController::animate(const CameraBehaviourSetup& setup) {
    const auto camera = CameraPhysical->SceneObject;
    const float time = _followTimer->ElapsedTimeInSeconds(), share = time / setup.cameraAniTime;
    const auto mix = [](Vector3 from, Vector3 to, float t) { return from + (to - from) * std::clamp(t, 0.f, 1.f); };
    if (setup.doAniMove) camera.SetPosition(mix(_moveFrom, _moveTo, setup.moveAniCurve->At(share)));
    if (setup.doAniRotate) turn(setup, mix(setup.cameraStartEul, setup.cameraEndEul, setup.rotateAniCurve->At(share)));
    if (setup.doRotateAround) {
        const float turns =
            setup.rotateAroundAniCurve->At(share) * setup.totalRotateAroundRotations * Tech::Service::DeltaTimeInSeconds / setup.rotateAroundTime;
        camera.RotateAround(setup.rotateAroundPos, {0, 1, 0}, turns * 360);
        if (setup.doRotateAroundLookAt) camera.LookAt(setup.rotateAroundLookAtPos);
    }
    if (!_doLookAt || !_target.Exists()) return;
    if (setup.doZoom) zoom(setup);
    look(setup, time);
}

void GameCameraController::look(const CameraBehaviourSetup& setup, float time) {
    const Vector3 target = _target.Position() + setup.lookAtOffset;
    if (time >= setup.timeToCatchUpToBallLookAt) return compose(target, setup.horizon);
    const float share = std::clamp(setup.catchUpCurve->At(time / setup.timeToCatchUpToBallLookAt), 0.f, 1.f);
    CameraPhysical->SceneObject.LookAt(_startLook + (target - _startLook) * share);
}

/// Turns the camera to the ball, but keeps a rolling ball low in the image, because boards, spectators and sky above it are more interesting than
/// grass.
void GameCameraController::compose(Vector3 ball, float horizon) {
    // allowed heights of the ball in the camera's image, 0..1 from the bottom: above the edge and below the scores
    constexpr float Lowest = 0.22f, Highest = 0.72f;
    const auto camera = CameraPhysical->SceneObject;
    const float half = std::tan(CameraPhysical->Camera()->FieldOfView() / 2 * Engine::DegreesToRadians);
    // angle above the middle of the camera's image, in degrees
    const auto above = [half](float place) { return std::atan((2 * place - 1) * half) / Engine::DegreesToRadians; };
    camera.LookAt(ball);
    const Vector3 angles = camera.Angles();
    const float down = std::remainder(angles.X, 360.f);
    camera.SetAngles({std::clamp(above(horizon), down + above(Lowest), down + above(Highest)), angles.Y, 0});
}

void GameCameraController::zoom(const CameraBehaviourSetup& setup) {
    const float distance = (_target.Position() - CameraPhysical->SceneObject.Position()).Length();
    const float share = std::clamp((distance - setup.distanceForMaxFOV) / (setup.distanceForMinFOV - setup.distanceForMaxFOV), 0.f, 1.f);
    CameraPhysical->Camera()->SetFieldOfView(setup.maxZoomFOV + (setup.minZoomFOV - setup.maxZoomFOV) * share);
}

void GameCameraController::BoundaryHit() {
    if (!_setup || !_setup->stopLookAtOnBoundary) return;
    constexpr float Shortest = 0.001f; // a timer of 0 s never elapses
    const auto delay = NewTimerInSeconds(std::max(_setup->stopLookAtDelayTimer.Get(), Shortest), "Stop Look At Delay Timer");
    _stopDelay = delay;
    On(delay->Elapsed, [this](Tech::Timer&) {
        _doLookAt = false;
        CameraStoppedTracking.Raise();
        BallIsOver.Raise();
    });
}

}
