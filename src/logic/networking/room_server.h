#pragma once
#include "logic/networking/base_server.h"
#include "logic/networking/recover_from_unexpected_disconnect.h"
#include "logic/networking/room_connection_manager.h"

namespace Logic {

/// Online matches: packets go through a room to the other device. After a drop it comes back by itself; what was sent meanwhile waits.
/// A game creator finds the room once this is connected.
class RoomServer final : public BaseServer {
public:
    /// How long the service holds the connection while the app is in the background.
    static constexpr float TimeBeforeBackgroundDisconnect = 90;

    explicit RoomServer(Engine::Ref<RoomConnectionManager> rooms);

    const Engine::Ref<RoomConnectionManager> Rooms;

    Logic::ServerType ServerType() const override { return ServerType::RoomService; }
    bool IsConnected() const override { return Rooms->Client->IsConnected(); }
    Engine::Ref<Tech::Future<bool>> Connect() override;
    void Disconnect(DisconnectionReason reason) override;
    void SendPacket(const Engine::Ref<Packet>& packet) override;
    void Dispose() override { Delete(); }

protected:
    void Start() override;
    /// Our own packets don't come back: one is done when it has left this device.
    Engine::Event<const Tech::Networking::NetworkMessage&>& answers() const override { return packets().MessageSent; }

private:
    Tech::Networking::RoomPacketManager& packets() const { return static_cast<Tech::Networking::RoomPacketManager&>(PacketManager()); }
    Tech::Routine connect(Engine::Ref<Tech::Future<bool>> result);

    Engine::Ref<RecoverFromUnexpectedDisconnectSample> _recoverFromDisconnect;
};

}
