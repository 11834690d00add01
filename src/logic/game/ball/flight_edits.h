#pragma once
#include "logic/game/ball/all_bowling_flights.h"
#include <map>

/// Deliveries that were edited in `./play --show bowling`. They replace those of the generated table.
namespace Logic::AllBowlingActions {
extern const std::map<std::int32_t, BowlingAction> BowlingActions;
}

/// Only for tools that edit deliveries. All other code uses `AllBowlingFlights`.
namespace Logic::FlightEdits {
/// The table that the game uses. Changes apply from the next ball until the program ends.
Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
/// Returns the delivery from the generated table, without edits. Throws if the key is unknown.
BowlingAction Unedited(std::int32_t key);
}
