// Fuzzes packets from another device. A packet that `Packet::FindFault` accepts must be readable for all its listeners.
#include "logic/meta/meta_data.h"
#include "logic/networking/match_packets.h"

using namespace Logic;

// Builds a packet from arbitrary bytes and, if FindFault reports nothing, reads it as its type
// requires: players and scores are turned into text, and selected card IDs are looked up in the
// tables. An exception that escapes from here ends the fuzzer run as a crash.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // A static local is initialised once, so the first input loads the tables and later inputs
    // reuse them.
    static const bool hasTables = [] {
        MetaData::Initialise(false);
        MetaData::Instance->LoadConstants();
        MetaData::Instance->LoadData();
        return true;
    }();
    if (!hasTables || size < Packet::PacketIDSize + Packet::PacketVersionSize) return 0;
    const Packet packet(Engine::Bytes(data, data + size));
    if (!Packet::FindFault(packet).empty()) return 0;
    switch (TypeOf(packet)) {
    case PacketType::OpponentData: PlayerData::FromBytes(packet.Payload)->ToString(); break;
    case PacketType::BowlerSelection: MetaData::Instance->CardCharacterData.At(Read<BowlerSelectionData>(packet).SelectedBowlerID); break;
    case PacketType::BatSelection: MetaData::Instance->CardCharacterData.At(Read<BatSelectionData>(packet).SelectedBatID); break;
    case PacketType::EndOfPlayerOVer: Read<EndOfPlayerOver>(packet).ToString(); break;
    case PacketType::PlayerRoundScore: Read<PlayerRoundScore>(packet).ToString(); break;
    default: break;
    }
    return 0;
}
