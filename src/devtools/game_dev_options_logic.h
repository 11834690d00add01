#pragma once
#include "tech/flow/flow.h"

namespace DevTools {

/// Actions of the developer menu in a match. Deleting this object cancels a request for a player id.
class GameDevOptionsLogic final : public Tech::Transient {
public:
    /// Skips the whole tutorial. The player is then in the menu, with four matches played.
    void SkipOnBoarding();
    /// Skips the practice lesson and the first match. The tutorial continues in the menu.
    void SkipOnBoardingGame();
    static void ToggleGameTimers();
    // These functions don't end the match. They only show the screen that normally follows.
    static void WinGame();
    static void LoseGame() { WinGame(); }
    static void WinRound();

private:
    void becomeKnown();
};

}
