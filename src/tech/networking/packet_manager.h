#pragma once
#include "engine/core/room_client.h"
#include "tech/flow/flow.h"
#include "tech/networking/packet.h"

namespace Tech::Networking {

/// Sends and receives the packets of a match.
class IPacketManager {
public:
    virtual ~IPacketManager() = default;
    Engine::Event<const NetworkMessage&> MessageReceived;
    Engine::Event<const std::string&, DisconnectionReason> ClientDisconnected;
    Engine::Event<const std::string&, int> ClientLatencyUpdate;

    virtual Ref<Future<bool>> Connect(int portNumber) = 0;
    virtual void Disconnect() = 0;
    virtual void Update() = 0;
    virtual void SendPacket(const Ref<Packet>& packet, const std::string& endPoint) = 0;

protected:
    /// Passes a received packet to the listeners. Drops invalid packets with a warning, so listeners needn't check them.
    void deliver(const std::string& sender, const Bytes& bytes);
};

/// Developer options to simulate a bad connection. `ServerFactory::Create` gets them, but doesn't use them yet.
struct PacketManagerDebugOptions {
    bool SimulatePacketLoss = false;
    int SimulationPacketLossChanceInPercent = 0;
    bool SimulateLatency = false;
    int MinSimulatedLatencyInMilliSeconds = 0, MaxSimulatedLatencyInMilliSeconds = 0;
};

/// Sends each packet as a room event. The room caches the event until the other player has received it, so a player who reconnects misses no packets.
/// While there is no connection to the room, packets are queued.
class RoomPacketManager final : public IPacketManager, private Engine::RoomListener {
public:
    /// Codes of the room events: `PacketCode` for a packet, `ReceivedCode` for the confirmation that it was received.
    static constexpr int PacketCode = 1, ReceivedCode = 0;

    explicit RoomPacketManager(Ref<Engine::RoomClient> room) : _room(std::move(room)) {}
    ~RoomPacketManager() override { Disconnect(); }

    Engine::Event<const NetworkMessage&> MessageSent;

    /// The returned future never gets a value; check the room's connection instead.
    Ref<Future<bool>> Connect(int portNumber) override;
    void Disconnect() override;
    void Update() override {}
    void SendPacket(const Ref<Packet>& packet, const std::string& endPoint) override;
    /// Sends the queued packets in order. If a packet can't be sent, it stays in the queue with all later ones.
    void RejoinRoom();
    void DisconnectClient();
    const std::vector<Ref<Packet>>& QueuedMessages() const { return _queue; }

private:
    void OnEvent(const Engine::RoomEvent& event) override;
    /// Sends the packets that were queued before the client joined the room.
    void OnJoined() override {
        if (!_queue.empty()) RejoinRoom();
    }
    void queue(const Ref<Packet>& packet, const std::string& why);
    bool send(const Ref<Packet>& packet);

    Ref<Engine::RoomClient> _room;
    std::vector<Ref<Packet>> _queue;
};

/// Writes statistics for developers into a file, twice a second. Ignores errors.
class StatsLogger : public Transient {
public:
    static constexpr int IntervalForStatsLogInMilliSeconds = 500;
    explicit StatsLogger(std::string statsLogFilePath) : StatsLogFilePath(std::move(statsLogFilePath)) {}
    const std::string StatsLogFilePath;

protected:
    void Start() override;
    virtual std::string WriteStats() = 0;

private:
    Routine writeAgainAndAgain();
};

class GenericStatsLogger final : public StatsLogger {
public:
    GenericStatsLogger(std::string statsLogFilePath, std::function<std::string()> statsWriterCallback)
        : StatsLogger(std::move(statsLogFilePath)), StatsWriterCallback(std::move(statsWriterCallback)) {}
    const std::function<std::string()> StatsWriterCallback;

private:
    std::string WriteStats() override { return StatsWriterCallback(); }
};

}
