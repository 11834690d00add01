#pragma once
#include "engine/core/event.h"
#include <string>

namespace Logic {

/// The pop-ups that must work before the pop-up manager does, and outside it. They lie in the first scene.
struct IScenePopUps {
    virtual ~IScenePopUps() = default;
    /// On either of the first two.
    Engine::Event<> RetryButtonPressed;
    virtual void ShowServerIssues(const std::string& analyticLocation, const std::string& reason, int attemptCount) = 0;
    virtual void ShowNoInternet(const std::string& analyticLocation, const std::string& reason, int attemptCount) = 0;
    virtual void HideConnectionPopUps() = 0;
    /// The game can't go on in this run; the player may send a report.
    virtual void ShowDataIssues(const std::string& errorMessage) = 0;
    /// The same report without showing anything.
    virtual void SendDataIssuesFeedback(const std::string& errorMessage) = 0;
    /// This version can no longer play.
    virtual void ShowForcedUpdate() = 0;
};

}
