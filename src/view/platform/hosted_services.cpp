/*
 * Connects the game to hosted settings and push messages. Each factory chooses an implementation
 * when `Create` is called: the hosted one if the app services have started, otherwise a
 * substitute, so callers get an object in either case. `FetchRemoteValuesAsync` starts a fetch,
 * and `wait` watches it frame by frame, reports the result, activates the new values and only then
 * ends the future.
 */
#include "view/platform/hosted_services.h"
#include "engine/core/device.h"
#include "engine/core/services.h"
#include "engine/core/services/notifications.h"
#include "engine/core/services/remote_config.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"

namespace View {

using Engine::Ref;
using Engine::RemoteConfig;
using Logic::Globals;

static RemoteConfig& remote() { return Engine::Services::Get<RemoteConfig>(); }

HostedRemoteConfigHandler::HostedRemoteConfigHandler() { remote().Configure(0, 0); }

void HostedRemoteConfigHandler::SetDefaults(const std::map<std::string, std::string>& defaults) { remote().SetDefaults(defaults); }

Ref<Tech::Future<bool>> HostedRemoteConfigHandler::FetchRemoteValuesAsync() {
    const auto future = Tech::New<Tech::Future<bool>>("Future: FetchRemoteValuesAsync");
    Logic::AnalyticsUtility::LogRemoteConfigFetch("AppServices");
    future->EndWith(*Tech::New<Tech::Coroutine>(wait(future, remote().Fetch(AttemptFetchInSeconds))));
    return future;
}

Tech::Routine HostedRemoteConfigHandler::wait(Ref<Tech::Future<bool>> future, Engine::Task<> fetch) {
    float remaining = FetchBudgetInSeconds;
    // The loop ends when the fetch is done or the budget is used up. The fetch itself isn't
    // stopped after a timeout; its result is just no longer awaited.
    for (bool ended = false; !ended && remaining > 0;) {
        ended = fetch.IsDone();
        remaining -= Tech::Service::DeltaTimeInSeconds;
        co_await Tech::NextFrame();
    }
    const auto& error = fetch.Error();
    // The budget is tested first. If some of it is left, the loop has seen the fetch end, so the
    // following tests can rely on its error: none means success, and an unknown kind counts as
    // `Faulted`.
    const auto result = remaining <= 0                                 ? FetchResult::TimeOut
                        : !error                                       ? FetchResult::Completed
                        : error->Kind == RemoteConfig::Cancelled       ? FetchResult::Canceled
                        : error->Kind == RemoteConfig::CompletedBadly ? FetchResult::Completed_Failed
                                                                       : FetchResult::Faulted;
    // The time is cut to whole seconds: with 2.3 s left of 5 s, 2.7 s have passed and 2 is logged.
    Logic::AnalyticsUtility::LogRemoteConfigFetchResult("AppServices", Engine::NameOf(result), static_cast<int>(FetchBudgetInSeconds - remaining));
    if (result == FetchResult::Completed) {
        Tech::Log::Info("HostedRemoteConfigHandler => Fetch completed");
        // Must happen before the future ends, because whoever waits for it may read the values at
        // once.
        remote().Activate();
    } else {
        Tech::Log::Warning("HostedRemoteConfigHandler => Fetch failed to finish: " + Engine::NameOf(result));
    }
    future->SetValue(result == FetchResult::Completed);
}

std::optional<std::string_view> HostedRemoteConfigHandler::GetRemoteValue(const std::string& key) {
    const auto value = remote().Get(key);
    // Only values from the web service count. For others, such as a default set through
    // `SetDefaults`, the caller gets nullopt and must have its own fallback.
    if (value.Source != RemoteConfig::Source::Remote) return {};
    return value.Data;
}

Ref<Tech::Future<bool>> DefaultRemoteConfig::FetchRemoteValuesAsync() {
    const auto future = Tech::New<Tech::Future<bool>>("Future: FetchRemoteValuesAsync");
    future->SetValue(true);
    return future;
}

// An unknown key gives nullopt. The returned view points into `_defaults`, so it must not be used
// after the next call of `SetDefaults` or after this object's end.
std::optional<std::string_view> DefaultRemoteConfig::GetRemoteValue(const std::string& key) {
    const auto place = _defaults.find(key);
    return place == _defaults.end() ? std::nullopt : std::optional<std::string_view>(place->second);
}

Ref<Logic::IRemoteConfig> RemoteConfigFactory::Create() {
    // Decided once per call: a handler that was created too early isn't replaced when the app
    // services start later.
    if (Globals::AppServicesHandler->IsInitialised()) return std::make_shared<HostedRemoteConfigHandler>();
    Tech::Log::Error("RemoteConfigFactory.Create => The app services did not start: using the default remote config");
    return std::make_shared<DefaultRemoteConfig>();
}

// ---- push messages

void HostedPushNotificationHandler::Initialise() {
    auto& push = Engine::Services::Get<Engine::Push>();
    // Registered before `Start`, so that a token that arrives immediately isn't lost. The save is
    // looked up when the token arrives, so the token goes into the save that is loaded then.
    On(push.TokenReceived, [](const std::string& token) {
        auto& ids = Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs;
        ids.EnrichedIDs.AddID(Logic::EnrichedPlayerIDsData::FirebaseCloudMessagingToken, token);
    });
    push.Start();
    Tech::Log::Info("HostedPushNotificationHandler => Initialise");
}

Ref<OrvaneFramework::IPushNotificationHandler> PushNotificationFactory::Create() {
    // Tested before the app services, so that a platform without push messages doesn't log an
    // error.
    if (Engine::Device().Platform == Engine::Platform::Other) return std::make_shared<OrvaneFramework::DummyPushNotificationHandler>();
    if (Globals::AppServicesHandler->IsInitialised()) return std::make_shared<HostedPushNotificationHandler>();
    Tech::Log::Error("PushNotificationFactory.Create => The app services did not start: no messages can be received");
    return std::make_shared<OrvaneFramework::DummyPushNotificationHandler>();
}

}
