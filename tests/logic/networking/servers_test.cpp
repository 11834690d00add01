/*
 * Tests the local servers and the checks of connection, address and latency around them. Packets
 * passed to a server's Send come back to listeners of its PacketManager: at once with a network,
 * otherwise from a queue when the network returns. Answers to slower questions are objects whose
 * Value counts only once HasValueBeenSet is true, so the tests start a request, let time pass with
 * step and then look. Network reach and web replies are simulated and shared, so tests set them
 * before they start a request.
 */
#include "logic/networking/local_servers.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/match_fixture.h"

using namespace Logic;
using Tech::Networking::NetworkMessage;

namespace {

/// Records the types of the packets that arrive from a server.
struct PacketRecorder : Ear {
    // In order of arrival, with repeated types kept.
    std::vector<PacketType> Heard;
    explicit PacketRecorder(IServer& server) {
        // The listener captures this, so a recorder must stay where it was created: a copy would
        // leave the listener writing to the original.
        On(server.PacketManager().MessageReceived, [this](const NetworkMessage& message) { Heard.push_back(TypeOf(*message.Packet)); });
    }
};

using ServersTest = MatchTest;

}

TEST_F(ServersTest, LocalServersAnswerTheHandshakeImmediately) {
    for (const auto type : {ServerType::Local, ServerType::LocalTutorial, ServerType::SinglePlayer}) {
        const auto server = connected(type);
        EXPECT_EQ(server->ServerType(), type);
        // Tries both sides of the limit: one version below the lowest is refused, the lowest
        // itself is accepted.
        for (const auto version : {LoopbackServer::LowestClientVersion - 1, LoopbackServer::LowestClientVersion}) {
            const auto answer = server->SendPacketAndWaitForResponse(ToPacket(ConnectToServer{version}), PacketType::ConnectToServerResponse);
            // No step comes before this check, so the answer must be there when the call returns.
            // ASSERT ends the test here because Value is dereferenced next.
            ASSERT_TRUE(answer->HasValueBeenSet);
            const auto response = Read<ConnectToServerResponse>(*answer->Value);
            EXPECT_EQ(response.IsConnectedToServer, version == LoopbackServer::LowestClientVersion);
            EXPECT_EQ(response.Error, ServerError::IncompatibleVersion); // always set; clients read it only after a refusal
        }
    }
    EXPECT_THROW(ServerFactory::Create(ServerType::MAX), std::logic_error);
}

TEST_F(ServersTest, WaitingForAResponseEndsAfterATimeoutOrWhenTheServerIsDeleted) {
    const auto server = connected(ServerType::LocalTutorial);
    // ReadyForGame doesn't lead to a PlayerRoundScore, so both calls can end only by timeout or
    // deletion. The time that passes below exceeds the first timeout of 2 but not the second of
    // 20.
    const auto lost = server->SendPacketAndWaitForResponse(ToPacket(ReadyForGame{}), PacketType::PlayerRoundScore, 2);
    const auto late = server->SendPacketAndWaitForResponse(ToPacket(ReadyForGame{}), PacketType::PlayerRoundScore, 20);
    step(41);
    EXPECT_TRUE(lost->HasValueBeenSet);
    // A timeout sets the value to null, so callers must check Value as well as HasValueBeenSet.
    EXPECT_EQ(lost->Value, nullptr);
    EXPECT_FALSE(late->HasValueBeenSet);
    server->Delete();
    // The pending answer is deleted together with its server, not completed with a null value.
    EXPECT_TRUE(late->IsDeleted()) << "a caller waits forever for the response of a deleted server";
}

TEST_F(ServersTest, PacketsAreQueuedInOrderWhileThereIsNoNetwork) {
    const auto server = connected(ServerType::Local);
    PacketRecorder recorder(*server);
    Engine::Network::SetReach(Engine::Reach::None);
    step(11);
    server->Send(BowlerSelectionData{"s1", 1, 1});
    server->Send(ConnectToServer{LoopbackServer::LowestClientVersion}); // listeners get the response before this packet
    server->Send(BatSelectionData{"s1", 1, 1});
    // The wait is far longer than the 11 steps that suffice for delivery below, so an empty record
    // shows that the packets are really held back.
    step(60);
    EXPECT_TRUE(recorder.Heard.empty());
    Engine::Network::SetReach(Engine::Reach::Local);
    step(11);
    // Three packets were sent but four are heard. The response comes just before its request, and
    // both keep their place between the two selections.
    EXPECT_EQ(recorder.Heard, (std::vector{PacketType::BowlerSelection, PacketType::ConnectToServerResponse, PacketType::ConnectToServer,
                                            PacketType::BatSelection}));
    Engine::Network::SetReach(Engine::Reach::None);
    step(11);
    server->Send(ReadyForGame{});
    // Disconnecting must discard the queue. The network returns afterwards, and the count stays at
    // the four packets heard before.
    server->Disconnect(DisconnectionReason::ClientForced);
    Engine::Network::SetReach(Engine::Reach::Local);
    step(60);
    EXPECT_EQ(recorder.Heard.size(), 4u) << "a queued packet arrived after the player had disconnected";
}

TEST_F(ServersTest, AnExceptionInAListenerDoesntStopPacketsFromReachingOtherListeners) {
    const auto server = connected(ServerType::Local);
    Ear faulty;
    // Registered before the recorder, so if listeners are called in that order, each packet meets
    // the exception first.
    faulty.On(server->PacketManager().MessageReceived, [] { throw std::runtime_error("no such image"); });
    PacketRecorder recorder(*server);
    Engine::Network::SetReach(Engine::Reach::None);
    step(11);
    // With several packets in the queue, the test also covers an exception that would end delivery
    // after the first one.
    for (int i = 0; i < 3; ++i) server->Send(ReadyForGame{});
    Engine::Network::SetReach(Engine::Reach::Local);
    step(11);
    EXPECT_EQ(recorder.Heard.size(), 3u);
    // With the network back, the packet is heard without a step. This covers direct delivery as
    // well as the queue.
    server->Send(ReadyForGame{});
    EXPECT_EQ(recorder.Heard.size(), 4u);
}

TEST_F(ServersTest, ABotMatchNeedsAConnectionToTheWebService) {
    struct Case {
        Engine::Reach Reach;
        bool IsServiceUp, IsPublicSiteUp;
        InternetConnectivityStatus Status;
    };
    const auto publicSite = Engine::Config::Get("connectivity.public_address");
    bool isPublicSiteUp = true;
    // The handler refers to the local flag, so the loop can switch the site on and off. When it is
    // off, the request still completes, but with status 503.
    Engine::Http::Answer(publicSite, [&](const Engine::HttpRequest&) {
        return Engine::HttpReply{Engine::HttpOutcome::Ok, isPublicSiteUp ? 200 : 503, {}};
    });
    // The best connection found decides the status: the service, then the public site, then mere
    // reach. Without reach, it doesn't matter that both sites are up.
    for (const auto& [reach, hasService, hasPublicSite, expected] :
         {Case{Engine::Reach::Local, true, true, InternetConnectivityStatus::ConnectedToServer},
          Case{Engine::Reach::Local, false, true, InternetConnectivityStatus::ConnectedToPublicSite},
          Case{Engine::Reach::Carrier, false, false, InternetConnectivityStatus::ConnectedToInternet},
          Case{Engine::Reach::None, true, true, InternetConnectivityStatus::NoConnection}}) {
        Engine::Network::SetReach(reach);
        IsServiceUp = hasService;
        isPublicSiteUp = hasPublicSite;
        // Forgets the requests of the previous case, since the last check of the loop asks whether
        // this case made any.
        Requests.clear();
        const auto status = InternetAvailabilityChecker::IsInternetConnectionAvailable();
        const auto server = Tech::New<SimpleLocalServer>();
        const auto isConnected = server->Connect();
        step(20);
        EXPECT_EQ(status->Value, expected);
        EXPECT_TRUE(isConnected->HasValueBeenSet);
        // Reaching the public site is not enough to connect; only the service counts.
        EXPECT_EQ(isConnected->Value, expected == InternetConnectivityStatus::ConnectedToServer);
        // Without reach, the checks must finish without sending any request.
        EXPECT_EQ(Requests.empty(), reach == Engine::Reach::None);
    }
    // The handler holds a reference to a local variable, so it must be removed before the test
    // returns. An ASSERT in the loop would return early and skip this.
    Engine::Http::StopAnswering(publicSite);
}

TEST_F(ServersTest, EventsAndTutorialsNeedNoConnection) {
    Engine::Network::SetReach(Engine::Reach::None);
    // In the same state without reach, SimpleLocalServer refuses to connect in the test above.
    connected(ServerType::SinglePlayer);
    connected(ServerType::LocalTutorial);
}

TEST_F(ServersTest, TheReachabilityCheckSucceedsIfTheNetworkReturnsBeforeTheTimeout) {
    Engine::Network::SetReach(Engine::Reach::None);
    // Both checks start without a network. After 30 steps the shorter one has failed, while the
    // longer one is still waiting and can succeed.
    const auto gone = NetworkReachabilityChecker::CanReachNetworkOverDuration(1000),
               back = NetworkReachabilityChecker::CanReachNetworkOverDuration(2000);
    step(30);
    EXPECT_TRUE(gone->HasValueBeenSet && !gone->Value);
    EXPECT_FALSE(back->HasValueBeenSet);
    Engine::Network::SetReach(Engine::Reach::Carrier);
    step(6);
    EXPECT_TRUE(back->Value);
    // With a network and a duration of 0, the result is available at once, without a step.
    EXPECT_TRUE(NetworkReachabilityChecker::CanReachNetworkOverDuration(0)->Value);
}

TEST_F(ServersTest, ThePublicIPAddressIsRequestedFromTheService) {
    const auto checker = Tech::New<IPAddressChecker>();
    // Covers a reply with an address, a successful reply without one and a failed one. The last
    // two both give an empty address.
    for (const auto& [reply, expected] : std::map<std::string, std::string>{{R"({"Result":"Success","Data":{"IPAddress":"10.1.2.3"}})", "10.1.2.3"},
                                                                            {R"({"Result":"Success","Data":{}})", ""},
                                                                            {R"({"Result":"Failed","Data":{}})", ""}}) {
        Reply = reply;
        const auto address = checker->GetIPAddress();
        const auto isExpected = checker->CheckPublicIPAddressIsExpected("10.1.2.3"),
                   isOtherExpected = checker->CheckPublicIPAddressIsExpected("10.9.9.9");
        step(20);
        EXPECT_TRUE(address->HasValueBeenSet);
        EXPECT_EQ(address->Value, expected);
        // If the address is unknown, no expected address matches, not even the one that was right
        // for the first reply.
        EXPECT_EQ(isExpected->Value, !expected.empty());
        // Checks that the value was set, because false alone could also mean that the answer is
        // still pending.
        EXPECT_TRUE(isOtherExpected->HasValueBeenSet && !isOtherExpected->Value);
    }
}

TEST_F(ServersTest, AConnectionIsRatedByItsLatency) {
    // Each limit belongs to the better rating: 70 is still High, 175 still Good and 220 still OK.
    for (const auto& [latency, state] : std::map<int, ConnectivityState>{{70, ConnectivityState::High},
                                                                         {71, ConnectivityState::Good},
                                                                         {175, ConnectivityState::Good},
                                                                         {176, ConnectivityState::OK},
                                                                         {220, ConnectivityState::OK},
                                                                         {221, ConnectivityState::Low}})
        EXPECT_EQ(ConnectivityHelper::ConnectivityFromLatency(latency, false), state) << latency;
    ConnectivityCalculator calculator;
    // Before any latency is known, the rating is OK.
    EXPECT_EQ(calculator.Connectivity, ConnectivityState::OK);
    for (const int latency : {60, 81}) calculator.RegisterLatency(latency);
    // Rounded up, 71 would be Good.
    EXPECT_EQ(calculator.Connectivity, ConnectivityState::High); // the average of 70.5 ms is rounded down
    // Even if the first two values still count, the average is (60 + 81 + 3000) / 12 = 261.75,
    // which is above 220 and therefore Low.
    for (int i = 0; i < 10; ++i) calculator.RegisterLatency(300);
    EXPECT_EQ(calculator.Connectivity, ConnectivityState::Low);
    calculator.SetDisconnected();
    EXPECT_EQ(calculator.Connectivity, ConnectivityState::None);
    calculator.SetConnected();
    // After reconnecting, the rating is OK again, not the Low from before the disconnection.
    EXPECT_EQ(calculator.Connectivity, ConnectivityState::OK);
}
