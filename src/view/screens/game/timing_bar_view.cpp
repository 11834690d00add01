/*
 * Sizes a timing bar to the skill difference between batter and bowler, and moves its needle to
 * show how early or late a tap was. `Follow` connects it to the events of a match, which must
 * already be stored in `GameScreenModel`. Each new delivery refits the bar, and each hit refits it
 * again and starts the delayed needle.
 */
#include "view/screens/game/timing_bar_view.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/client_game_runner.h"
#include "view/game/sides/human_player_view.h"

namespace View {

static Logic::ClientGameRunner& runner() { return *Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; }
static const Logic::GameModel& game() { return runner().GameModel; }

void TimingBarView::Follow(const Engine::Ref<HumanPlayerView>& view) {
    // hides the needle of the last over immediately, because the opponent's first ball may come much later
    On(runner().OverStarted, [this] { hideNeedle(); });
    // Captures a plain pointer, because a counted reference stored in the view's own event would
    // keep the view alive. Without a delivery the bar keeps its length, but the fatigue panel is
    // still updated.
    On(view->StartOfRound, [this, view = view.get()](const Logic::BowlingAction* delivery) {
        if (delivery) fitToCards(*view);
        _layout->SuperBallFatiguePanel->SetActive(game().InSuperBallFatigue());
        if (_isPlayerSide) hideNeedle();
    });
    const auto show = [this, view = view.get()](const Logic::BowlingAction& delivery, float strikeTime) {
        fitToCards(*view);
        ShowStrike(delivery, strikeTime);
    };
    if (_isPlayerSide) {
        On(view->BallHitDelegate, show);
    } else {
        // The opponent's needle follows the replay, so it moves when the player sees the shot.
        On(view->SplitScreenSequence->OpponentBallHit, show);
        On(view->SplitScreenSequence->SplitScreenRoundBegins, [this] { hideNeedle(); });
    }
}

void TimingBarView::fitToCards(const HumanPlayerView& view) {
    using namespace Logic::StatsToTimingWindowHelper;
    if (game().Mode().UsesSinglePlayerRules()) return SetLength(GetSkillDifferenceForLimitedAttempt());
    SetLength(_isPlayerSide ? view.SkillDifference()
                            : GetSkillDifference(view.SelectedBowlerID, view.SelectedBowlerLevel, view.CurrentOpponentBatterID,
                                                 view.CurrentOpponentBatterLevel));
}

// Scales the width between the equal-skill width and the limit on the side of the difference. At 0
// the share is 0, at 100 or -100 it is 1. With widths of 40 and 60 and a share of 0.5, the bar
// becomes 50.
void TimingBarView::SetLength(int skillDifference) {
    constexpr auto range = Logic::BatterStats::GetCurrentTimingRange;
    const float equal = _layout->PerfectBarWidth, far = skillDifference > 0 ? _layout->MaxBarWidth : _layout->MinBarWidth;
    const int end = skillDifference > 0 ? 100 : -100;
    const float share = skillDifference == 0 ? 0 : (range(skillDifference) - range(0)) / (range(end) - range(0));
    for (const auto& part : *_layout->TimingBarRectTransforms) part->SetSize({part->Size().X, equal + share * (far - equal)});
}

/// Hides the needle, because its resting position in the middle would look like perfect timing.
void TimingBarView::hideNeedle() {
    _layout->NeedleAnimation->ResetAnimation();
    _layout->NeedleAnimation->Object().SetActive(false);
}

void TimingBarView::ShowStrike(const Logic::BowlingAction& delivery, float strikeTime) {
    // Hands over only the speed, so the coroutine doesn't depend on `delivery` after the wait.
    NewCoroutine(moveNeedle(delivery.DeliverySpeed, strikeTime), true, "TimingBarView.setup.doSetup");
}

Tech::Routine TimingBarView::moveNeedle(Logic::BowlerSpeed speed, float strikeTime) {
    co_await Tech::Seconds(0.5f);
    // The layout may disappear during a wait, so it is checked after each one.
    if (!_layout) co_return;
    _layout->_BackRecttransform->Object().SetActive(true);
    co_await Tech::Seconds(0.1f);
    if (!_layout) co_return;
    _layout->_TimingpanelObject->SetActive(true);
    const auto& timing = Logic::TimingOf(speed);
    const float way = _layout->_BackRecttransform->Size().Y;
    // Late taps move the needle down, early ones up. On a bar of 200, a tap 0.1 s late with a 0.4
    // s span gives -50; the clamp below stops at -100 and 100.
    const float off = -way * (strikeTime - timing.BallPerfectTime) / (timing.BallBatTime - timing.BallWindowTime);
    auto& needle = *_layout->NeedleAnimation;
    needle.Object().SetActive(true);
    needle.ResetAnimation();
    needle.ToPosistion = Vector2{needle.ToPosistion->X, std::clamp(off, -way / 2, way / 2)};
    needle.BeginAnimation();
}

}
