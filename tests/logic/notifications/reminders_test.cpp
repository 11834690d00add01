/*
 * Checks which reminders wait on the phone, and how many minutes ahead, after the player leaves
 * the app, plays a match or returns. Each test sets up the saved data, raises the pause event or
 * hands the campaign a match, and compares what is scheduled with a map from reminder id to
 * minutes. A fake notification service stores the scheduled entries in a map instead of showing
 * them. Times are counted from the test clock, which moves when a test jumps or sets it, so the
 * expected minutes can be exact.
 */
#include "logic/notifications/local_notification_manager.h"
#include "engine/core/services/notifications.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/campaign_prize.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/notifications/reminders.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;
using enum Logic::Reminder;
using Engine::TimeSpan;

namespace {

// Keeps one entry per id, so scheduling an id again replaces its time and text. Arguments that no
// test looks at are dropped.
struct Phone : Engine::Notifications {
    struct Notification {
        Engine::DateTime Time;
        std::string Text;
    };
    std::map<int, Notification> Waiting;
    void SetChannel(const std::string&, const std::string&, const std::string&, bool) override {}
    void Schedule(int id, const std::string&, const std::string& text, Engine::DateTime utcTime, Engine::Colour) override {
        Waiting[id] = {utcTime, text};
    }
    void Cancel(int id) override { Waiting.erase(id); }
    void CancelAll() override { Waiting.clear(); }
    void ClearShown() override {}
    Engine::Task<> RequestPermission() override { return Engine::Task<>("RequestPermission"); }
};

int id(Reminder reminder) { return static_cast<int>(reminder); }

using Minutes = std::map<int, int>; // until each scheduled reminder, by the reminder's id

struct RemindersTest : PlayerTest {
    RemindersTest() {
        Engine::Services::Use<Engine::Notifications>(phone);
        // Entry 99 plays a reminder that an earlier run has left on the phone. The fake service
        // must be registered before the manager is initialised, because `Initialise` has to cancel
        // this entry.
        phone->Waiting[99] = {};
        Globals::LocalNotificationHandler = std::make_shared<LocalNotificationManager>();
        Globals::LocalNotificationHandler->Initialise();
        EXPECT_TRUE(phone->Waiting.empty()) << "after the app's start, a reminder of an earlier run is still scheduled";
        // Together with the league and tutorial values below, the empty dates give a baseline in
        // which leaving the app schedules the `Churn` reminder alone.
        remote<DailyRewardsDataModel>()->FreeRewardRefreshTime = remote<DailyRewardsDataModel>()->RewardStackRefreshTime = {};
        remote<LeagueDataModel>()->LeagueEndDate = {};
        remote<LeagueDataModel>()->LeagueState = true;
        remote<LeagueDataModel>()->CurrentMatchesPlayed = 1;
        remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    }
    Minutes waiting() const {
        Minutes minutes;
        // The cast drops fractions of a minute, so 5 min 40 s counts as 5. Inside the loop, `id`
        // is the map's key and hides the function `id()`.
        for (const auto& [id, one] : phone->Waiting) minutes[id] = static_cast<int>((one.Time - Engine::Clock::UtcNow()).TotalSeconds() / 60);
        return minutes;
    }
    /// The player leaves the app. Returns the reminders that are then scheduled.
    Minutes leave() {
        // Without this, the result would also contain what an earlier match or pause had
        // scheduled.
        phone->Waiting.clear();
        paused.Raise(true);
        return waiting();
    }
    const Ref<Phone> phone = std::make_shared<Phone>();
    // Bound before the constructor's body runs. This works because the base class has already
    // created the utility in `startApp`.
    Engine::Event<bool>& paused = Globals::OnAppPausedUtility->OnAppPaused;
    static CampaignDataModel& cup() { return *remote<CampaignDataModel>(); }
    static void beginCup() {
        cup().BeginRunningCampaign();
        cup().HasShownInitialCampaignLaunch = true;
    }
    static void play(int runs) {
        StatsTrackingData match;
        match.HighestMatchScore = runs;
        cup().HandleData(match);
    }
    // Empty while no match is running. The scheduler reads it through the lambda, so a test can
    // change it at any time. It is declared before the scheduler and therefore outlives it.
    std::optional<LocalNotificationScheduler::OverTime> over;
    LocalNotificationScheduler scheduler{paused, [this] { return over; }};
};

TEST_F(RemindersTest, OnlyRemindersOfFutureEventsAreScheduled) {
    const auto now = Engine::Clock::UtcNow();
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}})) << "a reminder was scheduled for a league or reward that the player doesn't have";
    // A reference, so each assignment to `end` changes the saved league.
    auto& end = remote<LeagueDataModel>()->LeagueEndDate;
    end = now + TimeSpan::FromMinutes(600);
    // With 600 minutes left, the 4-hour reminder is due in 600 - 240 = 360 minutes, and the result
    // is announced 20 minutes after the end, at 620. The 12-hour reminder would have been due 120
    // minutes ago, so it is left out.
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(LeagueEnded), 620}, {id(LeagueEndsIn4Hours), 360}}));
    end = now - TimeSpan::FromMinutes(5);
    // An ended league is still announced while the 20 minutes last: -5 + 20 = 15. In the next
    // step, -50 + 20 = -30 lies in the past.
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(LeagueEnded), 15}}));
    end = now - TimeSpan::FromMinutes(50);
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}})) << "a reminder was scheduled although its time has passed";
    end = now + TimeSpan::FromDays(1);
    remote<LeagueDataModel>()->CurrentMatchesPlayed = 0;
    // One day is 1440 minutes: 1440 - 720 = 720 and 1440 - 240 = 1200.
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(LeagueEndsIn12Hours), 720}, {id(LeagueEndsIn4Hours), 1200}}))
        << "a reminder announces the league's result to a player who played no match";
    remote<LeagueDataModel>()->LeagueState = false;
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}})) << "a league reminder was scheduled before the new week began";
    remote<DailyRewardsDataModel>()->FreeRewardRefreshTime = now + TimeSpan::FromMinutes(30);
    remote<DailyRewardsDataModel>()->RewardStackRefreshTime = now - TimeSpan::FromMinutes(30);
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(FreeReward), 30}}));
}

TEST_F(RemindersTest, LeavingTheAppDuringAMatchSchedulesAReminderOnlyIfThePlayerCanReturnBeforeHeLoses) {
    // Leaves the app with `remaining` seconds until the match is lost and `away` seconds already
    // spent in the background. Returns the reminder's text, or an empty string if none is
    // scheduled.
    const auto textAt = [&](float remaining, float away) {
        over = {remaining, away};
        return leave().contains(id(MatchLeftRunning)) ? phone->Waiting[id(MatchLeftRunning)].Text : "";
    };
    EXPECT_EQ(textAt(40, 8).substr(0, 2), "17")
        << "the reminder shows a wrong number of seconds: 30 s in the background lose the match, 8 s have passed, and the reminder appears after 5 s";
    // 30 - 8.02 - 5 = 16.98 still shows 17, but 16.6 in the next check shows 16. Seconds are
    // rounded down, except when they are just short of a whole number.
    EXPECT_EQ(textAt(40, 8.02f).substr(0, 2), "17") << "a delay of 0.02 s shortened the time in the reminder by a second";
    EXPECT_EQ(textAt(40, 8.4f).substr(0, 2), "16") << "the reminder shows a wrong number of seconds after 8.4 s in the background";
    // Here the match itself is the tighter limit: 16 - 5 = 11, although the background limit would
    // leave 25.
    EXPECT_EQ(textAt(16, 0).substr(0, 2), "11");
    // Only 9 - 5 = 4 seconds would be left, so the text names no number.
    EXPECT_EQ(textAt(9, 0), "Return to Wendrock Tarvel now, or you forfeit!");
    // No time is left when the reminder would appear: 5 - 5 = 0 here, and 30 - 25 - 5 = 0 in the
    // next check.
    EXPECT_EQ(textAt(5, 0), "");
    EXPECT_EQ(textAt(40, 25), "");
}

TEST_F(RemindersTest, NewAndMigratedPlayersGetOnlyRemindersThatApplyToThem) {
    Globals::GachasManager = Tech::New<GachaManager>();
    Globals::GachasManager->GachaSlotManager->AddGacha(1);
    remote<LeagueDataModel>()->LeagueEndDate = Engine::Clock::UtcNow() + TimeSpan::FromDays(1);
    remote<DailyRewardsDataModel>()->FreeRewardRefreshTime = remote<DailyRewardsDataModel>()->RewardStackRefreshTime =
        Engine::Clock::UtcNow() + TimeSpan::FromDays(1);
    beginCup();
    over = {40, 0};
    using enum OnBoardingStates;
    // `all` lacks `BagReady` and `CampaignBagWon`, because no bag is being opened, and no bag of the campaign is won.
    const std::set<Reminder> none, comeBack{Churn},
        all{FreeBagReady,        BagForgotten,     Churn,      LeagueEnded, LeagueEndsIn12Hours, LeagueEndsIn4Hours, CampaignTomorrow,
            CampaignInThreeDays, MatchLeftRunning, FreeReward, RewardStack};
    struct Case {
        OnBoardingStates State;
        bool HasMigrated, IsPartner;
        std::set<Reminder> Expected;
    };
    // Finishing the tutorial match is enough for all reminders. Before that, the player gets only
    // `Churn`. A migrated player gets none at all, unless the edition is the partner's.
    for (const auto& [state, hasMigrated, isPartner, expected] :
         {Case{GameStart, false, false, comeBack}, Case{Tutorial_Match_Gameplay, false, true, comeBack},
          Case{Tutorial_Match_Complete, false, false, all}, Case{Tutorial_Complete, true, false, none}, Case{Tutorial_Complete, true, true, all}}) {
        remote<OnBoardingDataModel>()->OnBoardingState = state;
        remote<PlayerDataModel>()->Migrated = hasMigrated;
        Engine::Edition::Set(false, isPartner);
        // Played again in each case, since the campaign's reminders are counted from the last
        // match.
        play(1);
        std::set<Reminder> scheduled;
        for (const auto& [id, minutes] : leave()) scheduled.insert(static_cast<Reminder>(id));
        EXPECT_EQ(scheduled, expected) << Engine::NameOf(state) << (hasMigrated ? ", migrated" : "") << (isPartner ? ", partner" : "");
    }
    // The last case leaves the partner flag set, so it is put back for the tests that follow.
    Engine::Edition::Set(false, false);
}

TEST_F(RemindersTest, CampaignRemindersDependOnTheEndDateTheLastMatchAndUnopenedBags) {
    beginCup();
    const auto firstBag = cup().GetNextCampaignLevelData();
    play(10);
    // The match schedules these at once, while the app is still open, so `Churn` is absent.
    EXPECT_EQ(waiting(), (Minutes{{id(CampaignTomorrow), 1440}, {id(CampaignInThreeDays), 4320}}));
    Engine::Clock::Jump(3600);
    // An hour later, the campaign's reminders have moved closer by 60 minutes (1440 - 60 = 1380),
    // while `Churn` is counted from the moment of leaving.
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(CampaignTomorrow), 1380}, {id(CampaignInThreeDays), 4260}}))
        << "the delay of the campaign's reminder isn't counted from the last match";
    paused.Raise(false);

    play(static_cast<int>(firstBag->Target));
    // Reaching the target wins a bag, and its reminder takes the place of the two that invite the
    // player to continue.
    EXPECT_EQ(waiting(), (Minutes{{id(CampaignBagWon), 5}}));
    Engine::Clock::Jump(3600);
    // Still 5 minutes after an hour: this delay is counted from leaving the app, not from the
    // match.
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(CampaignBagWon), 5}}));
    paused.Raise(false);
    Globals::ScreenModels = std::make_shared<ScreenModels>(); // as after a restart of the app
    leave();
    // The bag is opened without a return to the app in between, so the `Churn` reminder of the
    // last `leave()` is still waiting.
    CampaignPrize::Give(*firstBag);
    EXPECT_EQ(waiting(), (Minutes{{id(Churn), 4320}})) << "a campaign reminder was scheduled, although no match was played since the app's start";

    paused.Raise(false);
    Engine::Clock::Set(Engine::DateTime(2024, 6, 28, 12)); // 1.5 days before the campaign's end
    play(1);
    // One day ahead still falls within the remaining 1.5 days, but three days ahead would be after
    // the end.
    EXPECT_EQ(waiting(), (Minutes{{id(CampaignTomorrow), 1440}}));
}

TEST_F(RemindersTest, AnEndedCampaignSchedulesAReminderOnlyIfItHasAnUnopenedBag) {
    beginCup();
    play(1);
    cup().ActiveCampaignID = 2; // an ended campaign
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}}));
    // Enough runs to reach a bag's target, so the ended campaign now has a bag to open.
    cup().CurrentTotalRuns = 100'000;
    EXPECT_EQ(leave(), (Minutes{{id(Churn), 4320}, {id(CampaignBagWon), 5}}));
    EXPECT_NE(phone->Waiting[id(CampaignBagWon)].Text.find("Monsoon Cup"), std::string::npos) << phone->Waiting[id(CampaignBagWon)].Text;
}

TEST_F(RemindersTest, ReturningToTheAppCancelsAllRemindersExceptThoseToContinueACampaign) {
    // Schedules a reminder for every row of the table, so that the return to the app has one of
    // each kind to cancel or keep.
    for (const auto& row : MetaData::Instance->AllLocalNotifications)
        Globals::LocalNotificationHandler->SetNotification(static_cast<int>(row->ID), TimeSpan::FromMinutes(9), "", "", {});
    paused.Raise(false);
    EXPECT_EQ(waiting(), (Minutes{{id(CampaignTomorrow), 9}, {id(CampaignInThreeDays), 9}}));
}

}
