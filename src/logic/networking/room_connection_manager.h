#pragma once
#include "engine/core/room_client.h"
#include "logic/networking/matchmaking_data.h"
#include "logic/networking/recover_from_unexpected_disconnect.h"
#include "tech/networking/packet_manager.h"

namespace Logic {

/// Online matches: connects this device to the room service, and finds a room for two or makes one. One for the whole run.
class RoomConnectionManager final : public Tech::Service, private Engine::RoomListener {
public:
    using BoolFuture = Engine::Ref<Tech::Future<bool>>;

    /// Rooms list themselves here, with the stadium and the trophies of who made them.
    static constexpr const char *LobbyName = "matchMakingLobby", *STADIUM_ID_KEY = "C3", *TROPHY_COUNT_KEY = "C1";
    /// How long a room, and who dropped out of it, lives on: while it waits for somebody, and once a match has begun. Milliseconds.
    static constexpr int SearchingRoomTTL = 5000, GameplayRoomTTL = 100000;

    explicit RoomConnectionManager(Engine::Ref<Engine::RoomClient> client);
    ~RoomConnectionManager() override { Client->Forget(*this); }

    const Engine::Ref<Engine::RoomClient> Client;

    /// An opponent has entered the room in which this device is.
    Engine::Event<> PlayerEntered;

    /// 0 while this device is in no room. Who has dropped out counts until his time has run out.
    int PlayersInRoomCount() const { return Client->PlayerCount(); }
    /// Who deletes the future has given up.
    BoolFuture Connect(const std::string& playerID);
    /// While the last match still sends its final packets (`Part`), its connection stays open until they have arrived.
    BoolFuture Disconnect();
    /// Disconnects once the service has all that a finished match has sent, also when that takes a return to its room: the other side may
    /// still wait for it, and would take the win for itself.
    void Part(Engine::Ref<Tech::Networking::RoomPacketManager> packets, Engine::Ref<RecoverFromUnexpectedDisconnectSample> recovery);
    /// Arrives once this device is in a room, alone or not; not at all when it can't be.
    BoolFuture JoinRoom(const MatchmakingData& matchmakingData);
    /// An opponent was found. Nobody else comes in.
    void CloseRoom();
    /// A match has begun: who drops out may come back for longer.
    void UpdateRoomOptionsAfterLobbyCompleted();

    static std::string FilterFor(const MatchmakingData& matchmakingData);

private:
    /// Only equal ones meet. Raise it with whatever both devices of a match must agree on: packets, clocks, rules. Else each may win for itself.
    static constexpr const char* _gameVersion = "4";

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
    /// A search lasts until there is an opponent: who comes back after a drop and finds his room gone looks for another one.
    bool _isLeaving = false, _hasMatchBegun = false, _hasSearch = false;
    MatchmakingData _creationMatchmakingData;
};

}
