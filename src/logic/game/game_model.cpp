/*
 * Keeps the counters of a match: `EndTurn` moves on by one ball, `EndOver` by one over, and
 * `SetForSuperBall` prepares a ball beyond the normal ones. `Reset` also creates a new score
 * model.
 */
#include "logic/game/game_model.h"

namespace Logic {

GameModel::GameModel(Engine::Ref<GameSettings> gameSettings, Logic::Players players, Engine::Ref<Tech::ILogger> logger)
    : Settings(std::move(gameSettings)), Players(std::move(players)), Logger(std::move(logger)) {
    Reset();
}

void GameModel::Reset() {
    for (const auto& player : Players) player->SetPlayerState(PlayerState::InGame);
    ScoreModel = ScoreModelFactory{Players, *this, Logger}.Create(Mode().Type);
    CurrentOver = CurrentTurn = ForcedTutorialTurn = 1;
    InSuperBall = false;
    BallsFacedThisOver = 0;
    Logger->Info("GameModel => Current Over and Turn: 1");
}

void GameModel::logPlace(const char* step) const {
    Logger->Info("GameModel." + std::string(step) + " => CurrentOver: " + std::to_string(CurrentOver));
    Logger->Info("GameModel." + std::string(step) + " => CurrentTurn: " + std::to_string(CurrentTurn));
}

void GameModel::EndTurn() {
    ++CurrentTurn;
    logPlace("EndTurn");
    ++BallsFacedThisOver;
}

void GameModel::EndOver() {
    InSuperBall = false;
    BallsFacedThisOver = 0;
    ++CurrentOver;
    CurrentTurn = 1;
    logPlace("EndOver");
}

void GameModel::SetForSuperBall() {
    // After 6 of 6 balls, `CurrentTurn` is 7 and returns to 1; a second super ball keeps 2.
    // `BallsFacedThisOver` runs on, because `SuperBallsFaced` subtracts the normal balls from it.
    if (CurrentTurn >= Mode().NumberOfRounds) CurrentTurn = 1;
    InSuperBall = true;
}

}
