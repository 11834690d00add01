#pragma once
#include "framework/data/serialiser.h"

namespace OrvaneFramework {

/// A part of the saved data, which reads and writes itself.
class IDataModel {
public:
    virtual ~IDataModel() = default;
    /// The version of the format that this code writes.
    virtual int Version() const = 0;
    /// The name of the model in a store.
    virtual std::string DataModelName() const = 0;
    virtual void Serialise(ISerialiser& serialiser) = 0;
    virtual void Deserialise(IDeserialiser& deserialiser) = 0;
};

/// Reads and writes the version first. Overrides call these functions, then read or write their own fields in a fixed order. They use
/// `DeserialisedVersion` to read older formats; writing always uses the current one.
class BaseDataModel : public IDataModel {
public:
    static constexpr const char* VersionKey = "DataVersion";

    std::string DataModelName() const override { return ""; }
    void Serialise(ISerialiser& serialiser) override { serialiser.WriteInt(Version(), VersionKey); }
    void Deserialise(IDeserialiser& deserialiser) override { DeserialisedVersion = deserialiser.ReadInt(VersionKey); }

    /// The version found by `Deserialise`; 0 before.
    int DeserialisedVersion = 0;
};

}
