#pragma once
#include "logic/game/round_score.h"
#include <map>

namespace Logic {

/// One player's balls in a match, by over. An over's index is its number minus 1.
class PlayerScore {
public:
    std::map<std::int32_t, std::vector<RoundScore>> AllScoresForOvers;
    /// The place the player took in each over; 1 won it.
    std::map<std::int32_t, std::int32_t> AllStandingsForOvers;
    std::int32_t TotalScore = 0;
    const std::int32_t PlayerIndex, NumberOfRounds;

    PlayerScore(std::int32_t playerIndex, std::int32_t numberOfRounds) : PlayerIndex(playerIndex), NumberOfRounds(numberOfRounds) {
        AdvanceOver(1);
    }

    void AddRoundScore(RoundScore score);
    /// Opens an over with an empty list.
    void AdvanceOver(std::uint32_t currentOver);
    /// Takes the place of the balls noted one by one. The total stays as it was: overs are decided by their balls.
    void AddAllRoundScoresForOver(std::uint32_t currentOver, const std::vector<RoundScore>& roundScores);
    void UpdateStandingForCurrentOver(std::int32_t standing) { AllStandingsForOvers[_nextOverIndex] = standing; }

    // An over that hasn't begun is an error.
    const std::vector<RoundScore>& GetRoundScoresForOver(std::uint32_t overNumber) const {
        return ballsOf(static_cast<std::int32_t>(overNumber) - 1);
    }
    const std::vector<RoundScore>& GetRoundScoresForLastOver() const { return ballsOf(_nextOverIndex); }
    /// With its super balls.
    std::int32_t GetScoreForOver(std::uint32_t overNumber) const;
    std::int32_t GetScoreForOverWithoutSuperBall(std::uint32_t overNumber, std::size_t roundCount) const;
    /// Some ask in every frame: it logs nothing.
    std::int32_t ScoreForCurrentOver() const;
    RoundScore GetLastRoundScore() const;
    /// On the last ball.
    bool HasLostWicket() const;
    /// The ball's number in the over, -1 when the last one took no wicket.
    std::int32_t GetTurnPlayerLostWicketOn() const { return HasLostWicket() ? _nextRoundIndex : -1; }
    std::int32_t LastRoundHasScoreFor() const { return _nextRoundIndex; }
    std::int32_t LastOverHasScoreFor() const { return _nextOverIndex; }

private:
    const std::vector<RoundScore>& ballsOf(std::int32_t overIndex) const { return AllScoresForOvers.at(overIndex); }

    std::int32_t _nextOverIndex = 0, _nextRoundIndex = 0;
};

}
