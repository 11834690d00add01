#pragma once
#include "generated/meta/built_in_tables.h"
#include "logic/meta/record.h"
#include "logic/meta/remote_config_manager.h"
#include "tech/general/log.h"

namespace Logic {

/// Loads a data table from the remote configuration or from the built-in JSON text, which can differ between the editions of the game.
template <class Record> class GeneratedMetaTable {
public:
    using Rows = std::vector<Engine::Ref<Record>>;

    explicit GeneratedMetaTable(std::string remoteConfigKey) : RemoteConfigKey(std::move(remoteConfigKey)) {}
    const std::string RemoteConfigKey;

    static std::string_view DefaultJsonData(const std::string& key, bool partner) { return Generated::Meta::BuiltInTable(key, partner); }
    std::map<std::string, std::string> GetDefaults(bool partner) const {
        return {{RemoteConfigKey, std::string(DefaultJsonData(RemoteConfigKey, partner))}};
    }
    Rows GetDefaultData(bool partner) const { return ReadRows<Record>(DefaultJsonData(RemoteConfigKey, partner)); }

    /// Returns the rows of the remote configuration. If it doesn't contain the table, or if reading the rows or `isUsable` throws, returns the
    /// built-in rows. Such an error is only logged, so that invalid remote data can't prevent a start.
    template <class Check> Rows GetData(bool partner, const BaseRemoteConfigManager* remote, Check isUsable) const {
        const auto json = remote ? remote->Find(RemoteConfigKey) : std::nullopt;
        if (json && *json != DefaultJsonData(RemoteConfigKey, partner)) {
            try {
                auto rows = ReadRows<Record>(*json);
                isUsable(rows);
                return rows;
            } catch (const std::exception& error) {
                Tech::Log::Error("Failed to Deserialise Json with error: " + Engine::ShortClassName(typeid(error)) + ": " + error.what() + " (" +
                                 RemoteConfigKey + ")");
            }
        }
        auto rows = GetDefaultData(partner);
        isUsable(rows);
        return rows;
    }
};

}
