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

/// Plays matches one after another, with taps that vary like a person's. Starts the matches and closes pop-ups. Prints a line for each match.
class Robot : public Engine::Listener {
public:
    /// `milliseconds`: how much the taps vary. `matches`: number of matches to play; 0: no limit. `playsEvent`: true plays only the current event.
    /// `picks`: true confirms each preselected card with "Pick", false waits for the timeout.
    Robot(double milliseconds, int matches, bool playsEvent = false, bool picks = false)
        : _hand(milliseconds), _matches(matches), _playsEvent(playsEvent), _picks(picks) {}

    /// Between matches, the robot also takes care of bags, cards and the shop, and uses the tickets of events.
    void DoChores() { _chores.emplace(); }

    /// Begins at this stadium, even if it is locked, unless the player has earned all its trophies. 0: the one that the game suggests.
    void PlayAt(int stadium) { _stadium = stadium; }

    /// Call it before each frame.
    void Step();
    /// True when the robot is back in the menu after the last match and has done all chores. False while `App::KeepsRealTime` returns true.
    bool IsOver() const { return _isOver; }

private:
    void closePopUp();
    void stepInMenu();
    /// Also called in the tutorial.
    void stepInMatch();
    void play(const Engine::Ref<Logic::ClientGameRunner>& runner);
    // Each of the next three functions handles certain screens, and returns true while such a screen is shown.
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
    Engine::Ref<Tech::Coroutine> _start; // the coroutine that starts the game
    int _played = 0, _stadium = 0;
    std::weak_ptr<Logic::ClientGameRunner> _runner;
    Engine::Ref<Logic::ClientGameRunner> _finished;
    bool _hasBegun = false, _isOver = false;
    bool _triesAnother = false; // true: can pay for another stadium than the one that he has just tried
    std::optional<Logic::PopUpScreenType> _closedPopUp;
    std::string _place; // place in the league, as last printed
    double _rewardedAt = 0, _readAt = 0, _inMenuSince = 0, _choosesSince = 0;
    double _began = 0, _beganReally = 0;
};

}
