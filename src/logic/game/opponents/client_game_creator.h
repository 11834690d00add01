#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include <deque>

namespace Logic {

/// A match that a dedicated server puts together. Only developers get here, with the default mode HeadToHead, and no server of ours answers.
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
    /// True once the whole match is there.
    bool read(const Packet& packet);

    const std::int32_t _lastSeenBotID;
    const DeviceCapabilityLevel _deviceCapabilityLevel;
    std::deque<Engine::Ref<Packet>> _messageQueue;
};

}
