#pragma once
#include "engine/core/room_client.h"
#include "tech/flow/flow.h"
#include "tech/networking/packet.h"

namespace Tech::Networking {

/// The transport under a match server.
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
    /// Hands a received packet on. One with a fault ends here, with a warning: listeners take what they get for sound.
    void deliver(const std::string& sender, const Bytes& bytes);
};

/// For developers who want a bad connection.
struct PacketManagerDebugOptions {
    bool SimulatePacketLoss = false;
    int SimulationPacketLossChanceInPercent = 0;
    bool SimulateLatency = false;
    int MinSimulatedLatencyInMilliSeconds = 0, MaxSimulatedLatencyInMilliSeconds = 0;
};

/// Sends each packet as a room event that the room keeps until the other side has it, so that who drops out and comes back misses nothing.
/// While the room can't be reached packets wait in order, until the room is joined.
class RoomPacketManager final : public IPacketManager, private Engine::RoomListener {
public:
    /// Event codes of the room.
    static constexpr int PacketCode = 1, ReceivedCode = 0;

    explicit RoomPacketManager(Ref<Engine::RoomClient> room) : _room(std::move(room)) {}
    ~RoomPacketManager() override { Disconnect(); }

    Engine::Event<const NetworkMessage&> MessageSent;

    /// The future never arrives: whether the room is there, its connection tells.
    Ref<Future<bool>> Connect(int portNumber) override;
    void Disconnect() override;
    void Update() override {}
    void SendPacket(const Ref<Packet>& packet, const std::string& endPoint) override;
    /// Once the player is back in the room.
    void RejoinRoom();
    void DisconnectClient();
    const std::vector<Ref<Packet>>& QueuedMessages() const { return _queue; }

private:
    void OnEvent(const Engine::RoomEvent& event) override;
    /// At the first join too: what was sent before it would hold up all that follows.
    void OnJoined() override {
        if (!_queue.empty()) RejoinRoom();
    }
    void queue(const Ref<Packet>& packet, const std::string& why);
    bool send(const Ref<Packet>& packet);

    Ref<Engine::RoomClient> _room;
    std::vector<Ref<Packet>> _queue;
};

/// Writes figures into a file, twice a second. For a developer's eyes: it never complains.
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
