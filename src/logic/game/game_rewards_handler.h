#pragma once
#include "logic/game/game_model.h"
#include "tech/flow/flow.h"

namespace Logic::GameRewardsHandler {

/// Gives what the match was worth, all in its first step, and then saves until that has succeeded or taken 7.5 s: the store itself goes on.
Tech::Routine CalculateRewards(Engine::Ref<GameModel> gameModel);

}
