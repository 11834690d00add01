#pragma once
#include "logic/game/opponents/opponent_run_over_data.h"

namespace Logic::ControlledOpponentRunOverData {

/// Returns a scripted over of a bot in a new player's first matches. Its shots are empty, because the bot chooses them during the over. `match`
/// counts from 0, `over` from 1.
OpponentRunOverData GetControlledOverDataForRound(int match, int over);

}
