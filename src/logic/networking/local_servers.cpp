/*
 * Plays the part of a game server on this device. A packet given to a server goes to the packet
 * manager, whose listeners receive its bytes within the same call. LoopbackServer adds the
 * handshake reply and a queue, and its subclasses decide through IsConnected whether a packet is
 * delivered at once or waits. Waiting packets move only when sendStoredPackets is called, so a
 * subclass that can be offline has to call it once its state becomes true.
 */
#include "logic/networking/local_servers.h"
#include "engine/core/console.h"
#include "logic/networking/connectivity.h"
#include "logic/networking/match_packets.h"

namespace Logic {

using Engine::Ref;
using Tech::New;
using BoolFuture = Ref<Tech::Future<bool>>;

BoolFuture LocalPacketManager::Connect(int) { return New<Tech::Future<bool>>(); }

void LocalPacketManager::SendPacket(const Ref<Packet>& packet, const std::string&) {
    Engine::Console::Write(Engine::LogKind::Info, "LocalPacketManager.SendPacket => " + packet->ToString());
    ReceivePacket(packet->GetBytes());
}

LoopbackServer::LoopbackServer() : BaseServer(std::make_shared<LocalPacketManager>()) {
    // Replies to the handshake in place of a game server.
    On(PacketManager().MessageReceived, [this](const Tech::Networking::NetworkMessage& message) {
        // The reply below is delivered to this listener too. This test ends that nested call,
        // which would otherwise read the reply as a ConnectToServer.
        if (TypeOf(*message.Packet) != PacketType::ConnectToServer) return;
        // With a lowest version of 14, a client with 13 is refused and one with 14 is accepted.
        const bool isAccepted = Read<ConnectToServer>(*message.Packet).ClientVersion >= LowestClientVersion;
        // the error is always set; clients read it only after a refusal
        PacketManager().SendPacket(ToPacket(ConnectToServerResponse{isAccepted, "", ServerError::IncompatibleVersion}), message.Sender);
    });
}

// An empty queue is required as well as a connection, because a new packet would otherwise
// overtake the ones that still wait.
void LoopbackServer::SendPacket(const Ref<Packet>& packet) {
    Tech::Log::Warning("Send local packet " + Engine::NameOf(TypeOf(*packet)));
    if (IsConnected() && _storedPacketsList.empty())
        PacketManager().SendPacket(packet, "");
    else
        _storedPacketsList.push_back(packet);
}

void LoopbackServer::sendStoredPackets() {
    while (!_storedPacketsList.empty() && IsConnected()) {
        // The packet stays in the list until it is delivered, so that responses to it are queued behind the other packets.
        const auto packet = _storedPacketsList.front();
        // The destructor also runs if a listener throws, so a packet isn't delivered a second
        // time. Erasing the first element removes the right packet, because SendPacket adds new
        // ones only at the end.
        struct Sent {
            std::vector<Ref<Packet>>& List;
            ~Sent() { List.erase(List.begin()); }
        } sent{_storedPacketsList};
        PacketManager().SendPacket(packet, "");
    }
}

BoolFuture SimpleLocalServer::Connect() {
    _shouldStayConnected = true;
    const auto result = New<Tech::Future<bool>>();
    result->EndWith(*NewCoroutine(checkConnection(result)));
    return result;
}

void SimpleLocalServer::Disconnect(DisconnectionReason reason) {
    _shouldStayConnected = false;
    LoopbackServer::Disconnect(reason);
}

Tech::Routine SimpleLocalServer::checkConnection(BoolFuture result) {
    const auto status = InternetAvailabilityChecker::IsInternetConnectionAvailable();
    co_await status;
    // Any other status makes the result false and starts no watch, so queued packets stay in the
    // list.
    _isInternetConnected = status->Value == InternetConnectivityStatus::ConnectedToServer;
    result->SetValue(_isInternetConnected);
    if (_isInternetConnected) NewCoroutine(watchNetwork());
}

Tech::Routine SimpleLocalServer::watchNetwork() {
    // Disconnect ends this loop at its next test, up to one interval later.
    while (_shouldStayConnected) {
        _isInternetConnected = NetworkReachabilityChecker::CanReachNetwork();
        sendStoredPackets();
        co_await Tech::Milliseconds(TimeBetweenInternetCheckInMilliseconds);
    }
}

BoolFuture SinglePlayerServer::Connect() {
    const auto result = New<Tech::Future<bool>>();
    result->EndWith(*NewCoroutine(connect(result)));
    return result;
}

Tech::Routine SinglePlayerServer::connect(BoolFuture result) {
    InternetAvailabilityChecker::IsInternetConnectionAvailable(); // called only to activate the phone's network; the result isn't used
    co_await Tech::Milliseconds(100);
    _isInternetConnected = true;
    sendStoredPackets();
    result->SetValue(true);
}

BoolFuture TutorialLocalServer::Connect() {
    const auto result = New<Tech::Future<bool>>();
    const auto connecting = NewCoroutine([result]() -> Tech::Routine {
        co_await Tech::NextFrame();
        result->SetValue(true);
    });
    result->EndWith(*connecting);
    return result;
}

}
