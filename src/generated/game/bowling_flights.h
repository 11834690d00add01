#pragma once
#include "engine/core/curve.h"
#include <array>
#include <string_view>
#include <vector>

/// The flight of every delivery, as `tools/make_bowling_flights.py` writes it, or who edits it in `./play --show bowling`. The game reads it
/// through `AllBowlingFlights`.
namespace Generated::Game {

struct FlightKey {
    float Time, Value, InTangent, OutTangent, InWeight = 0, OutWeight = 0;
    Engine::WeightedMode Mode = Engine::WeightedMode::None;
};

struct BowlingFlight {
    int Key;
    std::string_view Identifier, Name;
    /// Places in `FlightCurves`, which many deliveries share.
    std::size_t Height, Sideways;
    /// By hand: its curves are its own, and the tool leaves it alone.
    bool IsEdited = false;
    /// What an edited one changes of that which its identifier says, in the order of `Logic::BowlingAction`'s fields; -1: nothing.
    std::array<int, 11> Own = {-1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1};
};

extern const std::vector<std::vector<FlightKey>> FlightCurves;
extern const std::vector<BowlingFlight> BowlingFlights;

}
