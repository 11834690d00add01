#pragma once
#include "engine/core/event.h"

namespace Logic {

/// How the logic side hears that the app goes to the background and comes back.
struct IOnAppPauseUtility {
    virtual ~IOnAppPauseUtility() = default;
    Engine::Event<bool> OnAppPaused, OnAppFocused;
    /// Nothing is told before.
    virtual void Initialise() = 0;
};

}
