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
    SinglePlayer = 4,  // limited attempts
    MAX = 5,
};

/// What a match talks through. It decides nothing: it carries the packets that both sides exchange.
class BaseServer : public Tech::Service {
public:
    static constexpr float DefaultRequestTimeOutTimeInSeconds = 17;

    /// Whoever ended the connection. A handler may delete the server.
    Engine::Event<DisconnectionReason> Disconnected;

    explicit BaseServer(Engine::Ref<IPacketManager> packetManager, std::string name = "Service");

    virtual Logic::ServerType ServerType() const = 0;
    /// Received packets come through here, to all who listen.
    IPacketManager& PacketManager() const { return *_packetManager; }
    virtual std::string GameServerID() const { return ""; }
    virtual bool IsConnected() const = 0;
    /// It is not, or was not until a moment ago: the other side may have waited in vain.
    virtual bool HasBeenAway() const { return false; }
    /// Once; false when the connection failed.
    virtual Engine::Ref<Tech::Future<bool>> Connect() = 0;
    virtual void Disconnect(DisconnectionReason reason);
    /// After a match that was played to its end: what was sent last still arrives.
    virtual void Finish() { Disconnect(DisconnectionReason::ClientForced); }
    virtual void SendPacket(const Engine::Ref<Packet>& packet) = 0;
    template <WendrockPacket T> void Send(const T& record) { SendPacket(ToPacket(record)); }
    /// Arrives with the first packet of that type, whoever sent it, or with none after the time-out.
    PacketFuture SendPacketAndWaitForResponse(const Engine::Ref<Packet>& packet, PacketType responseType,
                                              float timeOutTimeInSeconds = DefaultRequestTimeOutTimeInSeconds);
    /// Who made the server lets go of it.
    virtual void Dispose() {}

protected:
    /// Among which a response is looked for.
    virtual Engine::Event<const Tech::Networking::NetworkMessage&>& answers() const { return _packetManager->MessageReceived; }

private:
    const Engine::Ref<IPacketManager> _packetManager;
};
using IServer = BaseServer;

namespace ServerFactory {
/// Of online matches; none where there is no room service.
inline Engine::Ref<RoomConnectionManager> Rooms;
/// The developer options choose it; no server reads it.
inline std::string CustomServerIPAddress = "localhost";
Engine::Ref<IServer> Create(ServerType serverType, std::optional<Tech::Networking::PacketManagerDebugOptions> debugOptions = {});
}

}

NAMES_OF(Logic::ServerType, Local, RoomService, LocalTutorial, SinglePlayer, MAX);
