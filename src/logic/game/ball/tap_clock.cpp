#include "logic/game/ball/tap_clock.h"
#include "logic/game/ball/all_bowling_flights.h"
#include <algorithm>
#include <cmath>

namespace Logic::TapClock {

float TouchedAt(float readAt, float frameSeconds, BowlerSpeed speed) {
    const float unsure = std::max(frameSeconds - 1 / 60.f, 0.f);
    const float at = readAt - unsure / 2, best = TimingOf(speed).BallPerfectTime;
    return at + std::clamp(best - at, -unsure / 10, unsure / 10);
}

std::int32_t FramesOff(float ballTime, BowlerSpeed speed) {
    // Each step uses single precision, as on the opponent's device. With double precision, 0.55 s would be rounded to the next frame.
    const float frames = ballTime * 30.f;
    const float rounded = std::nearbyint(frames) / 30.f;
    const float off = (rounded - TimingOf(speed).BallPerfectTime) * 30.f;
    return static_cast<std::int32_t>(std::nearbyint(static_cast<double>(off)));
}

float StrikeTime(std::int32_t framesOff, BowlerSpeed speed) {
    const float off = static_cast<float>(framesOff) * FrameSeconds;
    return TimingOf(speed).BallPerfectTime + off;
}

}
