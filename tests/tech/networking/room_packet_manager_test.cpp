/*
 * Tests how the packet manager queues, sends and receives packets, with a room that is a plain
 * object in memory. The test switches the room between ready and not ready, and calls its listener
 * directly to play the part of the room service. Whatever the manager raises is recorded as short
 * text, so one comparison covers both the content and the order.
 */
#include "engine/core/clock.h"
#include "tech/networking/packet_manager.h"
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;
using namespace Tech::Networking;

namespace {

/// A room that only records the events sent to it.
struct QuietRoom : Engine::RoomClient {
    // Ready answers all three state queries and also decides whether Raise accepts an event;
    // Throws makes Raise fail with an exception instead.
    bool Ready = true, Throws = false;
    std::vector<std::string> Sent;
    Engine::RoomListener* Listener = nullptr;

    bool IsConnected() const override { return Ready; }
    bool IsReady() const override { return Ready; }
    bool InRoom() const override { return Ready; }
    bool IsAllConfirmed() const override { return true; }
    void SetAuth(const std::string&, const std::vector<std::pair<std::string, std::string>>&) override {}
    bool Connect() override { return true; }
    bool Reconnect() override { return true; }
    bool ReconnectAndRejoin() override { return true; }
    bool Disconnect() override { return true; }
    bool JoinRandom(const Engine::RoomSearch&) override { return true; }
    bool CreateRoom(const Engine::RoomOptions&) override { return true; }
    void Leave(bool) override {}
    bool IsOpen() const override { return true; }
    void SetOpen(bool) override {}
    void SetPlayerTtl(int) override {}
    void SetEmptyTtl(int) override {}
    int PlayerCount() const override { return 2; }
    bool Raise(const Engine::RoomEvent& event) override {
        if (Throws) throw std::length_error("The message is too long for the room service");
        if (!Ready) return false;
        // Records the event code and the first byte of the first content. A packet begins with the
        // low byte of its ID, so for IDs below 256 the text 1:5 means code 1 and packet 5.
        Sent.push_back(std::to_string(event.Code) + ":" + std::to_string(event.Content[0].at(0)));
        return true;
    }
    void Listen(Engine::RoomListener& listener) override { Listener = &listener; }
    void Forget(Engine::RoomListener&) override { Listener = nullptr; }
};

struct RoomPacketTest : FlowTest {
    std::shared_ptr<QuietRoom> room = std::make_shared<QuietRoom>();
    // Declared after room, because members are initialised in order and the manager needs the
    // room.
    RoomPacketManager manager{room};
    void send(std::uint32_t id) { manager.SendPacket(std::make_shared<Packet>(id, std::uint16_t{0}), ""); }
};

TEST_F(RoomPacketTest, NewPacketsAreSentAfterQueuedPackets) {
    room->Ready = false;
    for (const auto id : {1u, 2u, 3u}) send(id);
    EXPECT_TRUE(Log::Logger().GetLogBuffer().back().ends_with("] Add packet"))
        << "the log names the queue as the reason, although the room isn't ready";
    // The room still refuses events, so the attempt must leave all three packets in the queue.
    manager.RejoinRoom();
    EXPECT_EQ(manager.QueuedMessages().size(), 3u) << "packets that couldn't be sent were removed from the queue";
    room->Ready = true;
    // The room is ready again, but older packets are still waiting. Sending this one directly
    // would let it overtake them, so it joins the queue.
    send(4);
    EXPECT_TRUE(room->Sent.empty());
    manager.RejoinRoom();
    // The queue is empty by now, so this packet goes out at once.
    send(5);
    EXPECT_EQ(room->Sent, (std::vector<std::string>{"1:1", "1:2", "1:3", "1:4", "1:5"}));
}

TEST_F(RoomPacketTest, PacketsSentBeforeARoomIsJoinedAreQueuedUntilTheJoin) {
    manager.Connect(0);
    room->Ready = false;
    send(1);
    room->Ready = true;
    // Joining sends the queue, which puts packet 1 before packet 2.
    room->Listener->OnJoined();
    send(2);
    EXPECT_EQ(room->Sent, (std::vector<std::string>{"1:1", "1:2"}));
}

TEST_F(RoomPacketTest, ReceivedPacketsAreRemovedFromTheCacheAndDamagedPacketsAreDropped) {
    struct Ear : Engine::Listener {
        using Listener::On;
    } ear;
    std::vector<std::uint32_t> received;
    ear.On(manager.MessageReceived, [&](const NetworkMessage& message) { received.push_back(message.Packet->PacketID); });
    manager.Connect(0);
    room->Listener->OnEvent({1, {{7, 0, 0, 0, 0, 0}}});
    // One byte is too short for a packet header, so no message is reported. The manager still
    // raises an event with code 0 for it, which appears as 0:8 below.
    room->Listener->OnEvent({1, {{8}}});
    // An event without content and an event with code 0 both cause neither a message nor an
    // answer.
    room->Listener->OnEvent({1, {}});
    room->Listener->OnEvent({0, {{7, 0, 0, 0, 0, 0}}});
    EXPECT_EQ(received, std::vector<std::uint32_t>{7});
    EXPECT_EQ(room->Sent, (std::vector<std::string>{"0:7", "0:8"}));
    // From here the manager's own answer to a received packet fails, and the exception must pass
    // through OnEvent.
    room->Throws = true;
    EXPECT_THROW(room->Listener->OnEvent({1, {{9, 0, 0, 0, 0, 0}}}), std::length_error); // the caller handles the exception
    manager.Disconnect();
    EXPECT_FALSE(room->Listener);
}

}
