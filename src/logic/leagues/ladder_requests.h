#pragma once
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

// Requests for data of other players. Every future gets a value, even if the reply can't be read.

namespace LeagueAPIHandler {
/// This week's leaderboard of the player's league. Empty if the request fails.
Engine::Ref<Tech::Future<std::vector<LeaguePlayerData>>> GetLeaderboard(const std::string& playerId);
}

namespace FriendsRequest {
Engine::Ref<Tech::Future<bool>> SendFriendsData(const std::string& playerID, const std::vector<std::string>& friendsSocialIDs);
Engine::Ref<Tech::Future<std::vector<std::string>>> GetFriendPlayerIDs(const std::string& playerID);
Engine::Ref<Tech::Future<std::vector<FriendPanelData>>> GetFriends(const std::string& playerID);
/// The value is null if the request fails.
Engine::Ref<Tech::Future<Engine::Ref<FriendStatsData>>> GetFullFriendData(const std::string& playerID, const std::string& friendID);
}

/// Downloads the avatar image of a leaderboard row. The result is nullopt if the download fails, or if `PlayerAvatarHelper::GetAvatarType` doesn't
/// accept the address.
Engine::Ref<Tech::Future<std::optional<Engine::Bytes>>> DownloadFace(const std::string& address);

}
