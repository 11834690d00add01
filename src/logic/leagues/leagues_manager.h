#pragma once
#include "engine/core/names.h"
#include "logic/core/leagues_manager.h"
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

/// WaitingForReset: the week is over, and the service still counts it.
enum class LeagueStates : std::int32_t { Active = 0, WaitingForReset = 1, WaitingForNewData = 2 };

/// Follows the league's week and keeps its ladder, for the whole run. The week itself stands in `LeagueDataModel`, which this reads again
/// when it is over; whatever goes wrong on the way, it asks again a minute later.
class LeaguesManager final : public Tech::Service, public ILeaguesManager {
public:
    static constexpr int WaitingPeriodInSeconds = 60;

    /// The one of this run; none before the start has made it.
    static Engine::Ref<LeaguesManager> Get();

    LeagueStates CurrentState = LeagueStates::Active;
    /// As the service sent them: the first is first. A new list takes the place of the old one; views change nothing but pictures.
    std::vector<Engine::Ref<Logic::LeaguePlayerData>> LeaguePlayerData;
    /// A refresh is under way. The very first fetch isn't one.
    bool IsGettingNewData = false;
    bool IsInitialised = false;
    /// Any fetch is under way, so that an answer will come.
    bool IsFetching() const { return _fetches > 0 || IsGettingNewData; }
    /// Until the service is asked again; 0 when nothing is waited for.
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
