#include "view/screens/leagues/league_screen_view.h"
#include "framework/screens/screen_controller.h"
#include "logic/core/navigation.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/popups/pop_ups.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::LeaguesManager;
using Logic::LeagueStates;

static const Engine::Components::Known<LeaguesScreenLayout> knownLeaguesScreenLayout("LeaguesScreenLayout");

void LeagueScreenView::Start() {
    Service::Start();
    _ladder = AddDependant(Tech::New<LeagueLadderView>(*_scope));
}

void LeagueScreenView::PostLoad(const Engine::Handle<LeaguesScreenLayout>& layout) {
    _layout = layout;
    _ladder->PostLoad(layout->LadderLayout.Get());
    On(_ladder->PlayerPanelsReady, &LeagueScreenView::ladderReady);
    for (const auto& button : {layout->LeagueHeaderViewAllLeaguesButton_Active.Get(), layout->LeagueHeaderViewAllLeaguesButton_Unplayed.Get()})
        On(button->Clicked, &LeagueScreenView::openAllLeagues);
    On(layout->ErrorRetryButton->Clicked, &LeagueScreenView::retry);
    On(layout->UnplayedInfoButton->Clicked, [this] { _layout->UnplayedInfoPanel->SetActive(true); });
    On(layout->UnplayedInfoCloseButton->Clicked, [this] { _layout->UnplayedInfoPanel->SetActive(false); });
    On(LeaguesManager::Get()->StateChanged, &LeagueScreenView::stateChanged);
    On(LeaguesManager::Get()->GotNewData, [this] { _ladder->Setup(false); });
    AllLeagues::Fill(*layout->LeaguesPanelArray); // loads the leagues' icons now, so that the list opens without a delay
}

// ---- panels

void LeagueScreenView::setupScreenState(ScreenStates state) {
    using enum ScreenStates;
    _state = state;
    const auto& parts = *_layout;
    parts.ActivePanel->SetActive(state == AllPlayers || state == AllLeagues);
    parts.WaitingPanel->SetActive(state == Waiting);
    parts.LoadingPanel->SetActive(state == Loading);
    parts.AllLeaguesPanel->SetActive(state == AllLeagues);
    parts.AllPlayersPanel->SetActive(state == AllPlayers);
    parts.LeagueErrorPanel->SetActive(state == Error);
    const bool hasWayDown = Logic::LeagueDataModel::RecordOf(Logic::Saved<Logic::LeagueDataModel>()->LeagueID).Relegation > 0;
    parts.LeagueUnplayedPanel->SetActive(state == Unplayed);
    parts.LeagueUnplayedPanel_Beginner->SetActive(state == Unplayed && !hasWayDown);
    parts.LeagueUnplayedPanel_Standard->SetActive(state == Unplayed && hasWayDown);
    parts.UnplayedInfoPanel->SetActive(false);
    parts.JoinerBit->SetActive(state == AllPlayers);
    // The timer belongs to the ladder, not to the list of all leagues. In the state `Waiting`, the week has ended, but the timer would show "1s".
    _ladder->SetTimerActive(state != AllLeagues && state != Waiting);
    _ladder->SetupHeader();
}

void LeagueScreenView::openAllLeagues() {
    setupScreenState(ScreenStates::AllLeagues);
    AllLeagues::Fill(*_layout->LeaguesPanelArray);
    if (!std::exchange(_hasScrolledLeagues, true)) NewCoroutine(scrollAllLeagues());
    EnteringAllLeaguesScreen.Raise(true);
}

Tech::Routine LeagueScreenView::scrollAllLeagues() {
    const auto own = AllLeagues::PanelOfPlayer(*_layout->LeaguesPanelArray);
    if (!own) co_return;
    const auto content = _layout->AllLeaguesRectTransform.Get();
    const float target = AllLeagues::ScrollTo(*own, content);
    const auto timer = NewTimerInSeconds(2);
    while (!timer->IsDeleted()) {
        Engine::Rect::Of(content).SetAnchoredPosition({0, target * timer->NormalisedProgress()});
        co_await Tech::NextFrame();
    }
    Engine::Rect::Of(content).SetAnchoredPosition({0, target});
}

// ---- events

static bool isRevealed() { return Logic::ThisPhone()->HasSeenLeagueReveal; }

bool LeagueScreenView::leadElsewhere() {
    if (Logic::Saved<Logic::LeagueDataModel>()->HasRewardToCollect()) {
        Globals::ScreenModels->GetDataModel<Logic::LeagueRewardScreenModel>()->FromScreen = FrontEndScreenType::SocialLeaderboard;
        Logic::Saved<Logic::LeagueDataModel>()->DoRewards(); // gives the prize, and opens the screen with the result
        return true;
    }
    if (isRevealed()) return false;
    Logic::ThisPhone()->HasSeenLeagueReveal = true;
    Globals::LocalPlayerData->SaveAsync();
    Logic::GotoFrontEndScreen(FrontEndScreenType::LeagueReveal);
    return true;
}

void LeagueScreenView::LeagueEnteredScreen() {
    _ladder->SetTimerText(LeagueLadderView::TimeLeft()); // otherwise, the time would be missing in the first frame
    // `Update` opens the screen with the result or with the introduction in the next frame, because this screen is still being entered.
    if (Logic::Saved<Logic::LeagueDataModel>()->HasRewardToCollect() || !isRevealed()) return setupScreenState(ScreenStates::Loading);
    // The new week hasn't begun yet, so the ladder still shows the last week. It is agreed that the manager's state decides if there is no ladder
    // yet.
    if (!Logic::Saved<Logic::LeagueDataModel>()->LeagueState && _ladder->IsReady()) return setupScreenState(ScreenStates::Waiting);
    const auto manager = LeaguesManager::Get();
    if (manager->CurrentState == LeagueStates::Active && Logic::Saved<Logic::LeagueDataModel>()->CurrentMatchesPlayed > 0 &&
        !manager->LeaguePlayerData.empty()) {
        EnteringAllLeaguesScreen.Raise(false);
        setupScreenState(_isLadderCurrent ? ScreenStates::AllPlayers : ScreenStates::Loading);
        if (!_isLadderCurrent) return _ladder->Setup(false);
        _ladder->UpdatePlayerPanel();
        return _ladder->ScrollToUser();
    }
    _state = ScreenStates::Loading; // otherwise, `stateChanged` would keep the list of all leagues open
    stateChanged();
}

void LeagueScreenView::stateChanged() {
    const auto manager = LeaguesManager::Get();
    if (manager->CurrentState == LeagueStates::WaitingForNewData) _isLadderCurrent = false;
    if (_state == ScreenStates::AllLeagues) return; // keeps the list of leagues open when the ladder is updated, which happens every few minutes
    switch (manager->CurrentState) {
    case LeagueStates::WaitingForNewData: return setupScreenState(manager->IsFetching() ? ScreenStates::Loading : ScreenStates::Error);
    case LeagueStates::WaitingForReset: return setupScreenState(ScreenStates::Waiting);
    case LeagueStates::Active: break;
    }
    if (Logic::Saved<Logic::LeagueDataModel>()->CurrentMatchesPlayed == 0) return setupScreenState(ScreenStates::Unplayed);
    // It is agreed that a single row also counts as an error until the ladder is built.
    if (manager->LeaguePlayerData.size() <= 1 && !_isLadderCurrent) return setupScreenState(ScreenStates::Error);
    if (_isLadderCurrent) setupScreenState(ScreenStates::AllPlayers);
    else _ladder->Setup(false);
}

void LeagueScreenView::ladderReady() {
    AllLeagues::Fill(*_layout->LeaguesPanelArray); // this list may be open, and the player's league may have changed
    _isLadderCurrent = true;
    stateChanged();
}

void LeagueScreenView::retry() {
    Logic::LeagueDataModel::Reset();
    setupScreenState(ScreenStates::Loading);
}

void LeagueScreenView::Update() {
    Service::Update();
    if (!_layout || !_layout->Object().IsActiveInScene()) return;
    // The week may end while this screen is open. While a pop-up is shown, the player isn't interrupted. While the save is reloaded, the loading
    // screen is shown, and the menu opens afterwards, which would close the result. A change to another section would close it, too. While the
    // result loads, the introduction would replace it.
    const bool isFree = !Globals::PopUps->IsShowingPopUp() && !Globals::LoadingScreenPresenter->IsActive() &&
                        !Globals::SectionController->IsTransitioning() && !OrvaneFramework::ScreenController::IsScreenLoaderShown();
    if (isFree && leadElsewhere()) return;
    const auto manager = LeaguesManager::Get();
    // Check the state in each frame, because no event is raised if a reload fails.
    const bool isBusy = manager->IsFetching() || Logic::LeagueDataModel::IsResetting() || _ladder->IsBuilding();
    if (_state == ScreenStates::Loading && !isBusy) stateChanged();
    _ladder->SetTimerText(LeagueLadderView::TimeLeft());
    _layout->WaitingText->SetKey("league_counts", {std::to_string(static_cast<int>(manager->SecondsToNextTry()) + 1)});
}

}
