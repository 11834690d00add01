#pragma once
#include "logic/meta/records/cards.h"

namespace View {

/// What a card can do, as players read it everywhere: a number, and how full a bar is.
struct CardStat {
    std::int32_t Logic::CardCharacterStatsEntry::*Value;
    int Most = 100, Unit = 1;

    int NumberOf(const Logic::CardCharacterStatsEntry& card) const { return card.*Value / Unit; }
    float ShareOf(const Logic::CardCharacterStatsEntry& card) const { return static_cast<float>(card.*Value) / static_cast<float>(Most); }
};

namespace CardStats {
using Entry = Logic::CardCharacterStatsEntry;
inline constexpr CardStat Power{&Entry::BattingPower}, Timing{&Entry::BattingTiming}, Skill{&Entry::BowlingSkill}, Accuracy{&Entry::BowlingAccuracy},
    Variation{&Entry::BowlingVariation, 80, 10}; // read as the number of his deliveries
}

}
