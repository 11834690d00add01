/*
 * Fills two pop-ups: a player's statistics, and the league ladder on which the player's own row
 * moves up. Both setup methods for the statistics end in `setupStats`, which fills the profile and
 * leaves the match marks to `showResults`. The ladder has to wait for data: `Setup` shows the
 * waiting panel, and the ladder appears when `PlayerPanelsReady` is raised. The ladder's handlers
 * stay subscribed while the pop-up is closed, so `_isWanted` decides whether new data or ready
 * panels may change anything.
 */
#include "view/screens/popups/league_pop_up_views.h"
#include "engine/ui/theme.h"
#include "framework/services/ad_manager.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/screens/built_screens.h"
#include "view/screens/player_statistics.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/league_sprite_manager.h"
#include <fmt/format.h>

namespace View {

using Logic::Globals;
using Logic::LeaguesManager;
using Logic::LeagueStates;
using Logic::PopUpScreenType;

// Nothing below uses these four objects by name. Constructing them connects each layout with its
// asset path and each pop-up type with its presenter and view.
static const Engine::Layouts::For<FriendsStatsPopUpScreenLayout> stats("Menus/PopUps/FriendStatsPopUpScreen");
static const Engine::Layouts::For<LeagueLadderPopUpScreenLayout> ladder("Menus/Leaderboards/LeagueLadderPopUp");
static const BuiltPopUp builtFriendsStats(PopUpScreenType::FriendsStats, Pair<Logic::FriendStatsPopUpScreenPresenter, FriendsStatsPopUpScreenView>);
static const BuiltPopUp builtLeaguesLadderPlaceChange(PopUpScreenType::LeaguesLadderPlaceChange,
                                                      Pair<Logic::LeagueLadderPlaceChangePopupPresenter, LeagueLadderPlaceChangePopupView>);

// Writes through the pointer, so the caller's object changes too. The fields of `who` must be set
// before `std::move`, which leaves it null. The deck needs as many levels as ids, because
// `setupStats` hides a card that lacks either.
static Ref<Logic::FriendStatsData> exampleOf(Ref<Logic::IFriendData> who) {
    auto record = std::make_shared<Logic::FriendStatsData>();
    who->Name = "Kofi";
    who->CountryCode = "ZA";
    who->Trophies = 1864;
    record->OtherData = std::move(who);
    record->StatsData = Logic::StatsDataModel::CreateExampleDataModel();
    record->StatsData->TotalRuns = 12840;
    record->StatsData->TotalBallsFaced = 6120;
    record->StatsData->TotalMatches = 318;
    record->StatsData->TotalWins = 168;
    record->StatsData->WinLossResults = {true, false, true, false, true, true, true, false, true, true};
    record->LeaguesModel = std::make_shared<Logic::LeagueDataModel>();
    record->LeaguesModel->LeagueID = 5;
    record->LeaguesModel->HighestLeagueReached = 7;
    record->LeaguesModel->HighestWeeklyEarnings = 184300;
    record->Deck = {{2, 9, 15, 20, 27, 32, 39, 45}, {4, 6, 3, 5, 4, 8, 5, 7}};
    return record;
}
static const PopUpSample<Logic::FriendStatsPopUpScreenPresenter> other("", [](auto& popUp) {
    popUp.SetupForGlobalPlayer(exampleOf(std::make_shared<Logic::LeaguePlayerData>()));
});
static const PopUpSample<Logic::FriendStatsPopUpScreenPresenter> aFriend("friend", [](auto& popUp) {
    const auto who = std::make_shared<Logic::FriendPanelData>();
    who->PlayerWins = 4;
    who->FriendWins = 2;
    popUp.SetupForFriend(exampleOf(who), true);
});

static const PopUpSample<Logic::LeagueLadderPlaceChangePopupPresenter> climbed("", [](auto& popUp) {
    Globals::LeagueManager->SetCurrentPlace();
    // Set after `SetCurrentPlace`, so that `Setup` starts with 47 as the previous place, whatever
    // that call has stored.
    Logic::ThisPhone()->PreviousPlace = 47;
    popUp.Setup();
});

// ---- a player's statistics

void FriendsStatsPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<FriendsStatsPopUpScreenLayout>();
    closeWith(*parts.CloseButton);
    // The views keep the layout's order, so an index in `_cards` is also the index in the deck's
    // lists.
    for (const auto& card : *parts.CharacterCards) _cards.push_back(AddDependant(Tech::New<BaseCardView>(*this, card)));
}

/// The second argument (whether the friend is online) has no effect yet, because friends can't start a match from here.
void FriendsStatsPopUpScreenView::SetupForFriendPopUp(const Ref<Logic::FriendStatsData>& statsData, bool) {
    const auto& parts = layout<FriendsStatsPopUpScreenLayout>();
    const auto& other = *statsData->OtherData;
    parts.FriendStatsPanel->SetActive(!other.IsPlayer);
    parts.UserHeadToHeadProfilePicutre->SetPicture(OwnFace());
    parts.FriendHeadToHeadProfilePicutre->SetPicture(FaceOf(other.ProfilePicture));
    // For any type other than `FriendPanelData` the cast gives null, and the text keeps its
    // previous value. The sample friend's 4 and 2 wins give "4 : 2".
    if (const auto* friendData = dynamic_cast<const Logic::FriendPanelData*>(&other))
        parts.FriendVsStatsText->SetValue(fmt::format("{} : {}", friendData->PlayerWins, friendData->FriendWins));
    // This replaces the model in the caller's record, not in a copy. It must come before
    // `setupStats`, which reads the leagues from there.
    if (other.IsPlayer) statsData->LeaguesModel = Logic::Saved<Logic::LeagueDataModel>(); // agreed; `SetupForGlobalPlayer` shows the service's data
    setupStats(*statsData);
}

void FriendsStatsPopUpScreenView::SetupForGlobalPlayer(const Ref<Logic::FriendStatsData>& statsData) {
    layout<FriendsStatsPopUpScreenLayout>().FriendStatsPanel->SetActive(false);
    setupStats(*statsData);
}

// `OtherData`, `StatsData` and `LeaguesModel` must all be set, because they are dereferenced here.
// On the player's own profile, the photo, name and flag come from the save on this device, but the
// trophies and the deck still come from `data`.
void FriendsStatsPopUpScreenView::setupStats(const Logic::FriendStatsData& data) {
    const auto& parts = layout<FriendsStatsPopUpScreenLayout>();
    const auto& who = *data.OtherData;
    const auto me = Logic::Saved<Logic::PlayerDataModel>();
    ShowLarge(who.IsPlayer ? PhotoIn(*me) : PhotoIn(who.ProfilePicture), *parts.FriendProfileProfilePicture, parts.Faceless);
    parts.FriendNameText->SetValue(who.IsPlayer ? Logic::FittingName(me->PlayerName) : who.Name);
    parts.FriendFlag->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(who.IsPlayer ? me->CountryCode : who.CountryCode));
    parts.FriendTrophiesText->SetValue(std::to_string(who.Trophies));

    ShowStatistics(parts, *data.StatsData);
    showResults(*data.StatsData);

    const auto& week = *data.LeaguesModel;
    const auto nameOf = [](std::uint32_t league) { return Logic::LeagueDataModel::RecordOf(league).Name(); };
    parts.CurrentLeagueText->SetValue(nameOf(week.LeagueID));
    parts.BestLeagueText->SetValue(nameOf(week.HighestLeagueReached)); // 0, the value before the player's first week, shows the first league
    parts.CurrentLeagueImage->SetPicture(GameGlobals::LeagueSpriteManager->GetLeagueSprite(static_cast<int>(week.LeagueID)));
    parts.BestLeagueImage->SetPicture(GameGlobals::LeagueSpriteManager->GetLeagueSprite(static_cast<int>(week.HighestLeagueReached)));
    // The running week can already be above the record. With a record of 184300 and 200000 in this
    // week, 200000 is shown.
    parts.BestLeagueEarningsText->SetValue(
        Tech::RichTextIconUtility::GetSoftCurrencyIcon() +
        Tech::CurrencyFormatUtility::AddThousandAndMillionsCommas(std::max(week.CurrentWeeklyEarnings, week.HighestWeeklyEarnings)));

    // Views that the deck can't fill are hidden, or they could still show a card of the previous
    // profile. The size checks must stay before the lookup: `&&` stops at the first false, so no
    // id is read past the end. With six ids, the views from index 6 on are hidden.
    for (std::size_t i = 0; i < _cards.size(); ++i) {
        const bool isThere = i < data.Deck.CharacterDeckCardIDs.size() && i < data.Deck.CharacterDeckLevels.size() &&
                             // the other player's version of the game may have more cards
                             Logic::MetaData::Instance->CardCharacterData.Has(data.Deck.CharacterDeckCardIDs[i]);
        _cards[i]->SetActive(isThere);
        if (isThere) _cards[i]->SetupCard(data.Deck.CharacterDeckCardIDs[i], data.Deck.CharacterDeckLevels[i], false);
    }
}

// Mark i shows character i of the string from `ShowResultsText`. 'W' is a win, and anything else
// is coloured as a loss. With "WLW", the first three marks are grass, leather and grass, and the
// others are hidden.
void FriendsStatsPopUpScreenView::showResults(const Logic::StatsDataModel& stats) {
    const auto& parts = layout<FriendsStatsPopUpScreenLayout>();
    const auto results = ShowResultsText(parts, stats);
    const auto& marks = *parts.WinLossMarks;
    for (std::size_t i = 0; i < marks.size(); ++i) {
        const bool isPlayed = i < results.size();
        marks[i]->Object().SetActive(isPlayed);
        if (!isPlayed) continue;
        const bool isWon = results[i] == 'W';
        marks[i]->SetTint(Engine::Theme::ColourOf(isWon ? "grass" : "leather"));
        const auto letter = marks[i]->Object().GetBelow<Engine::Text>();
        letter->SetValue(results.substr(i, 1));
        letter->SetTint(Engine::Theme::ColourOf(isWon ? "ink" : "chalk"));
    }
}

// ---- a better place in the league

void LeagueLadderPlaceChangePopupView::Start() {
    PopUpScreenView::Start();
    // Must happen before `CreatePhysicals` and `PostLoad`, because both use `_ladder` without
    // creating it.
    _ladder = AddDependant(Tech::New<LeagueLadderView>(*this));
}

void LeagueLadderPlaceChangePopupView::CreatePhysicals() {
    PopUpScreenView::CreatePhysicals();
    _ladder->CreatePhysicals();
}

void LeagueLadderPlaceChangePopupView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<LeagueLadderPopUpScreenLayout>();
    _ladder->PostLoad(parts.LadderLayout.Get());
    On(_ladder->PlayerPanelsReady, [this] {
        if (!_isWanted) return;
        _ladder->DoPositionSwapAnimation();
        showLadder(true);
    });
    On(parts.CloseButton->Clicked, &LeagueLadderPlaceChangePopupView::close);
    // The `StateChanged` handler keeps this reference, so the manager must live as long as the
    // subscription.
    auto& manager = *LeaguesManager::Get();
    On(manager.StateChanged, [this, &manager] {
        // The state can also change while the pop-up is closed. Without `IsShowing`, the end of a
        // week would then play the button sound and request an ad.
        const bool isWeekOver = manager.CurrentState == LeagueStates::WaitingForReset;
        // It is agreed that this has the same sound and ad as the close button.
        if (isWeekOver && Globals::PopUps->IsShowing(PopUpScreenType::LeaguesLadderPlaceChange)) close();
    });
    // Goes back to the waiting panel until the panels are ready again. This also fills the ladder
    // if `Setup` was called while data was still being fetched.
    On(manager.GotNewData, [this] {
        if (!_isWanted) return;
        showLadder(false);
        _ladder->Setup(true);
    });
}

void LeagueLadderPlaceChangePopupView::showLadder(bool isReady) {
    const auto& parts = layout<LeagueLadderPopUpScreenLayout>();
    parts.WaitingPanel->SetActive(!isReady);
    parts.LadderLayout->Object().SetActive(isReady);
}

// `_isWanted` must be true before `_ladder->Setup`, or the `PlayerPanelsReady` handler could
// return early and leave the waiting panel on the screen. While new data is being fetched, the
// ladder isn't set up here but in the `GotNewData` handler, so that the row doesn't move on
// outdated places.
void LeagueLadderPlaceChangePopupView::Setup() {
    showLadder(false);
    _isWanted = true;
    _ladder->SetupHeader();
    _ladder->SetTimerText(_ladder->TimeLeft());
    if (!LeaguesManager::Get()->IsGettingNewData) _ladder->Setup(true);
}

// Used by the close button and at the end of the week. `Dismissed` is raised before the ad is
// requested.
void LeagueLadderPlaceChangePopupView::close() {
    PlayButtonSound();
    Dismissed.Raise();
    Globals::AdsManager->ShowInterstital(Logic::AdPlacementUtility::GetPlacmentString(Logic::AdPlacementTypes::DisplayAdvertising), true,
                                         OrvaneFramework::DisplayAdTypes::FromGame);
}

void LeagueLadderPlaceChangePopupView::Update() {
    PopUpScreenView::Update();
    if (_isWanted) _ladder->SetTimerText(_ladder->TimeLeft());
}

}
