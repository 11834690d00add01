#pragma once
#include "logic/networking/base_server.h"
#include "logic/networking/room_connection_manager.h"

namespace Logic {

/// Online matches: packets go through a room to the other device. After a drop it comes back by itself; what was sent meanwhile waits.
/// A game creator finds the room once this is connected.
class RoomServer final : public BaseServer {
public:
    /// How long the service holds the connection while the app is in the background.
    static constexpr float TimeBeforeBackgroundDisconnect = 90;

    /// The one with which the player connects.
    Engine::Event<const std::string&> PlayerSessionIDChanged;
    /// After a drop so many seconds ago there is no way back into it.
    Engine::Event<double> RoomIsGone;

    explicit RoomServer(Engine::Ref<RoomConnectionManager> rooms);

    const Engine::Ref<RoomConnectionManager> Rooms;

    Logic::ServerType ServerType() const override { return ServerType::RoomService; }
    bool IsConnected() const override { return Rooms->Client->IsConnected(); }
    /// The room has all that was sent, and the other side gets it, whatever becomes of this device.
    bool IsAllHeard() const {
        const bool isRoomGone = Rooms->Client->IsReady() && !Rooms->Client->InRoom();
        return !isRoomGone && _packets->QueuedMessages().empty() && Rooms->Client->IsAllHeard();
    }
    bool HasBeenAway() const override { return _recoverFromDisconnect->HasBeenAway(); }
    Engine::Ref<Tech::Future<bool>> Connect() override;
    void Disconnect(DisconnectionReason reason) override;
    void Finish() override;
    void SendPacket(const Engine::Ref<Packet>& packet) override;
    void Dispose() override { Delete(); }

protected:
    void Start() override;
    /// Our own packets don't come back: one is done when it has left this device.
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
