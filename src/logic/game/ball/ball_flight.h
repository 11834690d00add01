#pragma once
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

/// Calculates the position of a bowled ball over time. Seconds count from the moment the ball leaves the hand.
namespace Logic::BallFlight {

/// Metres along the pitch from the hand to the bat.
inline constexpr float DistanceToBat = 16.18f;

Engine::Vector3 ReleasePoint(BowlerHand bowlerHand, BowlerApproach approach);
/// Includes the bounce and the flight after it, as if nothing were in the ball's way.
Engine::Vector3 PlaceAt(const BowlingAction& delivery, Engine::Vector3 releasePoint, float seconds);
/// When the ball passes `z`, for example that of the stumps.
float SecondsTo(float z, const BowlingAction& delivery);

}
