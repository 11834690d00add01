/*
 * Checks how many bags a run total wins: one for each of the five ascending targets that it equals
 * or exceeds, so 57 wins two and 58 three.
 */
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/meta/records/events.h"
#include <gtest/gtest.h>

TEST(LimitedAttemptPrizeTest, AScoreWinsABagForEachTargetThatItReaches) {
    Logic::LimitedAttemptData event(1);
    event.RewardTarget1 = 30, event.RewardTarget2 = 45, event.RewardTarget3 = 58, event.RewardTarget4 = 68, event.RewardTarget5 = 77;
    for (const auto& [runs, bags] : {std::pair(-6, 0), {29, 0}, {30, 1}, {57, 2}, {58, 3}, {76, 4}, {77, 5}, {90, 5}})
        EXPECT_EQ(Logic::LimitedAttemptPrize::ReachedWith(runs, event), bags) << runs;
}
