#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"

namespace Logic {

/// What the analytics services know of the player, so that it survives a reinstall.
class UserPropertiesDataModel : public BaseDataModel {
public:
    Engine::OrderedMap<std::string, std::string> UserProperties;

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "userproperties"; }
    /// Only the JSON form holds the table; the backup file's holds the version alone.
    void Serialise(ISerialiser& serialiser) override;
    /// Sets what it read on the analytics services, unless it is another player's.
    void Deserialise(IDeserialiser& deserialiser) override;

    void TellAnalytics() const;
    /// Doesn't save.
    void AddUserProperty(const std::string& key, const std::string& value);
    static Ref<UserPropertiesDataModel> CreateExampleDataModel();
};

}
