// Tests matches against a human opponent, whose device sends late, wrong or no packets.
#include "engine/core/json.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/opponent_device.h"
#include "view/screens/game/head_to_head_gameplay_screen_view.h"

using namespace Engine;
using Logic::Globals;
using Logic::SectionType;
using Ui::StepUntil;

namespace {

struct HumanOpponentTest : OpponentTest {
    /// The scores of an over.
    const std::vector<Logic::RoundScore> Zeros = std::vector<Logic::RoundScore>(6), Sixes = std::vector(6, Logic::RoundScore{6});

    /// Plays against `other` in a match with a single over, until the player has batted it.
    static Ref<View::HumanPlayerView> batOnlyOver(OpponentDevice& other) {
        Meet(other);
        Match()->GameRunner->GameModel.Settings->Mode.NumberOfOvers = 1;
        other.SendPicks();
        const auto player = Player();
        Host::Robot robot(60, 0); // hits some balls, but not only sixes
        EXPECT_TRUE(PlayUntil(robot, [&] { return !player->OversCompleted.empty(); }, 180));
        return player;
    }
    static bool isAtSecondBall() { return Match()->GameRunner->GameModel.CurrentTurn == 2; }
    /// From now on, only 50 ms remain until the time limit of the over.
    static void endOverSoon(View::HumanPlayerView& player) {
        player.TotalOverTimer->UpdateTimer(player.TotalOverTimer->DurationInMilliSeconds() - 50);
    }
    /// An absence, in seconds, after which a player has lost his place in the room.
    static constexpr double LongAbsence = Logic::RoomConnectionManager::GameplayRoomTTL / 1000 + 1;
    /// From now on, the player loses his place as soon as he is disconnected. Otherwise he would still have it after `LongAbsence`, because the
    /// stand-in for the room service counts only the time of frames.
    static void losePlaceWhenDisconnected() { View::GameGlobals::RoomConnectionManager->Client->SetPlayerTtl(0); }
};

}

/// An opponent who has waited too long claims the win. A player who may have caused the delay must accept this claim; otherwise both would win. Any
/// other player must ignore the claim; otherwise the opponent could end the match whenever he likes.
TEST_F(HumanOpponentTest, AnOpponentsClaimToHaveWonIsAcceptedOnlyIfThisPlayerWasInterrupted) {
    StartInMenu();
    const auto standStill = [] {
        for (int i = 0; i < 10; ++i) App::StepFor(0.5);
    };
    const auto takeCall = [] { BeAway(4); };
    const auto loseRoom = [](double secondsAway) {
        return [=] {
            losePlaceWhenDisconnected();
            Network::SetReach(Reach::None);
            DropConnection();
            Clock::Advance(secondsAway);
            Wait(0.2f);
            Network::SetReach(Reach::Local);
        };
    };
    const auto sleepAndLoseRoom = [loseRoom] {
        App::StepFor(LongAbsence);
        loseRoom(0)();
    };
    // `words`: in the pop-up that tells the player why he has lost; empty: the claim is ignored
    for (const auto& [name, happens, words] : {std::tuple<const char*, std::function<void()>, std::string>{"no interruption", [] {}, ""},
                                               {"a lost connection", DropConnection, "Your network was too weak"},
                                               {"a frozen phone", standStill, "You were away"},
                                               {"a phone call", takeCall, "You were away"},
                                               {"a restarted room service", loseRoom(0), "Our server restarted"},
                                               {"a place in the room that has expired", loseRoom(LongAbsence), "You were away"},
                                               {"a phone that was frozen until its place had expired", sleepAndLoseRoom, "You were away"}}) {
        SCOPED_TRACE(name);
        OpponentDevice other;
        Meet(other);

        happens();
        other.SendClaim();
        EXPECT_EQ(StepUntil([] { return Globals::PopUps->IsShowingPopUp(); }, 3), !words.empty());
        EXPECT_NE(Ui::Read().find(words), std::string::npos) << Ui::Read();
        Globals::PopUps->DismissCurrentPopup();
        EXPECT_TRUE(ReturnsToMenu());
    }
}

/// The game sends a recording of the opponent to the web service. Other players will meet him as a bot that leaves the match at the same ball.
TEST_F(HumanOpponentTest, OnlyTheWinnerReportsThatTheOpponentHasLeft) {
    std::string sent;
    AnswerAt("/api/tarvel/opponent/set", [&](const HttpRequest& request) {
        sent = Json::Parse(ToString(request.Body)).At("DisconnectBall").Text;
        return HttpReply{HttpOutcome::Ok, 200, ToBytes("{}")};
    });
    StartInMenu();
    for (const auto& [hasWon, ball] : {std::pair(true, "2"), {false, "0"}}) { // 0: he hasn't left
        SCOPED_TRACE(hasWon ? "the player has won" : "the player has lost");
        sent.clear();
        OpponentDevice other;
        Meet(other);
        other.SendPicks();
        Host::Robot robot(30, 0);
        ASSERT_TRUE(PlayUntil(robot, isAtSecondBall, 60));
        for (const std::uint32_t round : {1, 2}) other.SendScore(round);
        Wait(0.4f);
        const auto handler = Player()->GameDisconnectionManager;
        hasWon ? handler->DisconnectAndGiveWin("HumanOpponentTest") : handler->DisconnectFromTimeout("HumanOpponentTest");
        Wait(0.4f);
        EXPECT_EQ(sent, ball);
        Globals::PopUps->DismissCurrentPopup();
        ASSERT_TRUE(ReturnsToMenu());
    }
}

TEST_F(HumanOpponentTest, AnOpponentCantSendScoresInThePlayersName) {
    StartInMenu();
    OpponentDevice other;
    Meet(other);
    other.SendPicks();
    Host::Robot robot(30, 0);
    ASSERT_TRUE(PlayUntil(robot, isAtSecondBall, 60));
    other.Send(Logic::PlayerRoundScore{Player()->PlayerData->PlayerSessionID, 6, {}});
    Wait(0.4f);
    EXPECT_FALSE(Player()->HasScore(6)) << "a forged packet from the opponent has set this player's score";
}

/// The opponent was slow, so his over ends only at the time limit. His last balls are still being shown when the game first checks who has caused the
/// delay.
TEST_F(HumanOpponentTest, ThePlayerDoesntLoseWhileTheEndOfTheOpponentsOverIsShown) {
    StartInMenu();
    OpponentDevice other;
    Meet(other);
    other.SendPicks();
    const auto player = Player();
    Host::Robot robot(30, 0);
    Match()->GameRunner->GameModel.Settings->Mode.NumberOfOvers = 1;
    bool isReadySentEarly = false;
    Ear ear;
    ear.On(other.Packets.MessageReceived, [&](const Tech::Networking::NetworkMessage& message) {
        if (Logic::TypeOf(*message.Packet) == Logic::PacketType::ReadyToContinueGame) isReadySentEarly = player->IsWatchingOpponent();
    });
    ASSERT_TRUE(PlayUntil(robot, isAtSecondBall, 60));
    for (const std::uint32_t ball : {1, 2, 3, 4, 5}) other.SendScore(ball);
    ASSERT_TRUE(PlayUntil(robot, [&] { return !player->OversCompleted.empty(); }, 120));
    endOverSoon(*player);
    PlayUntil(robot, [] { return false; }, 0.4f);
    other.SendScore(6);
    other.SendEndOfOver(Zeros);
    EXPECT_TRUE(PlayUntil(robot, [&] { return Match()->EarlyDisconnectException || player->GameIsReadyToContinue; }, 20));
    EXPECT_FALSE(Match()->EarlyDisconnectException) << "the player has lost the match while the end of the opponent's over was shown";
    EXPECT_TRUE(isReadySentEarly) << "`ReadyToContinueGame` wasn't sent while the player was still watching the opponent's over";
}

/// The opponent's device already has all scores and ends the match as lost. If the winner lost it, too, the match would have no winner.
TEST_F(HumanOpponentTest, TheWinnerOfADecidedMatchMayLeaveTheAppBeforeTheCelebration) {
    StartInMenu();
    for (const bool isRoomGone : {false, true}) {
        SCOPED_TRACE(isRoomGone ? "the player returns when his place in the room has expired" : "the player returns after 31 s");
        OpponentDevice other;
        const auto player = batOnlyOver(other);
        const auto runner = Match()->GameRunner;
        other.SendEndOfOver(Zeros);
        ASSERT_TRUE(StepUntil([&] { return runner->IsDecided() && player->GameDisconnectionManager->IsReadySent; }, 5));
        if (isRoomGone) losePlaceWhenDisconnected();
        BeAway(isRoomGone ? LongAbsence : 31);
        EXPECT_TRUE(StepUntil([&] { return runner->IsDeleted(); }, 30)) << "the match doesn't end";
        EXPECT_FALSE(Match()->EarlyDisconnectException);
        EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
        Wait(3);
        ASSERT_TRUE(ReturnsToMenu());
    }
}

/// The opponent has closed the app after his last ball, so he has lost. Without him, the match must still have a winner.
TEST_F(HumanOpponentTest, APlayerWithFewerRunsWinsIfTheOpponentHasLeftEvenIfThePlayerWasAwayToo) {
    StartInMenu();
    OpponentDevice other;
    const auto player = batOnlyOver(other);
    const auto runner = Match()->GameRunner;
    other.SendEndOfOver(Sixes);
    ASSERT_TRUE(StepUntil([&] { return runner->IsDecided() && player->GameDisconnectionManager->IsReadySent; }, 5));
    BeAway(31);
    EXPECT_TRUE(StepUntil([&] { return runner->IsDeleted(); }, 120)) << "the match doesn't end";
    EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
}

/// The match must continue soon after the time limit, even if the small camera image still shows the opponent's balls.
TEST_F(HumanOpponentTest, TheResultOfALateOverShowsAllRunsOfTheOpponent) {
    StartInMenu();
    OpponentDevice other;
    const auto player = batOnlyOver(other);
    const auto runner = Match()->GameRunner;
    endOverSoon(*player);
    Wait(12); // 10 s after the time limit, the match no longer waits until all balls have been shown
    other.SendEndOfOver(Sixes);
    other.Send(Logic::ReadyToContinueGame{OpponentDevice::Session, 1});
    ASSERT_TRUE(StepUntil([&] { return runner->IsDeleted(); }, 10));
    Wait(1.7f); // the result of the over appears after 1.6 s
    const auto screens = Tech::Transient::IterateOverTransients<View::HeadToHeadGameplayScreenView>();
    ASSERT_FALSE(screens.empty());
    const auto& parts = View::LayoutOf<View::HeadToHeadGameplayLayout>(screens.back()->Physical->SceneObject);
    EXPECT_EQ(parts.OpponenetScoreText->Value(), "36");
}

/// If this device was away, it receives the opponent's score before it begins the ball itself.
TEST_F(HumanOpponentTest, AnOpponentsScoreThatArrivesBeforeTheBallBeginsIsCountedOnce) {
    StartInMenu();
    OpponentDevice other;
    Meet(other);
    const auto until = [](const std::function<bool()>& isReached) { return StepUntil(isReached, 60); };
    const auto runner = Match()->GameRunner;
    runner->GameModel.Settings->Mode.NumberOfOvers = 3;
    const auto player = Player();
    std::vector<Logic::RoundScore> balls;
    const auto sendScore = [&](std::uint32_t ball, int runs) {
        balls.push_back({runs});
        other.SendScore(ball, {runs});
    };
    const auto endOver = [&] {
        other.SendEndOfOver(balls);
        other.Send(Logic::ReadyToContinueGame{OpponentDevice::Session, 1});
    };

    other.SendPicks();
    ASSERT_TRUE(until([&] { return player->OverSince.has_value(); }));
    player->DoingEarlyRoundEnds = true; // ends all balls of the player with 0 runs
    for (const std::uint32_t ball : {1, 2, 3, 4, 5, 6}) sendScore(ball, 0);
    endOver();
    ASSERT_TRUE(until([&] { return player->GameIsReadyToContinue; }));
    sendScore(1, 6); // the super ball, which begins on this device only after a pause
    endOver();
    ASSERT_TRUE(until([&] { return runner->GameModel.InSuperBall; }));
    EXPECT_FALSE(player->DoingEarlyRoundEnds) << "the super ball ends with 0 runs before it is bowled";
    ASSERT_TRUE(until([&] { return runner->GameModel.CurrentOver == 2; })) << Ui::Read();

    other.Send(OpponentDevice::Bowler());
    ASSERT_TRUE(until([&] { return player->GetPreviousBatIDs().size() == 2; }));
    other.Send(OpponentDevice::Batter());
    sendScore(1, 4);
    ASSERT_TRUE(until([&] { return player->OverSince && player->BallsSince; }));
    Wait(0.5f);
    const auto score = Match()->GameScorerModel().GetScoreForPlayer(*runner->GetTarvelOpponent()->PlayerData);
    EXPECT_EQ(score->ScoreForCurrentOver(), 4);
    EXPECT_EQ(score->TotalScore, 6 + 4);
}

TEST_F(HumanOpponentTest, TheOpponentsShotsAreShown) {
    StartInMenu();
    OpponentDevice other;
    Meet(other);
    other.SendPicks();
    const auto player = Player();
    ASSERT_TRUE(StepUntil([&] { return player->BallsSince.has_value(); }, 60));
    bool isShown = false;
    Ear ear;
    ear.On(player->SplitScreenSequence->SplitScreenRoundBegins, [&](const Logic::BowlingAction* delivery) { isShown |= delivery != nullptr; });
    other.Send(Logic::PlayerBallStrike{.PlayerSessionID = OpponentDevice::Session, .BowlingActionID = 1});
    EXPECT_TRUE(StepUntil([&] { return isShown; }, 30));
}

TEST_F(HumanOpponentTest, APlayerWinsIfHisOpponentLeavesBeforeTheFirstBall) {
    StartInMenu();
    OpponentDevice other;
    Meet(other);
    other.Rooms->Disconnect();
    Host::Robot robot(30, 0);
    ASSERT_TRUE(PlayUntil(robot, [&] { return Logic::CurrentSectionType() == SectionType::FrontEnd; }, 180)) << Ui::Read();
    EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
}
