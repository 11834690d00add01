#pragma once
#include "engine/core/task.h"
#include <exception>

namespace Engine {

/// The cloud service that provides crash reports, analytics, remote configuration and push messages.
class AppServices {
public:
    virtual ~AppServices() = default;
    /// The result is 0 if the service is available. Called on Android only.
    virtual Task<int> CheckDependencies() = 0;
    virtual Task<std::string> InstallationId() = 0;

    // The crash reporter. On Android, called only after `CheckDependencies` has succeeded.
    virtual void Log(const std::string& text) = 0;
    /// Called only for errors that the game handles, such as failed downloads. To report all other exceptions, subscribe to `Console::Written`, and
    /// send the lines of the kind `LogKind::Exception`.
    virtual void Report(const std::exception& error) = 0;
    virtual void SetUser(const std::string& id) = 0;

    Event<const std::string&> LinkReceived;
};

}
