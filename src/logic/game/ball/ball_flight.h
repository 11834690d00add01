#pragma once
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

/// Where a delivery's ball is, and when: for all who move it, strike it or wait for it. Seconds count from when it left the hand.
namespace Logic::BallFlight {

/// Covered along the pitch until the ball is at the bat.
inline constexpr float DistanceToBat = 16.18f;

Engine::Vector3 ReleasePoint(BowlerHand bowlerHand, BowlerApproach approach);
/// The bounce and all that follows included; nothing is in the ball's way.
Engine::Vector3 PlaceAt(const BowlingAction& delivery, Engine::Vector3 releasePoint, float seconds);
/// When the ball passes `z`, such as that of the stumps.
float SecondsTo(float z, const BowlingAction& delivery);

}
