#pragma once
#include "engine/core/device.h"
#include "engine/core/http.h"
#include "logic/game/connection/local_side.h"
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/networking/connectivity.h"
#include "tests/logic/game/scripted_side.h"
#include "tests/logic/player_fixture.h"

/// The web service answers every request with `Reply`, or can't be reached if `IsServiceUp` is false.
struct MatchTest : PlayerTest {
    std::string Reply = R"({"Result":"Success","Data":{}})";
    std::vector<Engine::HttpRequest> Requests;
    bool IsServiceUp = true;

    MatchTest() {
        Engine::Network::SetReach(Engine::Reach::Local);
        Engine::Http::Answer(Base, [this](const Engine::HttpRequest& request) {
            Requests.push_back(request);
            Engine::HttpReply reply;
            reply.Outcome = IsServiceUp ? Engine::HttpOutcome::Ok : Engine::HttpOutcome::NoConnection;
            reply.Status = IsServiceUp ? 200 : 0;
            reply.Body = Engine::ToBytes(Reply);
            return reply;
        });
    }
    ~MatchTest() override { Engine::Http::StopAnswering(Base); }

    static Engine::Ref<Logic::IServer> connected(Logic::ServerType type) {
        const auto server = Logic::ServerFactory::Create(type);
        const auto done = server->Connect();
        for (int i = 0; i < 100 && !done->HasValueBeenSet; ++i) step();
        EXPECT_TRUE(done->Value) << Engine::NameOf(type);
        return server;
    }
    /// Runs a frame. Returns false after an exception, which the engine would only report.
    static bool tryStep() {
        try {
            step();
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }
};

/// Creates scripted sides, and keeps them for the test.
struct Sides : Logic::IPlayerViewFactory {
    Engine::Ref<Logic::IServer> Server;
    std::vector<Engine::Ref<ScriptedSide>> Made;
    int Cleared = 0;
    explicit Sides(Engine::Ref<Logic::IServer> server) : Server(std::move(server)) {}
    Engine::Ref<Logic::IPlayerView> Create(const Engine::Ref<Logic::PlayerData>& player) override {
        return Made.emplace_back(Tech::New<ScriptedSide>(player, Server, [](std::uint32_t, std::uint32_t) { return Logic::RoundScore{}; }));
    }
    void ClearData() override { ++Cleared; }
};

/// The local player's side of a match, without graphics.
struct WatchedSide : Logic::LocalSide {
    bool IsWatching = false;
    bool HasScore(std::uint32_t) const override { return true; }
    bool IsWatchingOpponent() const override { return IsWatching; }
    void EndRoundEarly(std::uint32_t) override {}
    void NoteMissingBowler() override {}
    void DoEarlyAutoVictory(bool) override {}
};
