/*
 * Connects the screen models to the player's save and to the running match.
 */
#include "logic/screens/models/screen_models.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/level_select_screen_model.h"

namespace Logic {

void GameScreenModel::GameStarted() {
    Player = Saved<PlayerDataModel>()->GetPlayerData();
}

void LevelSelectScreenModel::SetupStadiumReveal(std::uint32_t levelID) {
    Saved<PlayerDataModel>()->LevelUnlocked(levelID);
}

// The save is updated before the event is raised, so listeners run when the reveal is already
// recorded as shown.
void LevelSelectScreenModel::EndStadiumReveal() {
    Saved<PlayerDataModel>()->LevelRevealShown();
    OnEndOfStadeiumReveal.Raise();
}

// The reference is reached through `GameRunner`, so fetch it again for each match.
IScoreModel& GameScreenModel::GameScorerModel() const { return *GameRunner->GameModel.ScoreModel; }
int GameScreenModel::NumberOfPlayers() const { return GameRunner->GameModel.Mode().NumberOfPlayers; }

}
