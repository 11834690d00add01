#pragma once
#include "engine/core/room_client.h"
#include "logic/networking/matchmaking_data.h"
#include "logic/networking/recover_from_unexpected_disconnect.h"
#include "tech/networking/packet_manager.h"

namespace Logic {

/// Connects this device to the room service for online matches, and finds or creates a room for two players. There is one instance for the whole run.
class RoomConnectionManager final : public Tech::Service, private Engine::RoomListener {
public:
    using BoolFuture = Engine::Ref<Tech::Future<bool>>;

    /// Name of the lobby that lists the rooms, and the keys of two properties of a room: its stadium, and the trophies of the player who created it.
    static constexpr const char *LobbyName = "matchMakingLobby", *STADIUM_ID_KEY = "C3", *TROPHY_COUNT_KEY = "C1";
    /// Milliseconds for which the service keeps an empty room and the place of a disconnected player. `SearchingRoomTTL` applies during the search
    /// for an opponent, `GameplayRoomTTL` during a match.
    static constexpr int SearchingRoomTTL = 5000, GameplayRoomTTL = 100000;

    explicit RoomConnectionManager(Engine::Ref<Engine::RoomClient> client);
    ~RoomConnectionManager() override { Client->Forget(*this); }

    const Engine::Ref<Engine::RoomClient> Client;

    /// Raised when an opponent has entered this device's room.
    Engine::Event<> PlayerEntered;

    /// Returns 0 if this device isn't in a room. Disconnected players count until they lose their place.
    int PlayersInRoomCount() const { return Client->PlayerCount(); }
    /// To cancel the attempt, delete the future.
    BoolFuture Connect(const std::string& playerID);
    /// Closes the connection. While `Part` is still sending the last packets of a match, the connection stays open.
    BoolFuture Disconnect();
    /// Disconnects once the service has received all packets of a finished match, if the room is gone, or after `GameplayRoomTTL`. If necessary,
    /// `recovery` first reconnects to the room. Without these packets, the opponent would wait in vain, and could claim the win.
    void Part(Engine::Ref<Tech::Networking::RoomPacketManager> packets, Engine::Ref<RecoverFromUnexpectedDisconnectSample> recovery);
    /// The future completes when this device is in a room, with or without an opponent. It never completes if no room can be joined or created.
    BoolFuture JoinRoom(const MatchmakingData& matchmakingData);
    /// Call it when an opponent has been found: no other player can enter the room afterwards.
    void CloseRoom();
    /// Call it when a match has begun. From then on, disconnected players have more time to return.
    void UpdateRoomOptionsAfterLobbyCompleted();

    /// Returns the condition for the rooms that this device may join, such as "C1 > 89 AND C1 < 121 AND C3 = 2".
    static std::string FilterFor(const MatchmakingData& matchmakingData);

private:
    /// Only players with the same version meet. Increase this version when you change anything on which both devices must agree, such as packets,
    /// times or rules. Otherwise both players could win the same match.
    static constexpr const char* _gameVersion = "5";

    using Waiting = std::vector<BoolFuture>;
    static void settle(Waiting& waiting, bool result);
    bool isParting() const { return _parting && !_parting->IsDeleted(); }
    Tech::Routine part(Engine::Ref<Tech::Networking::RoomPacketManager> packets, Engine::Ref<RecoverFromUnexpectedDisconnectSample> recovery);
    void startConnecting();
    void stopConnecting();
    void search();
    void keepPlaces();

    void OnMasterReached() override;
    void OnDisconnected(Engine::RoomDisconnect cause) override;
    void OnJoined() override;
    void OnJoinRandomFailed(int code, const std::string& message) override;
    void OnCreateFailed(int code, const std::string& message) override;
    void OnPlayerEntered(const std::string&) override { PlayerEntered.Raise(); }
    void OnPlayerLeft(const std::string&) override;
    void OnAuthFailed(const std::string& message) override;

    Waiting _connecting, _disconnecting, _joining;
    Engine::Ref<Tech::Coroutine> _parting;
    /// `_hasSearch`: true from `JoinRoom` until an opponent is found or `Connect` is called. If the room is lost with the connection, the search
    /// continues after a reconnect.
    bool _isLeaving = false, _hasMatchBegun = false, _hasSearch = false;
    MatchmakingData _creationMatchmakingData;
};

}
