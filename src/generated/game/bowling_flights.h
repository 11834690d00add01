#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

/// The flight of every delivery, as `tools/make_bowling_flights.py` writes it. The game reads it through `AllBowlingFlights`.
namespace Generated::Game {

struct FlightKey {
    float Time, Value, InTangent, OutTangent;
};

struct BowlingFlight {
    int Key;
    std::string_view Identifier, Name;
    /// Places in `FlightCurves`, which many deliveries share.
    std::size_t Height, Sideways;
};

extern const std::vector<std::vector<FlightKey>> FlightCurves;
extern const std::vector<BowlingFlight> BowlingFlights;

}
