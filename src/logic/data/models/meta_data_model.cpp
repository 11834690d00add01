/*
 * Keeps the time of the last save as text and stores it with the player's data. The constructor or
 * `SetSaveDateTime` has to supply the time before `Serialise` runs.
 */
#include "logic/data/models/meta_data_model.h"
#include "framework/data/binary_serialiser.h"
#include "tech/general/log.h"

namespace Logic {

MetaDataModel::MetaDataModel(std::optional<DateTime> saveDateTime) {
    Tech::Log::Info(saveDateTime ? "MetaDataModel => Setting save date time." : "MetaDataModel => No save time set");
    if (saveDateTime) _dateAndTimeOfSave = DateTimeUtility::FormatToPHPString(*saveDateTime);
}

void MetaDataModel::SetSaveDateTime() {
    Tech::Log::Info("MetaDataModel.SetSaveDateTime => Setting save date time.");
    _dateAndTimeOfSave = DateTimeUtility::FormatToPHPString(UtcNow());
}

void MetaDataModel::Serialise(ISerialiser& serialiser) {
    BaseDataModel::Serialise(serialiser);
    if (_dateAndTimeOfSave.empty()) {
        Tech::Log::Error("SetSaveDateTime must be called some time before data model is serialised.");
        // The earliest date marks the time as unknown. It also stays in the field, so a second
        // call writes it again without logging the error.
        _dateAndTimeOfSave = DateTimeUtility::FormatToPHPString(DateTime::Min());
    }
    serialiser.WriteString(_dateAndTimeOfSave, LastSaveDateTimeKey);
}

void MetaDataModel::Deserialise(IDeserialiser& deserialiser) {
    BaseDataModel::Deserialise(deserialiser);
    // With any other kind of reader, the field keeps the value that it had before.
    if (dynamic_cast<OrvaneFramework::BinaryDeserialiser*>(&deserialiser)) _dateAndTimeOfSave = ReadText(deserialiser, LastSaveDateTimeKey);
}

}
