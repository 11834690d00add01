#pragma once
#include "engine/core/event.h"

namespace Logic {

/// How far the picks of an over are, as the local player's side tells it.
struct PickSteps {
    virtual ~PickSteps() = default;
    /// Both bowlers are known; both bats are, and the over is being prepared.
    Engine::Event<> BowlerSelectionComplete, BatSelectionBegins, BatSelectionComplete;
};

}
