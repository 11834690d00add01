#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/data/model.h"

namespace Logic {

struct Stadium;

/// The fees of a match that the player has entered but not finished. Saved, so that the menu can inform him of the loss after a restart.
class PlayerLostMatchDataModel : public BaseDataModel {
public:
    /// Entry fee of the unfinished match, in coins; 0: no unfinished match.
    int EntryFee = 0;
    /// Number of trophies taken from the player at the start of the match. Normally the stadium's `TrophiesLoss`; less if he had fewer trophies
    /// there; 0 if he had already earned all trophies of the stadium.
    int TrophyFee = 0;
    MatchmakingResult OpponentType = MatchmakingResult::None;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "playerlostmatch"; }
    /// Writes the version as the third field, because all existing saves have this order.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    // These functions don't save their changes.
    void SetMatchEntered(const Stadium& stadium, int trophies, MatchmakingResult result);
    void SetMatchCompleted() { ClearMatchLostData(); }
    void ClearMatchLostData();
    bool HasLostMatchRecorded() const { return EntryFee != 0; }
};

}
