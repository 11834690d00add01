#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/net/room_hub.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Player : RoomListener {
    explicit Player(RoomHub& hub, const std::string& name) : Client(hub.NewClient()) {
        Client->SetAuth(name, {{"PlayerId", name}, {"Token", "t"}});
        Client->Listen(*this);
    }
    void OnMasterReached() override { Log += "master "; }
    void OnJoined() override { Log += "joined "; }
    void OnJoinRandomFailed(int, const std::string&) override { Log += "none "; }
    void OnDisconnected(RoomDisconnect cause) override { Log += NameOf(cause) + " "; }
    void OnPlayerEntered(const std::string& user) override { Log += "+" + user + " "; }
    void OnPlayerLeft(const std::string& user) override { Log += "-" + user + " "; }
    void OnEvent(const RoomEvent& event) override {
        Log += std::to_string(event.Code) + ToString(event.Content.at(0)) + " ";
    }
    void Send(const std::string& text) {
        Client->Raise({1, {ToBytes(text)}, RoomEvent::Caching::Add, RoomEvent::Receivers::Others});
    }
    /// Removes a received event from the cache, as the game does. Also sends all players an event with the code 0.
    void Confirm(const std::string& text) { Client->Raise({0, {ToBytes(text)}, RoomEvent::Caching::Remove, RoomEvent::Receivers::All}); }
    std::string Take() { return std::exchange(Log, ""); }
    Ref<RoomClient> Client;
    std::string Log; // an event is recorded as its code and its content: "12 " has the code 1 and the content "2"
};

struct RoomHubTest : testing::Test {
    RoomHubTest() { Clock::Set(DateTime(2027, 1, 1)); }
    ~RoomHubTest() override { App::Reset(); }
    static void step(int frames = 2) {
        for (int i = 0; i < frames; ++i) App::Step(0.1f);
    }
    void meet() {
        a.Client->Connect();
        b.Client->Connect();
        step();
        RoomOptions options;
        options.Lobby = "lobby";
        options.PlayerTtl = 5000;
        options.Properties = {{"C1", 300}, {"C3", 2}};
        options.LobbyProperties = {"C1", "C3"};
        a.Client->CreateRoom(options);
        step();
        b.Client->JoinRandom({"lobby", 2, {}, "C1 > 200 AND C1 < 400 AND C3 = 2"});
        step();
        ASSERT_TRUE(b.Client->InRoom());
        a.Take();
        b.Take();
    }
    RoomHub hub;
    Player a{hub, "a"}, b{hub, "b"};
};

TEST_F(RoomHubTest, ASearchFindsOnlyMatchingRoomsOfTheSameVersion) {
    meet();
    Player c(hub, "c");
    c.Client->Connect();
    EXPECT_EQ(c.Log, "") << "a listener was called before `Connect` had returned";
    step();
    EXPECT_TRUE(c.Client->JoinRandom({"lobby", 2, {}, "C3 = 2"}));
    step();
    EXPECT_EQ(c.Take(), "master none ") << "the search found a full room";

    a.Client->Leave(false); // frees a place
    for (const char* filter : {"C1 > 300", "C9 = 1", "nonsense"}) { // too low value, unknown property, malformed filter
        EXPECT_TRUE(c.Client->JoinRandom({"lobby", 2, {}, filter}));
        step();
    }
    EXPECT_EQ(c.Take(), "none none none ");
    Player d(hub, "d");
    d.Client->Connect();
    d.Client->GameVersion = "another";
    step();
    for (auto* player : {&d, &c}) {
        player->Client->JoinRandom({"lobby", 2, {}, "C3 = 2"});
        step();
    }
    EXPECT_EQ(d.Take(), "master none ");
    EXPECT_EQ(c.Take(), "joined ");
}

TEST_F(RoomHubTest, TwoPlayersWhoSearchAtTheSameTimeMeet) {
    RoomOptions options;
    options.Lobby = "lobby";
    options.Properties = {{"C1", 1}};
    options.LobbyProperties = {"C1"};
    for (auto* player : {&a, &b}) player->Client->Connect();
    step();
    for (auto* player : {&a, &b}) player->Client->JoinRandom({"lobby", 2, {}, "C1 = 1"});
    step();
    for (auto* player : {&a, &b}) player->Client->CreateRoom(options);
    step();
    EXPECT_EQ(a.Client->PlayerCount(), 2) << "each player has created a room of his own";
}

TEST_F(RoomHubTest, EventsSentToADisconnectedPlayerArriveOnceAndInOrder) {
    meet();
    a.Send("0");
    step();
    b.Confirm("0");
    step();
    EXPECT_EQ(b.Take(), "10 00 ");
    hub.Drop(*b.Client, RoomDisconnect::ClientTimeout);
    for (const char* text : {"1", "2", "3"}) a.Send(text);
    step(10);
    EXPECT_EQ(a.Client->PlayerCount(), 2) << "a disconnected player lost his place in the room immediately";
    EXPECT_TRUE(b.Client->ReconnectAndRejoin());
    step();
    a.Send("4");
    step();
    EXPECT_EQ(b.Take(), "ClientTimeout joined 11 12 13 14 ");
}

TEST_F(RoomHubTest, RemovingAnOpponentsCachedEventKeepsThePlayersOwnIdenticalEvent) {
    meet();
    a.Send("0");
    b.Send("0");
    hub.Drop(*b.Client, RoomDisconnect::ClientTimeout);
    step();
    a.Confirm("0");
    step();
    b.Client->ReconnectAndRejoin();
    step();
    EXPECT_EQ(b.Take(), "ClientTimeout joined 10 ");
}

TEST_F(RoomHubTest, APlayerCantSendEventsToARoomThatHeHasLeft) {
    meet();
    a.Client->Leave(false);
    a.Send("1"); // in the same frame, in which the client still counts as being in the room
    step();
    EXPECT_EQ(b.Take(), "-a ");
}

TEST_F(RoomHubTest, ALostConnectionCancelsAPlayersAttemptToRejoinTheRoom) {
    meet();
    hub.Drop(*b.Client, RoomDisconnect::ClientTimeout);
    a.Send("0");
    b.Client->ReconnectAndRejoin();
    hub.Drop(*b.Client, RoomDisconnect::ClientTimeout);
    step();
    EXPECT_FALSE(b.Client->IsConnected());
    b.Client->ReconnectAndRejoin();
    step();
    EXPECT_EQ(b.Take(), "ClientTimeout ClientTimeout joined 10 ");
}

TEST_F(RoomHubTest, ADisconnectedPlayerLosesHisPlaceInTheRoomAfterHisTimeToLive) {
    meet();
    hub.Drop(*b.Client, RoomDisconnect::Exception);
    a.Client->SetPlayerTtl(1); // shortens the time in which `a` can return to the room, but not `b`'s time
    step(49);
    EXPECT_EQ(a.Take(), "");
    step(3);
    EXPECT_EQ(a.Take(), "-b ");
    EXPECT_EQ(a.Client->PlayerCount(), 1);
    b.Client->ReconnectAndRejoin();
    step();
    EXPECT_EQ(b.Take(), "Exception master ");
    a.Client->Leave(false);
    a.Client->Disconnect();
    step();
    EXPECT_EQ(a.Take(), "master ByClient ");
    EXPECT_EQ(hub.RoomCount(), 0u);
}

TEST_F(RoomHubTest, APlayerCantShortenTheTimeForWhichAnEmptyRoomIsKeptForHisOpponent) {
    meet();
    a.Client->SetEmptyTtl(5000);
    b.Client->SetEmptyTtl(1);
    for (auto* player : {&a, &b}) hub.Drop(*player->Client, RoomDisconnect::ClientTimeout);
    step(10);
    a.Client->ReconnectAndRejoin();
    step();
    EXPECT_TRUE(a.Client->InRoom());
}

TEST_F(RoomHubTest, AfterDisconnectAClientCantRejoinItsOldRoom) {
    for (const bool wasCutOff : {false, true}) {
        SCOPED_TRACE(wasCutOff ? "`Disconnect` after a lost connection" : "`Disconnect` in the room");
        meet();
        if (wasCutOff) hub.Drop(*b.Client, RoomDisconnect::ClientTimeout);
        b.Client->Disconnect();
        step();

        b.Client->Connect();
        step();
        hub.Drop(*b.Client, RoomDisconnect::ClientTimeout);
        EXPECT_FALSE(b.Client->ReconnectAndRejoin());
        EXPECT_EQ(a.Client->PlayerCount(), 2) << "the client's place in its old room was released before its time to live had expired";
        a.Client->Leave(false);
        a.Client->Disconnect();
        step();
    }
}

/// Each search checks all rooms, so abandoned rooms would slow it down.
TEST_F(RoomHubTest, AbandonedRoomsAreDeletedUnlessAnOpponentIsInThem) {
    meet();
    RoomOptions options;
    options.PlayerTtl = options.EmptyTtl = 100000;
    for (int i = 0; i < 5; ++i) {
        a.Client->Leave(true);
        step();
        a.Client->CreateRoom(options);
        step();
    }
    EXPECT_EQ(hub.RoomCount(), 2u);
    EXPECT_EQ(b.Client->PlayerCount(), 2);

    a.Client->SetPlayerTtl(1);
    hub.Drop(*a.Client, RoomDisconnect::ClientTimeout);
    step();
    a.Client->Connect();
    step();
    a.Client->JoinRandom({});
    step();
    EXPECT_TRUE(a.Client->InRoom());
    EXPECT_EQ(hub.RoomCount(), 2u) << "a room was deleted when a player who had lost his place there entered it again";
}

TEST_F(RoomHubTest, EventsHeldBackArriveAfterTheirRelease) {
    meet();
    hub.Hold(*b.Client, true);
    a.Send("1");
    a.Send("2");
    step();
    EXPECT_EQ(b.Take(), "");
    hub.Hold(*b.Client, false);
    step();
    EXPECT_EQ(b.Take(), "11 12 ");
}

TEST_F(RoomHubTest, AClientIsDisconnectedIfNoFrameRunsForLongerThanItsKeepAliveTime) {
    meet();
    a.Client->KeepAliveSeconds = 90;
    b.Client->KeepAliveSeconds = 60;
    Clock::Advance(61);
    step();
    EXPECT_EQ(a.Take(), "");
    EXPECT_EQ(b.Take(), "ClientTimeout ");
}

}
