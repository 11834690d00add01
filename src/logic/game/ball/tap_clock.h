#pragma once
#include "logic/game/ball/bowling_action.h"

/// Rounds taps to a grid of 1/30 s, so that the same tap has the same result on every phone. Use these functions in all code that evaluates, sends or
/// generates taps.
namespace Logic::TapClock {

inline constexpr float FrameSeconds = 0.033333335f;

/// Estimates when the player touched the screen. The touch is read at `readAt`, on average half a frame late. At 60 frames per second, players are
/// used to this delay. If a frame takes longer, for example on a hot phone, half of the additional time is subtracted; otherwise all taps would be
/// late. Then the result is moved towards the perfect moment by up to a tenth of the additional time: without it, a batter lost two runs per over at
/// 20 to 22 frames per second; with two tenths, he scored more on a hot phone than on a cool one.
float TouchedAt(float readAt, float frameSeconds, BowlerSpeed speed);
/// Whole frames from the delivery's perfect moment; negative is early. `ballTime`: seconds since the ball left the hand.
std::int32_t FramesOff(float ballTime, BowlerSpeed speed);
/// Returns the time of a tap that is `framesOff` frames from the perfect moment, in seconds since the ball left the hand.
float StrikeTime(std::int32_t framesOff, BowlerSpeed speed);

}
