#pragma once
#include "engine/core/clock.h"
#include "engine/core/crypto.h"
#include "engine/core/dice.h"
#include "standins/web_service.h"
#include <gtest/gtest.h>

/// A web service with an empty database.
struct WebServiceTest : testing::Test {
    WebServiceTest() { Engine::Dice::Seed(1); } // the service uses random numbers for opponents
    ~WebServiceTest() override { Engine::Clock::UseSystem(); }

    /// `name`: such as "data/get", or "partner/data/get" for the partner's edition.
    static Engine::HttpRequest signedRequest(const std::string& name, const std::string& body) {
        const bool isPartners = name.starts_with("partner/");
        const auto url = isPartners ? "http://any/partner/api/tarvel/" + name.substr(8) : "http://any/api/tarvel/" + name;
        return {"POST", url, {{"X-Signature", Engine::Crypto::Sha1(Engine::ToBytes("salt" + body))}}, Engine::ToBytes(body)};
    }
    Engine::HttpReply send(const std::string& name, const std::string& body) { return Service.Answer(signedRequest(name, body)); }
    /// Sends a request that must succeed. Returns the data of its reply.
    Engine::Json ask(const std::string& name, const std::string& body) {
        const auto reply = Engine::Json::Parse(send(name, body).Text());
        EXPECT_EQ(reply.At("Result").Text, "Success") << name << " " << body;
        return reply.At("Data");
    }
    std::string newPlayer(const std::string& profile = R"({"DataVersion":4})") { return ask("newplayer/set", profile).At("PlayerId").Text; }

    StandIns::WebService Service{":memory:", "salt", "credential"};
};
