/*
 * Tests how the boxes of the game, also called bags, are chosen, timed, opened, paid for and
 * saved. The fixture puts a new GachaManager into Globals; a test then adds boxes or rounds, moves
 * the clock, and reads the results from the managers, the saved data models and
 * GachaRewardsScreenModel. Tests of saving call restart, which loads both player data objects and
 * replaces the manager, so slots and models have to be looked up again afterwards. Tests that
 * modify the tables in MetaData set ChangesTables before they do so.
 */
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/gacha/subtractive_random.h"
#include "logic/notifications/local_notifications.h"
#include "logic/notifications/reminders.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/startup/player_data_boot.h"
#include "tests/logic/ear.h"
#include "tests/logic/service_fixture.h"

using namespace Logic;

namespace {

struct GachaTest : ServiceTest {
    GachaTest() { start(); }
    /// Creates the manager of the kit bags. As in the game, each change is saved.
    void start() {
        // Replaces the manager of an earlier start, so references into the old manager's slots
        // must not be used after this.
        Globals::GachasManager = Tech::New<GachaManager>();
        Section = FrontEndSection::Show();
        PlayerDataBoot::SaveOnBoxChange();
    }
    // Simulates closing and reopening the app. Both loads finish before start() creates the
    // manager, so that it begins with the saved boxes. If a load fails, ASSERT_TRUE leaves only
    // this function: the calling test continues with the old manager.
    void restart() {
        startApp();
        ASSERT_TRUE(finish(Globals::LocalPlayerData->LoadAsync()).DidSucceed);
        ASSERT_TRUE(finish(Globals::RemotePlayerData->LoadAsync()).DidSucceed);
        start();
    }
    // Goes through the global at each call, so that it returns the new manager's slots after
    // restart().
    static GachaSlotManager& slots() { return *Globals::GachasManager->GachaSlotManager; }
    static GachaSlotState state(std::size_t slot) { return slots().Slots().at(slot)->SlotState; }
    // Jump takes seconds. Negative minutes set the clock back. The step afterwards lets the
    // managers react to the new time; a test that needs the state before this update calls
    // Engine::Clock::Jump itself.
    static void waitMinutes(double minutes) {
        Engine::Clock::Jump(minutes * 60);
        step(2);
    }
    // Replaces the amount instead of adding to it. ConsumablesManager reports the new amount
    // afterwards.
    static void setGems(int amount) { remote<WalletDataModel>()->Consumables.At(ConsumableType::HardCurrency).Value = amount; }
    /// Collects the crown bag, and returns the stadium to which it belongs.
    static std::uint32_t collectCrownBag() {
        // CollectBox opens the bag at once, without a slot, and throws std::logic_error if no bag
        // can be collected. The newest opening is read from the back, because those of earlier
        // bags can still be in the list.
        Globals::GachasManager->RoundsGachaManager->CollectBox();
        return Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>()->GachaOpenings.back().Box().LevelOrder;
    }
    /// Returns the number of all copies of all cards.
    static std::uint32_t copiesIn(const GachaRewardsData& rewards) {
        // The size of Cards would count different cards only: 3 copies of one card and 1 of
        // another are two entries, but 4 copies.
        std::uint32_t sum = 0;
        for (const auto& card : rewards.Cards) sum += card.NumberOfCards;
        return sum;
    }
    // An int, because Section->Screens is compared with a vector of ints. Comparing the whole list
    // also finds a screen that opened twice.
    static constexpr int RewardScreen = static_cast<int>(FrontEndScreenType::GachaReward);
    static constexpr int LastStadium = 13; // its kit bags can contain all cards
    Ref<FrontEndSection> Section;
};

}

TEST(SubtractiveRandom, ASeedAlwaysGivesTheSameNumbers) {
    SubtractiveRandom random(10000);
    // Each call of Next advances the generator, so the order of these numbers matters as much as
    // their values.
    for (const int expected : {2103213618, 7518899, 1391413636, 2120569333, 136216624}) EXPECT_EQ(random.Next(), expected);
}

// Each row gets its own ID as its box type, so the type that NextWon returns tells which row was
// chosen. With the hash 10000, the first win must come from row 2 and the second from row 14.
// NextWon only reads the current position; GachaAdded moves to the next one.
TEST_F(GachaTest, TheShuffledBoxCycleIsTheSameOnAllDevices) {
    ChangesTables = true;
    for (const auto& row : MetaData::Instance->AllBoxCycles) row->BoxType = static_cast<BoxTypes>(row->ID); // distinguishes the rows
    GachaDataModel boxes;
    boxes.GachaHash = 10000;
    for (const int row : {2, 14, 95, 23, 5, 67, 66, 72, 49, 99}) {
        EXPECT_EQ(static_cast<int>(GachaFactory::NextWon(boxes)), row);
        boxes.GachaAdded();
    }
}

TEST_F(GachaTest, AWonBoxUnlocksWhileTheAppIsClosedAndItsContentsAreSaved) {
    becomeKnown();
    slots().AddGacha(1);
    ASSERT_EQ(state(0), GachaSlotState::HasBoxNotUnlocking);
    slots().StartUnlockingGacha(0);
    const auto minutes = slots().Slots()[0]->GachaData->Box().UnlockMinutes;
    // Stops one minute early, when the box must still be locked. The jump of 2 minutes below
    // covers the rest: a box of 60 minutes has then had 59 + 2 = 61.
    waitMinutes(minutes - 1);
    EXPECT_EQ(state(0), GachaSlotState::UnlockingGacha);
    step(20); // until the box is saved
    // Jumps without a step, because otherwise the running manager would finish the unlocking
    // itself. Here the new manager must find out from the saved data that the time is over.
    Engine::Clock::Jump(2 * 60); // the app is closed meanwhile
    restart();
    step(2);
    ASSERT_EQ(state(0), GachaSlotState::BoxReadyToOpen);

    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    slots().OpenGacha(0);
    EXPECT_EQ(state(0), GachaSlotState::Empty);
    const auto screen = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>();
    // A copy, because the amounts are compared again after the restart.
    const auto rewards = screen->GachaOpeningRewards.at(0);
    EXPECT_EQ(Section->Screens, std::vector{RewardScreen});
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins + rewards.SoftCurrencyAmount);
    ASSERT_FALSE(rewards.Cards.empty());
    std::map<std::uint32_t, std::uint32_t> copies;
    // Remembers the player's total of each card, not the number in the box, because the player may
    // have owned copies before.
    for (const auto& card : rewards.Cards) copies[card.CardID] = remote<CardsDataModel>()->OwnedCards.At(card.CardID)->CardsCollected;

    // Saves explicitly, so that the restart finds the granted rewards. The box itself was saved
    // above without such a call.
    ASSERT_TRUE(save().DidSucceed);
    restart();
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins + rewards.SoftCurrencyAmount);
    for (const auto& [id, count] : copies) EXPECT_EQ(remote<CardsDataModel>()->OwnedCards.At(id)->CardsCollected, count);
}

// Counts the wins of each type during one full cycle and compares them with the rows of the table:
// a type with 3 rows must be won 3 times, in whatever order the cycle is shuffled.
TEST_F(GachaTest, EachRowOfTheBoxCycleIsUsedOnceBeforeTheCycleRepeats) {
    const auto model = Globals::GachasManager->GachaDataModel;
    const auto seed = model->GachaHash;
    std::map<BoxTypes, int> won, table;
    for (const auto& row : MetaData::Instance->AllBoxCycles) ++table[row->BoxType];
    for (std::size_t i = 0; i < MetaData::Instance->AllBoxCycles.size(); ++i) {
        // The hash determines the order of the cycle, so it has to stay the same until the last
        // row is used. It isn't compared after the last win.
        EXPECT_EQ(model->GachaHash, seed);
        // The box goes into slot 0, which is emptied at the end of each pass. Otherwise the slots
        // would be full after four wins, and later boxes would be lost.
        slots().AddGacha(1);
        ++won[slots().Slots()[0]->GachaData->Box().BoxType];
        *slots().Slots()[0] = GachaSlotData();
    }
    EXPECT_EQ(won, table);
    // The index starts again at 0 after the last row.
    EXPECT_EQ(model->CurrentGachaCycleIndex(), 0u);
}

TEST_F(GachaTest, TheFirstWinGivesTwoBoxes) {
    slots().AddOnBoardingGacha(1);
    EXPECT_EQ(slots().Slots()[0]->GachaData->Box().BoxType, BoxTypes::Starter);
    EXPECT_EQ(slots().Slots()[1]->GachaData->Box().BoxType, BoxTypes::OB1);
}

TEST_F(GachaTest, ABoxWonWithoutAFreeSlotIsLost) {
    // Four boxes fill all slots.
    for (int i = 0; i < 4; ++i) slots().AddGacha(1);
    ASSERT_FALSE(slots().CanAddGacha());
    EXPECT_NO_THROW(slots().AddGacha(1));
    // The lost box advances the cycle too: 4 boxes in slots and 1 lost make 5.
    EXPECT_EQ(Globals::GachasManager->GachaDataModel->CurrentGachaCycleIndex(), 5u) << "the next win gives the lost box again";
}

TEST_F(GachaTest, BoxesWonAfterAnAccountWasDeletedAreSaved) {
    becomeKnown();
    // Replaces both data objects without calling start() again. The manager and the subscription
    // that saves boxes were created with the old data, and must now work with the new data.
    Globals::SetPlayerData(Tech::New<LocalSavePlayerData>(), Tech::New<LumbrookRemoteSavePlayerData>());
    Globals::LocalPlayerData->Initialise();
    Globals::RemotePlayerData->Initialise();
    becomeKnown();
    ASSERT_TRUE(finish(Globals::RemotePlayerData->LoadAsync()).DidSucceed);
    slots().AddGacha(1);
    // There is no call of save() here: the box must be saved by the subscription from start().
    step(20);
    restart();
    EXPECT_EQ(state(0), GachaSlotState::HasBoxNotUnlocking);
}

TEST_F(GachaTest, OpeningABoxEarlyCostsGemsForTheRemainingTime) {
    // The slot object exists while it is empty and is filled in place, so this reference can be
    // taken before the box is won.
    auto& slot = *slots().Slots()[0];
    slots().AddGacha(1);
    const auto& box = slot.GachaData->Box();
    // Before unlocking starts, the whole time has to be paid, rounded down, but at least 1 gem.
    // With 10 minutes per gem, 180 minutes cost 18 gems, and 5 minutes cost 1 instead of 0.
    EXPECT_EQ(slot.GetFastTrackCost(), std::max(1, static_cast<int>(box.UnlockMinutes / box.UnlockMinutesPerUnitCost)));
    slots().StartUnlockingGacha(0);
    // Leaves half a minute. The cost follows from the clock at the time of the call, so no step is
    // needed.
    Engine::Clock::Jump((box.UnlockMinutes - 0.5) * 60);
    EXPECT_EQ(slot.GetFastTrackCost(), 1);
    const auto gems = Globals::ConsumablesManager->GetHardCurrencyAmount();
    slots().InstantUnlock(0);
    const auto won = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>()->GachaOpeningRewards.at(0).HardCurrencyAmount;
    // The box may contain gems itself, which are added after the payment: 100 gems, minus 1, plus
    // 5 from the box are 104.
    EXPECT_EQ(Globals::ConsumablesManager->GetHardCurrencyAmount(), gems - 1 + static_cast<int>(won));

    slots().AddGacha(1);
    setGems(0);
    // A refused payment must leave the box in its slot, still locked.
    EXPECT_THROW(slots().InstantUnlock(0), std::logic_error);
    EXPECT_EQ(state(0), GachaSlotState::HasBoxNotUnlocking);
}

TEST_F(GachaTest, APaidBoxIsOpenedEvenIfAnalyticsAndListenersFail) {
    struct Broken final : OrvaneFramework::IAnalyticsManager {
        OrvaneFramework::AnalyticManagerType AnalyticManagerID() const override { return {}; }
        void Initialise() override {}
        void FirstRunInitialisation() override {}
        void LogEvent(const std::string&) override {}
        // The only method of this class that fails. The others do nothing, and exist because the
        // interface requires them.
        void LogEventWithParameters(const std::string&, const OrvaneFramework::AnalyticsParameters&) override {
            throw std::runtime_error("Out of order");
        }
        void LogEventWithData(const OrvaneFramework::IAnalyticsEventData&) override {}
        void SetUserProperty(const std::string&, const std::string&) override {}
        void RegisterIDs() override {}
    };
    setGems(1000); // some bags cost more gems than a new player has
    Globals::Analytics = std::make_shared<Broken>();
    // Ends the subscriptions with this block, so that the throwing listeners can't disturb later
    // tests.
    Ear ear;
    ear.On(ConsumableManager::ConsumablesChanged, [] { throw std::runtime_error("no widget"); });
    ear.On(slots().Slots()[0]->StateChanged, [] { throw std::runtime_error("no slot"); });
    // The listeners are already attached here, so an exception that escaped from AddGacha would
    // fail the test too.
    slots().AddGacha(1);
    EXPECT_NO_THROW(slots().InstantUnlock(0));
    EXPECT_EQ(state(0), GachaSlotState::Empty);
    EXPECT_FALSE(slots().Slots()[0]->GachaData);
    // Exactly one opening: the failures must neither prevent the rewards nor cause them to be
    // given again.
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>()->GachaOpeningRewards.size(), 1u);
}

TEST_F(GachaTest, PausingTheAppSchedulesRemindersOfBoxes) {
    struct Phone : ILocalNotificationHandler {
        std::map<Reminder, double> Waiting; // minutes until each reminder
        void Initialise() override {}
        void SetNotification(int id, TimeSpan delay, const std::string&, const std::string&, Engine::Colour) override {
            // Keeps one delay for each reminder: scheduling the same reminder again overwrites the
            // earlier one. The cancelling methods do nothing, because whenLeaving clears the map
            // itself.
            Waiting[static_cast<Reminder>(id)] = delay.TotalMinutes();
        }
        void CancelAll() override {}
        void CancelNotifications() override {}
        void CancelNotification(int) override {}
        void ClearAll() override {}
    };
    const auto phone = std::make_shared<Phone>();
    Globals::LocalNotificationHandler = phone;
    using enum Reminder;
    using Minutes = std::map<Reminder, double>;
    // Pauses and resumes the app, and returns the reminders scheduled by this pause alone. The
    // result is a copy, so the next call's clear() doesn't change it.
    const auto whenLeaving = [&phone] {
        phone->Waiting.clear();
        Engine::App::Pause(true);
        Engine::App::Pause(false);
        step(1, 0); // the resume event comes with the next frame
        return phone->Waiting;
    };
    remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    slots().AddGacha(1);
    // The first free bag is ready after 15 minutes. BagForgotten is for a bag that waits in a slot
    // without being unlocked; once unlocking starts, BagReady replaces it.
    EXPECT_EQ(whenLeaving(), (Minutes{{FreeBagReady, 15}, {BagForgotten, 5}}));
    slots().StartUnlockingGacha(0);
    EXPECT_EQ(whenLeaving(), (Minutes{{FreeBagReady, 15}, {BagReady, slots().Slots()[0]->GachaData->Box().UnlockMinutes}}));
    Engine::Clock::Jump(3600 * 24); // a day passes during a match, in which boxes aren't updated
    // Both times are over, but no step has updated the boxes yet. Such a reminder comes after 1
    // minute instead of being dropped or getting a negative delay.
    EXPECT_EQ(whenLeaving(), (Minutes{{FreeBagReady, 1}, {BagReady, 1}}));
    step();
    ASSERT_EQ(state(0), GachaSlotState::BoxReadyToOpen);
    EXPECT_EQ(whenLeaving(), Minutes()) << "a reminder was scheduled although both boxes were already ready before the pause";
    // Starts the free bag's timer again by hand, so that its reminder is expected once more, after
    // 15 minutes.
    remote<GachaDataModel>()->CurrentFreeGachaCount = 0;
    remote<GachaDataModel>()->SetNextFreeGachaTime(UtcNow() + TimeSpan::FromMinutes(15));
    slots().AddGacha(1);
    ChangesTables = true;
    MetaData::Instance->AllLocalNotifications.resize(1); // a remote table may have too few rows
    // A reminder without a row in the table must be left out, without preventing the one for the
    // free bag.
    EXPECT_EQ(whenLeaving(), (Minutes{{FreeBagReady, 15}}));
}

TEST_F(GachaTest, TheCoinsAndCardsOfABoughtBundleAreGrantedAndShown) {
    // A copy, so that the changes below don't reach the table.
    auto offer = *MetaData::Instance->AllRewardOrders.at(0);
    // Index 0 means that the bundle has no bag, so the player gets exactly the coins and cards set
    // here.
    offer.KitBagIndex = 0;
    offer.SoftCurrency = 500;
    offer.HardCurrency = 0;
    offer.CardID = 8;
    offer.CardQuantity = 3;
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    GachaRewardsData::SetupBundleRewards(offer, "FromStore", FrontEndScreenType::Shop);
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins + 500);
    EXPECT_EQ(remote<CardsDataModel>()->OwnedCards.At(8)->CardsCollected, 3u);
    const auto screen = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>();
    // Although there is no bag, the opening still has a box, of type Offer.
    EXPECT_EQ(screen->GachaOpenings.at(0).Box().BoxType, BoxTypes::Offer);
    EXPECT_EQ(screen->FromScreen, FrontEndScreenType::Shop);
    EXPECT_EQ(Section->Screens, std::vector{RewardScreen});
}

TEST_F(GachaTest, TheCoinsOfABoughtBundleAreAddedToTheCoinsOfItsBag) {
    auto offer = *MetaData::Instance->AllRewardOrders.at(0);
    // The row must include a bag, or there would be no random coins to add to the bundle's 500.
    ASSERT_NE(offer.KitBagIndex, 0u);
    offer.SoftCurrency = 500;
    offer.HardCurrency = 200;
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    const auto gems = Globals::ConsumablesManager->GetHardCurrencyAmount();
    GachaRewardsData::SetupBundleRewards(offer, "FromStore", FrontEndScreenType::Shop);
    const auto& bag = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>()->GachaOpenings.at(0).Box();
    // Contains the bundle's fixed coins and the bag's random ones. If the bag gives 70 to 90
    // coins, this is between 570 and 590.
    const auto won = Globals::ConsumablesManager->GetSoftCurrencyAmount() - coins;
    EXPECT_GE(won, 500 + static_cast<std::int64_t>(bag.MinSoftCurrency));
    EXPECT_LE(won, 500 + static_cast<std::int64_t>(bag.MaxSoftCurrency));
    EXPECT_EQ(Globals::ConsumablesManager->GetHardCurrencyAmount(), gems + 200)
        << "the bag's gems were added, although the bundle's gems replace them";
}

TEST_F(GachaTest, UpToTwoFreeBoxesBecomeReadyWhileThePlayerIsAway) {
    auto& free = *Globals::GachasManager->FreeGachaManager;
    EXPECT_FALSE(free.CanCollect());
    // The first free box takes 15 minutes, later ones 240.
    waitMinutes(16);
    EXPECT_EQ(free.CurrentGachaCount(), 1u);
    waitMinutes(600);
    EXPECT_EQ(free.CurrentGachaCount(), 2u);
    // With two boxes ready the timer stops, which is stored as the largest possible time. The rest
    // of the 600 minutes is lost.
    EXPECT_EQ(free.NextGachaTime(), DateTime::Max());
    free.Open();
    EXPECT_EQ(free.CurrentGachaCount(), 1u);
    // Opening a box when both were ready starts the timer anew, from now.
    EXPECT_EQ(free.NextGachaTime(), UtcNow() + TimeSpan::FromMinutes(240));
    // The timer has run for 100 of its 240 minutes when the second box is opened, and must go on.
    // After 400 more minutes, 500 have passed, enough for two boxes (480). If opening had
    // restarted the timer, only 400 would count, enough for one.
    waitMinutes(100);
    free.Open();
    waitMinutes(400);
    EXPECT_EQ(free.CurrentGachaCount(), 2u) << "opening the second box has delayed the next one";
}

TEST_F(GachaTest, WonRoundsFillACrownBagAndExpireAtLocalMidnight) {
    auto& rounds = *Globals::GachasManager->RoundsGachaManager;
    rounds.AddRounds(0, 1);
    ASSERT_EQ(rounds.CollectCost(), 0u); // the cost is only known after the first update
    // The cost is still 0 here, and 0 rounds are enough to pay 0. So comparing the rounds with the
    // cost can't be the only condition for collecting.
    EXPECT_THROW(rounds.CollectBox(), std::logic_error) << "a crown bag was collected, although the player had won no rounds";
    // Three matches with 3 rounds each make 9, but the tally stops at 8, twice the cost of 4.
    for (int match = 0; match < 3; ++match) rounds.AddRounds(3, 3);
    EXPECT_EQ(rounds.CollectCost(), 4u);
    EXPECT_EQ(rounds.CurrentRoundsTally(), 8u) << "more rounds were counted than two crown bags need";
    rounds.CollectBox();
    EXPECT_EQ(rounds.CurrentRoundsTally(), 4u);
    rounds.CollectBox();
    rounds.AddRounds(5, 1);
    // There are enough rounds for a bag, so the refusal comes from the limit of two bags a day.
    EXPECT_THROW(rounds.CollectBox(), std::logic_error) << "a third crown bag was collected on the same day";
    EXPECT_EQ(rounds.ResetTime(), DateTime(2024, 5, 2)); // the next local midnight; it is 17:30 now
    // From 17:30 to midnight it is 6.5 hours; the extra minute makes it 00:01 of the next day. The
    // remaining rounds expire, because both bags of the day before were collected.
    waitMinutes(6.5 * 60 + 1);
    EXPECT_EQ(rounds.CurrentRoundsTally(), 0u);
    EXPECT_TRUE(rounds.CanCollectAnotherGacha());
    // 3 rounds are one too few for a bag, so no bag is collected on this day.
    rounds.AddRounds(3, 1);
    waitMinutes(24 * 60);
    EXPECT_EQ(rounds.CurrentRoundsTally(), 3u) << "rounds have expired, although the player can still collect a crown bag with them";
}

TEST_F(GachaTest, TheCrownBagBelongsToTheStadiumWhereItsRoundsWereWon) {
    auto& rounds = *Globals::GachasManager->RoundsGachaManager;
    // 8 rounds pay for two bags, which both belong to stadium 3.
    rounds.AddRounds(8, 3);
    EXPECT_EQ(collectCrownBag(), 3u);
    EXPECT_EQ(collectCrownBag(), 3u);
    rounds.AddRounds(8, 3); // expire at midnight, because the player has collected both crown bags of the day
    waitMinutes(24 * 60);
    rounds.AddRounds(4, 10);
    EXPECT_EQ(collectCrownBag(), 10u) << "rounds that expired at midnight still determine the crown bag's stadium";
    // These 8 rounds already fill the bag, so the 8 rounds from stadium 1 below must not be
    // counted.
    rounds.AddRounds(8, 10);
    rounds.AddRounds(8, 1);
    EXPECT_EQ(collectCrownBag(), 10u) << "rounds won after the crown bag was full changed the bag's stadium";
}

/// Older versions of the game kept the stadiums of used rounds in the save.
TEST_F(GachaTest, StadiumsOfUsedRoundsInAnOldSaveDontChangeTheCrownBagsStadium) {
    becomeKnown();
    Globals::GachasManager->RoundsGachaManager->AddRounds(8, 10);
    // A reference into the saved data. It isn't used after the restart, where the list is looked
    // up again.
    auto& levels = Globals::GachasManager->GachaDataModel->CurrentRoundsLevels;
    // The list becomes 500 times 2, then the 8 valid entries of 10, then 20 times 1. Since the
    // valid entries are in the middle, keeping simply the first or the last 8 would give the wrong
    // stadium.
    levels.insert(levels.begin(), 500, 2);
    levels.insert(levels.end(), 20, 1);
    ASSERT_TRUE(save().DidSucceed);
    restart();
    // With parentheses, the vector has 8 elements with the value 10, one for each round that isn't
    // used yet.
    EXPECT_EQ(Globals::GachasManager->GachaDataModel->CurrentRoundsLevels, std::vector(8, 10));
    EXPECT_EQ(collectCrownBag(), 10u);
}

/// The player sets the phone's clock ahead and back again. Afterwards no timer takes longer than usual, and all of them continue after a restart.
TEST_F(GachaTest, NoTimerTakesLongerThanUsualAfterThePhonesClockWasAhead) {
    // Left is a function, because it is evaluated both before and after the restart and must look
    // up the current objects each time. Hours is the longest time that this timer may take.
    struct Wait {
        const char* Name;
        std::function<TimeSpan()> Left;
        double Hours;
    };
    becomeKnown();
    slots().AddGacha(1);
    const auto& row = remote<DailyRewardsDataModel>()->GetCurrentRewardData();
    const auto offer = MetaData::Instance->AllRewardOrders.at(0);
    const auto upsellMinutes = MetaData::Instance->ParsedConstantData->MinutesForUpsellPopup;
    // Each entry subtracts the kind of time in which its timer is stored: local time for those
    // that end at midnight, UTC for the others. Mixing them would shift the result by the time
    // zone's offset.
    const std::vector<Wait> waits{
        {"bag", [] { return slots().Slots()[0]->GetTimeUntilOpened(); }, slots().Slots()[0]->GachaData->Box().UnlockMinutes / 60},
        {"free bag", [] { return Globals::GachasManager->FreeGachaManager->NextGachaTime() - UtcNow(); }, 4},
        {"crown bag", [] { return Globals::GachasManager->RoundsGachaManager->ResetTime() - LocalNow(); }, 24},
        {"free coins", [] { return remote<DailyRewardsDataModel>()->FreeRewardRefreshTime - UtcNow(); }, row.FreeRewardCooldown / 60.},
        {"stack", [] { return remote<DailyRewardsDataModel>()->RewardStackRefreshTime - UtcNow(); }, row.StackReset / 60.},
        {"videos", [] { return remote<DailyRewardsDataModel>()->ResetTime - LocalNow(); }, 24},
        {"shop", [] { return remote<ShopDataModel>()->ResetTime - LocalNow(); }, 24},
        {"offer", [] { return remote<ShopDataModel>()->RewardOffersEndUtcTimes.begin()->second - UtcNow(); }, offer->AvailableMinutes / 60.},
        {"upsell", [] { return remote<ShopDataModel>()->NextUpsellTime - UtcNow(); }, upsellMinutes / 60.},
    };
    constexpr double ahead = 365 * 24 * 60;
    // The timers are started while the clock is a year ahead. After the clock is set back, an
    // uncorrected free bag would need 365 * 24 + 4 = 8764 hours instead of at most 4.
    waitMinutes(ahead);
    slots().StartUnlockingGacha(0);
    Globals::GachasManager->FreeGachaManager->Open();
    remote<DailyRewardsDataModel>()->Reset();
    remote<DailyRewardsDataModel>()->CollectFreeRewards();
    remote<DailyRewardsDataModel>()->StackRewardEarned();
    remote<ShopDataModel>()->GetCardsforSale();
    remote<ShopDataModel>()->AddRewardedOfferBundle(*offer);
    remote<ShopDataModel>()->NextUpsellTime = UtcNow() + TimeSpan::FromMinutes(upsellMinutes);
    step(20);
    waitMinutes(-ahead);
    // Gives the timers time to be corrected after the jump back. The restart below reads the saved
    // data, so the corrected times must be saved too.
    step(20);
    std::map<std::string, double> left;
    for (const auto& wait : waits) {
        SCOPED_TRACE(wait.Name);
        left[wait.Name] = wait.Left().TotalHours();
        // A corrected timer must still be running: ending it at once would give the player its
        // reward for free.
        EXPECT_GT(left[wait.Name], 0);
        EXPECT_LE(left[wait.Name], wait.Hours);
    }
    restart();
    waitMinutes(30);
    // Half an hour later, each timer must have 0.5 hours less. The tolerance of 0.01 hours is 36
    // seconds, for the time that passes in the steps.
    for (const auto& wait : waits) EXPECT_NEAR(wait.Left().TotalHours(), left[wait.Name] - 0.5, 0.01) << wait.Name;
}

TEST_F(GachaTest, ABagIsKeptAndCostsNothingIfItsContentsCantBeChosen) {
    constexpr int gems = 1000; // enough for any bag, so that the exceptions must have another reason
    setGems(gems);
    slots().AddGacha(1);
    for (const auto& card : MetaData::Instance->AllCardCharacterData) {
        const auto owned = std::make_shared<InventoryCardData>(card->ID);
        // Every card is owned at a level without data, so choosing the contents fails, whichever
        // cards are drawn.
        owned->CardLevel = 99; // no table has this level
        remote<CardsDataModel>()->OwnedCards.Set(card->ID, owned);
    }
    // The contents must be chosen before the gems are taken and the slot is emptied. The lines
    // below check the same for a bag that was unlocked by waiting.
    EXPECT_THROW(slots().InstantUnlock(0), std::exception);
    slots().StartUnlockingGacha(0);
    waitMinutes(60 * 24);
    EXPECT_THROW(slots().OpenGacha(0), std::exception);
    EXPECT_EQ(state(0), GachaSlotState::BoxReadyToOpen);
    EXPECT_EQ(Globals::ConsumablesManager->GetHardCurrencyAmount(), gems);
}

TEST_F(GachaTest, ABagWithAnUnknownCardCanBeOpenedOnlyOnce) {
    waitMinutes(16);
    auto& manager = *Globals::GachasManager;
    // The free bag and the rounds are prepared while the table of cards is still complete.
    manager.RoundsGachaManager->AddRounds(5, 1);
    ChangesTables = true;
    // Empties only the lookup by ID; the list AllCardCharacterData keeps its rows. So a card can
    // still be drawn, but not found by its ID.
    MetaData::Instance->CardCharacterData = {};
    manager.FreeGachaManager->Open();
    EXPECT_FALSE(manager.FreeGachaManager->CanCollect());
    manager.RoundsGachaManager->CollectBox();
    // 5 rounds minus the cost of 4: the bag was paid for, so it can't be collected again.
    EXPECT_EQ(manager.RoundsGachaManager->CurrentRoundsTally(), 1u);
    EXPECT_EQ(Section->Screens, (std::vector{RewardScreen, RewardScreen})) << "the rewards screen didn't open for each bag with an unknown card";
}

TEST_F(GachaTest, ABagsContentsAreKeptIfTheSaveIsReloadedBeforeTheRewardsScreenOpens) {
    becomeKnown();
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    waitMinutes(16);
    Globals::GachasManager->FreeGachaManager->Open();
    const auto rewards = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>()->GachaOpeningRewards.at(0);
    // Loads the save again right after the opening, without a step or save() in between. The
    // contents must therefore already be part of what is loaded.
    ASSERT_TRUE(finish(Globals::RemotePlayerData->LoadAsync()).DidSucceed);
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins + rewards.SoftCurrencyAmount);
    for (const auto& card : rewards.Cards) EXPECT_TRUE(remote<CardsDataModel>()->OwnedCards.Has(card.CardID));
}

// Random coins and gems are evenly distributed between the limits in the table's row. The row also sets the minimum numbers of rare and epic cards.
// Of the other cards, 95 % are common, 4 % rare and 1 % epic.
//   BOX_ROLLS=10000 build/debug/test_logic_gacha    more random boxes, for a more precise test
TEST_F(GachaTest, EachTypeOfBoxGivesTheAmountsInItsTableRow) {
    const auto cards = remote<CardsDataModel>();
    constexpr std::uint32_t firstSpecialCard = 90; // boxes never contain special cards, such as the batter of events
    // The player owns all other cards, because a box contains only one copy of a new common card.
    for (const auto& card : MetaData::Instance->AllCardCharacterData)
        if (card->ID < firstSpecialCard) cards->AddCards(card->ID, 1);
    const char* wanted = std::getenv("BOX_ROLLS");
    // BOX_ROLLS must be a positive number, because the sums are divided by it. For 1000 rolls the
    // factor below is about 0.19, for 10000 it is 0.06.
    const int rolls = wanted ? std::atoi(wanted) : 1000;
    const double errors = 6 / std::sqrt(rolls); // tolerance: 6 standard errors of the mean
    std::set<BoxTypes> seen;
    for (const auto& box : MetaData::Instance->AllBoxes) {
        // Tests only the first row of each box type; further rows of the same type are skipped.
        if (!seen.insert(box->BoxType).second) continue;
        SCOPED_TRACE(Engine::NameOf(box->BoxType));
        double coins = 0, gems = 0;
        std::array<double, 4> byRarity{};
        for (int i = 0; i < rolls; ++i) {
            const auto rewards = GachaFactory::GetRewards(*box, LastStadium, *cards);
            // The upper limit is exclusive: 50 to 100 allows 50 to 99. Equal limits allow just
            // that value, which needs the separate comparison with low.
            const auto isWithin = [](auto value, auto low, auto high) { return value == low || (value > low && value < high); };
            ASSERT_TRUE(isWithin(rewards.SoftCurrencyAmount, box->MinSoftCurrency, box->MaxSoftCurrency));
            ASSERT_TRUE(isWithin(rewards.HardCurrencyAmount, box->MinHardCurrency, box->MaxHardCurrency));
            coins += rewards.SoftCurrencyAmount;
            gems += rewards.HardCurrencyAmount;
            for (const auto& card : rewards.Cards) {
                ASSERT_LT(card.CardID, firstSpecialCard);
                ASSERT_GT(card.NumberOfCards, 0u);
                byRarity[static_cast<std::size_t>(MetaData::Instance->CardCharacterData.At(card.CardID)->CardRarity)] += card.NumberOfCards;
            }
        }
        // Checks the mean of whole numbers from low to high - 1. For 50 to 100, the width is 50,
        // the mean 50 + 49 / 2 = 74.5 and the standard deviation 50 / √12 = 14.4, so 1000 rolls
        // may differ by about 2.7. Equal limits get a width of 1, which makes the mean low itself.
        const auto expectEven = [&](double sum, double low, double high) {
            const double width = std::max(high - low, 1.0);
            EXPECT_NEAR(sum / rolls, low + (width - 1) / 2, errors * width / std::sqrt(12) + 0.001);
        };
        expectEven(coins, box->MinSoftCurrency, box->MaxSoftCurrency);
        expectEven(gems, box->MinHardCurrency, box->MaxHardCurrency);
        const double left = box->Total - box->TotalRare - box->TotalEpic;
        // Treats each card beyond the guaranteed ones as an independent draw. If 8 rare cards are
        // guaranteed and 100 cards are left, 8 + 100 * 0.04 = 12 rare cards are expected, with a
        // standard deviation of √(100 * 0.04 * 0.96) = 1.96.
        const auto expectShare = [&](CardRarity rarity, double sure, double chance) {
            const double deviation = std::sqrt(left * chance * (1 - chance));
            EXPECT_NEAR(byRarity[static_cast<std::size_t>(rarity)] / rolls, sure + left * chance, errors * deviation + 0.001);
        };
        expectShare(CardRarity::Common, 0, 0.95);
        expectShare(CardRarity::Rare, box->TotalRare, 0.04);
        expectShare(CardRarity::Epic, box->TotalEpic, 0.01);
    }
}

TEST_F(GachaTest, ABoxContainsAtMostOneNewCommonCardAndOneCopyOfIt) {
    for (const auto& box : MetaData::Instance->AllBoxes) {
        // A separate collection instead of the player's, so that exactly these three cards count
        // as owned.
        const auto cards = std::make_shared<CardsDataModel>();
        for (const std::uint32_t id : {2u, 3u, 8u}) cards->AddCards(id, 1);
        for (int i = 0; i < 50; ++i) {
            int fresh = 0;
            const auto rewards = GachaFactory::GetRewards(*box, 3, *cards);
            // The guaranteed rare and epic cards are given even if they exceed the total: a total
            // of 1 with 3 rare cards gives 3.
            EXPECT_EQ(copiesIn(rewards), std::max(box->Total, box->TotalRare + box->TotalEpic));
            for (const auto& card : rewards.Cards) {
                ASSERT_GT(card.NumberOfCards, 0u);
                // The limit applies to new common cards only, so owned cards and other rarities
                // are skipped.
                if (cards->OwnedCards.Has(card.CardID) ||
                    MetaData::Instance->CardCharacterData.At(card.CardID)->CardRarity != CardRarity::Common)
                    continue;
                ++fresh;
                EXPECT_EQ(card.NumberOfCards, 1u);
            }
            EXPECT_LE(fresh, 1);
        }
    }
}

/// Returns a box with 3 rare cards, although its total is 1.
static Box boxWithThreeRareCards() {
    // A copy, so that the table's row stays as it is.
    auto box = *MetaData::Instance->AllBoxes.at(0);
    box.Total = 1;
    box.TotalRare = 3;
    box.TotalEpic = 0;
    return box;
}

TEST_F(GachaTest, ABoxWithMoreRareCardsThanItsTotalGivesAllRareCards) {
    // After the guaranteed cards, 1 - 3 = -2 cards are left. This must neither add cards nor take
    // any away.
    EXPECT_EQ(copiesIn(GachaFactory::GetRewards(boxWithThreeRareCards(), LastStadium, *remote<CardsDataModel>())), 3u);
}

TEST_F(GachaTest, TwoCombinedBoxesGiveTheCardsCoinsAndGemsOfBoth) {
    const auto box = std::make_shared<Box>(boxWithThreeRareCards());
    // Equal limits remove the randomness, so the sums below are exact: 2 * 70 = 140 coins and 2 *
    // 3 = 6 gems.
    box->MinSoftCurrency = box->MaxSoftCurrency = 70;
    box->MinHardCurrency = box->MaxHardCurrency = 3;
    // The same box is passed twice, and must count twice.
    const auto rewards = GachaFactory::GetCombinedRewards({box, box}, LastStadium, *remote<CardsDataModel>());
    EXPECT_EQ(copiesIn(rewards), 6u);
    EXPECT_EQ(rewards.SoftCurrencyAmount, 140u);
    EXPECT_EQ(rewards.HardCurrencyAmount, 6u);
}

TEST_F(GachaTest, TheLeaguesBonusOfCardsIsRoundedUp) {
    remote<LeagueDataModel>()->LeagueID = 2; // its bonus is 10 %
    // 10 % of 3 cards is 0.3, which is rounded up to 1 additional card.
    EXPECT_EQ(copiesIn(GachaFactory::GetRewards(boxWithThreeRareCards(), LastStadium, *remote<CardsDataModel>())), 4u);
}
