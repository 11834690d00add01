/*
 * Exchanges packets through the events of a room and writes statistics at intervals. `SendPacket`
 * sends at once or fills `_queue`, which `RejoinRoom` empties from the front. Incoming events go
 * from `OnEvent` to `deliver`, which validates the packet and raises `MessageReceived`; then a
 * confirmation clears the event from the room's cache.
 */
#include "tech/networking/packet_manager.h"
#include "engine/core/console.h"
#include "engine/core/files.h"

namespace Tech::Networking {

using Engine::RoomEvent;

Ref<Future<bool>> RoomPacketManager::Connect(int) {
    Log::Warning("Connect");
    // From here on the room can call `OnEvent` and `OnJoined`.
    _room->Listen(*this);
    return New<Future<bool>>();
}

// Also called by the destructor, so `Forget` can run twice for one `Listen`.
void RoomPacketManager::Disconnect() { _room->Forget(*this); }

void RoomPacketManager::queue(const Ref<Packet>& packet, const std::string& why) {
    // Compares pointers, not contents: the same object waits only once, but two equal packets both
    // wait.
    if (std::find(_queue.begin(), _queue.end(), packet) != _queue.end()) return;
    Log::Warning(why);
    _queue.push_back(packet);
}

bool RoomPacketManager::send(const Ref<Packet>& packet) {
    // A result of false means that the packet wasn't sent and the caller must keep it.
    if (!_room->IsConnected() || !_room->IsReady()) return false;
    if (!_room->Raise({PacketCode, {packet->GetBytes()}, RoomEvent::Caching::Add, RoomEvent::Receivers::Others})) return false;
    // Without listeners no `NetworkMessage` is made, whose constructor would write a log line.
    if (MessageSent.HasListeners()) MessageSent.Raise(NetworkMessage("", packet));
    return true;
}

void RoomPacketManager::SendPacket(const Ref<Packet>& packet, const std::string&) {
    Engine::Console::Write(Engine::LogKind::Info, "Send " + packet->ToString());
    if (!_room->IsConnected() || !_room->IsReady()) return queue(packet, "Add packet");
    if (!_queue.empty()) return queue(packet, "Add packet because queue is " + std::to_string(_queue.size())); // so that packets are sent in order
    Log::Warning("Send normally");
    // Once a packet waits, later ones are queued behind it until `RejoinRoom` has emptied the
    // queue.
    if (!send(packet)) queue(packet, "Add packet");
}

void RoomPacketManager::RejoinRoom() {
    Log::Warning("Rejoin room - send queue");
    // Loops over a copy, because sent packets are erased from `_queue` meanwhile and a listener of
    // `MessageSent` may add new ones.
    const auto waiting = _queue;
    for (std::size_t i = 0; i < waiting.size(); ++i) {
        Log::Warning("Rejoin room - queue " + std::to_string(i));
        Log::Warning("Send from queue");
        if (!send(waiting[i])) break; // this packet and all later ones stay in the queue
        // Erased only after sending succeeded, so a failure loses nothing.
        std::erase(_queue, waiting[i]);
    }
    Log::Warning("Rejoin room - queue is now at  " + std::to_string(_queue.size()));
}

void RoomPacketManager::DisconnectClient() {
    Log::Warning("RoomPacketManager.DisconnectClient");
    // Only informs the listeners. This object keeps listening to the room until `Disconnect`.
    ClientDisconnected.Raise("", DisconnectionReason::ServerForced);
}

void IPacketManager::deliver(const std::string& sender, const Bytes& bytes) {
    Ref<Packet> packet;
    std::string fault;
    try {
        packet = std::make_shared<Packet>(bytes);
        // Inside the try block, so an exception of the validation also counts as a fault, like too
        // few bytes.
        fault = Packet::FindFault(*packet);
    } catch (const std::exception& error) {
        fault = error.what();
    }
    if (!fault.empty()) return Log::Warning("Dropped a damaged packet: " + fault);
    // `typeid(*this)` gives the derived class, so the log shows which manager received the packet.
    const auto text = Engine::ShortClassName(typeid(*this)) + ".ReceivePacket => " + packet->ToString();
    Engine::Console::Write(Engine::LogKind::Info, text);
    Log::Breadcrumb(text);
    if (!MessageReceived.HasListeners()) return;
    try {
        MessageReceived.Raise(NetworkMessage(sender, packet));
    } catch (const std::exception& error) { // An exception of a listener must not reach the sender, which may be on this device.
        Log::Report(error);
    }
}

void RoomPacketManager::OnEvent(const RoomEvent& event) {
    Engine::Console::Write(Engine::LogKind::Info, "Room event " + std::to_string(event.Code));
    // Also skips the confirmations, which go to all receivers, including the one that sent them.
    if (event.Code != PacketCode) return;
    if (event.Content.empty()) return Log::Warning("RoomPacketManager.OnEvent => dropped an event without a packet");
    // `send` puts the whole packet into the first element.
    const auto& bytes = event.Content.front();
    const auto room = _room; // a listener may delete this object
    // No member may be used after this call. `bytes` belongs to the event, `room` is a local copy,
    // and `ReceivedCode` is a constant.
    deliver("", bytes);
    // Removes the packet from the room's cache, even if the packet is invalid. Otherwise it would arrive again after each reconnect.
    room->Raise({ReceivedCode, {bytes}, RoomEvent::Caching::Remove, RoomEvent::Receivers::All});
}

void StatsLogger::Start() {
    Transient::Start();
    // The loop calls the pure virtual `WriteStats`, so it must not be started in the constructor,
    // before the derived object exists.
    NewCoroutine(writeAgainAndAgain());
}

Routine StatsLogger::writeAgainAndAgain() {
    while (true) {
        try {
            // Exceptions of `WriteStats` are caught here too, so a failed round doesn't end the
            // loop.
            Engine::Files::Write(StatsLogFilePath, Engine::ToBytes(WriteStats()));
        } catch (const std::exception&) { // the error is ignored, because the file contains only statistics for developers
        }
        // Outside the try block, so there is a pause after a failed round as well.
        co_await Milliseconds(IntervalForStatsLogInMilliSeconds);
    }
}

}
