#include "logic/game/connection/over_verdict.h"
#include <gtest/gtest.h>

using namespace Logic;

/// One case for each line of the table in over_verdict.h. Conditions that don't matter in a line have values that would suggest a different verdict.
TEST(StalledOverTest, TheVerdictDependsOnTheProgressOfBothSides) {
    using enum OverStage;
    using enum OverVerdict;
    const struct {
        StalledOver Over;
        OverVerdict Verdict;
    } lines[] = {
        {{Batting, Ready, true, true, true, true}, Lose},
        {{Batted, Batting, true, true, true, true}, WaitForOpponent},
        {{Batted, Batting, true, true, false, false}, Win},
        {{Batted, Batted, true, true, true, true, true}, AskAgain},
        {{Batted, Ready, true, false, true, false, false}, AskAgain},
        {{Batted, Ready, true, false, true, false, true}, Lose},
        {{Ready, Batting, true, true, true, true}, WaitForOpponent},
        {{Ready, Batting, true, true, false, false}, Win},
        {{Ready, Batted, true, true, false, false}, WaitForOpponent},
        {{Ready, Batted, true, true, true, true}, Win},
        {{Ready, Ready, true, false, false, false}, AskAgain},
        {{Ready, Ready, false, true, true, true}, GoOn},
    };
    for (const auto& line : lines) EXPECT_EQ(Judge(line.Over), line.Verdict) << "wrong verdict on a stalled over, table line " << &line - lines + 1;
}
