#pragma once
#include "logic/game/game_model.h"
#include "tech/flow/flow.h"

namespace Logic::GameRewardsHandler {

/// Gives the player his rewards immediately; after an event, only stores his score. Then saves, with retries for up to 7.5 s. If all attempts fail,
/// the menus retry the save later.
Tech::Routine CalculateRewards(Engine::Ref<GameModel> gameModel);

}
