/*
 * Declares the sources of the game's remote settings and the handler of push messages, each with a
 * factory that hides the choice of implementation. The game uses them through the framework's
 * interfaces, so hosted and substitute versions are interchangeable.
 */
#pragma once
#include "framework/services/push_notifications.h"
#include "logic/meta/remote_config_manager.h"

namespace View {

/// Settings from a web service, which can be changed without a new version of the game. The timeout of a fetch is 5 s.
class HostedRemoteConfigHandler final : public Logic::IRemoteConfig {
public:
    enum class FetchResult : std::int32_t { Completed = 0, Completed_Failed = 1, Canceled = 2, Faulted = 3, Failed = 4, TimeOut = 5 };
    // The first value is passed to the service with the request; the second limits how long `wait`
    // watches the reply.
    static constexpr float AttemptFetchInSeconds = 1, FetchBudgetInSeconds = 5;

    HostedRemoteConfigHandler();
    void SetDefaults(const std::map<std::string, std::string>& defaults) override;
    Engine::Ref<Tech::Future<bool>> FetchRemoteValuesAsync() override;
    std::optional<std::string_view> GetRemoteValue(const std::string& key) override;

private:
    // Static, with parameters held by value, because the coroutine goes on after the call that
    // started it: it doesn't depend on the handler still existing.
    static Tech::Routine wait(Engine::Ref<Tech::Future<bool>> future, Engine::Task<> fetch);
};

/// Used if the app services haven't started. Always returns the defaults.
class DefaultRemoteConfig final : public Logic::IRemoteConfig {
public:
    void SetDefaults(const std::map<std::string, std::string>& defaults) override { _defaults = defaults; }
    Engine::Ref<Tech::Future<bool>> FetchRemoteValuesAsync() override;
    std::optional<std::string_view> GetRemoteValue(const std::string& key) override;

private:
    // Empty until `SetDefaults` is called. Each call replaces the whole map, so keys from an
    // earlier call don't survive.
    std::map<std::string, std::string> _defaults;
};

struct RemoteConfigFactory final : Logic::IRemoteConfigFactory {
    Engine::Ref<Logic::IRemoteConfig> Create() override;
};

class HostedPushNotificationHandler final : public OrvaneFramework::IPushNotificationHandler, Engine::Listener {
public:
    void Initialise() override;
};

struct PushNotificationFactory final : OrvaneFramework::IPushNotificationFactory {
    Engine::Ref<OrvaneFramework::IPushNotificationHandler> Create() override;
};

}

// These names are used for analytics and the log, so the list must be kept in step with the enum.
NAMES_OF(View::HostedRemoteConfigHandler::FetchResult, Completed, Completed_Failed, Canceled, Faulted, Failed, TimeOut);
