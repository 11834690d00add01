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
    /// It doesn't exist any more, or has no place for this player. Told at each attempt, with the seconds since the connection has dropped.
    Engine::Event<double> RoomIsGone;
    /// False: who drops out now has left, or was never in.
    bool DoReconnect = true;
    /// Away, or back for so short a time that what was said meanwhile may still come.
    bool HasBeenAway() const;

private:
    static constexpr int TimeBetweenAttemptsInMilliseconds = 500;
    /// Over a bad network 3 were too few.
    static constexpr double SecondsUntilAllHasCome = 12;

    Tech::Routine RecoverRoom();
    void Recover();

    void OnDisconnected(Engine::RoomDisconnect cause) override;
    void OnJoined() override;
    void OnJoinFailed(int code, const std::string& message) override;

    const Engine::Ref<Engine::RoomClient> _roomClient;
    /// From the drop until the room is joined again; and while an attempt that was accepted is under way.
    bool _reconnectIsRunning = false, _currentlyReconnecting = false;
    // By `Engine::Clock::Uptime`.
    double _droppedAt = 0;
    std::optional<double> _backSince;
};

}
