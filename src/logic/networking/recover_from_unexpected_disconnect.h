#pragma once
#include "engine/core/room_client.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Reconnects to the room after the connection was lost. Retries until this device is in a room again or this object is deleted. Doesn't start if
/// `DoReconnect` is false, if this device has disconnected intentionally, or if the service has refused the player.
class RecoverFromUnexpectedDisconnectSample final : public Tech::Service, private Engine::RoomListener {
public:
    explicit RecoverFromUnexpectedDisconnectSample(Engine::Ref<Engine::RoomClient> client);
    ~RecoverFromUnexpectedDisconnectSample() override { _roomClient->Forget(*this); }
    void Delete() override;

    /// Raised after this device has joined a room again; during a search, this may be another room.
    Engine::Event<> OnRejoinedRoom;
    /// Raised after each attempt that fails because the room doesn't exist any more or the player has lost his place in it. The value is the number
    /// of seconds since the connection was lost.
    Engine::Event<double> RoomIsGone;
    /// False: doesn't reconnect, because the player has left or wasn't connected yet.
    bool DoReconnect = true;
    /// True while the connection is lost, and for some seconds afterwards, because packets that were sent during the interruption may still arrive.
    bool HasBeenAway() const;

private:
    static constexpr int TimeBetweenAttemptsInMilliseconds = 500;
    /// Time after a reconnect in which delayed packets may still arrive, and in which the opponent may claim the win because of the interruption. He
    /// first waits 14.5 s for a pick, and longer at the end of an over.
    static constexpr double SecondsUntilAllHasCome = 30;

    Tech::Routine RecoverRoom();
    void Recover();

    void OnDisconnected(Engine::RoomDisconnect cause) override;
    void OnJoined() override;
    void OnJoinFailed(int code, const std::string& message) override;

    const Engine::Ref<Engine::RoomClient> _roomClient;
    /// `_reconnectIsRunning`: true from the loss of the connection until a room is joined again. `_currentlyReconnecting`: true during an attempt.
    bool _reconnectIsRunning = false, _currentlyReconnecting = false;
    // Times of `Engine::Clock::Uptime`.
    double _droppedAt = 0;
    std::optional<double> _backSince;
};

}
