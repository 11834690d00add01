#pragma once
#include "logic/game/ball/all_bowling_flights.h"

namespace Generated::Game {
struct BowlingFlight;
}

/// Only for who tunes deliveries; everybody else reads `AllBowlingFlights`.
namespace Logic::FlightEdits {

/// The game's own table. What is changed here flies so from the next ball on, until the program ends.
Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
/// A delivery as the compiled table has it.
BowlingAction AsBuilt(const Generated::Game::BowlingFlight& row);

/// What follows from an identifier unless somebody changes it.
template <class F> void EachField(auto& action, F&& take) {
    take(action.BattingStrikeZone.horizontalZone);
    take(action.BattingStrikeZone.verticalZone);
    take(action.BallType);
    take(action.BallHand);
    take(action.DeliveryApproach);
    take(action.DeliverySpeed);
    take(action.BatterHand);
    take(action.CanHitLeft);
    take(action.CanHitRight);
    take(action.LeaveShotDismissal);
    take(action.WrongShotDismissal);
}

}
