#include "view/game/cricketers/batter_animator_controller.h"
#include "engine/core/text.h"
#include "logic/game/ball/batting_action.h"
#include "tech/general/random.h"

namespace View {

namespace Log = Tech::Log;
using Tech::Random::RandomItem;

namespace {

const std::vector<int> menuIdleAnimationIDs{702, 801, 701, 703}, gameIdleAnimationIDs{301, 302, 303}, gameWinAnimationIDs{601, 602, 603, 604},
    gameLossAnimationIDs{701, 702, 703, 704};

/// Returns the speed factor with which a swing still meets the ball if the tap was `late` seconds late; negative: early. Normal speed if there is
/// enough time, or if the ball has already passed.
float swingSpeedFor(float late) {
    // In seconds. `Swing`: from the start of the animation to the contact, at normal speed; `Flight`: from the perfect moment to the contact.
    constexpr float Swing = 0.5f, Flight = 0.25f;
    return std::clamp(Swing / (Flight - late), 1.f, 100.f);
}
}

void BatterAnimatorController::UpdateLeaningPreparation(float currentBallTime, float ballPerfectTime) {
    _lastTiming = currentBallTime - ballPerfectTime;
    _animator->SetLayerWeight(1, 1 - std::abs(_lastTiming));
}

std::string BatterAnimatorController::LastBall() const {
    using enum Logic::ScoreType;
    return _animator->Get<bool>("HasMissed") ? "miss" : _boundary == Six ? "six" : _boundary == Four ? "four" : "";
}

void BatterAnimatorController::ResetAnimation() {
    const std::string last = LastBall();
    _boundary = Logic::ScoreType::Zero;
    _animator->Set("OverStartCelebrate", false);
    _animator->Set("HasMissed", false);
    _animator->Set("SwingID", 0);
    for (const char* trigger : {"Swing", "NoShot", "Missed", "Out", "Idle"}) _animator->ResetTrigger(trigger);
    // if the batter already waits for a ball, his animation continues
    if (const auto now = _animator->Current(); now != "Idle to Brace" && now != "Brace" && !now.starts_with("waits"))
        _animator->PlayAfterCut("waits_" + (last.empty() ? "" : last + "_") + std::to_string(++_ball % 3));
    _animator->SetLayerWeight(1, 0);
    _lastTiming = 0;
}

void BatterAnimatorController::AnimateShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) {
    AnimateReplayShot(battingAction, forcedSwingSpeed);
    SelectRandomGameIdle();
}

void BatterAnimatorController::AnimateReplayShot(const Logic::BattingAction& battingAction, float forcedSwingSpeed) {
    if (forcedSwingSpeed == 0) {
        Log::Info("Animated shot " + std::to_string(battingAction.TimingID) + " with timing " + Engine::ToText(_lastTiming));
        forcedSwingSpeed = swingSpeedFor(_lastTiming);
    }
    _animator->Set("SwingSpeed", forcedSwingSpeed);
    _animator->Set("SwingID", battingAction.swingAnimationID);
    _animator->SetTrigger("Swing");
}

void BatterAnimatorController::AnimateWrongShot(const Logic::BowlingAction& delivery) {
    using enum Logic::BattingStrikeVerticalZone;
    const auto height = delivery.BattingStrikeZone.verticalZone;
    if (height == None) return;
    _animator->SetTrigger("BodyBlow");
    _animator->Set("SwingID", height == Top ? 403 : height == Middle ? 402 : 401);
}

void BatterAnimatorController::AnimateNoShot(const Logic::BowlingAction&) {
    _animator->SetTrigger("NoShot");
    SelectRandomGameIdle();
}

void BatterAnimatorController::RegretMiss(bool isOut) {
    _animator->ResetTrigger("Idle"); // otherwise, this trigger would end the reaction before the next ball
    _animator->Set("HasMissed", true); // changes the batter's expression even before the shot has ended
    _animator->Set("Reaction", _ball % (isOut ? 3 : 4));
    _animator->SetTrigger(isOut ? "Out" : "Missed");
}

void BatterAnimatorController::AnimateAfterBall(Logic::ScoreType score) {
    using enum Logic::ScoreType;
    if (score <= Zero) { // after a miss, `RegretMiss` has already chosen the reaction
        const bool isOut = _animator->IsSet("Out");
        if (!isOut && !_animator->IsSet("Missed")) return;
        // Skips the end of the shot, in which the batter would turn away from the camera and back.
        for (const char* trigger : {"Missed", "Out"}) _animator->ResetTrigger(trigger);
        return _animator->PlayAfterCut((isOut ? "out_" : "missed_") + std::to_string(_animator->Get<int>("Reaction")));
    }
    _animator->ResetTrigger("Idle");
    _animator->PlayAfterCut((score == Six ? "hit_six_" : score == Four ? "hit_four_" : "hit_runs_") + std::to_string(_ball % 3));
}

void BatterAnimatorController::SelectRandomGameIdle() {
    _animator->SetTrigger("Idle");
    _animator->Set("IdleID", RandomItem(gameIdleAnimationIDs));
}

void BatterAnimatorController::DoVictoryAnimation(bool didWin) {
    _animator->SetTrigger("NoShot"); // it is agreed that this trigger is also set; it has no effect, because the next trigger replaces its animation
    _animator->SetTrigger(didWin ? "Win" : "Loss");
    _animator->Set("CheersTurned", -60.f);
    _animator->Set(didWin ? "WinID" : "LossID", RandomItem(didWin ? gameWinAnimationIDs : gameLossAnimationIDs));
}

void BatterAnimatorController::CheerStraightAhead() {
    _animator->Set("CheersTurned", -20.f); // degrees towards the camera, which isn't exactly in front of the batter
    const bool wins = _animator->IsSet("Win");
    if (!wins && !_animator->IsSet("Loss")) return;
    for (const char* trigger : {"NoShot", "Win", "Loss"}) _animator->ResetTrigger(trigger);
    _animator->PlayAfterCut((wins ? "win_" : "loss_") + std::to_string(_animator->Get<int>(wins ? "WinID" : "LossID")));
}

void BatterAnimatorController::SelectMenuIdle(int tierID, bool doAnimationDelay) {
    const int count = static_cast<int>(menuIdleAnimationIDs.size());
    _animator->Set("ID", menuIdleAnimationIDs.at(static_cast<std::size_t>((tierID - 1) % count))); // tiers begin at 1
    if (doAnimationDelay) NewCoroutine(holdStill(0.5f), true, "BatterAnimatorController.SelectMenuIdle");
}

Tech::Routine BatterAnimatorController::holdStill(float seconds) {
    _animator->Speed = 0;
    co_await Tech::Seconds(seconds);
    _animator->Speed = 1;
}

void BatterAnimatorController::MirrorAnimation(bool doMirror) {
    Log::Info(std::string("Set mirror to ") + Engine::ToText(doMirror));
    _animator->Set("MirrorBatter", doMirror);
}

void BatterAnimatorController::ResetReplayBatter() {
    Log::Info("Reset replay!");
    ResetAnimation();
    _animator->PlayAfterCut("Brace");
}

void BatterAnimatorController::AnimateOverIntro(int introAnimationID) {
    _animator->Set("OverStartCelebrate", true);
    _animator->Set("HasMissed", false);
    _animator->Set("CinematicID", introAnimationID);
    _animator->PlayAfterCut("batter_intro_" + std::to_string(introAnimationID));
}

void BatterAnimatorController::SetAnimatorPaused(bool setPaused) {
    Log::Info(std::string("Set animator paused to ") + Engine::ToText(setPaused));
    _animator->Speed = setPaused ? 0.f : 1.f;
}

}
