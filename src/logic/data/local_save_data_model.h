#pragma once
#include "engine/core/device.h"
#include "logic/data/model.h"

namespace Logic {

/// The last record of every save file: the id of the device that wrote the file. This id is ignored when the file is loaded.
class LocalSaveDataModel : public IDataModel {
public:
    std::string deviceID = Engine::Device().Id;

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "LocalSaveDataModel"; }
    void Serialise(ISerialiser& serialiser) override { serialiser.WriteString(deviceID, "deviceID"); }
    void Deserialise(IDeserialiser& deserialiser) override { deviceID = ReadText(deserialiser, "deviceID"); }
};

}
