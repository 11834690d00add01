/*
 * Stores one player's balls over by over and adds up their runs. `AdvanceOver` opens an over,
 * `AddRoundScore` then appends each ball to it and raises the running total, and the getters for
 * an over sum its stored balls afresh.
 */
#include "logic/game/player_score.h"
#include "tech/general/log.h"

namespace Logic {

static std::int32_t sum(const std::vector<RoundScore>& balls, std::size_t count) {
    std::int32_t total = 0;
    for (std::size_t i = 0; i < std::min(count, balls.size()); ++i) total += balls[i].Score;
    return total;
}

void PlayerScore::AddRoundScore(RoundScore score) {
    AllScoresForOvers[_nextOverIndex].push_back(score);
    ++_nextRoundIndex;
    TotalScore += score.Score;
}

void PlayerScore::AdvanceOver(std::uint32_t currentOver) {
    _nextOverIndex = static_cast<std::int32_t>(currentOver) - 1;
    _nextRoundIndex = 0;
    // Also creates the entry of a new over, without which `at` in the getters would throw.
    // `TotalScore` stays as it is.
    AllScoresForOvers[_nextOverIndex].clear();
}

void PlayerScore::AddAllRoundScoresForOver(std::uint32_t currentOver, const std::vector<RoundScore>& roundScores) {
    AllScoresForOvers[static_cast<std::int32_t>(currentOver) - 1] = roundScores;
}

std::int32_t PlayerScore::GetScoreForOver(std::uint32_t overNumber) const {
    Tech::Log::Info("Get score for over " + std::to_string(overNumber));
    const auto& balls = GetRoundScoresForOver(overNumber);
    return sum(balls, balls.size());
}

std::int32_t PlayerScore::ScoreForCurrentOver() const {
    const auto& balls = GetRoundScoresForLastOver();
    return sum(balls, balls.size());
}

std::int32_t PlayerScore::GetScoreForOverWithoutSuperBall(std::uint32_t overNumber, std::size_t roundCount) const {
    // With a `roundCount` of 6, a seventh ball is left out, while an over of 4 balls is summed
    // whole.
    return sum(GetRoundScoresForOver(overNumber), roundCount);
}

RoundScore PlayerScore::GetLastRoundScore() const {
    const auto& balls = GetRoundScoresForLastOver();
    if (!balls.empty()) return balls.back();
    Tech::Log::Error("PlayerScore.GetLastRoundScore => Unable to find score for over " + std::to_string(_nextOverIndex) + " and round " +
                     std::to_string(_nextRoundIndex));
    return {};
}

bool PlayerScore::HasLostWicket() const {
    const auto& balls = GetRoundScoresForLastOver();
    // Only `AddRoundScore` raises `_nextRoundIndex`, so a wicket among balls that came just from
    // `AddAllRoundScoresForOver` doesn't count here.
    return _nextRoundIndex > 0 && !balls.empty() && balls.back().HasLostWicket;
}

}
