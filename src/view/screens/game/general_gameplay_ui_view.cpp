/*
 * Keeps the shared part of the match HUD in step with the match. Follow subscribes to the runner
 * and to the human player's view, and the handlers then update the round label, the speed panel,
 * the tap arrows and the signs for a missed ball. The start of a round clears what the last ball
 * left behind. Timed work, such as taking a sign down again, runs in coroutines, so the handlers
 * return at once.
 */
#include "view/screens/game/general_gameplay_ui_view.h"
#include "engine/core/input.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/client_game_runner.h"
#include "tech/general/random.h"
#include "view/game/sides/human_player_view.h"

namespace View {

using Logic::BallType;
using Logic::BattingShotResult;

GeneralGameplayUIView::GeneralGameplayUIView(BaseGameplayScreenLayout& layout) : Service("GeneralGameplayUIView"), _layout(layout.Self(&layout)) {
    _layout->BallCodeText->Object().SetActive(false);
    // IsSet is checked because a layout may lack some of these panels. Those it has start hidden.
    for (const auto* panel : {&_layout->_BallspeedpanelObject, &_layout->_WrongDirectionObject, &_layout->_TooEarlyObject, &_layout->_TooLateObject,
                              &_layout->_WrongDirectionObjectOpponent, &_layout->_TooEarlyObjectOpponent, &_layout->_TooLateObjectOpponent})
        if (panel->IsSet) panel->Get().SetActive(false);
}

void GeneralGameplayUIView::Follow(Logic::ClientGameRunner& runner, const Engine::Ref<HumanPlayerView>& view) {
    // The number of overs is read once, here, and copied into the handler. Each later event
    // supplies just the over's number.
    On(runner.OverStarted,
       [this, overs = runner.GameModel.Mode().NumberOfOvers](const Logic::StartOfOverData& data) { ShowRound(data.OverNumber, overs); });
    On(runner.OverFinished, [this] { HideBallSpeed(); });
    On(view->EndOfBallDelivery, &GeneralGameplayUIView::ShowBallSpeed);
    On(view->StartOfRound, [this, side = view.get()] {
        HideBallSpeed();
        // hides the signs of the last ball
        for (const auto* sign : {&_layout->_WrongDirectionObject, &_layout->_TooEarlyObject, &_layout->_TooLateObject})
            if (sign->IsSet) sign->Get().SetActive(false);
        ShowTapSigns(side->SelectedBatter().BattingHand);
    });
    On(view->BatterSwing, &GeneralGameplayUIView::ShowTap);
    On(view->Batter->BatterBallStrike, [this](const Logic::HitBallLaunchData& strike) {
        // For NoShot this call shows nothing, and the coroutine below decides whether a late tap
        // still earns a sign.
        ShowMiss(strike.battingShotResult);
        if (strike.battingShotResult == BattingShotResult::NoShot) NewCoroutine(watchForLateTap());
    });
}

void GeneralGameplayUIView::ShowRound(std::uint32_t over, std::uint32_t overs) {
    _layout->_BallspeedpanelObject->SetActive(false);
    if (overs == 1) _layout->_CurrentoverpanelObject->SetActive(over > overs); // in a match of one round, the panel is shown only for a super ball
    // With 3 overs, over 2 reads as round 2 of 3, over 3 as the last round, and over 4 as a super
    // ball.
    if (over < overs) _layout->_CurrentovertextText->SetKey("round_x_of_y", {std::to_string(over), std::to_string(overs)});
    else _layout->_CurrentovertextText->SetKey(over == overs ? "last_round_of_match" : "super_ball");
}

// Gives the lower bound of the speed that ShowBallSpeed draws. A type without a case throws, so a
// new ball type must be added here.
static int lowestSpeed(BallType type) {
    switch (type) {
    case BallType::Fast:
    case BallType::InSwing:
    case BallType::OutSwing: return 145;
    case BallType::Medium: return 115;
    case BallType::Slow:
    case BallType::Finger:
    case BallType::Wrist: return 90;
    }
    throw std::logic_error(Engine::NameOf(type));
}

void GeneralGameplayUIView::ShowBallSpeed(const Logic::BowlingAction& delivery) {
    for (const auto& one : *_layout->DimmedAfterStroke) one->SetDimmed(true);
    const int lowest = lowestSpeed(delivery.BallType);
    _layout->_BallspeedpanelObject->SetActive(true);
    // A Medium ball passes the bounds 115 and 125. The number is drawn anew on each call, so the
    // same delivery can show different speeds.
    _layout->_BallspeedtextText->SetKey("x_km", {std::to_string(Tech::Random::NextInt(lowest, lowest + 10))});
    std::string name = delivery.Name;
    std::replace(name.begin(), name.end(), '_', ' ');
    _layout->BallCodeText->SetValue(name);
}

void GeneralGameplayUIView::HideBallSpeed() {
    for (const auto& one : *_layout->DimmedAfterStroke) one->SetDimmed(false);
    _layout->_BallspeedpanelObject->SetActive(false);
    // Both arrows are reset because the tap may have started either of them.
    _layout->LeftArrowActivatedAnimation->ResetAnimation();
    _layout->RightArrowActivatedAnimation->ResetAnimation();
}

void GeneralGameplayUIView::ShowTap(bool isLeft) {
    (isLeft ? _layout->LeftArrowActivatedAnimation : _layout->RightArrowActivatedAnimation)->BeginAnimation();
}

void GeneralGameplayUIView::ShowTapSigns(Logic::BowlerHand battingHand) {
    const bool isLeft = battingHand == Logic::BowlerHand::Left;
    _layout->TapSignsRightHanded->SetActive(!isLeft);
    _layout->TapSignsLeftHanded->SetActive(isLeft);
}

void GeneralGameplayUIView::ShowMiss(BattingShotResult result, bool isOpponent) {
    const auto& l = *_layout;
    // The wrong-direction sign is also the fallback for results that aren't misses, such as a hit.
    // The panel must therefore not be shown before isMiss has been checked.
    const auto& panel = result == BattingShotResult::EarlyMiss  ? (isOpponent ? l._TooEarlyObjectOpponent : l._TooEarlyObject)
                        : result == BattingShotResult::LateMiss ? (isOpponent ? l._TooLateObjectOpponent : l._TooLateObject)
                                                                : (isOpponent ? l._WrongDirectionObjectOpponent : l._WrongDirectionObject);
    const bool isMiss =
        result == BattingShotResult::EarlyMiss || result == BattingShotResult::LateMiss || result == BattingShotResult::WrongDirection;
    if (!isMiss || !panel.IsSet) return;
    // Early and late misses share one coroutine name, while a wrong direction has its own.
    NewCoroutine(showForAWhile(panel), true,
                 result == BattingShotResult::WrongDirection ? "GeneralGameplayUIView.wrongShotDirection.showWrongDirectionPanel"
                                                             : "GeneralGameplayUIView.badTiming.showBadTimingPanel");
}

Tech::Routine GeneralGameplayUIView::watchForLateTap() {
    const auto isTouched = [] {
        // Only a touch that begins in this frame counts. A finger that has been resting on the
        // screen since earlier doesn't.
        return std::ranges::any_of(Engine::Input::Touches(), [](const auto& touch) { return touch.Phase == Engine::TouchPhase::Began; });
    };
    const auto patience = NewTimerInSeconds(0.6f);
    while (!isTouched()) { // checks this frame, too, because the tap can come in the frame in which the ball reaches the bat
        co_await Tech::NextFrame();
        // The timer is checked after the wait and before the next look at the touches, so a tap in
        // the frame that finds the timer gone is ignored.
        if (patience->IsDeleted()) co_return;
    }
    ShowMiss(BattingShotResult::LateMiss);
}

// The panel is taken by value, so the coroutine holds its own copy while it's suspended and
// doesn't depend on the caller's reference.
Tech::Routine GeneralGameplayUIView::showForAWhile(SceneObject panel) {
    panel.SetActive(true);
    co_await Tech::Seconds(6.5f);
    // The object may have been destroyed during the 6.5 seconds, for example together with its
    // screen.
    if (panel.Exists()) panel.SetActive(false);
}

void GeneralGameplayUIView::SetControls(bool isShown) {
    _layout->ControlsPanel->SetActive(isShown);
    for (const auto* bar : {&_layout->_TimingLayout, &_layout->_OpponentTimingLayout})
        if (bar->IsSet) bar->Get()->Object().SetActive(isShown);
}

void GeneralGameplayUIView::ShowSuperBall(bool isTired) {
    _layout->_CurrentoverpanelObject->SetActive(true); // shows the panel, which is hidden in a match of one round
    _layout->_CurrentovertextText->SetKey("super_ball");
    _layout->SuperBallTitleObject->SetActive(true);
    _layout->SuperBallMessagingObject->SetActive(true);
    // Set in both cases, so a sign left from an earlier super ball goes away when the player isn't
    // tired.
    _layout->SuperBallPowerDeclineObject->SetActive(isTired);
}

// Leaves the round panel and its super ball text as ShowSuperBall set them. The next ShowRound
// replaces the text.
void GeneralGameplayUIView::HideSuperBall() {
    for (const auto* one : {&_layout->SuperBallTitleObject, &_layout->SuperBallMessagingObject, &_layout->SuperBallPowerDeclineObject})
        one->Get().SetActive(false);
}

}
