#pragma once
#include "engine/core/dice.h"
#include "engine/world/animator.h"
#include "logic/game/ball/match_physicals.h"
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"

namespace View {

/// Tells a batter's figure what to do, on the field and in the menus.
class BatterAnimatorController final : public Tech::Transient, public Logic::IBatterAnimatorController {
public:
    explicit BatterAnimatorController(Engine::Handle<Engine::Animator> animator) : _animator(std::move(animator)) {}

    void UpdateAnimator(Engine::Ref<Engine::AnimatorController> controller) { _animator->SetController(std::move(controller)); }
    void UpdateLeaningPreparation(float currentBallTime, float ballPerfectTime) override;
    void ResetAnimation() override;
    void AnimateShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) override;
    void AnimateWrongShot(const Logic::BowlingAction& delivery) override;
    void AnimateNoShot(const Logic::BowlingAction& delivery) override;
    /// After whatever he does about the ball.
    void RegretMiss(bool isOut);
    /// For a camera that has just cut to him.
    void AnimateAfterBall(Logic::ScoreType score);
    /// Greets the crowd when the next ball resets him, until he has to stand ready.
    void RememberBoundary(Logic::ScoreType score) { _boundary = score; }
    /// What the next reset greets or regrets: "six", "four", "miss", or nothing.
    std::string LastBall() const;
    void SelectRandomGameIdle() override;
    void SelectMenuIdle(int tierID, bool doAnimationDelay) override;
    /// To the camera that looks at him from the bowler's side.
    void DoVictoryAnimation(bool didWin) override;
    /// For one that cuts to him now and looks at him from the front.
    void CheerStraightAhead();
    void MirrorAnimation(bool doMirror) override;
    void ResetReplayBatter() override;
    void AnimateReplayShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) override;
    void AnimateOverIntro(int introAnimationID) override;
    void SetAnimatorPaused(bool setPaused) override;

    /// How much faster a swing has to be to meet the ball that was tapped so many seconds after the perfect moment.
    static float SwingSpeedFor(float lastTiming);

private:
    Tech::Routine holdStill(float seconds);

    Engine::Handle<Engine::Animator> _animator;
    /// Of the last frame in which the ball came: seconds from the perfect moment.
    float _lastTiming = 0;
    bool _doingWrongShotAnimation = false;
    Logic::ScoreType _boundary = Logic::ScoreType::Zero;
    /// Counts his balls from anywhere: what he does between them is never the same twice in a row.
    int _ball = Engine::Dice::Range(0, 12);
};

}
