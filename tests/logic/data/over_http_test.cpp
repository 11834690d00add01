#include "engine/net/http_client.h"
#include "logic/data/models/wallet_data_model.h"
#include "standins/web_server.h"
#include "tests/logic/service_fixture.h"
#include <thread>

using namespace Logic;

namespace {

/// The game and the stand-in for the web service communicate over HTTP on this machine.
struct OverHttp : ServiceTest {
    // Members are constructed before this body runs, so the server already has its port when the
    // address is put together.
    OverHttp() {
        Engine::Config::Set("web_service.address", "http://127.0.0.1:" + std::to_string(Server.Port()));
        startApp();
    }
    // Steps the game up to 5000 times with a pause of at least 1 ms, so a missing reply fails
    // after 5 s or more. A failed assertion leaves only this function, not the test that called
    // it.
    static void wait(const auto& future) {
        for (int i = 0; i < 5000 && !future->HasValueBeenSet; ++i) {
            step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // sockets need real time
        }
        ASSERT_TRUE(future->HasValueBeenSet);
    }
    // Port 0 lets the system pick a free port, which Port() then returns.
    StandIns::WebServer Server{Service, 0};
    const Engine::HttpClient Client;
};

}

TEST_F(OverHttp, ASaveReachesAnotherDevice) {
    const auto id = PlayerIDRequest::RequestPlayerID(*remote<PlayerDataModel>());
    wait(id);
    local<LocalPlayerDataModel>()->SetPlayerID(id->Value);
    remote<PlayerDataModel>()->SetPlayerName("Asha राज", false, false, false);
    // The amount is above 4,294,967,295, so it would come back changed if a step on the way kept
    // only 32 bits.
    remote<WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = 5'000'000'350;
    // No load has run yet, and saves wait until this flag is set.
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
    const auto saved = Globals::RemotePlayerData->SaveAsync();
    wait(saved);
    EXPECT_TRUE(saved->Value.DidSucceed) << saved->Value.ErrorMessage;

    std::filesystem::remove_all(Folder); // as on another device, where the same player is signed in
    std::filesystem::create_directories(Folder);
    startApp();
    local<LocalPlayerDataModel>()->SetPlayerID(id->Value);
    const auto loaded = Globals::RemotePlayerData->LoadAsync();
    wait(loaded);
    EXPECT_TRUE(loaded->Value.DidSucceed) << loaded->Value.ErrorMessage;
    EXPECT_EQ(remote<PlayerDataModel>()->PlayerName, "Asha राज");
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), 5'000'000'350);
}

/// Parsing a long reply would freeze the game for a moment, even during a match.
TEST_F(OverHttp, LongRepliesAreRejectedExceptThePlayersOwnSave) {
    struct Case {
        const char* Name;
        std::size_t Length;
        bool IsRead;
    };
    // 1 << 20 is 1,048,576 characters, 70 << 10 is 71,680 and 60 << 10 is 61,440. The short
    // opponent reply shows that this path is refused for its length and not in general.
    for (const auto& [name, length, isRead] :
         {Case{"opponent", 1 << 20, false}, Case{"over", 1 << 20, false}, Case{"leaderboards/league", 70 << 10, false},
          Case{"leaderboards/globalnew", 70 << 10, false}, Case{"friends", 70 << 10, false}, Case{"opponent", 60 << 10, true},
          Case{"data", 1 << 20, true}, Case{"player", 1 << 20, true}, Case{"migration", 1 << 20, true}}) {
        SCOPED_TRACE(std::string(name) + " " + std::to_string(length));
        Service.Serve(std::string(name) + "/get", [length = length](const auto&) {
            auto data = Engine::Json::Object();
            data.Add("Picks", std::string(length, '1'));
            return data;
        });
        const auto reply = RemoteDataWebRequestHelper::MakeGetRequestAsync("{}", name);
        wait(reply);
        EXPECT_EQ(reply->Value.Result == RemoteDataResult::Success, isRead);
        // An accepted body is longer than the text alone, because the JSON adds the key, quotes
        // and braces.
        EXPECT_EQ(reply->Value.JsonData.size() > length, isRead) << reply->Value.JsonData.size();
    }
}
