#pragma once
#include "logic/data/model.h"

namespace Logic {

struct Box;

/// One loot box (kit bag) of the player, stored as the id of its table row.
struct GachaData {
    std::uint32_t BoxID = 0;

    /// Throws if the id is unknown.
    const Logic::Box& Box() const;
    bool IsEmptyGachaData() const { return BoxID == 0; }
    static GachaData CreateEmptyData() { return {}; }

    void Serialise(ISerialiser& serialiser) const { serialiser.WriteUInt(BoxID, "BoxID"); }
    void Deserialise(IDeserialiser& deserialiser) { BoxID = deserialiser.ReadUInt("BoxID"); }
};

}
