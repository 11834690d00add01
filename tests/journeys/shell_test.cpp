#include "tests/journeys/game_fixture.h"

namespace {

struct Shell : GameTest {};

TEST_F(Shell, OpensInTheMenuAndComesBackThere) {
    StartInMenu();
    End();
    Start();
    EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd)) << "the tutorial is over for good";
}

}
