#pragma once
#include "engine/core/room_client.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Brings this device back into its room when the connection has dropped. It tries for as long as it lives.
class RecoverFromUnexpectedDisconnectSample final : public Tech::Service, private Engine::RoomListener {
public:
    explicit RecoverFromUnexpectedDisconnectSample(Engine::Ref<Engine::RoomClient> client);
    ~RecoverFromUnexpectedDisconnectSample() override { _roomClient->Forget(*this); }
    void Delete() override;

    /// In the room again.
    Engine::Event<> OnRejoinedRoom;
    /// False: who drops out now has left.
    bool DoReconnect = true;
    bool HasDropped() const { return _hasDropped; }

private:
    static constexpr int TimeBetweenAttemptsInMilliseconds = 500;

    Tech::Routine RecoverRoom();
    void Recover();

    void OnDisconnected(Engine::RoomDisconnect cause) override;
    void OnJoined() override { _reconnectIsRunning = false; }
    void OnJoinFailed(int code, const std::string& message) override;

    const Engine::Ref<Engine::RoomClient> _roomClient;
    /// From the drop until the room is joined again; and while an attempt that was accepted is under way.
    bool _reconnectIsRunning = false, _currentlyReconnecting = false, _hasDropped = false;
};

}
