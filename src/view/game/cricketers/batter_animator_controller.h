#pragma once
#include "engine/core/dice.h"
#include "engine/world/animator.h"
#include "logic/game/ball/match_physicals.h"
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"

namespace View {

/// Controls the animations of a batter.
class BatterAnimatorController final : public Tech::Transient, public Logic::IBatterAnimatorController {
public:
    explicit BatterAnimatorController(Engine::Handle<Engine::Animator> animator) : _animator(std::move(animator)) {}

    void UpdateAnimator(Engine::Ref<Engine::AnimatorController> controller) { _animator->SetController(std::move(controller)); }
    void UpdateLeaningPreparation(float currentBallTime, float ballPerfectTime) override;
    void ResetAnimation() override;
    void AnimateShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) override;
    void AnimateWrongShot(const Logic::BowlingAction& delivery) override;
    void AnimateNoShot(const Logic::BowlingAction& delivery) override;
    /// Plays a disappointed reaction after the current shot's animation.
    void RegretMiss(bool isOut);
    /// Starts the reaction to a ball immediately, for a camera that has just cut to the batter.
    void AnimateAfterBall(Logic::ScoreType score);
    /// Called after a boundary. At the next `ResetAnimation`, the batter then greets the spectators until he must be ready.
    void RememberBoundary(Logic::ScoreType score) { _boundary = score; }
    /// Result of the last ball: "six", "four", "miss" or empty. `ResetAnimation` chooses the reaction to it.
    std::string LastBall() const;
    void SelectRandomGameIdle() override;
    void SelectMenuIdle(int tierID, bool doAnimationDelay) override;
    /// Plays the reaction to a victory or a defeat. The batter turns towards the camera, which is on the bowler's side.
    void DoVictoryAnimation(bool didWin) override;
    /// Starts the animation of `DoVictoryAnimation` immediately, for a camera that has just cut to the batter and shows him from the front.
    void CheerStraightAhead();
    void MirrorAnimation(bool doMirror) override;
    void ResetReplayBatter() override;
    void AnimateReplayShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) override;
    void AnimateOverIntro(int introAnimationID) override;
    void SetAnimatorPaused(bool setPaused) override;

private:
    Tech::Routine holdStill(float seconds);

    Engine::Handle<Engine::Animator> _animator;
    /// How late a tap would be now, in seconds after the perfect moment; negative: early. Updated while the ball approaches.
    float _lastTiming = 0;
    Logic::ScoreType _boundary = Logic::ScoreType::Zero;
    /// Counts the batter's balls, starting at a random number. Chooses the animation between two balls, so that it is never the same twice in a row.
    int _ball = Engine::Dice::Range(0, 12);
};

}
