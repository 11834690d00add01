#include "host/open_screen.h"
#include "tests/journeys/game_fixture.h"
#include "tests/journeys/hardships.h"

/// The parameter is the index of a language. Hindi is tested in the partner's edition, where players can choose it.
struct EveryScreen : GameTest, testing::WithParamInterface<int> {};

/// Finds errors even in screens that no other test opens.
TEST_P(EveryScreen, OpensInEachStateWithReadableTextsAndLargeEnoughButtons) {
    Engine::Edition::Set(false, GetParam() == Engine::Language::Hindi);
    StartInMenu();
    Engine::Language::Select(GetParam());
    std::set<std::string> known;
    for (const auto& name : Host::ScreensToOpen()) {
        const auto opened = Host::OpenScreen(name);
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return opened->IsDeleted(); })) << name << " did not open";
        EXPECT_FALSE(opened->HasBrokenOff()) << name;
        EXPECT_NE(Engine::Ui::Read(), "") << name << " shows nothing";
        EXPECT_EQ(std::exchange(Faults, ""), "") << name;
        for (const auto& one : Hardships::OnEveryPhone())
            if (known.insert(one).second) ADD_FAILURE() << name << ": " << one;
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryScreen, testing::Values(Engine::Language::English, Engine::Language::Hindi),
                         [](const auto& which) { return which.param == Engine::Language::English ? "English" : "Hindi"; });
