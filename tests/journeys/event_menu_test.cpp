// Tests the event's menu with touches: starting an attempt, buying tickets, and the end of the event while the menu is open.
#include "engine/core/http.h"
#include "engine/core/picture.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/journeys/purchases.h"
#include "view/core/game_globals.h"
#include "view/game/server_manager.h"

using namespace Engine;
using Logic::Globals;

namespace {

Ref<Logic::LimitedAttemptDataModel> attempts() { return Logic::Saved<Logic::LimitedAttemptDataModel>(); }

struct EventMenuTest : BuyingTest {
    const std::string Menu = "WendrockMain/ScreenCanvas/Screens/Default/LimitedAttemptMenuScreen/";
    const std::string Play = Menu + "AttemptsRemainingPanel/PlayButton";
    const std::string Buy1 = Menu + "Tickets/PurchaseButton_1";
    const std::string ToMainMenu = Menu + "LimitedAttemptTimedOutPopup/Panel/Footer/Button";

    void StartInEventMenu() {
        StartInMenu();
        ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
        ASSERT_TRUE(Settle());
        OpenMenu();
    }
    static void OpenMenu() {
        ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::LimitedAttempt));
        Wait(0.5f);
    }
    /// Jumps to `secondsLeft` before the event's end. Negative: to a time after the end.
    static void GoToEnd(double secondsLeft) {
        Clock::Jump(attempts()->GetEventFinishTime().TotalSeconds() - secondsLeft);
        Wait(0.2f);
    }
};

}

TEST_F(EventMenuTest, AnAttemptStartedFromTheMainMenuCostsOneTicket) {
    StartInMenu();
    Wait(3);
    PressButton("rightButton"); // the event bar shows the cup first
    PressButton("limitedAttemptEventButton");
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::LimitedAttempt));
    Wait(0.5f);
    const auto had = attempts()->AttemptsRemaining;
    ASSERT_GT(had, 0u);
    PressButton(Play);
    ASSERT_TRUE(WaitFor(Logic::SectionType::Game, 60));
    EXPECT_TRUE(Ui::StepUntil([&] { return attempts()->AttemptsRemaining == had - 1; }, 30));
}

TEST_F(EventMenuTest, TheMainMenuCountsTheSecondsUntilTheEventEnds) {
    StartInMenu();
    GoToEnd(600);
    for (int second = 0; second < 3; ++second) {
        const auto before = TextOf("LimitedAttemptTimeText");
        Wait(1.1f);
        EXPECT_NE(TextOf("LimitedAttemptTimeText"), before);
    }
}

TEST_F(EventMenuTest, AnAttemptShowsThePlayersStoredPictureOrNoneIfHeHidesIt) {
    const auto photo = Texture(1, 1, Bytes(4)).ToPng();
    int downloads = 0;
    AnswerAt("https://faces.test/", [&](const auto&) {
        ++downloads;
        return HttpReply{.Seconds = 1000};
    });
    const auto hosts = Config::Get("social.picture_hosts");
    for (const bool isShown : {true, false}) {
        StartInMenu();
        attempts()->AttemptsRemaining = 1;
        OpenMenu();
        Set("social.picture_hosts", "faces.test");
        const auto me = Logic::Saved<Logic::PlayerDataModel>();
        me->SetPlayerAvatarURI("https://faces.test/me.png");
        me->SetAvatar(photo);
        me->UseSocialLoginAvatar = isShown;
        PressButton(Play);
        ASSERT_TRUE(WaitFor(Logic::SectionType::Game, 60));
        EXPECT_EQ(downloads, 0);
        const auto& shown =
            Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner->HumanPlayerView->PlayerData->GetLoadedPlayerAvatar();
        EXPECT_EQ(shown == photo, isShown);
        Set("social.picture_hosts", hosts); // otherwise, the leaderboard could download the picture at the next start
        End();
    }
}

/// With a bought ticket, the event lasts until the next event begins.
TEST_F(EventMenuTest, AnAttemptThatLoadsOverMidnightDoesntUseATicketOfTheNextEvent) {
    StartInEventMenu();
    attempts()->AddAttemptsFromPurchase(1);
    const auto played = attempts()->LimitedAttemptID;
    GoToEnd(30);
    PressButton(Play);
    ASSERT_TRUE(Ui::StepUntil([] { return Globals::SectionController->IsTransitioning(); }));
    Clock::Jump(60);
    LearnDate();
    const auto next = attempts()->GetCurrentActiveLimitedAttemptData();
    ASSERT_TRUE(next && next->ID != played);
    ASSERT_TRUE(WaitFor(Logic::SectionType::Game, 60));
    Wait(10);
    EXPECT_EQ(attempts()->AttemptsRemaining, next->DefaultAttempts);
    EXPECT_EQ(attempts()->TotalAttempts, 0u);
}

TEST_F(EventMenuTest, TheEventMenuWarnsAboutTheMissingTimingLineUntilThePlayerHasWonAMatchWithoutIt) {
    StartInEventMenu();
    EXPECT_TRUE(Scenes::Find(Menu + "NoLineObject").IsActiveInScene());
    Logic::Saved<Logic::StadiumsDataModel>()->EarnedTrophiesForStadiums.at(2) = 9; // won at the third stadium, which has no line
    GoTo(Logic::FrontEndScreenType::MainMenu);
    OpenMenu();
    EXPECT_FALSE(Scenes::Find(Menu + "NoLineObject").IsActiveInScene());
}

TEST_F(EventMenuTest, AnAttemptIsCancelledBeforeItsStadiumLoadsIfItsCricketersCantBeDownloaded) {
    StartInEventMenu();
    const auto menu = Scenes::Active().Name;
    Script("content.failing", "Characters_Remote");
    ASSERT_TRUE(Pressed(Play));
    EXPECT_TRUE(WaitFor(Logic::PopUpScreenType::OKError));
    EXPECT_EQ(Scenes::Active().Name, menu) << "the stadium of a cancelled attempt is loaded";
    Faults.clear();
}

/// On each visit, the main menu opens only one screen or pop-up by itself, and results of purchases come first. So it may not have opened the last
/// attempt's bags yet.
TEST_F(EventMenuTest, ThePreviousAttemptsBagsAreOpenedBeforeANewAttemptBegins) {
    StartInEventMenu();
    attempts()->MarkRewardReadyToCollect(3);
    const auto had = attempts()->AttemptsRemaining;
    ASSERT_TRUE(Pressed(Play));
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::LimitedAttemptGachaReward));
    EXPECT_EQ(attempts()->RewardIDReadyToCollect, 0u);
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings.size(), 3u)
        << "the player doesn't get one bag for each of the three targets that he has reached";
    ASSERT_TRUE(Ui::StepUntil([] { return Ui::Press("NextButton"), Scenes::Find("LimitedAttemptMenuScreen").IsActiveInScene(); }, 60));
    EXPECT_EQ(attempts()->AttemptsRemaining, had);
    Wait(0.5f);
    PressButton(Play);
    EXPECT_TRUE(WaitFor(Logic::SectionType::Game, 60));
}

TEST_F(EventMenuTest, APlayerWithoutTicketsMustBuyTicketsToPlayTheEvent) {
    StartInEventMenu();
    attempts()->AttemptsRemaining = 0;
    Wait(0.1f);
    EXPECT_FALSE(Ui::Press(Play));
    EXPECT_NE(Ui::Read().find("up to 24 more hours"), std::string::npos);
    const auto more = attempts()->GetCurrentActiveLimitedAttemptData()->ExtraAttempts1;
    PressButton(Buy1);
    EXPECT_TRUE(WaitFor(Logic::PopUpScreenType::PurchaseConfirmation));
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(Ui::StepUntil([&] { return attempts()->AttemptsRemaining == more; }));
    Wait(1);
    PressButton(Play);
    EXPECT_TRUE(WaitFor(Logic::SectionType::Game, 60));
}

TEST_F(EventMenuTest, WhenAnEventHasEndedTheOnlyButtonInItsMenuOpensTheMainMenu) {
    StartInEventMenu();
    GoToEnd(30);
    EXPECT_FALSE(Ui::Press(Buy1)) << "tickets are still on sale 30 s before the event's end";
    GoToEnd(-1);
    EXPECT_FALSE(Ui::Press(Play));
    EXPECT_FALSE(Scenes::Find("HomeButton").IsActiveInScene()) << "the tabs are visible in the menu of an event that has ended";
    PressButton(ToMainMenu);
    EXPECT_TRUE(WaitFor(Logic::FrontEndScreenType::MainMenu));
}

/// The store confirms the payment during the player's last attempt, and he closes the app before he has the attempt's bags.
TEST_F(EventMenuTest, TicketsThatArriveAfterTheEventAreForTheNextEvent) {
    StartInEventMenu();
    const auto& events = Logic::MetaData::Instance->AllLimitedAttemptData;
    const auto following = *std::next(std::ranges::find(events, attempts()->GetCurrentActiveLimitedAttemptData()));
    GoTo(Logic::FrontEndScreenType::CardInventory); // on this screen, the purchase's result isn't shown yet
    const auto tickets = Wares::Attempts();
    EXPECT_TRUE(Buy(tickets));
    attempts()->AttemptsRemaining = 0;
    attempts()->MarkRewardReadyToCollect(3);
    Pass(3);
    End();
    Clock::Jump((following->StartDate + TimeSpan::FromDays(0.5) - Clock::UtcNow()).TotalSeconds());
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    ASSERT_TRUE(WaitFor(Logic::PopUpScreenType::PurchaseConfirmation));
    Globals::PopUps->DismissCurrentPopup();
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::LimitedAttemptGachaReward)) << "the last event's bags weren't opened";
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings.size(), 3u);
    EXPECT_EQ(attempts()->LimitedAttemptID, following->ID);
    EXPECT_EQ(attempts()->AttemptsRemaining, following->DefaultAttempts + tickets.Gives);
}

TEST_F(EventMenuTest, TicketsDeliveredAfterTheEventsEndExtendTheEvent) {
    StartInEventMenu();
    Script("store.delay", "5");
    const auto expected = attempts()->AttemptsRemaining + attempts()->GetCurrentActiveLimitedAttemptData()->ExtraAttempts1;
    ASSERT_TRUE(Pressed(Buy1));
    Wait(1);
    GoToEnd(30); // in the last minute, the menu hides the buttons that sell tickets; they must return when the event is extended
    GoToEnd(-1);
    Pass(6);
    EXPECT_TRUE(Settle());
    EXPECT_TRUE(attempts()->PurchaseMade);
    EXPECT_EQ(attempts()->AttemptsRemaining, expected);
    EXPECT_TRUE(Scenes::Find("HomeButton").IsActiveInScene()) << "the menu says that the event is over, although new tickets have extended it";
    Script("store.delay", "");
    EXPECT_TRUE(Pressed(Buy1)) << "the player can't buy more tickets for an event that was extended";
    EXPECT_TRUE(Settle());
    OpenMenu();
    PressButton(Play);
}

/// A reload replaces the player's profile, which gets another session id.
TEST_F(EventMenuTest, AnAttemptStartsEvenIfTheSaveIsReloadedMeanwhile) {
    StartInEventMenu();
    PressButton(Play);
    ASSERT_TRUE(Ui::StepUntil([] { return View::GameGlobals::ServerManager->Server != nullptr; }));
    Globals::RemotePlayerData->SetDataModel(std::make_shared<Logic::PlayerDataModel>());
    ASSERT_TRUE(WaitFor(Logic::SectionType::Game, 60)) << Ui::Read();
}
