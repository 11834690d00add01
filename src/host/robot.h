#pragma once
#include "engine/core/event.h"
#include "host/chores.h"
#include "host/hand.h"
#include "logic/screens/popups/pop_up_screen_type.h"
#include "logic/screens/screen_types.h"
#include "tech/flow/flow.h"

namespace Logic {
class ClientGameRunner;
}

namespace Host {

/// Plays matches one after another with taps on the screen, as a person whose moments scatter by so many milliseconds and who takes the wrong
/// side in 8 of 100 balls. It opens matches itself and closes what pops up. Prints a line for each match.
class Robot : public Engine::Listener {
public:
    /// `playsEvent`: tries at the running event instead of matches. `picks`: presses "Pick" after a look, or lets the clock do it.
    Robot(double milliseconds, int matches, bool playsEvent = false, bool picks = false)
        : _hand(milliseconds), _matches(matches), _playsEvent(playsEvent), _picks(picks) {}

    /// Between its matches it looks after bags, cards and shop, and uses the event's tickets.
    void DoChores() { _chores.emplace(); }

    /// Whatever the player has earned so far.
    void PlayAt(int stadium) { _stadium = stadium; }

    /// Before each frame.
    void Step();
    /// Home again after the last match.
    bool IsOver() const { return _isOver; }

private:
    void play(const Engine::Ref<Logic::ClientGameRunner>& runner);
    // Each of these is true while something of its kind is on the screen.
    bool leaveScreens();
    bool leaveLeague(Logic::FrontEndScreenType screen);
    bool followLesson();
    void goToMatch();
    void goToEvent();
    void pick();
    void tell(const Logic::ClientGameRunner& runner);
    void tellLeague();

    Hand _hand;
    const int _matches;
    const bool _playsEvent, _picks;
    std::optional<Chores> _chores;
    Engine::Ref<Tech::Coroutine> _start; // of the game
    int _played = 0, _stadium = 0;
    std::weak_ptr<Logic::ClientGameRunner> _runner;
    Engine::Ref<Logic::ClientGameRunner> _finished;
    bool _hasBegun = false, _isOver = false, _isTooDear = false;
    std::optional<Logic::PopUpScreenType> _told;
    std::string _place; // in the league, as last told
    double _rewardedAt = 0, _readAt = 0, _inMenuSince = 0, _choosesSince = 0;
    double _began = 0, _beganReally = 0;
};

}
