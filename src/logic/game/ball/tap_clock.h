#pragma once
#include "logic/game/ball/bowling_action.h"

/// Rounds the time between the perfect moment and a tap to multiples of 1/30 s, so that the same tap has the same result on every phone. All code
/// that evaluates, sends or generates taps must use these functions.
namespace Logic::TapClock {

inline constexpr float FrameSeconds = 0.033333335f;

/// Estimates when the player touched the screen. Touches are read once per frame (at `readAt`), so on average half a frame late. Players are used to
/// this delay at 60 frames per second. If frames take longer, for example on a hot phone, half of the additional time is subtracted. The result is
/// then moved towards the perfect moment by up to a tenth of the additional time. Without this correction, players lost two runs per over at 20 to 22
/// frames per second. With two tenths, they scored more runs on a hot phone than on a cool phone.
float TouchedAt(float readAt, float frameSeconds, BowlerSpeed speed);
/// Returns the number of frames of 1/30 s from the delivery's perfect moment to the tap; negative is early. `ballTime`: time of the tap, in seconds
/// since the ball has left the bowler's hand.
std::int32_t FramesOff(float ballTime, BowlerSpeed speed);
/// Converts the result of `FramesOff` back into seconds since the ball has left the bowler's hand.
float StrikeTime(std::int32_t framesOff, BowlerSpeed speed);

}
