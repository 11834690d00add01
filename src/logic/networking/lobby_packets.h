#pragma once
#include "logic/game/game_settings.h"
#include "logic/game/sides/player_data.h"
#include "logic/networking/matchmaking_data.h"
#include "logic/networking/wendrock_packet.h"

namespace Logic {

/// All data from which a match is created. For online matches, each device creates this data itself. Only a dedicated server would send it.
struct GameData {
    std::string GameID;
    std::vector<Engine::Ref<PlayerData>> Players;
    Engine::Ref<GameSettings> Settings;
    std::int32_t UpdatedBotID = -1;
    PACKET(GameData, GameID, Players, Settings, UpdatedBotID)
};

// Packets between a client and a dedicated server. The payload of `PlayerJoinedLobby` and `PlayerLeftLobby` consists only of the serialised
// `PlayerData`.
template <PacketType Type> struct PlayerPacket {
    static constexpr PacketType ID = Type;
    static constexpr std::uint16_t Version = 1;
    Engine::Ref<PlayerData> Player;
    void Write(PayloadWriter& to) const {
        for (const auto byte : Player->ToBytes()) to.Put(byte);
    }
    void ReadFrom(PayloadReader& from) {
        Engine::Bytes bytes(from.Left());
        for (auto& byte : bytes) byte = from.GetByte();
        Player = PlayerData::FromBytes(bytes);
    }
};
using PlayerJoinedLobby = PlayerPacket<PacketType::PlayerJoinedLobby>;
using PlayerLeftLobby = PlayerPacket<PacketType::PlayerLeftLobby>;

struct ConnectToGameForMatchMaking {
    MatchmakingData MatchMakingData;
    Engine::Ref<Logic::PlayerData> PlayerData;
    Engine::Ref<Logic::GameSettings> GameSettings;
    std::string GameServerID;
    std::int32_t LastSeenBotID = -1;
    Logic::DeviceCapabilityLevel DeviceCapabilityLevel = DeviceCapabilityLevel::Low;
    PACKET(ConnectToGameForMatchMaking, MatchMakingData, PlayerData, GameSettings, GameServerID, LastSeenBotID, DeviceCapabilityLevel)
};
struct ConnectToGameAck {
    std::vector<Engine::Ref<PlayerData>> PlayersInLobby;
    PACKET(ConnectToGameAck, PlayersInLobby)
};

}
