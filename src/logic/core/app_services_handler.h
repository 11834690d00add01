#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// The hosted suite behind the crash reporter, analytics, remote configuration and push messages. Started once, first of all; when that
/// fails the game goes on without it, and all calls here do nothing.
class AppServicesHandler final : public Engine::Listener {
public:
    static constexpr float LongestWaitInSeconds = 10;

    Engine::Routine InitialiseAsync();
    bool IsInitialised() const { return _isInitialised; }

    /// A breadcrumb: what happened before a crash. Never an id or an address.
    void LogToCrashReporter(const std::string& message) const;
    void LogExceptionToCrashReporter(const std::exception& error) const;
    void SetCrashReporterPlayerID(const std::string& playerID) const;
    /// Of the analytics.
    void SetUserId(const std::string& playerID) const;

private:
    bool _isInitialised = false;
};

}
