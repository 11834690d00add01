/*
 * Launches the hit ball and turns the events of its physical object into runs. `ResetBall` clears
 * the flags, `LaunchBall` starts the counting with one run, and the area and boundary handlers
 * then raise that value until `ignoreTriggersAfterRoundEnd` freezes it. All handlers that change
 * the score check `_isCounting` first, so a ball that merely drops from the body scores nothing.
 */
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "engine/core/text.h"

namespace Logic {

using Engine::ToText;

CricketGameplayHitBall::CricketGameplayHitBall(Engine::Ref<ICricketGameplayHitBall> hitBallPhysical)
    : Service("Hit Ball"), HitBallPhysical(std::move(hitBallPhysical)) {
    On(HitBallPhysical->BallHitBoundary, &CricketGameplayHitBall::boundaryTriggerHit);
    On(HitBallPhysical->BallHitGround, &CricketGameplayHitBall::groundTriggerHit);
    On(HitBallPhysical->BallHitTarget, [] { Tech::Log::Info("target hit!"); });
    On(HitBallPhysical->BallLeftTwoArea, [this] { areaLeft(ScoreType::Two); });
    On(HitBallPhysical->BallLeftThreeArea, [this] { areaLeft(ScoreType::Three); });
}

void CricketGameplayHitBall::Setup() {
    HitBallPhysical->Instantiate();
    ResetBall(true, true);
}

void CricketGameplayHitBall::ResetBall(bool isPlayer, bool isVisibleBall) {
    HitBallPhysical->ResetBall(isPlayer, isVisibleBall);
    _isCounting = _hasHitBall = _ballHitBoundary = _ballHitGround = false;
    _scoreTriggerHitValue = ScoreType::Zero;
}

void CricketGameplayHitBall::LaunchBall(const HitBallLaunchData& launchData) {
    // Written as a negation so that NaN is rejected too, along with zero and negative forces.
    if (!(launchData.hitForce > 0)) {
        Tech::Log::Warning("Could not launch ball => ball force equals " + std::to_string(launchData.hitForce));
        return;
    }
    const auto& way = launchData.hitAngle;
    Tech::Log::Info("Launch ball with angle (" + ToText(way.X, 2) + ", " + ToText(way.Y, 2) + ", " + ToText(way.Z, 2) + ") and force " +
                    ToText(launchData.hitForce));
    // Set before `release`, so that an event raised while the ball is being pushed already counts.
    _isCounting = _hasHitBall = true;
    _scoreTriggerHitValue = ScoreType::One;
    release(launchData);
}

// Leaves `_isCounting` and `_hasHitBall` untouched: after `ResetBall` both are false, so the runs
// and the distance stay 0.
void CricketGameplayHitBall::DropBallFromBodyBlow(const HitBallLaunchData& launchData) { release(launchData); }

void CricketGameplayHitBall::release(const HitBallLaunchData& launchData) {
    HitBallPhysical->SetWorldPosition(launchData.launchFromPos);
    HitBallPhysical->SetActive(true);
    HitBallPhysical->Push(launchData.hitAngle * launchData.hitForce);
}

float CricketGameplayHitBall::GetDistanceTravelled() const {
    return _hasHitBall ? (HitBallPhysical->WorldPosition() - Engine::Vector3{0, 0.5f, 11.44f}).Length() : 0;
}

void CricketGameplayHitBall::ignoreTriggersAfterRoundEnd() {
    // `_hasHitBall` and the score are kept, so both the runs and the distance can still be read
    // afterwards.
    _isCounting = false;
    HitBallPhysical->StopBallMovement();
}

void CricketGameplayHitBall::boundaryTriggerHit() {
    if (!_isCounting || _ballHitBoundary) return;
    _ballHitBoundary = true;
    // Depends on whether the ball touched the ground before this moment. A later bounce can't turn
    // a six into a four, because the check above lets only the first boundary event through.
    _scoreTriggerHitValue = _ballHitGround ? ScoreType::Four : ScoreType::Six;
    boundaryTriggered.Raise(_scoreTriggerHitValue, HitBallPhysical->WorldPosition());
}

void CricketGameplayHitBall::groundTriggerHit() {
    if (!_isCounting) return;
    // Recorded even before the boundary, where no event is raised, because `boundaryTriggerHit`
    // needs it.
    _ballHitGround = true;
    if (_ballHitBoundary) groundTriggered.Raise(HitBallPhysical->WorldPosition());
}

/// Called when the ball leaves an area of the field. A ball that has reached the boundary keeps its runs, even if it rolls back.
void CricketGameplayHitBall::areaLeft(ScoreType worth) {
    // The area left last decides: a ball that leaves the two area and then the three area goes
    // from One to Two to Three.
    if (_isCounting && !_ballHitBoundary) _scoreTriggerHitValue = worth;
}

}
