#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/data/model.h"

namespace Logic {

struct Stadium;

/// The fees of a match that the player has entered but not finished. Saved, so that the menu can inform him after a restart.
class PlayerLostMatchDataModel : public BaseDataModel {
public:
    /// 0: no open match.
    int EntryFee = 0;
    /// Trophies that were taken. Below the stadium's usual loss if the player had too few there, or already all of them.
    int TrophyFee = 0;
    MatchmakingResult OpponentType = MatchmakingResult::None;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "playerlostmatch"; }
    /// Writes the version as the third field, because all existing saves have it there.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    // None of the functions in this group saves.
    void SetMatchEntered(const Stadium& stadium, int trophies, MatchmakingResult result);
    void SetMatchCompleted() { ClearMatchLostData(); }
    void ClearMatchLostData();
    bool HasLostMatchRecorded() const { return EntryFee != 0; }
};

}
