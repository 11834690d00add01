#pragma once
#include "logic/meta/records/stadium.h"
#include "engine/core/files.h"

namespace Logic {

/// Which opponent a player looks for. The amounts are percentages of the trophies.
struct MatchmakingData {
    std::uint32_t StadiumID = 0, TargetTrophyCount = 0;
    std::int16_t TrophySearchAmountAboveTarget = 0, TrophySearchAmountBelowTarget = 0;
    std::int16_t FirstSearchSweepModifier = 0, SecondSearchSweepModifier = 0;

    /// How far to search follows from the player's highest stadium, not from that of the match.
    static MatchmakingData CreateFromStadiumData(const Stadium& stadium, const Stadium& highestStadium, std::uint32_t playerTrophyCount);
    Engine::Bytes ToBytes() const;
    static MatchmakingData FromBytes(const Engine::Bytes& bytes);
    std::string ToString() const;
    bool operator==(const MatchmakingData&) const = default;
};

}
