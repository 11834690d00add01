#pragma once
// Client of the real-time room service, where two players find each other by the properties of a room and exchange events. Listeners are never called
// inside the call that causes the notification.
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "engine/core/names.h"
#include <map>

namespace Engine {

enum class RoomDisconnect { ByClient, AuthFailed, Exception, ServerTimeout, ClientTimeout, ServerLogic, ServerUnknown };

struct RoomEvent {
    enum class Caching { None, Add, Remove };
    enum class Receivers { Others, All };

    int Code = 0;
    std::vector<Bytes> Content;
    /// `Add`: the room stores the event for other players who join or rejoin later; they get it before any live event. `Remove`: deletes a stored
    /// event of another player with the same content, whatever its code.
    Caching Cache = Caching::None;
    Receivers To = Receivers::Others;
    /// Assigned by `RoomHub` and increasing across all rooms, so that repeated events can be recognised. `RemoteRooms` leaves it 0.
    std::int64_t Number = 0;
};

using RoomProperties = std::map<std::string, std::int64_t>;

struct RoomSearch {
    std::string Lobby;
    int Players = 2;
    RoomProperties Expected;
    /// Conditions such as "C1 > 200", joined by AND. The search compares a room's properties with this filter, not with `Expected`.
    std::string Filter;
};

struct RoomOptions {
    std::string Lobby;
    int Players = 2;
    int PlayerTtl = 0, EmptyTtl = 0; // how long a disconnected player's place and an empty room are kept, in milliseconds
    RoomProperties Properties;
    std::vector<std::string> LobbyProperties; // names of the properties that a search can filter by
};

/// Each event arrives only once, even if the client reconnects in between.
class RoomListener {
public:
    virtual ~RoomListener() = default;
    virtual void OnConnected() {}
    /// The client can now search for a room or create one.
    virtual void OnMasterReached() {}
    virtual void OnDisconnected(RoomDisconnect) {}
    virtual void OnJoined() {}
    virtual void OnJoinFailed(int, const std::string&) {}
    virtual void OnJoinRandomFailed(int, const std::string&) {}
    virtual void OnCreated() {}
    virtual void OnCreateFailed(int, const std::string&) {}
    virtual void OnLeft() {}
    virtual void OnPlayerEntered(const std::string&) {}
    virtual void OnPlayerLeft(const std::string&) {}
    virtual void OnAuthFailed(const std::string&) {}
    virtual void OnEvent(const RoomEvent&) {}
};

class RoomClient {
public:
    /// Failure code. After a search: no room matches. After `ReconnectAndRejoin`: the room or the player's place no longer exists. After any other
    /// code a retry can succeed.
    static constexpr int NoMatchFound = 32760;

    virtual ~RoomClient() = default;
    virtual bool IsConnected() const = 0;
    /// False while disconnected, connecting or joining a room.
    virtual bool IsReady() const = 0;
    virtual bool InRoom() const = 0;

    /// `parameters` prove the player's identity. The service expects them in a fixed order.
    virtual void SetAuth(const std::string& userId, const std::vector<std::pair<std::string, std::string>>& parameters) = 0;
    /// True if the service has confirmed all events that this client raised.
    virtual bool IsAllConfirmed() const = 0;
    /// Players with different versions never meet. Can still be set right after `Connect`, in the same frame.
    std::string GameVersion;
    float KeepAliveSeconds = 60; // time in the background after which `RoomHub` disconnects the client; a remote service ignores this value

    // Return false if no attempt can start now. An attempt ends in `OnMasterReached`, `OnJoined` or `OnDisconnected`.
    virtual bool Connect() = 0;
    virtual bool Reconnect() = 0;
    virtual bool ReconnectAndRejoin() = 0;
    /// Ends the connection or a running attempt; returns false if there is neither. Gives up the room: `ReconnectAndRejoin` no longer returns to it.
    virtual bool Disconnect() = 0;

    virtual bool JoinRandom(const RoomSearch& search) = 0;
    virtual bool CreateRoom(const RoomOptions& options) = 0;
    virtual void Leave(bool stayInactive) = 0;

    // These functions concern the current room. Outside a room, setters do nothing, and getters return false or 0.
    virtual bool IsOpen() const = 0;
    virtual void SetOpen(bool open) = 0;
    virtual void SetPlayerTtl(int milliseconds) = 0;
    virtual void SetEmptyTtl(int milliseconds) = 0;
    /// Number of players in the room, including disconnected players until their `PlayerTtl` has passed.
    virtual int PlayerCount() const = 0;

    /// Returns false outside a room. If the connection is lost before the service has confirmed the event, the client sends the event again after
    /// `ReconnectAndRejoin`, before newer events.
    virtual bool Raise(const RoomEvent& event) = 0;
    virtual void Listen(RoomListener& listener) = 0;
    virtual void Forget(RoomListener& listener) = 0;
};

/// Creates clients, one for each player. Installed in `Services`.
struct RoomService {
    virtual ~RoomService() = default;
    virtual Ref<RoomClient> NewClient() = 0;
};

/// Whether reconnecting can succeed. False: the client itself disconnected, or the service refused the player.
constexpr bool CanRecover(RoomDisconnect cause) { return cause != RoomDisconnect::ByClient && cause != RoomDisconnect::AuthFailed; }

}

NAMES_OF(Engine::RoomDisconnect, ByClient, AuthFailed, Exception, ServerTimeout, ClientTimeout, ServerLogic, ServerUnknown);
