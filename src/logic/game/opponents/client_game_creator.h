#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include <deque>

namespace Logic {

/// Requests a match from a dedicated server. Only used if a developer sets the default mode to HeadToHead. The request then ends with a timeout,
/// because no such server exists.
class ClientGameCreator final : public BaseClientGameCreator {
public:
    static constexpr float LongestWaitInSeconds = 17;

    ClientGameCreator(Engine::Ref<IServer> server, Engine::Ref<Logic::PlayerData> playerData, Engine::Ref<Logic::GameSettings> gameSettings,
                      Engine::Ref<IPlayerViewFactory> playerViewFactory, std::int32_t lastSeenBotID, DeviceCapabilityLevel deviceCapabilityLevel,
                      std::int32_t playerTrophyCount);

private:
    Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) override;
    void onConnectionResult(bool isConnected) override;
    Tech::Routine waitForGameData();
    /// Handles a packet. Returns true if it contains the data of the match.
    bool read(const Packet& packet);

    const std::int32_t _lastSeenBotID;
    const DeviceCapabilityLevel _deviceCapabilityLevel;
    std::deque<Engine::Ref<Packet>> _messageQueue;
};

}
