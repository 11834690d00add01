#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

/// One match of the local player, counted while it is played.
struct StatsTrackingData {
    bool WasWin = false;
    int TotalSixes = 0, TotalFours = 0, TotalThrees = 0, TotalTwos = 0, TotalOnes = 0;
    /// Runs in this match.
    int HighestMatchScore = 0;
    int OversFaced = 0, BallsFaced = 0;
    /// Coins.
    std::int64_t Winnings = 0;
    bool WasWicket = false;
    int TotalDismissals = 0, TotalRoundsWon = 0;
};

/// All matches of the player. A match counts as lost from its first pick on, until it is won: leaving doesn't help.
class StatsDataModel : public StoredModel {
public:
    static constexpr int MatchThresholdToUseStandardMatchmaking = 4;
    static constexpr int DisplayedWinLossResultsSize = 10;
    static constexpr std::size_t BallRecordSize = 60;

    std::int64_t TotalWinnings = 0;
    int TotalMatches = 0, TotalWins = 0;
    /// 0 to 100.
    float WinPercentage = 0;
    int CurrentWinStreak = 0, LongestWinStreak = 0;
    int TotalSixes = 0, TotalBallsFaced = 0, TotalRuns = 0, TotalFours = 0;
    int BestTrophyCount = 0, TotalTimesDismissed = 0, TotalRoundsWon = 0;
    /// Newest first; true is a win.
    std::vector<bool> WinLossResults;
    int MatchesLastRoundsGacha = 0;
    /// Oldest first: how many frames of 1/30 s off a tap was, and whether it hit.
    std::vector<int> BallRecordTimingWindows;
    std::vector<bool> BallRecordHitMiss;

    StatsDataModel();
    int Version() const override { return 2; }
    std::string DataModelName() const override { return "stats"; }
    void Deserialise(IDeserialiser& deserialiser) override;

    // Neither saves: both belong to what a match costs or brings, which is saved as a whole.
    void AddPreGameLost();
    void HandleData(const StatsTrackingData& match);
    void AddBallHitTiming(int timing);
    void AddBallHitSuccess(bool didHit);
    /// One decimal. Not a number while nothing is recorded: don't send that.
    float GetBallRecordTimingAverage() const;
    float GetBallRecordHitPercentage() const;
    void RoundsGachaOpened() { MatchesLastRoundsGacha = TotalMatches; }
    std::string ToString() const;
    static Ref<StatsDataModel> CreateExampleDataModel();

private:
    void Fields(StoredFields& fields) override;
    void updateWinPercentage();
    std::size_t _maxWinLossResultsSize;
    int _cachedWinStreak = 0;
};

/// A bowler's recent overs, oldest first.
struct PlayerBowlerStats {
    std::uint32_t BowlerID = 0;
    std::vector<int> OverHistory;

    explicit PlayerBowlerStats(std::uint32_t bowlerID) : BowlerID(bowlerID) {}
    explicit PlayerBowlerStats(IDeserialiser& deserialiser);
    void Serialise(ISerialiser& serialiser) const;
    void AddLastOverToScore(int overScore);
    float GetAverageRunRate() const;
    int GetLastOverScore() const { return OverHistory.empty() ? 0 : OverHistory.back(); }
};

}
