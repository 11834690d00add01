#pragma once
#include "engine/core/files.h"
#include "logic/meta/records/stadium.h"

namespace Logic {

/// Criteria for the search for an opponent. The `Amount` fields say by how many percent an opponent may have more or fewer trophies.
struct MatchmakingData {
    std::uint32_t StadiumID = 0, TargetTrophyCount = 0;
    std::int16_t TrophySearchAmountAboveTarget = 0, TrophySearchAmountBelowTarget = 0;
    std::int16_t FirstSearchSweepModifier = 0, SecondSearchSweepModifier = 0;

    /// `stadium`: where the match takes place. `highestStadium`: the highest stadium that the player has unlocked; it determines the search range.
    static MatchmakingData CreateFromStadiumData(const Stadium& stadium, const Stadium& highestStadium, std::uint32_t playerTrophyCount);
    Engine::Bytes ToBytes() const;
    static MatchmakingData FromBytes(const Engine::Bytes& bytes);
    std::string ToString() const;
    bool operator==(const MatchmakingData&) const = default;
};

}
