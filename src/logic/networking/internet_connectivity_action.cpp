/*
 * Repeats a failed online action until it succeeds, and tells the player whether his network or
 * the web service is to blame. `RunAction` loops through the action, a connection test with a
 * pop-up, and a wait for the retry button. `DeterminePopupToDisplay` shows the same pop-up once
 * and reports the failure, without a retry, so its caller decides what follows. Both rely on the
 * pop-ups and services in `Globals`.
 */
#include "logic/networking/internet_connectivity_action.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/networking/connectivity.h"
#include "logic/screens/loading_screen_presenter.h"

namespace Logic {

using Status = InternetConnectivityStatus;

/// Tests the connection, and shows the pop-up that matches the cause. Sets `isPlayersTrouble` to true if the player's connection is at fault, and to
/// false if the web service is.
static Engine::Routine show(std::string location, std::string reason, int attemptCount, bool hasServiceFailed, Engine::Ref<bool> isPlayersTrouble) {
    const auto check =
        hasServiceFailed ? InternetAvailabilityChecker::FindCauseOfFailedRequest() : InternetAvailabilityChecker::IsInternetConnectionAvailable();
    co_await check;
    Tech::Log::Error("Internet result = " + Engine::NameOf(check->Value));
    *isPlayersTrouble = check->Value > Status::ConnectedToPublicSite;
    // `NoConnection` and `ConnectedToInternet` count as the player's trouble. `ConnectedToServer`
    // leads to the server pop-up too: the request failed although the service replies now.
    if (*isPlayersTrouble)
        Globals::ScenePopUps->ShowNoInternet(location, reason, attemptCount);
    else
        Globals::ScenePopUps->ShowServerIssues(location, reason, attemptCount);
}

// Returns only after a success; there is no limit to the attempts.
Engine::Routine InternetConnectivityAction::RunAction(Action action, std::string specificLocation) {
    // Cleared so that a text left from an earlier call can't get into this call's report.
    LastPlayerIDResponseString.clear();
    AttemptNumber = 0;
    bool hasFailed = false, hasCovered = false;
    // Must be determined before the loop, because the first failure adds text to
    // `specificLocation`.
    const bool isForID = specificLocation == "PlayerIDRequest";
    while (true) {
        const auto result = action();
        co_await result;
        if (result->Value) {
            // This function has shown the loading screen, so no other code hides it.
            if (hasCovered) Globals::LoadingScreenPresenter->SetActive(false);
            co_return;
        }
        // Only the first failure adds the response, otherwise the location would grow with each
        // retry. Without a response it becomes "PlayerIDRequest: Fell through".
        if (!std::exchange(hasFailed, true) && isForID) {
            specificLocation += ": " + (LastPlayerIDResponseString.empty() ? std::string("Fell through") : LastPlayerIDResponseString);
            // Read before the screen is switched on: if it was already visible, other code owns it
            // and this function mustn't hide it.
            hasCovered = !Globals::LoadingScreenPresenter->IsActive();
            Globals::LoadingScreenPresenter->SetActive(true);
        }
        Globals::AppServicesHandler->LogToCrashReporter(specificLocation);
        const auto trouble = std::make_shared<bool>();
        const std::string placement = Globals::IsInitialised ? "MainMenu" : "AppLaunch";
        // The first pop-up gets attempt 0, the one after the first retry gets 1. The cause is
        // tested afresh each time, and the value in `trouble` isn't used here.
        co_await show(placement, specificLocation, AttemptNumber, false, trouble);
        co_await WaitForRetry();
        ++AttemptNumber;
    }
}

Engine::Routine InternetConnectivityAction::DeterminePopupToDisplay(std::string analyticLocation, std::string lostConnectionReason, int attemptCount,
                                                                    bool hasServiceFailed) {
    // Shared with `show`, because a routine can't return the value directly. It is valid only
    // after the wait.
    const auto trouble = std::make_shared<bool>();
    co_await show(analyticLocation, lostConnectionReason, attemptCount, hasServiceFailed, trouble);
    const Tech::WendrockException error((*trouble ? "InternetConnectivity from " : "ServerIssues from ") + analyticLocation + " => " +
                                        lostConnectionReason);
    Tech::Log::Error(error.what());
    Globals::AppServicesHandler->LogExceptionToCrashReporter(error);
}

// The helper object deletes itself when the button is pressed, and waiting for its end resumes
// this routine. The pop-ups are hidden only then.
Engine::Routine InternetConnectivityAction::WaitForRetry() {
    struct Button : Tech::Transient {
        Button() { On(Globals::ScenePopUps->RetryButtonPressed, [this] { Delete(); }); }
    };
    const auto pressed = Tech::New<Button>();
    co_await pressed;
    Globals::ScenePopUps->HideConnectionPopUps();
}

}
