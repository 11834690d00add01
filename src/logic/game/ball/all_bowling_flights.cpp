#include "logic/game/ball/all_bowling_flights.h"
#include "generated/game/bowling_flights.h"
#include "logic/game/ball/flight_edits.h"

namespace Logic {

const Engine::OrderedMap<BowlerSpeed, BowlingTimingData>& AllBowlingTimingData::BowlingTimings() {
    // Taps are compared with exactly these values, so keep their digits.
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

static Engine::Curve curve(std::size_t place) {
    Engine::Curve curve{{}, Engine::WrapMode::ClampForever, Engine::WrapMode::ClampForever};
    for (const auto& key : Generated::Game::FlightCurves[place]) curve.Keys.push_back({key.Time, key.Value, key.InTangent, key.OutTangent, key.InWeight, key.OutWeight, key.Mode});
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

BowlingAction FlightEdits::AsBuilt(const Generated::Game::BowlingFlight& row) {
    BowlingAction action(row.Key, std::string(row.Name));
    action.BowlingActionID = row.Identifier;
    action.BallType = ballTypeOf(row.Identifier);
    action.BallYCurve = curve(row.Height);
    action.BallXLine = curve(row.Sideways);
    action.ValidateBowlingAction();
    std::size_t place = 0;
    FlightEdits::EachField(action, [&](auto& field) {
        if (const int own = row.Own.at(place++); own != -1) field = static_cast<std::remove_reference_t<decltype(field)>>(own);
    });
    return action;
}

Engine::OrderedMap<std::int32_t, BowlingAction>& FlightEdits::BowlingFlights() {
    static auto table = [] {
        Engine::OrderedMap<std::int32_t, BowlingAction> all;
        for (const auto& row : Generated::Game::BowlingFlights) all.Add(row.Key, AsBuilt(row));
        return all;
    }();
    return table;
}

const Engine::OrderedMap<std::int32_t, BowlingAction>& AllBowlingFlights::BowlingFlights() { return FlightEdits::BowlingFlights(); }

}
