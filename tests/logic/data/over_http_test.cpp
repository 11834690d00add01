#include "engine/net/http_client.h"
#include "logic/data/models/wallet_data_model.h"
#include "standins/web_server.h"
#include "tests/logic/service_fixture.h"
#include <thread>

using namespace Logic;

// Two devices and the service as a program of its own: one saves, the other loads.
TEST_F(ServiceTest, ASaveReachesAnotherDeviceOverHttp) {
    StandIns::WebServer server(Service, 0);
    const Engine::HttpClient client;
    Engine::Config::Set("web_service.address", "http://127.0.0.1:" + std::to_string(server.Port()));
    startApp();
    const auto wait = [](const auto& future) {
        for (int i = 0; i < 5000 && !future->HasValueBeenSet; ++i) {
            step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // a socket keeps real time
        }
        ASSERT_TRUE(future->HasValueBeenSet);
    };
    const auto id = PlayerIDRequest::RequestPlayerID(*remote<PlayerDataModel>());
    wait(id);
    local<LocalPlayerDataModel>()->SetPlayerID(id->Value);
    remote<PlayerDataModel>()->SetPlayerName("Asha राज", false, false, false);
    remote<WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = 5'000'000'350;
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
    const auto saved = Globals::RemotePlayerData->SaveAsync();
    wait(saved);
    EXPECT_TRUE(saved->Value.DidSucceed) << saved->Value.ErrorMessage;

    std::filesystem::remove_all(Folder); // another device, signed in as the same player
    std::filesystem::create_directories(Folder);
    startApp();
    local<LocalPlayerDataModel>()->SetPlayerID(id->Value);
    const auto loaded = Globals::RemotePlayerData->LoadAsync();
    wait(loaded);
    EXPECT_TRUE(loaded->Value.DidSucceed) << loaded->Value.ErrorMessage;
    EXPECT_EQ(remote<PlayerDataModel>()->PlayerName, "Asha राज");
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), 5'000'000'350);
}
