#include "host/open_screen.h"
#include "tests/journeys/game_fixture.h"

/// So that whoever breaks a screen hears of it, also where no other test goes there.
TEST_F(GameTest, EveryScreenAndPopUpOpensInEachOfItsStates) {
    StartInMenu();
    for (const auto& name : Host::ScreensToOpen()) {
        const auto opened = Host::OpenScreen(name);
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return opened->IsDeleted(); })) << name << " did not open";
        EXPECT_FALSE(opened->HasBrokenOff()) << name;
        EXPECT_NE(Engine::Ui::Read(), "") << name << " shows nothing";
        EXPECT_EQ(std::exchange(Faults, ""), "") << name;
    }
}
