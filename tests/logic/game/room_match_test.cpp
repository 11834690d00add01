#include "engine/net/remote_rooms.h"
#include "engine/net/room_link.h"
#include "standins/rooms/room_office.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/room_match_fixture.h"
#include <thread>

using namespace Logic;
using Engine::Ref;
using Engine::RoomDisconnect;
using Engine::RoomEvent;
using Tech::Networking::RoomPacketManager;

TEST_F(RoomMatchTest, ASearchOnlyFindsOpponentsWithSimilarTrophies) {
    for (const auto& [data, filter] : {std::pair{MatchmakingData{2, 100, 20, 10}, "C1 > 89 AND C1 < 121 AND C3 = 2"},
                                       {MatchmakingData{1, 0, 15, 15}, "C1 > -1 AND C1 < 1 AND C3 = 1"},
                                       {MatchmakingData{1, 250, 15, 15}, "C1 > 211 AND C1 < 288 AND C3 = 1"}})
        EXPECT_EQ(RoomConnectionManager::FilterFor(data), filter);
    FrontEndDevOptionsLogic::Matchmaking = false;
    EXPECT_EQ(RoomConnectionManager::FilterFor({3, 250, 15, 15}), "C1 > -1 AND C1 < 9999 AND C3 = 3");
}

TEST_F(RoomMatchTest, OpponentsInARoomExchangeTheirPlayerData) {
    const auto result = meet();
    EXPECT_EQ(result.Error, ServerError::None);
    ASSERT_TRUE(result.GameRunner);
    EXPECT_EQ(result.GameRunner->Players.at(1)->PlayerData->PlayerName, "Ravi");
    EXPECT_EQ(Other->OwnSent, "OpponentData ");
    EXPECT_FALSE(Other->Rooms->Client->IsOpen()) << "the room is still open to a third player after two players have met";
    Other->SendRecord(ScriptedMatch::player("Ravi", PlayerType::Human));
    Other->SendRecord(ScriptedMatch::player("Somebody else", PlayerType::Human));
    step(5);
    EXPECT_EQ(Factory->Made.size(), 2u) << "player data that arrived after the search was added to the match";
}

TEST_F(RoomMatchTest, AnOpponentWhoLosesHisConnectionBeforeTheMatchIsReplaced) {
    const auto game = creator()->CreateGame();
    step(5);
    Other->Rooms->JoinRoom(wish());
    step(5);
    Hub.Drop(*Other->Rooms->Client, RoomDisconnect::ServerTimeout);
    for (int i = 0; i < 200 && Rooms->PlayersInRoomCount() == 2; ++i) step();
    const auto third = newPeer("third");
    third->Rooms->JoinRoom(wish());
    step(5);
    third->SendRecord(ScriptedMatch::player("Meera", PlayerType::Human));
    step(5);
    EXPECT_TRUE(game->HasValueBeenSet);
    EXPECT_EQ(Other->OwnSent, "OpponentData OpponentData ");
}

/// If an opponent enters in the frame in which another one leaves, the number of players in the room stays 2, so the change is easily missed.
TEST_F(RoomMatchTest, ANewOpponentGetsThisPlayersDataEvenIfThePreviousOpponentLeavesInTheSameFrame) {
    for (const bool endsSearch : {false, true}) {
        SCOPED_TRACE(endsSearch ? "the newcomer's own data arrives in that frame, too" : "the newcomer's own data comes later");
        Other->OwnSent.clear();
        const auto creating = creator();
        const auto game = creating->CreateGame();
        const auto first = newPeer("first"), next = newPeer("next");
        first->Rooms->JoinRoom(wish());
        step(5);
        EXPECT_EQ(Other->OwnSent, "OpponentData ");

        Hub.Hold(*Rooms->Client, endsSearch);
        first->Rooms->Client->Leave(false);
        next->Rooms->JoinRoom(wish());
        if (endsSearch) next->SendRecord(ScriptedMatch::player("Meera", PlayerType::Human));
        step(5);
        Hub.Hold(*Rooms->Client, false);
        step(5);
        EXPECT_EQ(next->Rooms->PlayersInRoomCount(), 2);
        EXPECT_EQ(game->HasValueBeenSet, endsSearch);
        EXPECT_EQ(Other->OwnSent, "OpponentData OpponentData ");
        creating->Delete();
        for (const auto& peer : {first, next}) peer->Rooms->Disconnect();
        step(5);
    }
}

TEST_F(RoomMatchTest, TheRoomIsReopenedIfAnOpponentLeavesDuringTheSearch) {
    for (const bool isAway : {false, true}) {
        SCOPED_TRACE(isAway ? "this device was disconnected at that moment" : "");
        const auto first = newPeer("first"), next = newPeer("next");
        Rooms->JoinRoom(wish());
        step(5);
        first->Rooms->JoinRoom(wish());
        step(5);
        ASSERT_EQ(Rooms->PlayersInRoomCount(), 2);
        if (isAway) goOffline();
        first->Rooms->Disconnect(); // closes the room
        step(5);
        Engine::Network::SetReach(Engine::Reach::Local);
        step(20);
        next->Rooms->JoinRoom(wish());
        step(5);
        EXPECT_EQ(Rooms->PlayersInRoomCount(), 2);

        Rooms->CloseRoom(); // the search has ended
        next->Rooms->Disconnect();
        step(5);
        EXPECT_FALSE(Rooms->Client->IsOpen()) << "the room was reopened when the opponent left after the end of the search";
    }
}

TEST_F(RoomMatchTest, ASearchContinuesAfterAConnectionLoss) {
    const auto room = Rooms->JoinRoom(wish());
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    step(5);
    EXPECT_TRUE(room->Value);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 1);
}

TEST_F(RoomMatchTest, ASearchEntersANewRoomIfTheOldOneIsGoneAfterAReconnect) {
    Rooms->JoinRoom(wish());
    step(5);
    goOffline();
    for (int i = 0; i < 2000 && Hub.RoomCount() > 0; ++i) step();
    ASSERT_EQ(Hub.RoomCount(), 0);
    Engine::Network::SetReach(Engine::Reach::Local);
    step(40);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 1);
}

TEST_F(RoomMatchTest, ASearchCancelledWhileDisconnectedDoesntContinueAfterTheReconnect) {
    Rooms->JoinRoom(wish());
    goOffline();
    Server->Disconnect(DisconnectionReason::ClientForced);
    Engine::Network::SetReach(Engine::Reach::Local);
    Rooms->Connect("own");
    step(10);
    EXPECT_TRUE(Rooms->Client->IsConnected());
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 0) << "the cancelled search has continued after the reconnect";
}

/// A reconnect would block the next search or leave the phone connected in the menu.
TEST_F(RoomMatchTest, AFinishedSearchDoesntReconnect) {
    const auto search = [this] {
        Server->Delete();
        Server = Tech::New<RoomServer>(Rooms);
        return Server->Connect();
    };
    Server->Disconnect(DisconnectionReason::ClientForced);
    step(5);
    const auto lost = search();
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    step(40);
    EXPECT_TRUE(lost->HasValueBeenSet && !lost->Value);
    EXPECT_FALSE(Rooms->Client->IsConnected());

    search();
    Server->Delete(); // the player has left the lobby
    step(40);
    EXPECT_FALSE(Rooms->Client->IsConnected());
    search(); // is still connecting when the next search replaces it
    const auto next = search();
    step(5);
    EXPECT_TRUE(next->Value);
}

TEST_F(RoomMatchTest, ACallerCanConnectAgainAsSoonAsItsAttemptHasFailed) {
    const auto peer = Tech::New<Peer>(Hub);
    Ref<Tech::Future<bool>> again;
    Ear ear;
    ear.On(peer->Rooms->Connect("peer")->Arrived, [&](bool) { again = peer->Rooms->Connect("peer"); });
    Hub.Drop(*peer->Rooms->Client, RoomDisconnect::ServerTimeout);
    step(5);
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->Value);
}

TEST_F(RoomMatchTest, AnOpponentWithInvalidDataIsRejected) {
    Other->Rooms->JoinRoom(wish());
    step(5);
    const auto game = creator()->CreateGame();
    step(10);
    const auto sameSession = ScriptedMatch::player("Ravi", PlayerType::Human), noSession = ScriptedMatch::player("Ravi", PlayerType::Human);
    const auto unknownLevel = ScriptedMatch::player("Ravi", PlayerType::Human);
    sameSession->PlayerSessionID = remote<PlayerDataModel>()->PlayerSessionID;
    noSession->PlayerSessionID = ""; // without an id, he could pick cards that aren't in his deck
    unknownLevel->CardDeck.CharacterDeckLevels.front() = 99;
    for (const auto& player : {sameSession, noSession, unknownLevel, ScriptedMatch::player("Bot", PlayerType::AI)}) Other->SendRecord(player);
    step(5);
    EXPECT_FALSE(game->HasValueBeenSet);
    Other->SendRecord(ScriptedMatch::player("Ravi", PlayerType::Human));
    step(5);
    EXPECT_TRUE(game->HasValueBeenSet) << "after invalid data, valid data was rejected, too";
}

TEST_F(RoomMatchTest, PacketsSentDuringAConnectionLossArriveOnceAndInOrder) {
    meet();
    Rooms->UpdateRoomOptionsAfterLobbyCompleted();
    Other->Heard.clear();
    emoji(0);
    step(2);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    for (const int number : {1, 2, 3}) emoji(number);
    const auto ready = Server->SendPacketAndWaitForResponse(ToPacket(ReadyForGame{}), PacketType::ReadyForGame, 500);
    EXPECT_FALSE(ready->HasValueBeenSet);
    step(40);
    EXPECT_TRUE(ready->HasValueBeenSet) << "a packet that was sent after the reconnect isn't reported as sent";
    emoji(4);
    step(2);
    EXPECT_EQ(Other->Heard, "0123ReadyForGame 4");
}

TEST_F(RoomMatchTest, BothPlayersStayInTheRoomIfTheMatchBeginsDuringAConnectionLoss) {
    meet();
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    Rooms->UpdateRoomOptionsAfterLobbyCompleted();
    step(40);
    Hub.Drop(*Other->Rooms->Client, RoomDisconnect::ServerTimeout);
    step(200);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 2);
}

TEST_F(RoomMatchTest, LeavingAMatchKeepsTheOpponentsPlaceInTheRoom) {
    meet();
    Rooms->UpdateRoomOptionsAfterLobbyCompleted();
    emoji(3);
    Hub.Drop(*Other->Rooms->Client, RoomDisconnect::ServerTimeout);
    Other->Heard.clear();
    Server->Disconnect(DisconnectionReason::ClientForced);
    step(40);
    EXPECT_FALSE(Rooms->Client->IsConnected()) << "the device reconnected after it had left the match";
    EXPECT_TRUE(Other->Rooms->Client->ReconnectAndRejoin());
    step(5);
    EXPECT_EQ(Other->Heard, "3");

    // The next search creates a new room.
    const auto again = Rooms->Connect("own");
    step(5);
    EXPECT_TRUE(again->Value);
    const auto room = Rooms->JoinRoom(wish());
    step(5);
    EXPECT_TRUE(room->Value);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 1);
}

namespace {

/// The match ends while this device is offline and still has a packet to send.
struct OfflineEndTest : RoomMatchTest {
    OfflineEndTest() {
        meet();
        Rooms->UpdateRoomOptionsAfterLobbyCompleted();
        Other->Heard.clear();
        goOffline();
        emoji(1);
    }
    void expectPacketAfterReconnect() {
        Engine::Network::SetReach(Engine::Reach::Local);
        for (int i = 0; i < 100 && Other->Heard.empty(); ++i) step();
        EXPECT_EQ(Other->Heard, "1");
    }
};

}

TEST_F(OfflineEndTest, TheLastPacketsOfAMatchAreSentAfterAReconnect) {
    Server->Finish();
    Server->Delete();
    step(40);
    EXPECT_FALSE(Rooms->Connect("own")->Value) << "a new search reported a connection, although there was no network";
    expectPacketAfterReconnect();

    // After its last packets, the match disconnects. The next search waits until the match has disconnected, and then connects.
    const auto again = Rooms->Connect("own");
    step(10);
    EXPECT_TRUE(again->Value);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 0);
}

/// The last packet claims the win. If it got lost, both players would win.
TEST_F(OfflineEndTest, TheLastPacketsOfAMatchThatThisDeviceEndsAfterATimeoutAreSentAfterAReconnect) {
    Server->Disconnect(DisconnectionReason::ClientForcedTimeout);
    Server->Delete();
    step(40);
    expectPacketAfterReconnect();
}

TEST_F(RoomMatchTest, TheOpponentCanOnlyPickCardsFromTheDeckThatHeHasSent) {
    const auto result = meet();
    const auto runner = std::dynamic_pointer_cast<ClientGameRunner>(result.GameRunner);
    const auto own = Factory->Made.at(0), other = Factory->Made.at(1);
    own->Runner = runner;
    other->IsPicking = false;
    runner->RunGame();
    Other->Send(ToPacket(ReadyForGame{}));
    const auto& deck = other->PlayerData->CardDeck;
    const auto first = deck.CharacterDeckCardIDs.front(), level = deck.CharacterDeckLevels.front();
    const auto foreign = MetaData::Instance->AllCardCharacterData.back()->ID;
    Other->Send(ToPacket(BowlerSelectionData{other->PlayerData->PlayerSessionID, foreign, 1}));
    Other->Send(ToPacket(BowlerSelectionData{other->PlayerData->PlayerSessionID, first, level + 1}));
    step(20);
    EXPECT_EQ(own->CurrentOpponentBowlerID, 0u);
    Other->Send(ToPacket(BowlerSelectionData{other->PlayerData->PlayerSessionID, first, level}));
    step(20);
    EXPECT_EQ(own->CurrentOpponentBowlerID, first);
}

/// After a reconnect, packets may arrive twice. A repeated `EndOfPlayerOver` packet must not decide the super ball after a tie.
TEST_F(RoomMatchTest, ATieIsDecidedOnlyByTheScoresOfTheSuperBall) {
    const auto runner = begin([](std::uint32_t ball) { return RoundScore{ball > 6 ? 4 : 0}; });
    const auto& ravi = Factory->Made.at(1)->PlayerData->PlayerSessionID;
    const auto end = [&](std::size_t balls) {
        Other->Send(ToPacket(EndOfPlayerOver{ravi, 1, std::vector<RoundScore>(balls)}));
        Other->Send(ToPacket(ReadyToContinueGame{ravi, 1}));
    };
    step(100);
    end(6);
    for (int i = 0; i < 900 && !runner->GameModel.InSuperBall; ++i) step();
    ASSERT_TRUE(runner->GameModel.InSuperBall);
    end(6);
    end(200); // impossible: each super ball adds only one score
    step(100);
    EXPECT_EQ(runner->GameModel.CurrentOver, 1u);
    end(7);
    step(100);
    EXPECT_EQ(runner->GameModel.CurrentOver, 2u);
}

/// The packet at the end of an over must not change scores that the opponent has already sent after each ball. Otherwise he could wait for this
/// side's runs and then claim more.
TEST_F(RoomMatchTest, ThePacketAtTheEndOfAnOverOnlyAddsMissingScores) {
    const auto runner = begin([](std::uint32_t) { return RoundScore{}; });
    const auto own = Factory->Made.at(0);
    const auto& ravi = Factory->Made.at(1)->PlayerData->PlayerSessionID;
    const auto sendScore = [&](std::uint32_t ball, int runs) { Other->Send(ToPacket(PlayerRoundScore{ravi, ball, {runs}})); };
    const auto claimSixes = [&](std::size_t balls) {
        Other->Send(ToPacket(EndOfPlayerOver{ravi, 1, std::vector(balls, RoundScore{6})}));
        Other->Send(ToPacket(ReadyToContinueGame{ravi, 1}));
        step(200);
        std::string counted;
        for (const auto& ball : own->OthersBalls) counted += std::to_string(ball.Score);
        return counted;
    };
    step(100);
    for (const std::uint32_t ball : {1, 2, 4, 5, 6}) sendScore(ball, 0);
    sendScore(1, 6);
    sendScore(3, 7); // an impossible score, which doesn't count
    EXPECT_EQ(claimSixes(6), "006000");
    ASSERT_TRUE(runner->GameModel.InSuperBall);
    sendScore(6, 0); // a repeated packet, as after a reconnect
    claimSixes(6);
    sendScore(1, 1);
    EXPECT_EQ(claimSixes(7), "0060001") << "the packet at the end of the over has changed the score of a super ball";
}

/// Both devices already have all scores, so they get the same result without a connection.
TEST_F(RoomMatchTest, AMatchWithAllScoresEndsWithAWinnerIfTheConnectionIsLost) {
    const auto runner = begin([](std::uint32_t) { return RoundScore{4}; }, 1);
    const auto own = Factory->Made.at(0), other = Factory->Made.at(1);
    Ref<PlayerData> winner;
    Ear ear;
    ear.On(runner->GameFinished, [&winner](const EndOfGameData& end) { winner = end.Winner; });
    step(100);
    Other->Send(ToPacket(EndOfPlayerOver{other->PlayerData->PlayerSessionID, 1, std::vector<RoundScore>(6)}));
    step(100);
    own->OversCompleted = other->OversCompleted = {1}; // in the game, the sides set this after an over
    step(100);
    EXPECT_FALSE(winner) << "the match ended before the opponent was ready, although the connection wasn't lost";
    goOffline();
    step(5);
    EXPECT_EQ(winner, own->PlayerData);
}

/// If the opponent has left after his last ball, the player wins at the time limit. If he lost the match because of a short interruption, both
/// players would lose.
TEST_F(RoomMatchTest, AShortConnectionLossDoesntEndADecidedMatchForAPlayerWithFewerRuns) {
    const auto runner = begin([](std::uint32_t) { return RoundScore{}; }, 1);
    const auto own = Factory->Made.at(0), other = Factory->Made.at(1);
    const auto& ravi = other->PlayerData->PlayerSessionID;
    step(100);
    Other->Send(ToPacket(EndOfPlayerOver{ravi, 1, std::vector<RoundScore>(6, {4})}));
    step(100);
    runner->GameModel.ScoreModel->GetScoreForPlayer(*other->PlayerData)->AddAllRoundScoresForOver(1, std::vector<RoundScore>(6, {4}));
    own->OversCompleted = other->OversCompleted = {1}; // in the game, the sides set scores and completed overs
    ASSERT_TRUE(runner->IsDecided());
    goOffline();
    step(5);
    Engine::Network::SetReach(Engine::Reach::Local);
    step(40);
    EXPECT_FALSE(runner->IsDeleted()) << "the match has ended, although the opponent may have left";
    Other->Send(ToPacket(ReadyToContinueGame{ravi, 1}));
    step(40);
    EXPECT_TRUE(runner->IsDeleted()) << "the match doesn't end, although both players are ready";
}

// ---- connections through sockets

namespace {

/// Runs frames in real time, which sockets need, until `wanted` returns true. Returns false if it doesn't within 5000 frames of at least 1 ms.
/// `frameSeconds`: length of a frame for the game.
bool runUntil(const std::function<bool()>& wanted, float frameSeconds = 0.001f) {
    for (int i = 0; i < 5000; ++i) {
        if (wanted()) return true;
        MatchTest::step(1, frameSeconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

/// Two players who are connected through the stand-in room service and sockets. `Cheat` confirms packets only if a test calls
/// `Cheat->Packets.Connect`.
struct SocketTest : MatchTest, Engine::RoomListener {
    StandIns::RoomOffice Office{Engine::RoomAcceptor::At(0), Engine::Config::Get("web_service.salt")};
    Engine::RemoteRooms Service{"127.0.0.1:" + std::to_string(Office.Port())};
    Ref<Peer> Victim = Tech::New<Peer>(Service), Cheat = Tech::New<Peer>(Service);
    int Drops = 0;

    SocketTest() {
        Cheat->Packets.Disconnect();
        Victim->Rooms->Client->Listen(*this);
        for (const auto& [peer, name] : {std::pair{Victim, "victim"}, {Cheat, "cheat"}}) {
            const auto connected = peer->Rooms->Connect(name);
            EXPECT_TRUE(runUntil([&] { return connected->HasValueBeenSet; }));
            peer->Rooms->JoinRoom({1, 20, 20, 20});
            EXPECT_TRUE(runUntil([&] { return peer->Rooms->PlayersInRoomCount() > 0; }));
        }
        EXPECT_TRUE(runUntil([&] { return Victim->Rooms->PlayersInRoomCount() == 2; }));
    }
    ~SocketTest() override { Victim->Rooms->Client->Forget(*this); }
    void OnDisconnected(Engine::RoomDisconnect) override { ++Drops; }
};

struct CheatCase {
    const char* Name;
    int Code;
    RoomEvent::Caching Cache;
    std::size_t Length; // in bytes
};
struct CheatTest : SocketTest, testing::WithParamInterface<CheatCase> {};
}

INSTANTIATE_TEST_SUITE_P(Cheats, CheatTest,
                         testing::Values(CheatCase{"PacketsWithoutCaching", RoomPacketManager::PacketCode, RoomEvent::Caching::None, 100},
                                         CheatCase{"PacketsThatRemoveCachedOnes", RoomPacketManager::PacketCode, RoomEvent::Caching::Remove, 100},
                                         CheatCase{"ManyPackets", RoomPacketManager::PacketCode, RoomEvent::Caching::Add, 100},
                                         CheatCase{"LongPackets", RoomPacketManager::PacketCode, RoomEvent::Caching::Add, 4000},
                                         CheatCase{"LongConfirmations", RoomPacketManager::ReceivedCode, RoomEvent::Caching::Remove, 4000}),
                         [](const auto& info) { return info.param.Name; });

/// For some seconds after a reconnect, a device accepts the opponent's claim that it has lost. So a cheat could win by disconnecting his opponent.
TEST_P(CheatTest, ACheatCantDisconnectHisOpponent) {
    // The service disconnects a player who sends more than 200 messages at once. The victim sends 180 packets, so he would be disconnected if his
    // confirmations of the cheat's packets also counted.
    const auto talk = [this] {
        for (int i = 0; i < 90; ++i) Victim->Send(ToPacket(ReadyForGame{}));
        return runUntil([this] { return Victim->Rooms->Client->IsAllConfirmed(); });
    };
    EXPECT_TRUE(talk());
    for (int i = 0; i < 180; ++i) {
        Engine::Bytes packet(GetParam().Length);
        packet[0] = static_cast<std::uint8_t>(i); // the lowest byte of the packet's id, so that the packets have many types
        Cheat->Rooms->Client->Raise({GetParam().Code, {packet}, GetParam().Cache, RoomEvent::Receivers::All});
    }
    EXPECT_TRUE(runUntil([this] { return !Cheat->Rooms->Client->IsConnected() || Cheat->Rooms->Client->IsAllConfirmed(); }));
    EXPECT_TRUE(talk());
    EXPECT_EQ(Drops, 0);
}

/// The service limits the length of a search. This test fails if the lobby's name becomes too long for this limit.
TEST_F(SocketTest, TheServiceAcceptsTheLongestPossibleSearch) {
    const auto seeker = Tech::New<Peer>(Service);
    const auto connected = seeker->Rooms->Connect("seeker");
    EXPECT_TRUE(runUntil([&] { return connected->HasValueBeenSet; }));
    seeker->Rooms->JoinRoom({99, 1'000'000'000, 20, 20});
    EXPECT_TRUE(runUntil([&] { return seeker->Rooms->PlayersInRoomCount() == 1; }));
}

TEST_F(SocketTest, TheLongestPossiblePlayerDataArrives) {
    std::string name;
    for (int i = 0; i < 16; ++i) name += "क";
    const auto player = ScriptedMatch::player(name, PlayerType::Human);
    player->PlayerAvatarURI = std::string(1000, 'x');
    Cheat->Packets.Connect(0);
    Victim->SendRecord(player);
    EXPECT_TRUE(runUntil([this] { return Cheat->Heard == "OpponentData "; }));
    EXPECT_EQ(Drops, 0);
}

TEST_F(SocketTest, ASearchCancelledWhileTheLastMatchStillSendsPacketsDoesntBlockTheNextSearch) {
    const auto& rooms = Victim->Rooms;
    const auto match = Tech::New<RoomServer>(rooms);
    EXPECT_TRUE(match->Connect()->Value);
    rooms->CloseRoom();
    match->Send(ReadyForGame{});
    match->Finish();
    match->Delete();

    const auto cancelled = Tech::New<RoomServer>(rooms);
    EXPECT_FALSE(cancelled->Connect()->HasValueBeenSet) << "a new search didn't wait until the last match had sent its packets";
    cancelled->Disconnect(DisconnectionReason::ClientForced);
    cancelled->Delete();
    ASSERT_TRUE(runUntil([&] { return !rooms->Client->IsConnected(); }))
        << "the phone is still connected to the room service after a cancelled search";

    const auto next = rooms->Connect("victim");
    EXPECT_TRUE(runUntil([&] { return next->HasValueBeenSet; }));
    EXPECT_TRUE(next->Value);
}

/// The service may refuse a reconnect because it is busy or hasn't noticed the connection loss yet. The player must not lose the match because of
/// this.
TEST_F(MatchTest, AReconnectIsRetriedUntilTheServiceReportsThatTheRoomIsGone) {
    using Engine::RoomMessage;
    using Kind = RoomMessage::Kind;
    const auto acceptor = Engine::RoomAcceptor::At(0);
    const auto client = Engine::RemoteRooms("127.0.0.1:" + std::to_string(acceptor->Port())).NewClient();
    const auto recovery = Tech::New<RecoverFromUnexpectedDisconnectSample>(client);
    Ear ear;
    std::string log;
    ear.On(recovery->OnRejoinedRoom, [&] { log += "back "; });
    ear.On(recovery->RoomIsGone, [&] { log += "gone "; });
    Ref<Engine::RoomLink> link;
    const auto until = [](const std::function<bool()>& wanted) { return runUntil(wanted, 0.01f); };
    const auto answerNextConnection = [&](const RoomMessage& answer) {
        ASSERT_TRUE(until([&] { return (link = acceptor->Accept()) != nullptr; }));
        link->Send(answer);
    };
    const RoomMessage joined(Kind::Joined, std::int64_t{0}), busy(Kind::JoinFailed, std::int64_t{1}, std::string("Busy"));
    client->SetAuth("own", {});
    client->Connect();
    answerNextConnection(joined);
    ASSERT_TRUE(until([&] { return client->InRoom(); }));
    client->Raise({1, {Engine::ToBytes("a packet that is lost with the connection")}});
    link->Close();
    for (const auto& next : {busy, busy, joined}) answerNextConnection(next);
    EXPECT_TRUE(until([&] { return !log.empty(); }));
    EXPECT_TRUE(until([&] {
        const auto message = link->Receive();
        return message && message->What == Kind::Raise;
    }));
    link->Close();
    answerNextConnection(RoomMessage(Kind::JoinFailed, std::int64_t{Engine::RoomClient::NoMatchFound}, std::string("The room is gone")));
    EXPECT_TRUE(until([&] { return log == "back gone "; })) << log;
    recovery->Delete();
}
