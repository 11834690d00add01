#include "logic/leagues/ladder_records.h"

namespace Logic {

static std::string text(IDeserialiser& reader, const char* name) { return reader.ReadString(name).value_or(""); }

// The two ladders and the friends send the same things in different orders, and the order counts.

GlobalPlayerData GlobalPlayerData::Read(IDeserialiser& reader) {
    GlobalPlayerData row;
    row.Name = text(reader, "PlayerName");
    row.PlayerId = text(reader, "PlayerId");
    row.CountryCode = text(reader, "CountryCode");
    row.Trophies = reader.ReadUInt("Trophies");
    row.Rank = reader.ReadInt("Rank");
    row.AvatarURI = text(reader, "AvatarURI");
    return row;
}

LeaguePlayerData LeaguePlayerData::Read(IDeserialiser& reader, const std::string& ownID) {
    LeaguePlayerData row;
    row.PlayerId = text(reader, "PlayerId");
    row.Name = text(reader, "PlayerName");
    row.CountryCode = text(reader, "CountryCode");
    row.CurrentWeeklyEarnings = reader.ReadInt("CurrentWeeklyEarnings");
    row.Rank = reader.ReadInt("Rank");
    row.AvatarURI = text(reader, "AvatarURI");
    row.CurrentMatchesPlayed = reader.ReadInt("CurrentMatchesPlayed");
    row.Trophies = reader.ReadUInt("Trophies");
    row.IsPlayer = row.PlayerId == ownID;
    return row;
}

FriendPanelData FriendPanelData::Read(IDeserialiser& reader) {
    FriendPanelData row;
    row.Name = text(reader, "PlayerName");
    row.CountryCode = text(reader, "CountryCode");
    row.Trophies = reader.ReadUInt("Trophies");
    row.FacebookAppScopeID = reader.Readlong("FacebookAppScopedID");
    row.PlayerId = text(reader, "PlayerId");
    row.AvatarURI = text(reader, "AvatarURI");
    return row;
}

}
