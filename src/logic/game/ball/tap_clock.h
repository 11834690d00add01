#pragma once
#include "logic/game/ball/bowling_action.h"

/// Taps fall on a grid of 1/30 s, so that the same tap counts the same on every phone. All who judge, send or make up taps ask here.
namespace Logic::TapClock {

inline constexpr float FrameSeconds = 0.033333335f;

/// When the finger came down whose touch is read at `readAt`: at some moment of the frame before, as long as that was, half of it ago on average.
/// The half of a 60th is left in, and each hand is used to it; what a hot phone takes beyond that would make all taps late. A tenth of it speaks
/// for the batter: with none, 20 and 22 frames a second cost him two runs an over, and with two he makes more on a hot phone than on a cool one.
float TouchedAt(float readAt, float frameSeconds, BowlerSpeed speed);
/// Whole frames from the delivery's perfect moment; negative is early. `ballTime`: seconds since the ball left the hand.
std::int32_t FramesOff(float ballTime, BowlerSpeed speed);
/// The moment at which a tap so many frames off strikes.
float StrikeTime(std::int32_t framesOff, BowlerSpeed speed);

}
