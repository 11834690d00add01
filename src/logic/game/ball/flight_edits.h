#pragma once
#include "logic/game/ball/all_bowling_flights.h"
#include <map>

/// Deliveries that a developer has edited in `./play --show bowling`. They replace the deliveries of the generated table.
namespace Logic::AllBowlingActions {
extern const std::map<std::int32_t, BowlingAction> BowlingActions;
}

/// Only for tools that edit deliveries. All other code uses `AllBowlingFlights`.
namespace Logic::FlightEdits {
/// Returns the table that the game uses. Changes take effect immediately, and aren't saved.
Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
/// Returns the delivery from the generated table, without edits. Throws if the key is unknown.
BowlingAction Unedited(std::int32_t key);
}
