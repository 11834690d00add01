#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Checks on Android, at the app's start, whether the hosted services (crash reporter, analytics, remote configuration, push messages) are available.
/// If they aren't, the game runs without them, and the functions of this class send nothing.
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
