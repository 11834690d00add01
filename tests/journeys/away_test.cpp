// Interrupts a player at any moment: he leaves the app for 4 s, 31 s, an hour, or until the next event, league week or cup, or the web service
// answers late or never for 20 s. In the end, he must own all that he has earned or paid for, must have seen each reward and result, and must be able
// to play.
//   AWAY_EVERY=1 build/debug/test_journeys --gtest_filter='*AwayTest*'    tries all interruptions, every 0.5 s; 10: every tenth
//   AWAY_SHARE=1/4                                                        only a quarter of them, so that four processes can share the work
//   AWAY_JOBS=4                                                           up to four child processes at the same time; not set: two
//   AWAY_AT='12.5 31s'                                                    tries only this one, as printed after a failure, and shows the game's log
#include "logic/account/account_change.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "tests/journeys/interruptions.h"
#include "tests/journeys/purchases.h"

using namespace Engine;
using Logic::Globals;
using Logic::Saved;

namespace {

struct AwayTest;
struct Scenario {
    const char* Name;
    void (AwayTest::*Run)();
    /// The interruptions that `./test` tries.
    const char* Usual;
};

struct AwayTest : InterruptedTest, testing::WithParamInterface<Scenario> {
    void ExpectBagSeen() const { EXPECT_GE(Revealed.size(), 3u) << "the player hasn't seen the bag's coins, gems and cards"; }

    void OpenABag() {
        StartInMenu();
        const auto& slot = Saved<Logic::GachaDataModel>()->Slots.front();
        slot->SlotState = Logic::GachaSlotState::Empty;
        slot->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 1, ""));
        slot->SlotState = Logic::GachaSlotState::BoxReadyToOpen;
        Begin();
        const auto isOpened = [] { return !Saved<Logic::GachaDataModel>()->Slots.front()->GachaData; };
        GoHome([] { Ui::Press("OpenBoxButton"); }, isOpened);
        ExpectBagSeen();
        ExpectRewardsSeen();
    }

    void BuyGems() {
        StartInMenu();
        Until(BuyingTest::IsStoreOpen);
        Script("store.delay", "8");
        Begin();
        bool hasOrdered = false;
        GoHome(
            [&] {
                Ui::Press("StoreButton");
                Pass(1);
                Ui::Press("GemsButton");
                Pass(1);
                if (!hasOrdered) Ui::Press(Scenes::Find("CurrencyItemHard 1").Child("PurchaseButton").Path());
                hasOrdered = hasOrdered || BuyingTest::Shop().ArePurchasesPending(); // still false if his absence has closed the shop
                Pass(10);
            },
            [&] { return hasOrdered && !BuyingTest::Shop().ArePurchasesPending(); });
        EXPECT_EQ(Wares::gems(), Before["gems"] + Logic::MetaData::Instance->AllHardCurrency.front()->Quantity);
        EXPECT_TRUE(HasSeen("PurchaseConfirmation"));
    }

    void PlayAnEvent() {
        StartInMenu();
        const auto event = [] { return Saved<Logic::LimitedAttemptDataModel>(); };
        const auto first = event()->LimitedAttemptID;
        const auto attempts = event()->AttemptsRemaining;
        Begin();
        Host::Robot robot(20, 1, true);
        int framesWithoutEvent = 0; // in the menus, since the event has ended during his absence
        Until(
            [&] {
                const bool isMissing = Logic::CurrentSectionType() == Logic::SectionType::FrontEnd && !event()->GetCurrentActiveLimitedAttemptData();
                framesWithoutEvent = isMissing ? framesWithoutEvent + 1 : 0;
                if (!isMissing && !WayHome::IsCovered()) robot.Step();
                return robot.IsOver() || framesWithoutEvent > 100; // 5 s
            },
            1800);
        if (framesWithoutEvent > 0 && !HasSeen("GameRewards")) return; // the event has ended before his first result
        GoHome();
        EXPECT_EQ(event()->RewardIDReadyToCollect, 0u);
        EXPECT_TRUE(HasSeen("GameRewards") || HasSeen("LimitedAttemptGachaReward"));
        ExpectRewardsSeen();
        if (event()->LimitedAttemptID != first) return; // the next event has begun, with new attempts
        EXPECT_EQ(event()->TotalAttempts, Results);
        EXPECT_EQ(event()->AttemptsRemaining, attempts - Results);
    }

    void EndALeagueWeek() {
        StartInMenu();
        const auto week = [] { return Saved<Logic::LeagueDataModel>(); };
        week()->CurrentMatchesPlayed = 4;
        week()->CurrentWeeklyEarnings = 50000;
        const auto save = Globals::RemotePlayerData->SaveAsync();
        Until([&] { return save->IsDeleted(); });
        Logic::LeagueDataModel::Reset(); // loads the current week from the web service
        Until([] { return !Logic::LeagueDataModel::IsResetting(); });
        Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasSeenLeagueReveal = true;
        Pass(1);
        Clock::Jump((week()->LeagueEndDate - Clock::UtcNow()).TotalSeconds() - 5);
        Pass(50); // the game loads the result 60 s after the week's end, 15 s from now
        Begin();
        GoHome([] { Ui::Press("SocialButton"); }, [&] { return week()->LeagueID == 2 && !week()->HasRewardToCollect(); });
        EXPECT_TRUE(HasSeen("LeagueReward"));
        ExpectBagSeen();
        ExpectRewardsSeen();
    }

    void SignIn() {
        StartInMenu();
        bool wasSignedIn = false;
        Begin();
        GoHome(
            [&] {
                Ui::Press("SettingsButton");
                Pass(1);
                wasSignedIn = IsShown("GamesServiceLogoutButton");
                if (!wasSignedIn) Ui::Press("GamesServiceLoginButton");
                Pass(3);
            },
            [&] { return wasSignedIn && !Logic::AccountChange::IsUnderWay(); });
        ExpectRewardsSeen();
    }

    void Learn() {
        Start();
        Until([] { return Globals::IsInitialised; });
        Begin();
        Host::Robot robot(40, 0);
        Until([&] { return robot.Step(), HasSeen("GameRewards"); }, 1800);
        Before = Belongings::Now(); // after the match, whose prize `Revealed` doesn't contain
        Until([&] { return robot.Step(), Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete(); }, 1800);
        GoHome();
        ExpectBagSeen();
        ExpectRewardsSeen();
        EXPECT_EQ(Belongings::Now()["trophies"], HasWon ? Logic::MetaData::Instance->AllStadiums.front()->TrophiesWin : 0);
    }

    void PlayAMatch() {
        StartInMenu();
        const auto bags = [] {
            return std::ranges::count_if(Saved<Logic::GachaDataModel>()->Slots, [](const auto& slot) { return bool(slot->GachaData); });
        };
        const auto bagsBefore = bags();
        Begin();
        Host::Robot robot(20, 1);
        Play(robot);
        GoHome();
        const auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
        const auto now = Belongings::Now();
        EXPECT_EQ(now["coins"], Before["coins"] - stadium.EntryFee + (HasWon ? stadium.Prize : 0));
        EXPECT_EQ(now["trophies"], HasWon ? stadium.TrophiesWin : 0);
        EXPECT_EQ(bags() > bagsBefore, HasWon);
        std::set<std::string> allowedEnds{""}; // none of them is a win, because he may not win by an interruption
        if (MayLoseMatch) allowedEnds.insert({"Background Time Disconnect", "Selection Timer + too long", "Round Timer + too long"});
        if (HasWaited) allowedEnds.insert({"Selection Timer + No Valid Connection", "Round Timer + No Valid Connection"});
        EXPECT_TRUE(allowedEnds.contains(MatchEnd)) << MatchEnd;
        EXPECT_TRUE(HasSeen("GameRewards") || HasSeen("NetworkConnection") || HasSeen("NetworkConnectionBackground"));
    }
};

}

TEST_P(AwayTest, AnInterruptedPlayerKeepsAndSeesAllThatHeGets) {
    Play(
        [this] {
            (this->*GetParam().Run)();
            ExpectToPlay();
        },
        GetParam().Usual);
}
INSTANTIATE_TEST_SUITE_P(
    Scenarios, AwayTest,
    testing::Values(Scenario{"Bag", &AwayTest::OpenABag, "2.0 4s, 4.0 late"}, Scenario{"Purchase", &AwayTest::BuyGems, "3.0 31s, 6.0 4s, 9.0 never"},
                    Scenario{"Event", &AwayTest::PlayAnEvent, "60.0 4s, 100.0 late"},
                    Scenario{"LeagueWeek", &AwayTest::EndALeagueWeek, "5.0 late, 12.0 4s"}, Scenario{"SignIn", &AwayTest::SignIn, "2.0 4s, 3.0 late"},
                    Scenario{"Lessons", &AwayTest::Learn, "10.0 31s, 70.0 hour"}, Scenario{"Match", &AwayTest::PlayAMatch, "50.0 4s, 73.5 31s"}),
    [](const auto& one) { return std::string(one.param.Name); });
