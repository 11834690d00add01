#pragma once
#include "logic/data/model.h"

namespace Logic {

/// The time at which the player's data was last saved (UTC). If only this time has changed, it isn't sent to the web service.
class MetaDataModel : public BaseDataModel {
public:
    static constexpr const char* ModelName = "meta";
    static constexpr const char* LastSaveDateTimeKey = "LastSaveDateTime";

    explicit MetaDataModel(std::optional<DateTime> saveDateTime = {});
    int Version() const override { return 1; }
    std::string DataModelName() const override { return ModelName; }
    void Serialise(ISerialiser& serialiser) override;
    /// Reads the time only from files, not from replies of the web service.
    void Deserialise(IDeserialiser& deserialiser) override;

    void SetSaveDateTime();
    /// "yyyy-MM-dd HH:mm:ss"; empty or `DateTime::Min()` if unknown.
    const std::string& LastSaveDateTime() const { return _dateAndTimeOfSave; }

private:
    std::string _dateAndTimeOfSave;
};

}
