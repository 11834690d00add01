#pragma once
#include "logic/data/model.h"

namespace Logic {

/// When the player's data was last saved (UTC). Goes to the web service only beside other changes.
class MetaDataModel : public BaseDataModel {
public:
    static constexpr const char* ModelName = "meta";
    static constexpr const char* LastSaveDateTimeKey = "LastSaveDateTime";

    explicit MetaDataModel(std::optional<DateTime> saveDateTime = {});
    int Version() const override { return 1; }
    std::string DataModelName() const override { return ModelName; }
    void Serialise(ISerialiser& serialiser) override;
    /// The web service's copy gives no time.
    void Deserialise(IDeserialiser& deserialiser) override;

    void SetSaveDateTime();
    /// "yyyy-MM-dd HH:mm:ss"; empty while none is known.
    const std::string& LastSaveDateTime() const { return _dateAndTimeOfSave; }

private:
    std::string _dateAndTimeOfSave;
};

}
