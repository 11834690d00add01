/*
 * Plays the start and the end of matches against a bot and checks what they cost and give: coins,
 * trophies, bags, statistics and the record of a lost match. A test calls `enter`, which takes the
 * costs and books the match as lost, and then `end`, which forces a result and runs the reward
 * calculation. Both work on models reached through `Globals`, so the tests prepare and read these
 * directly. The later tests disturb this path with unknown table rows, failing notifications, a
 * reloaded save, a full disk or a service that is down, and check what still has to happen.
 */
#include "logic/core/leagues.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/game_rewards_handler.h"
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/notifications/local_notifications.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/startup/player_data_boot.h"
#include "tests/logic/game/match_fixture.h"

using namespace Logic;

namespace {

/// A player with a player id and 1000 coins, whose save is loaded, in a match against a bot at the first stadium.
struct RewardsTest : MatchTest {
    const Stadium& Ground = *MetaData::Instance->AllStadiums.front();
    Engine::Ref<GameScreenModel> Screen;
    std::unique_ptr<ScriptedMatch> Match;

    RewardsTest() {
        Globals::GachasManager = Tech::New<GachaManager>();
        FrontEndSection::Show();
        PlayerDataBoot::SaveOnBoxChange();
        local<LocalPlayerDataModel>()->SetPlayerID("me");
        Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
        // `AddConsumable` takes a difference, so the present amount is subtracted: a save with 200
        // coins would get 800 more.
        Globals::ConsumablesManager->AddConsumable(ConsumableType::SoftCurrency, 1000 - static_cast<int>(coins()), false);
        const auto script = [](std::uint32_t, std::uint32_t) { return RoundScore(); };
        Match = std::make_unique<ScriptedMatch>(Tech::New<TutorialLocalServer>(), RoundBasedMode(3), script, script);
        // As in the game, the match's player has the name and session id of the saved profile, until the save is reloaded.
        remote<PlayerDataModel>()->PlayerName = Match->Human->PlayerData->PlayerName;
        remote<PlayerDataModel>()->PlayerSessionID = Match->Human->PlayerData->PlayerSessionID;
        Screen = Globals::ScreenModels->GetDataModel<GameScreenModel>();
        Screen->GameRunner = Match->Runner;
    }
    // `Screen` is shared through `Globals` and would otherwise still refer to this match after the
    // test. The members are destroyed after this body, so the match still exists here.
    ~RewardsTest() override { Screen->GameRunner = nullptr; }

    static std::int64_t coins() { return Globals::ConsumablesManager->GetSoftCurrencyAmount(); }
    static int& earnedHere() { return remote<StadiumsDataModel>()->EarnedTrophiesForStadiums.front(); }
    // Gives the stadium's count and the player's total the same value, so that one expected number
    // fits both. With 4 trophies in total and 10 wanted, 6 are added; a lower target adds a
    // negative amount.
    static void setTrophies(int earned) {
        earnedHere() = earned;
        Globals::ConsumablesManager->AddConsumable(ConsumableType::Trophies, earned - Globals::ConsumablesManager->GetTrophiesAmount(), false);
    }
    // Looks only at whether a slot holds a bag, not at its state. Each name is followed by a
    // space, as in "OB1 ".
    static std::string bags() {
        std::string names;
        for (const auto& slot : remote<GachaDataModel>()->Slots)
            if (slot->GachaData) names += Engine::NameOf(slot->GachaData->Box().BoxType) + " ";
        return names;
    }
    void enter() {
        remote<StatsDataModel>()->AddPreGameLost();
        MatchCurrencyDeductionUtility::DoDeductions(Ground, MatchmakingResult::Ghost_No_Opponent, true, true);
    }
    /// Ends the match in its first over, and gives the rewards. Can be called again for another match.
    Engine::Ref<Tech::Coroutine> end(bool isWon) {
        // The same runner serves each match of a test, so what the last match left in the
        // statistics and the game model is cleared before the winner is set.
        Screen->StatsTrackingData = {};
        auto& game = Match->Runner->GameModel;
        game.Reset();
        game.ScoreModel->ForceWinForPlayer(*(isWon ? Match->Human : Match->Bot)->PlayerData);
        // The reference points at the game model but shares ownership of the runner that contains
        // it. Tests check the rewards right after this call, without a step, so the calculation
        // has to give them before it first waits.
        return Tech::New<Tech::Coroutine>(GameRewardsHandler::CalculateRewards(Engine::Ref<GameModel>(Match->Runner, &game)));
    }
};

TEST_F(RewardsTest, TheStadiumDeterminesAMatchsFeeAndRewards) {
    const int most = static_cast<int>(Ground.MaxTrophies), win = Ground.TrophiesWin, loss = Ground.TrophiesLoss;
    struct Case {
        const char* Name;
        int Earned, Wins;
        bool IsWon, HasRoom;
        int EarnedAfter, TrophiesRewarded; // a win also returns the trophies that were taken at the start of the match
        std::string Bags;
    };
    // Suppose a loss costs 5 trophies and a win brings 8. From 10, the start takes 5 and the win
    // gives 5 + 8 = 13, which makes 18. From 2 below the limit, the start takes 5 and the win
    // gives 5 + 2 = 7, which just reaches the limit. At 0 and at the limit the start takes
    // nothing, so a win has nothing to return.
    for (const auto& test :
         {Case{"the first win", 0, 0, true, true, win, win, "Starter OB1 "}, Case{"a win", 10, 2, true, true, 10 + win, loss + win, "OB1 "},
          Case{"a win near the trophy limit", most - 2, 2, true, true, most, loss + 2, "OB1 "},
          Case{"a win at the trophy limit", most, 2, true, true, most, 0, "OB1 "},
          Case{"a win without a free slot for a bag", 10, 2, true, false, 10 + win, loss + win, ""},
          Case{"a loss", 10, 2, false, true, 10 - loss, 0, ""},
          Case{"a loss at the trophy limit, which costs no trophies", most, 2, false, true, most, 0, ""}}) {
        SCOPED_TRACE(test.Name);
        // A slot without room has no bag data either, only a state other than empty, so `bags`
        // returns nothing unless the match adds a bag.
        for (const auto& slot : remote<GachaDataModel>()->Slots) {
            slot->GachaData.reset();
            slot->SlotState = test.HasRoom ? GachaSlotState::Empty : GachaSlotState::BoxReadyToOpen;
        }
        remote<StatsDataModel>()->TotalWins = test.Wins;
        setTrophies(test.Earned);
        Screen->TrophiesRewarded = 0;
        auto& crownBag = remote<GachaDataModel>()->CurrentRoundsTally;
        crownBag = 0;
        const auto before = coins();
        enter();
        EXPECT_EQ(coins(), before - Ground.EntryFee);
        EXPECT_TRUE(remote<PlayerLostMatchDataModel>()->HasLostMatchRecorded());
        // The record must hold what was really taken, which is 0 at the trophy limit and not the
        // stadium's usual loss.
        EXPECT_EQ(remote<PlayerLostMatchDataModel>()->TrophyFee, test.Earned - Globals::ConsumablesManager->GetTrophiesAmount());
        end(test.IsWon);
        EXPECT_EQ(coins(), before - Ground.EntryFee + (test.IsWon ? Ground.Prize : 0));
        EXPECT_EQ(earnedHere(), test.EarnedAfter);
        EXPECT_EQ(Globals::ConsumablesManager->GetTrophiesAmount(), test.EarnedAfter);
        EXPECT_EQ(Screen->TrophiesRewarded, test.TrophiesRewarded);
        EXPECT_EQ(bags(), test.Bags);
        EXPECT_EQ(crownBag, test.IsWon ? 1u : 0u) << "wrong number of won overs in the kit bag that they fill";
        EXPECT_EQ(remote<StatsDataModel>()->TotalWins, test.Wins + test.IsWon);
        EXPECT_FALSE(remote<PlayerLostMatchDataModel>()->HasLostMatchRecorded());
        step(5);
    }
}

/// Tables may refer to missing rows.
TEST_F(RewardsTest, AnErrorInOneRewardDoesntPreventTheOtherRewards) {
    ChangesTables = true;
    for (const auto& row : MetaData::Instance->AllBoxCycles) row->BoxType = static_cast<BoxTypes>(77);
    // Avoids the special bag of a first win.
    remote<StatsDataModel>()->TotalWins = 10;
    auto& boxes = *remote<GachaDataModel>();
    // The daily reset is due. It calculates `CurrentRoundsNeeded` from the player's highest stadium, which is unknown.
    boxes.CurrentRoundsNeeded = 0;
    boxes.RoundsGachaResetTime = {};
    remote<StadiumsDataModel>()->HighestStadiumOrderUnlocked = 77;
    const auto before = coins();
    const int trophies = Globals::ConsumablesManager->GetTrophiesAmount();
    enter();
    const auto next = boxes.CurrentGachaCycleIndex();
    const auto rewards = end(true);
    // An error that escaped from one reward would break off the whole coroutine, so it has to be
    // caught before it gets that far.
    EXPECT_FALSE(rewards->HasBrokenOff());
    EXPECT_EQ(coins(), before - Ground.EntryFee + Ground.Prize);
    EXPECT_GT(Globals::ConsumablesManager->GetTrophiesAmount(), trophies);
    EXPECT_EQ(remote<StatsDataModel>()->TotalWins, 11);
    EXPECT_FALSE(remote<PlayerLostMatchDataModel>()->HasLostMatchRecorded());
    EXPECT_EQ(bags(), "");
    EXPECT_FALSE(Screen->IsBoxAdded);
    // The index has to advance although no bag was given, or each later win would meet the same
    // unknown row again.
    EXPECT_EQ(boxes.CurrentGachaCycleIndex(), next + 1) << "after a bag of an unknown type, the bag cycle didn't move on to the next bag";
}

TEST_F(RewardsTest, AnErrorInANotificationDoesntPreventRewards) {
    // Only the calls that set or cancel a single reminder throw. `HasFailed` is set before the
    // throw, because the exception is meant to be caught on its way and the test needs proof that
    // it occurred.
    struct BrokenPhone : ILocalNotificationHandler {
        void Initialise() override {}
        void SetNotification(int, Engine::TimeSpan, const std::string&, const std::string&, Engine::Colour) override { fail(); }
        void CancelAll() override {}
        void CancelNotifications() override {}
        void CancelNotification(int) override { fail(); }
        void ClearAll() override {}
        void fail() {
            HasFailed = true;
            throw std::runtime_error("no reminders today");
        }
        bool HasFailed = false;
    };
    const auto phone = std::make_shared<BrokenPhone>();
    Globals::LocalNotificationHandler = phone;
    ChangesTables = true;
    auto& cup = *MetaData::Instance->AllCampaign.front();
    cup.StartDate = "01/04/2024";
    cup.EndDate = "30/06/2024";
    remote<CampaignDataModel>()->ActiveCampaignID = cup.ID;
    remote<CampaignDataModel>()->HasShownInitialCampaignLaunch = true;
    enter();
    end(true);
    EXPECT_TRUE(phone->HasFailed) << "the campaign didn't try to schedule or cancel a reminder after the match";
    EXPECT_NE(bags(), "");
    EXPECT_GT(remote<GachaDataModel>()->CurrentRoundsTally, 0u);
}

/// If the service is slow to assign a new player's id, his save may be reloaded during a later match.
TEST_F(RewardsTest, AMatchIsRewardedEvenIfTheSaveIsReloadedDuringTheMatch) {
    enter();
    // Read after `enter`, so the entry fee is already paid and only the prize is added below.
    const auto before = coins();
    // From here the match's player no longer equals the saved profile, to which the fixture had
    // given his session id. The rewards mustn't depend on the two being equal.
    Globals::RemotePlayerData->SetDataModel(std::make_shared<PlayerDataModel>()); // the new model has a different session id
    const auto rewards = end(true);
    EXPECT_FALSE(rewards->HasBrokenOff());
    EXPECT_EQ(coins(), before + Ground.Prize);
    EXPECT_FALSE(remote<PlayerLostMatchDataModel>()->HasLostMatchRecorded());
}

/// The app may be killed after any write. The disk must never contain only a part of a match's costs or rewards.
TEST_F(RewardsTest, AllCostsOfAMatchAreWrittenInOneSaveAndAllRewardsInAnother) {
    setTrophies(9); // a win opens the next stadium
    // Waits until the changed trophies are saved, so that their write isn't taken for one of the
    // match's.
    finish(Globals::RemotePlayerData->SaveAsync());
    const auto state = [] {
        return remote<StatsDataModel>()->ToString() + ", " + std::to_string(coins()) + " coins, " + std::to_string(earnedHere()) +
               " trophies, stadium " + std::to_string(remote<StadiumsDataModel>()->HighestStadiumOrderUnlocked) + ", " + bags() +
               std::to_string(remote<GachaDataModel>()->CurrentRoundsTally) +
               (remote<PlayerLostMatchDataModel>()->HasLostMatchRecorded() ? " entered" : "");
    };
    std::set<std::string> written;
    // Notes the state in memory at each write. Equal states fall together in the set, so several
    // files may be written, but a write between two changes, such as after the fee and before the
    // trophies, would leave a second entry.
    Engine::Files::OnStep([&](std::string_view step, const std::string&) {
        if (step == "write") written.insert(state());
    });
    enter();
    // The set must hold the final state and nothing else. It would be empty if nothing had been
    // written, which fails too.
    EXPECT_EQ(written, std::set<std::string>{state()});
    written.clear();
    end(true);
    EXPECT_EQ(written, std::set<std::string>{state()});
    EXPECT_EQ(remote<StadiumsDataModel>()->HighestStadiumOrderUnlocked, 2);
}

/// Each write freezes the picture on phones with slow storage.
TEST_F(RewardsTest, AChangedBagIsOnlyWrittenAgainIfNoLaterSaveHasWrittenIt) {
    const auto save = [] { Globals::RemotePlayerData->SaveAsync(); };
    const auto change = [] { GachaManager::GachaChanged.Raise(); };
    struct Case {
        const char* Name;
        std::function<void()> Happens;
        bool IsDiskFull;
        int Writes;
    };
    // In the third case, the save covers the first change and the second change needs a write of
    // its own, which makes 2. In the last case, the failed attempt counts as 1, and a second
    // follows because the change still isn't on the disk.
    for (const auto& test : {Case{"the end of a match", [this] { end(true); }, false, 1}, Case{"no save", change, false, 1},
                             Case{"a change after the save", [&] { change(), save(), change(); }, false, 2},
                             Case{"a save that failed", [&] { change(), save(); }, true, 2}}) {
        SCOPED_TRACE(test.Name);
        int writes = 0;
        Engine::Files::OnStep([&](std::string_view what, const std::string& path) {
            if (what != "write" || path.find("RemoteSaveBackUp") == std::string::npos) return;
            ++writes;
            if (test.IsDiskFull) throw Engine::FileError("No space left");
        });
        test.Happens();
        step();
        EXPECT_EQ(writes, test.Writes);
        // The callback refers to `writes`, which ends with this pass of the loop, so it is removed
        // first. The steps after it let remaining work run with a working disk before the next
        // case.
        Engine::Files::OnStep({});
        step(20);
    }
}

/// A match result that doesn't reach the service is sent again for up to 7.5 s. The league is requested only after the result has arrived.
TEST_F(RewardsTest, AMatchResultIsSentAgainUntilItArrivesOrTheTimeoutIsReached) {
    // Counts as active but sends nothing itself, so a league request counted below comes from
    // other code.
    struct League : ILeaguesManager {
        void RefreshData() override {}
        void Initialise() override {}
        void SetCurrentPlace() override {}
        bool IsActive() const override { return true; }
    };
    Globals::LeagueManager = std::make_shared<League>();
    remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    const auto asked = [this](const char* what) {
        return std::ranges::count_if(Requests, [&](const auto& request) { return request.Url.ends_with(what); });
    };
    for (const bool isBackInTime : {true, false}) {
        SCOPED_TRACE(isBackInTime ? "the service is back before the timeout" : "the service stays down");
        enter();
        // The save of the costs has to be finished before the list is cleared, so that the
        // requests counted below belong to the match's result.
        finish(Globals::RemotePlayerData->SaveAsync());
        Requests.clear();
        IsServiceUp = false;
        const auto rewards = end(true);
        step(60); // 3 s
        EXPECT_FALSE(rewards->IsDeleted());
        EXPECT_EQ(asked("/leagues/get"), 0);
        IsServiceUp = isBackInTime;
        // 60 steps made 3 s, so 100 more add 5 s. After 8 s in all, the limit of 7.5 s has passed,
        // and the calculation has to end even if the service stays down.
        step(100);
        EXPECT_TRUE(rewards->IsDeleted());
        EXPECT_EQ(asked("/leagues/get"), isBackInTime ? 1 : 0);
        // More than one request means that the result was sent again. This also holds while the
        // service is down, so failed attempts are in the list too.
        EXPECT_GT(asked("/data/set"), 1);
        IsServiceUp = true;
    }
}

}
