#include "logic/networking/room_server.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"

namespace Logic {

using Engine::Ref;
using Tech::Networking::RoomPacketManager;

RoomServer::RoomServer(Ref<RoomConnectionManager> rooms) : RoomServer(rooms, std::make_shared<RoomPacketManager>(rooms->Client)) {}
RoomServer::RoomServer(Ref<RoomConnectionManager> rooms, Packets packets)
    : BaseServer(packets), Rooms(std::move(rooms)), _packets(std::move(packets)) {}

void RoomServer::Start() {
    BaseServer::Start();
    Rooms->Client->KeepAliveSeconds = TimeBeforeBackgroundDisconnect;
    _recoverFromDisconnect = AddDependant(Tech::New<RecoverFromUnexpectedDisconnectSample>(Rooms->Client));
    _recoverFromDisconnect->DoReconnect = false; // set to true when the player is connected
    On(_recoverFromDisconnect->OnRejoinedRoom, [this] { _packets->RejoinRoom(); });
    On(_recoverFromDisconnect->RoomIsGone, [this](double secondsCutOff) { RoomIsGone.Raise(secondsCutOff); });
}

Ref<Tech::Future<bool>> RoomServer::Connect() {
    Tech::Log::Info("Connect to the room service");
    const auto result = NewFuture<bool>("Future: Connect");
    result->EndWith(*NewCoroutine(connect(result)));
    AddDependant(PacketManager().Connect(0)); // doesn't wait for this future, because it never gets a value
    return result;
}

Tech::Routine RoomServer::connect(Ref<Tech::Future<bool>> result) {
    const auto player = Saved<PlayerDataModel>()->GetPlayerData();
    PlayerSessionIDChanged.Raise(player->PlayerSessionID);
    const auto connected = AddDependant(Rooms->Connect(player->PlayerID));
    // Reconnects only if this first connection has succeeded. Otherwise, a failed attempt could connect the device later, in the menu.
    On(connected->Arrived, [this](bool isConnected) { _recoverFromDisconnect->DoReconnect = isConnected; });
    co_await EndOf(connected);
    Tech::Log::Info(std::string("Connected to the room service: ") + (connected->Value ? "True" : "False"));
    result->SetValue(connected->Value);
}

void RoomServer::Disconnect(DisconnectionReason reason) {
    // With this reason, the last packet claims the win. If the packet got lost, both players would win, so `part` keeps the connection until the
    // service has received the packet, or until a timeout.
    if (reason == DisconnectionReason::ClientForcedTimeout) return part(reason);
    _recoverFromDisconnect->DoReconnect = reason == DisconnectionReason::ServerForced;
    Rooms->Disconnect();
    BaseServer::Disconnect(reason);
}

void RoomServer::Finish() { part(DisconnectionReason::ClientForced); }

void RoomServer::part(DisconnectionReason reason) {
    Rooms->Part(_packets, _recoverFromDisconnect);
    Disconnected.Raise(reason);
}

/// Doesn't send packets after the match has ended, because they would arrive in the room of the next match.
void RoomServer::SendPacket(const Ref<Packet>& packet) {
    if (IsDeleted()) return;
    if (!Rooms->Client->IsConnected() || !Rooms->Client->IsReady()) Tech::Log::Error("Attempting to Send Packet when no game session server exists.");
    PacketManager().SendPacket(packet, "");
}

}
