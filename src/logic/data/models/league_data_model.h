#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct Box;
struct LeagueData;
struct StatsTrackingData;

/// The player's copy of the weekly league. The web service ranks, promotes and relegates; this adds matches and collects the prize.
class LeagueDataModel : public StoredModel {
public:
    /// The tier; a higher one is a better league.
    std::uint32_t LeagueID = 1;
    std::uint32_t LeagueNumber = 0;
    std::uint32_t CurrentWeeklyEarnings = 0;
    std::uint32_t CurrentMatchesPlayed = 0;
    std::uint32_t HighestWeeklyEarnings = 0;
    std::uint32_t HighestLeagueReached = 0;
    std::uint32_t PreviousWeekLeagueID = 1;
    std::uint32_t PreviousWeekEarnings = 0;
    /// 0: none.
    std::uint32_t PreviousWeekPlace = 1;
    bool MenuFirstTapAnalticFired = false;
    bool WelcomeFirstTapAnalyticFired = false;
    bool WelcomeSecondTapAnalyticFired = false;
    bool JoinedLeagueAnalyticFired = false;
    bool ViewedAllLeaguesAnalyticFired = false;
    bool IsInLeague = false;
    DateTime LeagueEndDate = UtcNow();
    bool HasCollectedReward = true;
    /// False: waits for the weekly reset.
    bool LeagueState = false;
    bool MigratedThisWeek = false;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "leagues"; }

    void AddMatchStats(const StatsTrackingData& match);
    /// Fetches the new week. Does nothing while a fetch runs.
    static void Reset();
    static bool IsResetting() { return _isResetting; }
    /// Gives the prize of last week's place.
    void DoRewards();
    /// What a place of the player's league wins; none: nothing.
    Ref<Box> GetRewardBox(int place) const;
    /// What last week's place has won. The new league may have no bag for a place that had one in the old: then it is the old one's.
    Ref<Box> GetLastWeeksPrize() const;
    /// Last week's place waits to be told and paid.
    bool HasRewardToCollect() const { return !HasCollectedReward && PreviousWeekPlace != 0; }
    /// Of the league with this id, or the nearest.
    static const LeagueData& RecordOf(std::uint32_t leagueID);
    void DoLeagueMigration();

private:
    void Fields(StoredFields& fields) override;
    static inline bool _isResetting = false;
};

}
