#pragma once
// The rows of the leaderboards, as the web service sends them.
#include "engine/core/json.h"
#include "framework/services/friend_manager.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/sides/player_card_deck.h"

namespace Logic {

using OrvaneFramework::IFriendData;

/// A row of the global leaderboard.
struct GlobalPlayerData : IFriendData {
    int Rank = 0;
    static GlobalPlayerData Read(const Engine::Json& sent);
};

/// A row of the weekly league, which has up to 50 players.
struct LeaguePlayerData : IFriendData {
    int Rank = 0;
    /// In coins.
    int CurrentWeeklyEarnings = 0;
    int CurrentMatchesPlayed = 0;
    static LeaguePlayerData Read(const Engine::Json& sent, const std::string& ownID);
};

struct FriendPanelData : IFriendData {
    std::int64_t FacebookAppScopeID = 0;
    // Wins of the player and of his friend in matches against each other. `Read` doesn't set them yet, so they are always 0 in the game.
    int PlayerWins = 0, FriendWins = 0;
    static FriendPanelData Read(const Engine::Json& sent);
};

struct GlobalLeaderboardData {
    std::vector<GlobalPlayerData> Top10;
    /// The player's own row and the rows around it.
    std::vector<GlobalPlayerData> User;
};

/// All data that the game shows about another player.
struct FriendStatsData {
    Engine::Ref<IFriendData> OtherData;
    Engine::Ref<LeagueDataModel> LeaguesModel;
    Engine::Ref<StatsDataModel> StatsData;
    PlayerCardDeck Deck;
    std::int64_t FacebookAppScopeID = 0;
    int UniformID = 0;
};

struct TallyData {
    int You = 0, Friend = 0;
    void Deserilaise(IDeserialiser& reader) {
        You = reader.ReadInt("You");
        Friend = reader.ReadInt("Friend");
    }
};

}
