#pragma once
#include "engine/core/event.h"
#include <string>

namespace Logic {

/// Pop-ups of the first scene. They can be shown even before `PopUps` is loaded.
struct IScenePopUps {
    virtual ~IScenePopUps() = default;
    /// Raised by the retry buttons of both connection pop-ups: server issues and no internet. The pop-up about server issues also raises it if the
    /// player returns to the app after the countdown of its button.
    Engine::Event<> RetryButtonPressed;
    virtual void ShowServerIssues(const std::string& analyticLocation, const std::string& reason, int attemptCount) = 0;
    virtual void ShowNoInternet(const std::string& analyticLocation, const std::string& reason, int attemptCount) = 0;
    virtual void HideConnectionPopUps() = 0;
    /// Says that the game can't continue until the app is restarted. The player can send a report.
    virtual void ShowDataIssues(const std::string& errorMessage) = 0;
    /// Sends the report that `ShowDataIssues` offers, without showing a pop-up.
    virtual void SendDataIssuesFeedback(const std::string& errorMessage) = 0;
    /// Says that this version of the app is no longer supported.
    virtual void ShowForcedUpdate() = 0;
};

}
