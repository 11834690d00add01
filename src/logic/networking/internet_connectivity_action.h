#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Retries requests to the web service. After each failure, a pop-up says whether the player's connection or the service is at fault, and offers a
/// retry button.
struct InternetConnectivityAction {
    /// Result of the last request for a player id, for error reports. Must never contain the id itself.
    static inline std::string LastPlayerIDResponseString;
    static inline int AttemptNumber = 0;

    using Action = std::function<Engine::Ref<Tech::Future<bool>>()>;
    /// Repeats `action` until its result is true.
    static Engine::Routine RunAction(Action action, std::string specificLocation);
    /// Tests the connection once, and shows the matching pop-up. Doesn't wait for the retry button. `hasServiceFailed`: the web service has just
    /// failed to reply, so only the player's connection is tested.
    static Engine::Routine DeterminePopupToDisplay(std::string analyticLocation, std::string lostConnectionReason, int attemptCount,
                                                   bool hasServiceFailed);
    /// Waits for the retry button, then hides the pop-up.
    static Engine::Routine WaitForRetry();
};

}
