/*
 * Turns the stats of a batter's and a bowler's card into the numbers that shape a shot. The
 * helpers subtract the bowler's stats from the batter's, so a positive difference favours the
 * batter. `BatterStats` then looks up a difference in the differentials table, to get the timing
 * window or the bonus force.
 */
#include "logic/game/ball/batting_action.h"
#include "engine/core/text.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include "tech/general/maths.h"

namespace Logic {

namespace {

const CardCharacterStatsEntry& entryOf(std::uint32_t card, std::uint32_t level) {
    const auto& entries = MetaData::Instance->CardCharacterStatsData.At(card)->Entries;
    // Level 1 is entry 0. Level 0 wraps around to a huge index, so `at` throws.
    return entries.at(level > entries.size() ? 0 : level - 1);
}

const DifferentialData& rowOf(std::int32_t difference) {
    const auto& rows = MetaData::Instance->AllDifferentialsData; // sorted by difference, the highest first
    // Takes the first row that isn't above the difference, so it relies on the descending order.
    // With rows 20, 10, 0 and -10, a difference of 15 gets row 10, and -30 gets the last row.
    for (const auto& row : rows)
        if (row->Diff <= difference) return *row;
    return *rows.at(rows.size() - 1);
}

}

namespace StatsToTimingWindowHelper {

std::int32_t GetSkillDifference(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel) {
    const auto difference = entryOf(batCardID, batLevel).BattingTiming - entryOf(bowlerCardID, bowlerLevel).BowlingAccuracy;
    Tech::Log::Info("Calculated stat difference as " + std::to_string(difference));
    return difference;
}

std::int32_t GetForceSkillDifference(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel) {
    return GetForceSkillDifference(entryOf(bowlerCardID, bowlerLevel), entryOf(batCardID, batLevel));
}

std::int32_t GetForceSkillDifference(const CardCharacterStatsEntry& bowler, const CardCharacterStatsEntry& batter) {
    const auto difference = batter.BattingPower - bowler.BowlingSkill;
    Tech::Log::Info("Calculated force difference as " + std::to_string(difference));
    return difference;
}

float GetCombinedDifferencePercentage(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel,
                                      bool bowlerSide) {
    const auto &bowler = entryOf(bowlerCardID, bowlerLevel), &batter = entryOf(batCardID, batLevel);
    const auto lead = batter.BattingTiming + batter.BattingPower - bowler.BowlingAccuracy - bowler.BowlingSkill;
    // A lead of 0 gives 0.5 to both sides. A lead of 30 gives the batter 90 / 120 = 0.75 and the
    // bowler 0.25. The limits take effect beyond a lead of 54 either way, and the two shares still
    // add up to 1.
    return Tech::Maths::Clamp(static_cast<float>((bowlerSide ? -lead : lead) + 60) / 120, 0.05f, 0.95f);
}

}

float BatterStats::GetCurrentTimingRange(std::int32_t skillDifference) {
    const float seconds = rowOf(skillDifference).TimingValue;
    Tech::Log::Info("BatterStats.GetCurrentTimingRange=> Calculated timing range at " + Engine::ToText(seconds));
    return seconds;
}
float BatterStats::GetBonusForceForStats(std::int32_t skillDifference) { return rowOf(skillDifference).ForceValue; }

}
