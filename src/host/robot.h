#pragma once
#include "engine/core/event.h"
#include <random>

namespace Logic {
class ClientGameRunner;
}

namespace Host {

/// Plays matches one after another with taps on the screen, as a person whose moments scatter by so many milliseconds and who takes the wrong
/// side in 8 of 100 balls. It opens matches itself and closes what pops up. Prints a line for each match.
class Robot : public Engine::Listener {
public:
    Robot(double milliseconds, int matches) : _scatter(milliseconds / 1000), _matches(matches) {}

    /// Before each frame.
    void Step();
    bool IsOver() const { return _matches > 0 && _played >= _matches; }

private:
    void play(const Engine::Ref<Logic::ClientGameRunner>& runner);
    void goToMatch();
    void aim();
    void tap(bool isLeft);
    void tell(const Logic::ClientGameRunner& runner);

    const double _scatter; // seconds
    const int _matches;
    int _played = 0;
    std::mt19937 _chance{11};
    std::weak_ptr<Logic::ClientGameRunner> _runner;
    Engine::Ref<Logic::ClientGameRunner> _finished;
    double _tapAt = -1; // seconds of the ball's flight
    bool _hasBegun = false, _isLeft = false, _isDown = false;
    double _released = 0, _rewardedAt = 0;
    double _began = 0, _beganReally = 0;
};

}
