#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"

namespace Logic {

/// The player's properties at the analytics services. The web service stores them, so they aren't lost if the player reinstalls the game.
class UserPropertiesDataModel : public BaseDataModel {
public:
    Engine::OrderedMap<std::string, std::string> UserProperties;

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "userproperties"; }
    /// Writes the properties only to JSON, for the web service. The backup file contains only the model's version.
    void Serialise(ISerialiser& serialiser) override;
    /// Reads the properties only from JSON. Then sends them to the analytics services, unless the save isn't the player's current one
    /// (`ForeignSave`).
    void Deserialise(IDeserialiser& deserialiser) override;

    void TellAnalytics() const;
    /// Doesn't save.
    void AddUserProperty(const std::string& key, const std::string& value);
    static Ref<UserPropertiesDataModel> CreateExampleDataModel();
};

}
