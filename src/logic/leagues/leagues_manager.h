#pragma once
#include "engine/core/names.h"
#include "logic/core/leagues.h"
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

/// `WaitingForReset`: the week is over, but the data of the new week hasn't been loaded yet. `WaitingForNewData`: the latest leaderboard hasn't been
/// downloaded yet.
enum class LeagueStates : std::int32_t { Active = 0, WaitingForReset = 1, WaitingForNewData = 2 };

/// Keeps the leaderboard of the weekly league up to date until the app ends. `LeagueDataModel` has the other data of the week, such as its end date,
/// and is reloaded when the week is over. If a request fails, it is repeated a minute later.
class LeaguesManager final : public Tech::Service, public ILeaguesManager {
public:
    static constexpr int WaitingPeriodInSeconds = 60;

    /// The instance in `Globals::LeagueManager`; null until the app's start has created it.
    static Engine::Ref<LeaguesManager> Get();
    /// `Globals::UserLoginManager` must exist.
    LeaguesManager();

    LeagueStates CurrentState = LeagueStates::Active;
    /// The rows of the leaderboard in the order in which the service has sent them, by rank. Each download replaces the whole list. Views may change
    /// only the images.
    std::vector<Engine::Ref<Logic::LeaguePlayerData>> LeaguePlayerData;
    /// True while `RefreshData` downloads the leaderboard; false during the first download.
    bool IsGettingNewData = false;
    bool IsInitialised = false;
    /// True during any download of the leaderboard.
    bool IsFetching() const { return _fetches > 0; }
    /// Time until the next retry; 0 if no retry is planned.
    float SecondsToNextTry() const { return _modelRefresh ? _modelRefresh->RemainingTimeInSeconds() : 0; }

    /// Also raised when a download has failed.
    Engine::Event<> StateChanged;
    Engine::Event<> GotNewData;
    Engine::Event<const std::string&, const Engine::Bytes&> ProfilePictureReceived;

    void Initialise() override;
    void RefreshData() override;
    void SetCurrentPlace() override;
    bool ShowLadderPopUp() const override;
    bool IsActive() const override { return CurrentState == LeagueStates::Active; }
    int GetPreviousPlace() const;
    void Update() override;

private:
    Engine::Ref<Logic::LeaguePlayerData> ownRow() const;
    void setState(LeagueStates state);
    void reloadLater();
    void refreshListLater();
    void beginFetch();
    Tech::Routine fetch();
    Tech::Routine downloadFaces(std::vector<Engine::Ref<Logic::LeaguePlayerData>> rows);

    int _fetches = 0; // number of running downloads: the first one and one of `RefreshData` can overlap
    Tech::Link<Tech::Timer> _modelRefresh, _listRefresh;
    Tech::Link<Tech::Coroutine> _faces;
};

}

NAMES_OF(Logic::LeagueStates, Active, WaitingForReset, WaitingForNewData);
