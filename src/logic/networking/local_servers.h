#pragma once
#include "logic/networking/base_server.h"

namespace Logic {

/// Converts each sent packet to bytes and back, and delivers it immediately to the listeners on this device.
class LocalPacketManager : public IPacketManager {
public:
    /// Not used. The future never gets a value.
    Engine::Ref<Tech::Future<bool>> Connect(int portNumber) override;
    void Disconnect() override {}
    void Update() override {}
    void SendPacket(const Engine::Ref<Packet>& packet, const std::string& endPoint) override;
    void ReceivePacket(const Engine::Bytes& bytes) { deliver("", bytes); }
};

/// Base class of servers for matches on this device. All players of a match use the same instance and receive every packet. `SendPacket` returns
/// after the packet and all packets sent in response were delivered. While the server isn't connected, packets are queued.
class LoopbackServer : public BaseServer {
public:
    /// The handshake refuses clients with a lower version.
    static constexpr std::uint32_t LowestClientVersion = 14;

    LoopbackServer();
    void SendPacket(const Engine::Ref<Packet>& packet) override;

protected:
    void sendStoredPackets();

private:
    std::vector<Engine::Ref<Packet>> _storedPacketsList;
};

/// For matches against a bot. Delivers packets only while the device is connected to a network.
class SimpleLocalServer : public LoopbackServer {
public:
    static constexpr int TimeBetweenInternetCheckInMilliseconds = 500;

    Logic::ServerType ServerType() const override { return ServerType::Local; }
    bool IsConnected() const override { return _isInternetConnected; }
    Engine::Ref<Tech::Future<bool>> Connect() override;
    void Disconnect(DisconnectionReason reason) override;

private:
    Tech::Routine checkConnection(Engine::Ref<Tech::Future<bool>> result);
    Tech::Routine watchNetwork();
    bool _shouldStayConnected = false, _isInternetConnected = false;
};

/// For events with limited attempts. `Connect` always succeeds after a short time, even without a network.
class SinglePlayerServer : public LoopbackServer {
public:
    Logic::ServerType ServerType() const override { return ServerType::SinglePlayer; }
    bool IsConnected() const override { return _isInternetConnected; }
    Engine::Ref<Tech::Future<bool>> Connect() override;

private:
    Tech::Routine connect(Engine::Ref<Tech::Future<bool>> result);
    bool _isInternetConnected = false;
};

class TutorialLocalServer : public LoopbackServer {
public:
    Logic::ServerType ServerType() const override { return ServerType::LocalTutorial; }
    bool IsConnected() const override { return true; }
    Engine::Ref<Tech::Future<bool>> Connect() override;
};

}
