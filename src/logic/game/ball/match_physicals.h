#pragma once
// What the rules of a match need of the things in its scene. The view implements these; rules know places, never scene objects.
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

namespace Logic {

struct BattingAction;

class IPhysical {
public:
    virtual ~IPhysical() = default;
    /// Makes it from its template, which has loaded before.
    virtual void Instantiate() = 0;
    virtual void SetActive(bool active) = 0;
    virtual Engine::Vector3 WorldPosition() const = 0;
    virtual void SetWorldPosition(Engine::Vector3 position) = 0;
};

/// The ball on its way to the batter, moved along its curves.
class IBowledBallPhysical : public virtual IPhysical {
public:
    virtual void SetBallActive(bool active) = 0;
    virtual void ResetBall() = 0;
    virtual void UpdatePosition(Engine::Vector3 position) = 0;
    virtual void UpdateShadowChild(Engine::Vector3 position) = 0;
    virtual void SetTrail(bool useSpecial) = 0;
    virtual void ActivateOnboardingTrail() = 0;
    virtual void SetBowledBallLayer(bool isPlayer) = 0;
    /// Keeps a mark on the ground where the ball was when the player tapped.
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
    /// Puts the figure back to where its object stands, after a move has carried it away.
    virtual void ResetFigure() = 0;
};

class IBatterAnimatorController {
public:
    virtual ~IBatterAnimatorController() = default;
    /// Each frame while the ball comes: seconds since it left the hand.
    virtual void UpdateLeaningPreparation(float currentBallTime, float ballPerfectTime) = 0;
    virtual void ResetAnimation() = 0;
    /// Speed 0: as fast as the ball still allows.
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
    /// Where bat and ball meet, and which way it flies from there.
    virtual void SetParticleEffectsValues(Engine::Vector3 position, Engine::Vector3 way, float offsetFromPerfect) = 0;
    virtual void ActivateShotTrail(bool isSpecialShot) = 0;
    virtual void Reset(BowlerHand handedness) = 0;
    /// Draws the blade to where the ball will be when it is struck, so many seconds from now.
    virtual void ReachFor(Engine::Vector3 ball, float seconds) = 0;
};

/// The struck ball: a body that physics moves, which tells where it went.
class ICricketGameplayHitBall : public virtual IPhysical {
public:
    Engine::Event<> BallHitGround, BallHitBoundary, BallHitTarget, BallLeftThreeArea, BallLeftTwoArea;

    virtual void ResetBall(bool isPlayer, bool isVisibleBall) = 0;
    virtual void StopBallMovement() = 0;
    virtual void UpdateTrailGradient(const Engine::Gradient& trailGradient) = 0;
    /// One push: mass times speed.
    virtual void Push(Engine::Vector3 impulse) = 0;
};

}
