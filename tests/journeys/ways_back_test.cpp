// Checks that the player can continue after an exception before, during or after a match. Has one case for each kind of exception, while
// `faults_test.cpp` throws exceptions at all points.
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/opponents/bot_game_creator.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/way_home.h"
#include "view/core/game_globals.h"
#include "view/game/server_manager.h"

using Logic::FrontEndScreenType;
using Logic::Globals;

namespace {

bool isOn(FrontEndScreenType screen) { return Logic::CurrentFrontEndScreen() == screen && !WayHome::IsCovered(); }
bool isInMenu() { return isOn(FrontEndScreenType::MainMenu); }
bool isOnEventsPage() { return isOn(FrontEndScreenType::LimitedAttempt); }
bool isToldOfFailedDownload() { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::OKError) && !WayHome::IsCovered(); }
bool isRewarded() { return GameTest::IsAt(Logic::GameScreenType::GameRewards); }
std::uint32_t attemptsLeft() { return Logic::Saved<Logic::LimitedAttemptDataModel>()->AttemptsRemaining; }
/// The first matches are against scripted opponents, whose cricketers needn't be downloaded.
void needCricketers() { Logic::Saved<Logic::StatsDataModel>()->TotalMatches = Logic::BotGameCreator::MatchesAgainstControlledBots; }

struct Case {
    const char* Name;
    const char* Place; // of the exception, as for `Fault`
    int Time; // how often the game must have reached the place
    bool IsEvent;
    /// Returns whether the screen or pop-up that must follow the exception is open.
    bool (*IsThere)();
    void (*Begin)() = [] {};
};

struct WaysBack : GameTest, testing::WithParamInterface<Case> {};
/// The parameters are those of `Fault`.
struct FirstMatch : GameTest, testing::WithParamInterface<std::pair<const char*, int>> {};
}

TEST_P(WaysBack, TheNextMatchCanBePlayedAfterAnException) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    const auto& one = GetParam();
    StartInMenu();
    one.Begin();
    const auto before = attemptsLeft();
    {
        const Fault fault(one.Place, one.Time);
        Host::Robot robot(40, 1, one.IsEvent);
        const auto hasHappened = [&] { return fault.HasHappened(); };
        ASSERT_TRUE(PlayUntil(robot, hasHappened, 400)) << Engine::Ui::Read();
    }
    ASSERT_TRUE(Engine::Ui::StepUntil(one.IsThere, 30)) << Engine::Ui::Read();
    Wait(1);
    EXPECT_TRUE(one.IsThere()) << "the screen that opened after the exception was replaced within a second";
    EXPECT_EQ(attemptsLeft(), before) << "the exception has cost the player an attempt at the event";
    EXPECT_NE(Faults, "");
    Faults.clear();
    if (one.IsEvent) PressBack(); // on the event's page, the robot would start another attempt instead of a match
    EXPECT_TRUE(WayHome::LeadsToMatch());
}
INSTANTIATE_TEST_SUITE_P(
    All, WaysBack,
    testing::Values(Case{"DownloadingTheStadium", "loadScene content_download_manager.cpp", 2, false, isToldOfFailedDownload},
                    Case{"DownloadingTheCricketers", "loadTemplates content_download_manager.cpp", 3, false, isToldOfFailedDownload, needCricketers},
                    Case{"TheMatchsSection", "LoadAsync game_section.cpp", 2, false, isInMenu},
                    Case{"TheMenu", "LoadAsync front_end_section.cpp", 1, false, isInMenu},
                    Case{"StartingAnEvent", "StartLimitedAttempt limited_attempt_game_entry.cpp", 3, true, isOnEventsPage},
                    Case{"DownloadingAnEventsStadium", "loadScene content_download_manager.cpp", 1, true, isOnEventsPage},
                    Case{"AnEventsSection", "LoadAsync game_section.cpp", 2, true, isOnEventsPage},
                    Case{"AnEventsMatch", "OnLimitedAttemptSectionLoaded limited_attempt_game_entry.cpp", 3, true, isOnEventsPage},
                    Case{"TheResult", "CalculateRewards game_rewards_handler.cpp", 2, false, isRewarded}),
    [](const auto& one) { return std::string(one.param.Name); });

/// After an exception in the first match, all later matches used to wait for lessons that only the first match has, or a lesson covered the result.
TEST_P(FirstMatch, TheNextMatchCanBePlayedAfterAnExceptionInTheFirstMatch) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    const auto balls = [] { return Logic::Saved<Logic::StatsDataModel>()->TotalBallsFaced; };
    Start();
    {
        const Fault fault(GetParam().first, GetParam().second);
        Host::Robot robot(40, 1);
        const auto hasHappened = [&] { return fault.HasHappened(); };
        ASSERT_TRUE(PlayUntil(robot, hasHappened, 600)) << Engine::Ui::Read();
    }
    const auto faced = balls();
    EXPECT_TRUE(WayHome::LeadsToMatch());
    EXPECT_GT(balls(), faced) << "after an exception in the first match, no ball could be played in the next match";
    Faults.clear();
}
INSTANTIATE_TEST_SUITE_P(All, FirstMatch,
                         testing::Values(std::pair("checkConnection game_disconnection_handler.cpp", 2),
                                         std::pair("SelectBowlersForOver human_player_view.cpp", 4),
                                         std::pair("pauseForLesson human_player_view.cpp", 11))); // thrown after the player has closed the lesson

TEST_F(GameTest, IfAnEventMatchFailsToStartTheEventsMenuOpensEvenIfDisconnectingThrows) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    StartInMenu();
    Host::Robot robot(40, 1, true);
    const Fault fault("StartLimitedAttempt limited_attempt_game_entry.cpp", 3);
    bool isListening = false;
    const auto hasFailed = [&] {
        const auto server = View::GameGlobals::ServerManager->Server;
        if (server && !std::exchange(isListening, true)) On(server->Disconnected, [] { throw std::runtime_error("thrown while disconnecting"); });
        return fault.HasHappened();
    };
    ASSERT_TRUE(PlayUntil(robot, hasFailed, 400)) << "the robot hasn't started the event's match\n" << Engine::Ui::Read();
    EXPECT_TRUE(Engine::Ui::StepUntil(isOnEventsPage)) << Engine::Ui::Read();
    EXPECT_NE(Faults.find("thrown while disconnecting"), Faults.npos);
    Faults.clear();
}

/// Throws an exception at each point of the coroutine that reloads the save, in turn.
TEST_F(GameTest, AnExceptionWhileTheSaveIsReloadedDoesntBlockTheMenu) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    StartInMenu();
    for (int step = 1;; ++step) {
        SCOPED_TRACE(step);
        const Fault fault("load remote_save_player_data.cpp", step);
        BeAway(60);
        ++Logic::Saved<Logic::StatsDataModel>()->TotalSixes;
        Globals::RemotePlayerData->SaveAsync(); // the reload waits for this save
        Wait(1);
        ASSERT_TRUE(Engine::Ui::StepUntil([] { return WayHome::Retries(), isInMenu(); }, 60)) << Engine::Ui::Read();
        if (!fault.HasHappened()) {
            EXPECT_GT(step, 1) << "the coroutine that reloads the save has another name";
            break;
        }
        Faults.clear();
    }
}

/// An exception would also stop the caller, which may be about to send a purchase to the store.
TEST_F(GameTest, AnExceptionInAPopUpDoesntReachTheCodeThatOpensThePopUp) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    StartInMenu();
    for (const int step : {1, 2}) {
        const Fault fault("show pop_ups.cpp", step);
        EXPECT_NO_THROW(EXPECT_TRUE(Globals::PopUps->Show(Logic::PopUpScreenType::Waiting)->IsDeleted())) << step;
        EXPECT_TRUE(fault.HasHappened());
    }
    Faults.clear();
}
