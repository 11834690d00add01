/*
 * Requests a match by packet and builds it from the data that the server sends back. Messages are
 * queued from construction on and read only after the server has acknowledged the request. A
 * second coroutine then empties the queue once per frame, until the match data arrives or the time
 * runs out.
 */
#include "logic/game/opponents/client_game_creator.h"

namespace Logic {

ClientGameCreator::ClientGameCreator(Engine::Ref<IServer> server, Engine::Ref<Logic::PlayerData> playerData,
                                     Engine::Ref<Logic::GameSettings> gameSettings, Engine::Ref<IPlayerViewFactory> playerViewFactory,
                                     std::int32_t lastSeenBotID, DeviceCapabilityLevel deviceCapabilityLevel, std::int32_t playerTrophyCount)
    : BaseClientGameCreator(std::move(server), std::move(playerData), std::move(gameSettings), std::move(playerViewFactory), playerTrophyCount),
      _lastSeenBotID(lastSeenBotID), _deviceCapabilityLevel(deviceCapabilityLevel) {
    // Packets that arrive while the request is still waiting for its reply are kept this way, in
    // their order of arrival.
    On(Server->PacketManager().MessageReceived, [this](const Tech::Networking::NetworkMessage& message) { _messageQueue.push_back(message.Packet); });
}

Tech::Routine ClientGameCreator::createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) {
    const auto request = ToPacket(
        ConnectToGameForMatchMaking{matchmakingData(), PlayerData, GameSettings, Server->GameServerID(), _lastSeenBotID, _deviceCapabilityLevel});
    Tech::Log::Info("Send Connect To Game Request: " + request->ToString());
    const auto reply = Server->SendPacketAndWaitForResponse(request, PacketType::ConnectToGameAck, LongestWaitInSeconds);
    co_await EndOf(reply);
    if (reply->Value)
        for (const auto& player : Read<ConnectToGameAck>(*reply->Value).PlayersInLobby) AddPlayer(player);
    // The lobby's players must be added first. This result starts the reading of the queue, where
    // `RemovePlayer` throws if a leaving player isn't in the list.
    isConnected->SetValue(reply->Value != nullptr);
}

void ClientGameCreator::onConnectionResult(bool isConnected) {
    if (!isConnected) return BaseClientGameCreator::onConnectionResult(isConnected);
    NewCoroutine(waitForGameData());
}

Tech::Routine ClientGameCreator::waitForGameData() {
    Tech::Log::Info("ClientGameCreator.waitForGameData...");
    // This limit is separate from the one for the acknowledgement, so both phases together can
    // take about 34 seconds.
    const auto longest = NewTimerInSeconds(LongestWaitInSeconds);
    while (!longest->IsDeleted()) {
        while (!_messageQueue.empty()) {
            // Copies the reference, because `pop_front` destroys the queue's own.
            const auto packet = _messageQueue.front();
            _messageQueue.pop_front();
            if (read(*packet)) co_return;
        }
        co_await Tech::NextFrame();
    }
    setCreateGameFutureIfPossible({ServerError::TimedOut_DataMissing, nullptr});
}

bool ClientGameCreator::read(const Packet& packet) {
    switch (TypeOf(packet)) {
    case PacketType::PlayerJoinedLobby: AddPlayer(Read<Logic::PlayerJoinedLobby>(packet).Player); return false;
    case PacketType::PlayerLeftLobby: RemovePlayer(*Read<Logic::PlayerLeftLobby>(packet).Player); return false;
    // Returning true ends the wait, and packets still in the queue stay unread.
    case PacketType::GameData: setCreateGameFutureIfPossible({ServerError::None, CreateGameRunner(Read<GameData>(packet))}); return true;
    default: return false;
    }
}

}
