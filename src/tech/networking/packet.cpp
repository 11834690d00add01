/*
 * Converts packets and disconnection reasons to bytes and back, and makes texts of them for logs
 * and errors. A packet is a header of six bytes, the id and then the version, followed by the
 * payload up to the end, without a length. `GetBytes` and the constructor that reads bytes must
 * therefore keep the same layout.
 */
#include "tech/networking/packet.h"
#include "tech/general/log.h"

namespace Tech::Networking {

Packet::Packet(const Bytes& bytes) {
    // Must come before the header is copied, which would otherwise read past the end. Exactly six
    // bytes are valid and give an empty payload.
    if (bytes.size() < PacketIDSize + PacketVersionSize) throw std::out_of_range("Too short for a packet");
    PayloadReader reader(Bytes(bytes.begin(), bytes.begin() + PacketIDSize + PacketVersionSize));
    PacketID = reader.GetUInt();
    PacketVersion = reader.GetUShort();
    Payload.assign(bytes.begin() + PacketIDSize + PacketVersionSize, bytes.end());
}

Bytes Packet::GetBytes() const {
    PayloadWriter writer;
    writer.Put(PacketID);
    writer.Put(PacketVersion);
    Bytes bytes = writer.GetPayload();
    bytes.insert(bytes.end(), Payload.begin(), Payload.end());
    return bytes;
}

std::string Packet::ToString() const {
    return "[Packet: id = " + NameOfID(PacketID) + ", version: " + std::to_string(PacketVersion) +
           ", payload size = " + std::to_string(Payload.size()) + "]";
}

NetworkMessage::NetworkMessage(std::string sender, Engine::Ref<Networking::Packet> packet) : Sender(std::move(sender)), Packet(std::move(packet)) {
    // Reads the member, because the parameter has already been moved from. The packet must not be
    // null.
    Log::Warning("Received packet of type " + Networking::Packet::NameOfID(Packet->PacketID));
}

Bytes DisconnectionData::ToBytes() const {
    PayloadWriter writer;
    writer.Put(static_cast<std::uint16_t>(Reason));
    return writer.GetPayload();
}

DisconnectionData DisconnectionData::FromBytes(const Bytes& bytes) {
    // Throws if there are fewer than two bytes.
    const auto reason = static_cast<DisconnectionReason>(PayloadReader(bytes).GetUShort());
    // A number without an enumerator, such as 9, becomes `Unknown`, so callers only get declared
    // reasons.
    return {Engine::IsKnown(reason) ? reason : DisconnectionReason::Unknown};
}

/// A hex dump with sixteen bytes per line.
static std::string readable(const Bytes& bytes) {
    static constexpr char hex[] = "0123456789ABCDEF";
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        if (i > 0 && i % 16 == 0) text += "\n";
        // An extra gap after eight bytes splits the line into halves.
        if (i % 16 == 8) text += " ";
        // The upper four bits come first: 47 becomes "2F ".
        text += {hex[bytes[i] >> 4], hex[bytes[i] & 15], ' '};
    }
    return text;
}

// The base class is initialised first, so the message is built before the bytes and the sender are
// moved into the members.
PacketException::PacketException(Bytes rawPacketBytes, std::string sender, const std::string& message)
    : std::runtime_error(message + "\nRawBytes:\n" + readable(rawPacketBytes) + "\nSender:\n" + sender), RawPacketBytes(std::move(rawPacketBytes)),
      Sender(std::move(sender)) {}

}
