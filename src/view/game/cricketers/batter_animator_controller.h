#pragma once
#include "engine/core/dice.h"
#include "engine/world/animator.h"
#include "logic/game/ball/match_physicals.h"
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"

namespace View {

/// Controls the animations of a batter, in matches and in the menus.
class BatterAnimatorController final : public Tech::Transient, public Logic::IBatterAnimatorController {
public:
    explicit BatterAnimatorController(Engine::Handle<Engine::Animator> animator) : _animator(std::move(animator)) {}

    void UpdateAnimator(Engine::Ref<Engine::AnimatorController> controller) { _animator->SetController(std::move(controller)); }
    void UpdateLeaningPreparation(float currentBallTime, float ballPerfectTime) override;
    void ResetAnimation() override;
    void AnimateShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) override;
    void AnimateWrongShot(const Logic::BowlingAction& delivery) override;
    void AnimateNoShot(const Logic::BowlingAction& delivery) override;
    /// Plays a disappointed reaction after the current shot.
    void RegretMiss(bool isOut);
    /// Starts the reaction to a ball immediately, for a camera that has just cut to him.
    void AnimateAfterBall(Logic::ScoreType score);
    /// After a boundary, the next reset lets him greet the spectators until he must be ready.
    void RememberBoundary(Logic::ScoreType score) { _boundary = score; }
    /// The previous result that the next reset reacts to: "six", "four", "miss" or empty.
    std::string LastBall() const;
    void SelectRandomGameIdle() override;
    void SelectMenuIdle(int tierID, bool doAnimationDelay) override;
    /// For the camera that looks at him from the bowler's end.
    void DoVictoryAnimation(bool didWin) override;
    /// Starts the reaction immediately, for a camera that has just cut to him and looks at him from the front.
    void CheerStraightAhead();
    void MirrorAnimation(bool doMirror) override;
    void ResetReplayBatter() override;
    void AnimateReplayShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) override;
    void AnimateOverIntro(int introAnimationID) override;
    void SetAnimatorPaused(bool setPaused) override;

    /// The speed factor with which a swing still hits the ball if the tap was `lastTiming` seconds late.
    static float SwingSpeedFor(float lastTiming);

private:
    Tech::Routine holdStill(float seconds);

    Engine::Handle<Engine::Animator> _animator;
    /// Seconds between the perfect moment and the last frame in which the ball approached.
    float _lastTiming = 0;
    bool _doingWrongShotAnimation = false;
    Logic::ScoreType _boundary = Logic::ScoreType::Zero;
    /// Counts his balls, starting at a random number, so that he never does the same twice in a row between them.
    int _ball = Engine::Dice::Range(0, 12);
};

}
