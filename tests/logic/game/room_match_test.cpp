#include "engine/net/remote_rooms.h"
#include "engine/net/room_hub.h"
#include "engine/net/room_link.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/connection/match_clocks.h"
#include "logic/game/opponents/room_game_creator.h"
#include "logic/game/pick_steps.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "standins/rooms/room_office.h"
#include "tests/logic/game/match_fixture.h"
#include <thread>

using namespace Logic;
using Engine::Ref;
using Engine::RoomDisconnect;
using Tech::Networking::RoomPacketManager;

namespace {

/// The opponent's device: only its connection to the room, without a game.
struct Peer : Tech::Transient {
    Ref<RoomConnectionManager> Rooms;
    RoomPacketManager Packets;
    std::string Heard, OwnSent;

    /// Records in `OwnSent` the types of the packets that the tested device sends. `Heard` doesn't contain the tested device's player data: both
    /// devices run in this process with the same session id, and a device rejects data with its own session id.
    void Watch(RoomPacketManager& own) {
        On(own.MessageSent, [this](const Tech::Networking::NetworkMessage& message) { OwnSent += Engine::NameOf(TypeOf(*message.Packet)) + " "; });
    }
    explicit Peer(Engine::RoomService& service) : Rooms(Tech::New<RoomConnectionManager>(service.NewClient())), Packets(Rooms->Client) {
        On(Packets.MessageReceived, [this](const Tech::Networking::NetworkMessage& message) {
            Heard += TypeOf(*message.Packet) == PacketType::EmojiMessage
                         ? std::to_string(static_cast<int>(Read<EmojiMessage>(*message.Packet).EmojiType))
                         : Engine::NameOf(TypeOf(*message.Packet)) + " ";
        });
        Packets.Connect(0);
    }
    void Send(const Ref<Packet>& packet) { Packets.SendPacket(packet, ""); }
    void SendRecord(const Ref<PlayerData>& player) { Send(OpponentDataPacket(*player)); }
};

struct Sides : IPlayerViewFactory {
    Ref<IServer> Server;
    std::vector<Ref<ScriptedSide>> Made;
    int Cleared = 0;
    Ref<IPlayerView> Create(const Ref<PlayerData>& player) override {
        return Made.emplace_back(Tech::New<ScriptedSide>(player, Server, [](std::uint32_t, std::uint32_t) { return RoundScore{}; }));
    }
    void ClearData() override { ++Cleared; }
};

struct RoomMatchTest : MatchTest {
    Engine::RoomHub Hub;
    Ref<RoomConnectionManager> Rooms = Tech::New<RoomConnectionManager>(Hub.NewClient());
    Ref<Peer> Other = Tech::New<Peer>(Hub);
    Ref<RoomServer> Server;
    Ref<Sides> Factory = std::make_shared<Sides>();
    static constexpr int Trophies = 20;

    RoomMatchTest() {
        SavedHere<LocalPlayerDataModel>()->SetPlayerID("own");
        Server = Tech::New<RoomServer>(Rooms);
        Factory->Server = Server;
        Other->Watch(static_cast<RoomPacketManager&>(Server->PacketManager()));
        const auto own = Server->Connect(), others = Other->Rooms->Connect("other");
        step(5);
        EXPECT_TRUE(own->Value && others->Value);
    }
    ~RoomMatchTest() override { FrontEndDevOptionsLogic::Matchmaking = true; }

    static MatchmakingData wish() { return {MetaData::Instance->AllStadiums.front()->ID, Trophies, 20, 20}; }
    Ref<RoomGameCreator> creator() {
        const auto settings =
            std::make_shared<GameSettings>(RoundBasedMode(3), MetaData::Instance->AllStadiums.front(), MatchMakingBracketType::Neutral);
        return Tech::New<RoomGameCreator>(Server, remote<PlayerDataModel>()->GetPlayerData(), settings, Factory, Trophies);
    }
    Ref<Peer> newPeer(const std::string& name) {
        const auto peer = Tech::New<Peer>(Hub);
        peer->Rooms->Connect(name);
        step(5);
        return peer;
    }
    /// Enters the room in which `Other` waits, and creates the match.
    GameCreationResult meet() {
        Other->Rooms->JoinRoom(wish());
        step(5);
        const auto game = creator()->CreateGame();
        step(10);
        Other->SendRecord(ScriptedMatch::player("Ravi", PlayerType::Human));
        step(5);
        EXPECT_TRUE(game->HasValueBeenSet);
        return game->Value;
    }
    /// Starts the match against Ravi, and sends his picks for the first over. Tests send Ravi's balls through `Other`.
    Ref<ClientGameRunner> begin(const std::function<RoundScore(std::uint32_t ball)>& play, std::uint16_t overs = 3) {
        const auto runner = std::dynamic_pointer_cast<ClientGameRunner>(meet().GameRunner);
        runner->GameModel.Settings->Mode.NumberOfOvers = overs;
        const auto own = Factory->Made.at(0), other = Factory->Made.at(1);
        own->Runner = runner;
        own->Play = [play](std::uint32_t, std::uint32_t ball) { return play(ball); };
        other->IsPicking = false;
        runner->RunGame();
        const auto& ravi = other->PlayerData->PlayerSessionID;
        const auto card = other->PlayerData->CardDeck.CharacterDeckCardIDs.front(), level = other->PlayerData->CardDeck.CharacterDeckLevels.front();
        for (const auto& packet :
             {ToPacket(ReadyForGame{}), ToPacket(BowlerSelectionData{ravi, card, level}), ToPacket(BatSelectionData{ravi, card, level})})
            Other->Send(packet);
        other->SetBowlingDataForRound(card, 1); // any bowler; without one, Ravi's side can't play a ball
        return runner;
    }
    void emoji(int number) { Server->Send(EmojiMessage{"own", static_cast<EmojiType>(number)}); }
};

}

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
    EXPECT_EQ(Factory->Made.size(), 2u);
}

TEST_F(RoomMatchTest, AnOpponentWhoLosesHisConnectionBeforeTheMatchIsReplaced) {
    const auto game = creator()->CreateGame();
    step(5);
    Other->Rooms->JoinRoom(wish());
    step(5);
    Hub.Drop(*Other->Rooms->Client, RoomDisconnect::ServerTimeout);
    for (int i = 0; i < 200 && Rooms->PlayersInRoomCount() == 2; ++i) step();
    const auto third = Tech::New<Peer>(Hub);
    third->Rooms->Connect("third");
    step(5);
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
        if (isAway) {
            Engine::Network::SetReach(Engine::Reach::None);
            Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
        }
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
    Engine::Network::SetReach(Engine::Reach::None);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    while (Hub.RoomCount() > 0) step();
    Engine::Network::SetReach(Engine::Reach::Local);
    step(40);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 1);
}

TEST_F(RoomMatchTest, ASearchCancelledWhileDisconnectedDoesntContinueAfterTheReconnect) {
    Rooms->JoinRoom(wish());
    Engine::Network::SetReach(Engine::Reach::None);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    Server->Disconnect(DisconnectionReason::ClientForced);
    Engine::Network::SetReach(Engine::Reach::Local);
    Rooms->Connect("own");
    step(10);
    EXPECT_TRUE(Rooms->Client->IsConnected());
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 0) << "the cancelled search has continued after the reconnect";
}

/// A reconnect would block the next search or leave the phone connected in the menu.
TEST_F(RoomMatchTest, AFinishedSearchDoesntReconnect) {
    const auto begin = [this] {
        Server->Delete();
        Server = Tech::New<RoomServer>(Rooms);
        return Server->Connect();
    };
    Server->Disconnect(DisconnectionReason::ClientForced);
    step(5);
    const auto lost = begin();
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    step(40);
    EXPECT_TRUE(lost->HasValueBeenSet && !lost->Value);
    EXPECT_FALSE(Rooms->Client->IsConnected());

    begin();
    Server->Delete(); // the player has left the lobby
    step(40);
    EXPECT_FALSE(Rooms->Client->IsConnected());
    begin();
    const auto next = begin();
    step(5);
    EXPECT_TRUE(next->Value);
}

TEST_F(RoomMatchTest, AnOpponentWithInvalidDataIsRejected) {
    Other->Rooms->JoinRoom(wish());
    step(5);
    const auto creating = creator();
    const auto game = creating->CreateGame();
    step(10);
    const auto twin = ScriptedMatch::player("Ravi", PlayerType::Human), rich = ScriptedMatch::player("Ravi", PlayerType::Human);
    const auto nameless = ScriptedMatch::player("Ravi", PlayerType::Human); // without a session id, he could pick cards that aren't in his deck
    nameless->PlayerSessionID = "";
    twin->PlayerSessionID = remote<PlayerDataModel>()->PlayerSessionID;
    rich->CardDeck.CharacterDeckLevels.front() = 99;
    for (const auto& player : {twin, rich, nameless, ScriptedMatch::player("Bot", PlayerType::AI)}) Other->SendRecord(player);
    step(5);
    EXPECT_FALSE(game->HasValueBeenSet);
    creating->Delete();
    EXPECT_EQ(Factory->Cleared, 1);
}

TEST_F(RoomMatchTest, PacketsSentDuringAConnectionLossArriveOnceAndInOrder) {
    meet();
    Rooms->UpdateRoomOptionsAfterLobbyCompleted();
    Other->Heard.clear();
    emoji(0);
    step(2);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    for (const int number : {1, 2, 3}) emoji(number);
    const auto ball = Server->SendPacketAndWaitForResponse(ToPacket(ReadyForGame{}), PacketType::ReadyForGame, 500);
    EXPECT_FALSE(ball->HasValueBeenSet);
    step(40);
    EXPECT_TRUE(ball->HasValueBeenSet) << "a packet that was sent after the reconnect isn't reported as sent";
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

TEST_F(RoomMatchTest, TheLastPacketsOfAMatchThatEndsOfflineAreSentAfterAReconnect) {
    meet();
    Rooms->UpdateRoomOptionsAfterLobbyCompleted();
    Other->Heard.clear();
    Engine::Network::SetReach(Engine::Reach::None);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    emoji(1);
    Server->Finish();
    Server->Delete();
    step(40);
    EXPECT_FALSE(Rooms->Connect("own")->Value) << "a new search reported a connection, although there was no network";
    Engine::Network::SetReach(Engine::Reach::Local);
    for (int i = 0; i < 100 && Other->Heard.empty(); ++i) step();
    EXPECT_EQ(Other->Heard, "1");

    // After its last packets, the match disconnects. The next search waits until the match has disconnected, and then connects.
    const auto again = Rooms->Connect("own");
    step(10);
    EXPECT_TRUE(again->Value);
    EXPECT_EQ(Rooms->PlayersInRoomCount(), 0);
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
    runner->Delete();
}

/// After a reconnect, packets may arrive twice. A repeated `EndOfPlayerOver` packet must not decide the super ball after a tie.
TEST_F(RoomMatchTest, ATieIsDecidedOnlyByTheScoresOfTheSuperBall) {
    const auto runner = begin([](std::uint32_t ball) { return RoundScore{ball > 6 ? 4 : 0}; });
    const auto& ravi = Factory->Made.at(1)->PlayerData->PlayerSessionID;
    const auto end = [&](std::size_t balls) {
        Other->Send(ToPacket(EndOfPlayerOver{ravi, 1, std::vector<RoundScore>(balls)}));
        Other->Send(ToPacket(ReadyToContinueGame{ravi, 1}));
    };
    for (int i = 0; i < 1000 && !runner->GameModel.InSuperBall; ++i) {
        if (i == 100) end(6);
        step();
    }
    ASSERT_TRUE(runner->GameModel.InSuperBall);
    end(6);
    end(200);
    step(100);
    EXPECT_EQ(runner->GameModel.CurrentOver, 1u);
    end(7);
    step(100);
    EXPECT_EQ(runner->GameModel.CurrentOver, 2u);
    runner->Delete();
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
    EXPECT_EQ(claimSixes(6), "006000");
    ASSERT_TRUE(runner->GameModel.InSuperBall);
    sendScore(6, 0); // a repeated packet, as after a reconnect
    claimSixes(6);
    sendScore(1, 1);
    EXPECT_EQ(claimSixes(7), "0060001") << "the packet at the end of the over has changed the score of a super ball";
    runner->Delete();
}

/// Both devices already have all scores, so they get the same result without a connection.
TEST_F(RoomMatchTest, AMatchWithAllScoresEndsWithAWinnerIfTheConnectionIsLost) {
    const auto runner = begin([](std::uint32_t) { return RoundScore{4}; }, 1);
    const auto own = Factory->Made.at(0), other = Factory->Made.at(1);
    Ref<PlayerData> winner;
    struct Ear : Engine::Listener { using Engine::Listener::On; } ear;
    ear.On(runner->GameFinished, [&winner](const EndOfGameData& end) { winner = end.Winner; });
    step(100);
    Other->Send(ToPacket(EndOfPlayerOver{other->PlayerData->PlayerSessionID, 1, std::vector<RoundScore>(6)}));
    step(100);
    own->OversCompleted = other->OversCompleted = {1}; // in the game, the sides set this after an over
    step(100);
    EXPECT_FALSE(winner) << "the match ended before the opponent was ready, although the connection wasn't lost";
    Engine::Network::SetReach(Engine::Reach::None);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    step(5);
    Engine::Network::SetReach(Engine::Reach::Local);
    EXPECT_EQ(winner, own->PlayerData);
    runner->Delete();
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
    Engine::Network::SetReach(Engine::Reach::None);
    Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    step(5);
    Engine::Network::SetReach(Engine::Reach::Local);
    step(40);
    EXPECT_FALSE(runner->IsDeleted()) << "the match has ended, although the opponent may have left";
    Other->Send(ToPacket(ReadyToContinueGame{ravi, 1}));
    step(40);
    EXPECT_TRUE(runner->IsDeleted()) << "the match doesn't end, although both players are ready";
}

// ---- packets of a manipulated game

namespace {

/// Two players who are connected through the stand-in room service and sockets. `Cheat` confirms packets only if a test calls
/// `Cheat->Packets.Connect`.
struct ServiceTest : MatchTest, Engine::RoomListener {
    StandIns::RoomOffice Office{Engine::RoomAcceptor::At(0), Engine::Config::Get("web_service.salt")};
    Engine::RemoteRooms Service{"127.0.0.1:" + std::to_string(Office.Port())};
    Ref<Peer> Victim = Tech::New<Peer>(Service), Cheat = Tech::New<Peer>(Service);
    int Drops = 0;

    ServiceTest() {
        Cheat->Packets.Disconnect();
        Victim->Rooms->Client->Listen(*this);
        for (const auto& [peer, name] : {std::pair{Victim, "victim"}, {Cheat, "cheat"}}) {
            const auto connected = peer->Rooms->Connect(name);
            EXPECT_TRUE(until([&] { return connected->HasValueBeenSet; }));
            peer->Rooms->JoinRoom({1, 20, 20, 20});
            EXPECT_TRUE(until([&] { return peer->Rooms->PlayersInRoomCount() > 0; }));
        }
        EXPECT_TRUE(until([&] { return Victim->Rooms->PlayersInRoomCount() == 2; }));
    }
    ~ServiceTest() override { Victim->Rooms->Client->Forget(*this); }
    void OnDisconnected(Engine::RoomDisconnect) override { ++Drops; }

    /// Runs frames in real time, which the sockets need. Returns false if `wanted` isn't true after 5000 frames of 1 ms.
    static bool until(const std::function<bool()>& wanted) {
        for (int i = 0; i < 5000 && !wanted(); ++i) {
            step(1, 0.001f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return wanted();
    }
};

struct CheatCase {
    const char* Name;
    int Code;
    Engine::RoomEvent::Caching Cache;
    std::size_t Length;
};
struct CheatTest : ServiceTest, testing::WithParamInterface<CheatCase> {};

}

INSTANTIATE_TEST_SUITE_P(Cheats, CheatTest,
                         testing::Values(CheatCase{"PacketsWithoutCaching", 1, Engine::RoomEvent::Caching::None, 100},
                                         CheatCase{"PacketsThatRemoveCachedOnes", 1, Engine::RoomEvent::Caching::Remove, 100},
                                         CheatCase{"ManyPackets", 1, Engine::RoomEvent::Caching::Add, 100},
                                         CheatCase{"LongPackets", 1, Engine::RoomEvent::Caching::Add, 4000},
                                         CheatCase{"LongConfirmations", 0, Engine::RoomEvent::Caching::Remove, 4000}),
                         [](const auto& info) { return info.param.Name; });

/// For some seconds after a reconnect, a device accepts the opponent's claim that it has lost. So a cheat could win by disconnecting his opponent.
TEST_P(CheatTest, ACheatCantDisconnectHisOpponent) {
    const auto talk = [this] {
        for (int i = 0; i < 90; ++i) Victim->Send(ToPacket(ReadyForGame{}));
        return until([this] { return Victim->Rooms->Client->IsAllConfirmed(); });
    };
    EXPECT_TRUE(talk());
    for (int i = 0; i < 180; ++i) {
        Engine::Bytes packet(GetParam().Length);
        packet[0] = static_cast<std::uint8_t>(i);
        Cheat->Rooms->Client->Raise({GetParam().Code, {packet}, GetParam().Cache, Engine::RoomEvent::Receivers::All});
    }
    EXPECT_TRUE(until([this] { return !Cheat->Rooms->Client->IsConnected() || Cheat->Rooms->Client->IsAllConfirmed(); }));
    EXPECT_TRUE(talk());
    EXPECT_EQ(Drops, 0);
}

/// The service limits the length of a search. This test fails if the lobby's name becomes too long for this limit.
TEST_F(ServiceTest, TheServiceAcceptsTheLongestPossibleSearch) {
    const auto seeker = Tech::New<Peer>(Service);
    const auto connected = seeker->Rooms->Connect("seeker");
    EXPECT_TRUE(until([&] { return connected->HasValueBeenSet; }));
    seeker->Rooms->JoinRoom({99, 1'000'000'000, 20, 20});
    EXPECT_TRUE(until([&] { return seeker->Rooms->PlayersInRoomCount() == 1; }));
}

TEST_F(ServiceTest, TheLongestPossiblePlayerDataArrives) {
    std::string name;
    for (int i = 0; i < 16; ++i) name += "क";
    const auto player = ScriptedMatch::player(name, PlayerType::Human);
    player->PlayerAvatarURI = std::string(1000, 'x');
    Cheat->Packets.Connect(0);
    Victim->SendRecord(player);
    EXPECT_TRUE(until([this] { return Cheat->Heard == "OpponentData "; }));
    EXPECT_EQ(Drops, 0);
}

TEST_F(ServiceTest, ASearchCancelledWhileTheLastMatchStillSendsPacketsDoesntBlockTheNextSearch) {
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
    ASSERT_TRUE(until([&] { return !rooms->Client->IsConnected(); })) << "the phone is still connected to the room service after a cancelled search";

    const auto next = rooms->Connect("victim");
    EXPECT_TRUE(until([&] { return next->HasValueBeenSet; }));
    EXPECT_TRUE(next->Value);
}

// ---- the winner of a match that has stalled

namespace {

constexpr float Never = 1000;

/// Tests the time limits of one side, in a match in which neither side does anything.
struct VerdictTest : RoomMatchTest, Engine::Listener {
    WatchedSide Side;
    Ref<ScriptedSide> Own, Opponent;
    Ref<MatchClocks> Clocks;
    std::string Verdict;
    float Passed = 0;

    VerdictTest() {
        const auto model = Globals::ScreenModels->GetDataModel<GameScreenModel>();
        model->GameRunner = std::dynamic_pointer_cast<ClientGameRunner>(meet().GameRunner);
        Rooms->UpdateRoomOptionsAfterLobbyCompleted();
        Own = Factory->Made.at(0);
        Opponent = Factory->Made.at(1);
        Side.GameDisconnectionManager = Tech::New<GameDisconnectionHandler>(Side, model, Server);
        Clocks = Tech::New<MatchClocks>(Side, model, Server, ModeType::RoundBased);
        On(Server->Disconnected,
           [this](DisconnectionReason reason) { Verdict += reason == DisconnectionReason::ClientForcedTimeout ? "won" : "lost"; });
    }
    ~VerdictTest() override { Engine::Network::SetReach(Engine::Reach::Local); }

    /// Runs until there is a verdict, but not longer than `seconds`. From second `cutOff` to second `back`, this device has no network. `onReturn` is
    /// called when the network returns.
    void Wait(float seconds, float cutOff, float back, const std::function<void()>& onReturn = {}) {
        constexpr float frame = 0.05f;
        bool wasCutOff = false;
        for (Passed = 0; Passed < seconds && Verdict.empty(); Passed += frame) {
            const bool isCutOff = Passed >= cutOff && Passed < back;
            Engine::Network::SetReach(isCutOff ? Engine::Reach::None : Engine::Reach::Local);
            if (isCutOff && Rooms->Client->IsConnected()) Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
            if (std::exchange(wasCutOff, isCutOff) && !isCutOff && onReturn) onReturn();
            step(1, frame);
        }
    }
};

/// A case in which the opponent claims that this side has lost.
struct ClaimCase {
    const char* Name;
    bool HasDropped;
    float SecondsSince;
    double SecondsStoodStill;
    const char* Verdict;
    float SecondsInBackground = 0, SecondsLoading = 0; // if `SecondsLoading` is set, `SecondsSince` counts from the over's first ball
};
struct ClaimTest : VerdictTest, testing::WithParamInterface<ClaimCase> {};

struct PickCase {
    const char* Name;
    float CutOff, Back;
    bool HasOpponentPicked;
    const char* Verdict;
};
struct PickVerdictTest : VerdictTest, testing::WithParamInterface<PickCase> {};

struct OverCase {
    const char* Name;
    bool IsDecisive;
    float CutOff, Back;
    const char* Verdict;
    float Earliest, Latest;
    bool IsSuperBall = false, HasOpponentLeft = false;
};
struct OverVerdictTest : VerdictTest, testing::WithParamInterface<OverCase> {};

/// The player leaves the app 10 s before the time limit of an over that doesn't decide the match.
struct AbsenceCase {
    const char* Name;
    bool HasBatted, HasOpponentBatted;
    double Seconds;
    /// The opponent's packets arrive after the reconnect.
    bool IsOpponentThere;
    const char* Verdict;
    bool IsReady = false;
};
struct AbsenceTest : VerdictTest, testing::WithParamInterface<AbsenceCase> {};

template <class Case> std::string nameOf(const testing::TestParamInfo<Case>& info) { return info.param.Name; }

}

INSTANTIATE_TEST_SUITE_P(Claims, ClaimTest,
                         testing::Values(ClaimCase{"NeverAway", false, 0, 0, ""}, ClaimCase{"JustBack", true, 25, 0, "lost"},
                                         ClaimCase{"BackForALongTime", true, 35, 0, ""}, ClaimCase{"FrozeForAMoment", false, 0, 1.5, ""},
                                         ClaimCase{"FreezesRepeatedly", false, 0, 3, "lost"}, ClaimCase{"TookACall", false, 0, 0, "lost", 6},
                                         ClaimCase{"LookedAtAMessage", false, 0, 0, "", 1}, ClaimCase{"StillLoading", false, 0, 0, "lost", 0, 94},
                                         ClaimCase{"LoadedForALongTime", false, 60, 0, "lost", 0, 30},
                                         ClaimCase{"LoadedNormally", false, 80, 0, "", 0, 10},
                                         ClaimCase{"StillLoadingBeforeAWinCanBeClaimed", false, 0, 0, "", 0, 70}),
                         nameOf<ClaimCase>);

/// If a device that has kept the opponent waiting rejected the claim, both players would win. If all devices accepted such claims, cheats could
/// always win.
TEST_P(ClaimTest, TheOpponentsClaimToHaveWonIsAcceptedOnlyIfThisDeviceMayHaveKeptHimWaiting) {
    Saved<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Match_Loading; // in this state, no screen shows the loss
    Globals::ScreenModels->GetDataModel<GameScreenModel>()->Player = Own->PlayerData;
    Side.GameDisconnectionManager->SetGameReady();
    Side.GameDisconnectionManager->RefreshForRoundStart();
    if (GetParam().HasDropped) Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    if (GetParam().SecondsLoading > 0) Clocks->StartOver();
    Wait(GetParam().SecondsLoading, Never, Never);
    if (GetParam().SecondsSince > 0) Clocks->StartBalls();
    Wait(GetParam().SecondsSince, Never, Never);
    for (double still = 0; still < GetParam().SecondsStoodStill; still += 0.3) Engine::App::StepFor(0.5);
    Side.GameDisconnectionManager->UpdateBackgroundTime(GetParam().SecondsInBackground);
    Other->Send(ToPacket(PlayerStateChange{Own->PlayerData->PlayerSessionID, PlayerState::Disconnected}));
    step(5);
    EXPECT_EQ(Verdict, GetParam().Verdict);
}

TEST_F(VerdictTest, AMatchIsLostIfItsRoomIsGoneAfterAReconnect) {
    Saved<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Match_Loading;
    Side.GameDisconnectionManager->SetGameReady();
    Rooms->Client->SetPlayerTtl(1);
    Wait(5, 1, 2);
    EXPECT_EQ(Verdict, "lost");
    EXPECT_LT(Passed, 3);
}

/// The service may refuse a reconnect because it is busy or hasn't noticed the connection loss yet. The player must not lose the match because of
/// this.
TEST_F(MatchTest, AReconnectIsRetriedUntilTheServiceReportsThatTheRoomIsGone) {
    using Engine::RoomMessage;
    using Kind = RoomMessage::Kind;
    const auto acceptor = Engine::RoomAcceptor::At(0);
    const auto client = Engine::RemoteRooms("127.0.0.1:" + std::to_string(acceptor->Port())).NewClient();
    const auto recovery = Tech::New<RecoverFromUnexpectedDisconnectSample>(client);
    struct Ear : Engine::Listener {
        using Engine::Listener::On;
    } ear;
    std::string log;
    ear.On(recovery->OnRejoinedRoom, [&] { log += "back "; });
    ear.On(recovery->RoomIsGone, [&] { log += "gone "; });
    Ref<Engine::RoomLink> link;
    const auto until = [](const std::function<bool()>& wanted) {
        for (int i = 0; i < 5000; ++i) {
            if (wanted()) return true;
            step(1, 0.01f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    };
    /// Waits until the client connects, and sends `answer`.
    const auto answer = [&](const RoomMessage& answer) {
        ASSERT_TRUE(until([&] { return (link = acceptor->Accept()) != nullptr; }));
        link->Send(answer);
    };
    const RoomMessage joined(Kind::Joined, std::int64_t{0}), busy(Kind::JoinFailed, std::int64_t{1}, std::string("Busy"));
    client->SetAuth("own", {});
    client->Connect();
    answer(joined);
    ASSERT_TRUE(until([&] { return client->InRoom(); }));
    client->Raise({1, {Engine::ToBytes("a packet that is lost with the connection")}});
    link->Close();
    for (const auto& next : {busy, busy, joined}) answer(next);
    EXPECT_TRUE(until([&] { return !log.empty(); }));
    EXPECT_TRUE(until([&] {
        const auto message = link->Receive();
        return message && message->What == Kind::Raise;
    }));
    link->Close();
    answer(RoomMessage(Kind::JoinFailed, std::int64_t{Engine::RoomClient::NoMatchFound}, std::string("The room is gone")));
    EXPECT_TRUE(until([&] { return log == "back gone "; })) << log;
    recovery->Delete();
}

/// The network is lost at `CutOff` and returns at `Back`, in seconds since the beginning of the pick.
INSTANTIATE_TEST_SUITE_P(Picks, PickVerdictTest,
                         testing::Values(PickCase{"TheOpponentIsGone", Never, Never, false, "won"},
                                         PickCase{"DroppedRightAfterThePick", 5.2f, Never, false, "lost"},
                                         PickCase{"DroppedAfterTheFirstQuestion", 7.5f, Never, false, "lost"},
                                         PickCase{"AwayAtTheFirstQuestionOnly", 6, 8, true, ""}),
                         nameOf<PickCase>);

TEST_P(PickVerdictTest, IfAPickTakesTooLongAConnectedPlayerWinsAndADisconnectedPlayerLosesUnlessHeReconnects) {
    Own->ValidateSelectedBowler(Own->Mode);
    if (GetParam().HasOpponentPicked) Own->SetBowlingDataForRound(Own->SelectedBowlerID, 1);
    Clocks->StartPick(true);
    Wait(PickSteps::SecondsUntilAsked + 4, GetParam().CutOff, GetParam().Back);
    EXPECT_EQ(Verdict, GetParam().Verdict);
}

/// All times are in seconds, counted from 1 s before the over's clock runs out. This side has batted. The packet at the end of the opponent's over
/// arrives when this device reconnects, or never.
INSTANTIATE_TEST_SUITE_P(Overs, OverVerdictTest,
                         testing::Values(OverCase{"TheOpponentIsGone", false, Never, Never, "won", 2, 5},
                                         OverCase{"TheOpponentIsGoneInTheLastOver", true, Never, Never, "won", 16, 20},
                                         OverCase{"TheOpponentIsGoneInASuperBall", false, Never, Never, "won", 16, 20, true},
                                         OverCase{"TheOpponentIsGoneAfterAShortConnectionLoss", false, 0.2f, 0.6f, "won", 12, 16, false, true},
                                         OverCase{"CutOff", false, 0.5f, Never, "lost", 6, 7},
                                         OverCase{"CutOffForAMoment", false, 0.5f, 3.5f, "", 0, Never},
                                         OverCase{"CutOffInTheLastOver", true, 0.5f, Never, "lost", 16, 17},
                                         OverCase{"BackInTheLastOver", true, 0.5f, 14, "", 0, Never}),
                         nameOf<OverCase>);

TEST_P(OverVerdictTest, InTheDecisiveOverADisconnectedPlayerGetsMoreTimeToReconnect) {
    const auto runner = Globals::ScreenModels->GetDataModel<GameScreenModel>()->GameRunner;
    if (GetParam().IsDecisive) runner->GameModel.ScoreModel->GetScoreForPlayer(*Own->PlayerData)->UpdateStandingForCurrentOver(1);
    runner->GameModel.InSuperBall = GetParam().IsSuperBall;
    Clocks->StartOver();
    Clocks->StartBalls();
    Own->OversCompleted = {1};
    Side.TotalOverTimer->UpdateTimer(Side.TotalOverTimer->DurationInMilliSeconds() - 1000);
    Wait(25, GetParam().CutOff, GetParam().Back, [this] {
        if (GetParam().HasOpponentLeft) return;
        Opponent->OversCompleted = {1};
        Own->GameIsReadyToContinue = Opponent->GameIsReadyToContinue = true;
    });
    EXPECT_EQ(Verdict, GetParam().Verdict);
    EXPECT_GE(Passed, GetParam().Earliest);
    EXPECT_LE(Passed, GetParam().Latest);
}

INSTANTIATE_TEST_SUITE_P(Absences, AbsenceTest,
                         testing::Values(AbsenceCase{"WhileBatting", false, false, 15, false, "lost"},
                                         AbsenceCase{"AfterTheLastBall", true, false, 15, false, "won"},
                                         AbsenceCase{"AfterTheLastBallForLong", true, false, 40, false, "won"},
                                         AbsenceCase{"AfterTheLastBallUntilShortlyBeforeTheTimeLimit", true, false, 9.5, false, "won"},
                                         AbsenceCase{"WhileThePresentOpponentBats", true, false, 15, true, ""},
                                         AbsenceCase{"WhileTheOpponentWaits", true, true, 31, true, "lost"},
                                         AbsenceCase{"WhileTheOpponentIsntReady", true, true, 31, false, "won", true}),
                         nameOf<AbsenceCase>);

TEST_P(AbsenceTest, APlayerWhoHasBattedDoesntLoseToAnOpponentWhoHasLeft) {
    Clocks->StartOver();
    Clocks->StartBalls();
    if (GetParam().HasBatted) Own->OversCompleted = {1};
    if (GetParam().HasOpponentBatted) Opponent->OversCompleted = {1};
    Own->GameIsReadyToContinue = GetParam().IsReady;
    Side.TotalOverTimer->UpdateTimer(Side.TotalOverTimer->DurationInMilliSeconds() - 10'000);
    Clocks->OnApplicationPause(true);
    Engine::Clock::Advance(GetParam().Seconds);
    Clocks->OnApplicationPause(false);
    Wait(60, 0, 3, [this] {
        if (!GetParam().IsOpponentThere) return;
        Opponent->OversCompleted = {1};
        Own->GameIsReadyToContinue = Opponent->GameIsReadyToContinue = true;
    });
    EXPECT_EQ(Verdict, GetParam().Verdict);
}

/// If the packet at the end of the opponent's over arrives in the frame in which the late over is judged, this side is ready only in the next frame.
TEST_F(VerdictTest, AnOverThatTakesTooLongIsJudgedAgainAfterTheOpponentsBallsWereShown) {
    Clocks->StartOver();
    Clocks->StartBalls();
    Own->OversCompleted = Opponent->OversCompleted = {1};
    Side.TotalOverTimer->UpdateTimer(Side.TotalOverTimer->DurationInMilliSeconds() - 1000);
    Side.IsWatching = true;
    Wait(6, Never, Never); // in this time, the over is judged twice
    Side.IsWatching = false;
    Wait(10, Never, Never);
    EXPECT_EQ(Verdict, "lost");
    EXPECT_GE(Passed, 2);
    EXPECT_LE(Passed, 4.5f);
}

/// If both players leave the match after a pick, the one who returns must win, because otherwise both would lose.
TEST_F(VerdictTest, APlayerWhoHasPickedMayLeaveTheAppUntilTheOpponentHasPicked) {
    for (const bool isBowler : {true, false}) {
        SCOPED_TRACE(isBowler ? "the opponent picks a bowler late" : "the opponent never picks a batter");
        if (isBowler) Own->ValidateSelectedBowler(Own->Mode);
        else Own->ValidateSelectedBat(Own->Mode);
        Clocks->StartPick(isBowler);
        Clocks->OnApplicationPause(true);
        Engine::Clock::Advance(31);
        Clocks->OnApplicationPause(false);
        EXPECT_EQ(Verdict, "");
        if (isBowler) Own->SetBowlingDataForRound(Own->SelectedBowlerID, 1);
        Wait(10, Never, Never);
        EXPECT_EQ(Verdict, isBowler ? "" : "won");
    }
}

/// The packet that lets the opponent continue waits on this device until the reconnect. If the player's next pick was shortened nevertheless, he
/// would hardly have time for it.
TEST_F(VerdictTest, AfterAConnectionLossAPickIsShortenedOnlyIfTheOpponentMayHaveContinued) {
    for (const bool isSentOffline : {false, true}) {
        SCOPED_TRACE(isSentOffline ? "the opponent can continue after the reconnect" : "the opponent may have continued during the interruption");
        if (!isSentOffline) Clocks->LetOpponentContinue();
        Wait(1, 0, Never);
        if (isSentOffline) Clocks->LetOpponentContinue();
        Wait(9, 0, 8);
        Clocks->BeginPause(1.7f, 1.7f);
        Wait(1.7f, Never, Never);
        if (isSentOffline) EXPECT_EQ(Clocks->SecondsLeftForPick(), PickSteps::SecondsForPick);
        else EXPECT_LT(Clocks->SecondsLeftForPick(), 1);
        Wait(5, Never, Never);
    }
}
