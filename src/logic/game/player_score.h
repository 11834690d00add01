#pragma once
#include "logic/game/round_score.h"
#include <map>

namespace Logic {

/// One player's scores in a match, by over. An over's index is its number minus 1.
class PlayerScore {
public:
    std::map<std::int32_t, std::vector<RoundScore>> AllScoresForOvers;
    /// The player's place in each over, from 1. Each first place counts as a won over.
    std::map<std::int32_t, std::int32_t> AllStandingsForOvers;
    std::int32_t TotalScore = 0;
    const std::int32_t PlayerIndex, NumberOfRounds;

    PlayerScore(std::int32_t playerIndex, std::int32_t numberOfRounds) : PlayerIndex(playerIndex), NumberOfRounds(numberOfRounds) {
        AdvanceOver(1);
    }

    void AddRoundScore(RoundScore score);
    /// Begins an over. Deletes its scores, if it already has any.
    void AdvanceOver(std::uint32_t currentOver);
    /// Replaces the scores of all balls of an over. Doesn't change `TotalScore`.
    void AddAllRoundScoresForOver(std::uint32_t currentOver, const std::vector<RoundScore>& roundScores);
    void UpdateStandingForCurrentOver(std::int32_t standing) { AllStandingsForOvers[_nextOverIndex] = standing; }

    // These functions throw if the over hasn't begun.
    const std::vector<RoundScore>& GetRoundScoresForOver(std::uint32_t overNumber) const {
        return ballsOf(static_cast<std::int32_t>(overNumber) - 1);
    }
    const std::vector<RoundScore>& GetRoundScoresForLastOver() const { return ballsOf(_nextOverIndex); }
    /// Returns the runs of the over, including super balls.
    std::int32_t GetScoreForOver(std::uint32_t overNumber) const;
    std::int32_t GetScoreForOverWithoutSuperBall(std::uint32_t overNumber, std::size_t roundCount) const;
    /// Doesn't write to the log, unlike `GetScoreForOver`, because some callers call this function in every frame.
    std::int32_t ScoreForCurrentOver() const;
    RoundScore GetLastRoundScore() const;
    /// True if the player lost a wicket in the last ball.
    bool HasLostWicket() const;
    /// Returns the number of the last ball if it was a wicket, otherwise -1.
    std::int32_t GetTurnPlayerLostWicketOn() const { return HasLostWicket() ? _nextRoundIndex : -1; }
    std::int32_t LastRoundHasScoreFor() const { return _nextRoundIndex; }
    std::int32_t LastOverHasScoreFor() const { return _nextOverIndex; }

private:
    const std::vector<RoundScore>& ballsOf(std::int32_t overIndex) const { return AllScoresForOvers.at(overIndex); }

    std::int32_t _nextOverIndex = 0, _nextRoundIndex = 0;
};

}
