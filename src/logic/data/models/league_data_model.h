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
    /// True: the week is running. False: waiting for the weekly reset.
    bool LeagueState = false;
    bool MigratedThisWeek = false;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "leagues"; }

    void AddMatchStats(const StatsTrackingData& match);
    /// Fetches the data of the new week from the web service. Does nothing if a request is already running.
    static void Reset();
    static bool IsResetting() { return _isResetting; }
    /// Gives the player the prize for last week's place, and shows it.
    void DoRewards();
    /// The prize for a place in the player's league; null if there is none.
    Ref<Box> GetRewardBox(int place) const;
    /// The prize for last week's place. If the player's new league has none for this place, it is that of his old league.
    Ref<Box> GetLastWeeksPrize() const;
    /// True if the player hasn't been shown last week's place and given its prize yet.
    bool HasRewardToCollect() const { return !HasCollectedReward && PreviousWeekPlace != 0; }
    /// The table row of the league with this id. If there is none: the first row for 0, otherwise the last one.
    static const LeagueData& RecordOf(std::uint32_t leagueID);
    void DoLeagueMigration();

private:
    void Fields(StoredFields& fields) override;
    static inline bool _isResetting = false;
};

}
