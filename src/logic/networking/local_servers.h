#pragma once
#include "logic/networking/base_server.h"

namespace Logic {

/// Hands every packet straight back to those who listen here, rebuilt from its bytes.
class LocalPacketManager : public IPacketManager {
public:
    /// The future never arrives; nobody connects this way.
    Engine::Ref<Tech::Future<bool>> Connect(int portNumber) override;
    void Disconnect() override {}
    void Update() override {}
    void SendPacket(const Engine::Ref<Packet>& packet, const std::string& endPoint) override;
    void ReceivePacket(const Engine::Bytes& bytes) { deliver("", bytes); }
};

/// A match on this device: all its sides send through the one server, and each hears every packet. Delivery is done, with all that is sent
/// in answer, when a send returns. While not connected, packets wait in their order.
class LoopbackServer : public BaseServer {
public:
    /// Of the handshake; older clients are refused.
    static constexpr std::uint32_t LowestClientVersion = 14;

    LoopbackServer();
    void SendPacket(const Engine::Ref<Packet>& packet) override;

protected:
    void sendStoredPackets();

private:
    std::vector<Engine::Ref<Packet>> _storedPacketsList;
};

/// For matches against a bot. They are played only while the device has a network.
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

/// For limited attempts. Connected shortly after `Connect`, whatever the network.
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
