#pragma once
#include "tech/flow/flow.h"

namespace View {

/// Starts a new player's practice, and then his first match.
struct Tutorial {
    /// Starts the practice. Called when a new player starts the app, or after a player's data was deleted.
    static Tech::Routine StartTutorial();
    /// Goes from the practice to the lobby of the first match. `IsOnBoardingGameTutorialComplete` must still be false.
    static Tech::Routine MoveFromTutorialToFirstMatch();

private:
    static Tech::Routine enterFirstMatch();
    static Tech::Routine endSection();
    static Tech::Routine loadTutorialScene(std::string transitionID);
};

}
