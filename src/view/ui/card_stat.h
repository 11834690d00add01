#pragma once
#include "logic/meta/records/cards.h"

namespace View {

/// A value of a card's statistics, as shown to players: a number, and how full its bar is.
struct CardStat {
    std::int32_t Logic::CardCharacterStatsEntry::*Value;
    int Most = 100, Unit = 1;

    int NumberOf(const Logic::CardCharacterStatsEntry& card) const { return card.*Value / Unit; }
    float ShareOf(const Logic::CardCharacterStatsEntry& card) const { return static_cast<float>(card.*Value) / static_cast<float>(Most); }
};

namespace CardStats {
using Entry = Logic::CardCharacterStatsEntry;
inline constexpr CardStat Power{&Entry::BattingPower}, Timing{&Entry::BattingTiming}, Skill{&Entry::BowlingSkill}, Accuracy{&Entry::BowlingAccuracy},
    Variation{&Entry::BowlingVariation, 80, 10}; // players see the number of different deliveries that the bowler can bowl: the value divided by 10
}

}
