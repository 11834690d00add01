#pragma once
#include "engine/core/event.h"

namespace Logic {

/// Informs the logic module when the app goes to the background and when it returns.
struct IOnAppPauseUtility {
    virtual ~IOnAppPauseUtility() = default;
    Engine::Event<bool> OnAppPaused, OnAppFocused;
    /// Events are raised only after this call.
    virtual void Initialise() = 0;
};

}
