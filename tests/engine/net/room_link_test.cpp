#include "engine/core/app.h"
#include "engine/net/room_link.h"
#include "name_server.h"
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace Engine;

static bool comesTrue(const std::function<bool()>& wanted) {
    for (int i = 0; i < 5000 && !wanted(); ++i) {
        App::Step(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return wanted();
}

TEST(RoomLink, ALinkCanBeReleasedBeforeItsConnectionFails) {
    RoomLink::To("127.0.0.1:1"); // there is no service at this port
    for (int i = 0; i < 100; ++i) {
        App::Step(0.01f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

/// A name lookup may never get a reply, for example if the phone changes networks in the meantime.
TEST(RoomLink, ALinkDoesntWaitForTheNameLookupOfAnotherLink) {
    isNameServerSilent = true;
    const auto acceptor = RoomAcceptor::At(0);
    const auto lost = RoomLink::To("silent.test:1"), next = RoomLink::To("127.0.0.1:" + std::to_string(acceptor->Port()));
    EXPECT_TRUE(comesTrue([&] { return next->IsOpen(); }));
    isNameServerSilent = false;
    EXPECT_TRUE(comesTrue([&] { return lost->IsClosed(); }));
}

/// Some networks return an address that they can't reach.
TEST(RoomLink, ALinkOpensIfOnlyOneAddressOfTheServiceResponds) {
    const auto listen = [](int host, std::uint16_t port) {
        const int at = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(port);
        place.sin_addr.s_addr = htonl(0x7F000000 + host);
        socklen_t size = sizeof place;
        EXPECT_EQ(bind(at, reinterpret_cast<const sockaddr*>(&place), size), 0);
        EXPECT_EQ(::listen(at, 0), 0);
        getsockname(at, reinterpret_cast<sockaddr*>(&place), &size);
        return std::pair{at, ntohs(place.sin_port)};
    };
    const auto [silent, port] = listen(2, 0);
    const auto service = listen(1, port).first;
    std::vector<Ref<RoomLink>> queue; // fills the backlog of the silent address, so that it accepts no more connections
    for (int i = 0; i < 3; ++i) queue.push_back(RoomLink::To("127.0.0.2:" + std::to_string(port)));
    EXPECT_TRUE(comesTrue([&] { return std::ranges::count_if(queue, &RoomLink::IsOpen) > 0; }));
    const auto link = RoomLink::To("two.test:" + std::to_string(port));
    EXPECT_TRUE(comesTrue([&] { return link->IsOpen(); }));
    queue.push_back(link);
    for (const auto& one : queue) one->Close();
    for (const int at : {silent, service}) close(at);
    EXPECT_TRUE(comesTrue([&] { return std::ranges::all_of(queue, &RoomLink::IsClosed); }));
}

TEST(RoomAcceptor, TheErrorForATakenPortContainsItsNumber) {
    const int port = RoomAcceptor::At(0)->Port();
    const auto first = RoomAcceptor::At(port); // the acceptor of the previous line has already released the port
    try {
        RoomAcceptor::At(port);
        FAIL() << "two services have opened the same port";
    } catch (const std::runtime_error& error) {
        EXPECT_EQ(error.what(), "Port " + std::to_string(port) + " is taken");
    }
}

/// The other side sends 600 KB between two reads. If a game closed its link because of its opponent's messages, it would lose the match.
TEST(RoomLink, TheServiceClosesALinkWithTooMuchUnreadDataButAGameDoesnt) {
    const auto acceptor = RoomAcceptor::At(0);
    const auto game = RoomLink::To("127.0.0.1:" + std::to_string(acceptor->Port()));
    Ref<RoomLink> service;
    ASSERT_TRUE(comesTrue([&] { return (service || (service = acceptor->Accept())) && game->IsOpen(); }));
    const auto say = [](RoomLink& link) {
        for (int i = 0; i < 10; ++i) link.Send(RoomMessage(RoomMessage::Kind::Event, std::string(60000, 'x')));
    };
    say(*service);
    for (int i = 0; i < 200; ++i) { // meanwhile, the game doesn't read the messages
        App::Step(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    int heard = 0;
    EXPECT_TRUE(comesTrue([&] {
        while (game->Receive()) ++heard;
        return heard == 10;
    })) << heard;
    EXPECT_FALSE(game->IsClosed());
    say(*game);
    EXPECT_TRUE(comesTrue([&] { return service->IsClosed(); }));
}
