/*
 * Calculates the ball's position directly from the time, without simulation or stored state.
 * Height and sideways movement follow the delivery's curves, but Z grows at constant speed, which
 * is why `SecondsTo` can simply invert it.
 */
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/all_bowling_flights.h"

namespace Logic::BallFlight {

using Engine::Vector3;

// `HAND`, `HAND_HEIGHT` and `HAND_Z` in tools/make_bowling_flights.py repeat these numbers.
Vector3 ReleasePoint(BowlerHand bowlerHand, BowlerApproach approach) {
    const float arm = bowlerHand == BowlerHand::Right ? 1 : -1;
    return {approach == BowlerApproach::Over ? -0.3f * arm : 0.534f * arm, 2.25f, 2.44f};
}

Vector3 PlaceAt(const BowlingAction& delivery, Vector3 releasePoint, float seconds) {
    const auto& clock = TimingOf(delivery.DeliverySpeed);
    // At `BallBatTime`, `part` is 0.5. A medium delivery is there after 1 second, at Z 2.44 +
    // 16.18 = 18.62.
    const float part = seconds / clock.BallTravelTime();
    return {releasePoint.X + delivery.BallXLine.At(part), releasePoint.Y * delivery.BallYCurve.At(part),
            releasePoint.Z + seconds / clock.BallBatTime * DistanceToBat};
}

float SecondsTo(float z, const BowlingAction& delivery) {
    const float distance = z - ReleasePoint(delivery.BallHand, delivery.DeliveryApproach).Z;
    return distance / DistanceToBat * TimingOf(delivery.DeliverySpeed).BallBatTime;
}

}
