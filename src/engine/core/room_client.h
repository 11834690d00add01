#pragma once
// The real-time room service: two players who meet by their properties and exchange events. Nothing is ever told inside the call that
// caused it.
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
    /// `Add`: who joins or rejoins later gets it too, before anything live. `Remove`: takes out the cached event of another player with
    /// the same content, whatever its code.
    Caching Cache = Caching::None;
    Receivers To = Receivers::Others;
    /// Counts up through all rooms, by the service: one that comes again is known by it.
    std::int64_t Number = 0;
};

using RoomProperties = std::map<std::string, std::int64_t>;

struct RoomSearch {
    std::string Lobby;
    int Players = 2;
    RoomProperties Expected;
    /// Terms such as "C1 > 200" joined by AND. It alone decides.
    std::string Filter;
};

struct RoomOptions {
    std::string Lobby;
    int Players = 2;
    int PlayerTtl = 0, EmptyTtl = 0; // milliseconds
    bool CleanUpEvents = true; // of a player who has left for good
    RoomProperties Properties;
    std::vector<std::string> LobbyProperties; // those that a search sees
};

class RoomListener {
public:
    virtual ~RoomListener() = default;
    virtual void OnConnected() {}
    /// Ready to join.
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
    /// No room fits a search; told to who comes back, his room is gone for good. After any other code he may try again.
    static constexpr int NoMatchFound = 32760;

    virtual ~RoomClient() = default;
    virtual bool IsConnected() const = 0;
    /// False while joining or reconnecting.
    virtual bool IsReady() const = 0;
    virtual bool InRoom() const = 0;

    /// The parameters in the order in which the service reads them.
    virtual void SetAuth(const std::string& userId, const std::vector<std::pair<std::string, std::string>>& parameters) = 0;
    /// Whether the service has all that was raised here.
    virtual bool IsAllHeard() const = 0;
    /// Set right after `Connect` it still counts for it.
    std::string GameVersion;
    float KeepAliveSeconds = 60; // in the background

    // Each answers whether the attempt was accepted; it ends in `OnMasterReached`, `OnJoined` or `OnDisconnected`.
    virtual bool Connect() = 0;
    virtual bool Reconnect() = 0;
    virtual bool ReconnectAndRejoin() = 0;
    /// Ends an attempt too. Gives up the room: after a drop in the next search, `ReconnectAndRejoin` doesn't lead back to it.
    virtual bool Disconnect() = 0;

    virtual bool JoinRandom(const RoomSearch& search) = 0;
    virtual bool CreateRoom(const RoomOptions& options) = 0;
    virtual void Leave(bool stayInactive) = 0;

    // The current room; outside one they do nothing and count 0.
    virtual bool IsOpen() const = 0;
    virtual void SetOpen(bool open) = 0;
    virtual void SetPlayerTtl(int milliseconds) = 0;
    virtual void SetEmptyTtl(int milliseconds) = 0;
    /// A dropped player counts until his time to live has run out.
    virtual int PlayerCount() const = 0;

    /// False when not in a room.
    virtual bool Raise(const RoomEvent& event) = 0;
    virtual void Listen(RoomListener& listener) = 0;
    virtual void Forget(RoomListener& listener) = 0;
};

/// Where the clients come from: one for each player. See `Services`.
struct RoomService {
    virtual ~RoomService() = default;
    virtual Ref<RoomClient> NewClient() = 0;
};

/// Whether a connection lost this way is worth trying again.
constexpr bool CanRecover(RoomDisconnect cause) { return cause != RoomDisconnect::ByClient && cause != RoomDisconnect::AuthFailed; }

}

NAMES_OF(Engine::RoomDisconnect, ByClient, AuthFailed, Exception, ServerTimeout, ClientTimeout, ServerLogic, ServerUnknown);
