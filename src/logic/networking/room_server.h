#pragma once
#include "logic/networking/base_server.h"
#include "logic/networking/room_connection_manager.h"

namespace Logic {

/// Server for online matches. Sends packets to the opponent's device through a room. If the connection is lost, reconnects automatically, and queues
/// packets until then. `Connect` doesn't join a room; a game creator does that afterwards.
class RoomServer final : public BaseServer {
public:
    /// Seconds in the background after which `RoomHub` closes the connection. A remote room service ignores this value.
    static constexpr float TimeBeforeBackgroundDisconnect = 90;

    /// Raised by `Connect`, with the session id of the local player.
    Engine::Event<const std::string&> PlayerSessionIDChanged;
    /// Raised if the player can't return to the room after a lost connection. The value is the number of seconds since the loss.
    Engine::Event<double> RoomIsGone;

    explicit RoomServer(Engine::Ref<RoomConnectionManager> rooms);

    const Engine::Ref<RoomConnectionManager> Rooms;

    Logic::ServerType ServerType() const override { return ServerType::RoomService; }
    bool IsConnected() const override { return Rooms->Client->IsConnected(); }
    /// True if the room service has received all sent packets. The opponent then gets them even if this device disconnects.
    bool IsAllConfirmed() const {
        const bool isRoomGone = Rooms->Client->IsReady() && !Rooms->Client->InRoom();
        return !isRoomGone && _packets->QueuedMessages().empty() && Rooms->Client->IsAllConfirmed();
    }
    bool HasBeenAway() const override { return _recoverFromDisconnect->HasBeenAway(); }
    Engine::Ref<Tech::Future<bool>> Connect() override;
    void Disconnect(DisconnectionReason reason) override;
    void Finish() override;
    void SendPacket(const Engine::Ref<Packet>& packet) override;
    void Dispose() override { Delete(); }

protected:
    void Start() override;
    /// Returns the event for sent packets. `SendPacketAndWaitForResponse` needs it, because the room doesn't return packets to their sender.
    Engine::Event<const Tech::Networking::NetworkMessage&>& answers() const override { return _packets->MessageSent; }

private:
    using Packets = Engine::Ref<Tech::Networking::RoomPacketManager>;
    RoomServer(Engine::Ref<RoomConnectionManager> rooms, Packets packets);
    Tech::Routine connect(Engine::Ref<Tech::Future<bool>> result);
    void part(DisconnectionReason reason);

    const Packets _packets;
    Engine::Ref<RecoverFromUnexpectedDisconnectSample> _recoverFromDisconnect;
};

}
