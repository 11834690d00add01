// The player leaves his phone at some moment, and plays on his tablet. When he returns to the phone on the next day, he must have everything that he
// has earned on the tablet, plus what he gets on the phone.
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "tests/journeys/purchases.h"
#include "tests/journeys/two_phones.h"

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

struct LeavingThePhone;

struct LeavingMoment {
    const char* Name;
    void (LeavingThePhone::*Leave)();
    /// Behaviour of the stand-ins on the phone: key and value.
    std::map<std::string, std::string> Script{};
    /// By how many days the player changes the phone's clock.
    int ClockDays = 0;
    /// false: the game stays open and isn't paused.
    bool IsPaused = true;
    /// true: the phone's save has also changed, so the player must choose one of the two saves.
    bool IsAsked = false;
};

struct LeavingThePhone : TwoPhones, testing::WithParamInterface<LeavingMoment> {
    void WatchVideo() {
        PressWhenShown("FreeRewardsButton");
        ASSERT_TRUE(appears(PopUpScreenType::FreeRewards));
        Wait(0.5f);
        CoinsDue = std::stoi(Logic::Saved<Logic::DailyRewardsDataModel>()->GetCurrentRewardData().Stack1Value);
        PressButton(FindObject("Item1").Path() + "/VideoWatchButton");
        Wait(1.5f);
    }
    void OrderGems() {
        ASSERT_TRUE(Ui::StepUntil(BuyingTest::IsStoreOpen));
        ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
        Wait(1);
    }
    void PayForGems() {
        OrderGems();
        GemsDue = Wares::Gems().Gives;
    }
    void SignInAgain() {
        openSettings();
        PressWhenShown("GamesServiceLoginButton");
        Wait(1);
    }
    void StartAgain() {
        take("phone");
        Start();
        ASSERT_TRUE(Ui::StepUntil(hasId));
    }
    void FinishMatch() {
        Host::Robot robot(20, 1);
        ASSERT_TRUE(PlayUntil(robot, [] { return IsAt(Logic::GameScreenType::GameRewards); })) << Ui::Read();
        Wait(3);
    }
    void FinishMatchAndGetPayment() {
        FinishMatch();
        Globals::PurchaseManager->PurchaseProcessed.Raise({Wares::Gems().Product, "GPA.7", ""}, true, "", "");
        GemsDue = Wares::Gems().Gives;
    }
    void StayInMenu() {}
    void BeginReload() {
        BeAway(60);
        App::Step(1 / 60.f);
    }

    /// What the player gets on this phone after his return.
    std::int64_t CoinsDue = 0, GemsDue = 0;
};

TEST_P(LeavingThePhone, DoesntOverwriteProgressOnATablet) {
    const auto& moment = GetParam();
    for (const auto& [key, value] : moment.Script) Script(key, value);
    const auto endScript = [&] {
        for (const auto& [key, value] : moment.Script) Script(key, "");
    };
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    Wait(1);
    save();
    const auto gems = Wares::gems();
    (this->*moment.Leave)();
    ASSERT_FALSE(HasFailure());
    if (moment.IsPaused) App::Pause(true);
    besideThisOne("tablet", [&] {
        endScript();
        goOnHereWithCoins(9000);
    });
    Clock::Jump(moment.ClockDays * 86400.0);
    if (moment.IsPaused) {
        comeBack(86400);
        App::Step(3); // videos and purchases report their results in the frame in which the player returns
    } else {
        BuyingTest::Pass(70); // the rest of the day passes without frames
        Clock::Jump(86400);
        if (Logic::CurrentSectionType() == Logic::SectionType::Game) returnToMenu();
        else GoTo(Logic::FrontEndScreenType::Shop); // the shop saves new cards; the service rejects this because of the tablet's save
    }
    if (moment.IsAsked) choose("Other");
    EXPECT_TRUE(happens([&] { return coins() == 9000 + CoinsDue; })) << coins() << " coins";
    ASSERT_TRUE(menuOpens());
    endScript();
    BuyingTest::Settle();
    EXPECT_EQ(Wares::gems(), gems + GemsDue);
    EXPECT_EQ(Globals::GachasManager->GachaDataModel, Logic::Saved<Logic::GachaDataModel>())
        << "the manager still uses an old save, so new kit bags would be lost";
    coins() += 5;
    save();
    take("tablet");
    continueGame();
    EXPECT_EQ(coins(), 9005 + CoinsDue);
    EXPECT_EQ(Wares::gems(), gems + GemsDue);
}

using Leaving = LeavingThePhone;
INSTANTIATE_TEST_SUITE_P(
    Moments, LeavingThePhone,
    testing::Values(LeavingMoment{"InAVideo", &Leaving::WatchVideo, {{"ads.seconds", "3"}}},
                    LeavingMoment{"InThePaymentDialogWhereHePays", &Leaving::PayForGems, {{"store.delay", "3"}}},
                    LeavingMoment{"InThePaymentDialogWhereHeCancels", &Leaving::OrderGems, {{"store.delay", "3"}, {"store.buy", "cancel"}}},
                    LeavingMoment{"InAPaymentDialogThatNeverAnswers", &Leaving::OrderGems, {{"store.buy", "never"}}},
                    LeavingMoment{"InASecondSignIn", &Leaving::SignInAgain, {{"games.seconds", "3"}}},
                    LeavingMoment{"WhileTheGameStarts", &Leaving::StartAgain},
                    LeavingMoment{.Name = "AfterAMatch", .Leave = &Leaving::FinishMatch, .IsPaused = false},
                    LeavingMoment{
                        .Name = "AfterAMatchWhenAPaymentArrives", .Leave = &Leaving::FinishMatchAndGetPayment, .IsPaused = false, .IsAsked = true},
                    LeavingMoment{.Name = "InTheOpenMenu", .Leave = &Leaving::StayInMenu, .IsPaused = false},
                    LeavingMoment{.Name = "InTheMenuWhereHeSetsTheClockBack", .Leave = &Leaving::StayInMenu, .ClockDays = -3},
                    LeavingMoment{"WhileHisSaveIsReloaded", &Leaving::BeginReload}),
    [](const auto& moment) { return std::string(moment.param.Name); });
}
