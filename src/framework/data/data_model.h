#pragma once
#include "framework/data/serialiser.h"

namespace OrvaneFramework {

/// A part of the saved data. Each model reads and writes its own fields.
class IDataModel {
public:
    virtual ~IDataModel() = default;
    /// The version of the format that this code writes.
    virtual int Version() const = 0;
    /// The model's name in requests to the web service and in its replies. Files contain another name.
    virtual std::string DataModelName() const = 0;
    virtual void Serialise(ISerialiser& serialiser) = 0;
    virtual void Deserialise(IDeserialiser& deserialiser) = 0;
};

/// Reads and writes the version of the format. Overrides of `Serialise` and `Deserialise` call these base functions, mostly first, and write or read
/// their own fields in a fixed order. They can read older formats, depending on `DeserialisedVersion`, but always write the current one.
class BaseDataModel : public IDataModel {
public:
    static constexpr const char* VersionKey = "DataVersion";

    std::string DataModelName() const override { return ""; }
    void Serialise(ISerialiser& serialiser) override { serialiser.WriteInt(Version(), VersionKey); }
    void Deserialise(IDeserialiser& deserialiser) override { DeserialisedVersion = deserialiser.ReadInt(VersionKey); }

    /// The version that `Deserialise` has read; 0 before the first call.
    int DeserialisedVersion = 0;
};

}
