#pragma once
#include "logic/game/game_model.h"
#include "tech/flow/flow.h"

namespace Logic::GameRewardsHandler {

/// Gives the player his rewards before the first wait. Then retries saving them for up to 7.5 s. If that fails, the save is sent again from the
/// menus.
Tech::Routine CalculateRewards(Engine::Ref<GameModel> gameModel);

}
