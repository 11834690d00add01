#include "logic/game/opponents/room_game_creator.h"
#include "logic/networking/match_packets.h"

namespace Logic {

RoomGameCreator::RoomGameCreator(const Engine::Ref<RoomServer>& server, Engine::Ref<Logic::PlayerData> playerData,
                                 Engine::Ref<Logic::GameSettings> gameSettings, Engine::Ref<IPlayerViewFactory> playerViewFactory,
                                 std::int32_t playerTrophyCount)
    : BaseClientGameCreator(server, std::move(playerData), std::move(gameSettings), std::move(playerViewFactory), playerTrophyCount),
      _rooms(server->Rooms) {
    On(Server->PacketManager().MessageReceived, [this](const Tech::Networking::NetworkMessage& message) { onMessageReceived(*message.Packet); });
    On(_rooms->PlayerEntered, [this] { _hasNewcomer |= isCreating(); });
}

Tech::Routine RoomGameCreator::createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) {
    addLocalPlayer();
    const auto joined = AddDependant(_rooms->JoinRoom(matchmakingData()));
    co_await EndOf(joined);
    co_await CheckIfHasOpponentAndSendData();
    if (!isConnected->IsDeleted()) isConnected->SetValue(true);
}

/// Sends this player's data once to each opponent who enters the room. If an opponent leaves and another one enters in the same frame, the number of
/// players stays 2, and only `_hasNewcomer` shows the change. An opponent needs this player's data even if his own data has already ended the search.
Tech::Routine RoomGameCreator::CheckIfHasOpponentAndSendData() {
    do {
        while (_rooms->PlayersInRoomCount() < 2) co_await Tech::NextFrame();
        _hasNewcomer = false;
        // Sends the player's data from the start of the search, because the session id in newly loaded data could differ from the id in his other
        // packets.
        Server->SendPacket(OpponentDataPacket(*Players().front()));
        while (isCreating() && !_hasNewcomer && _rooms->PlayersInRoomCount() >= 2) co_await Tech::NextFrame();
    } while (isCreating() || _hasNewcomer);
}

/// The packet needs no further checks, because invalid packets are dropped when they arrive.
void RoomGameCreator::onMessageReceived(const Packet& packet) {
    if (TypeOf(packet) != PacketType::OpponentData) return;
    const auto opponent = PlayerData::FromBytes(packet.Payload);
    if (Players().size() > 1) return Tech::Log::Warning("RoomGameCreator => There is an opponent already: " + opponent->PlayerName);
    Tech::Log::Info("Received player data " + opponent->PlayerName);
    AddPlayer(opponent);
    _rooms->CloseRoom();
    OnAllPlayersDataReceived();
}

void RoomGameCreator::onClientDisconnected() {
    const bool wasCreating = isCreating();
    BaseClientGameCreator::onClientDisconnected();
    if (wasCreating) PlayerViewFactory->ClearData();
}

}
