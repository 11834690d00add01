#pragma once
#include "logic/game/ball/bowling_action.h"

namespace Logic {

/// The times of a delivery, in seconds since the ball has left the bowler's hand. They depend only on the delivery's speed.
struct BowlingTimingData {
    BowlerSpeed BowlingSpeed;
    float BallWindowTime, BallBatTime, BallStumpsTime, BallPerfectTime;
    /// Duration of the whole flight. The time axis of the delivery's curves, 0 to 1, covers this duration.
    float BallTravelTime() const { return 2 * BallBatTime; }
};

/// The table of times for each speed. Created on first use.
namespace AllBowlingTimingData {
const Engine::OrderedMap<BowlerSpeed, BowlingTimingData>& BowlingTimings();
}
/// Returns the table's row for this speed.
inline const BowlingTimingData& TimingOf(BowlerSpeed speed) { return AllBowlingTimingData::BowlingTimings().At(speed); }
/// The table of all deliveries, by the id that cards and packets contain. Created on first use.
namespace AllBowlingFlights {
const Engine::OrderedMap<std::int32_t, BowlingAction>& BowlingFlights();
}

}
