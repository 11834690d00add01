#pragma once
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "logic/game/ball/all_bowling_flights.h"
#include <optional>
#include <random>

namespace Host {

/// Taps like a person: the times vary randomly, and about 8 of 100 taps are on the wrong half of the screen.
class Hand {
public:
    /// Hands with the same seed make the same taps.
    static inline std::uint32_t Seed = 11;
    /// How much the taps vary, as given with `--robot`. Unset: there is no robot.
    static inline std::optional<double> AskedFor; // milliseconds

    explicit Hand(double milliseconds) : _scatter(milliseconds / 1000) {}

    /// Call it when the bowler releases the ball.
    void Aim(const Logic::BowlingAction& delivery) {
        const bool isWrong = std::uniform_int_distribution(0, 99)(_chance) < 8;
        _isLeft = delivery.CanHitLeft != isWrong;
        const float best = Logic::TimingOf(delivery.DeliverySpeed).BallPerfectTime;
        _tapAt = std::max(0.0, best + std::normal_distribution<double>(0, _scatter)(_chance));
        _released = Engine::Clock::Uptime();
    }
    void Rest() { _tapAt.reset(); }
    /// Call it each frame. Lifts the finger in the frame after the tap.
    void Step() {
        if (_isDown) touch(Engine::TouchPhase::Ended);
        // How long after the ball's release the game would read a touch made now. Two frames are added: the ball already moves in the frame of its
        // release, and the game reads the touch in the next frame.
        const double readAt = Engine::Clock::Uptime() - _released + 2 * Engine::App::FrameSeconds();
        // Taps half a frame earlier, because players are used to the delay of a phone with 60 frames per second.
        constexpr float Sooner = 1 / 60.f / 2;
        if (!_tapAt || readAt + Sooner < *_tapAt) return;
        _tapAt.reset();
        touch(Engine::TouchPhase::Began);
    }

private:
    void touch(Engine::TouchPhase phase) {
        _isDown = phase == Engine::TouchPhase::Began;
        const auto size = Engine::Display().Size;
        Engine::Input::TouchAt({size.X * (_isLeft ? 0.2f : 0.8f), size.Y * 0.4f}, phase);
    }

    const double _scatter; // standard deviation of the taps, in seconds
    std::mt19937 _chance{Seed};
    std::optional<double> _tapAt;
    double _released = 0;
    bool _isLeft = false, _isDown = false;
};

}
