/*
 * Turns a lost room connection into a retry loop. `OnDisconnected` makes the first attempt and
 * starts `RecoverRoom`, which checks every 500 ms whether another is due. The listener callbacks
 * report how attempts end through two shared flags, and `OnJoined` clears the one that keeps the
 * loop going.
 */
#include "logic/networking/recover_from_unexpected_disconnect.h"
#include "engine/core/clock.h"

namespace Logic {

namespace Log = Tech::Log;

RecoverFromUnexpectedDisconnectSample::RecoverFromUnexpectedDisconnectSample(Engine::Ref<Engine::RoomClient> client)
    : _roomClient(std::move(client)) {
    _roomClient->Listen(*this);
}

void RecoverFromUnexpectedDisconnectSample::Delete() {
    _roomClient->Forget(*this);
    Service::Delete();
}

void RecoverFromUnexpectedDisconnectSample::OnDisconnected(Engine::RoomDisconnect cause) {
    Log::Breadcrumb("Room service disconnected - " + Engine::NameOf(cause));
    _currentlyReconnecting = false; // if `RecoverRoom` is running, it starts the next attempt
    // A further loss during recovery stops here, so there is one loop and `_droppedAt` keeps the
    // time of the first loss.
    if (!DoReconnect || _reconnectIsRunning || !Engine::CanRecover(cause)) return;
    _reconnectIsRunning = true;
    _droppedAt = Engine::Clock::Uptime();
    NewCoroutine(RecoverRoom());
    Recover();
}

void RecoverFromUnexpectedDisconnectSample::OnJoined() {
    // Joins without a preceding loss leave `_backSince` unchanged.
    if (std::exchange(_reconnectIsRunning, false)) _backSince = Engine::Clock::Uptime();
}

bool RecoverFromUnexpectedDisconnectSample::HasBeenAway() const {
    // After a return at uptime 100, this stays true until 130.
    return _reconnectIsRunning || (_backSince && Engine::Clock::Uptime() - *_backSince < SecondsUntilAllHasCome);
}

void RecoverFromUnexpectedDisconnectSample::OnJoinFailed(int code, const std::string& message) {
    Log::Warning("Join room failed / " + std::to_string(code) + " / " + message);
    _currentlyReconnecting = false;
    if (!_reconnectIsRunning || code != Engine::RoomClient::NoMatchFound) return; // `RecoverRoom` starts the next attempt
    RoomIsGone.Raise(Engine::Clock::Uptime() - _droppedAt);
}

void RecoverFromUnexpectedDisconnectSample::Recover() {
    // Each fallback runs only if the call before it returned false.
    _currentlyReconnecting = _roomClient->ReconnectAndRejoin() || _roomClient->Reconnect() || _roomClient->Connect();
    Log::Warning(_currentlyReconnecting ? "Attempt recover" : "Attempt recover failed");
}

Tech::Routine RecoverFromUnexpectedDisconnectSample::RecoverRoom() {
    co_await Tech::Milliseconds(TimeBetweenAttemptsInMilliseconds);
    // Being connected isn't enough: the loop also waits for `OnJoined`.
    while (!_roomClient->IsConnected() || _reconnectIsRunning) {
        if (!_currentlyReconnecting) Recover();
        co_await Tech::Milliseconds(TimeBetweenAttemptsInMilliseconds);
    }
    Log::Breadcrumb("Room service reconnected");
    _currentlyReconnecting = false;
    OnRejoinedRoom.Raise();
}

}
