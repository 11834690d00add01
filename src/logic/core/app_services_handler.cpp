/*
 * Waits for the availability check of the hosted services and afterwards forwards log lines,
 * exceptions and player ids to them. `InitialiseAsync` sets `_isInitialised`, and the forwarding
 * functions do nothing until it is true, so what is passed to them earlier is dropped and not sent
 * later.
 */
#include "logic/core/app_services_handler.h"
#include "engine/core/device.h"
#include "engine/core/services.h"
#include "engine/core/services/analytics.h"
#include "engine/core/services/app_services.h"

namespace Logic {

static Engine::AppServices& services() { return Engine::Services::Get<Engine::AppServices>(); }

Engine::Routine AppServicesHandler::InitialiseAsync() {
    Tech::CodeDiagnostic time("AppServicesHandler.InitialiseAsync");
    if (_isInitialised) throw Tech::WendrockException("AppServicesHandler should only be initialised once!");
    if (Engine::Device().Platform == Engine::Platform::Android) {
        const auto check = services().CheckDependencies();
        // The app's start waits for this check. The timeout lets the app start even if the services never reply.
        const auto longestWait = Tech::Timer::CreateTimerForDurationInSeconds(LongestWaitInSeconds);
        while (!check.IsDone() && !longestWait->IsDeleted()) co_await Tech::NextFrame();
        // The loop ends through the reply or the timeout. After a quick reply the timer is still
        // running and has to be removed.
        longestWait->Delete();
        // `IsDone()` comes first, so after a timeout the error and the result aren't read at all.
        // Only a result of 0 counts as success.
        _isInitialised = check.IsDone() && !check.Error() && check.Result() == 0;
        if (!_isInitialised) Tech::Log::Error("Could not resolve all dependencies of the app services");
    } else {
        _isInitialised = true;
    }
    // Don't log the URL: it can contain a player id.
    if (_isInitialised) On(services().LinkReceived, [] { Tech::Log::Info("AppServicesHandler => Received an app link"); });
}

void AppServicesHandler::LogToCrashReporter(const std::string& message) const {
    if (_isInitialised) services().Log(message);
}
void AppServicesHandler::LogExceptionToCrashReporter(const std::exception& error) const {
    if (_isInitialised) services().Report(error);
}
void AppServicesHandler::SetCrashReporterPlayerID(const std::string& playerID) const {
    if (_isInitialised) services().SetUser(playerID);
}
void AppServicesHandler::SetUserId(const std::string& playerID) const {
    if (_isInitialised) Engine::Services::Get<Engine::HostedAnalytics>().SetUser(playerID);
}

}
