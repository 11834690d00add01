#pragma once
#include "tech/flow/flow.h"
#include <map>

namespace Logic {

/// A service from which the game fetches configuration values.
struct IRemoteConfig {
    virtual ~IRemoteConfig() = default;
    /// The game doesn't call this function, because it passes a default value with each look-up.
    virtual void SetDefaults(const std::map<std::string, std::string>& defaults) = 0;
    /// The result is true if the fetched values can be used.
    virtual Engine::Ref<Tech::Future<bool>> FetchRemoteValuesAsync() = 0;
    /// Returns the fetched value of `key`, or a default if this service can't fetch values. nullopt if there is no value. The result is valid until
    /// the next fetch.
    virtual std::optional<std::string_view> GetRemoteValue(const std::string& key) = 0;
};

struct IRemoteConfigFactory {
    virtual ~IRemoteConfigFactory() = default;
    virtual Engine::Ref<IRemoteConfig> Create() = 0;
};

/// Not used yet. Default values for `SetDefaults`.
struct IConfigData {
    virtual ~IConfigData() = default;
    virtual std::map<std::string, std::string> GetDefaults() const = 0;
};
struct DummyRemoteConfigData final : IConfigData {
    std::map<std::string, std::string> GetDefaults() const override { return {{"test", "This Is The Default Value"}}; }
};

// Not used yet. Records for future remote values.
struct CurrencyStoreItemData {
    std::int32_t ID = 0;
    std::string ProductID;
    std::int32_t Quantity = 0;
    std::string Label;
};
struct NotificationConfigData {
    std::string FreeBoxTitle, FreeBoxDescription, BoxSlotReadyTitle, BoxSlotReadyDescription, BoxNotUnlockingTitle, BoxNotUnlockingDescription;
    std::int32_t BoxNotUnlockingDelayInMinutes = 0;
};
struct RemoteConfigVersionControlData {
    RemoteConfigVersionControlData(std::string version, const std::string& state) : Version(std::move(version)), ControlActive(state == "on") {}
    std::string Version;
    bool ControlActive;
};
struct RemoteConfigPlatformVersionsData {
    std::string StoreID;
    std::vector<RemoteConfigVersionControlData> Versions;
};
struct RewardedAdvertisingData {
    std::int32_t ExtraDailyBonusLimit = 0, ExtraDailyBonusAmount = 0;
};

/// Fetches the remote values at the app's start. Each look-up returns its default if there is no usable remote value.
class BaseRemoteConfigManager : public Tech::Transient {
public:
    /// Argument true: remote values can be used.
    static inline Engine::Event<bool> RemoteConfigFetchCompleted;

    Tech::Routine Initialise(Engine::Ref<IRemoteConfig> remoteConfig);
    /// Fetches the values again. Call it only after `Initialise`.
    Tech::Routine Fetch();
    /// True if the last fetch has succeeded.
    bool HasFetched() const { return _canUseRemoteConfigData; }

    /// nullopt: there is no usable remote value. Returns a view, because the value can be a whole table.
    std::optional<std::string_view> Find(const std::string& key) const;
    std::string GetString(const std::string& key, const std::string& defaultValue) const;
    bool GetBoolean(const std::string& key, bool defaultValue) const;
    double GetDouble(const std::string& key, double defaultValue) const;
    std::int64_t GetLong(const std::string& key, std::int64_t defaultValue) const;
    std::int32_t GetInt(const std::string& key, std::int32_t defaultValue) const;

protected:
    explicit BaseRemoteConfigManager(std::string name) : Transient(std::move(name)) {}
    virtual Tech::Routine fetchRemoteValues(Engine::Ref<IRemoteConfig> remoteConfig) = 0;

    bool _canUseRemoteConfigData = false;

private:
    bool _hasInitialised = false;
    Engine::Ref<IRemoteConfig> _remoteConfig;
};

class RemoteConfigManager final : public BaseRemoteConfigManager {
public:
    RemoteConfigManager() : BaseRemoteConfigManager("RemoteConfigManager") {}

protected:
    Tech::Routine fetchRemoteValues(Engine::Ref<IRemoteConfig> remoteConfig) override;
};

/// Doesn't fetch remote values, for developers who need the built-in values.
class DefaultDataRemoteConfigManager final : public BaseRemoteConfigManager {
public:
    DefaultDataRemoteConfigManager() : BaseRemoteConfigManager("DefaultDataRemoteConfigManager") {}

protected:
    Tech::Routine fetchRemoteValues(Engine::Ref<IRemoteConfig> remoteConfig) override;
};

}
