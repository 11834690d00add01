#pragma once
// Interfaces through which the rules of a match move the objects of its scene. The view implements them.
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

namespace Logic {

struct BattingAction;

class IPhysical {
public:
    virtual ~IPhysical() = default;
    /// Creates the object from its template, which must be loaded already.
    virtual void Instantiate() = 0;
    virtual void SetActive(bool active) = 0;
    virtual Engine::Vector3 WorldPosition() const = 0;
    virtual void SetWorldPosition(Engine::Vector3 position) = 0;
};

/// The bowled ball, which moves along the curves of its delivery.
class IBowledBallPhysical : public virtual IPhysical {
public:
    virtual void SetBallActive(bool active) = 0;
    virtual void ResetBall() = 0;
    virtual void UpdatePosition(Engine::Vector3 position) = 0;
    virtual void UpdateShadowChild(Engine::Vector3 position) = 0;
    virtual void SetTrail(bool useSpecial) = 0;
    virtual void ActivateOnboardingTrail() = 0;
    virtual void SetBowledBallLayer(bool isPlayer) = 0;
    /// Call it when the player taps. Marks the position of the ball on the ground.
    virtual void ActivateHitTiming() = 0;
};

class IBowlerAnimatorController {
public:
    virtual ~IBowlerAnimatorController() = default;
    virtual void ResetAnimation(int bowlerAnimationID, bool doMirror) = 0;
    virtual void AnimateDelivery(int bowlerAnimationID) = 0;
    virtual void AnimateTutorialDemonstrationDelivery(const std::string& stateName, float normalisedAnimationOffsetTime) = 0;
    virtual void ClearTriggers() = 0;
    virtual void BallResultReceived(bool isWicket) = 0;
    virtual void AnimateOverIntro(Engine::Vector3 bowlerPosition, int overIntroID) = 0;
    virtual void SetAnimatorPaused(bool isPaused) = 0;
};

class IBowlerPhysical : public virtual IPhysical {
public:
    virtual IBowlerAnimatorController& BowlerAnimatorController() const = 0;
    virtual void SetHeldBallVisible(bool isVisible) = 0;
    /// Moves the figure back to the position of its scene object, after an animation has moved it away.
    virtual void ResetFigure() = 0;
};

class IBatterAnimatorController {
public:
    virtual ~IBatterAnimatorController() = default;
    /// Called in each frame while the ball approaches. Both times are seconds since the ball has left the bowler's hand.
    virtual void UpdateLeaningPreparation(float currentBallTime, float ballPerfectTime) = 0;
    virtual void ResetAnimation() = 0;
    /// `forcedSwingSpeed` 0: the batter swings as fast as necessary to reach the ball in time.
    virtual void AnimateShot(const BattingAction& battingAction, float forcedSwingSpeed) = 0;
    virtual void AnimateWrongShot(const BowlingAction& delivery) = 0;
    virtual void AnimateNoShot(const BowlingAction& delivery) = 0;
    virtual void SelectRandomGameIdle() = 0;
    virtual void SelectMenuIdle(int tierID, bool doAnimationDelay) = 0;
    virtual void DoVictoryAnimation(bool didWin) = 0;
    virtual void MirrorAnimation(bool doMirror) = 0;
    virtual void ResetReplayBatter() = 0;
    virtual void AnimateReplayShot(const BattingAction& battingAction, float forcedSwingSpeed) = 0;
    virtual void AnimateOverIntro(int introAnimationID) = 0;
    virtual void SetAnimatorPaused(bool setPaused) = 0;
};

class IBatterPhysical : public virtual IPhysical {
public:
    virtual IBatterAnimatorController& BatterAnimatorController() const = 0;
    virtual void StartParticleEffects() = 0;
    virtual void StopParticleEffects() = 0;
    /// `position`: where the bat hits the ball. `way`: the direction in which the ball then flies.
    virtual void SetParticleEffectsValues(Engine::Vector3 position, Engine::Vector3 way, float offsetFromPerfect) = 0;
    virtual void ActivateShotTrail(bool isSpecialShot) = 0;
    virtual void Reset(BowlerHand handedness) = 0;
    /// Moves the bat so that it meets the ball at this position after `seconds`.
    virtual void ReachFor(Engine::Vector3 ball, float seconds) = 0;
};

/// The hit ball, which is moved by physics. Raises events when it hits the ground, the boundary or a target, and when it leaves an area.
class ICricketGameplayHitBall : public virtual IPhysical {
public:
    Engine::Event<> BallHitGround, BallHitBoundary, BallHitTarget, BallLeftThreeArea, BallLeftTwoArea;

    virtual void ResetBall(bool isPlayer, bool isVisibleBall) = 0;
    virtual void StopBallMovement() = 0;
    virtual void UpdateTrailGradient(const Engine::Gradient& trailGradient) = 0;
    /// Applies an impulse (mass times speed).
    virtual void Push(Engine::Vector3 impulse) = 0;
};

}
