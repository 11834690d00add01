#pragma once
#include "engine/core/event.h"
#include "tech/networking/payload.h"

namespace Tech::Networking {

/// A message of a match: id, version of its format, and payload.
class Packet {
public:
    static constexpr std::size_t PacketIDSize = 4, PacketVersionSize = 2;

    Packet(std::uint32_t packetID, std::uint16_t packetVersion) : PacketID(packetID), PacketVersion(packetVersion) {}
    Packet(std::uint32_t packetID, Bytes payload) : PacketID(packetID), Payload(std::move(payload)) {}
    /// Reads a packet; throws if there are too few bytes.
    explicit Packet(const Bytes& bytes);
    virtual ~Packet() = default;

    Bytes GetBytes() const;
    std::string ToString() const;

    std::uint32_t PacketID;
    std::uint16_t PacketVersion = 0;
    Bytes Payload;

    /// Returns the name of a packet id, for logs. By default, returns the number.
    static inline std::string (*NameOfID)(std::uint32_t id) = [](std::uint32_t id) { return std::to_string(id); };
    /// Validates a received packet. Returns the error, or an empty text if the packet is valid. By default, all packets are valid.
    static inline std::string (*FindFault)(const Packet& packet) = [](const Packet&) { return std::string(); };
};

/// A packet that was received or sent. `Sender` is always empty, because a match has only one other player. The constructor always logs "Received
/// packet", even for a sent packet.
struct NetworkMessage {
    NetworkMessage(std::string sender, Engine::Ref<Networking::Packet> packet);
    std::string Sender;
    Engine::Ref<Networking::Packet> Packet;
};

enum class DisconnectionReason : std::uint16_t { Unknown = 0, ServerForced = 1, ClientForced = 2, ClientForcedTimeout = 3 };

struct DisconnectionData {
    DisconnectionReason Reason = DisconnectionReason::Unknown;
    Bytes ToBytes() const;
    static DisconnectionData FromBytes(const Bytes& bytes);
};

/// Not used yet. Meant for packets that can't be processed. The message contains the packet's bytes.
class PacketException : public std::runtime_error {
public:
    PacketException(Bytes rawPacketBytes, std::string sender, const std::string& message);
    const Bytes RawPacketBytes;
    const std::string Sender;
};

}

NAMES_OF(Tech::Networking::DisconnectionReason, Unknown, ServerForced, ClientForced, ClientForcedTimeout);
