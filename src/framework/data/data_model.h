#pragma once
#include "framework/data/serialiser.h"

namespace OrvaneFramework {

/// A piece of saved data that knows its own layout.
class IDataModel {
public:
    virtual ~IDataModel() = default;
    /// The layout that this code writes.
    virtual int Version() const = 0;
    /// Under which a store files the model.
    virtual std::string DataModelName() const = 0;
    virtual void Serialise(ISerialiser& serialiser) = 0;
    virtual void Deserialise(IDeserialiser& deserialiser) = 0;
};

/// Stores its version before everything else. A model calls these first, then its own fields in a fixed order, and reads older layouts by
/// `DeserialisedVersion`; writing always uses the current one.
class BaseDataModel : public IDataModel {
public:
    static constexpr const char* VersionKey = "DataVersion";

    std::string DataModelName() const override { return ""; }
    void Serialise(ISerialiser& serialiser) override { serialiser.WriteInt(Version(), VersionKey); }
    void Deserialise(IDeserialiser& deserialiser) override { DeserialisedVersion = deserialiser.ReadInt(VersionKey); }

    /// Found by the last reading; 0 before any.
    int DeserialisedVersion = 0;
};

}
