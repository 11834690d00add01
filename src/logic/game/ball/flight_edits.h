#pragma once
#include "logic/game/ball/all_bowling_flights.h"
#include <map>

/// Deliveries that somebody has edited in `./play --show bowling`. Here they take the place of the flight table's.
namespace Logic::AllBowlingActions {
extern const std::map<std::int32_t, BowlingAction> BowlingActions;
}

/// Only for who tunes deliveries; everybody else reads `AllBowlingFlights`.
namespace Logic::FlightEdits {
/// The game's own table. What is changed here flies so from the next ball on, until the program ends.
Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
/// As the flight table has it, without any edit.
BowlingAction Unedited(std::int32_t key);
}
