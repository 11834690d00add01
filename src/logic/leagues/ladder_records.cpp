#include "logic/leagues/ladder_records.h"
#include "engine/core/text.h"
#include "logic/game/sides/player_data.h"
#include <limits>

namespace Logic {

using Engine::Json;

// Each row comes from a player's save, which can contain invalid values. They are replaced instead of causing an exception. Otherwise, one player
// could break the leaderboard for all others.

static std::string text(const Json& sent, const char* name) {
    const auto* value = sent.Find(name);
    return value && value->Type == Json::Kind::String ? value->Text : "";
}

/// Reads an integer and clamps it to the range from 0 to the maximum of `T`. Any other value is read as 0.
template <class T> static void read(const Json& sent, const char* name, T& figure) {
    const auto* value = sent.Find(name);
    if (!value || value->Type != Json::Kind::Integer) return void(figure = 0);
    constexpr std::int64_t most = std::numeric_limits<T>::max();
    const bool isNegative = value->Text.starts_with('-');
    figure = isNegative ? 0 : static_cast<T>(std::min(Engine::ParseInt(value->Text).value_or(most), most));
}

static void readPlayer(const Json& sent, IFriendData& row) {
    row.PlayerId = text(sent, "PlayerId");
    row.Name = FittingName(text(sent, "PlayerName"));
    row.CountryCode = text(sent, "CountryCode");
    row.AvatarURI = text(sent, "AvatarURI");
    read(sent, "Trophies", row.Trophies);
}

GlobalPlayerData GlobalPlayerData::Read(const Json& sent) {
    GlobalPlayerData row;
    readPlayer(sent, row);
    read(sent, "Rank", row.Rank);
    return row;
}

LeaguePlayerData LeaguePlayerData::Read(const Json& sent, const std::string& ownID) {
    LeaguePlayerData row;
    readPlayer(sent, row);
    read(sent, "Rank", row.Rank);
    read(sent, "CurrentWeeklyEarnings", row.CurrentWeeklyEarnings);
    read(sent, "CurrentMatchesPlayed", row.CurrentMatchesPlayed);
    row.IsPlayer = row.PlayerId == ownID;
    return row;
}

FriendPanelData FriendPanelData::Read(const Json& sent) {
    FriendPanelData row;
    readPlayer(sent, row);
    read(sent, "FacebookAppScopedID", row.FacebookAppScopeID);
    return row;
}

}
