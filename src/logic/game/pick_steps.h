#pragma once
#include "engine/core/event.h"

namespace Logic {

/// Events of the card picks before each over. The local player's view raises them.
struct PickSteps {
    /// `SecondsForPick`: the player's time for a pick. `SecondsUntilAsked`: if the pick is still missing this long after its start, the connection is
    /// checked. `SecondsBeforeBatter`: pause between the picks, which shows the bowlers.
    static constexpr float SecondsForPick = 5, SecondsUntilAsked = SecondsForPick + 2, SecondsBeforeBatter = 1.5f;

    /// The player's time for the pick that begins now. Shorter than `SecondsForPick` if the opponent may have begun earlier.
    float SecondsLeftForPick = SecondsForPick;

    virtual ~PickSteps() = default;
    /// Raised in this order: when both bowlers are known, when the player can pick his batter, and when both batters are known.
    Engine::Event<> BowlerSelectionComplete, BatSelectionBegins, BatSelectionComplete;
};

}
