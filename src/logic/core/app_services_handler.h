#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Starts the hosted services (crash reporter, analytics, remote configuration, push messages) once per run. If they can't be started, the game runs
/// without them, and all functions of this class do nothing.
class AppServicesHandler final : public Engine::Listener {
public:
    static constexpr float LongestWaitInSeconds = 10;

    Engine::Routine InitialiseAsync();
    bool IsInitialised() const { return _isInitialised; }

    /// Adds a line to the next crash report. Never pass player ids or URLs.
    void LogToCrashReporter(const std::string& message) const;
    void LogExceptionToCrashReporter(const std::exception& error) const;
    void SetCrashReporterPlayerID(const std::string& playerID) const;
    /// Sets the player id for analytics.
    void SetUserId(const std::string& playerID) const;

private:
    bool _isInitialised = false;
};

}
