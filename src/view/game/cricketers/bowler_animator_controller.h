#pragma once
#include "engine/world/animator.h"
#include "logic/game/ball/match_physicals.h"

namespace View {

/// Controls the animations of a bowler.
class BowlerAnimatorController final : public Logic::IBowlerAnimatorController {
public:
    explicit BowlerAnimatorController(Engine::Handle<Engine::Animator> animator) : _animator(std::move(animator)) {}

    void ResetAnimation(int bowlerAnimationID, bool doMirror) override;
    void AnimateDelivery(int bowlerAnimationID) override;
    void AnimateTutorialDemonstrationDelivery(const std::string& stateName, float normalisedAnimationOffsetTime) override;
    void ClearTriggers() override;
    /// Sets whether the batter missed the ball. Call it before `BallResultReceived`.
    void SetBeaten(bool isBeaten) { _animator->Set("Beaten", isBeaten); }
    void BallResultReceived(bool isWicket) override;
    /// Reacts to a hit ball. `passes`: how the ball passes the bowler, as returned by `Cricketer::Passes`. Call it after `BallResultReceived`.
    void AnimateStroke(Engine::Vector3 passes);
    void AnimateOverIntro(Engine::Vector3 bowlerPosition, int overIntroID) override;
    /// Ends the intro before an over: the bowler returns to the start of his run-up.
    void EndOverIntro();
    void SetAnimatorPaused(bool isPaused) override;

private:
    Engine::Handle<Engine::Animator> _animator;
};

}
