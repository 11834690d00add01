#pragma once
#include "engine/core/event.h"
#include <string>

namespace Logic {

/// Pop-ups of the first scene. They work before and without the pop-up manager.
struct IScenePopUps {
    virtual ~IScenePopUps() = default;
    /// Raised by both connection pop-ups: server issues and no internet.
    Engine::Event<> RetryButtonPressed;
    virtual void ShowServerIssues(const std::string& analyticLocation, const std::string& reason, int attemptCount) = 0;
    virtual void ShowNoInternet(const std::string& analyticLocation, const std::string& reason, int attemptCount) = 0;
    virtual void HideConnectionPopUps() = 0;
    /// The game can't continue in this run. The player can send a report.
    virtual void ShowDataIssues(const std::string& errorMessage) = 0;
    /// Sends the same report without a pop-up.
    virtual void SendDataIssuesFeedback(const std::string& errorMessage) = 0;
    /// This version of the app is no longer supported.
    virtual void ShowForcedUpdate() = 0;
};

}
