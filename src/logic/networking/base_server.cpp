/*
 * Implements the parts that all servers share: passing on a disconnection, and matching a sent
 * packet with its response. A request listens to `answers()`, sends its packet, and then ends with
 * the response or with null from a timer. `ServerFactory` chooses the concrete server for a match
 * type.
 */
#include "logic/networking/base_server.h"
#include "logic/networking/local_servers.h"
#include "logic/networking/room_server.h"

namespace Logic {

using Engine::Ref;
using Tech::Networking::NetworkMessage;

BaseServer::BaseServer(Ref<IPacketManager> packetManager, std::string name) : Service(std::move(name)), _packetManager(std::move(packetManager)) {
    On(_packetManager->ClientDisconnected, [this](const std::string&, DisconnectionReason reason) {
        Tech::Log::Breadcrumb("Client disconnected");
        Disconnect(reason);
    });
}

// The event comes last because a listener may delete this server; no member may be used after it.
void BaseServer::Disconnect(DisconnectionReason reason) {
    Tech::Log::Info("Disconnect server - " + Engine::NameOf(reason));
    _packetManager->Disconnect();
    Disconnected.Raise(reason);
}

PacketFuture BaseServer::SendPacketAndWaitForResponse(const Ref<Packet>& packet, PacketType responseType, float timeOutTimeInSeconds) {
    const std::string where = Engine::ShortClassName(typeid(*this)) + ".SendPacketAndWaitForResponse => ";
    Tech::Log::Info(where + Engine::NameOf(responseType));
    const auto future = NewFuture<Ref<Packet>>("Future: SendPacketAndWaitForResponse");
    // The listener is added before the packet is sent, otherwise a response delivered during the
    // call would be missed. Packets of other types are logged and ignored. Responses are matched
    // by type alone, so two simultaneous requests for the same type both take the first such
    // packet.
    const auto line = On(answers(), [=](const NetworkMessage& message) {
        Tech::Log::Info(where + "received message " + Engine::NameOf(TypeOf(*message.Packet)));
        Tech::Log::Info(where + "expected message " + Engine::NameOf(responseType));
        if (TypeOf(*message.Packet) == responseType && !future->IsDeleted()) future->SetValue(message.Packet);
    });
    // A local server can deliver the response during this call.
    SendPacket(packet);
    // The response has already arrived and completed the future, so no timer is needed and only
    // the listener must be removed.
    if (future->IsDeleted()) {
        answers().Remove(line);
        return future;
    }
    const auto timer = NewTimerInSeconds(timeOutTimeInSeconds);
    // Runs however the future ends, by response, timeout or deletion, so neither the listener nor
    // the timer outlives the request.
    On(future->Deleted, [=, this] {
        answers().Remove(line);
        timer->Delete();
    });
    On(timer->Elapsed, [=] {
        if (future->IsDeleted()) return;
        Tech::Log::Warning("Failed to receive expected packet " + Engine::NameOf(responseType) + " from sent packet " +
                           Engine::NameOf(TypeOf(*packet)));
        future->SetValue(nullptr);
    });
    return future;
}

Ref<IServer> ServerFactory::Create(ServerType serverType, std::optional<Tech::Networking::PacketManagerDebugOptions>) {
    switch (serverType) {
    case ServerType::Local: return Tech::New<SimpleLocalServer>();
    case ServerType::RoomService:
        // `Rooms` must be set before an online match is created.
        if (!Rooms) throw std::logic_error("There is no room service");
        return Tech::New<RoomServer>(Rooms);
    case ServerType::LocalTutorial: return Tech::New<TutorialLocalServer>();
    case ServerType::SinglePlayer: return Tech::New<SinglePlayerServer>();
    default: throw std::logic_error("No server set up for: " + Engine::NameOf(serverType));
    }
}

}
