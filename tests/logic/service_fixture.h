#pragma once
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/player_id_request.h"
#include "standins/web_service.h"
#include "tests/logic/player_fixture.h"

/// Connects the game to a stand-in for the web service and records all requests.
struct ServiceTest : PlayerTest {
    using Status = StandIns::WebService::Status;

    ServiceTest() { connect(); }
    ~ServiceTest() override { Engine::Http::StopAnswering(Base); }

    /// Lets the service answer the game's requests again after a test has replaced its replies.
    void connect() {
        Engine::Http::Answer(Base, [this](const Engine::HttpRequest& request) {
            Requests.push_back(request);
            return Service.Answer(request);
        });
    }

    /// The coins in the player's save.
    static std::int64_t& coins() { return remote<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value; }
    static Logic::PlayerDataResult save() { return finish(Logic::Globals::RemotePlayerData->SaveAsync()); }
    /// Saves while the service is down, so that the save stays in the backup file.
    void saveOffline() {
        Service.CurrentStatus = Status::Down;
        EXPECT_FALSE(save().DidSucceed);
        Service.CurrentStatus = Status::Up;
    }
    /// No file can be written any more, until the next call of `Engine::Files::OnStep`.
    static void fillDisk() {
        Engine::Files::OnStep([](std::string_view step, const std::string&) {
            if (step == "write") throw Engine::FileError("No space left on device");
        });
    }
    /// Requests a player id and stores it on this device.
    static void requestPlayerID() {
        const auto id = Logic::PlayerIDRequest::RequestPlayerID(*remote<Logic::PlayerDataModel>());
        for (int i = 0; i < 10 && !id->HasValueBeenSet; ++i) step();
        ASSERT_FALSE(id->Value.empty());
        local<Logic::LocalPlayerDataModel>()->SetPlayerID(id->Value);
        ASSERT_TRUE(finish(Logic::Globals::LocalPlayerData->SaveAsync()).DidSucceed);
    }
    /// Requests a player id and makes the first remote save, as the game does at the end of the first match.
    void becomeKnown() {
        ASSERT_NO_FATAL_FAILURE(requestPlayerID());
        Logic::Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
        ASSERT_TRUE(save().DidSucceed);
        Requests.clear();
    }
    /// Returns the names of the models in the request's body.
    static std::vector<std::string> modelsIn(const Engine::HttpRequest& request) {
        std::vector<std::string> names;
        for (const auto& [name, value] : Engine::Json::Parse(Engine::ToString(request.Body)).Members)
            if (name != "PlayerId" && name != "Save" && name != "After") names.push_back(name);
        return names;
    }

    StandIns::WebService Service{":memory:", "p3pp3r", "Y3JlZDpwYXNz"};
    std::vector<Engine::HttpRequest> Requests;
};
