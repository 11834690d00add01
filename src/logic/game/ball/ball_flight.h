#pragma once
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

/// Calculates the position of a bowled ball over time. All times are seconds since the ball has left the bowler's hand.
namespace Logic::BallFlight {

/// Distance along the pitch from the bowler's hand to the bat, in metres.
inline constexpr float DistanceToBat = 16.18f;

Engine::Vector3 ReleasePoint(BowlerHand bowlerHand, BowlerApproach approach);
/// Returns the position of the ball at this time, before or after its bounce. Ignores the batter and the stumps, as if the ball could pass through
/// them.
Engine::Vector3 PlaceAt(const BowlingAction& delivery, Engine::Vector3 releasePoint, float seconds);
/// Returns the time at which the ball passes the position `z` on the pitch, for example `Pitch::StumpsZ`.
float SecondsTo(float z, const BowlingAction& delivery);

}
