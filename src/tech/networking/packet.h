#pragma once
#include "engine/core/event.h"
#include "tech/networking/payload.h"

namespace Tech::Networking {

/// One message of a match: what it is, the version of its layout, and its payload up to the end.
class Packet {
public:
    static constexpr std::size_t PacketIDSize = 4, PacketVersionSize = 2;

    Packet(std::uint32_t packetID, std::uint16_t packetVersion) : PacketID(packetID), PacketVersion(packetVersion) {}
    Packet(std::uint32_t packetID, Bytes payload) : PacketID(packetID), Payload(std::move(payload)) {}
    /// From the bytes of a message; too short a one throws.
    explicit Packet(const Bytes& bytes);
    virtual ~Packet() = default;

    Bytes GetBytes() const;
    std::string ToString() const;

    std::uint32_t PacketID;
    std::uint16_t PacketVersion = 0;
    Bytes Payload;

    /// The name of an id in texts; the game's packet types fill it in.
    static inline std::string (*NameOfID)(std::uint32_t id) = [](std::uint32_t id) { return std::to_string(id); };
    /// What is wrong with a received packet, or nothing; the game's packet types fill it in.
    static inline std::string (*FindFault)(const Packet& packet) = [](const Packet&) { return std::string(); };
};

/// A packet and where it came from: no sender for what arrives through the room service. The log calls each one
/// received, also those that are being sent.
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

/// A packet that can't be handled, with its bytes to look at.
class PacketException : public std::runtime_error {
public:
    PacketException(Bytes rawPacketBytes, std::string sender, const std::string& message);
    const Bytes RawPacketBytes;
    const std::string Sender;
};

}

NAMES_OF(Tech::Networking::DisconnectionReason, Unknown, ServerForced, ClientForced, ClientForcedTimeout);
