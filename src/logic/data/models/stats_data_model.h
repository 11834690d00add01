#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

/// The local player's statistics of one match, collected while he plays.
struct StatsTrackingData {
    bool WasWin = false;
    int TotalSixes = 0, TotalFours = 0, TotalThrees = 0, TotalTwos = 0, TotalOnes = 0;
    /// The player's runs in this match.
    int HighestMatchScore = 0;
    int OversFaced = 0, BallsFaced = 0;
    /// Coins won in this match.
    std::int64_t Winnings = 0;
    bool WasWicket = false;
    int TotalDismissals = 0, TotalRoundsWon = 0;
};

/// The player's statistics of all matches. A match counts as lost from its first card selection until the player has won, so leaving the match
/// doesn't avoid the loss.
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
    /// Newest first; true: win.
    std::vector<bool> WinLossResults;
    int MatchesLastRoundsGacha = 0;
    /// How early (negative) or late the player's last taps against opponents were, in frames of 1/30 s, from -7 to 7, oldest first.
    std::vector<int> BallRecordTimingWindows;
    /// One entry for each of the player's last taps, oldest first. True: the tap hit the ball.
    std::vector<bool> BallRecordHitMiss;

    StatsDataModel();
    int Version() const override { return 2; }
    std::string DataModelName() const override { return "stats"; }
    void Deserialise(IDeserialiser& deserialiser) override;

    // These two functions don't save. The caller saves all costs or rewards of a match together.
    void AddPreGameLost();
    void HandleData(const StatsTrackingData& match);
    void AddBallHitTiming(int timing);
    void AddBallHitSuccess(bool didHit);
    /// These two functions round to one decimal. They return NaN if no ball is recorded; don't send NaN to the analytics services.
    float GetBallRecordTimingAverage() const;
    float GetBallRecordHitPercentage() const;
    /// "56.3%"
    std::string WinPercentageText() const;
    /// Share of wins in the results that matchmaking uses, in whole percent. 0 without results.
    float RecentWinRate() const;
    void RoundsGachaOpened() { MatchesLastRoundsGacha = TotalMatches; }
    std::string ToString() const;
    static Ref<StatsDataModel> CreateExampleDataModel();

private:
    void Fields(StoredFields& fields) override;
    void updateWinPercentage();
    /// The win streak before the current match.
    int _cachedWinStreak = 0;
};

/// The runs scored in each of a bowler's last ten overs, oldest first.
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
