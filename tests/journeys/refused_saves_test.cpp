// Tests a web service that refuses all saves, although it has no newer save, and later works again.
#include "engine/core/http.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "tests/journeys/purchases.h"

using namespace Engine;
using Logic::Globals;

struct RefusedSaves : BuyingTest {
    /// Returns how often the loading screen interrupts the player within `seconds`.
    static int CallsWithin(float seconds) {
        // Counts the changes from inactive to active: off, on, on, off, on gives 2. A screen that
        // is already active in the first frame counts too.
        int calls = 0;
        bool wasCalled = false;
        for (float passed = 0; passed < seconds; passed += 0.1f) {
            App::Step(0.1f);
            const bool isCalled = Globals::LoadingScreenPresenter->IsActive();
            if (isCalled && !std::exchange(wasCalled, isCalled)) ++calls;
            wasCalled = isCalled;
        }
        return calls;
    }
};

TEST_F(RefusedSaves, RefusedSavesCauseFewReloadsAndAcceptedSavesCauseNone) {
    // The reply reports success but names a save other than the one sent, so the game can't take
    // its own as stored.
    AnswerAt("/api/tarvel/data/set", [](const HttpRequest&) {
        return HttpReply{HttpOutcome::Ok, 200, ToBytes(R"({"Result":"Success","Data":{"Save":{"Number":1,"By":"nobody","Holds":"nothing"}}})")};
    });
    StartInMenu();
    auto& coins = Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value;
    // Adds the coins and keeps the resulting amount, which must outlast every reload.
    const auto due = coins += 5;
    Globals::RemotePlayerData->SaveAsync();
    // Ten minutes with at most six interruptions: the game must retry, but not constantly.
    const int calls = CallsWithin(600);
    EXPECT_GE(calls, 2) << "the game hasn't reloaded the save after the web service has refused to store it";
    EXPECT_LE(calls, 6);
    StopAnsweringAt("/api/tarvel/data/set");
    Pass(60);
    // The backup must be gone once a save is accepted; then nothing is left that could cause a
    // reload.
    EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile());
    EXPECT_EQ(CallsWithin(600), 0);
    EXPECT_EQ(Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value, due);
}
