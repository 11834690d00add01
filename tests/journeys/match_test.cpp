#include "engine/core/json.h"
#include "engine/core/services.h"
#include "engine/services/stand_ins.h"
#include "host/robot.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/match_packets.h"
#include "logic/notifications/reminders.h"
#include "logic/screens/game/over_interstitial_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/match_fixture.h"
#include "view/core/game_globals.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/server_manager.h"

using Logic::Globals;
using Logic::PacketType;

namespace {

struct MatchTest : MatchFixture {
    /// Types of the packets about picks, balls and overs that the player has sent, oldest first.
    std::vector<PacketType> Sent;
    /// Names of the pop-ups that were shown, each with a space before it.
    std::string Told;

    static bool PicksBowler() { return isPickClock("Bowler Selection Timer"); }
    static bool PicksBatter() { return isPickClock("Batter Selection Timer"); }
    static bool IsBackInMenu() {
        return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd && !Globals::SectionController->IsTransitioning();
    }

    /// Starts the game for a player who has played ten matches. In the first matches, the opponents are scripted.
    void StartAsExperiencedPlayer() {
        StartInMenu();
        Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 10;
    }
    static bool IsRunning() { return Match()->GameRunner && Match()->GameRunner->IsRunning(); }

    /// Lets a robot play until `isOver` returns true, for up to 600 s. Its taps vary by `scatter` milliseconds.
    void Play(const std::function<bool()>& isOver, double scatter = 30, int framesPerSecond = 30) {
        Host::Robot robot(scatter, 0);
        for (int frame = 0; frame < framesPerSecond * 600 && !isOver(); ++frame) {
            if (const auto& popUp = Globals::PopUps->CurrentPopUp)
                if (const auto name = " " + Engine::NameOf(popUp->Type()); (Told + " ").find(name + " ") == std::string::npos) Told += name;
            robot.Step();
            Engine::App::Step(1.f / static_cast<float>(framesPerSecond));
            const auto server = View::GameGlobals::ServerManager->Server;
            if (server && server != _heard.lock()) listen(*server);
            _heard = server;
        }
        ASSERT_TRUE(isOver())
            << "The match hangs at screen " << Globals::CurrentScreenController()->ActiveScreen()->ScreenID() << " after the pop-ups" << Told;
    }
    void PlayFor(double seconds) {
        Play([until = Engine::Clock::Uptime() + seconds] { return Engine::Clock::Uptime() > until; });
    }
    /// The web service's reply with this JSON.
    static Engine::HttpReply Reply(const std::string& json) { return {Engine::HttpOutcome::Ok, 200, Engine::ToBytes(json)}; }

private:
    /// Compares the name of the latest clock between two overs.
    static bool isPickClock(const std::string& name) {
        const auto player = Player();
        return player && player->TotalCharacterSelectionTimer && player->TotalCharacterSelectionTimer->Name == name;
    }
    void listen(Logic::IServer& server) {
        On(server.PacketManager().MessageReceived, [this, own = Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData()->PlayerSessionID](
                                                       const Tech::Networking::NetworkMessage& message) {
            const auto& packet = *message.Packet;
            const auto note = [&](const auto& record) {
                if (record.PlayerSessionID == own) Sent.push_back(Logic::TypeOf(packet));
            };
            switch (Logic::TypeOf(packet)) {
            case PacketType::BowlerSelection: return note(Logic::Read<Logic::BowlerSelectionData>(packet));
            case PacketType::BatSelection: return note(Logic::Read<Logic::BatSelectionData>(packet));
            case PacketType::PlayerBallStrike: return note(Logic::Read<Logic::PlayerBallStrike>(packet));
            case PacketType::PlayerRoundScore: return note(Logic::Read<Logic::PlayerRoundScore>(packet));
            case PacketType::EndOfPlayerOVer: return note(Logic::Read<Logic::EndOfPlayerOver>(packet));
            case PacketType::ReadyToContinueGame: return note(Logic::Read<Logic::ReadyToContinueGame>(packet));
            default: return;
            }
        });
    }

    std::weak_ptr<Logic::IServer> _heard; // the match's server, whose packets are already recorded
};

}

TEST_F(MatchTest, AMatchIsPlayedToItsEndAndSettledOnce) {
    StartInMenu();
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    const int trophies = Globals::ConsumablesManager->GetTrophiesAmount();
    Play([] { return Logic::Saved<Logic::StatsDataModel>()->TotalMatches == 1 && IsBackInMenu(); });

    using enum PacketType;
    std::vector<PacketType> over{BowlerSelection, BatSelection};
    for (int ball = 0; ball < 6; ++ball) over.insert(over.end(), {PlayerBallStrike, PlayerRoundScore});
    over.insert(over.end(), {EndOfPlayerOVer, ReadyToContinueGame});
    ASSERT_GE(Sent.size(), over.size());
    EXPECT_EQ(std::vector(Sent.begin(), Sent.begin() + static_cast<std::ptrdiff_t>(over.size())), over);

    const auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
    const auto stats = Logic::Saved<Logic::StatsDataModel>();
    const bool hasWon = stats->TotalWins == 1;
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins - stadium.EntryFee + (hasWon ? stadium.Prize : 0));
    EXPECT_EQ(Globals::ConsumablesManager->GetTrophiesAmount(),
              hasWon ? trophies + stadium.TrophiesWin : std::max(0, trophies - stadium.TrophiesLoss));
    EXPECT_EQ(stats->WinLossResults.front(), hasWon);
    EXPECT_FALSE(Logic::Saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded());
}

/// The result is final after the last ball, even if the player is away for more than 30 s before he sees it.
TEST_F(MatchTest, AMatchIsSettledOnceEvenIfThePlayerLeavesTheAppAfterTheLastBall) {
    StartInMenu();
    // until a match is settled, it is recorded as lost
    const auto isRecorded = [] { return Logic::Saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded(); };
    Play(isRecorded);
    Play([&] { return !isRecorded(); });
    const auto stats = [] {
        const auto all = Logic::Saved<Logic::StatsDataModel>();
        return std::vector{all->TotalWins, all->TotalMatches, all->TotalRoundsWon, all->TotalRuns};
    };
    const auto settled = stats();
    Told.clear();
    BeAway(31);
    Play(IsBackInMenu);
    EXPECT_EQ(stats(), settled);
    EXPECT_EQ(Told, "");
}

/// Touches are read half a frame late on average. Without a correction, players would score fewer runs on slow phones.
TEST_F(MatchTest, TapsAreTimedCorrectlyAtALowFrameRate) {
    StartInMenu();
    Play([] { return Player() != nullptr; });
    int taps = 0;
    float off = 0; // sum of all deviations in seconds
    On(Player()->BallHitDelegate, [&](const Logic::BowlingAction& delivery, float at) {
        ++taps;
        off += at - Logic::TimingOf(delivery.DeliverySpeed).BallPerfectTime;
    });
    Play([&] { return taps == 6; }, 0, 15);
    EXPECT_NEAR(off / 6, 0, 0.012f);
}

/// Bots replay the recorded taps.
TEST_F(MatchTest, ABallThatFailsBeforeItReachesTheBatDoesntShiftTheRecordedTaps) {
    StartInMenu();
    Play([] { return Player() != nullptr; });
    const auto player = Player();
    int balls = 0;
    On(player->StartOfRound, [&balls](const Logic::BowlingAction*) { ++balls; });
    Play([&] { return balls == 1; });
    player->EndRoundEarly(1);
    Play([&] { return balls == 3; });
    const auto& taps = player->PlayerHitDirections;
    ASSERT_EQ(taps.size(), 2u);
    EXPECT_EQ(taps[0], "");
    EXPECT_NE(taps[1], "");
}

TEST_F(MatchTest, AMatchEndsEvenIfThePlayerNeverHitsABall) {
    StartInMenu();
    Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 1; // in the second match, the scripted opponent tries to lose each over
    Play([] { return Logic::Saved<Logic::StatsDataModel>()->TotalMatches == 2 && IsBackInMenu(); }, 100'000);
}

TEST_F(MatchTest, AMatchContinuesIfTheCodeThatDisplaysItThrowsExceptions) {
    StartInMenu();
    Play([] { return Player() != nullptr; });
    const auto view = Player();
    int thrown = 0;
    for (auto* event : {&view->BowlerSelectionComplete, &view->BatSelectionComplete, &view->CurrentOverBallStatesUpdated,
                        &view->EndOfOverPacketReceived, &view->PlayerVictoryBegins})
        On(*event, [&thrown] {
            ++thrown;
            throw std::runtime_error("no such picture");
        });
    Play([] { return Logic::Saved<Logic::StatsDataModel>()->TotalMatches == 1 && IsBackInMenu(); });
    EXPECT_GT(thrown, 0);
}

TEST_F(MatchTest, ANotificationCallsBackAPlayerWhoLeavesDuringAnOver) {
    StartInMenu();
    Play([] { return Match()->GameRunner && Match()->GameRunner->GameModel.CurrentTurn == 2; });
    const auto& phone = dynamic_cast<Engine::StandIns::Notifications&>(Engine::Services::Get<Engine::Notifications>());
    constexpr int Called = static_cast<int>(Logic::Reminder::MatchLeftRunning);
    // Seconds left of the 30 s that the player may be away during an over. The notification appears 5 s after he has left the app.
    for (const char* seconds : {"25", "17"}) {
        Engine::App::Pause(true);
        const auto call = std::ranges::find(phone.Waiting, Called, &Engine::StandIns::ScheduledNotification::Id);
        ASSERT_NE(call, phone.Waiting.end());
        EXPECT_TRUE(call->Text.starts_with(seconds)) << call->Text;
        Engine::Clock::Advance(8);
        Engine::App::Pause(false);
        Wait(0.1f);
        EXPECT_EQ(std::ranges::count(phone.Waiting, Called, &Engine::StandIns::ScheduledNotification::Id), 0);
    }
}

/// The player doesn't get the entry fee back, and the loss is recorded.
TEST_F(MatchTest, AMatchIsLostIfTheAppIsClosed) {
    StartInMenu();
    // a player can lose only trophies that he has won at the same stadium
    Logic::Saved<Logic::StadiumsDataModel>()->EarnedTrophiesForStadiums.front() = 9;
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::Trophies).Value = 9;
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    Play([] { return Logic::Saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded(); });
    Wait(2); // until the web service has the save
    End();
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    const auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins - stadium.EntryFee);
    EXPECT_EQ(Globals::ConsumablesManager->GetTrophiesAmount(), 9 - stadium.TrophiesLoss);
    EXPECT_TRUE(Logic::Saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded());
    EXPECT_FALSE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
}

TEST_F(MatchTest, AfterATiedOverAndItsSuperBallsTheNextOverBegins) {
    StartAsExperiencedPlayer();
    Play(IsRunning);
    const auto runner = Match()->GameRunner;
    const auto player = runner->HumanPlayerView, opponent = runner->GetTarvelOpponent();
    Play([&] { return runner->IsDeleted() || (player->HasBatted(1) && opponent->HasBatted(1)); });
    ASSERT_FALSE(runner->IsDeleted());
    const auto& scores = *runner->GameModel.ScoreModel;
    scores.GetScoreForPlayer(*opponent->PlayerData)
        ->AddAllRoundScoresForOver(1, scores.GetScoreForPlayer(*player->PlayerData)->GetRoundScoresForOver(1));
    Play([&] { return runner->IsDeleted() || runner->GameModel.CurrentOver == 2; });
    EXPECT_FALSE(runner->IsDeleted());
    EXPECT_GT(scores.GetScoreForPlayer(*player->PlayerData)->GetRoundScoresForOver(1).size(), 6u) << "no super ball was played";
}

/// A super ball waits until the opponent's balls have been shown.
TEST_F(MatchTest, AnExceptionDuringTheWaitBeforeASuperBallEndsOnlyThisBall) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    StartInMenu();
    Play(IsRunning);
    const auto player = Player();
    Play([&] { return player->SplitScreenSequence->SequenceIsRunning(); });
    auto& game = Match()->GameRunner->GameModel;
    game.InSuperBall = true;
    const auto ball = player->RunRound(game.CurrentTurn);
    game.InSuperBall = false; // the rest of the match continues as usual
    const Fault fault("waitForReplay human_player_view_ball.cpp");
    PlayFor(0.2);
    EXPECT_TRUE(fault.HasHappened());
    EXPECT_TRUE(ball->HasValueBeenSet) << "the match still waits for the ball's score";
    EXPECT_TRUE(IsRunning()) << "the exception has ended the match";
    Faults.clear();
}

/// Even if the opponent's balls arrive late, the small camera image of his side shows each ball once, in order and with its runs.
TEST_F(MatchTest, TheSmallCameraImageShowsAllBallsOfTheOpponent) {
    Engine::Device().Platform = Engine::Platform::Android; // analytics are sent only on phones
    StartAsExperiencedPlayer();
    Play(IsRunning);
    const auto runner = Match()->GameRunner;
    const auto opponent = runner->GetTarvelOpponent();
    std::map<std::uint32_t, std::string> shown, batted;
    const auto& me = *Player();
    On(me.SplitScreenSequence->EndOfOpponentRound, [&](std::uint32_t ball, const Logic::RoundScore& score) {
        EXPECT_EQ(me.Wicket->BatterPhysical->CardID(), me.SelectedBatterID) << "the player doesn't see the batter whom he has picked";
        shown[runner->GameModel.CurrentOver] += std::to_string(ball) + ":" + std::to_string(score.Score) + " ";
    });
    Play([&] { return runner->GameModel.CurrentTurn == 3; });
    opponent->Pause();
    PlayFor(15);
    opponent->Resume();
    Play([&] { return runner->IsDeleted(); });
    const auto scores = runner->GameModel.ScoreModel->GetScoreForPlayer(*opponent->PlayerData);
    for (std::uint32_t over = 1; over < runner->GameModel.CurrentOver; ++over) {
        std::uint32_t ball = 0;
        for (const auto& score : scores->GetRoundScoresForOver(over)) { // super balls are numbered from 1 again
            ball = ball == 6 ? 1 : ball + 1;
            batted[over] += std::to_string(ball) + ":" + std::to_string(score.Score) + " ";
        }
    }
    EXPECT_GE(batted.size(), 2u);
    EXPECT_EQ(shown, batted);
    EXPECT_EQ(std::ranges::count(AnalyticsService().Events, "ghost_round_score", &Engine::StandIns::LoggedEvent::Name),
              static_cast<std::ptrdiff_t>(batted.size()))
        << "analytics didn't get one event for each over of the opponent";
    Play(IsBackInMenu);
}

TEST_F(MatchTest, AMissingScoreOfTheOpponentIsReportedOnceAndNotInEachFrame) {
    StartInMenu();
    Play(IsRunning);
    const auto opponent = std::dynamic_pointer_cast<View::WendrockPlayerView>(Match()->GameRunner->GetTarvelOpponent());
    Play([&] { return opponent->CurrentOverBallStates[6] == View::GameplayBallState::Replay; });
    opponent->Pause(); // he has hit the last ball of the over, but hasn't sent its score yet
    int updates = 0;
    On(opponent->CurrentOverBallStatesUpdated, [&] { ++updates; });
    PlayFor(14);
    EXPECT_EQ(opponent->CurrentOverBallStates[6], View::GameplayBallState::NotReceived);
    EXPECT_EQ(updates, 1);
}

/// The game corrects times that were recorded by older versions, if they count from an earlier moment. It must not change times that were recorded by
/// this version.
TEST_F(MatchTest, AnOverRecordedByThisVersionIsReplayedAtTheRecordedTimes) {
    std::string recorded; // the player's first over, as sent to the service
    AnswerAt("/api/tarvel/over/", [&](const Engine::HttpRequest& request) {
        if (request.Url.ends_with("set")) {
            if (recorded.empty()) recorded = Engine::ToString(request.Body);
            return Reply(R"({"Result":"Success","Data":{}})");
        }
        const auto batter = Engine::Json::Parse(Engine::ToString(request.Body)).At("BatterIDArray").Items.front().Text;
        return Reply(R"({"Result":"Success","Data":{"BatterID":)" + batter +
                     R"(,"BallArray":[0,1,2,3,4,5],"TimingArray":[0,0,0,0,0,0],"OverTimingArray":[18,28,38,48,58,68],
            "ShotSelectionArray":["l","l","l","l","l","l"],"AngleArray":[0,0,0,0,0,0],"BattingActionArray":[0,0,0,0,0,0],
            "BallScoreArray":[1,1,1,1,1,1],"BowlerID":1,"RoundScore":6,"OverFound":true,"AppVersion":")" +
                     Engine::App::Version() + "\"}}");
    });
    StartAsExperiencedPlayer();
    Play(IsRunning);
    const auto runner = Match()->GameRunner;
    const auto player = Player();
    float first = 0; // time of the opponent's first score, in seconds of the over's clock
    On(runner->PlayerRoundScoreReceived, [&](const Logic::PlayerData& who, const Logic::RoundScore&) {
        if (first == 0 && who != *player->PlayerData) first = player->TotalOverTimer->ElapsedTimeInSeconds();
    });
    Play([&] { return first > 0; });
    EXPECT_NEAR(first, 18, 1);
    Play([&] { return !recorded.empty(); });
    const auto over = Engine::Json::Parse(recorded);
    EXPECT_GT(over.At("OverTimingArray").Items.back().ToInt(), 40) << "the recorded over doesn't contain the time of each ball since its beginning";
}

/// The recording ends with the first ball of the second over, as if the opponent had lost his connection.
TEST_F(MatchTest, ThePlayerWinsIfARecordedOpponentLeavesInTheSecondOver) {
    AnswerAt("/api/tarvel/opponent/get", [](const Engine::HttpRequest&) {
        return Reply(R"({"Result":"Success","Data":{"PlayerName":"Ravi","PlayerAvatarURI":"","PlayerCountryCode":"IN",
            "PlayerTrophiesCount":40,"CardDeckIDs":[1,7,13,19,25,31,37,43],"CardDeckLevels":[1,1,1,1,1,1,1,1],"BowlerSelectionIndicies":[1,2,3],
            "BowlerSelectionTimings":[2],"BatterSelectionTimings":[2],"LobbyMatchupTiming":1,"DisconnectBall":7}})");
    });
    int uploads = 0; // overs of the opponent that were sent to the service
    AnswerAt("/api/tarvel/over/set", [&](const Engine::HttpRequest& request) {
        if (!Engine::Json::Parse(Engine::ToString(request.Body)).At("IsPlayer").ToBool()) ++uploads;
        return Reply(R"({"Result":"Success","Data":{}})");
    });
    StartAsExperiencedPlayer();
    Play([] { return Logic::Saved<Logic::StatsDataModel>()->TotalMatches == 11 && IsBackInMenu(); });
    EXPECT_TRUE(Match()->EarlyDisconnectException) << "the opponent hasn't left";
    EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
    EXPECT_EQ(uploads, 1) << "an over that the opponent hasn't finished was also sent";
}

namespace {

/// Interrupts a match in different ways.
struct BrokenOffMatch : MatchTest, testing::WithParamInterface<int> {
    static constexpr int Parts = 4; // the cases are split into this number of tests, which can run at the same time

    // ---- moments of a match

    static bool Bats() { return Match()->GameRunner && Match()->GameRunner->GameModel.CurrentTurn == 2; }
    /// `Bats` is already true before the second ball begins.
    static bool HasSecondBallBegun() { return Bats() && Player()->CurrentOverBallStates[2] == View::GameplayBallState::CurrentBall; }
    static bool HasBatted() { return Player() && !Player()->OversCompleted.empty(); }
    static bool HasOpponentBatted() { return Match()->GameRunner && !Match()->GameRunner->GetTarvelOpponent()->OversCompleted.empty(); }
    static bool IsDecided() { return Match()->GameRunner && Match()->GameRunner->IsDecided(); }

    // ---- interruptions

    static void LoseOpponent() { Match()->GameRunner->GetTarvelOpponent()->Pause(); }
    void DelayOpponent(double seconds) {
        const auto opponent = Match()->GameRunner->GetTarvelOpponent();
        opponent->Pause();
        PlayFor(seconds);
        opponent->Resume();
    }
    /// Leaves only `seconds` on the over's clock, as if the rest had passed in the background.
    static void LeaveSeconds(float seconds) {
        const auto clock = Player()->TotalOverTimer;
        clock->UpdateTimer(clock->DurationInMilliSeconds() - seconds * 1000);
    }
    /// The screen with the cards doesn't pick one when the player's time is over.
    static void Hang() { dynamic_cast<Tech::Service&>(*Match()->OverInterstitialView.lock()).Pause(); }
    void ReturnWithoutNetwork() {
        const auto opponent = Match()->GameRunner->GetTarvelOpponent();
        opponent->Pause(); // he hasn't picked yet when the player returns
        Play([] { return Player()->GetPreviousBowlerIDs().size() == 1; });
        Engine::Network::SetReach(Engine::Reach::None);
        BeAway(8);
        Wait(1);
        Engine::Network::SetReach(Engine::Reach::Local);
        opponent->Resume();
    }
    void EndPicksWhilePopUpLoads() {
        const auto opponent = Match()->GameRunner->GetTarvelOpponent();
        opponent->Pause(); // otherwise, the picks could end before the pop-up begins to load
        Engine::Network::SetReach(Engine::Reach::None);
        Play([] { return Globals::PopUps->IsLoadingPopup(); });
        Player()->Clocks->StopWatchingPicks();
        Wait(0.5f);
        Engine::Network::SetReach(Engine::Reach::Local);
        opponent->Resume();
    }
    void LeaveWhileLoading() {
        Script("content.seconds", "1000");
        Play([] { return Player()->OverSince && Engine::Clock::Uptime() > *Player()->OverSince + 5; });
        BeAway(31);
        Script("content.seconds", "");
        Wait(5); // all content finishes loading while the player sees the result
    }
};

}
INSTANTIATE_TEST_SUITE_P(Part, BrokenOffMatch, testing::Range(0, BrokenOffMatch::Parts));

/// Each case interrupts a match and checks who wins and which pop-up the player sees.
TEST_P(BrokenOffMatch, IfAnInterruptionEndsAMatchThePlayerWhoCausedItLoses) {
    StartAsExperiencedPlayer();
    struct Case {
        const char* Name;
        bool (*When)();
        std::function<void()> Happens;
        const char* Ends;
    };
    int number = 0;
    for (const Case& test :
         {Case{"the network is lost", Bats, [] { Engine::Network::SetReach(Engine::Reach::None); }, "lost NetworkConnection"},
          Case{"the match's server disconnects", Bats,
               [] { View::GameGlobals::ServerManager->Server->Disconnect(Logic::DisconnectionReason::ServerForced); },
               "lost"}, // no pop-up: the result opens immediately
          Case{"30 seconds in the background", Bats, [] { BeAway(31); }, "lost NetworkConnectionBackground"},
          Case{"30 seconds in the background while the over's cricketers load", PicksBatter, [&] { LeaveWhileLoading(); },
               "lost NetworkConnectionBackground"},
          Case{"10 seconds in the background, and the phone's clock is set forward", Bats, [] { BeAway(10), Engine::Clock::Jump(86400); }, "played"},
          Case{"10 seconds in the background during a pick", PicksBowler, [] { BeAway(10); }, "lost NetworkConnectionBackground"},
          Case{"the phone's clock is set back", PicksBatter, [] { Engine::Clock::Jump(-86400); }, "played"},
          Case{"6 seconds in the background, and the opponent picks his bowler late", PicksBowler, [&] { BeAway(6), DelayOpponent(5); }, "played"},
          Case{"6 seconds in the background, and the opponent picks his batter late", PicksBatter, [&] { BeAway(6), DelayOpponent(5); }, "played"},
          Case{"8 seconds in the background after a pick, and no network on the return", PicksBowler, [&] { ReturnWithoutNetwork(); },
               "played NetworkWaiting"},
          Case{"the opponent disappears", Bats, LoseOpponent, "won"},
          Case{"the opponent is late", Bats, [&] { DelayOpponent(15); }, "played"},
          Case{"no time for the last balls", Bats, [] { LeaveSeconds(3); }, "played"},
          Case{"no time for the current ball, and the opponent disappears", HasSecondBallBegun, [] { LeaveSeconds(3), LoseOpponent(); }, "won"},
          Case{"the opponent still watches the end of the player's over", HasOpponentBatted, [&] { LeaveSeconds(1), DelayOpponent(6); }, "played"},
          Case{"the opponent has batted, then disappears", HasOpponentBatted, [] { LeaveSeconds(1), LoseOpponent(); }, "won"},
          Case{"the opponent disappears, and the player looks at another app while he waits", Bats,
               [&] { LoseOpponent(), Play(HasBatted), BeAway(40); }, "won"},
          Case{"30 seconds in the background before the celebration", IsDecided, [] { BeAway(31); }, "played"},
          Case{"the player picks no bowler", PicksBowler, Hang, "lost NetworkConnection"},
          Case{"the player picks no batter", PicksBatter, Hang, "lost NetworkConnection"},
          Case{"the picks end while the pop-up about a lost connection is loading", PicksBatter, [&] { EndPicksWhilePopUpLoads(); }, "played"}}) {
        if (number++ % Parts != GetParam()) continue;
        SCOPED_TRACE(test.Name);
        Play(test.When);
        Told.clear();
        test.Happens();
        Play(IsBackInMenu);
        Engine::Network::SetReach(Engine::Reach::Local);
        const char* result = Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front() ? "won" : "lost";
        EXPECT_EQ((Match()->EarlyDisconnectException ? result : "played") + Told, test.Ends);
    }
}

/// If a player who is away between the two picks picked too late, the opponent's device would claim the win.
TEST_F(MatchTest, TimeInTheBackgroundCountsForTheWaitBetweenTwoPicks) {
    StartInMenu();
    Play([] { return Player() && Player()->GetPreviousBowlerIDs().size() == 1; });
    Play([] { return !PicksBowler(); });
    BeAway(1.5);
    Wait(0.1f);
    EXPECT_TRUE(PicksBatter());
}

/// If nothing else handles an exception in a match, the player returns to the menu and sees a pop-up.
TEST_F(MatchTest, AMatchThatEndsWithAnExceptionCountsAsALostConnection) {
    StartInMenu();
    Play(PicksBatter);
    Told.clear();
    Player()->CurrentOpponentBowlerID = 9999; // an unknown card, so loading its cricketer fails
    Play(IsBackInMenu);
    EXPECT_NE(Faults.find("PrepareForStartOfOver broke off"), std::string::npos) << Faults;
    Faults.clear();
    EXPECT_EQ(Told, " NetworkConnection");
    EXPECT_FALSE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
}
