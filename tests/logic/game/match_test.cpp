/*
 * Plays whole matches between two scripted sides, frame by frame and without graphics, and
 * compares the recorded events, scores and picks with the expected ones. Typically, a test
 * connects a server, builds a `ScriptedMatch` from tables of runs, and lets a `Scribe` subscribe
 * to the runner before `LoadGame` and `RunGame`, so that no event is missed. The runner is deleted
 * when its match is over, so `IsDeleted` ends the loops, and a frame limit turns a stuck match
 * into a failure. Other tests join two runners through a pair of `RoomEnd`s, so that two devices
 * play one match and share nothing but packets.
 */
#include "logic/data/models/onboarding_data_model.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/match_fixture.h"
#include <set>

using namespace Logic;

namespace {

using Scores = std::vector<std::vector<int>>; // the runs of each ball, by over

// Turns a table into a script. Overs and balls count from 1 but the vectors from 0, so ball 3 of
// over 2 is `overs[1][2]`. Super balls continue the row of their over: the first one after six
// balls is the seventh entry. For a ball without an entry, `at` throws, so a match that runs
// longer than its table fails instead of scoring zeros.
ScriptedSide::Script scored(Scores overs) {
    // The lambda owns a copy of the table, because the script is called long after this function
    // has returned.
    return [overs](std::uint32_t over, std::uint32_t ball) {
        const auto score = overs.at(over - 1).at(ball - 1);
        // A negative entry also sets the second field: -2 becomes {-2, true}, while 0 becomes {0,
        // false}.
        return RoundScore{score, score < 0};
    };
}

/// Records the events of a match.
struct Scribe : Engine::Listener {
    std::vector<std::string> Events;
    void record(std::string what) { Events.push_back(std::move(what)); }
    // The handlers hold `this`, so a Scribe must stay at its address while the runner can raise
    // events. It is therefore held by a shared pointer or as a local variable, not copied.
    explicit Scribe(GameRunner& runner) {
        On(runner.GameStarted, [this](bool) { record("game"); });
        On(runner.OverStarted, [this](const StartOfOverData& over) { record("over " + std::to_string(over.OverNumber)); });
        On(runner.RoundStarted, [this](const StartOfRoundData& ball) { record("ball " + std::to_string(ball.RoundNumber)); });
        On(runner.RoundFinished, [this](const EndOfRoundData&) { record("done"); });
        On(runner.SuperBall, [this] { record("super"); });
        // The event carries the number of the following over, even after the last one: a match of
        // three overs ends with "next 4", and then the winner.
        On(runner.OverFinished, [this](const EndOfOverData& over) { record("next " + std::to_string(over.OverNumber)); });
        On(runner.GameFinished, [this](const EndOfGameData& end) { record("won by " + end.Winner->PlayerName); });
    }
    // Each event is followed by a comma and a space, including the last one, so expected texts
    // must end with ", " too.
    std::string Text() const {
        std::string all;
        for (const auto& one : Events) all += one + ", ";
        return all;
    }
};

// Gives the text of a normal over, "ball 1, done, ball 2, done, " and so on up to ball 6, in the
// format of `Scribe::Text`, so that it can be joined with other parts.
std::string sixBalls() {
    std::string balls;
    for (int i = 1; i <= 6; ++i) balls += "ball " + std::to_string(i) + ", done, ";
    return balls;
}

struct PlayedMatchTest : MatchTest {
    // The scribe subscribes first, because events raised by the two calls below would otherwise be
    // lost. No frame runs in here, so a test can still change the match or count frames from its
    // beginning.
    static Engine::Ref<Scribe> begin(ScriptedMatch& match) {
        const auto scribe = std::make_shared<Scribe>(*match.Runner);
        match.Runner->LoadGame();
        match.Runner->RunGame();
        return scribe;
    }
    /// Runs frames until the match has ended.
    static void playToEnd(const ScriptedMatch& match) {
        // The limit keeps a match that waits forever from blocking the whole test run.
        for (int i = 0; i < 4000 && !match.Runner->IsDeleted(); ++i) step();
        EXPECT_TRUE(match.Runner->IsDeleted()) << "the match didn't end within 4000 frames";
    }
    // The scribe is returned after the match has ended, so its list is complete and "won by" can
    // be expected as the last event.
    static Engine::Ref<Scribe> play(ScriptedMatch& match) {
        const auto scribe = begin(match);
        playToEnd(match);
        return scribe;
    }
};
struct EachServerTest : PlayedMatchTest, testing::WithParamInterface<ServerType> {};

}

// The third and longest kind of match: a clear over, a tied over with two super balls, and an over
// decided by a negative score. In the second super ball, the eighth entries are 0 and 1, so the
// bot takes over 2 and a third over is needed.
TEST_P(EachServerTest, ATiedOverInABestOfThreeIsDecidedBySuperBalls) {
    const auto server = connected(GetParam());
    // Over 1: 12 to 9. Over 2: 7 to 7, and the bot wins the second super ball. Over 3: 0 to -2.
    ScriptedMatch match(server, RoundBasedMode(3), scored({{6, 6, 0, 0, 0, 0}, {1, 1, 1, 1, 1, 2, 4, 0}, {0, 0, 0, 0, 0, 0}}),
                        scored({{3, 3, 3, 0, 0, 0}, {4, 3, 0, 0, 0, 0, 4, 1}, {0, 0, -2, 0, 0, 0}}));
    match.Human->EndSeconds = 0.3f; // the packet at the end of the bot's over arrives earlier, and must not get lost
    const auto scribe = play(match);
    // The recorded ball number restarts at 1 for super balls, although the script is asked for
    // balls 7 and 8. "super" is announced before each super ball, not once per tie.
    EXPECT_EQ(scribe->Text(), "game, over 1, " + sixBalls() + "next 2, over 2, " + sixBalls() +
                                  "super, ball 1, done, super, ball 2, done, next 3, over 3, " + sixBalls() + "next 4, won by Asha, ");
    const auto& scores = *match.Runner->GameModel.ScoreModel;
    // Runs from super balls count towards the total: in over 2, the human gets 7 + 4 + 0 = 11 and
    // the bot 7 + 4 + 1 = 12. The bot's -2 in over 3 is subtracted.
    EXPECT_EQ(scores.GetScoreForPlayer(*match.Human->PlayerData)->TotalScore, 12 + 11 + 0);
    EXPECT_EQ(scores.GetScoreForPlayer(*match.Bot->PlayerData)->TotalScore, 9 + 12 - 2);
    EXPECT_GE(match.Human->SettledOvers, 3) << "the states of the balls weren't settled after each over";
}
// Each case is named after its server type, so a failure shows which server behaves differently.
INSTANTIATE_TEST_SUITE_P(Servers, EachServerTest, testing::Values(ServerType::Local, ServerType::LocalTutorial),
                         [](const auto& info) { return Engine::NameOf(info.param); });

TEST_F(PlayedMatchTest, ACardThatMustRestIsReplacedForBothSides) {
    const auto server = connected(ServerType::LocalTutorial);
    // Each side wins one of the first two overs by 1 to 0. Neither has won the match by then, so a
    // third over is played and a third card is needed.
    ScriptedMatch match(server, RoundBasedMode(3), scored({{1, 0, 0, 0, 0, 0}, {0, 0, 0, 0, 0, 0}, {1, 0, 0, 0, 0, 0}}),
                        scored({{0, 0, 0, 0, 0, 0}, {1, 0, 0, 0, 0, 0}, {0, 0, 0, 0, 0, 0}}));
    play(match);
    const std::vector<std::uint32_t> used{1, 7, 13}; // both sides pick the first card of their deck in each over
    // The own picks and those received from the opponent are compared with the same list, so a
    // card replaced on one side only would be noticed.
    EXPECT_EQ(match.Human->GetPreviousBowlerIDs(), used);
    EXPECT_EQ(match.Human->GetPreviousBatIDs(), used);
    EXPECT_EQ(match.Human->GetPreviousOpponentBowlerIDs(), used);
}

TEST_F(PlayedMatchTest, ThePlayerFacesTheBowlerWhomHisOpponentHasPicked) {
    const auto server = connected(ServerType::LocalTutorial);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{1, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 0}}));
    // The slot differs from the default first card, so the test also notices if the human faces
    // the bowler of the default pick.
    match.Bot->PickSlot = [] { return 6; };
    play(match);
    std::set<std::string> deliveries;
    // A character has several deliveries, and which one is bowled isn't fixed here. So the test
    // collects the action ids of them all and only requires each ball to use one of these.
    for (const auto id : MetaData::Instance->CardCharacterData.At(match.Bot->PlayerData->CardDeck.CharacterDeckCardIDs.at(6))->DeliveryIDs)
        deliveries.insert(AllBowlingFlights::BowlingFlights().At(id).BowlingActionID);
    // Without this count, the loop below would also pass if no ball had been faced.
    EXPECT_EQ(match.Human->Faced.size(), 6u);
    for (const auto& faced : match.Human->Faced) EXPECT_TRUE(deliveries.contains(faced)) << faced;
}

TEST_F(PlayedMatchTest, TheLogOfAMatchIsSavedOnTheDevice) {
    const auto server = connected(ServerType::LocalTutorial);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{1, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 0}}));
    play(match);
    // The data is loaded again before the log is searched, so that the check depends on what was
    // stored during the match.
    ASSERT_TRUE(finish(Globals::LocalPlayerData->LoadAsync()).DidSucceed);
    EXPECT_NE(local<LocalPlayerDataModel>()->LastMatchLogs.find("[Match] Winner = Asha"), std::string::npos);
}

TEST_F(PlayedMatchTest, ALimitedAttemptIsPlayedWithoutCardPicksOfTheOpponent) {
    const auto event = MetaData::Instance->AllLimitedAttemptData.front();
    // The event is made active before the match is built, because its data also supplies the
    // number of balls and the bowler used below.
    Globals::ScreenModels->GetDataModel<LobbyScreenModel>()->ActiveLimitedAttemptData = event;
    const auto server = connected(ServerType::SinglePlayer);
    const auto six = [](std::uint32_t, std::uint32_t) { return RoundScore{6, false}; };
    const auto nothing = [](std::uint32_t, std::uint32_t) { return RoundScore{}; };
    // The first script wins every ball by 6 to 0, the second one ties every ball at 0 to 0. Both
    // must end with the same winner.
    for (const auto& own : {ScriptedSide::Script(six), ScriptedSide::Script(nothing)}) { // the player also wins a tie, without a super ball
        ScriptedMatch match(server, LimitedAttemptMode(1, static_cast<std::uint16_t>(event->BallsPerRound)), own, nothing);
        // The bot doesn't pick in this mode, so the bowler must be set directly from the event
        // before the match begins.
        match.Human->CurrentOpponentBowlerID = event->BowlerID;
        match.Bot->IsPicking = false;
        match.Human->EndSeconds = 0.1f; // the opponent's packet arrives first, and ends the over
        const auto scribe = play(match);
        // In the tied case, this count also shows that no super ball was added.
        EXPECT_EQ(match.Human->Faced.size(), event->BallsPerRound);
        EXPECT_GE(match.Human->SettledOvers, 1);
        EXPECT_EQ(scribe->Events.back(), "won by Asha");
    }
}

TEST_F(PlayedMatchTest, InvalidPacketsAreIgnoredAndTheMatchContinues) {
    const auto server = connected(ServerType::LocalTutorial);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{1, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 0}}));
    // The first four packets are wrong in their form or type: one byte too short, one byte too
    // long, and two ids that aren't expected. The others can be read, but contain a number out of
    // range for this match of one over, or a player who doesn't take part in it.
    const auto cut = ToPacket(BatSelectionData{"session of Asha", 1, 1});
    cut->Payload.pop_back();
    const auto longer = ToPacket(ReadyToContinueGame{"session of Asha", 1});
    longer->Payload.push_back(0);
    const auto unknown = std::make_shared<Packet>(999u, std::uint16_t{1});
    const auto negative = std::make_shared<Packet>(0x80000010, Engine::Bytes{}); // the id is negative if it is read as a signed number
    const std::vector invalid{cut,
                              longer,
                              unknown,
                              negative,
                              ToPacket(BowlerSelectionData{"session of Asha", 4000, 1}),
                              ToPacket(BowlerSelectionData{"session of Asha", 1, 400}),
                              ToPacket(BatSelectionData{"session of Asha", 1, 0}),
                              ToPacket(BowlerSelectionData{"nobody", 1, 1}),
                              ToPacket(EndOfPlayerOver{"nobody", 1, {}})};
    match.Human->PickSlot = match.Bot->PickSlot = [] { return 1; }; // card 7, which no invalid packet contains
    match.Human->PickSeconds = match.Bot->PickSeconds = 0.2f; // so that the packets arrive while the match waits for the picks
    const auto scribe = begin(match);
    // The whole set is sent again in every frame, so it arrives in each phase of the match: while
    // loading, during the picks, between balls and at the end of the over.
    for (int i = 0; i < 1000 && !match.Runner->IsDeleted(); ++i) {
        for (const auto& packet : invalid) server->SendPacket(packet);
        step();
    }
    EXPECT_EQ(scribe->Text(), "game, over 1, " + sixBalls() + "next 2, won by Asha, ");
    for (const auto& side : {match.Human, match.Bot}) {
        // Card 7 on both sides shows that no pick came from an invalid packet, since those name
        // other cards. Six balls of the other side show that none was lost or added.
        EXPECT_EQ(side->GetPreviousOpponentBowlerIDs(), CardIDs{7});
        EXPECT_EQ(side->GetPreviousOpponentBatIDs(), CardIDs{7});
        EXPECT_EQ(side->OthersBalls.size(), 6u);
    }
}

TEST_F(PlayedMatchTest, AMatchWaitsWhileThereIsNoNetworkAndThenContinues) {
    const auto server = connected(ServerType::Local);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{0, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 1}}));
    // Balls of one second keep the match in the middle of its over when the network is cut after
    // 30 frames.
    match.Human->BallSeconds = match.Bot->BallSeconds = 1;
    // Collects the bot's ball numbers from the packets that the server delivers, not from the
    // runner, so it shows directly whether the server is silent during the interruption.
    std::vector<std::uint32_t> rounds;
    Ear ear;
    ear.On(server->PacketManager().MessageReceived, [&rounds](const Tech::Networking::NetworkMessage& message) {
        // All kinds of packets arrive here, so the type must be checked before the packet is read
        // as a score.
        if (TypeOf(*message.Packet) != PacketType::PlayerRoundScore) return;
        const auto ball = Read<PlayerRoundScore>(*message.Packet);
        if (ball.PlayerSessionID == "session of Bot") rounds.push_back(ball.RoundNumber);
    });
    const auto scribe = begin(match);
    step(30);
    Engine::Network::SetReach(Engine::Reach::None);
    step(12); // until the server has noticed the connection loss
    // The count is taken only after the 12 frames, because a ball may still arrive before the loss
    // is noticed. From then on it must not change.
    const auto before = rounds.size();
    step(48);
    EXPECT_EQ(rounds.size(), before);
    // The network returns as a different kind than before, so the match must also continue after a
    // change from a local to a mobile connection.
    Engine::Network::SetReach(Engine::Reach::Carrier);
    playToEnd(match);
    // The exact list proves that no ball was skipped and none was sent twice after the
    // interruption.
    EXPECT_EQ(rounds, (std::vector<std::uint32_t>{1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(scribe->Events.back(), "won by Bot");
}

TEST_F(PlayedMatchTest, AnErrorInAListenerDoesntStopTheMatch) {
    const auto server = connected(ServerType::LocalTutorial);
    Ear ear;
    ear.On(server->PacketManager().MessageReceived, [] { throw std::runtime_error("no such text"); }); // like a view, before the runner subscribes
    ScriptedMatch match(server, RoundBasedMode(1), scored({{1, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 2}}));
    // These listeners subscribe before the scribe, which is created in `play`. The scribe's
    // complete text therefore shows that an exception in one listener doesn't keep later listeners
    // from getting the same event.
    ear.On(match.Runner->GameFinished, [] { throw std::runtime_error("no such prize"); });
    ear.On(match.Runner->PlayerRoundScoreReceived, [] { throw std::runtime_error("no such image"); });
    ear.On(match.Runner->RoundFinished, [] { throw std::runtime_error("no such sound"); });
    const auto scribe = play(match);
    EXPECT_EQ(scribe->Text(), "game, over 1, " + sixBalls() + "next 2, won by Bot, ");
}

TEST_F(PlayedMatchTest, AnErrorDuringAnOverEndsTheMatchWithoutAWinner) {
    const auto server = connected(ServerType::LocalTutorial);
    const auto twoBalls = scored({{4, 4}}); // there is no score for the third ball, which is an error
    ScriptedMatch match(server, RoundBasedMode(1), twoBalls, scored({{0, 0, 0, 0, 0, 0}}));
    const auto scribe = begin(match);
    int errors = 0;
    // `tryStep` returns false for a frame with an exception, which adds 1 here. Plain `step` would
    // let the exception end the test before the deletion of the runner could be checked.
    for (int i = 0; i < 200 && !match.Runner->IsDeleted(); ++i) errors += !tryStep();
    EXPECT_GE(errors, 1);
    EXPECT_TRUE(match.Runner->IsDeleted());
    // The third ball was announced, but neither its end nor a winner was.
    EXPECT_EQ(scribe->Events.back(), "ball 3");
}

TEST_F(PlayedMatchTest, AnErrorWhileASidePreparesEndsTheMatchBeforeTheFirstBall) {
    const auto server = connected(ServerType::LocalTutorial);
    // Three faults on two sides give six matches, because an error must end the match no matter
    // whose side raises it.
    for (const std::string fault : {"load", "pick", "over"})
        for (const bool isOwn : {true, false}) {
            ScriptedMatch match(server, RoundBasedMode(1), scored({{1, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 0}}));
            (isOwn ? match.Human : match.Bot)->Fault = fault;
            const Scribe scribe(*match.Runner);
            match.Runner->LoadGame();
            // These frames give the loading a chance to fail before the match is started.
            // `RunGame` is then called in any case, so it must also cope with a match whose
            // loading has failed.
            for (int i = 0; i < 5; ++i) tryStep();
            match.Runner->RunGame();
            for (int i = 0; i < 400 && !match.Runner->IsDeleted(); ++i) tryStep();
            ASSERT_TRUE(match.Runner->IsDeleted()) << fault << isOwn;
            // Only the names of balls contain "ball", so this rules out every ball at once.
            EXPECT_EQ(scribe.Text().find("ball"), std::string::npos) << fault << isOwn;
        }
}

TEST_F(PlayedMatchTest, APausedMatchStartsNoNewBall) {
    const auto server = connected(ServerType::LocalTutorial);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{0, 0, 0, 0, 0, 1}}), scored({{0, 0, 0, 0, 0, 0}}));
    match.Human->BallSeconds = match.Bot->BallSeconds = 0.5f;
    const auto scribe = begin(match);
    // The pause must fall into a running ball. Ball 2 may still end during the pause, so only the
    // start of ball 3 is forbidden.
    for (int i = 0; i < 400 && scribe->Text().find("ball 2") == std::string::npos; ++i) step();
    match.Runner->Pause();
    step(400);
    EXPECT_EQ(scribe->Text().find("ball 3"), std::string::npos);
    match.Runner->Resume();
    playToEnd(match);
    // The text is the same as without a pause: the match continues where it stopped, and no event
    // is repeated.
    EXPECT_EQ(scribe->Text(), "game, over 1, " + sixBalls() + "next 2, won by Asha, ");
}

TEST_F(PlayedMatchTest, APausedMatchDoesntStartItsSuperBall) {
    const auto server = connected(ServerType::LocalTutorial);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{0, 0, 0, 0, 0, 0, 4}}), scored({{0, 0, 0, 0, 0, 0, 1}}));
    const auto scribe = begin(match);
    // Six balls of 0 to 0 are a tie. `CurrentTurn` exceeds 6 once the sixth ball is over, which is
    // the moment when the super ball becomes due.
    for (int i = 0; i < 400 && match.Runner->GameModel.CurrentTurn <= 6; ++i) step();
    step(10); // the match now waits 2 s before the super ball
    match.Runner->Pause();
    step(100);
    // "super" would be recorded before the ball itself, so the last event shows that not even the
    // announcement came during the pause.
    EXPECT_EQ(scribe->Events.back(), "done");
    match.Runner->Resume();
    playToEnd(match);
    // The seventh entries, 4 and 1, decide the match, so the super ball was played after the
    // pause.
    EXPECT_EQ(scribe->Events.back(), "won by Asha");
}

TEST_F(PlayedMatchTest, AMatchThatIsStoppedAfterAConnectionLossHasAWinnerOnlyIfItIsFinished) {
    const auto server = connected(ServerType::LocalTutorial);
    for (const bool isFinished : {true, false}) {
        ScriptedMatch match(server, RoundBasedMode(1), scored({{0, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 1}}));
        match.Human->BallSeconds = 1;
        const auto scribe = begin(match);
        step(30);
        ASSERT_TRUE(match.Runner->IsRunning());
        // The winner is passed in and not taken from the score. The script would let the bot win
        // with its last ball, so "won by Asha" can only come from this argument.
        match.Runner->StopGameDueToDisconnect(isFinished, match.Human->PlayerData);
        step(5);
        EXPECT_FALSE(match.Runner->IsRunning());
        // The balls of the interrupted over must be settled exactly once, with or without a
        // winner.
        EXPECT_EQ(match.Human->SettledOvers, 1);
        // Comparing the two truth values covers both cases: a win must be the last event if the
        // match is finished, and must not be if it isn't.
        EXPECT_EQ(scribe->Events.back() == "won by Asha", isFinished);
    }
}

TEST_F(PlayedMatchTest, TheMatchmakingResultForAnalyticsDependsOnTheOpponent) {
    const auto server = connected(ServerType::LocalTutorial);
    // Builds a match for one combination and asks only for its result. No ball is played, so the
    // scripts can stay empty, and the runner must be deleted by hand because the match never
    // reaches its end.
    const auto resultFor = [&](MatchMakingBracketType bracket, bool hasFinishedTutorial, PlayerType opponent = PlayerType::AI) {
        remote<OnBoardingDataModel>()->OnBoardingState = hasFinishedTutorial ? OnBoardingStates::Tutorial_Complete : OnBoardingStates::Gacha_Reveal;
        ScriptedMatch match(server, RoundBasedMode(1), {}, {});
        match.Bot->PlayerData->PlayerType = opponent;
        match.Runner->GameModel.Settings->MatchmakingBracketType = bracket;
        const auto result = match.Runner->GetMatchmakingResult();
        match.Runner->Delete();
        return result;
    };
    using enum MatchMakingBracketType;
    EXPECT_EQ(resultFor(Assist, false), MatchmakingResult::Ghost_First_Match);
    EXPECT_EQ(resultFor(Neutral, true), MatchmakingResult::Ghost_No_Opponent);
    EXPECT_EQ(resultFor(ManagedMatch, true), MatchmakingResult::Ghost_Managed_Match);
    EXPECT_EQ(resultFor(Impede_Streak, true), MatchmakingResult::Ghost_Streak_Impede);
    // Differs from the first case only in the type of the opponent, so a human opponent takes
    // precedence over both the bracket and the tutorial.
    EXPECT_EQ(resultFor(Assist, false, PlayerType::Human), MatchmakingResult::User);
}

TEST_F(PlayedMatchTest, PlayerViewsWithANewOwnerOutliveTheGameRunner) {
    const auto server = connected(ServerType::LocalTutorial);
    ScriptedMatch match(server, RoundBasedMode(1), scored({{1, 0, 0, 0, 0, 0}}), scored({{0, 0, 0, 0, 0, 0}}));
    const auto screen = Tech::New<Tech::Transient>();
    // From here on, the sides live as long as `screen`. `play` ends with a deleted runner, so the
    // first check below shows that they have survived it, and the second that the new owner
    // deletes them.
    match.Runner->TakeOwnershipOfPlayers(*screen);
    play(match);
    EXPECT_FALSE(match.Human->IsDeleted());
    screen->Delete();
    EXPECT_TRUE(match.Human->IsDeleted());
}

namespace {

/// The connection of one device to a room with two devices. `Other` receives the packets in its next `Update`.
class RoomEnd : public BaseServer {
public:
    // Replaces the network. Sending is left to `RoomEnd::SendPacket`, and only `Receive` does
    // anything: it passes the bytes to the listeners of `MessageReceived`. `Connect` returns an
    // empty reference, so nothing may wait for it.
    struct Wire : IPacketManager {
        Engine::Ref<Tech::Future<bool>> Connect(int) override { return {}; }
        void Disconnect() override {}
        void Update() override {}
        void SendPacket(const Engine::Ref<Packet>&, const std::string&) override {}
        void Receive(const Engine::Bytes& bytes) { deliver("", bytes); }
    };
    RoomEnd() : BaseServer(std::make_shared<Wire>()) {}
    Logic::ServerType ServerType() const override { return ServerType::RoomService; }
    bool IsConnected() const override { return true; }
    Engine::Ref<Tech::Future<bool>> Connect() override { return {}; }
    // Passes on bytes instead of the packet object, so each packet must survive being written and
    // read again, as between real devices. `Other` is used without a check, so an end must come
    // from `Connected`.
    void SendPacket(const Engine::Ref<Packet>& packet) override { Other->_inbox.push_back(packet->GetBytes()); }
    void Update() override {
        BaseServer::Update();
        // `exchange` empties the inbox before the loop, so each packet is delivered once, and one
        // that arrives meanwhile waits for the next `Update` instead of changing the list being
        // walked. The cast is valid because the constructor always creates a `Wire`.
        for (const auto& bytes : std::exchange(_inbox, {})) static_cast<Wire&>(PacketManager()).Receive(bytes);
    }
    Tech::Link<RoomEnd> Other;

    static std::pair<Engine::Ref<RoomEnd>, Engine::Ref<RoomEnd>> Connected() {
        const std::pair ends{Tech::New<RoomEnd>(), Tech::New<RoomEnd>()};
        ends.first->Other = ends.second;
        ends.second->Other = ends.first;
        return ends;
    }

private:
    std::vector<Engine::Bytes> _inbox;
};

/// The opponent's side on this device. Gets the opponent's scores only from his packets.
class DistantSide : public BasePlayerView {
public:
    // Scores are collected from the beginning, because a faster opponent can send the score of a
    // ball before this device has begun it. The sender isn't compared, since a `RoomEnd` only
    // receives what the other device has sent.
    DistantSide(Engine::Ref<Logic::PlayerData> player, IServer& server) : BasePlayerView(std::move(player)) {
        On(server.PacketManager().MessageReceived, [this](const Tech::Networking::NetworkMessage& message) {
            if (TypeOf(*message.Packet) == PacketType::PlayerRoundScore) _scores.push_back(Read<PlayerRoundScore>(*message.Packet).RoundScore);
        });
    }
    Tech::Routine LoadGame() override { co_await Tech::NextFrame(); }
    // This side has nothing to prepare or show, so this and the following steps return a Transient
    // that is already deleted, and leave nothing to wait for.
    Engine::Ref<Transient> SelectBowlers(std::uint32_t) override { return DeletedTransient(); }
    Engine::Ref<Transient> SelectBats(std::uint32_t) override { return DeletedTransient(); }
    Engine::Ref<Transient> StartOver(std::uint32_t) override { return DeletedTransient(); }
    Engine::Ref<Transient> StartRound(std::uint32_t) override { return DeletedTransient(); }
    Engine::Ref<Transient> ValidateEndOfOver(std::uint32_t) override { return DeletedTransient(); }
    Engine::Ref<Transient> MarkGameAsReadyToContinue(std::uint32_t) override { return DeletedTransient(); }
    void ResetRoundsToScores() override {}
    BallFuture RunRound(std::uint32_t round) override { return runRound(nullptr, nullptr, round); }

protected:
    BallFuture runRound(const CardCharacter*, const BowlingAction*, std::uint32_t) override {
        const auto ball = NewFuture<RoundScore>();
        // The index is taken when the ball starts, not when its score arrives, so each ball keeps
        // its own place in the list.
        NewCoroutine(waitForScore(ball, _next++));
        return ball;
    }

private:
    // Waits until the list is long enough. If the score came early, the loop is skipped.
    Tech::Routine waitForScore(BallFuture ball, std::size_t index) {
        while (_scores.size() <= index) co_await Tech::NextFrame();
        ball->SetValue(_scores[index]);
    }
    std::vector<RoundScore> _scores;
    // Counts the balls of the whole match, including super balls, and isn't reset between overs.
    // After an over with one super ball, the next over begins at index 7.
    std::size_t _next = 0;
};

// Builds one device's view of the match: its own side is scripted, and the other player is a
// `DistantSide` that depends on packets from `server`. `pace` is the duration in seconds of each
// ball, each pick and each end of an over, and `fault` names the step in which the own side fails.
Engine::Ref<ClientGameRunner> runnerOf(const Engine::Ref<RoomEnd>& server, const Engine::Ref<Logic::PlayerData>& own,
                                       const Engine::Ref<Logic::PlayerData>& other, Scores scores, float pace, const std::string& fault = "") {
    const auto settings = std::make_shared<GameSettings>(RoundBasedMode(3), MetaData::Instance->AllStadiums.front(), MatchMakingBracketType::Neutral);
    const auto side = Tech::New<ScriptedSide>(own, server, scored(std::move(scores)));
    side->BallSeconds = side->PickSeconds = side->EndSeconds = pace;
    side->Fault = fault;
    const auto distant = Tech::New<DistantSide>(other, *server);
    const auto runner = Tech::New<ClientGameRunner>(settings, server, GameRunnerSettings{"", {side, distant}, side, std::make_shared<GameLogger>()},
                                                    "Client Game Runner");
    // The runner needs its sides when it is created, so the side can be told about its runner only
    // afterwards.
    side->Runner = runner;
    return runner;
}

}

TEST_F(PlayedMatchTest, BothDevicesOfAMatchGetTheSameResult) {
    const auto [here, there] = RoomEnd::Connected();
    const auto asha = ScriptedMatch::player("Asha", PlayerType::Human), noor = ScriptedMatch::player("Noor", PlayerType::Human);
    // The first device is much faster, so its picks and the ends of its overs reach the second device too early.
    const auto first = runnerOf(here, asha, noor, {{1, 0, 0, 0, 0, 0, 4}, {0, 0, 0, 0, 0, 0}, {2, 0, 0, 0, 0, 0}}, 0.1f);
    // Over 1 is tied at 1 to 1, and Noor wins its super ball by 6 to 4. Asha wins over 2 by 0 to
    // -2 and over 3 by 2 to 1, so she wins the match.
    const auto second = runnerOf(there, noor, asha, {{0, 0, 0, 0, 0, 1, 6}, {0, 0, 0, 0, 0, -2}, {0, 0, 0, 0, 0, 1}}, 0.7f);
    const Scribe one(*first), other(*second);
    for (const auto& runner : {first, second}) {
        runner->LoadGame();
        runner->RunGame();
    }
    for (int i = 0; i < 4000 && !(first->IsDeleted() && second->IsDeleted()); ++i) {
        there->Send(BowlerSelectionData{asha->PlayerSessionID, 1, 1}); // the opponent's device sends a pick with Asha's own session id
        if (second->GameModel.CurrentOver > 1) { // repeated packets, as after a reconnect
            there->Send(EndOfPlayerOver{noor->PlayerSessionID, 1, {}});
            there->Send(ReadyToContinueGame{noor->PlayerSessionID, 1});
        }
        step();
    }
    EXPECT_EQ(one.Events.back(), "won by Asha");
    // Compares the complete course of the match, so the devices must agree on each over, ball and
    // super ball, not just on the winner.
    EXPECT_EQ(one.Text(), other.Text());
}

/// The opponent's device sends nothing more until it receives this side's end of the over.
TEST_F(PlayedMatchTest, AnErrorAtTheEndOfThisSidesOverEndsTheMatchWithoutWaitingForTheOpponent) {
    const auto [here, there] = RoomEnd::Connected();
    const auto asha = ScriptedMatch::player("Asha", PlayerType::Human), noor = ScriptedMatch::player("Noor", PlayerType::Human);
    // Both tables have only one over although the mode has three, because the match must not get
    // beyond the end of over 1.
    const auto broken = runnerOf(here, asha, noor, {{1, 0, 0, 0, 0, 0}}, 0.1f, "end"),
               working = runnerOf(there, noor, asha, {{0, 0, 0, 0, 0, 0}}, 0.1f);
    for (const auto& runner : {broken, working}) {
        runner->LoadGame();
        runner->RunGame();
    }
    // The loop stops in the frame in which the broken runner is deleted, so the state of the other
    // device is checked at that moment and not after some later reaction.
    for (int i = 0; i < 1000 && !broken->IsDeleted(); ++i) tryStep();
    EXPECT_TRUE(broken->IsDeleted());
    EXPECT_FALSE(working->IsDeleted()) << "an error on one device immediately ended the match on the opponent's device, too";
}

// Set WENDROCK_MATCHES=1000 to compare 1000 matches.
TEST_F(PlayedMatchTest, ASeedGivesTheSameMatchEachTime) {
    const char* wish = std::getenv("WENDROCK_MATCHES");
    // Without the variable, 48 matches are played. Otherwise its text must begin with a number,
    // because `stoul` throws if it finds none.
    std::vector<std::string> matches(wish ? std::stoul(wish) : 48);
    for (std::size_t seed = 0; seed < matches.size(); ++seed) {
        matches[seed] = PlaySeededMatch(seed, 0, 0.5f);
        // Stops at the first match without a winner, because comparing two unfinished matches
        // below would prove little.
        ASSERT_NE(matches[seed].find("won by"), std::string::npos) << "the match with seed " << seed << " has no winner: " << matches[seed];
    }
    // The condition compares before it decrements, so with 48 matches the body sees 47 down to 0,
    // and the unsigned counter doesn't wrap around inside it.
    for (std::size_t seed = matches.size(); seed-- > 0;) // in another order, to find values that a match leaves behind for the next one
        EXPECT_EQ(PlaySeededMatch(seed, 0, 0.5f), matches[seed]) << seed;
}
