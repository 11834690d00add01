#pragma once
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

// What the web service tells of other players. Every future gets a value, also when a reply can't be read.

namespace LeagueAPIHandler {
/// The week's ladder of this player's league; empty when there is none to be had.
Engine::Ref<Tech::Future<std::vector<LeaguePlayerData>>> GetLeaderboard(const std::string& playerId);
}

namespace FriendsRequest {
Engine::Ref<Tech::Future<bool>> SendFriendsData(const std::string& playerID, const std::vector<std::string>& friendsSocialIDs);
Engine::Ref<Tech::Future<std::vector<std::string>>> GetFriendPlayerIDs(const std::string& playerID);
Engine::Ref<Tech::Future<std::vector<FriendPanelData>>> GetFriends(const std::string& playerID);
/// None when he can't be shown.
Engine::Ref<Tech::Future<Engine::Ref<FriendStatsData>>> GetFullFriendData(const std::string& playerID, const std::string& friendID);
}

/// Downloads the picture at a row's address. None if the download fails or `PlayerAvatarHelper::GetAvatarType` doesn't allow the host.
Engine::Ref<Tech::Future<std::optional<Engine::Bytes>>> DownloadFace(const std::string& address);

}
