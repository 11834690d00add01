#include "engine/core/app.h"
#include "engine/core/crypto.h"
#include "engine/core/device.h"
#include "engine/net/remote_rooms.h"
#include "standins/rooms/room_office.h"
#include "tests/standins/wires.h"
#include <gtest/gtest.h>
#include <thread>

using namespace Engine;

namespace {

/// A player. If he loses his connection, `until` reconnects him, provided that he is in `Players`.
struct Player : RoomListener {
    Player(const std::string& address, const std::string& name, const std::string& salt = "salt") : Client(RemoteRooms(address).NewClient()) {
        Client->Listen(*this);
        Client->SetAuth(name, {{"PlayerId", name}, {"Token", Crypto::Sha1(ToBytes(salt + name))}});
        Client->Connect();
        Client->GameVersion = "4";
    }
    void OnAuthFailed(const std::string&) override { IsRefused = true; }
    void OnDisconnected(RoomDisconnect cause) override {
        ++Drops;
        IsAway = CanRecover(cause);
    }
    void OnJoined() override {
        ++Joins;
        IsAway = false;
        for (const auto& text : std::exchange(Waiting, {})) Say(text);
    }
    void OnEvent(const RoomEvent& event) override {
        Heard += ToString(event.Content.at(0));
        // Removes the event from the room's cache, as the game does.
        Client->Raise({0, event.Content, RoomEvent::Caching::Remove, RoomEvent::Receivers::All});
    }
    void Say(const std::string& text) {
        if (!Waiting.empty() || !Client->Raise({1, {ToBytes(text)}, RoomEvent::Caching::Add, RoomEvent::Receivers::Others})) Waiting.push_back(text);
    }

    Ref<RoomClient> Client;
    std::vector<std::string> Waiting;
    std::string Heard;
    int Drops = 0, Joins = 0;
    bool IsRefused = false, IsAway = false;
};

struct RoomOfficeTest : testing::Test {
    RoomOfficeTest() {
        App::Reset();
        Network::SetReach(Reach::Local);
        Office = std::make_unique<StandIns::RoomOffice>(RoomAcceptor::At(0), "salt");
    }
    /// Runs up to 10,000 frames, until `wanted` returns true. The frames take real time, because the messages use sockets.
    bool until(const std::function<bool()>& wanted) {
        for (int i = 0; i < 10000 && !wanted(); ++i) {
            for (auto* player : Players)
                if (player->IsAway) player->Client->ReconnectAndRejoin();
            App::StepMeasured();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return wanted();
    }
    /// Both players join a room that `a` creates.
    void meet(Player& a, Player& b) {
        const int joins = a.Joins + b.Joins;
        ASSERT_TRUE(until([&] { return a.Client->IsConnected() && b.Client->IsConnected(); }));
        RoomOptions options;
        options.Lobby = "lobby";
        options.PlayerTtl = options.EmptyTtl = 60000;
        options.Properties = {{"C1", 20}};
        options.LobbyProperties = {"C1"};
        a.Client->CreateRoom(options);
        ASSERT_TRUE(until([&] { return a.Joins + b.Joins == joins + 1; }));
        b.Client->JoinRandom({"lobby", 2, {}, "C1 > 10"});
        ASSERT_TRUE(until([&] { return a.Joins + b.Joins == joins + 2 && a.Client->PlayerCount() == 2; }));
    }
    std::string address() const { return "127.0.0.1:" + std::to_string(Office->Port()); }
    std::unique_ptr<StandIns::RoomOffice> Office;
    std::vector<Player*> Players;
};

}

TEST_F(RoomOfficeTest, EventsSentWhileAConnectionIsLostArriveOnceAndInOrder) {
    Player a(address(), "a"), b(address(), "b");
    Players = {&a, &b};
    meet(a, b);

    a.Say("1");
    ASSERT_TRUE(until([&] { return b.Heard == "1"; }));
    Office->Cut("b", 0.2);
    a.Say("2");
    b.Say("x"); // b doesn't know yet that his connection is lost
    ASSERT_TRUE(until([&] { return b.Drops > 0; }));
    a.Say("3");
    b.Say("y");
    ASSERT_TRUE(until([&] { return a.Heard.size() >= 2 && b.Heard.size() >= 3; }));
    a.Say("4");
    b.Say("z");
    ASSERT_TRUE(until([&] { return a.Heard.size() >= 3 && b.Heard.size() >= 4; }));
    EXPECT_EQ(a.Heard, "xyz");
    EXPECT_EQ(b.Heard, "1234");
}

TEST_F(RoomOfficeTest, APlayerWhoHasLeftARoomSendsNoneOfItsEventsToHisNextRoom) {
    Player a(address(), "a"), b(address(), "b");
    Players = {&a, &b};
    meet(a, b);
    b.Say("!"); // can't be confirmed before b disconnects
    b.Client->Disconnect();
    ASSERT_TRUE(until([&] { return b.Drops > 0; }));
    EXPECT_FALSE(b.IsAway) << "the client would return to a room that the player has left";
    a.Client->Leave(false);
    ASSERT_TRUE(until([&] { return !a.Client->InRoom(); }));
    a.Heard.clear();
    b.Client->Connect();
    meet(b, a);
    b.Say("5");
    ASSERT_TRUE(until([&] { return !a.Heard.empty(); }));
    EXPECT_EQ(a.Heard, "5");
}

TEST_F(RoomOfficeTest, ClientsReceiveNewEventsAfterARestartOfTheService) {
    Player a(address(), "a"), b(address(), "b");
    Players = {&a, &b};
    meet(a, b);
    for (const auto* word : {"1", "2", "3"}) a.Say(word);
    ASSERT_TRUE(until([&] { return b.Heard == "123" && a.Client->IsAllConfirmed(); }));
    const int port = Office->Port();
    Office.reset();
    Office = std::make_unique<StandIns::RoomOffice>(RoomAcceptor::At(port), "salt");
    ASSERT_TRUE(until([&] { return a.Drops > 0 && b.Drops > 0; }));
    meet(a, b);
    a.Say("4");
    EXPECT_TRUE(until([&] { return b.Heard == "1234"; })) << b.Heard;
}

/// On a bad network, the first packets may be lost. A refused connection isn't retried.
TEST_F(RoomOfficeTest, AClientRetriesToConnectIfTheRoomServiceDoesntAnswer) {
    const auto formerAddress = address();
    const int port = Office->Port();
    Office.reset();
    Player refused(formerAddress, "refused");
    const auto asked = std::chrono::steady_clock::now();
    EXPECT_TRUE(until([&] { return refused.Drops > 0; }));
    EXPECT_LT(std::chrono::steady_clock::now() - asked, std::chrono::seconds(1));

    auto deaf = RoomAcceptor::At(port);
    Player a(formerAddress, "a");
    Ref<RoomLink> lost;
    ASSERT_TRUE(until([&] { return lost || (lost = deaf->Accept()); }));
    deaf.reset();
    Office = std::make_unique<StandIns::RoomOffice>(RoomAcceptor::At(port), "salt");
    EXPECT_TRUE(until([&] { return a.Client->IsConnected(); }));
    EXPECT_EQ(a.Drops, 0);
}

TEST_F(RoomOfficeTest, ClientsWithoutAValidTokenAreRefused) {
    Player wrong(address(), "a", "pepper"), empty(address(), "");
    const auto noise = RoomLink::To(address()), silence = RoomLink::To(address());
    noise->Send(RoomMessage(RoomMessage::Kind::Raise, std::string("hello")));
    EXPECT_TRUE(until([&] { return wrong.IsRefused && empty.IsRefused && noise->IsClosed() && silence->IsClosed(); }));
    EXPECT_EQ(Office->GuestCount(), 0u);
    EXPECT_EQ(Office->StrangerCount(), 0u);
}

TEST_F(RoomOfficeTest, AnOpponentWhoKnowsAPlayersIdAndTokenCantTakeThePlayersPlace) {
    Player a(address(), "a"), b(address(), "b");
    Players = {&a, &b};
    meet(a, b);
    // An opponent knows the player's id, and can calculate the token from it.
    const auto thief = RoomLink::To(address());
    thief->Send(RoomMessage(RoomMessage::Kind::Hello, std::string("b"), std::string("4"), std::int64_t{1}, std::int64_t{0}, std::string("guessed"),
                            std::string("PlayerId"), std::string("b"), std::string("Token"), Crypto::Sha1(ToBytes("saltb"))));
    bool wasRefused = false;
    ASSERT_TRUE(until([&] {
        while (const auto message = thief->Receive()) {
            EXPECT_NE(message->What, RoomMessage::Kind::Joined);
            wasRefused |= message->What == RoomMessage::Kind::JoinFailed;
        }
        return wasRefused;
    }));
    a.Say("1");
    EXPECT_TRUE(until([&] { return b.Heard == "1"; }));
    EXPECT_EQ(b.Drops, 0);
}

TEST_F(RoomOfficeTest, APlayerWhoFloodsARoomIsDisconnectedButNotHisOpponent) {
    Player a(address(), "a"), b(address(), "b");
    Players = {&b}; // a doesn't reconnect
    meet(a, b);
    const std::string word(1000, 'x');
    for (int i = 0; i < 3000 && a.Client->InRoom(); ++i) {
        a.Say(word);
        if (i % 100 == 0) App::StepMeasured();
    }
    EXPECT_TRUE(until([&] { return a.Drops > 0; }));
    EXPECT_EQ(b.Drops, 0);
    EXPECT_LT(b.Heard.size(), 400 * word.size()) << "the opponent's phone had to read too many packets";
}

TEST_F(RoomOfficeTest, ConfirmationsOfReceivedPacketsDontCountTowardsAPlayersLimit) {
    Player a(address(), "a"), b(address(), "b");
    Players = {&a, &b};
    meet(a, b);
    // A player may send 200 packets at once. b confirms 180 packets, and sends 150 of his own.
    for (int i = 0; i < 180; ++i) a.Say("x");
    ASSERT_TRUE(until([&] { return b.Heard.size() == 180; }));
    for (int i = 0; i < 150; ++i) b.Say("y");
    EXPECT_TRUE(until([&] { return a.Heard.size() == 150; }));
    EXPECT_EQ(a.Drops + b.Drops, 0);
}

// ---- tests with simulated links, which allow any number of clients

namespace {

using Kind = RoomMessage::Kind;

struct WireTest : RoomOfficeTest {
    WireTest() {
        auto acceptor = std::make_unique<WireAcceptor>();
        Acceptor = acceptor.get();
        Office = std::make_unique<StandIns::RoomOffice>(std::move(acceptor), "salt");
    }
    Ref<Wire> knock(const std::string& name, bool isBack = false) {
        const auto wire = std::make_shared<Wire>();
        wire->Say(RoomMessage(Kind::Hello, name, std::string("4"), std::int64_t{isBack}, std::int64_t{0}, std::string("secret"),
                              std::string("PlayerId"), name, std::string("Token"), Crypto::Sha1(ToBytes("salt" + name))));
        return Acceptor->Waiting.emplace_back(wire);
    }
    static void step() {
        for (int i = 0; i < 3; ++i) App::Step(0.001f); // accepts links, reads each `Hello`, replies
    }
    static bool hears(const Ref<Wire>& wire, Kind what) {
        step();
        return std::ranges::count(wire->Heard, what) > 0;
    }
    static void makeRoom(Wire& wire, const std::string& lobby, std::int64_t players = 2) {
        wire.Say(RoomMessage(Kind::CreateRoom, lobby, players, std::int64_t{100000}, std::int64_t{100000}));
    }
    static void enterRoom(Wire& wire, const std::string& lobby, std::int64_t players = 2) {
        wire.Say(RoomMessage(Kind::JoinRandom, lobby, players, std::string()));
    }
    /// Puts each group into a separate room. Returns true if all groups are in their rooms.
    bool meet(const std::vector<std::vector<Ref<Wire>>>& groups) {
        step();
        const int first = Rooms;
        for (const auto& group : groups) makeRoom(*group[0], std::to_string(Rooms++));
        step();
        for (int i = first; i < Rooms; ++i)
            if (const auto& group = groups[static_cast<std::size_t>(i - first)]; group.size() > 1) enterRoom(*group[1], std::to_string(i));
        step();
        return std::ranges::all_of(groups, [](const auto& group) { return std::ranges::count(group.back()->Heard, Kind::Joined) > 0; });
    }
    WireAcceptor* Acceptor = nullptr;
    int Rooms = 0, Names = 0;
};

}

/// Phone networks put thousands of players behind one address, so the service can't limit the number of connections per address.
TEST_F(WireTest, HundredsOfConnectionsThatSendNothingDontPreventPlayersFromConnecting) {
    const auto a = knock("a"), b = knock("b");
    ASSERT_TRUE(meet({{a, b}}));
    std::vector<Ref<Wire>> silent(400);
    const auto openSilentLinks = [&] {
        for (auto& link : silent)
            if (!link || link->IsClosed()) link = Acceptor->Waiting.emplace_back(std::make_shared<Wire>());
    };
    openSilentLinks();
    step();
    EXPECT_EQ(Office->StrangerCount(), 200u); // the limit
    b->Close(); // the player loses his connection for a moment
    const auto newcomer = knock("newcomer"), back = knock("b", true);
    openSilentLinks(); // replaces the links that the service has closed
    EXPECT_TRUE(hears(newcomer, Kind::Master));
    EXPECT_TRUE(hears(back, Kind::Joined));
}

/// Any client can invent player ids. Some of these clients create a room, others share a room, and all disconnect immediately.
TEST_F(WireTest, ClientsWithFakePlayerIdsDontLockPlayersOutOrTakeTheirPlaces) {
    const auto a = knock("a"), b = knock("b");
    ASSERT_TRUE(meet({{a, b}}));
    b->Close(); // the player loses his connection for a moment
    for (int turn = 0; turn < 110; ++turn) {
        std::vector<std::vector<Ref<Wire>>> groups(10);
        for (auto& group : groups)
            while (group.size() < (turn < 10 ? 1 : 2)) group.push_back(knock(std::to_string(++Names)));
        ASSERT_TRUE(meet(groups)) << turn;
        for (const auto& group : groups)
            for (const auto& one : group) one->Close();
    }
    EXPECT_EQ(Office->GuestCount(), 2000u); // the limit
    EXPECT_TRUE(hears(knock("newcomer"), Kind::Master));
    EXPECT_TRUE(hears(knock("b", true), Kind::Joined));
}

/// Even a full service keeps a disconnected player while another player in his room is connected.
TEST_F(WireTest, AConnectedPlayerCantReserveThousandsOfPlacesInALargeRoom) {
    const auto host = knock("host");
    step();
    makeRoom(*host, "large", 5000);
    for (int turn = 0; turn < 105; ++turn) {
        std::vector<Ref<Wire>> crowd;
        while (crowd.size() < 20) crowd.push_back(knock(std::to_string(++Names)));
        step();
        for (const auto& one : crowd) enterRoom(*one, "large", 5000);
        step();
        for (const auto& one : crowd) one->Close();
    }
    EXPECT_TRUE(hears(knock("newcomer"), Kind::Master));
}

/// The room would cache packets with no part or with several parts, and send all of them to the opponent after each reconnection.
TEST_F(WireTest, PacketsWithoutExactlyOnePartArentForwarded) {
    for (const std::size_t parts : {0, 1, 2, 16000}) {
        SCOPED_TRACE(parts);
        const auto cheat = knock("cheat" + std::to_string(parts)), victim = knock("victim" + std::to_string(parts));
        ASSERT_TRUE(meet({{cheat, victim}}));
        RoomMessage packet(Kind::Raise, std::int64_t{1}, std::int64_t{1}, std::int64_t{1}, std::int64_t{0});
        packet.Parts.resize(4 + parts);
        cheat->Say(packet);
        EXPECT_EQ(hears(victim, Kind::Event), parts == 1);
        EXPECT_EQ(cheat->IsClosed(), parts != 1);
    }
}

/// With a filter of 50 KB, a search in a few hundred rooms used to block the service for a second.
TEST_F(WireTest, ASearchWithATooLongFilterIsRefused) {
    const auto cheat = knock("cheat");
    step();
    std::string filter = "C1 > 0";
    while (filter.size() < 50000) filter += " AND C1 > 0";
    cheat->Say(RoomMessage(Kind::JoinRandom, std::string("lobby"), std::int64_t{2}, filter));
    EXPECT_FALSE(hears(cheat, Kind::JoinRandomFailed));
    EXPECT_TRUE(cheat->IsClosed());
}

/// A few hundred clients that only search could block the service.
TEST_F(WireTest, AClientThatSearchesTooOftenIsDisconnected) {
    const auto player = knock("player"), attacker = knock("attacker");
    step();
    for (int i = 0; i < 6; ++i) enterRoom(*player, "lobby");
    for (int i = 0; i < 20; ++i) enterRoom(*attacker, "lobby");
    step();
    EXPECT_FALSE(player->IsClosed());
    EXPECT_TRUE(attacker->IsClosed());
}

/// A player's id is sent to all other players in his room, so it must be short.
TEST_F(WireTest, TooLongPlayerIdsAreRefused) {
    const std::string longest(100, 'x');
    EXPECT_TRUE(hears(knock(longest), Kind::Master));
    EXPECT_TRUE(hears(knock(longest + "x"), Kind::Refused));
    EXPECT_EQ(Office->GuestCount(), 1u);
}
