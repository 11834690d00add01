#pragma once
#include "logic/game/opponents/opponent_run_over_data.h"

namespace Logic::ControlledOpponentRunOverData {

/// Returns the scripted over of a bot in a new player's first matches. The bot adds the shots ball by ball. `match` counts from 0.
OpponentRunOverData GetControlledOverDataForRound(int match, int over);

}
