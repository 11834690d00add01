/*
 * Checks the verdict on a loaded save against a table of cases. In it, `HasBegun` leads to
 * `ReadAgain`, `Waits` to `TakeOver` only in the menus with the flag false, and `None` to
 * `LeaveAlone` only in a match with the flag true.
 */
#include "logic/data/remote/load_verdict.h"
#include <gtest/gtest.h>

using namespace Logic;

/// A line of the table each, with what it leaves open set against its verdict.
TEST(LoadVerdictTest, FollowsWhatWasSavedHereAndWhoHasPlayedElsewhere) {
    using enum LoadVerdict;
    const struct {
        LoadedSave Save;
        LoadVerdict Verdict;
    } lines[] = {
        {{OwnSave::HasBegun, Doubt::InMenus, false}, ReadAgain},
        {{OwnSave::HasBegun, Doubt::InMatch, true}, ReadAgain},
        {{OwnSave::Waits, Doubt::InMenus, false}, TakeOver},
        {{OwnSave::Waits, Doubt::InMenus, true}, ReadAgain},
        {{OwnSave::Waits, Doubt::InMatch, false}, ReadAgain},
        {{OwnSave::Waits, Doubt::None, false}, ReadAgain},
        {{OwnSave::None, Doubt::InMatch, true}, LeaveAlone},
        {{OwnSave::None, Doubt::InMatch, false}, TakeOver},
        {{OwnSave::None, Doubt::InMenus, true}, TakeOver},
        {{OwnSave::None, Doubt::None, true}, TakeOver},
    };
    // `line` refers into the array, so the pointer difference gives its row, counted from 1.
    for (const auto& line : lines) EXPECT_EQ(JudgeLoad(line.Save), line.Verdict) << "line " << &line - lines + 1;
}
