// Tests cups (campaigns), events and league weeks that end while the player does something else. He must keep his prizes, a match that he has begun
// must count, and all buttons must still work.
#include "engine/ui/text.h"
#include "host/robot.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/match_fixture.h"

using namespace Engine;
using Logic::FrontEndScreenType;
using Logic::Globals;

namespace {

struct EndingTest : MatchFixture {
    static Logic::CampaignDataModel& Cup() { return *Logic::Saved<Logic::CampaignDataModel>(); }
    static Logic::LimitedAttemptDataModel& Event() { return *Logic::Saved<Logic::LimitedAttemptDataModel>(); }
    static void Play(Host::Robot& robot, const std::function<bool()>& isOver) { ASSERT_TRUE(PlayUntil(robot, isOver)) << Ui::Read(); }
    static bool IsInMatch() { return Match()->GameRunner && Logic::CurrentSectionType() == Logic::SectionType::Game; }
    static void Press(const std::string& button, FrontEndScreenType leadsTo) {
        PressButton(button);
        ASSERT_TRUE(WaitFor(leadsTo)) << button;
        Wait(0.5f);
    }
    /// Jumps to one hour before the event's end. This hour contains no local midnight, which would refresh the shop.
    static void GoToLastHour() { Clock::Jump(Event().GetEventFinishTime().TotalSeconds() - 3600); }
};

/// What the player does when the event ends, and how many seconds after its end the test continues.
struct EndOfEvent {
    const char* Name;
    bool HasBegunToBat;
    double SecondsAfter;
    bool HasNextBegun = false; // the next event
};
struct EventEndTest : EndingTest, testing::WithParamInterface<EndOfEvent> {};

}

TEST_P(EventEndTest, AnAttemptThatBeganBeforeTheEventEndedStillCounts) {
    StartInMenu();
    const auto event = Event().GetCurrentActiveLimitedAttemptData();
    const auto before = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    Host::Robot robot(20, 1, true);
    const auto& lobby = *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>();
    const auto isAtSecondBall = [] { return Match()->GameRunner && Match()->GameRunner->GameModel.CurrentTurn == 2; };
    Play(robot, [&] { return GetParam().HasBegunToBat ? isAtSecondBall() : lobby.ActiveLimitedAttemptData == event; });
    Clock::Jump(Event().GetEventFinishTime().TotalSeconds() + GetParam().SecondsAfter);
    LearnDate();
    Play(robot, [&] { return robot.IsOver(); });

    const auto isGiven = [&] { return Event().RewardIDReadyToCollect == 0 && Globals::ConsumablesManager->GetSoftCurrencyAmount() > before; };
    EXPECT_TRUE(Ui::StepUntil(isGiven)) << "the kit bags earned in the event weren't given; reward id: " << Event().RewardIDReadyToCollect;
    EXPECT_TRUE(Ui::StepUntil([] { return Ui::Press("NextButton"), IsAt(FrontEndScreenType::MainMenu); }, 60));
    Wait(3);
    const auto next = Event().GetCurrentActiveLimitedAttemptData();
    EXPECT_NE(next, event);
    ASSERT_EQ(next != nullptr, GetParam().HasNextBegun);
    if (!next) return;
    EXPECT_EQ(Event().AttemptsRemaining, next->DefaultAttempts);
    EXPECT_EQ(Event().HighestScore, 0);
}
INSTANTIATE_TEST_SUITE_P(Ends, EventEndTest,
                         testing::Values(EndOfEvent{"WhileItIsLoading", false, 1}, EndOfEvent{"WhileThePlayerBats", true, 1},
                                         EndOfEvent{"AndTheNextOneHasBegun", true, 2.5 * 24 * 3600, true}),
                         [](const auto& one) { return std::string(one.param.Name); });

TEST_F(EndingTest, TheShopHidesAnEventThatHasEndedWhileThePhoneWasLocked) {
    StartInMenu();
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 10; // otherwise the event's card isn't on sale yet
    GoToLastHour();
    Press("StoreButton", FrontEndScreenType::Shop);
    ASSERT_TRUE(IsShown("ShopScreen/Page/Content/LimitedAttemptPanel"));
    BeAway(3600);
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu, 60));
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    Press("StoreButton", FrontEndScreenType::Shop);
    EXPECT_FALSE(IsShown("ShopScreen/Page/Content/LimitedAttemptPanel"));
    PressBack();
    Wait(0.5f);
    Press("PlayButton", FrontEndScreenType::LevelSelect); // this screen also shows the event, and must still open
}

TEST_F(EndingTest, OpenMenusAreUpdatedWhenAnEventBeginsOrEnds) {
    StartInMenu();
    const auto jump = [](double seconds) {
        Clock::Jump(seconds);
        LearnDate();
        Wait(11); // the menu's event bar updates every 10 s
    };
    // the bar alternates between event and cup
    const auto isInBar = [] { return Ui::StepUntil([] { return IsShown("limitedAttemptEventButton"); }, 20); };
    const auto runs = [] { return IsShown("Event/LimitedAttemptSceneObject/LimitedAttemptActiveSceneObject"); };
    GoToLastHour();
    EXPECT_TRUE(isInBar());
    jump(3600);
    EXPECT_FALSE(isInBar());
    const auto announced = Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData();
    ASSERT_TRUE(announced);
    jump((announced->StartDate - Clock::UtcNow()).TotalSeconds());
    EXPECT_TRUE(isInBar());

    GoToLastHour();
    Press("PlayButton", FrontEndScreenType::LevelSelect);
    ASSERT_TRUE(Pressed("LimitedAttemptButton"));
    Wait(1);
    ASSERT_TRUE(runs());
    jump(3600);
    EXPECT_FALSE(runs());
    EXPECT_FALSE(IsShown("LimitedAttemptButton"));
    EXPECT_TRUE(IsShown("Event/LimitedAttemptSceneObject/LimitedAttemptPreviewSceneObject"));
    jump((Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData()->StartDate - Clock::UtcNow()).TotalSeconds());
    EXPECT_TRUE(runs());
    Press(Scenes::Find("Event").Child("LimitedAttemptSceneObject/LimitedAttemptActiveSceneObject/LimitedAttemptsSelectButton").Path(),
          FrontEndScreenType::LimitedAttempt);
}

TEST_F(EndingTest, TheMenuShowsTheNextCupWhenACupEnds) {
    StartInPlayersMenu();
    Logic::MetaData::Instance->AllLimitedAttemptData.clear(); // so that the bar shows only the cup
    Wait(11); // the bar updates every 10 s
    const auto name = [] { return Scenes::Find("CampaignNameText").Get<Text>()->Value(); };
    const auto cup = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    ASSERT_EQ(name(), Language::Get(cup->Name));
    Cup().CurrentTotalRuns = 30;
    Clock::Advance(TimeLeftOfCup().TotalSeconds() + 1);
    Wait(11);
    const auto now = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    ASSERT_TRUE(now && now != cup);
    EXPECT_EQ(name(), Language::Get(now->Name));
    EXPECT_TRUE(Scenes::Find("CampaignRunsProgressText").Get<Text>()->Value().starts_with("0 / "));
    EXPECT_TRUE(Globals::PopUps->IsShowing(Logic::PopUpScreenType::Campaign)) << "no pop-up has announced the next cup after a cup has ended";
}

TEST_F(EndingTest, TheNextCupIsAnnouncedIfACupEndsWhileItsMapIsOpen) {
    StartInPlayersMenu();
    ASSERT_TRUE(GoTo(FrontEndScreenType::Campaign));
    const auto cup = Logic::CampaignDataModel::GetCurrentActiveCampaign();
    Clock::Advance(TimeLeftOfCup().TotalSeconds() + 1);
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
    Play(robot, IsInMatch);
    Clock::Jump((week()->LeagueEndDate - Clock::UtcNow()).TotalSeconds() + 1);
    Play(robot, [&] { return robot.IsOver(); });
    EXPECT_TRUE(WaitFor(FrontEndScreenType::LeagueReward));
    EXPECT_GT(week()->PreviousWeekEarnings, 50000u);
    EXPECT_EQ(week()->LeagueID, 2u) << "the player wasn't promoted from the first league";
}

TEST_F(EndingTest, ACupThatBeginsDuringAMatchIsAnnouncedAfterTheMatch) {
    StartInPlayersMenu();
    const auto old = Cup().ActiveCampaignID;
    constexpr double LastHour = 3600;
    Clock::Advance(TimeLeftOfCup().TotalSeconds() - LastHour);
    Host::Robot robot(40, 1);
    Play(robot, IsInMatch);
    Clock::Jump(LastHour + 60); // `Advance` would count as time in the background, and end the match
    Play(robot, [&] { return robot.IsOver(); });
    EXPECT_TRUE(WaitFor(Logic::PopUpScreenType::Campaign, 60));
    EXPECT_NE(Cup().ActiveCampaignID, old);
    EXPECT_EQ(Cup().CurrentTotalRuns, 0);
    Wait(1);
    ASSERT_TRUE(Pressed("ConfirmationButton"));
    EXPECT_TRUE(WaitFor(FrontEndScreenType::Campaign));
}
