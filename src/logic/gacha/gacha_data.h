#pragma once
#include "logic/data/model.h"

namespace Logic {

struct Box;

/// One loot box (kit bag) of the player: only which row of the table it is.
struct GachaData {
    std::uint32_t BoxID = 0;

    /// An unknown id is an error.
    const Logic::Box& Box() const;
    bool IsEmptyGachaData() const { return BoxID == 0; }
    static GachaData CreateEmptyData() { return {}; }

    void Serialise(ISerialiser& serialiser) const { serialiser.WriteUInt(BoxID, "BoxID"); }
    void Deserialise(IDeserialiser& deserialiser) { BoxID = deserialiser.ReadUInt("BoxID"); }
};

}
