#include "logic/leagues/leagues_manager.h"
#include "engine/core/clock.h"
#include "framework/services/user_login_manager.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/navigation.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/leagues/ladder_requests.h"
#include "logic/meta/meta_data.h"

namespace Logic {

static Engine::DateTime thisWeek() { return Saved<LeagueDataModel>()->LeagueEndDate.Date(); }

LeaguesManager::LeaguesManager() {
    On(Globals::UserLoginManager->AccountLinked, [this] {
        if (IsInitialised) LeagueDataModel::Reset();
    });
}

Engine::Ref<LeaguesManager> LeaguesManager::Get() { return std::dynamic_pointer_cast<LeaguesManager>(Globals::LeagueManager); }

void LeaguesManager::setState(LeagueStates state) {
    if (std::exchange(CurrentState, state) != state) StateChanged.Raise();
}

void LeaguesManager::Initialise() {
    if (Saved<LeagueDataModel>()->LeagueState) {
        beginFetch();
    } else {
        reloadLater();
        setState(LeagueStates::WaitingForReset);
    }
    if (Saved<LeagueDataModel>()->LeagueEndDate > Engine::Clock::UtcNow() + Engine::TimeSpan::FromDays(7))
        LeagueDataModel::Reset(); // the end date is wrong, because the phone's clock is or was wrong
    IsInitialised = true;
}

void LeaguesManager::Update() {
    Service::Update();
    if (CurrentState != LeagueStates::Active || !IsInitialised || CurrentSectionType() != SectionType::FrontEnd) return;
    if (Engine::Clock::UtcNow() <= Saved<LeagueDataModel>()->LeagueEndDate) return;
    reloadLater();
    setState(LeagueStates::WaitingForReset);
}

/// Reloads the league's data every minute until there is a leaderboard. A reload can fail without an error, or find that the new week hasn't begun
/// yet.
void LeaguesManager::reloadLater() {
    if (_modelRefresh) return;
    _modelRefresh = NewTimerInSeconds(WaitingPeriodInSeconds, "League Data Model Refresh Timer");
    On(_modelRefresh->Elapsed, [this] {
        _modelRefresh = {}; // the timer still exists until this handler ends, so `reloadLater` would do nothing
        if (CurrentState == LeagueStates::Active && Saved<LeagueDataModel>()->LeagueState) return;
        reloadLater();
        LeagueDataModel::Reset();
    });
}

void LeaguesManager::refreshListLater() {
    if (_listRefresh) return;
    _listRefresh =
        NewTimerInSeconds(static_cast<float>(MetaData::Instance->ParsedConstantData->LeagueRefreshSeconds), "League Leaderboard Refresh Timer");
    On(_listRefresh->Elapsed, [this] {
        if (CurrentState == LeagueStates::Active) RefreshData();
    });
}

void LeaguesManager::RefreshData() {
    if (IsGettingNewData) return;
    if (!Saved<LeagueDataModel>()->LeagueState) return reloadLater();
    IsGettingNewData = true;
    beginFetch();
}

void LeaguesManager::beginFetch() {
    ++_fetches;
    setState(LeagueStates::WaitingForNewData);
    NewCoroutine(fetch());
}

/// Copies the row's image if it was downloaded before. The default image isn't copied, because it means that the download has failed and must be
/// retried.
static void keepFace(const std::vector<Engine::Ref<LeaguePlayerData>>& before, LeaguePlayerData& row) {
    const auto hasFace = [&row](const auto& one) {
        return one->AvatarURI == row.AvatarURI && one->ProfilePicture && *one->ProfilePicture != PlayerDataModel::GetDefaultAvatar();
    };
    if (const auto same = std::ranges::find_if(before, hasFace); same != before.end()) row.ProfilePicture = (*same)->ProfilePicture;
}

Tech::Routine LeaguesManager::fetch() {
    const auto reply = LeagueAPIHandler::GetLeaderboard(ThisPhone()->PlayerID);
    co_await EndOf(reply);
    --_fetches;
    IsGettingNewData = false;
    if (reply->Value.empty()) {
        Tech::Log::Error("Received an empty league list");
        reloadLater();
        StateChanged.Raise(); // the state is still `WaitingForNewData`, but `IsFetching` has changed
        co_return;
    }
    const auto before = std::exchange(LeaguePlayerData, {});
    for (const auto& row : reply->Value) {
        LeaguePlayerData.push_back(std::make_shared<Logic::LeaguePlayerData>(row));
        keepFace(before, *LeaguePlayerData.back());
    }
    refreshListLater();
    AnalyticsUtility::SetDivisionNumber(static_cast<int>(Saved<LeagueDataModel>()->LeagueID));
    if (_faces) _faces->Delete();
    setState(LeagueStates::Active);
    GotNewData.Raise();
    _faces = NewCoroutine(downloadFaces(LeaguePlayerData));
}

/// Downloads the missing avatar images, one at a time.
Tech::Routine LeaguesManager::downloadFaces(std::vector<Engine::Ref<Logic::LeaguePlayerData>> rows) {
    for (const auto& row : rows) {
        if (row->AvatarURI.empty() || row->ProfilePicture) continue;
        const auto picture = DownloadFace(row->AvatarURI);
        co_await EndOf(picture);
        row->ProfilePicture = picture->Value.value_or(PlayerDataModel::GetDefaultAvatar());
        ProfilePictureReceived.Raise(row->PlayerId, *row->ProfilePicture);
    }
}

Engine::Ref<LeaguePlayerData> LeaguesManager::ownRow() const {
    const auto row = std::ranges::find(LeaguePlayerData, ThisPhone()->PlayerID, [](const auto& one) { return one->PlayerId; });
    return row == LeaguePlayerData.end() ? nullptr : *row;
}

void LeaguesManager::SetCurrentPlace() {
    const auto row = ownRow();
    ThisPhone()->PreviousPlace = row ? row->Rank : 1;
    ThisPhone()->PreviousPlaceWeek = thisWeek();
    Globals::LocalPlayerData->SaveAsync();
}

bool LeaguesManager::ShowLadderPopUp() const {
    const auto row = ownRow();
    // After the end of the week, the reward screen shows the place.
    const bool isOver = Engine::Clock::UtcNow() > Saved<LeagueDataModel>()->LeagueEndDate;
    return row && row->Rank < GetPreviousPlace() && IsActive() && !isOver && Saved<OnBoardingDataModel>()->IsOnBoardingComplete();
}

int LeaguesManager::GetPreviousPlace() const { return ThisPhone()->PreviousPlaceWeek == thisWeek() ? ThisPhone()->PreviousPlace : 1; }
}
