#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/networking/room_server.h"

namespace Logic {

/// Creates an online match. Both devices join a room and exchange their players' data. Then each device creates the match by itself. The search has
/// no time limit: to cancel it, delete the creator and disconnect the `RoomServer`.
class RoomGameCreator final : public BaseClientGameCreator {
public:
    RoomGameCreator(const Engine::Ref<RoomServer>& server, Engine::Ref<Logic::PlayerData> playerData, Engine::Ref<Logic::GameSettings> gameSettings,
                    Engine::Ref<IPlayerViewFactory> playerViewFactory, std::int32_t playerTrophyCount);

private:
    Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) override;
    Tech::Routine CheckIfHasOpponentAndSendData();
    void onMessageReceived(const Packet& packet);
    void onClientDisconnected() override;

    const Engine::Ref<RoomConnectionManager> _rooms;
    bool _hasNewcomer = false; // true: an opponent has entered the room and hasn't been sent this player's data yet
};

}
