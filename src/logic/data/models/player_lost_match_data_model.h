#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/data/model.h"

namespace Logic {

struct Stadium;

/// The fees of a match that was entered and not finished. Survives the app's end, so that the next visit can tell the player.
class PlayerLostMatchDataModel : public BaseDataModel {
public:
    /// 0: no open match.
    int EntryFee = 0;
    /// What was taken: at a new or a full stadium less than its usual loss.
    int TrophyFee = 0;
    MatchmakingResult OpponentType = MatchmakingResult::None;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "playerlostmatch"; }
    /// The version comes third, as in every stored copy.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    // None of them saves.
    void SetMatchEntered(const Stadium& stadium, int trophies, MatchmakingResult result);
    void SetMatchCompleted() { ClearMatchLostData(); }
    void ClearMatchLostData();
    bool HasLostMatchRecorded() const { return EntryFee != 0; }
};

}
