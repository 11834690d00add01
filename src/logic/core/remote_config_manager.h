#pragma once
#include "tech/flow/flow.h"
#include <map>

namespace Logic {

/// Where remote values come from.
struct IRemoteConfig {
    virtual ~IRemoteConfig() = default;
    /// True when the fetched values may be used.
    virtual Engine::Ref<Tech::Future<bool>> FetchRemoteValuesAsync() = 0;
    /// Only a value that was really fetched; none else.
    virtual std::optional<std::string> GetRemoteValue(const std::string& key) = 0;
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

/// Decides once a run whether remote values count. Every look-up has a default, and gives it whenever the remote value is not usable.
class BaseRemoteConfigManager : public Tech::Transient {
public:
    /// True: remote values can be used.
    static inline Engine::Event<bool> RemoteConfigFetchCompleted;

    Tech::Routine Initialise(Engine::Ref<IRemoteConfig> remoteConfig);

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
    std::optional<std::string> find(const std::string& key) const;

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
