#pragma once
// Whom the ladders list, as the web service sends them.
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/sides/player_card_deck.h"
#include <optional>

namespace Logic {

/// Somebody in a list.
struct IFriendData {
    virtual ~IFriendData() = default;
    std::string PlayerId, Name, CountryCode;
    std::uint32_t Trophies = 0;
    /// Where his picture is; may be empty. It comes from him, so nothing is sure about what lies there.
    std::string AvatarURI;
    /// PNG or JPEG; none before it has been downloaded.
    std::optional<Engine::Bytes> ProfilePicture;
    /// He is the one who plays here.
    bool IsPlayer = false;
};

/// Of the whole world's.
struct GlobalPlayerData : IFriendData {
    int Rank = 0;
    static GlobalPlayerData Read(IDeserialiser& reader);
};

/// Of the week's fifty.
struct LeaguePlayerData : IFriendData {
    int Rank = 0;
    /// Coins.
    int CurrentWeeklyEarnings = 0;
    int CurrentMatchesPlayed = 0;
    static LeaguePlayerData Read(IDeserialiser& reader, const std::string& ownID);
};

struct FriendPanelData : IFriendData {
    std::int64_t FacebookAppScopeID = 0;
    // Against each other.
    int PlayerWins = 0, FriendWins = 0;
    static FriendPanelData Read(IDeserialiser& reader);
};

struct GlobalLeaderboardData {
    std::vector<GlobalPlayerData> Top10;
    /// Around the player.
    std::vector<GlobalPlayerData> User;
};

/// All that may be seen of another player.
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
