/*
 * Builds the table of times for each speed and the table of deliveries. Each generated row goes
 * through `read`, which adds its curves and validates it; entries of `AllBowlingActions` then
 * replace rows with the same key. `AllBowlingFlights` and `FlightEdits` return the same table, so
 * a change made through `FlightEdits` is visible in both.
 */
#include "logic/game/ball/all_bowling_flights.h"
#include "generated/game/bowling_flights.h"
#include "logic/game/ball/flight_edits.h"

namespace Logic {

const Engine::OrderedMap<BowlerSpeed, BowlingTimingData>& AllBowlingTimingData::BowlingTimings() {
    // Don't round these values: the result of a tap depends on the exact numbers.
    static const auto table = [] {
        Engine::OrderedMap<BowlerSpeed, BowlingTimingData> all;
        for (const auto& row : {BowlingTimingData{BowlerSpeed::Slow, 0.75f, 1.208333f, 1.416667f, 0.9583333f},
                                {BowlerSpeed::Medium, 0.5f, 1.0f, 1.25f, 0.75f},
                                {BowlerSpeed::Quick, 0.4f, 0.875f, 1.0f, 0.625f},
                                {BowlerSpeed::Fast, 0.2916667f, 0.75f, 0.8333333f, 0.5f},
                                {BowlerSpeed::Express, 0.23333333f, 0.68333334f, 0.8333333f, 0.5f}})
            all.Add(row.BowlingSpeed, row);
        return all;
    }();
    return table;
}

// A generated row doesn't contain its curves, only their indices in `FlightCurves`. `place` is
// such an index, from `Height` or `Sideways`.
static Engine::Curve curve(std::size_t place) {
    Engine::Curve curve{{}, Engine::WrapMode::ClampForever, Engine::WrapMode::ClampForever};
    for (const auto& key : Generated::Game::FlightCurves[place]) curve.Keys.push_back({key.Time, key.Value, key.InTangent, key.OutTangent});
    return curve;
}

static BallType ballTypeOf(std::string_view identifier) {
    static constexpr std::pair<std::string_view, BallType> types[] = {
        {"FAST_STRT", BallType::Fast},   {"FAST_INSW", BallType::InSwing}, {"FAST_OTSW", BallType::OutSwing}, {"MEDM_STRT", BallType::Medium},
        {"SLOW_STRT", BallType::Slow},   {"SLOW_FNGR", BallType::Finger},  {"SLOW_WRST", BallType::Wrist}};
    for (const auto& [words, type] : types)
        if (identifier.substr(10, 9) == words) return type;
    throw std::invalid_argument("No ball type for " + std::string(identifier));
}

static BowlingAction read(const Generated::Game::BowlingFlight& row) {
    BowlingAction action(row.Key, std::string(row.Name));
    action.BowlingActionID = row.Identifier;
    action.BallType = ballTypeOf(row.Identifier);
    action.BallYCurve = curve(row.Height);
    action.BallXLine = curve(row.Sideways);
    action.ValidateBowlingAction();
    return action;
}

// Reads the generated row again instead of the table, so the result contains no edits. It is a new
// object, which the caller can change without affecting the table.
BowlingAction FlightEdits::Unedited(std::int32_t key) {
    const auto& rows = Generated::Game::BowlingFlights;
    const auto row = std::ranges::find(rows, key, &Generated::Game::BowlingFlight::Key);
    if (row == rows.end()) throw std::invalid_argument("There is no delivery " + std::to_string(key));
    return read(*row);
}

Engine::OrderedMap<std::int32_t, BowlingAction>& FlightEdits::BowlingFlights() {
    // Runs once, on the first call. If a row throws, the table isn't stored, and the next call
    // tries again.
    static auto table = [] {
        Engine::OrderedMap<std::int32_t, BowlingAction> all;
        for (const auto& row : Generated::Game::BowlingFlights) all.Add(row.Key, read(row));
        // Must follow the loop above, so that these entries win over the generated rows.
        for (const auto& [key, action] : AllBowlingActions::BowlingActions) all.At(key) = action;
        return all;
    }();
    return table;
}

const Engine::OrderedMap<std::int32_t, BowlingAction>& AllBowlingFlights::BowlingFlights() { return FlightEdits::BowlingFlights(); }

}
