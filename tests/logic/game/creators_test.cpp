/*
 * Tests how a match is created: a creator puts the player into a lobby, gets an opponent from a
 * script, from the web service or from a dedicated server, and sets a future to a game runner or
 * an error. `creator` builds the object under test, `CreateGame` starts the search, and frames
 * must then be run, usually by `wait`, before there is a result. The tests change the shared data
 * models and `Reply` before the search begins, because the creators read them during it. The last
 * test checks which recorded overs can be played.
 */
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/opponents/bot_game_creator.h"
#include "logic/game/opponents/client_game_creator.h"
#include "logic/game/opponents/opponent_run_over_data.h"
#include "logic/game/opponents/single_player_game_creator.h"
#include "logic/game/opponents/tutorial_game_creator.h"
#include "logic/game/pick_steps.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "standins/web_service.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/match_fixture.h"
#include <cstring>

using namespace Logic;

namespace {

// Keeps what a test needs after the search: the lobby model, which creators share with the rest of
// the game, and the factory of the sides, which knows the sides made and how often they were
// cleared. The fixture answers web requests with `Reply` and collects them in `Requests`.
struct CreatorsTest : MatchTest {
    Engine::Ref<LobbyScreenModel> Lobby = Globals::ScreenModels->GetDataModel<LobbyScreenModel>();
    Engine::Ref<Sides> Factory;
    // The valid reply of the web service. Two values are too large on purpose, the pick time 7.5
    // and the search time 3000, so that clamping can be tested. Some tests search this text for
    // parts such as "[1,2]" and replace them, so these parts must stay exactly as they are written
    // and be found first in the right field.
    static constexpr const char* Ghost = R"({"Result":"Success","Data":{"PlayerName":"Ravi","PlayerAvatarURI":"","PlayerCountryCode":"IN",
        "PlayerTrophiesCount":40,"CardDeckIDs":[1,7,13,19,25,31,37,43],"CardDeckLevels":[1,1,1,1,1,1,1,2],"BowlerSelectionIndicies":[1,2],
        "BowlerSelectionTimings":[7.5,2.0],"BatterSelectionTimings":[1.0],"LobbyMatchupTiming":3000,"DisconnectBall":0}})";

    template <class T> Engine::Ref<T> creator(GameMode mode, MatchMakingBracketType bracket = MatchMakingBracketType::Neutral,
                                              const Engine::Ref<Stadium>& stadium = MetaData::Instance->AllStadiums.front()) {
        // The type of the server has to fit the rules of the mode, so it is derived from the mode
        // and not left to the caller.
        const auto server = connected(mode.UsesSinglePlayerRules() ? ServerType::SinglePlayer : ServerType::LocalTutorial);
        Factory = std::make_shared<Sides>(server);
        const auto settings = std::make_shared<GameSettings>(mode, stadium, bracket);
        // Forgets the requests of earlier searches, so that a test that creates several matches
        // sees only those of the latest one.
        Requests.clear();
        return Tech::New<T>(server, remote<PlayerDataModel>()->GetPlayerData(), settings, Factory, 10);
    }
    /// A recorded opponent has his name as id. The scripted opponents of the first matches have the ids "aa0" to "aa3".
    std::string opponentsID() const { return Factory->Made.at(1)->PlayerData->PlayerID; }
    /// Runs frames until the match is created or the search has failed. Sets `seconds` to the duration.
    static GameCreationResult wait(const GameFuture& future, float* seconds = nullptr) {
        constexpr float frame = 0.05f; // in seconds
        int frames = 0;
        // Gives up after 2000 frames of 0.05 s, which is 100 s of game time. A timeout under test
        // must be shorter than that. Durations are measured in whole frames, so the tests compare
        // them with a tolerance.
        for (; !future->HasValueBeenSet && frames < 2000; ++frames) step(1, frame);
        EXPECT_TRUE(future->HasValueBeenSet);
        if (seconds) *seconds = static_cast<float>(frames) * frame;
        return future->Value;
    }
};

/// Requests a match from a dedicated server. The test sends this server's packets through a local server, which returns all packets to the sender.
struct DedicatedServerTest : CreatorsTest {
    // Members are initialised in the order of their declaration. `Creator` is built from `Server`,
    // `Own` and `Settings`, so it has to stay the last one.
    const Engine::Ref<IServer> Server = connected(ServerType::LocalTutorial);
    const Engine::Ref<GameSettings> Settings =
        std::make_shared<GameSettings>(RoundBasedMode(3), MetaData::Instance->AllStadiums.front(), MatchMakingBracketType::Neutral);
    const Engine::Ref<PlayerData> Own = remote<PlayerDataModel>()->GetPlayerData();
    // The last bot 5, the device level `High` and the 10 trophies are expected again in the
    // request for a match.
    const Engine::Ref<ClientGameCreator> Creator =
        Tech::New<ClientGameCreator>(Server, Own, Settings, std::make_shared<Sides>(Server), 5, DeviceCapabilityLevel::High, 10);
};

}

TEST_F(CreatorsTest, TheFirstMatchesAreAgainstScriptedBots) {
    struct Case {
        GameMode Mode;
        MatchMakingBracketType Bracket;
        int Matches;
        std::string Opponent;
    };
    Reply = Ghost;
    const auto managed = MatchMakingBracketType::ManagedMatch;
    // The opponent of a `FirstMatchMode` is always scripted, however many matches the player has played.
    for (const auto& [mode, bracket, matches, opponent] :
         {Case{FirstMatchMode(1), MatchMakingBracketType::Neutral, 9, "aa3"}, Case{ForcedBotHeadToHeadMode(3), managed, 0, "aa0"},
          Case{ForcedBotHeadToHeadMode(3), managed, 3, "aa3"}, Case{ForcedBotHeadToHeadMode(3), managed, 4, "Ravi"}}) {
        remote<StatsDataModel>()->TotalMatches = matches;
        EXPECT_EQ(wait(creator<BotGameCreator>(mode, bracket)->CreateGame()).Error, ServerError::None);
        EXPECT_EQ(opponentsID(), opponent);
        EXPECT_EQ(Requests.empty(), opponent != "Ravi") << "the web service must be asked for a recorded opponent, but not for a scripted one";
    }
}

TEST_F(CreatorsTest, ThePlayerJoinsTheLobbyBeforeHisOpponentIsFound) {
    const auto creating = creator<BotGameCreator>(FirstMatchMode(1));
    creating->CreateGame();
    // No frame has run yet, so the player must have been added within `CreateGame` itself.
    EXPECT_EQ(creating->Players().size(), 1u);
}

TEST_F(CreatorsTest, AMatchContinuesWhenItsCreatorIsDeleted) {
    const auto creating = creator<BotGameCreator>(FirstMatchMode(1));
    const auto result = wait(creating->CreateGame());
    // The finished match now belongs to the receiver of the result. If the creator still cleared
    // its sides here, the running match would lose its players.
    creating->Delete();
    EXPECT_FALSE(result.GameRunner->IsDeleted());
    EXPECT_EQ(Factory->Cleared, 0);
}

TEST_F(CreatorsTest, AMatchAgainstABotResetsTheIDOfTheLastSeenBotButAnEventDoesnt) {
    remote<PlayerDataModel>()->LastSeenBotID = 5;
    // The event has to come first: the match against the bot overwrites the 5 that the event must
    // leave alone.
    wait(creator<SinglePlayerGameCreator>(LimitedAttemptMode(1, 15))->CreateGame());
    EXPECT_EQ(remote<PlayerDataModel>()->LastSeenBotID, 5);
    wait(creator<BotGameCreator>(FirstMatchMode(1))->CreateGame());
    EXPECT_EQ(remote<PlayerDataModel>()->LastSeenBotID, -1);
}

TEST_F(CreatorsTest, TheRequestForARecordedOpponentContainsThePlayersStatistics) {
    auto& stats = *remote<StatsDataModel>();
    stats.WinPercentage = 52.375f;
    // Five wins in eight matches are 62.5 %, which is sent as the whole number 62. The overall
    // rate keeps two decimals: 52.375 becomes 52.38.
    stats.WinLossResults = {true, true, false, true, false, true, false, true};
    Reply = Ghost;
    wait(creator<BotGameCreator>(RoundBasedMode(3), MatchMakingBracketType::Assist)->CreateGame());
    ASSERT_FALSE(Requests.empty());
    EXPECT_NE(Requests[0].Url.find("/api/tarvel/opponent/get"), std::string::npos);
    const auto body = Engine::Json::Parse(Engine::ToString(Requests[0].Body));
    std::string names;
    // Joins the names in the order in which they were sent, with a space after each, so the
    // comparison finds missing, additional and reordered members at once.
    for (const auto& [name, value] : body.Members) names += name + " ";
    EXPECT_EQ(names, "StadiumID TrophyCount PlayerWinRate RecentWinRate MatchType TrophyRangeAbove TrophyRangeBelow WinRateMinPercentage "
                     "WinRateMaxPercentage IsManagedMatch ");
    EXPECT_FLOAT_EQ(static_cast<float>(body.At("PlayerWinRate").ToDouble()), 52.38f);
    EXPECT_EQ(body.At("RecentWinRate").ToDouble(), 62);
    EXPECT_EQ(body.At("MatchType").ToInt(), 1);
}

TEST_F(CreatorsTest, TheTimesOfARecordedOpponentAreClampedToTheTimeLimitsOfTheLobbyAndOfAPick) {
    Reply = Ghost;
    wait(creator<BotGameCreator>(RoundBasedMode(3))->CreateGame());
    const auto& bot = Lobby->OpponentSelectionData;
    // It is agreed that a search time above the limit becomes 1 s less than the limit.
    EXPECT_EQ(bot.BotMatchupTiming, static_cast<float>(MetaData::Instance->AllStadiums.front()->BotFallbackMax) - 1);
    // The first time, 7.5 s, is above the limit and becomes the limit itself; the second, 2 s, is
    // kept.
    EXPECT_EQ(bot.BowlerSelectionTimings, (std::vector<float>{PickSteps::SecondsForPick, 2}));
}

TEST_F(CreatorsTest, AMatchIsCreatedEvenIfThePlayersHighestStadiumIsUnknown) {
    Reply = Ghost;
    // No stadium has this order, so the creator can't look up a search range for it and must fall
    // back to the first stadium, whose range is expected below.
    remote<StadiumsDataModel>()->HighestStadiumOrderUnlocked = 99;
    EXPECT_EQ(wait(creator<BotGameCreator>(RoundBasedMode(3))->CreateGame()).Error, ServerError::None);
    const auto body = Engine::Json::Parse(Engine::ToString(Requests.at(0).Body));
    EXPECT_EQ(body.At("TrophyRangeAbove").ToInt(), static_cast<int>(MetaData::Instance->AllStadiums.front()->SearchRangeAbove));
}

TEST_F(CreatorsTest, TheStandInWebServiceHasAnOpponentForEachStadium) {
    StandIns::WebService service(":memory:", "p3pp3r", "Y3JlZDpwYXNz");
    Engine::Http::Answer(Base, [&service](const Engine::HttpRequest& request) { return service.Answer(request); });
    for (int request = 0; request < 3; ++request) // each reply contains another random opponent
        for (const auto& stadium : MetaData::Instance->AllStadiums) {
            const auto creating = creator<BotGameCreator>(RoundBasedMode(3), MatchMakingBracketType::Neutral, stadium);
            EXPECT_EQ(wait(creating->CreateGame()).Error, ServerError::None) << stadium->ID;
        }
}

TEST_F(CreatorsTest, ABotArrivesSoonerIfThePlayerHasAlreadySearchedForAnOpponent) {
    Reply = Ghost;
    Reply.replace(Reply.find("3000"), 4, "4");
    // The time already spent in the lobby is subtracted from the recorded 4 s: after 3 s the bot
    // comes 1 s later, and after 6 s it comes at once, since the rest would be negative. The half
    // second on top allows for the frames that the creation takes.
    for (const auto& [searched, least, most] : {std::tuple{0, 4.0f, 4.5f}, std::tuple{3, 1.0f, 1.5f}, std::tuple{6, 0.0f, 0.5f}}) {
        Lobby->LobbyMatchupTiming = searched;
        float seconds = 0;
        wait(creator<BotGameCreator>(RoundBasedMode(3))->CreateGame(), &seconds);
        EXPECT_GE(seconds, least);
        EXPECT_LE(seconds, most);
    }
}

TEST_F(CreatorsTest, TheSearchFailsIfTheServiceReturnsNoRecordedOpponent) {
    using enum ServerError;
    // A reply that reports a failure or isn't JSON counts as a server error. A successful reply
    // whose data is empty or has the wrong type, like the number as a name, counts as missing
    // data.
    for (const auto& [reply, error] : {std::pair{R"({"Result":"Failed","Data":{}})", TimedOut_Server},
                                       {R"({"Result":"Success","Data":{}})", TimedOut_DataMissing},
                                       {R"({"Result":"Success","Data":{"PlayerName":3}})", TimedOut_DataMissing},
                                       {"<html>", TimedOut_Server}}) {
        Reply = reply;
        const auto result = wait(creator<BotGameCreator>(RoundBasedMode(3))->CreateGame());
        EXPECT_EQ(result.Error, error) << reply;
        EXPECT_EQ(result.GameRunner, nullptr);
    }
}

TEST_F(CreatorsTest, ARecordedOpponentWithInvalidPicksIsRejected) {
    using enum ServerError;
    // The deck has eight cards with the indices 0 to 7, so a bowler index of 8 is just outside,
    // and a pick can't have been made at a negative time. Only the list of times is emptied in the
    // third case; the two indices stay, and the opponent is still accepted.
    for (const auto& [valid, given, error] : {std::tuple{"[7.5,2.0]", "[2,-1]", TimedOut_DataMissing},
                                              {"[1,2]", "[1,8]", TimedOut_DataMissing},
                                              {"[7.5,2.0]", "[]", None}, // the recorded match may have ended before the picks
                                              {"[1.0]", "[]", None}}) {
        Reply = Ghost;
        Reply.replace(Reply.find(valid), std::strlen(valid), given);
        EXPECT_EQ(wait(creator<BotGameCreator>(RoundBasedMode(3))->CreateGame()).Error, error) << Reply;
    }
}

TEST_F(CreatorsTest, AnErrorWhenShowingTheOpponentEndsTheSearch) {
    Reply = Ghost;
    for (const GameMode& mode : {GameMode(RoundBasedMode(3)), GameMode(FirstMatchMode(1))}) { // a recorded and a scripted opponent
        const auto creating = creator<BotGameCreator>(mode);
        Ear ear;
        ear.On(creating->PlayerJoinedLobby, [](const PlayerData& player) {
            // The player himself joins within `CreateGame`, where an exception would reach the
            // test directly. Throwing only for the bot moves the error into a later frame, where
            // `tryStep` reports it.
            if (player.PlayerType == PlayerType::AI) throw std::runtime_error("no such flag");
        });
        const auto future = creating->CreateGame();
        int errors = 0;
        for (int i = 0; i < 100; ++i) errors += !tryStep();
        EXPECT_GE(errors, 1);
        ASSERT_TRUE(future->HasValueBeenSet);
        // The future must be set despite the exception, or whoever waits for the match would wait
        // forever.
        EXPECT_EQ(future->Value.Error, ServerError::TimedOut_Server);
    }
}

TEST_F(CreatorsTest, ADeletedMatchCreatorReturnsNoResult) {
    const auto creating = creator<BotGameCreator>(FirstMatchMode(1));
    const auto future = creating->CreateGame();
    // Some frames run first, so that the creator is deleted in the middle of its search. As no
    // match has taken over the sides, the creator has to clear them itself, exactly once.
    step(3);
    creating->Delete();
    step(100);
    EXPECT_FALSE(future->HasValueBeenSet);
    EXPECT_EQ(Factory->Cleared, 1);
}

TEST_F(CreatorsTest, ALostConnectionEndsTheSearchWithAnError) {
    const auto result = creator<TutorialGameCreator>(TutorialMode())->CreateGame();
    // The connection is lost before the first frame, so the error has to win over the opponent who
    // would arrive later.
    Factory->Server->PacketManager().ClientDisconnected.Raise("", DisconnectionReason::ServerForced);
    EXPECT_EQ(wait(result).Error, ServerError::Disconnected);
    step(20); // the creator still adds the bot; a second result would throw
}

TEST_F(CreatorsTest, TutorialsAndLimitedAttemptsGetTheirOwnOpponentsWithoutASearch) {
    float seconds = 0;
    wait(creator<TutorialGameCreator>(TutorialMode())->CreateGame(), &seconds);
    EXPECT_LT(seconds, 0.3f);
    EXPECT_EQ(opponentsID(), "aa");
    // The tutorial's bot has a single bowler pick, at 0 s, so the player doesn't have to wait for
    // it.
    EXPECT_EQ(Lobby->OpponentSelectionData.BowlerSelectionTimings, std::vector<float>{0});

    const auto result = wait(creator<SinglePlayerGameCreator>(LimitedAttemptMode(1, 15))->CreateGame(), &seconds);
    EXPECT_NEAR(seconds, 0.5f, 0.11f);
    EXPECT_EQ(opponentsID(), "sp");
    EXPECT_EQ(result.GameRunner->Players.size(), 2u);
}

TEST_F(DedicatedServerTest, TheRequestForAMatchContainsThePlayersTrophiesLastBotAndDevice) {
    std::optional<ConnectToGameForMatchMaking> request;
    Ear ear;
    // The local server returns the creator's own request, which is how the test can read what was
    // sent.
    ear.On(Server->PacketManager().MessageReceived, [&request](const Tech::Networking::NetworkMessage& message) {
        if (TypeOf(*message.Packet) == PacketType::ConnectToGameForMatchMaking) request = Read<ConnectToGameForMatchMaking>(*message.Packet);
    });
    Creator->CreateGame();
    // The request is only looked at after a frame has run.
    step();
    ASSERT_TRUE(request);
    EXPECT_EQ(request->MatchMakingData.TargetTrophyCount, 10u);
    EXPECT_EQ(request->LastSeenBotID, 5);
    EXPECT_EQ(request->DeviceCapabilityLevel, DeviceCapabilityLevel::High);
}

TEST_F(DedicatedServerTest, AMatchIsCreatedFromTheServersPackets) {
    const auto ravi = ScriptedMatch::player("Ravi", PlayerType::Human), gone = ScriptedMatch::player("Gone", PlayerType::Human);
    const auto future = Creator->CreateGame();
    step();
    // The reply lists who is in the lobby already, including the player himself. The packets after
    // it change this list: Ravi is added and Gone is removed.
    Server->Send(ConnectToGameAck{{Own, gone}});
    step(2);
    Server->Send(PlayerJoinedLobby{ravi});
    Server->Send(PlayerLeftLobby{gone});
    Server->Send(GameData{"game 7", {Own, ravi}, Settings, -1});
    const auto result = wait(future);
    EXPECT_EQ(result.Error, ServerError::None);
    ASSERT_TRUE(result.GameRunner);
    EXPECT_EQ(result.GameRunner->GameID, "game 7");
    // The player is named in the reply and again in the game data but must be counted once, which
    // leaves him and Ravi.
    EXPECT_EQ(Creator->Players().size(), 2u);
    EXPECT_EQ(Creator->Players().back()->PlayerName, "Ravi");
}

TEST_F(DedicatedServerTest, ARequestWithoutAReplyFailsAfterATimeout) {
    float seconds = 0;
    // The server sends back the request itself, which must not be mistaken for a reply.
    EXPECT_EQ(wait(Creator->CreateGame(), &seconds).Error, ServerError::TimedOut_Server);
    EXPECT_NEAR(seconds, ClientGameCreator::LongestWaitInSeconds, 0.3f);
}

TEST_F(DedicatedServerTest, ALobbyInWhichNoMatchBeginsFailsAfterATimeout) {
    const auto future = Creator->CreateGame();
    step();
    Server->Send(ConnectToGameAck{{Own}});
    float seconds = 0;
    // The error differs from the one without any reply, because here the server did answer and
    // only the data of the match is missing.
    EXPECT_EQ(wait(future, &seconds).Error, ServerError::TimedOut_DataMissing);
    EXPECT_NEAR(seconds, ClientGameCreator::LongestWaitInSeconds, 0.3f);
}

/// Recorded overs come from other devices and may contain any values.
TEST_F(CreatorsTest, ARecordedOverWithImpossibleValuesIsRejected) {
    // Starts from an invented over of six balls, completes it to a playable one and applies a
    // single change, so a rejection can only be caused by that change.
    const auto isAccepted = [](auto change) {
        auto over = OpponentRunOverData::Invent(1, 6);
        over.OverFound = true;
        over.ShotAngleArray.resize(6);
        over.BattingActionArray.resize(6);
        change(over);
        return over.CanBePlayed(6);
    };
    // Without this check, the rejections below would prove nothing, as the unchanged over might be
    // invalid too.
    EXPECT_TRUE(isAccepted([](auto&) {}));
    EXPECT_TRUE(isAccepted([](auto& over) { over.BallScoreArray = {-2, 0, 1, 3, 4, 6}; }));
    // Each ball takes 10 s, and the sixth ball must be hit by second 88.
    EXPECT_TRUE(isAccepted([](auto& over) { over.OverHitTimings = {38, 48, 58, 68, 78, 88, 12}; }))
        << "a valid over with late balls and a super ball was rejected";
    for (const int runs : {999, 5, -1, -99}) EXPECT_FALSE(isAccepted([&](auto& over) { over.BallScoreArray[3] = runs; })) << runs;
    // Ball 3 is the fourth, so it must be hit by second 38 + 3 * 10 = 68, and 69 is the first
    // value that is too late. The largest integer would overflow in a check that adds to it.
    for (const int second : {-1, 69, std::numeric_limits<int>::max()})
        EXPECT_FALSE(isAccepted([&](auto& over) { over.OverHitTimings[3] = second; })) << second;
    EXPECT_FALSE(isAccepted([](auto& over) { over.OverHitTimings.push_back(10000); }))
        << "an over whose super ball is hit after 10000 s was accepted";
    // The smallest integer has no positive counterpart, so a range check that takes the absolute
    // value would go wrong with it.
    EXPECT_FALSE(isAccepted([](auto& over) { over.ShotAngleArray[3] = std::numeric_limits<int>::min(); }));
    EXPECT_FALSE(isAccepted([](auto& over) { over.BallArray[3] = 16; }));
    EXPECT_FALSE(isAccepted([](auto& over) { over.BallArray.pop_back(); }));
}
