/*
 * Keeps a map of text properties that goes in and out through JSON only, and passes it on to the
 * analytics services. Reading replaces the map and then reports it, whereas `AddUserProperty`
 * changes the map and reports nothing by itself.
 */
#include "logic/data/models/user_properties_data_model.h"
#include "framework/data/json_serialiser.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/foreign_save.h"
#include "tech/general/log.h"

namespace Logic {

void UserPropertiesDataModel::Serialise(ISerialiser& serialiser) {
    BaseDataModel::Serialise(serialiser);
    if (auto* json = dynamic_cast<OrvaneFramework::JsonSerialiser*>(&serialiser)) json->WriteDictionary(UserProperties, "UserProperties");
}

void UserPropertiesDataModel::Deserialise(IDeserialiser& deserialiser) {
    BaseDataModel::Deserialise(deserialiser);
    auto* json = dynamic_cast<OrvaneFramework::JsonDeserialiser*>(&deserialiser);
    if (!json) return;
    // Replaces the map as a whole, so a property that was added here but isn't in the JSON is gone
    // afterwards.
    UserProperties = json->ReadDictionary("UserProperties");
    if (!ForeignSave::IsBeingRead()) TellAnalytics();
}

void UserPropertiesDataModel::TellAnalytics() const {
    const auto read = UserProperties; // a copy, because the calls below may change `UserProperties`
    // Only the sent copies are cut, to 24 characters for the key and 36 for the value. Two keys
    // with the same first 24 characters are therefore sent under one name.
    for (const auto& [key, value] : read)
        AnalyticsUtility::SetUserProperty(Engine::FirstCharacters(key, 24), Engine::FirstCharacters(value, 36));
}

void UserPropertiesDataModel::AddUserProperty(const std::string& key, const std::string& value) {
    Tech::Log::Info("Add " + key + " with value " + value);
    UserProperties.Set(key, value);
}

Ref<UserPropertiesDataModel> UserPropertiesDataModel::CreateExampleDataModel() {
    auto model = std::make_shared<UserPropertiesDataModel>();
    model->UserProperties.Add("matches_played", "12");
    model->UserProperties.Add("language", "English");
    return model;
}

}
