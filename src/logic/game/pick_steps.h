#pragma once
#include "engine/core/event.h"

namespace Logic {

/// How far the picks of an over are, as the local player's side tells it.
struct PickSteps {
    /// What a player has for a pick, and when the connection is asked because none has come.
    static constexpr float SecondsForPick = 5, SecondsUntilAsked = SecondsForPick + 2;

    virtual ~PickSteps() = default;
    /// Both bowlers are known; both bats are, and the over is being prepared.
    Engine::Event<> BowlerSelectionComplete, BatSelectionBegins, BatSelectionComplete;
};

}
