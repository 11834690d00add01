/*
 * Checks which reminders are planned when the game is paused and which are removed when it
 * resumes. Raising `paused` makes the scheduler plan through the global notification handler,
 * which ends in a fake phone that keeps the reminders in a map instead of showing them. The tests
 * then compare that map with the expected ids and minutes from now.
 */
#include "logic/core/local_notification_manager.h"
#include "engine/core/services/notifications.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;
using Engine::TimeSpan;

namespace {

struct Phone : Engine::Notifications {
    struct Reminder {
        Engine::DateTime Time;
        std::string Text;
    };
    // Scheduling an id again replaces its earlier reminder.
    std::map<int, Reminder> Waiting;
    std::string Channel;
    void SetChannel(const std::string& id, const std::string&, const std::string&, bool) override { Channel = id; }
    void Schedule(int id, const std::string&, const std::string& text, Engine::DateTime localTime, Engine::Colour) override {
        Waiting[id] = {localTime, text};
    }
    void Cancel(int id) override { Waiting.erase(id); }
    void CancelAll() override { Waiting.clear(); }
    void ClearShown() override {}
    Engine::Task<> RequestPermission() override { return Engine::Task<>("RequestPermission"); }
};

struct RemindersTest : PlayerTest {
    RemindersTest() {
        Engine::Services::Use<Engine::Notifications>(phone);
        phone->Waiting[99] = {};
        Globals::LocalNotificationHandler = std::make_shared<LocalNotificationManager>();
        Globals::LocalNotificationHandler->Initialise();
        EXPECT_TRUE(phone->Waiting.empty()) << "an earlier run's are gone";
        remote<DailyRewardsDataModel>()->FreeRewardRefreshTime = remote<DailyRewardsDataModel>()->RewardStackRefreshTime = {};
        remote<LeagueDataModel>()->LeagueEndDate = {};
    }
    /// Minutes from now, by id.
    std::map<int, int> leave() {
        phone->Waiting.clear();
        paused.Raise(true);
        std::map<int, int> minutes;
        // The cast truncates, so if the clock moved on between planning and reading, 30 would
        // become 29.
        for (const auto& [id, one] : phone->Waiting) minutes[id] = static_cast<int>((one.Time - Engine::Clock::LocalNow()).TotalSeconds() / 60);
        return minutes;
    }
    const Ref<Phone> phone = std::make_shared<Phone>();
    Engine::Event<bool> paused;
    std::optional<LocalNotificationScheduler::OverTime> over;
    // Declared after `paused` and `over`, because it is built with the first and its callback
    // reads the second.
    LocalNotificationScheduler scheduler{paused, [this] { return over; }};
};
using Minutes = std::map<int, int>;

TEST_F(RemindersTest, OnlyWhatIsStillToComeIsPlanned) {
    const auto now = Engine::Clock::UtcNow();
    EXPECT_EQ(leave(), (Minutes{{3, 4320}})) << "no league, no rewards";
    auto& end = remote<LeagueDataModel>()->LeagueEndDate;
    end = now + TimeSpan::FromMinutes(600);
    // Id 4 comes 20 minutes after the league's end (600 + 20) and id 6 four hours before it (600 -
    // 240). With the end 5 minutes ago, id 4 is still 15 minutes off, while id 6 has passed.
    EXPECT_EQ(leave(), (Minutes{{3, 4320}, {4, 620}, {6, 360}}));
    end = now - TimeSpan::FromMinutes(5);
    EXPECT_EQ(leave(), (Minutes{{3, 4320}, {4, 15}}));
    end = now - TimeSpan::FromMinutes(50);
    EXPECT_EQ(leave(), (Minutes{{3, 4320}})) << "or it would pop up at every pause";
    remote<DailyRewardsDataModel>()->FreeRewardRefreshTime = now + TimeSpan::FromMinutes(30);
    remote<DailyRewardsDataModel>()->RewardStackRefreshTime = now - TimeSpan::FromMinutes(30);
    EXPECT_EQ(leave(), (Minutes{{3, 4320}, {11, 30}}));
}

TEST_F(RemindersTest, ARunningMatchCallsBackAsLongAsItCanBeSaved) {
    const auto textAt = [&](float remaining, float away) {
        over = {remaining, away};
        // `leave()` has to run before the text is read, and `contains` keeps `[]` from adding an
        // empty entry.
        return leave().contains(10) ? phone->Waiting[10].Text : "";
    };
    // The text names the smaller of the time remaining and what is left of thirty seconds: min(40,
    // 30 - 8) = 22, and min(15, 30) = 15. With 25 seconds already spent away, 5 are left, which is
    // too few for a reminder.
    EXPECT_EQ(textAt(40, 8).substr(0, 2), "22") << "thirty seconds away in one over lose it";
    EXPECT_EQ(textAt(15, 0).substr(0, 2), "15");
    EXPECT_EQ(textAt(9, 0), "Return to Wendrock Tarvel now, or you forfeit!");
    EXPECT_EQ(textAt(5, 0), "");
    EXPECT_EQ(textAt(40, 25), "");
}

TEST_F(RemindersTest, ComingBackTakesThemAwayButNotTheCampaigns) {
    leave();
    // Id 7 is set directly, not by the scheduler, so resuming must leave it alone.
    Globals::LocalNotificationHandler->SetNotification(7, TimeSpan::FromMinutes(9), "", "", {});
    paused.Raise(false);
    EXPECT_EQ(phone->Waiting.size(), 1u);
    EXPECT_TRUE(phone->Waiting.contains(7));
}

}
