#pragma once
#include "engine/core/names.h"
#include "logic/core/leagues_manager.h"
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

/// WaitingForReset: the week is over, but the service hasn't computed its result yet.
enum class LeagueStates : std::int32_t { Active = 0, WaitingForReset = 1, WaitingForNewData = 2 };

/// Keeps the ladder of the weekly league up to date, for the whole run. `LeagueDataModel` has the week's other data; it is reloaded when the week is
/// over. After any failure, retries a minute later.
class LeaguesManager final : public Tech::Service, public ILeaguesManager {
public:
    static constexpr int WaitingPeriodInSeconds = 60;

    /// The instance in `Globals::LeagueManager`; null until the start has created it.
    static Engine::Ref<LeaguesManager> Get();

    LeagueStates CurrentState = LeagueStates::Active;
    /// Sorted by rank, as the service has sent them. Each fetch replaces the whole list. Views may only set the pictures.
    std::vector<Engine::Ref<Logic::LeaguePlayerData>> LeaguePlayerData;
    /// True during a refresh; false during the first fetch.
    bool IsGettingNewData = false;
    bool IsInitialised = false;
    /// True during any fetch.
    bool IsFetching() const { return _fetches > 0 || IsGettingNewData; }
    /// 0 if no retry is planned.
    float SecondsToNextTry() const { return _modelRefresh ? _modelRefresh->RemainingTimeInSeconds() : 0; }

    Engine::Event<> StateChanged, GotNewData;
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

    int _fetches = 0;
    bool _listensToAccounts = false;
    Tech::Link<Tech::Timer> _modelRefresh, _listRefresh;
    Tech::Link<Tech::Coroutine> _faces;
};

}

NAMES_OF(Logic::LeagueStates, Active, WaitingForReset, WaitingForNewData);
