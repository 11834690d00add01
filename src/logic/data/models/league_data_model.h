#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct Box;
struct LeagueData;
struct StatsTrackingData;

/// The player's data in the weekly league. The web service ranks, promotes and relegates the players; this class adds matches and gives the prize.
class LeagueDataModel : public StoredModel {
public:
    /// A higher id is a better league.
    std::uint32_t LeagueID = 1;
    std::uint32_t LeagueNumber = 0;
    std::uint32_t CurrentWeeklyEarnings = 0;
    std::uint32_t CurrentMatchesPlayed = 0;
    std::uint32_t HighestWeeklyEarnings = 0;
    std::uint32_t HighestLeagueReached = 0;
    std::uint32_t PreviousWeekLeagueID = 1;
    std::uint32_t PreviousWeekEarnings = 0;
    /// The player's place in the league table at the end of last week, from 1; 0: he had no place.
    std::uint32_t PreviousWeekPlace = 1;
    bool MenuFirstTapAnalticFired = false;
    bool WelcomeFirstTapAnalyticFired = false;
    bool WelcomeSecondTapAnalyticFired = false;
    bool JoinedLeagueAnalyticFired = false;
    bool ViewedAllLeaguesAnalyticFired = false;
    bool IsInLeague = false;
    DateTime LeagueEndDate = UtcNow();
    bool HasCollectedReward = true;
    /// True: the league's week is running. False: the league waits for the weekly reset.
    bool LeagueState = false;
    bool MigratedThisWeek = false;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "leagues"; }

    void AddMatchStats(const StatsTrackingData& match);
    /// Fetches the data of the current week from the web service. Does nothing if a request is already running.
    static void Reset();
    static bool IsResetting() { return _isResetting; }
    /// Gives the player the prize for last week's place, and shows it.
    void DoRewards();
    /// Returns the prize for a place in the player's league; null if the place has no prize.
    Ref<Box> GetRewardBox(int place) const;
    /// Returns the prize for last week's place. If the player's new league has no prize for this place, returns the prize of his old league.
    Ref<Box> GetLastWeeksPrize() const;
    /// True until the player has seen last week's place and received its prize. False if he had no place.
    bool HasRewardToCollect() const { return !HasCollectedReward && PreviousWeekPlace != 0; }
    /// Returns the league's row in the table. For an unknown id, returns the first row if the id is 0, otherwise the last row.
    static const LeagueData& RecordOf(std::uint32_t leagueID);
    void DoLeagueMigration();

private:
    void Fields(StoredFields& fields) override;
    static inline bool _isResetting = false;
};

}
