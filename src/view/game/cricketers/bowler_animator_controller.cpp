#include "view/game/cricketers/bowler_animator_controller.h"
#include "tech/general/log.h"

namespace View {

void BowlerAnimatorController::ResetAnimation(int bowlerAnimationID, bool doMirror) {
    _animator->Object().SetLocalPosition({});
    _animator->ResetTrigger("Turn");
    _animator->ResetTrigger("Celebrate");
    _animator->Set("BallID", bowlerAnimationID);
    _animator->Set("MirrorBowler", doMirror);
    _animator->Set("OverStartCelebrate", false);
    _animator->PlayAfterCut("start_" + std::to_string(bowlerAnimationID));
}

void BowlerAnimatorController::AnimateDelivery(int bowlerAnimationID) {
    _animator->Set("BallID", bowlerAnimationID);
    _animator->SetTrigger("Ready");
    _animator->SetTrigger("Bowl");
}

void BowlerAnimatorController::AnimateTutorialDemonstrationDelivery(const std::string& stateName, float normalisedAnimationOffsetTime) {
    _animator->PlayAfterCut(stateName, normalisedAnimationOffsetTime);
}

void BowlerAnimatorController::ClearTriggers() {
    for (const char* trigger : {"Bowl", "Ready"}) _animator->ResetTrigger(trigger);
}

void BowlerAnimatorController::BallResultReceived(bool isWicket) { _animator->SetTrigger(isWicket ? "Celebrate" : "Turn"); }

/// Plays the bowler's reaction to a shot. He reaches or dives for a ball that passes nearby. If the ball would hit him, he dives out of the way,
/// because he would hide the ball from the camera. He runs after slow or distant balls, and only groans if the ball flies high.
void BowlerAnimatorController::AnimateStroke(Engine::Vector3 passes) {
    // `High`: height in metres above which the bowler can't reach the ball. Distances in metres at which the ball passes the bowler: up to `Body`, it
    // would hit him; up to `Arm`, he reaches for it; up to `Dive`, he dives. `Stretched`: seconds until the bowler is fully stretched. `Slow`: a ball
    // that needs more seconds to reach him counts as slow.
    constexpr float High = 2.6f, Body = 0.9f, Arm = 2.1f, Dive = 3.2f, Stretched = 0.42f, Slow = 1;
    const float aside = std::abs(passes.X), seconds = passes.Z;
    const bool comes = seconds > 0 && seconds < Slow && passes.Y < High && aside < Dive, isInTheWay = comes && aside < Body;
    const std::string move = passes.Y >= High ? "groans" : !comes ? "follows" : isInTheWay || aside > Arm ? "dives" : "reaches";
    _animator->ResetTrigger("Turn");
    _animator->Set("Hurry", comes ? std::clamp(Stretched / seconds, 0.5f, 1.3f) : 1.f);
    _animator->Play(move + ((passes.X > 0) == isInTheWay ? "_left" : "_right"));
}

void BowlerAnimatorController::AnimateOverIntro(Engine::Vector3 bowlerPosition, int overIntroID) {
    _animator->Object().SetLocalPosition({bowlerPosition.X, -0.16f, bowlerPosition.Z});
    _animator->Set("OverStartCelebrate", true);
    _animator->Set("CinematicID", overIntroID);
    _animator->PlayAfterCut("bowler_intro_" + std::to_string(overIntroID));
}

void BowlerAnimatorController::EndOverIntro() { ResetAnimation(_animator->Get<int>("BallID"), _animator->Get<bool>("MirrorBowler")); }

void BowlerAnimatorController::SetAnimatorPaused(bool isPaused) {
    Tech::Log::Info(std::string("Set animator paused to ") + (isPaused ? "True" : "False"));
    _animator->Speed = isPaused ? 0.f : 1.f;
}

}
