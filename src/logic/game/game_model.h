#pragma once
#include "logic/game/game_settings.h"
#include "logic/game/score_model.h"

namespace Logic {

/// The state of one match. Its counters follow the local player's balls.
class GameModel {
public:
    Engine::Ref<IScoreModel> ScoreModel;
    std::uint32_t CurrentOver = 1;
    /// The ball about to be played or being played. One beyond the over's balls when that is done.
    std::uint32_t CurrentTurn = 1;
    bool InSuperBall = false;
    std::uint32_t NumberOfCompletedMatches = 0;
    /// By the local player, super balls included.
    std::uint32_t BallsFacedThisOver = 0;
    const Engine::Ref<GameSettings> Settings;
    // For scripted play.
    std::uint32_t ForcedTutorialTurn = 1;
    bool ForcedPracticeMode = false;
    /// In the order of the player views.
    const Logic::Players Players;
    const Engine::Ref<Tech::ILogger> Logger;

    GameModel(Engine::Ref<GameSettings> gameSettings, Logic::Players players, Engine::Ref<Tech::ILogger> logger);
    GameModel(const GameModel&) = delete;

    const GameMode& Mode() const { return Settings->Mode; }
    void Reset();
    void EndTurn();
    void EndOver();
    void SetForSuperBall();
    /// From the second super ball of an over on.
    bool InSuperBallFatigue() const { return InSuperBall && BallsFacedThisOver > Mode().NumberOfRounds; }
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
