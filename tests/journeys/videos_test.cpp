/*
 * Presses the buttons that start reward videos, while an ad network controlled by `Script` delays,
 * withholds or fails its reports. The tests check coins, gems, kit bags and the screen, and above
 * all a saved counter of watched videos, which decides both the item that is offered next and the
 * reward for it. Each test first opens the menu's pop-up or the stadium screen, then sets the
 * script keys it needs, presses, lets time pass and compares. The order of script calls and waits
 * matters, because many checks look at the time between the end of a video and its reward.
 */
#include "logic/account/remote_data_background_loader.h"
#include "logic/ads/video_rewards.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/game_fixture.h"
#include "tests/journeys/way_home.h"

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

/// Tests the rewards for watching videos, mostly in the menu's pop-up with the free rewards.
struct Videos : GameTest {
    static std::int64_t coins() { return Globals::ConsumablesManager->GetSoftCurrencyAmount(); }
    // The counter also selects the next item: at 0 only the first item can be watched, at 2 it is
    // the third one, with the kit bag.
    static std::uint32_t watched() { return Logic::Saved<Logic::DailyRewardsDataModel>()->CurrentRewardStackNumber; }
    /// Like `WaitFor`, but also waits until the loading screen is closed.
    static bool waitForPopUp(PopUpScreenType popUp) {
        return StepUntil([&] { return Globals::PopUps->IsShowing(popUp) && !WayHome::IsCovered(); }, 30);
    }
    // A failed ASSERT ends only this function and not the test that called it, so later failures
    // in the same test may just follow from the first one.
    void open() {
        StartInMenu();
        ASSERT_TRUE(Pressed("FreeRewardsButton"));
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
        Wait(0.5f);
    }
    /// Sets how many videos the player has watched since the last reset, and waits until the pop-up offers the next one.
    static void setWatched(std::uint32_t videos, double secondsUntilReset = 3600) {
        // The time of the next reset is set together with the counter, so that a reset can't
        // change the counter unexpectedly. A test that wants a reset during a video passes a short
        // time instead of the hour.
        const auto rewards = Logic::Saved<Logic::DailyRewardsDataModel>();
        rewards->CurrentRewardStackNumber = videos;
        rewards->RewardStackRefreshTime = Engine::Clock::UtcNow() + Engine::TimeSpan::FromSeconds(secondsUntilReset);
        Wait(0.5f);
    }
    // The buttons of all items have the same name, so the item's path is needed to press the right
    // one.
    static void watch(int item) { PressButton(Find("Item" + std::to_string(item)).Path() + "/VideoWatchButton"); }
    /// Watches a video, and waits until the pop-up with the free rewards opens again.
    static void watchToTheEnd(int item) {
        watch(item);
        // Without this pause, the pop-up that is still closing would satisfy the next wait at
        // once, and the caller would check the reward too early.
        Wait(1); // until the pop-up has closed
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
        Wait(0.5f);
    }
    /// Opens the screen with the stadiums, which also offers videos for coins.
    void openStadiums() {
        StartInMenu();
        ASSERT_TRUE(Pressed("PlayButton"));
        ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::LevelSelect));
        Wait(1);
    }
    /// Watches the video that gives a kit bag, and returns to the menu before the ad network reports the reward.
    void watchForLateBag() {
        open();
        setWatched(2);
        // The delay is longer than the five seconds of waiting below, which leaves time to dismiss
        // the pop-up while the counter is still 2.
        Script("ads.reward_late", "8");
        watch(3);
        Wait(5);
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
        Globals::PopUps->DismissCurrentPopup();
    }
};

TEST_F(Videos, EachVideoGivesTheNextReward) {
    open();
    const auto before = coins();
    // This is a copy, so the values for the first and the fourth video both come from the rewards
    // that were offered at the start.
    const auto rewards = Logic::Saved<Logic::DailyRewardsDataModel>()->GetCurrentRewardData();
    EXPECT_FALSE(Press(Find("Item2").Path() + "/VideoWatchButton")) << "the second reward is available before the first one";
    watchToTheEnd(1);
    EXPECT_EQ(coins(), before + std::stoi(rewards.Stack1Value));
    EXPECT_EQ(watched(), 1u);
    EXPECT_TRUE(Logic::RemoteDataBackgroundLoader::IsActive) << "after a video, the save is no longer reloaded when the player returns";
    // Skips the second video: the counter goes from 1 to 2, which makes the kit bag the next
    // reward.
    setWatched(2);
    watch(3);
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::GachaReward, 30)) << "the kit bag didn't open after the third video";
    EXPECT_EQ(watched(), 3u);
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings.at(0).Box().BoxType, Logic::BoxTypes::Bag2);
    // The comma operator discards the result of the press, so the button is pressed at each check,
    // and only the arrival in the menu ends the wait.
    ASSERT_TRUE(StepUntil([] { return Press("NextButton"), IsAt(Logic::FrontEndScreenType::MainMenu); }, 60));
    Wait(0.5f);
    // Read after the kit bag was opened, so that gems from the bag can't be mistaken for the
    // fourth reward.
    const auto gems = Globals::ConsumablesManager->GetHardCurrencyAmount();
    PressButton("FreeRewardsButton");
    ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
    Wait(0.5f);
    watch(4);
    EXPECT_TRUE(StepUntil([&] { return Globals::ConsumablesManager->GetHardCurrencyAmount() == gems + std::stoi(rewards.Stack4Value); }, 10));
}

TEST_F(Videos, ARewardStaysTheSameIfTheRewardsAreResetDuringTheVideo) {
    open();
    // The reset is due after 5 seconds, but the video lasts 10. The player must still get the
    // third reward, while the counter goes from 2 to 0 at the reset and then to 1 for this video.
    setWatched(2, 5);
    Script("ads.seconds", "10");
    watch(3);
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::GachaReward, 30)) << "the player hasn't got the kit bag";
    EXPECT_EQ(watched(), 1u) << "the number of watched videos isn't 1 after the rewards were reset during a video";
    // 12 hours are 720 minutes; the 20 minutes less allow for the time that has passed since the
    // reset.
    EXPECT_GT(Logic::Saved<Logic::DailyRewardsDataModel>()->RewardStackRefreshTime, Engine::Clock::UtcNow() + Engine::TimeSpan::FromMinutes(700))
        << "the next reset isn't 12 hours after this one";
}

TEST_F(Videos, AVideoWithoutARewardCanBeWatchedAgain) {
    open();
    const auto before = coins();
    Script("ads.rewards", "no");
    watchToTheEnd(1);
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(watched(), 0u);
    Script("ads.rewards", "yes");
    watchToTheEnd(1);
    EXPECT_EQ(watched(), 1u);
}

/// Some ad networks report the reward only after the video was closed, or never report that it was closed.
TEST_F(Videos, ARewardIsGivenOnceEvenIfReportsOfTheAdNetworkAreLateOrMissing) {
    open();
    Script("ads.reward_late", "1.5");
    watchToTheEnd(1);
    EXPECT_EQ(watched(), 1u);
    Script("ads.reward_late", "");
    Script("ads.closes", "no");
    watch(2);
    Wait(4);
    // The game hasn't been told that the video was closed, so no pop-up is open yet. Pausing and
    // resuming the app stands for the player's return, which must bring the pop-up back without a
    // second reward.
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    Engine::App::Pause(true);
    Engine::App::Pause(false);
    ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
    EXPECT_EQ(watched(), 2u);
}

TEST_F(Videos, ARewardThatIsReportedSecondsLaterIsStillGiven) {
    open();
    Script("ads.reward_late", "5");
    for (const int place : {1, 2, 3}) {
        SCOPED_TRACE(place);
        watch(place);
        Wait(5);
        // For the second video, for example, the counter must still be 1 here, and 2 after another
        // five seconds.
        EXPECT_EQ(watched(), static_cast<std::uint32_t>(place - 1));
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards)) << "the pop-up with the free rewards can't be opened while a reward is late";
        Wait(5);
        EXPECT_EQ(watched(), static_cast<std::uint32_t>(place));
    }
    EXPECT_TRUE(IsAt(Logic::FrontEndScreenType::GachaReward)) << "the kit bag didn't open when the reward for the third video arrived late";
}

TEST_F(Videos, ALateRewardIsStillGivenAfterTheNextVideoWasRequested) {
    open();
    for (const bool isNextAvailable : {true, false}) {
        SCOPED_TRACE(isNextAvailable);
        setWatched(0);
        Wait(2); // until a video has loaded
        Script("ads.reward_late", "6");
        Script("ads.load", "8"); // so that the next video is still loading when the reward is reported
        Script("ads.load_fails", isNextAvailable ? "" : "yes");
        watch(1);
        Wait(5);
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
        EXPECT_EQ(watched(), 0u);
        // Cleared after the first video has ended, so that only its reward is late and the next
        // video's reward comes on time.
        for (const char* key : {"ads.reward_late", "ads.load"}) Script(key, "");
        // The counter is still 0, so the first item is offered again. The late reward then counts
        // as the first one, and the video requested here as the second.
        watch(1);
        Wait(4);
        EXPECT_EQ(watched(), 1u) << "the reward was lost because the player had requested the next video";
        // The requested video couldn't be loaded, so it gives nothing: the counter stays at 1, and
        // the player has to watch the second item after closing the message.
        if (!isNextAvailable) {
            ASSERT_TRUE(waitForPopUp(PopUpScreenType::OKError));
            Script("ads.load_fails", "");
            Wait(5);
            ASSERT_TRUE(Pressed("OKButton"));
            Wait(0.5f);
            watch(2);
        }
        ASSERT_TRUE(StepUntil([] { return watched() == 2; }, 30));
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
        EXPECT_EQ(watched(), 2u) << "one video gave two rewards";
    }
}

TEST_F(Videos, ALateKitBagDoesntInterruptAnotherScreen) {
    watchForLateBag();
    Logic::GotoFrontEndScreen(Logic::FrontEndScreenType::CardInventory);
    // Long enough for the late reward to arrive. It must be counted at once, but the bag may open
    // only when the player goes back to the menu.
    Wait(8);
    EXPECT_EQ(watched(), 3u) << "a reward that arrived while another screen was open wasn't given";
    EXPECT_TRUE(IsAt(Logic::FrontEndScreenType::CardInventory));
    PressBack();
    EXPECT_TRUE(WaitFor(Logic::FrontEndScreenType::GachaReward)) << "the player never sees the contents of the kit bag";
}

TEST_F(Videos, ALateKitBagThatArrivesWhileAnotherBagIsOpenOpensNext) {
    watchForLateBag();
    Globals::GachasManager->GachaDataModel->CurrentFreeGachaCount = 1;
    Wait(0.1f);
    PressButton("DailyFreeCollectionButton");
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::GachaReward));
    // A reference, so the waits below see the list change: it grows to 2 when the late bag joins
    // the free one, and shrinks when the free one is finished.
    const auto& bags = Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings;
    ASSERT_TRUE(StepUntil([&] { return bags.size() == 2; }, 10));
    ASSERT_TRUE(StepUntil([&] { return Press("NextButton"), bags.size() < 2; }, 60));
    EXPECT_TRUE(WaitFor(Logic::FrontEndScreenType::GachaReward)) << "the player never sees the contents of the kit bag";
}

TEST_F(Videos, ARewardIsKeptIfTheAppEndsWhileTheSaveIsReloaded) {
    open();
    const auto before = coins();
    const auto worth = std::stoi(Logic::Saved<Logic::DailyRewardsDataModel>()->GetCurrentRewardData().Stack1Value);
    // The reload after the video can't finish within this test, so the app ends in the middle of
    // it. The reward must already be in the save on the device by then.
    Script("web_service.seconds", "1000");
    watch(1);
    Wait(6);
    EXPECT_FALSE(Globals::PopUps->IsShowing(PopUpScreenType::FreeRewards)) << "the reload has already ended";
    End();
    Script("web_service.seconds", "");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_EQ(coins(), before + worth);
    EXPECT_EQ(watched(), 1u);
    Wait(0.1f);
    EXPECT_EQ(TextOf("FreeRewardsNotifObject/Text"), "4"); // three videos and the free coins
}

/// The web service is slow, so reloading the save after the video takes several seconds.
TEST_F(Videos, TheScreenIsBlockedUntilTheCoinsForAVideoAreGiven) {
    openStadiums();
    const auto before = coins();
    Script("web_service.seconds", "2");
    PressButton("FreeSoftAvailableButton");
    // Without this wait, the loop below could end before the screen was ever blocked, and would
    // test nothing.
    ASSERT_TRUE(StepUntil(WayHome::IsCovered));
    for (int i = 0; WayHome::IsCovered(); ++i) {
        ASSERT_LT(i, 100) << "the screen is still blocked after 10 s";
        // Going back must have no effect while the screen is blocked; the check after the loop
        // shows whether the player is still at the stadiums.
        PressBack();
        Wait(0.1f);
    }
    EXPECT_EQ(coins(), before + Logic::DailyRewardsHelper::GetRewardAmount());
    EXPECT_TRUE(IsAt(Logic::FrontEndScreenType::LevelSelect));
}

TEST_F(Videos, AVideoForCoinsIsOfferedAgainOnTheDayAfterTheLimitWasReached) {
    openStadiums();
    Logic::MetaData::Instance->AdvertisingConstantData->ExtraDailyBonusLimit = 1;
    PressButton("FreeSoftAvailableButton");
    ASSERT_TRUE(StepUntil([] { return IsShown("FreeSoftNotAvailableObject") && !WayHome::IsCovered(); }));
    Engine::Clock::Jump(86400);
    Wait(0.1f);
    EXPECT_TRUE(IsShown("FreeSoftAvailableButton"));
}

/// Throws an exception at each point of the video's coroutine in turn.
TEST_F(Videos, AnExceptionDuringAVideoLeadsBackToTheRewards) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    open();
    // If the coroutine had five points, steps 1 to 5 would each throw once, and step 6 would run
    // through without an exception and end the loop.
    for (int step = 1;; ++step) {
        SCOPED_TRACE(step);
        // An exception may come before or after the reward was counted, so each step starts again
        // from 0 to make the first item available.
        setWatched(0);
        const Fault fault("watch rewarded_video.cpp", step);
        watch(1);
        Wait(4);
        ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards)) << Engine::Ui::Read();
        if (!fault.HasHappened()) {
            EXPECT_GT(step, 1) << "the video's coroutine has another name";
            break;
        }
        EXPECT_NE(Faults, "");
        // Otherwise the text of this exception would let the check above pass in the next step.
        Faults.clear();
    }
    EXPECT_EQ(watched(), 1u);
    {
        // The block limits this fault to the loading that follows the second video; the third
        // video then shows that loading was tried again.
        const Fault fault("load mediation_ads_manager.cpp");
        Wait(0.5f);
        watch(2);
        ASSERT_TRUE(StepUntil([&] { return fault.HasHappened() && watched() == 2; }, 30)) << "the next video wasn't loaded after a video was watched";
    }
    ASSERT_TRUE(waitForPopUp(PopUpScreenType::FreeRewards));
    Wait(0.5f);
    watch(3);
    EXPECT_TRUE(StepUntil([] { return watched() == 3; }, 30)) << "the video that failed to load wasn't requested again\n" << Engine::Ui::Read();
    Faults.clear();
}

TEST_F(Videos, AMessageIsShownIfNoVideoIsAvailable) {
    // Set before the game starts, because a video that had already loaded could still be shown.
    Script("ads.load_fails", "yes");
    open();
    watch(1);
    ASSERT_TRUE(waitForPopUp(PopUpScreenType::OKError));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("OKButton"));
    EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::FreeRewards))
        << "the pop-up with the free rewards was closed together with the message that no video is available";
    EXPECT_EQ(watched(), 0u);
}

}
