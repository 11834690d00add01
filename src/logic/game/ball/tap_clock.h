#pragma once
#include "logic/game/ball/bowling_action.h"

/// Taps fall on a grid of 1/30 s, so that the same tap counts the same on every phone. All who judge, send or make up taps ask here.
namespace Logic::TapClock {

inline constexpr float FrameSeconds = 0.033333335f;

/// Whole frames from the delivery's perfect moment; negative is early. `ballTime`: seconds since the ball left the hand.
std::int32_t FramesOff(float ballTime, BowlerSpeed speed);
/// The moment at which a tap so many frames off strikes.
float StrikeTime(std::int32_t framesOff, BowlerSpeed speed);

}
