// Tests cups (campaigns), events and league weeks that end while the player does something else. He must keep his prizes, a match that he has begun
// must count, and all buttons must still work.
#include "engine/ui/text.h"
#include "host/robot.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/date_time_utility.h"
#include "tests/journeys/game_fixture.h"
#include "view/core/game_globals.h"
#include "view/core/quenbar_debug.h"

using namespace Engine;
using Logic::FrontEndScreenType;
using Logic::Globals;
using View::GameGlobals;

namespace {

struct EndingTest : GameTest {
    static Logic::CampaignDataModel& Cup() { return *Logic::Saved<Logic::CampaignDataModel>(); }
    static Logic::LimitedAttemptDataModel& Event() { return *Logic::Saved<Logic::LimitedAttemptDataModel>(); }
    static Ref<Logic::ClientGameRunner> Match() { return Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; }
    static void Play(Host::Robot& robot, const std::function<bool()>& isOver) {
        for (int frame = 0; frame < 30 * 600 && !isOver(); ++frame) {
            robot.Step();
            App::Step(1 / 30.f);
        }
        ASSERT_TRUE(isOver());
    }
    static void Press(const std::string& button, FrontEndScreenType leadsTo) {
        PressButton(button);
        ASSERT_TRUE(WaitFor(leadsTo)) << button;
        Wait(0.5f);
    }
    static bool IsShown(const std::string& name, const char* below = "") {
        const auto object = *below ? Scenes::Find(name).Child(below) : Scenes::Find(name);
        return object.Exists() && object.IsActiveInScene();
    }
    /// Jumps to one hour before the event's end. This hour contains no local midnight, which would refresh the shop.
    static void GoToLastHour() { Clock::Jump(Event().GetEventFinishTime().TotalSeconds() - 3600); }
};

/// What the player does when the event ends, and how many seconds after its end the test continues.
struct EndOfEvent {
    const char* Name;
    bool HasBegunToBat;
    double SecondsAfter;
};
struct EventEndTest : EndingTest, testing::WithParamInterface<EndOfEvent> {};

}

TEST_P(EventEndTest, AnAttemptThatBeganBeforeTheEventEndedStillCounts) {
    StartInMenu();
    const auto event = Event().GetCurrentActiveLimitedAttemptData();
    const auto before = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    Host::Robot robot(20, 1, true);
    const auto& lobby = *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>();
    Play(robot, [&] {
        return GetParam().HasBegunToBat ? Match() && Match()->GameModel.GetTotalBallsRemaining() == 5 : lobby.ActiveLimitedAttemptData == event;
    });
    Clock::Jump(Event().GetEventFinishTime().TotalSeconds() + GetParam().SecondsAfter);
    Play(robot, [&] { return robot.IsOver(); });

    const auto isGiven = [&] { return Event().RewardIDReadyToCollect == 0 && Globals::ConsumablesManager->GetSoftCurrencyAmount() > before; };
    EXPECT_TRUE(Ui::StepUntil(isGiven)) << "the kit bags earned in the event weren't given; reward id: " << Event().RewardIDReadyToCollect;
    EXPECT_TRUE(Ui::StepUntil([] { return Ui::Press("NextButton"), IsAt(FrontEndScreenType::MainMenu); }, 60));
    Wait(3);
    const auto next = Event().GetCurrentActiveLimitedAttemptData();
    EXPECT_NE(next, event);
    if (!next) return;
    EXPECT_EQ(Event().AttemptsRemaining, next->DefaultAttempts);
    EXPECT_EQ(Event().HighestScore, 0);
}
INSTANTIATE_TEST_SUITE_P(Ends, EventEndTest,
                         testing::Values(EndOfEvent{"WhileItIsLoading", false, 1}, EndOfEvent{"WhileThePlayerBats", true, 1},
                                         EndOfEvent{"AndTheNextOneHasBegun", true, 2.5 * 24 * 3600}),
                         [](const auto& one) { return std::string(one.param.Name); });

TEST_F(EndingTest, TheShopHidesAnEventThatHasEndedWhileThePhoneWasLocked) {
    StartInMenu();
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 10; // otherwise the event's card isn't on sale yet
    GoToLastHour();
    Press("StoreButton", FrontEndScreenType::Shop);
    ASSERT_TRUE(IsShown("ShopScreen", "Page/Content/LimitedAttemptPanel"));
    App::Pause(true);
    Clock::Advance(3600);
    App::Pause(false);
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu, 60));
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    Press("StoreButton", FrontEndScreenType::Shop);
    EXPECT_FALSE(IsShown("ShopScreen", "Page/Content/LimitedAttemptPanel"));
    PressBack();
    Wait(0.5f);
    Press("PlayButton", FrontEndScreenType::LevelSelect);
}

TEST_F(EndingTest, OpenMenusAreUpdatedWhenAnEventBeginsOrEnds) {
    StartInMenu();
    const auto wait = [](double seconds) {
        Clock::Jump(seconds);
        Event().ServerDateString = Clock::UtcNow().ToText("dd/MM/yyyy");
        Wait(11); // the menu's event bar updates every 10 s
    };
    // the bar alternates between event and cup
    const auto isInBar = [] { return Ui::StepUntil([] { return IsShown("limitedAttemptEventButton"); }, 20); };
    const auto runs = [] { return IsShown("Event", "LimitedAttemptSceneObject/LimitedAttemptActiveSceneObject"); };
    GoToLastHour();
    EXPECT_TRUE(isInBar());
    wait(3600);
    EXPECT_FALSE(isInBar());
    const auto announced = Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData();
    ASSERT_TRUE(announced);
    wait((announced->StartDate - Clock::UtcNow()).TotalSeconds());
    EXPECT_TRUE(isInBar());

    GoToLastHour();
    Press("PlayButton", FrontEndScreenType::LevelSelect);
    ASSERT_TRUE(Ui::Press("LimitedAttemptButton"));
    Wait(1);
    ASSERT_TRUE(runs());
    wait(3600);
    EXPECT_FALSE(runs());
    EXPECT_FALSE(IsShown("LimitedAttemptButton"));
    EXPECT_TRUE(IsShown("Event", "LimitedAttemptSceneObject/LimitedAttemptPreviewSceneObject"));
    wait((Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData()->StartDate - Clock::UtcNow()).TotalSeconds());
    EXPECT_TRUE(runs());
    Press(Scenes::Find("Event").Child("LimitedAttemptSceneObject/LimitedAttemptActiveSceneObject/LimitedAttemptsSelectButton").Path(),
          FrontEndScreenType::LimitedAttempt);
}

TEST_F(EndingTest, TheMenuShowsTheNextCupWhenACupEnds) {
    StartInMenu();
    GameGlobals::Debug->DisableTutorial = false; // `true` would also suppress the announcement of cups
    Logic::MetaData::Instance->AllLimitedAttemptData.clear(); // so that the bar shows only the cup
    Wait(11);
    const auto name = [] { return Scenes::Find("CampaignNameText").Get<Text>()->Value(); };
    const auto cup = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    ASSERT_EQ(name(), Language::Get(cup->Name));
    Cup().CurrentTotalRuns = 30;
    Clock::Advance((Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat(cup->EndDate) - Clock::UtcNow()).TotalSeconds() + 1);
    Wait(11);
    const auto now = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    ASSERT_TRUE(now && now != cup);
    EXPECT_EQ(name(), Language::Get(now->Name));
    EXPECT_TRUE(Scenes::Find("CampaignRunsProgressText").Get<Text>()->Value().starts_with("0 / "));
    EXPECT_TRUE(Globals::PopUps->IsShowing(Logic::PopUpScreenType::Campaign)) << "no pop-up has announced the next cup after a cup has ended";
}

TEST_F(EndingTest, TheNextCupIsAnnouncedIfACupEndsWhileItsMapIsOpen) {
    StartInMenu();
    GameGlobals::Debug->DisableTutorial = false; // `true` would suppress some announcements of cups
    ASSERT_TRUE(GoTo(FrontEndScreenType::Campaign));
    const auto cup = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    Clock::Advance((Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat(cup->EndDate) - Clock::UtcNow()).TotalSeconds() + 1);
    EXPECT_TRUE(WaitFor(Logic::PopUpScreenType::Campaign));
    EXPECT_NE(Cup().ActiveCampaignID, cup->ID);
}

TEST_F(EndingTest, AMatchCountsForTheLeagueWeekInWhichItBegan) {
    StartInMenu();
    Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasSeenLeagueReveal = true;
    const auto week = [] { return Logic::Saved<Logic::LeagueDataModel>(); };
    week()->CurrentWeeklyEarnings = 50000;
    week()->CurrentMatchesPlayed = 4;
    Host::Robot robot(40, 1);
    Play(robot, [] { return Match() && Match()->GameModel.GetTotalBallsRemaining() > 0 && Logic::CurrentSectionType() == Logic::SectionType::Game; });
    Clock::Jump((week()->LeagueEndDate - Clock::UtcNow()).TotalSeconds() + 1);
    Play(robot, [&] { return robot.IsOver(); });
    EXPECT_TRUE(WaitFor(FrontEndScreenType::LeagueReward));
    EXPECT_GT(week()->PreviousWeekEarnings, 50000u);
    EXPECT_EQ(week()->LeagueID, 2u);
}

TEST_F(EndingTest, ACupThatBeginsDuringAMatchIsAnnouncedAfterTheMatch) {
    StartInMenu();
    GameGlobals::Debug->DisableTutorial = false; // `true` would also suppress the announcement of cups
    const auto old = Cup().ActiveCampaignID;
    const auto cup = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    constexpr double LastHour = 3600; // before the cup's end; `Advance` would end the match
    Clock::Advance((Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat(cup->EndDate) - Clock::UtcNow()).TotalSeconds() - LastHour);
    Host::Robot robot(40, 1);
    Play(robot, [] { return Match() && Match()->GameModel.GetTotalBallsRemaining() > 0 && Logic::CurrentSectionType() == Logic::SectionType::Game; });
    Clock::Jump(LastHour + 60);
    Play(robot, [&] { return robot.IsOver(); });
    EXPECT_TRUE(WaitFor(Logic::PopUpScreenType::Campaign, 60));
    EXPECT_NE(Cup().ActiveCampaignID, old);
    EXPECT_EQ(Cup().CurrentTotalRuns, 0);
    Wait(1);
    ASSERT_TRUE(Ui::Press("ConfirmationButton"));
    EXPECT_TRUE(WaitFor(FrontEndScreenType::Campaign));
}
