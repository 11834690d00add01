#pragma once
#include "logic/game/ball/bowling_action.h"

namespace Logic {

/// The clock of a delivery, by its speed alone: seconds from the moment the ball leaves the hand.
struct BowlingTimingData {
    BowlerSpeed BowlingSpeed;
    float BallWindowTime, BallBatTime, BallStumpsTime, BallPerfectTime;
    /// The whole flight, over which the flight curves run from 0 to 1.
    float BallTravelTime() const { return 2 * BallBatTime; }
};

/// Both tables are made when first read. A missing key is an error.
namespace AllBowlingTimingData {
const Engine::OrderedMap<BowlerSpeed, BowlingTimingData>& BowlingTimings();
}
/// Every delivery, by the key that cards, packets and recorded overs carry.
namespace AllBowlingFlights {
const Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
}

}
