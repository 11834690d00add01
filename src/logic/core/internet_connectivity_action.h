#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Repeats what needs the web service until it succeeds, with the player in the loop: each failure shows whose trouble it is, and a button
/// to try again.
struct InternetConnectivityAction {
    /// How the last request for a player's id ended; never the id itself.
    static inline std::string LastPlayerIDResponseString;
    static inline int AttemptNumber = 0;

    using Action = std::function<Engine::Ref<Tech::Future<bool>>()>;
    /// Over when `action` has brought true.
    static Engine::Routine RunAction(Action action, std::string specificLocation);
    /// Looks once, and shows whose trouble it is. Waiting for the button is the caller's work.
    static Engine::Routine DeterminePopupToDisplay(std::string analyticLocation, std::string lostConnectionReason, int attemptCount);
    /// Over when the player wants to try again; takes the pop-up away.
    static Engine::Routine WaitForRetry();
};

}
