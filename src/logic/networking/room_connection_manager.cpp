#include "logic/networking/room_connection_manager.h"
#include "engine/core/console.h"
#include "logic/core/dev_log.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include <fmt/format.h>

namespace Logic {

namespace Console = Engine::Console;
using Engine::LogKind;
using Engine::Ref;
using Tech::Networking::RoomPacketManager;

RoomConnectionManager::RoomConnectionManager(Engine::Ref<Engine::RoomClient> client) : Client(std::move(client)) { Client->Listen(*this); }

/// Sets the value of all waiting futures. Empties the list first, because a listener may immediately add another future.
void RoomConnectionManager::settle(Waiting& waiting, bool result) {
    for (const auto& future : std::exchange(waiting, {}))
        if (!future->IsDeleted()) future->SetValue(result);
}

RoomConnectionManager::BoolFuture RoomConnectionManager::Connect(const std::string& playerID) {
    // The service expects the parameters in this order.
    Client->SetAuth(playerID, {{"PlayerId", playerID}, {"Token", LumbrookRemoteDataWebRequestHelper::generateSaltedSHA1(playerID)}});
    _hasSearch = false; // ends the last search, which would otherwise continue
    const auto result = NewFuture<bool>("Future: Connect");
    const bool isBusy = _isLeaving || isParting(); // the last match is still being disconnected; the new connection begins afterwards
    if (!isBusy && Client->IsConnected()) {
        result->SetValue(true);
    } else if (isParting() && !Client->IsConnected()) {
        result->SetValue(false); // the connection was lost at the end of the last match and hasn't been restored yet
    } else {
        _connecting.push_back(result);
        On(result->Deleted, [this, &future = *result] {
            if (!future.HasValueBeenSet) stopConnecting();
        });
        if (!isBusy) startConnecting();
    }
    return result;
}

/// Cancels the connection attempt if the futures of all callers were deleted. Otherwise it would block new searches, or the device would stay
/// connected in the menu.
void RoomConnectionManager::stopConnecting() {
    std::erase_if(_connecting, [](const auto& future) { return future->IsDeleted(); });
    if (_connecting.empty() && !isParting() && !Client->IsConnected()) Disconnect();
}

void RoomConnectionManager::startConnecting() {
    Client->GameVersion = _gameVersion;
    if (!Client->Connect()) settle(_connecting, false);
}

RoomConnectionManager::BoolFuture RoomConnectionManager::Disconnect() {
    const auto result = NewFuture<bool>("Future: Disconnect");
    if (Client->IsConnected())
        _disconnecting.push_back(result);
    else
        result->SetValue(true);
    if (_isLeaving || isParting()) return result;
    Console::Write(LogKind::Warning, "RoomConnectionManager.Disconnect");
    if (Client->InRoom()) {
        Client->SetOpen(false);
        if (!_hasMatchBegun) { // not after a match, because the opponent may still have to return for the last packets
            Client->SetEmptyTtl(1);
            Client->SetPlayerTtl(1);
        }
        Client->Leave(true);
    }
    _isLeaving = Client->Disconnect();
    return result;
}

void RoomConnectionManager::Part(Ref<RoomPacketManager> packets, Ref<RecoverFromUnexpectedDisconnectSample> recovery) {
    AddDependant(recovery);
    _parting = NewCoroutine(part(std::move(packets), std::move(recovery)));
}

Tech::Routine RoomConnectionManager::part(Ref<RoomPacketManager> packets, Ref<RecoverFromUnexpectedDisconnectSample> recovery) {
    const auto longest = NewTimerInMilliSeconds(GameplayRoomTTL); // after this time, a disconnected player loses his place in the room
    const auto isRoomGone = [this] { return Client->IsReady() && !Client->InRoom(); };
    const auto isAllReceived = [&] { return packets->QueuedMessages().empty() && Client->IsAllConfirmed(); };
    while (!longest->IsDeleted() && !isRoomGone() && !isAllReceived()) co_await Tech::NextFrame();
    longest->Delete();
    recovery->Delete();
    packets->Disconnect();
    _parting = nullptr; // otherwise `Disconnect` would leave the connection open
    Disconnect();
}

void RoomConnectionManager::OnDisconnected(Engine::RoomDisconnect cause) {
    Console::Write(LogKind::Warning, "Disconnected from the room service: " + Engine::NameOf(cause));
    if (!std::exchange(_isLeaving, false)) settle(_connecting, false);
    else if (!_connecting.empty()) startConnecting(); // `Connect` was called before the last match was disconnected
    settle(_disconnecting, true);
}

// ---- rooms

std::string RoomConnectionManager::FilterFor(const MatchmakingData& data) {
    int low = -1, high = 9999; // accepts any number of trophies
    if (FrontEndDevOptionsLogic::Matchmaking) {
        const auto trophies = static_cast<float>(data.TargetTrophyCount);
        low = static_cast<int>((1 - static_cast<float>(data.TrophySearchAmountBelowTarget) / 100) * trophies) - 1;
        high = static_cast<int>((static_cast<float>(data.TrophySearchAmountAboveTarget) / 100 + 1) * trophies) + 1;
    }
    DevLog(fmt::format("Trophy count range is {}-{}", low, high));
    return fmt::format("{0} > {1} AND {0} < {2} AND {3} = {4}", TROPHY_COUNT_KEY, low, high, STADIUM_ID_KEY, data.StadiumID);
}

static Engine::RoomProperties propertiesOf(const MatchmakingData& data) {
    return {{RoomConnectionManager::STADIUM_ID_KEY, data.StadiumID}, {RoomConnectionManager::TROPHY_COUNT_KEY, data.TargetTrophyCount}};
}

RoomConnectionManager::BoolFuture RoomConnectionManager::JoinRoom(const MatchmakingData& matchmakingData) {
    const auto result = NewFuture<bool>("Future: JoinRoom");
    _joining.push_back(result);
    _creationMatchmakingData = matchmakingData;
    _hasMatchBegun = false;
    _hasSearch = true;
    if (Client->InRoom())
        Client->Leave(false); // this device is still in an earlier room, for example because a reconnect has joined it again
    else
        search();
    return result;
}

void RoomConnectionManager::search() {
    const auto& data = _creationMatchmakingData;
    DevLog(fmt::format("Looking for room with stadium ID {} and trophy count {}", data.StadiumID, data.TargetTrophyCount));
    const std::string filter = FilterFor(data);
    Console::Write(LogKind::Info, "Joining room with sql: " + filter);
    Client->JoinRandom({.Lobby = LobbyName, .Expected = propertiesOf(data), .Filter = filter});
}

void RoomConnectionManager::OnMasterReached() {
    if (_isLeaving || isParting()) return;
    settle(_connecting, true);
    if (_hasSearch) search();
}

void RoomConnectionManager::OnJoinRandomFailed(int, const std::string&) {
    DevLog("Failed to join a random room");
    DevLog("Creating a new room");
    Engine::RoomOptions options;
    options.Lobby = LobbyName;
    options.PlayerTtl = options.EmptyTtl = SearchingRoomTTL;
    options.Properties = propertiesOf(_creationMatchmakingData);
    options.LobbyProperties = {STADIUM_ID_KEY, TROPHY_COUNT_KEY};
    if (!Client->CreateRoom(options)) Console::Write(LogKind::Warning, "The room service makes no room now");
}

void RoomConnectionManager::OnJoined() {
    DevLog(std::string("Joined a room. isopen ") + (Client->IsOpen() ? "True" : "False"));
    if (_hasMatchBegun) keepPlaces();
    if (_hasSearch && !Client->IsOpen()) Client->SetOpen(true); // the room was closed by an opponent who left while this device was disconnected
    settle(_joining, true);
}

/// Opponents normally close the room before they leave. Opens it again if the local player is still searching for an opponent.
void RoomConnectionManager::OnPlayerLeft(const std::string&) {
    if (_hasSearch && !_isLeaving) Client->SetOpen(true);
}

void RoomConnectionManager::OnCreateFailed(int, const std::string& message) { Console::Write(LogKind::Info, message); }
void RoomConnectionManager::OnAuthFailed(const std::string& message) { Console::Write(LogKind::Error, message); }

void RoomConnectionManager::CloseRoom() {
    _hasSearch = false;
    Client->SetOpen(false);
}

void RoomConnectionManager::UpdateRoomOptionsAfterLobbyCompleted() {
    _hasMatchBegun = true;
    if (Client->InRoom()) keepPlaces(); // otherwise `OnJoined` does this when the player has returned
}

void RoomConnectionManager::keepPlaces() {
    Client->SetEmptyTtl(GameplayRoomTTL);
    Client->SetPlayerTtl(GameplayRoomTTL);
}

}
