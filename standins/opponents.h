#pragma once
#include "engine/core/json.h"

namespace StandIns {

/// Somebody to play against, made up for the player who asks: about as many trophies, and cards that fit the stadium.
Engine::Json InventOpponent(const Engine::Json& request);

}
