#pragma once
#include "logic/networking/wendrock_packet.h"
#include "tech/networking/packet_manager.h"

namespace Logic {

class RoomConnectionManager;
using Tech::Networking::DisconnectionReason;
using Tech::Networking::IPacketManager;
using PacketFuture = Engine::Ref<Tech::Future<Engine::Ref<Packet>>>;

enum class ServerType : std::int32_t {
    Local = 1,         // matches against a bot
    RoomService = 2,   // online matches
    LocalTutorial = 3, // the tutorial and the first match
    SinglePlayer = 4,  // events with limited attempts
    MAX = 5,
};

/// Transports packets between the players of a match. Contains no rules of the game.
class BaseServer : public Tech::Service {
public:
    static constexpr float DefaultRequestTimeOutTimeInSeconds = 17;

    /// Raised by `Disconnect` and `Finish`. A listener may delete the server.
    Engine::Event<DisconnectionReason> Disconnected;

    explicit BaseServer(Engine::Ref<IPacketManager> packetManager, std::string name = "Service");

    virtual Logic::ServerType ServerType() const = 0;
    /// The packet manager raises `MessageReceived` for each valid packet that it receives.
    IPacketManager& PacketManager() const { return *_packetManager; }
    virtual std::string GameServerID() const { return ""; }
    virtual bool IsConnected() const = 0;
    /// True while the connection is lost, and for some seconds after a reconnect. The opponent may have waited in vain for packets during this time.
    virtual bool HasBeenAway() const { return false; }
    /// Call it only once. The future gets false if the connection failed.
    virtual Engine::Ref<Tech::Future<bool>> Connect() = 0;
    virtual void Disconnect(DisconnectionReason reason);
    /// Disconnects after a finished match. The opponent still receives the last packets.
    virtual void Finish() { Disconnect(DisconnectionReason::ClientForced); }
    virtual void SendPacket(const Engine::Ref<Packet>& packet) = 0;
    template <WendrockPacket T> void Send(const T& record) { SendPacket(ToPacket(record)); }
    /// Sends `packet`. The future gets the next packet of type `responseType` that `answers()` reports, or null after the timeout.
    PacketFuture SendPacketAndWaitForResponse(const Engine::Ref<Packet>& packet, PacketType responseType,
                                              float timeOutTimeInSeconds = DefaultRequestTimeOutTimeInSeconds);
    /// Called when the owner doesn't need the server any more.
    virtual void Dispose() {}

protected:
    /// Returns the event through which `SendPacketAndWaitForResponse` receives the response.
    virtual Engine::Event<const Tech::Networking::NetworkMessage&>& answers() const { return _packetManager->MessageReceived; }

private:
    const Engine::Ref<IPacketManager> _packetManager;
};
using IServer = BaseServer;

namespace ServerFactory {
/// The connection to the room service, for online matches. Null if there is no room service.
inline Engine::Ref<RoomConnectionManager> Rooms;
/// Set by the developer options. Not used by any server.
inline std::string CustomServerIPAddress = "localhost";
Engine::Ref<IServer> Create(ServerType serverType, std::optional<Tech::Networking::PacketManagerDebugOptions> debugOptions = {});
}

}

NAMES_OF(Logic::ServerType, Local, RoomService, LocalTutorial, SinglePlayer, MAX);
