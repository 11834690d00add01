#pragma once
#include "tech/flow/flow.h"

namespace DevTools {

/// What developers do in a match. Asking for a player's id ends with this object.
class GameDevOptionsLogic final : public Tech::Transient {
public:
    /// The whole of it: the player stands in the menu, as one who has played four matches.
    void SkipOnBoarding();
    /// The first match is over, and the menu's lessons begin.
    void SkipOnBoardingGame();
    static void ToggleGameTimers();
    // Each only shows the screen.
    static void WinGame();
    static void LoseGame() { WinGame(); }
    static void WinRound();

private:
    void becomeKnown();
};

}
