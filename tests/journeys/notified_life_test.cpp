// A player lives a few random days: he plays matches, opens kit bags, and leaves the app again and again, also during a match, before the end of his
// first match, or because he has no connection. Whenever he leaves, each scheduled notification is compared with his data: it must be true at the
// moment when it appears.
//   tools/build release test_journeys; LIVES=100 build/release/test_journeys --gtest_filter='NotifiedLife*'
//   LIFE_SEED=5001 starts with another random sequence, so that parallel runs test different lives
#include "engine/core/services.h"
#include "engine/services/stand_ins.h"
#include "host/robot.h"
#include "logic/core/localization_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/gacha/campaign_prize.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/notifications/reminders.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/journeys/game_fixture.h"
#include "view/core/game_globals.h"
#include "view/screens/game/sample_match.h"
#include <iostream>
#include <random>

using namespace Engine;
using Logic::Globals;
using Logic::Reminder;
using Logic::Saved;
using Notification = Engine::StandIns::ScheduledNotification;

namespace {

/// Returns the first number in the text; 0: none.
int numberIn(const std::string& text) {
    const auto start = text.find_first_of("0123456789");
    return start == text.npos ? 0 : std::stoi(text.substr(start));
}

struct NotifiedLife : GameTest {
    static Engine::StandIns::Notifications& phone() { return dynamic_cast<Engine::StandIns::Notifications&>(Services::Get<Notifications>()); }
    static constexpr float Frame = 0.05f; // longer than usual, so that a life takes less time
    static bool stepUntil(const std::function<bool()>& wanted, float seconds) {
        for (float passed = 0; passed < seconds && !wanted(); passed += Frame) App::Step(Frame);
        return wanted();
    }
    static bool stepUntil(Logic::SectionType section) {
        return stepUntil([section] { return WaitFor(section, 0); }, 60);
    }
    /// Returns a random number from 0 to `limit` - 1.
    int random(int limit) { return static_cast<int>(_dice() % static_cast<unsigned>(limit)); }

    /// Compares the notification with the player's data at the moment when it appears. Until then, only time changes the data.
    bool isTrue(const Notification& one) const {
        const auto reminder = static_cast<Reminder>(one.Id);
        const auto at = one.Time;
        // A player who has moved to the partner edition no longer plays in this one.
        if (!Edition::IsPartner() && Saved<Logic::PlayerDataModel>()->Migrated) return false;
        // After his first match, a player gets a kit bag. Before that, he has neither bags nor a league.
        if (!Saved<Logic::OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) return reminder == Reminder::Churn;

        const auto bags = Saved<Logic::GachaDataModel>();
        const auto hasSlot = [&](const auto& isSuch) { return std::ranges::any_of(bags->Slots, [&](const auto& slot) { return isSuch(*slot); }); };
        const auto league = Saved<Logic::LeagueDataModel>();
        const auto cup = Saved<Logic::CampaignDataModel>();
        const auto isNamed = [&] {
            const auto& all = Logic::MetaData::Instance->AllCampaign;
            const auto row = std::ranges::find(all, cup->ActiveCampaignID, &Logic::CampaignData::ID);
            return row != all.end() && (one.Title + one.Text).find(Language::Get((*row)->Name)) != std::string::npos;
        };
        switch (reminder) {
        case Reminder::FreeBagReady:
        case Reminder::Churn: return bags->CurrentFreeGachaCount > 0 || bags->NextFreeGachaTime <= at;
        case Reminder::BagReady:
            return hasSlot([&](const Logic::GachaSlotData& slot) {
                return slot.SlotState == Logic::GachaSlotState::BoxReadyToOpen || (slot.IsSlotUnlocking() && slot.OpenTime <= at);
            });
        case Reminder::BagForgotten:
            return hasSlot([](const auto& slot) { return slot.SlotState == Logic::GachaSlotState::HasBoxNotUnlocking; }) &&
                   !hasSlot([&](const auto& slot) { return slot.IsSlotUnlocking() && slot.OpenTime > at; });
        case Reminder::LeagueEnded: return league->LeagueState && league->CurrentMatchesPlayed > 0 && league->LeagueEndDate <= at;
        case Reminder::LeagueEndsIn12Hours:
        case Reminder::LeagueEndsIn4Hours:
            return league->LeagueState && std::abs((league->LeagueEndDate - at).TotalSeconds() - numberIn(one.Title) * 3600) < 60;
        case Reminder::CampaignTomorrow:
        case Reminder::CampaignInThreeDays: {
            const auto running = cup->GetPlayersCampaign();
            return isNamed() && running && running->ID == cup->ActiveCampaignID && at < Logic::CampaignDataModel::EndOf(*running) &&
                   numberIn(one.Title) > 0 && cup->CurrentTotalRuns + numberIn(one.Title) == static_cast<int>(cup->GetNextRunsMilestone());
        }
        case Reminder::CampaignBagWon: return isNamed() && cup->OwesBag();
        case Reminder::MatchLeftRunning: return _isBatting; // `leaveMatch` checks the number of seconds in the text
        case Reminder::FreeReward: return Saved<Logic::DailyRewardsDataModel>()->FreeRewardRefreshTime <= at;
        case Reminder::RewardStack: return Saved<Logic::DailyRewardsDataModel>()->RewardStackRefreshTime <= at;
        }
        return false;
    }
    void check(const Notification& one, bool isCorrect) {
        if (isCorrect) return;
        ++_untrue;
        const int day = 1 + static_cast<int>((Clock::UtcNow() - _birth).TotalSeconds() / 86400);
        ADD_FAILURE() << "an untrue notification on day " << day << ": \"" << one.Title << " " << one.Text << "\", number " << one.Id
                      << ", appears at " << one.Time.ToText("yyyy-MM-dd HH:mm:ss") << ", left at " << Clock::UtcNow().ToText("yyyy-MM-dd HH:mm:ss");
    }
    void checkAll() {
        for (const auto* list : {&phone().Waiting, &phone().Shown})
            for (const auto& one : *list) check(one, isTrue(one));
    }

    /// Leaves the app, sometimes after a change of the language.
    void leave() {
        if (random(6) == 0) View::GameGlobals::LocalizationManager->ChangeLanguage();
        App::Pause(true);
        checkAll();
        for (const auto& one : phone().Waiting) ++_count[one.Id];
    }
    /// Closes the app. Its notifications remain on the phone.
    void close() {
        _waiting = phone().Waiting;
        End();
        App::Pause(false);
        App::Step(Frame); // raises the end of the pause now, and not in the next run of the app
    }
    void open() {
        Start();
        phone().Waiting = _waiting;
        removeShown();
    }
    /// Removes the notifications that have appeared while the app was in the background or closed.
    static void removeShown() {
        std::erase_if(phone().Waiting, [](const auto& one) { return one.Time <= Clock::UtcNow(); });
    }
    /// The player starts the app without a connection, and leaves it before his data has loaded. He must still get the notifications of the last run.
    void openInVain() {
        Network::SetReach(Reach::None);
        const auto texts = [] {
            std::multiset<std::string> all;
            for (const auto& one : phone().Waiting)
                if (one.Id != static_cast<int>(Reminder::MatchLeftRunning)) all.insert(one.Text); // the start cancels this one on purpose
            return all;
        };
        open();
        const auto had = texts();
        for (int frames = random(100); frames > 0; --frames) App::Step(Frame);
        App::Pause(true);
        EXPECT_EQ(texts(), had) << "a start without a connection has changed the notifications of the last run";
        close();
        Network::SetReach(Reach::Local);
        Clock::Advance(random(3600));
    }
    void beAway() {
        static constexpr int longest[] = {600, 6 * 3600, 3 * 86400}; // longest absences in seconds
        Clock::Advance(1 + random(longest[random(3)]));
    }
    void comeBack() {
        // after a match, always restarts the app, because the screens with the result would need touches
        if (Logic::CurrentSectionType() == Logic::SectionType::FrontEnd && random(3) > 0) {
            removeShown();
            App::Pause(false);
            App::Step(Frame); // this frame begins to reload the save, if the player was away for long
        } else {
            close();
            if (random(4) == 0) openInVain();
            if (random(4) == 0) {
                Edition::Set(false, !Edition::IsPartner());
                _waiting.clear(); // the other edition is a separate app, without these notifications
            }
            open();
        }
        ASSERT_TRUE(stepUntil(Logic::SectionType::FrontEnd)) << Ui::Read();
    }

    /// Simulates a complete match immediately, without playing it. Each player scores the same runs with every ball.
    void play() {
        const int mine = 1 + random(6), theirs = random(7);
        const View::SampleMatch::Over over{std::vector(6, mine), std::vector(6, theirs == mine ? 0 : theirs)}; // never a tie
        View::SampleMatch{.Stadium = 1, .Trophies = 0, .Overs = {over, over}}.Play();
        Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner.reset(); // otherwise, `leaveMatch` would find this match
    }
    /// Does something random in the menus, or plays a match. Also checks notifications about cups, because these can appear while the player uses the
    /// app.
    void act() {
        auto& bags = *Globals::GachasManager;
        const auto slotIn = [&](Logic::GachaSlotState state) {
            const auto& slots = bags.GachaSlotManager->Slots();
            return static_cast<int>(std::ranges::find(slots, state, &Logic::GachaSlotData::SlotState) - slots.begin());
        };
        const auto cup = Saved<Logic::CampaignDataModel>();
        const auto rewards = Saved<Logic::DailyRewardsDataModel>();
        switch (random(8)) {
        case 0:
            if (bags.GachaSlotManager->CanStartUnlocking())
                bags.GachaSlotManager->StartUnlockingGacha(slotIn(Logic::GachaSlotState::HasBoxNotUnlocking));
            break;
        case 1:
            if (bags.GachaSlotManager->ReadyToOpen()) bags.GachaSlotManager->OpenGacha(slotIn(Logic::GachaSlotState::BoxReadyToOpen));
            break;
        case 2:
            if (bags.FreeGachaManager->CanCollect()) bags.FreeGachaManager->Open();
            break;
        case 3:
            if (cup->OwesBag()) Logic::CampaignPrize::Give(*cup->GetNextCampaignLevelData());
            break;
        case 4:
            if (rewards->FreeRewardRefreshTime < Clock::UtcNow()) rewards->CollectFreeRewards();
            break;
        case 5: rewards->StackRewardEarned(); break;
        default: play();
        }
        App::Step(Frame);
        checkAll();
    }

    /// Leaves a match in its first over, once or twice. The last time, returns 1 s before or after the end of the time that the notification gives
    /// him. Then leaves the app again.
    void leaveMatch() {
        const auto screen = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        Host::Robot robot(40, 1);
        const auto bats = [&] {
            robot.Step();
            return screen->GameRunner && !screen->GameRunner->IsDeleted() && screen->GameRunner->GameModel.CurrentTurn == 2;
        };
        ASSERT_TRUE(stepUntil(bats, 180)) << Ui::Read();
        for (int visit = random(2); visit >= 0; --visit) {
            _isBatting = true;
            leave();
            _isBatting = false;
            const auto call = std::ranges::find(phone().Waiting, static_cast<int>(Reminder::MatchLeftRunning), &Notification::Id);
            ASSERT_NE(call, phone().Waiting.end());
            const auto told = *call;
            const bool isLate = visit == 0 && random(2) == 0;
            const double limit = (told.Time - Clock::UtcNow()).TotalSeconds() + numberIn(told.Text);
            Clock::Advance(visit > 0 ? 1 + random(10) : isLate ? limit + 1 : limit - 1);
            App::Pause(false);
            Wait(0.2f);
            check(told, screen->EarlyDisconnectException == isLate);
        }
        leave(); // no notification calls him back, because the match is lost, or would be before the notification appears
    }

    void live(int seed) {
        _dice.seed(static_cast<unsigned>(seed));
        Dice::Seed(static_cast<std::uint64_t>(seed));
        Tech::Random::Seed(static_cast<std::uint32_t>(seed));
        const auto folder = _home + "/" + std::to_string(seed);
        std::filesystem::create_directories(folder);
        Files::SetDataFolder(folder);
        _birth = Host::UsualStart() + TimeSpan::FromMinutes(random(34 * 1440)); // within 34 days, in which two campaigns run
        Clock::Set(_birth, TimeSpan::FromMinutes(330));
        Edition::Set(false, random(3) == 0);
        if (random(3) == 0) {
            Start();
            ASSERT_TRUE(stepUntil(Logic::SectionType::Tutorial)) << Ui::Read();
            leave();
            beAway();
            close();
        }
        StartInMenu();
        for (int visit = 0; visit < 8; ++visit) {
            if (HasFatalFailure()) return;
            for (int acts = random(6); acts > 0; --acts) act();
            if (random(12) == 0) leaveMatch();
            else leave();
            beAway();
            comeBack();
        }
        if (HasFatalFailure()) return;
        Saved<Logic::PlayerDataModel>()->Migrated = true; // the player has moved from the standard to the partner edition
        leave();
        close();
        std::filesystem::remove_all(folder);
    }

    const std::string _home = Files::DataFolder();
    std::mt19937 _dice;
    DateTime _birth;
    std::vector<Notification> _waiting; // notifications that the closed app has scheduled
    std::map<int, int> _count; // number of notifications by `Reminder`
    int _untrue = 0;
    bool _isBatting = false;
};

}

TEST_F(NotifiedLife, EachNotificationIsTrueWhenItAppears) {
    const char *wanted = std::getenv("LIVES"), *seed = std::getenv("LIFE_SEED");
    const int lives = wanted ? std::stoi(wanted) : 1, first = seed ? std::stoi(seed) : 600;
    for (int life = first; life < first + lives && !HasFatalFailure(); ++life) {
        SCOPED_TRACE("LIFE_SEED=" + std::to_string(life));
        live(life);
    }
    int total = 0;
    for (const auto& [id, count] : _count) total += count;
    std::cout << lives << " lives, " << total << " notifications, " << _untrue << " untrue";
    for (const auto& [id, count] : _count) std::cout << ", number " << id << ": " << count;
    std::cout << "\n";
}
