#pragma once
// The game's packets. Most are plain structs that list their fields once, in the order in which they are sent:
//     struct ReadyToContinueGame {
//         std::string PlayerSessionID;
//         std::uint32_t OverNumber = 0;
//         PACKET(ReadyToContinueGame, PlayerSessionID, OverNumber)
//     };
// `ToPacket` converts the struct to a packet, `Read<ReadyToContinueGame>` converts it back.
#include "logic/networking/packet_type.h"
#include "tech/networking/packet.h"

namespace Logic {

using Tech::Networking::Packet;
using Tech::Networking::PayloadReader;
using Tech::Networking::PayloadWriter;

namespace Wire {

template <class T> struct IsList : std::false_type {};
template <class T> struct IsList<std::vector<T>> : std::true_type {};

/// Writes a list as its count and its elements, and a nested record as its length and its bytes.
template <class T> void Put(PayloadWriter& to, const T& value) {
    if constexpr (std::is_enum_v<T>)
        to.Put(static_cast<std::underlying_type_t<T>>(value));
    else if constexpr (IsList<T>::value) {
        to.Put(static_cast<std::int32_t>(value.size()));
        for (const auto& element : value) Put(to, element);
    } else if constexpr (requires { value.ToBytes(); })
        to.PutArray(value.ToBytes());
    else if constexpr (requires { value->ToBytes(); })
        to.PutArray(value->ToBytes());
    else
        to.Put(value);
}

inline void Get(PayloadReader& from, bool& value) { value = from.GetBool(); }
inline void Get(PayloadReader& from, std::int32_t& value) { value = from.GetInt(); }
inline void Get(PayloadReader& from, std::uint32_t& value) { value = from.GetUInt(); }
inline void Get(PayloadReader& from, std::uint16_t& value) { value = from.GetUShort(); }
inline void Get(PayloadReader& from, float& value) { value = from.GetFloat(); }
inline void Get(PayloadReader& from, std::string& value) { value = from.GetString(); }
template <class T>
    requires std::is_enum_v<T>
void Get(PayloadReader& from, T& value) {
    std::make_unsigned_t<std::underlying_type_t<T>> number{};
    Get(from, number);
    value = static_cast<T>(number);
}
template <class T>
    requires requires { T::FromBytes({}); }
void Get(PayloadReader& from, T& value) {
    value = T::FromBytes(from.GetByteArray());
}
template <class T>
    requires requires { T::FromBytes({}); }
void Get(PayloadReader& from, Engine::Ref<T>& value) {
    value = T::FromBytes(from.GetByteArray());
}
template <class T> void Get(PayloadReader& from, std::vector<T>& value) {
    const auto count = from.GetInt();
    // An element has at least four bytes, so a higher count is invalid.
    if (count > 0 && static_cast<std::size_t>(count) > from.Left() / sizeof(std::int32_t)) throw std::out_of_range("List too long for packet");
    value.clear();
    for (std::int32_t i = 0; i < count; ++i) Get(from, value.emplace_back());
}

}

#define PACKET_TYPE(TYPE)                                         \
    static constexpr Logic::PacketType ID = Logic::PacketType::TYPE; \
    static constexpr std::uint16_t Version = 1;
#define PACKET(TYPE, ...)                                                                                         \
    PACKET_TYPE(TYPE)                                                                                             \
    void Write([[maybe_unused]] Logic::PayloadWriter& to) const {                                                 \
        std::apply([&](const auto&... field) { (Logic::Wire::Put(to, field), ...); }, std::tie(__VA_ARGS__));     \
    }                                                                                                             \
    void ReadFrom([[maybe_unused]] Logic::PayloadReader& from) {                                                  \
        std::apply([&](auto&... field) { (Logic::Wire::Get(from, field), ...); }, std::tie(__VA_ARGS__));         \
    }

template <class T> concept WendrockPacket = requires(T record, PayloadWriter& to, PayloadReader& from) {
    { T::ID } -> std::convertible_to<PacketType>;
    record.Write(to);
    record.ReadFrom(from);
};

template <WendrockPacket T> Engine::Ref<Packet> ToPacket(const T& record) {
    PayloadWriter writer;
    record.Write(writer);
    auto packet = std::make_shared<Packet>(static_cast<std::uint32_t>(T::ID), T::Version);
    packet->Payload = writer.GetPayload();
    return packet;
}

/// Throws if the payload is invalid. Packets of a newer version may have additional fields at the end.
template <WendrockPacket T> T Read(const Packet& packet) {
    PayloadReader reader(packet.Payload);
    T record;
    record.ReadFrom(reader);
    if (reader.Left() > 0 && packet.PacketVersion <= T::Version) throw std::out_of_range("The packet has more data than its fields");
    return record;
}

inline PacketType TypeOf(const Packet& packet) { return static_cast<PacketType>(packet.PacketID); }

}
