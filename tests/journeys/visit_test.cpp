// Plays matches and events, and searches for an opponent, in one session. None of these may influence the next match or event.
#include "host/robot.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"

using namespace Engine;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

struct Visit : GameTest {
    // random error of the robot's taps in milliseconds. `Misses`: too large to hit a ball; `Steady`: no error
    static constexpr double Misses = 100'000, Steady = 0;

    static bool IsInMenus() { return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd && !Globals::SectionController->IsTransitioning(); }
    static bool IsSeen(FrontEndScreenType screen) {
        return IsInMenus() && Logic::CurrentFrontEndScreen() == screen && !Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene();
    }
    static bool WaitUntilSeen(FrontEndScreenType screen) {
        return Ui::StepUntil([screen] { return IsSeen(screen); });
    }
    static bool IsBatting() {
        const auto runner = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
        return runner && runner->GameModel.CurrentTurn == 2;
    }
    /// Plays a match or an event, until the menus are open again. Returns the last texts of the result screen.
    std::string Play(double scatter, bool isEvent = false, const std::function<void()>& whenHeBats = {}) {
        Host::Robot robot(scatter, 1, isEvent);
        std::string result;
        bool hasBatted = false;
        for (int frame = 0; frame < 30 * 600 && !(hasBatted && IsInMenus()); ++frame) {
            robot.Step();
            App::Step(1 / 30.f);
            if (IsBatting() && !std::exchange(hasBatted, true) && whenHeBats) whenHeBats();
            if (const auto panel = Scenes::Find("HeadToHeadGameRewardsScreen"); panel && panel.IsActiveInScene()) result = Ui::Read();
        }
        EXPECT_TRUE(hasBatted && IsInMenus()) << "hangs at\n" << Ui::Read();
        return result;
    }
    /// The player leaves the app for so long that he loses the match.
    static void LoseMatch() { BeAway(31); }
};

}

TEST_F(Visit, AMatchDoesntInfluenceTheNextMatchOrEventOfTheSameSession) {
    constexpr const char* NewStadium = "New stadium: ";
    StartInMenu();
    Logic::MetaData::Instance->ParsedConstantData->MinimumRecommendedBuild = "99.0"; // the menu announces this update, and then checks nothing else
    Play(Steady, false, LoseMatch);
    EXPECT_FALSE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
    ASSERT_TRUE(WaitFor(PopUpScreenType::SoftUpdate));

    Play(Misses, true); // too few runs for a kit bag
    ASSERT_TRUE(Ui::StepUntil([] { return IsSeen(FrontEndScreenType::MainMenu) || IsSeen(FrontEndScreenType::LimitedAttempt); }));
    EXPECT_TRUE(IsSeen(FrontEndScreenType::LimitedAttempt)) << "after the event's match, the main menu opened instead of the event's menu";
    PressBack();
    ASSERT_TRUE(WaitUntilSeen(FrontEndScreenType::MainMenu));

    const int almost = static_cast<int>(Logic::MetaData::Instance->StadiumAt(2)->TrophyUnlock) - 1;
    Logic::Saved<Logic::StadiumsDataModel>()->EarnedTrophiesForStadiums.front() = almost;
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::Trophies).Value = almost;
    const auto won = Play(Steady);
    EXPECT_NE(won.find(NewStadium), std::string::npos) << won;
    ASSERT_TRUE(WaitUntilSeen(FrontEndScreenType::LevelSelect));
    const auto next = Play(Steady, false, LoseMatch); // this must not influence the next event
    EXPECT_NE(next.find("Not this time"), std::string::npos) << next;
    EXPECT_EQ(next.find(NewStadium), std::string::npos) << next;

    for (const auto& stadium : Logic::MetaData::Instance->AllStadiums) {
        stadium->BotFallbackMin = 1;
        stadium->BotFallbackMax = 0;
        stadium->NoOpponentMax = 2;
    }
    Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 10; // from now on, the player would meet other people, but no other player is searching
    Host::Robot robot(Steady, 1);
    ASSERT_TRUE(Ui::StepUntil([&] { return Globals::PopUps->IsShowing(PopUpScreenType::TryAgain) || (robot.Step(), false); }, 60));
    PressBack();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));

    Play(Steady, true);
    EXPECT_TRUE(WaitUntilSeen(FrontEndScreenType::LimitedAttemptGachaReward));
}

/// The screen that opens after a failed attempt must not depend on what the player has played before.
TEST_F(Visit, IfAnEventMatchCantBeLoadedTheEventsMenuOpens) {
    StartInMenu();
    const auto match = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    Host::Robot robot(Steady, 1, true);
    const auto step = [&] { robot.Step(); };
    ASSERT_TRUE(Ui::StepUntil([&] { return step(), match->GameRunner != nullptr; }, 60));
    match->GameRunner->HumanPlayerView->CurrentOpponentBowlerID = 9999; // an unknown card, so loading its cricketer fails
    ASSERT_TRUE(Ui::StepUntil([&] { return step(), !IsInMenus(); }, 60));
    ASSERT_TRUE(Ui::StepUntil(IsInMenus, 60));
    EXPECT_TRUE(WaitUntilSeen(FrontEndScreenType::LimitedAttempt));
    Faults.clear();
}
