#pragma once
#include "engine/core/event.h"

namespace Logic {

/// Informs the logic module when the app goes to the background and returns.
struct IOnAppPauseUtility {
    virtual ~IOnAppPauseUtility() = default;
    Engine::Event<bool> OnAppPaused, OnAppFocused;
    /// Before this call, no events are raised.
    virtual void Initialise() = 0;
};

}
