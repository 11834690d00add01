#pragma once
#include "tech/flow/flow.h"

namespace View {

/// The ways into a new player's first two matches.
struct Tutorial {
    /// From the start of the game, or after a player's data were deleted, to the first ball of the practice.
    static Tech::Routine StartTutorial();
    /// From the end of the practice to the lobby of the first match. Call it while the player's state still says that this match is to come.
    static Tech::Routine MoveFromTutorialToFirstMatch();

private:
    static Tech::Routine enterFirstMatch();
    static Tech::Routine endSection();
    static Tech::Routine loadTutorialScene(std::string transitionID);
};

}
