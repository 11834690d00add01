#pragma once
#include "tech/flow/flow.h"
#include <map>

namespace Logic {

/// Where remote values come from.
struct IRemoteConfig {
    virtual ~IRemoteConfig() = default;
    /// The game gives none: each of its look-ups brings its own default.
    virtual void SetDefaults(const std::map<std::string, std::string>& defaults) = 0;
    /// True when the fetched values may be used.
    virtual Engine::Ref<Tech::Future<bool>> FetchRemoteValuesAsync() = 0;
    /// Only a value that was really fetched, or a default where nothing can be; none else. It stays until the next fetch.
    virtual std::optional<std::string_view> GetRemoteValue(const std::string& key) = 0;
};

struct IRemoteConfigFactory {
    virtual ~IRemoteConfigFactory() = default;
    virtual Engine::Ref<IRemoteConfig> Create() = 0;
};

/// Values that hold where nothing else is known.
struct IConfigData {
    virtual ~IConfigData() = default;
    virtual std::map<std::string, std::string> GetDefaults() const = 0;
};
struct DummyRemoteConfigData final : IConfigData {
    std::map<std::string, std::string> GetDefaults() const override { return {{"test", "This Is The Default Value"}}; }
};

// Records for values that a remote configuration may carry one day. Nothing reads them yet.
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

/// Decides once a run whether remote values count. Every look-up has a default, and gives it whenever the remote value is not usable.
class BaseRemoteConfigManager : public Tech::Transient {
public:
    /// True: remote values can be used.
    static inline Engine::Event<bool> RemoteConfigFetchCompleted;

    Tech::Routine Initialise(Engine::Ref<IRemoteConfig> remoteConfig);

    /// None when the default counts. A table is long, and is read where it stands.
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

/// Never asks: for developers who want the built-in values.
class DefaultDataRemoteConfigManager final : public BaseRemoteConfigManager {
public:
    DefaultDataRemoteConfigManager() : BaseRemoteConfigManager("DefaultDataRemoteConfigManager") {}

protected:
    Tech::Routine fetchRemoteValues(Engine::Ref<IRemoteConfig> remoteConfig) override;
};

}
