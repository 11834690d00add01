#pragma once
#include "engine/world/animator.h"
#include "logic/game/ball/match_physicals.h"

namespace View {

/// Tells a bowler's figure what to do.
class BowlerAnimatorController final : public Logic::IBowlerAnimatorController {
public:
    explicit BowlerAnimatorController(Engine::Handle<Engine::Animator> animator) : _animator(std::move(animator)) {}

    void ResetAnimation(int bowlerAnimationID, bool doMirror) override;
    void AnimateDelivery(int bowlerAnimationID) override;
    void AnimateTutorialDemonstrationDelivery(const std::string& stateName, float normalisedAnimationOffsetTime) override;
    void ClearTriggers() override;
    /// Whether his ball got past the bat. Before he hears its result.
    void SetBeaten(bool isBeaten) { _animator->Set("Beaten", isBeaten); }
    void BallResultReceived(bool isWicket) override;
    /// After that: a struck ball that passes him so, see `Cricketer::Passes`.
    void AnimateStroke(Engine::Vector3 passes);
    void AnimateOverIntro(Engine::Vector3 bowlerPosition, int overIntroID) override;
    /// He stands where the last reset has put him.
    void EndOverIntro();
    void SetAnimatorPaused(bool isPaused) override;

private:
    Engine::Handle<Engine::Animator> _animator;
};

}
