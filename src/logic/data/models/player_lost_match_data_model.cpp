/*
 * Stores what an unfinished match cost the player and who his opponent was, and clears this again.
 * The fees are copied in when the match is entered.
 */
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic {

void PlayerLostMatchDataModel::Serialise(ISerialiser& serialiser) {
    serialiser.WriteInt(EntryFee, "EntryFee");
    serialiser.WriteInt(TrophyFee, "TrophyFee");
    BaseDataModel::Serialise(serialiser);
    serialiser.WriteUInt(static_cast<std::uint32_t>(OpponentType), "OpponentType");
}

void PlayerLostMatchDataModel::Deserialise(IDeserialiser& deserialiser) {
    // The fees come before the version, so reading them can't depend on `DeserialisedVersion`.
    EntryFee = deserialiser.ReadInt("EntryFee");
    TrophyFee = deserialiser.ReadInt("TrophyFee");
    BaseDataModel::Deserialise(deserialiser);
    // Version 1 saves have no opponent type; the field then keeps its value, `None` in a new
    // model.
    if (DeserialisedVersion >= 2) OpponentType = static_cast<MatchmakingResult>(deserialiser.ReadUInt("OpponentType"));
}

void PlayerLostMatchDataModel::SetMatchEntered(const Stadium& stadium, int trophies, MatchmakingResult result) {
    EntryFee = static_cast<int>(stadium.EntryFee);
    TrophyFee = trophies;
    OpponentType = result;
}

void PlayerLostMatchDataModel::ClearMatchLostData() {
    // An `EntryFee` of 0 is what makes `HasLostMatchRecorded` return false.
    EntryFee = TrophyFee = 0;
    OpponentType = MatchmakingResult::None;
}

}
