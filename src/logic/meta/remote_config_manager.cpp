/*
 * Answers configuration look-ups with a fetched value, or with the caller's default if there is
 * none. `Initialise` stores the service and runs `Fetch`, whose `fetchRemoteValues` step is
 * supplied by each concrete manager and sets the flag that opens or closes `Find`. The typed
 * getters go through `Find`, so they return their defaults until a fetch has succeeded.
 */
#include "logic/meta/remote_config_manager.h"

namespace Logic {

Tech::Routine BaseRemoteConfigManager::Initialise(Engine::Ref<IRemoteConfig> remoteConfig) {
    if (_hasInitialised) throw std::logic_error("Attempting to Initialise RemoteConfigManager when it has already been initialised");
    _remoteConfig = remoteConfig;
    co_await Fetch();
    _hasInitialised = true;
}

Tech::Routine BaseRemoteConfigManager::Fetch() {
    co_await fetchRemoteValues(_remoteConfig);
    // Raised after a failed fetch too, with false, so listeners needn't wait for a success.
    RemoteConfigFetchCompleted.Raise(_canUseRemoteConfigData);
}

std::optional<std::string_view> BaseRemoteConfigManager::Find(const std::string& key) const {
    return _canUseRemoteConfigData && _remoteConfig ? _remoteConfig->GetRemoteValue(key) : std::nullopt;
}

std::string BaseRemoteConfigManager::GetString(const std::string& key, const std::string& defaultValue) const {
    return std::string(Find(key).value_or(defaultValue));
}
bool BaseRemoteConfigManager::GetBoolean(const std::string& key, bool defaultValue) const {
    // A missing value and a text that can't be parsed take the same path to the default.
    return Engine::ParseBool(Find(key).value_or("")).value_or(defaultValue);
}
double BaseRemoteConfigManager::GetDouble(const std::string& key, double defaultValue) const {
    return Engine::ParseDouble(Find(key).value_or("")).value_or(defaultValue);
}
std::int64_t BaseRemoteConfigManager::GetLong(const std::string& key, std::int64_t defaultValue) const {
    return Engine::ParseInt(Find(key).value_or("")).value_or(defaultValue);
}
std::int32_t BaseRemoteConfigManager::GetInt(const std::string& key, std::int32_t defaultValue) const {
    const auto value = GetLong(key, defaultValue);
    // A number outside 32 bits isn't cut off: 3000000000 gives `defaultValue`.
    return std::in_range<std::int32_t>(value) ? static_cast<std::int32_t>(value) : defaultValue;
}

Tech::Routine RemoteConfigManager::fetchRemoteValues(Engine::Ref<IRemoteConfig> remoteConfig) {
    const auto fetch = remoteConfig->FetchRemoteValuesAsync();
    co_await fetch;
    // A failed repeat fetch also closes `Find`, so values from an earlier fetch are no longer
    // returned.
    _canUseRemoteConfigData = fetch->Value;
}

Tech::Routine DefaultDataRemoteConfigManager::fetchRemoteValues(Engine::Ref<IRemoteConfig>) {
    _canUseRemoteConfigData = false;
    co_return;
}

}
