#pragma once
#include "logic/game/game_settings.h"
#include "logic/game/score_model.h"

namespace Logic {

/// The state of one match. The counters follow the local player's balls, not the opponent's.
class GameModel {
public:
    Engine::Ref<IScoreModel> ScoreModel;
    std::uint32_t CurrentOver = 1;
    /// Number of the current or next ball, from 1. After the last ball of an over, it is `NumberOfRounds` + 1. Super balls are numbered from 1 again.
    std::uint32_t CurrentTurn = 1;
    bool InSuperBall = false;
    std::uint32_t NumberOfCompletedMatches = 0;
    /// Number of balls that the local player has faced in this over, including super balls.
    std::uint32_t BallsFacedThisOver = 0;
    const Engine::Ref<GameSettings> Settings;
    // Set by `ForceTutorialTurnForModel`. No match uses these values yet.
    std::uint32_t ForcedTutorialTurn = 1;
    bool ForcedPracticeMode = false;
    /// In the same order as `GameRunner::Players`.
    const Logic::Players Players;
    const Engine::Ref<Tech::ILogger> Logger;

    GameModel(Engine::Ref<GameSettings> gameSettings, Logic::Players players, Engine::Ref<Tech::ILogger> logger);
    GameModel(const GameModel&) = delete;

    const GameMode& Mode() const { return Settings->Mode; }
    void Reset();
    void EndTurn();
    void EndOver();
    void SetForSuperBall();
    /// True if `oversWon` is enough to win the match: at least half of its overs.
    bool IsWonBy(std::int32_t oversWon) const { return 2 * oversWon >= static_cast<std::int32_t>(Mode().NumberOfOvers); }
    /// Number of super balls that the local player has already completed in this over.
    std::uint32_t SuperBallsFaced() const { return InSuperBall ? BallsFacedThisOver - Mode().NumberOfRounds : 0; }
    /// Factor for the force of a hit, from 1 down to 0.5. Decreases with each super ball, so that long ties are less likely.
    float StrengthLeft() const { return std::max(1 - 0.05f * static_cast<float>(SuperBallsFaced()), 0.5f); }
    bool InSuperBallFatigue() const { return SuperBallsFaced() > 0; }
    std::uint32_t GetTotalBallsRemaining() const { return (Mode().NumberOfOvers - CurrentOver + 1) * Mode().NumberOfRounds - CurrentTurn + 1; }
    void FinishGame() { ++NumberOfCompletedMatches; }
    void ForceTutorialTurnForModel(std::uint32_t roundNum, bool continuePractice) {
        ForcedTutorialTurn = roundNum;
        ForcedPracticeMode = continuePractice;
    }

private:
    void logPlace(const char* step) const;
};

}
