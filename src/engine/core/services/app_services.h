#pragma once
#include "engine/core/task.h"
#include <exception>

namespace Engine {

/// The hosted suite behind the crash reporter, the analytics, the remote configuration and the push messages.
class AppServices {
public:
    virtual ~AppServices() = default;
    /// 0: available. Only Android asks.
    virtual Task<int> CheckDependencies() = 0;
    virtual Task<std::string> InstallationId() = 0;

    // The crash reporter; silent until the check has passed.
    virtual void Log(const std::string& text) = 0;
    virtual void Report(const std::exception& error) = 0;
    virtual void SetUser(const std::string& id) = 0;

    Event<const std::string&> LinkReceived;
};

}
