#pragma once
#include "engine/core/event.h"

namespace Logic {

/// The steps of the card picks before an over. Implemented by the local player's view.
struct PickSteps {
    /// The time for a pick, and the time after which the connection is checked because a pick is still missing.
    static constexpr float SecondsForPick = 5, SecondsUntilAsked = SecondsForPick + 2;

    virtual ~PickSteps() = default;
    /// Raised when both bowlers are known, when the player can pick his batter, and when both batters are known.
    Engine::Event<> BowlerSelectionComplete, BatSelectionBegins, BatSelectionComplete;
};

}
