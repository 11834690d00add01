#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include <deque>

namespace Logic {

/// Gets a match from a dedicated server. Only used if developers set the default mode to HeadToHead. It then ends with a timeout, because there is no
/// such server.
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
    /// Returns true when the data of the match has arrived.
    bool read(const Packet& packet);

    const std::int32_t _lastSeenBotID;
    const DeviceCapabilityLevel _deviceCapabilityLevel;
    std::deque<Engine::Ref<Packet>> _messageQueue;
};

}
