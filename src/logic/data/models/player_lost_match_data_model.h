#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/data/model.h"

namespace Logic {

struct Stadium;

/// The fees of a match that the player has entered but not finished. Saved, so that the menu can inform him of the loss after a restart.
class PlayerLostMatchDataModel : public BaseDataModel {
public:
    /// Coins that the player has paid for the unfinished match; 0: no unfinished match.
    int EntryFee = 0;
    /// Number of trophies taken at the start of the match. Lower than the stadium's `TrophiesLoss` if the player had fewer trophies at this stadium,
    /// and 0 if he had already earned all of the stadium's trophies.
    int TrophyFee = 0;
    MatchmakingResult OpponentType = MatchmakingResult::None;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "playerlostmatch"; }
    /// Writes the version as the third field, because all existing saves have this order.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    // None of the functions in this group saves.
    void SetMatchEntered(const Stadium& stadium, int trophies, MatchmakingResult result);
    void SetMatchCompleted() { ClearMatchLostData(); }
    void ClearMatchLostData();
    bool HasLostMatchRecorded() const { return EntryFee != 0; }
};

}
