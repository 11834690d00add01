#pragma once
#include "logic/game/opponents/opponent_run_over_data.h"

namespace Logic::ControlledOpponentRunOverData {

/// What the opponents of a new player's first matches play. The shots are written into it ball by ball. `match` counts from 0.
OpponentRunOverData GetControlledOverDataForRound(int match, int over);

}
