/*
 * Tests kit bags in the menu: unlocking them by time, gems or videos, opening them, and collecting
 * the free ones. The tests press the real buttons and then read the slots, the wallet and the
 * saved data. Many press twice, since a double tap may neither charge nor reward the player twice.
 * Time passes by jumps of the clock, mostly followed by a short wait in which the menu and its
 * pop-ups can react.
 */
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/popups/store_pop_ups.h"
#include "tech/general/time_format_utility.h"
#include "tests/journeys/game_fixture.h"

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::GachaSlotState;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

/// Starts in the menu. The first slot has a kit bag that takes eight hours to unlock; the other slots are empty.
struct Bags : GameTest {
    void SetUp() override {
        StartInMenu();
        // Empties the slots before the bag is given, so that each test starts from the same state,
        // whatever the save contains.
        for (const auto& slot : slots()) slot->SlotState = GachaSlotState::Empty;
        slots()[0]->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 1, ""));
        Wait(0.5f);
    }
    static const std::vector<Engine::Ref<Logic::GachaSlotData>>& slots() { return Globals::GachasManager->GachaSlotManager->Slots(); }
    static std::int64_t gems() { return Globals::ConsumablesManager->GetHardCurrencyAmount(); }
    // Sets the balance instead of adding to it, so a test can calculate from a known amount.
    static void setGems(int amount) { Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::HardCurrency).Value = amount; }
    static bool rewardOpens() { return WaitFor(Logic::FrontEndScreenType::GachaReward, 5); }
    // `button` is a path below the first slot and includes the object of the slot's state, so the
    // caller must know whether the bag is already unlocking.
    static void showBag(const std::string& button) {
        PressButton(Find("Slot1").Path() + "/" + button);
        ASSERT_TRUE(WaitFor(PopUpScreenType::Gacha));
        Wait(0.5f);
    }
    static void startUnlocking() {
        showBag("HasBoxNotUnlockingState/StartUnlockingButton");
        ASSERT_TRUE(Pressed("UnlockButton"));
        Wait(0.5f);
    }
};

TEST_F(Bags, ABagUnlocksAfterItsTimeAndIsOpenedOnce) {
    startUnlocking();
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    ASSERT_TRUE(slots()[0]->IsSlotUnlocking());
    EXPECT_FALSE(Press(Find("Slot1").Path() + "/UnlockedState/OpenBoxButton"));
    // One second more than the eight hours, 28801 s in all, so the bag is surely ready.
    Engine::Clock::Jump(8 * 3600 + 1);
    Wait(0.5f);
    const auto coins = [] { return Find("TopConsumablesScreen").Child("Coins/Text").Get<Engine::Text>()->Value(); };
    const auto before = coins();
    PressTwice(Find("Slot1").Path() + "/UnlockedState/OpenBoxButton");
    EXPECT_TRUE(rewardOpens());
    EXPECT_EQ(coins(), before) << "the counter at the top shows the bag's coins before they are revealed";
    EXPECT_EQ(slots()[0]->SlotState, GachaSlotState::Empty);
}

TEST_F(Bags, GemsOpenAnUnlockingBagAndAreChargedOnce) {
    startUnlocking();
    showBag("UnlockingState/FastTrackBoxButton");
    const int cost = slots()[0]->GetFastTrackCost();
    // One gem too few: neither tap may take gems or open the bag.
    setGems(cost - 1);
    PressTwice("FastTrackButton");
    EXPECT_TRUE(WaitFor(PopUpScreenType::Go)) << "the pop-up that offers more gems doesn't open, although the player has too few";
    EXPECT_EQ(gems(), cost - 1);
    EXPECT_TRUE(slots()[0]->IsSlotUnlocking());
    Globals::PopUps->DismissCurrentPopup();
    Wait(0.5f);
    setGems(2 * cost);
    showBag("UnlockingState/FastTrackBoxButton");
    PressTwice("FastTrackButton");
    EXPECT_TRUE(rewardOpens());
    const auto& holds = *Logic::GachaUtility::GetBox(Logic::BoxTypes::Bag4, 1);
    // The opened bag itself holds gems, so the balance is only known as a range. Of 2 * `cost`,
    // one charge leaves `cost`, to which the bag adds between its minimum and maximum.
    EXPECT_GE(gems(), cost + holds.MinHardCurrency);
    EXPECT_LE(gems(), cost + holds.MaxHardCurrency);
}

/// The player taps a bag and "Play" in the same frame. Only one of the two taps may take effect.
TEST_F(Bags, ABagsPopUpNeverCoversTheStadiumScreen) {
    // The order matters: the first round loads the pop-up, which the second round needs.
    for (const bool hasLoaded : {false, true}) {
        SCOPED_TRACE(hasLoaded ? "the first tap has loaded the pop-up" : "the tap loads the pop-up");
        Wait(1);
        ASSERT_EQ(Globals::PopUps->GetPopUp(PopUpScreenType::Gacha)->HasLoaded(), hasLoaded);
        // Raises both events directly, with no frame between them, as two fingers would.
        Find(Find("Slot1").Path() + "/HasBoxNotUnlockingState/StartUnlockingButton").Get<Engine::Button>()->Clicked.Raise();
        Find("PlayButton").Get<Engine::Button>()->Clicked.Raise();
        Wait(3);
        // Two outcomes are right: the pop-up over the main menu, or the stadium screen without the
        // pop-up. Both together or neither is wrong.
        EXPECT_EQ(Logic::CurrentFrontEndScreen() == Logic::FrontEndScreenType::MainMenu, Globals::PopUps->IsShowing(PopUpScreenType::Gacha));
        PressBack(); // closes the pop-up or the stadium screen
        Wait(1);
    }
}

/// The disk still has an earlier save, but no space for the bag's contents.
TEST_F(Bags, ABagCantBeOpenedBeforeItsContentsAreSaved) {
    const auto canOpen = [] { return IsShown("GachaRewardsScreen/NextButton"); };
    // Slows the saves down, so that there is a time in which the bag is open but its contents
    // aren't saved.
    Script("web_service.seconds", "2");
    setGems(50); // without a change, the earlier save would end at once and delete its backup file
    Globals::RemotePlayerData->SaveAsync();
    // Comes after the earlier save has begun, so that save's backup file exists while a new one
    // can't be written. The existence of a file therefore doesn't prove that the bag's contents
    // are in it.
    FillDisk("RemoteSaveBackUp");
    slots()[0]->SlotState = GachaSlotState::BoxReadyToOpen;
    Globals::GachasManager->GachaSlotManager->OpenGacha(0);
    ASSERT_TRUE(rewardOpens());
    ASSERT_TRUE(Globals::RemotePlayerData->HasBackUpFile());
    EXPECT_FALSE(canOpen());
    EXPECT_TRUE(StepUntil(canOpen));
}

TEST_F(Bags, TheRewardScreenReleasesTheBackKeyWhenItsSectionEnds) {
    slots()[0]->SlotState = GachaSlotState::BoxReadyToOpen;
    Globals::GachasManager->GachaSlotManager->OpenGacha(0);
    ASSERT_TRUE(rewardOpens());
    ASSERT_TRUE(Globals::BackButtonHandler->IsEventOnly());
    Globals::SectionController->TransitionToSection(Logic::SectionType::Game, "Test");
    EXPECT_TRUE(StepUntil([] { return !Globals::BackButtonHandler->IsEventOnly(); }, 10))
        << "the back key is still reserved for the reward screen after its section has ended";
}

TEST_F(Bags, TwoTapsBuyCoinsForGemsOnlyOnce) {
    const auto pack = Logic::MetaData::Instance->AllSoftCurrency.front();
    // Enough for three packs, so a second purchase wouldn't fail for lack of gems. At a cost of
    // 60, one purchase leaves 120 of 180, and two would leave 60.
    setGems(3 * static_cast<int>(pack->Cost));
    // The pop-up may still have to load. It gets its pack when it arrives, before it is shown.
    On(Globals::PopUps->GetPopup<Logic::SoftCurrencyStorePopUpScreenPresenter>()->Arrived, [&](const auto& popUp) {
        popUp->Setup(pack);
        Globals::PopUps->Show(popUp);
    });
    ASSERT_TRUE(WaitFor(PopUpScreenType::StoreSoftCurrency));
    PressTwice("PurchaseButton");
    EXPECT_EQ(gems(), 2 * pack->Cost);
}

TEST_F(Bags, ThePopUpThatUnlocksABagForGemsClosesWhenTheBagIsReady) {
    startUnlocking();
    for (const bool isMenuFirst : {false, true}) {
        SCOPED_TRACE(isMenuFirst ? "the menu notices first that the bag is ready" : "the pop-up notices first that the bag is ready");
        // The first round leaves the bag ready, so the second must set it back to unlocking.
        slots()[0]->SlotState = GachaSlotState::UnlockingGacha;
        slots()[0]->OpenTime = Engine::Clock::UtcNow() + Engine::TimeSpan::FromMinutes(5);
        Wait(0.1f);
        showBag("UnlockingState/FastTrackBoxButton");
        Engine::Clock::Jump(5 * 60 + 1);
        // Updates the slot before the next frame, so the bag is already ready when the pop-up
        // looks at it.
        if (isMenuFirst) slots()[0]->Update();
        Wait(0.5f);
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    }
}

TEST_F(Bags, ASecondBagCanStartUnlockingOnlyWhenTheFirstIsReady) {
    startUnlocking();
    slots()[1]->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 1, ""));
    Wait(0.1f);
    ASSERT_TRUE(Pressed(Find("Slot2").Path() + "/HasBoxNotUnlockingState/StartUnlockingButton"));
    Wait(0.5f);
    EXPECT_FALSE(Find("UnlockButton").IsActiveInScene());
    Engine::Clock::Jump(8 * 3600 + 1);
    Wait(0.1f);
    // The second bag's pop-up has stayed open during the jump, so it must change its buttons by
    // itself once the first bag is ready.
    EXPECT_FALSE(Find("FastTrackButton").IsActiveInScene());
    PressButton("UnlockButton");
    Wait(0.5f);
    EXPECT_TRUE(slots()[1]->IsSlotUnlocking());
}

TEST_F(Bags, AVideoShortensABagsUnlockingTimeOnlyIfItGivesAReward) {
    const auto reduction = Engine::TimeSpan::FromMinutes(Logic::MetaData::Instance->AdvertisingConstantData->SpeedUpTimeInMinutes);
    startUnlocking();
    showBag("UnlockingState/FastTrackBoxButton");
    auto opens = slots()[0]->OpenTime;
    for (const bool gives : {false, true}) {
        Script("ads.rewards", gives ? "yes" : "no");
        PressButton("SpeedUpButton");
        Wait(8); // longer than the video
        EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::Gacha));
        // `opens` is the expected time. With a reduction of 30 minutes, a bag due at 20:00 stays
        // at 20:00 after the video without a reward and moves to 19:30 after the other.
        if (gives) opens = opens - reduction;
        EXPECT_NEAR((slots()[0]->OpenTime - opens).TotalSeconds(), 0, 1)
            << "the bag's opening time is wrong by more than 1 s, the precision of saved times";
    }
}

TEST_F(Bags, TheDailyLimitOfVideosThatShortenABagsTimeIsResetAtMidnight) {
    const auto day = Logic::Saved<Logic::DailyRewardsDataModel>();
    const auto limit = static_cast<int>(Logic::MetaData::Instance->AdvertisingConstantData->SpeedUpTimeLimit);
    startUnlocking();
    showBag("UnlockingState/FastTrackBoxButton");
    // Uses up the whole daily limit at once, without playing videos.
    day->IncreaseMinutes(limit, limit);
    Wait(0.1f);
    EXPECT_FALSE(Find("SpeedUpButton").IsActiveInScene());
    const auto midnight = Engine::Clock::LocalNow().Date() + Engine::TimeSpan::FromDays(1);
    // A tolerance of 30 around 30 allows 0 to 60 s after midnight.
    EXPECT_NEAR((day->ResetTime - midnight).TotalSeconds(), 30, 30) << "the limit isn't reset in the first minute of the next day";
    const auto left = Tech::TimeFormatUtility::TimeSpanToStringFormat(day->ResetTime - Engine::Clock::LocalNow());
    EXPECT_EQ(TextOf("SpeedUpDisabledObject/Label"), left) << "the time until the next video is wrong for a player who has never opened the shop";
    Engine::Clock::Jump((day->ResetTime - Engine::Clock::LocalNow()).TotalSeconds() + 1);
    Wait(0.1f);
    EXPECT_TRUE(Find("SpeedUpButton").IsActiveInScene());
}

TEST_F(Bags, TwoTapsCollectTheFreeBagOrTheBagForWonOversOnlyOnce) {
    const auto bags = Logic::Saved<Logic::GachaDataModel>();
    bags->CurrentFreeGachaCount = 0;
    Wait(0.1f);
    EXPECT_FALSE(Press("DailyFreeCollectionButton"));
    bags->CurrentFreeGachaCount = 1;
    Wait(0.1f);
    PressTwice("DailyFreeCollectionButton");
    EXPECT_TRUE(rewardOpens());
    EXPECT_EQ(bags->CurrentFreeGachaCount, 0u);
    // The reward screen has replaced the main menu, whose other button is needed next.
    Logic::GotoFrontEndScreen(Logic::FrontEndScreenType::MainMenu);
    Wait(1);
    EXPECT_FALSE(Press("CollectRoundsButton"));
    // Adds exactly the number of overs that the bag needs; just before, the button couldn't be
    // pressed.
    Globals::GachasManager->RoundsGachaManager->AddRounds(static_cast<int>(bags->CurrentRoundsNeeded), 1);
    Wait(0.1f);
    PressTwice("CollectRoundsButton");
    EXPECT_TRUE(rewardOpens());
    EXPECT_EQ(bags->NumberOfRoundGachasOpened, 1u);
}

}
