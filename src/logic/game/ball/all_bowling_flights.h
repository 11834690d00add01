#pragma once
#include "logic/game/ball/bowling_action.h"

namespace Logic {

/// The times of a delivery, in seconds since the ball left the hand. They depend only on the speed.
struct BowlingTimingData {
    BowlerSpeed BowlingSpeed;
    float BallWindowTime, BallBatTime, BallStumpsTime, BallPerfectTime;
    /// Duration of the whole flight. The delivery's curves run from 0 to 1 in this time.
    float BallTravelTime() const { return 2 * BallBatTime; }
};

/// Both tables are created on first use.
namespace AllBowlingTimingData {
const Engine::OrderedMap<BowlerSpeed, BowlingTimingData>& BowlingTimings();
}
/// All deliveries, by the id that cards and packets contain.
namespace AllBowlingFlights {
const Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
}

}
