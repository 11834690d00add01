/*
 * Guides the player through the picks before an over. Entering the screen starts the bowler's
 * timer, fills the leaderboard and offers the bowlers; from then on, events of the match's
 * `PickSteps` switch the view to the batters and then to the countdown. The steps read the current
 * match from `Model->GameRunner`, so the presenter itself stores only which `PickSteps` it already
 * follows.
 */
#include "logic/screens/game/over_interstitial_screen_presenter.h"
#include "logic/analytics/onboarding_analytics_utility.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/opponents/ai_bowler_selection_algorithm.h"

namespace Logic {

void OverInterstitialScreenPresenter::EnteredScreen() {
    if (!Model->GameRunner) return; // the match has already ended
    OrvaneScreenPresenter::EnteredScreen();
    View->StartBowlerTimer(secondsForPick());
    for (const auto& player : *Model->GameScorerModel().GameStandings()) View->SetupLeaderboardUI(player);
    setupBowlerSelectUI();
    followMatch();
}

// Falls back to the constant `SecondsForPick` if the local player's view doesn't implement
// `PickSteps`.
float OverInterstitialScreenPresenter::secondsForPick() const {
    const auto steps = std::dynamic_pointer_cast<PickSteps>(Model->GameRunner->HumanPlayerView);
    return steps ? steps->SecondsLeftForPick : PickSteps::SecondsForPick;
}

void OverInterstitialScreenPresenter::followMatch() {
    const auto steps = std::dynamic_pointer_cast<PickSteps>(Model->GameRunner->HumanPlayerView);
    // The screen opens before each over, so a second subscription to the same steps would run each
    // handler twice. The weak pointer doesn't keep the steps of an old match alive, and the steps
    // of a new match differ from it, so they are followed again.
    if (!steps || _followed.lock() == steps) return;
    _followed = steps;
    On(steps->BowlerSelectionComplete, [this] { View->SetOpponentBowlerUI(); });
    On(steps->BatSelectionBegins, &OverInterstitialScreenPresenter::SwapToBatSelectUI);
    On(steps->BatSelectionComplete, &OverInterstitialScreenPresenter::DoWaitDelayAfterBatSelect);
}

// `preselected` is an index into the deck, not a card ID; `at` throws if it is out of range. The
// result refers to `deck` without copying it, so the deck must outlive the choice.
static IOverInterstitialScreenView::Choice choice(const PlayerCardDeck& deck, CardIDs resting, std::size_t preselected) {
    return {deck, std::move(resting), deck.CharacterDeckCardIDs.at(preselected), deck.CharacterDeckLevels.at(preselected)};
}

void OverInterstitialScreenPresenter::setupBowlerSelectUI() {
    const auto& match = *Model->GameRunner;
    const auto& opponent = *match.GetTarvelOpponent();
    const auto& deck = match.HumanPlayerView->PlayerData->CardDeck;
    const auto previous = match.GetPreviousBowlerIDs();
    const auto& mode = match.GameModel.Mode();
    // The suggested bowler depends on the batter that the opponent has selected, on the opponent's
    // score and on the bowlers of earlier overs.
    const auto best = AIBowlerSelectionAlgorithm::GetSelectBowlerIndexForOver(true, deck, previous, opponent.SelectedBatterID,
                                                                              opponent.SelectedBatterLevel, match.GameModel.CurrentOver,
                                                                              Model->GameScorerModel().GetScoreForPlayer(*opponent.PlayerData).get(),
                                                                              match.GameModel.Settings->StadiumData->ID, mode.GetRestOversForMode());
    View->SetBowlerCardSelectUI(choice(deck, mode.Resting(previous), best));
}

void OverInterstitialScreenPresenter::SwapToBatSelectUI() {
    const auto& match = *Model->GameRunner;
    const auto& deck = match.HumanPlayerView->PlayerData->CardDeck;
    const auto bowler = match.GetCurrentPlayerBowlerID();
    auto resting = match.GetPreviousBatterIDs();
    const auto best = BatSelectionAlgorithm::GetSelectBatIndexForOver(deck, resting, bowler);
    // Added only after the batter was suggested, because the algorithm receives the bowler
    // separately. From here on, the card that bowls in this over can't be chosen as batter too.
    resting.push_back(bowler);
    View->SetBatCardSelectUI(choice(deck, std::move(resting), best), bowler);
    View->StartBatterTimer(secondsForPick());
    OnboardingAnalyticsUtility::LogBowlerSelectFinish();
}

void OverInterstitialScreenPresenter::DoWaitDelayAfterBatSelect() {
    View->OverStartPending();
    View->StartCountdownTimer(TimeAfterBatSelectInSeconds);
    OnboardingAnalyticsUtility::LogBatterSelectFinish();
}

}
