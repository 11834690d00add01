#include "engine/core/text.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/models/user_receipts_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/networking/internet_connectivity_action.h"
#include "tests/logic/ear.h"
#include "tests/logic/service_fixture.h"

using namespace Logic;

namespace {

struct RemoteSaveTest : ServiceTest {
    static bool hasBackUp() { return Globals::RemotePlayerData->HasBackUpFile(); }
    static PlayerDataResult load() { return finish(Globals::RemotePlayerData->LoadAsync()); }
    /// Starts a load, and returns as soon as its request was sent.
    PlayerDataFuture beginLoad() {
        // The loop takes the first entry in this list as the sign that the load has sent its
        // request, so older entries must go. It gives up after 100 frames.
        Requests.clear();
        const auto load = Globals::RemotePlayerData->LoadAsync();
        for (int frames = 0; Requests.empty() && frames < 100; ++frames) step();
        return load;
    }
    static auto& userProperties() { return remote<UserPropertiesDataModel>()->UserProperties; }
    /// Restarts the app and loads the data in the same way as a real start.
    static PlayerDataResult restart() {
        startApp();
        // The local data holds the player's id, which the remote load needs, so it must be loaded
        // first.
        EXPECT_TRUE(finish(Globals::LocalPlayerData->LoadAsync()).DidSucceed);
        return load();
    }
    /// Returns the coins in the backup file; -1 if the file can't be read.
    static std::int64_t coinsOnDisk() {
        // The file is read into data of its own, so the running models keep their values and a
        // test can compare both.
        const auto file = RemoteSaveBackUpHandler().CreateBackUpData(LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
        const auto loaded = file->LoadAsync();
        const auto amount = loaded->Value.DidSucceed ? file->GetDataModel<WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value : -1;
        file->Delete();
        return amount;
    }
    // The wallet is inserted as it is, so it must already be valid JSON.
    static std::string walletBody(const std::string& wallet) {
        return R"({"PlayerId":")" + local<LocalPlayerDataModel>()->PlayerID + R"(","wallet":)" + wallet + "}";
    }
    // For 400 the result is
    // {"PlayerId":"...","wallet":{"DataVersion":1,"SoftCurrency":400,"HardCurrency":30,"Trophies":0}}.
    static std::string walletWith(int amount) {
        return walletBody(R"({"DataVersion":1,"SoftCurrency":)" + std::to_string(amount) + R"(,"HardCurrency":30,"Trophies":0})");
    }
    /// Another device of the player saves this number of coins.
    static void playElsewhere(int amount) {
        // The request goes past RemotePlayerData, so the game doesn't learn that the stored save
        // was replaced, just as with a second device.
        RemoteDataWebRequestHelper::MakeSetRequestAsync(walletWith(amount), "data");
        step(5);
    }
    // Asks the service directly instead of loading, so the answer doesn't depend on the game's
    // models and doesn't change them.
    static std::int64_t coinsAtTheService() {
        const auto reply = RemoteDataWebRequestHelper::MakeGetRequestAsync(walletBody(R"({"DataVersion":1})"), "data");
        step(5);
        return Engine::Json::Parse(reply->Value.JsonData).At("wallet").At("SoftCurrency").ToInt();
    }
};

}

TEST_F(RemoteSaveTest, ASaveSendsOnlyChangedModels) {
    becomeKnown();
    // A known player starts with 350 coins, so this makes 400, the number expected after the
    // restart below.
    coins() += 50;
    ASSERT_TRUE(save().DidSucceed);
    ASSERT_EQ(Requests.size(), 1u);
    EXPECT_EQ(modelsIn(Requests[0]), (std::vector<std::string>{"cards", "shop", "wallet", "meta", "limitedattempts"}))
        << "the models that a purchase can change weren't all sent together";
    // A purchase doesn't touch the stats, so the other models stay at home; only "meta" goes along
    // with both saves.
    remote<StatsDataModel>()->TotalRuns += 6;
    ASSERT_TRUE(save().DidSucceed);
    EXPECT_EQ(modelsIn(Requests.at(1)), (std::vector<std::string>{"stats", "meta"}));

    // With nothing to send, a save still has to report success, or its caller would wait or show
    // an error for no reason.
    EXPECT_TRUE(save().DidSucceed);
    EXPECT_EQ(Requests.size(), 2u) << "a save without any changes sent a request";
    EXPECT_FALSE(hasBackUp());

    EXPECT_TRUE(restart().DidSucceed);
    EXPECT_EQ(coins(), 400);
}

TEST_F(RemoteSaveTest, TheFirstSaveAfterTheAppsStartSendsAllModels) {
    becomeKnown();
    ASSERT_TRUE(restart().DidSucceed);
    Requests.clear();
    // Nothing was changed since the load, yet a request with the full set of models is expected.
    // Later in the same run, such a save would send nothing.
    ASSERT_TRUE(save().DidSucceed);
    EXPECT_EQ(modelsIn(Requests.at(0)).size(), LumbrookRemoteSavePlayerData::RemoteDataModelTypes().size());
}

TEST_F(RemoteSaveTest, AnUnsentSaveStaysInTheBackupFileAndIsSentAgainInTheMenus) {
    becomeKnown();
    // The later resend is expected from an app that has finished its start, which this flag stands
    // for.
    Globals::IsInitialised = true;
    Service.CurrentStatus = Status::Down;
    coins() += 50;
    const auto failed = save();
    EXPECT_FALSE(failed.DidSucceed);
    EXPECT_TRUE(failed.DidHaveConnectionIssues);
    // One save makes two requests here: the first try and its retry.
    EXPECT_EQ(Requests.size(), 2u) << "a save request that failed wasn't retried exactly once";
    EXPECT_TRUE(hasBackUp());

    Service.CurrentStatus = Status::Up;
    // 70 steps of 0.5 s are 35 s of game time. The same span passes again below after the menu is
    // shown, so the section is the only difference between the two checks.
    step(70, 0.5f);
    EXPECT_TRUE(hasBackUp()) << "the failed save was sent again, although the player wasn't in the menus";
    FrontEndSection::Show();
    step(70, 0.5f);
    EXPECT_FALSE(hasBackUp());
    EXPECT_TRUE(restart().DidSucceed);
    EXPECT_EQ(coins(), 400);
}

TEST_F(RemoteSaveTest, IfThereIsABackupFileTheAppFirstLoadsTheServicesSaveAndThenSendsTheFile) {
    becomeKnown();
    remote<UserPropertiesDataModel>()->AddUserProperty("purchaser", "True");
    // The property must reach the service in this save, because the backup file written below
    // doesn't contain user properties.
    ASSERT_TRUE(save().DidSucceed);
    coins() += 50;
    saveOffline();
    Requests.clear();

    EXPECT_TRUE(restart().DidSucceed);
    // The load may report its result before the set request that follows it has been answered.
    step(5);
    ASSERT_EQ(Requests.size(), 2u);
    // The order matters: the get request brings what the file lacks, and the set request then adds
    // the unsent 50 coins. Sent the other way round, the file would go out before the game knew
    // what is stored.
    EXPECT_TRUE(Requests[0].Url.ends_with("/data/get"));
    EXPECT_TRUE(Requests[1].Url.ends_with("/data/set"));
    EXPECT_EQ(coins(), 400);
    EXPECT_EQ(coinsAtTheService(), 400);
    EXPECT_FALSE(hasBackUp());
    EXPECT_TRUE(userProperties().Has("purchaser")) << "the user properties, which only the service has, weren't loaded";
}

TEST_F(RemoteSaveTest, ABackupFileThatCantBeSentIsKept) {
    becomeKnown();
    Service.CurrentStatus = Status::Down;
    coins() += 50;
    save();
    // The service is still down, so the load fails as a whole, but the coins from the file must be
    // in the models anyway: 350 + 50 = 400.
    const auto result = restart();
    EXPECT_FALSE(result.DidSucceed);
    EXPECT_TRUE(result.DidHaveConnectionIssues);
    EXPECT_TRUE(result.ErrorMessage.starts_with("Failed to load with error: "));
    EXPECT_TRUE(hasBackUp());
    EXPECT_EQ(coins(), 400);
}

TEST_F(RemoteSaveTest, IfTheBackupFileIsUnreadableItIsDeletedAndTheServicesSaveIsLoaded) {
    becomeKnown();
    // The amount differs from the 350 of a new player, so the last check can tell a loaded save
    // from default values.
    coins() = 5000;
    ASSERT_TRUE(save().DidSucceed);
    for (const auto& broken : {Engine::Bytes{17, 0, 0, 0, 200}, Engine::Bytes(600, 0)}) { // incomplete, and filled with zeros
        Engine::Files::Write(RemoteSaveBackUpHandler::BackUpFilePath(), broken);
        // These are the steps of restart(), written out so that the listener can be attached after
        // the app was created and before the remote load reads the file.
        startApp();
        finish(Globals::LocalPlayerData->LoadAsync());
        int failures = 0;
        Ear ear;
        ear.On(RemoteSave().FailedToLoadBackUpFile, [&failures] { ++failures; });
        EXPECT_TRUE(load().DidSucceed);
        // The listener is told once for each broken file, while the load itself still succeeds
        // with the service's data.
        EXPECT_EQ(failures, 1);
        EXPECT_FALSE(hasBackUp());
        EXPECT_EQ(coins(), 5000);
    }
}

TEST_F(RemoteSaveTest, AFailedRequestForAPlayerIdIsReported) {
    Service.CurrentStatus = Status::Down;
    std::string report;
    // The replacement writes into a local variable, so the usual function must be put back before
    // this test ends.
    const auto usual = std::exchange(Tech::Log::Report, [&report](const std::exception& error) { report = error.what(); });
    const auto id = PlayerIDRequest::RequestPlayerID(*remote<PlayerDataModel>());
    step(10);
    Tech::Log::Report = usual;
    // A failed request sets the value too, so HasValueBeenSet tells only that the waiting is over
    // and not that there is an id.
    EXPECT_TRUE(id->HasValueBeenSet);
    EXPECT_EQ(id->Value, "");
    EXPECT_EQ(InternetConnectivityAction::AttemptNumber, 2);
    EXPECT_EQ(InternetConnectivityAction::LastPlayerIDResponseString,
              "Failed error :  Web Request with status code: 0 / and error: ConnectionError");
    EXPECT_TRUE(report.starts_with("PlayerIDRequest.getPlayerIDFromResponse => ")) << report;
}

TEST_F(RemoteSaveTest, SavesRequestedBeforeTheFirstLoadAreWrittenTogetherAfterTheLoad) {
    int writes = 0;
    // The backup file gets its final name by a rename, so counting renames to this path counts
    // finished writes and not their single steps.
    Engine::Files::OnStep([&](std::string_view step, const std::string& path) {
        if (step == "rename" && path.ends_with(RemoteSaveBackUpHandler::BackUpFilePath())) ++writes;
    });
    std::vector<PlayerDataFuture> saves;
    // The four saves can't run yet because no load has succeeded. They stay parked while the steps
    // go by.
    for (const int amount : {100, 200, 300, 400}) {
        coins() = amount;
        saves.push_back(Globals::RemotePlayerData->SaveAsync());
        step(10);
    }
    saves.at(0)->Delete(); // this caller cancels
    Ear ear;
    // The second caller's listener throws in the middle of handing out the results. The callers
    // after it must get theirs all the same.
    ear.On(saves.at(1)->Arrived, [] { throw std::runtime_error("error in a listener"); });
    EXPECT_FALSE(saves.back()->HasValueBeenSet);
    EXPECT_FALSE(hasBackUp());

    coins() = 500; // the waiting save must include later changes
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
    // A single step writes the file and answers the callers; the listener's error comes out of
    // that step afterwards.
    EXPECT_THROW(step(), std::runtime_error);
    // Starts at 1 because the save at 0 was deleted by its caller and gets no result.
    for (std::size_t i = 1; i < saves.size(); ++i) {
        EXPECT_TRUE(saves[i]->HasValueBeenSet && saves[i]->Value.DidSucceed)
            << "caller " << i << " got no result after another caller had cancelled or thrown an error";
    }
    EXPECT_EQ(writes, 1);
    EXPECT_EQ(coinsOnDisk(), 500) << "the backup file doesn't contain the save of a player who has no id yet";
    // Without a player id there is nobody to save for at the service, so the disk alone decides
    // whether the save succeeds.
    EXPECT_TRUE(Requests.empty());
    coins() = 600;
    EXPECT_TRUE(save().DidSucceed);
    EXPECT_EQ(coinsOnDisk(), 600);
}

TEST_F(RemoteSaveTest, SavesBeforeTheFirstSuccessfulLoadDontOverwriteTheServicesSave) {
    becomeKnown();
    coins() = 400;
    ASSERT_TRUE(save().DidSucceed);
    startApp();
    // The remote load is left out on purpose here, so that a save can be requested before it.
    ASSERT_TRUE(finish(Globals::LocalPlayerData->LoadAsync()).DidSucceed);
    Service.CurrentStatus = Status::Down;
    const auto before = Globals::RemotePlayerData->SaveAsync(); // the wallet still has the coins of a new player
    EXPECT_FALSE(load().DidSucceed);
    const auto between = Globals::RemotePlayerData->SaveAsync();
    step(10);
    // A failed load must not release the parked saves. If it did, the 350 coins of a new player
    // would replace the stored 400.
    EXPECT_FALSE(before->HasValueBeenSet || between->HasValueBeenSet || hasBackUp());
    Service.CurrentStatus = Status::Up;
    EXPECT_TRUE(load().DidSucceed);
    // Once the load has succeeded, the parked saves go on with the models as they are then, so
    // they contain the loaded 400.
    for (const auto& end : {before, between}) EXPECT_TRUE(finish(end).DidSucceed);
    EXPECT_EQ(coins(), 400);
    EXPECT_EQ(coinsAtTheService(), 400);
}

TEST_F(RemoteSaveTest, ALoadDoesntOverwriteChangesMadeWhileItRuns) {
    becomeKnown();
    coins() += 50;
    saveOffline();
    startApp();
    finish(Globals::LocalPlayerData->LoadAsync());
    // At this point the request is on its way and the coins from the backup file, 350 + 50 = 400,
    // are already in the models.
    const auto loading = beginLoad();
    coins() += 7;
    const auto saving = Globals::RemotePlayerData->SaveAsync();
    EXPECT_TRUE(finish(loading).DidSucceed);
    EXPECT_TRUE(finish(saving).DidSucceed);
    EXPECT_TRUE(restart().DidSucceed);
    // 400 from the file and the 7 added during the load. 400 would mean that the reply had
    // overwritten the change, and 7 less or 350 that the file was ignored.
    EXPECT_EQ(coins(), 407);
}

/// A load in the background of a match may still be running when the menu starts another one.
TEST_F(RemoteSaveTest, ASecondLoadDuringTheFirstDoesntOverwriteNewerChanges) {
    becomeKnown();
    coins() = 400;
    saveOffline();
    // The delayed replies keep the first load running while the next calls are made, so these must
    // queue up behind it.
    Service.Seconds = 1;
    const auto first = beginLoad();
    coins() = 500;
    const auto paid = Globals::RemotePlayerData->SaveAsync();
    step();
    // This load waits behind the save of 500. It must not bring back the 400 that the backup file
    // held when the first load began.
    const auto second = Globals::RemotePlayerData->LoadAsync();
    EXPECT_TRUE(finish(first).DidSucceed);
    const auto later = Globals::RemotePlayerData->SaveAsync(); // as the shop does on a new day
    for (const auto& end : {paid, second, later}) EXPECT_TRUE(finish(end).DidSucceed);
    Service.Seconds = 0;
    EXPECT_EQ(coins(), 500);
    EXPECT_EQ(coinsAtTheService(), 500);
}

TEST_F(RemoteSaveTest, AQueuedSaveIsWrittenToTheDiskImmediatelyAndNoLoadOverwritesIt) {
    becomeKnown();
    // Both rounds queue two saves and a load behind a running operation, which is once a save of
    // 400 and once a load.
    for (const bool isBehindSave : {true, false}) {
        SCOPED_TRACE(isBehindSave ? "behind a save" : "behind a load");
        Service.Seconds = 1;
        coins() = 400;
        const auto first = isBehindSave ? Globals::RemotePlayerData->SaveAsync() : Globals::RemotePlayerData->LoadAsync();
        step(5);
        coins() = 500;
        const auto second = Globals::RemotePlayerData->SaveAsync();
        // The first operation hasn't finished yet, so the new amount can only have reached the
        // disk when the save was queued.
        EXPECT_EQ(coinsOnDisk(), 500);
        coins() = 600;
        const auto third = Globals::RemotePlayerData->SaveAsync();
        EXPECT_EQ(coinsOnDisk(), 600) << "a save wasn't written to the disk because another save was already queued";
        const auto reload = Globals::RemotePlayerData->LoadAsync();
        EXPECT_TRUE(finish(first).DidSucceed);
        if (isBehindSave) {
            // The service has just confirmed the 400 of the first save. The file holds 600, which
            // no reply has covered yet, so it must outlive this confirmation.
            EXPECT_EQ(coinsOnDisk(), 600) << "the backup file was deleted before the service had confirmed its save";
        }
        EXPECT_TRUE(finish(reload).DidSucceed);
        for (const auto& end : {second, third}) EXPECT_TRUE(finish(end).DidSucceed);
        Service.Seconds = 0;
        // The reload was requested after the saves, so a reply with an older amount would show up
        // here as 400 or 500.
        EXPECT_EQ(coins(), 600);
        EXPECT_EQ(coinsAtTheService(), 600);
        EXPECT_FALSE(hasBackUp());
    }
}

TEST_F(RemoteSaveTest, SavesThatWaitForAnotherSaveAreSentTogether) {
    becomeKnown();
    Service.Seconds = 1000; // the service never replies, so each save takes 20 s
    std::vector<PlayerDataFuture> saves;
    for (const int amount : {400, 500, 600, 700}) {
        coins() = amount;
        saves.push_back(Globals::RemotePlayerData->SaveAsync());
        // The flag tells that the file holds the latest save, even while that save still waits for
        // its turn to be sent.
        EXPECT_TRUE(RemoteSave().IsLastSaveOnDisk);
        EXPECT_EQ(coinsOnDisk(), amount);
        step(5);
    }
    for (const auto& save : saves) EXPECT_FALSE(finish(save).DidSucceed);
    // The save of 400 takes a request and a retry. The saves of 500, 600 and 700 share the next
    // request and its retry, which makes 4 instead of 8.
    EXPECT_EQ(Requests.size(), 4u) << "not all waiting saves shared one request and its retry";
    Service.Seconds = 0;
    // The coins haven't changed since the last failed save, but the service has confirmed none of
    // them, so they must still count as unsent.
    EXPECT_TRUE(save().DidSucceed);
    EXPECT_EQ(coinsAtTheService(), 700);
    EXPECT_FALSE(hasBackUp());
}

TEST_F(RemoteSaveTest, AReplyWithoutWalletAndCardsIsAcceptedOnlyBeforeThePlayersFirstSave) {
    // The app was closed after it had received the player id, but before the first save.
    requestPlayerID();
    // The service has no wallet for this player yet, so its reply lacks one and the game keeps the
    // starting values.
    ASSERT_TRUE(restart().DidSucceed);
    EXPECT_EQ(coins(), 350) << "a player who has never saved started with a wrong number of coins";
    coins() = 5000;
    EXPECT_TRUE(save().DidSucceed);

    // From here on the service pretends to have lost the save. Now that the player has saved once,
    // such a reply must be refused, both in the running app and after a restart.
    Service.Serve("data/get", [](const Engine::Json&) { return Engine::Json::Object(); });
    EXPECT_FALSE(load().DidSucceed);
    EXPECT_EQ(coins(), 5000);
    EXPECT_FALSE(restart().DidSucceed);
    EXPECT_FALSE(Globals::RemotePlayerData->SaveDataInitiallyLoaded)
        << "saving is allowed after a failed load, so the service's save would be overwritten";
}

TEST_F(RemoteSaveTest, TheServiceAcceptsASaveOnlyIfItIsBasedOnTheStoredSave) {
    struct Row {
        const char *Why, *Save, *After; // `After`: the save from which `Save` was made; "last": the stored save
        bool IsTaken;
    };
    // "A2 rich" becomes {"Number":2,"By":"A","Holds":"rich"}. The positions are fixed, so a device
    // has one letter, a number has one digit, and the content begins at index 3.
    const auto name = [](const std::string& text) { // "A2 rich": the second save of device A, with the content "rich"
        return R"({"Number":)" + text.substr(1, 1) + R"(,"By":")" + text.substr(0, 1) + R"(","Holds":")" + text.substr(3) + R"("})";
    };
    becomeKnown();
    // Cuts the opening brace off the wallet's JSON and puts the names in front of the rest.
    // Returns the name of the save that the service has stored after the request, whether it took
    // this one or not.
    const auto set = [&](const std::string& names, int amount) { // `names`: JSON fields, each with a comma at its end
        const auto reply = RemoteDataWebRequestHelper::MakeSetRequestAsync("{" + names + walletWith(amount).substr(1), "data");
        step(5);
        return Engine::Json::Parse(reply->Value.JsonData).At("Save").Write();
    };
    const auto first = set("", 1); // older versions send no names
    std::string last = set("", 1);
    EXPECT_NE(last, first) << "the service gave the same name to two saves that were sent without a name";
    // The stored save already has 1 coin, and each row sends one coin more than the row before.
    // The service's coins can therefore match a row's amount only if that row's save was taken.
    int amount = 1;
    // The rows build on each other, so their order matters. A1 is stored first, then A3 replaces
    // it although its `After` is unknown, because the same device may go on with a higher number.
    // A2 then comes too late. B4 follows A3 correctly, so A4, which was also made from A3, is
    // refused. The last row names B4 with another content than the stored one, so an equal number
    // isn't enough.
    for (const auto& [why, save, after, isTaken] :
         {Row{"made from no stored save", "A1 rich", "", false}, Row{"made from a save that isn't stored", "A1 rich", "B9 rich", false},
          Row{"made from the stored save", "A1 rich", "last", true}, Row{"the same save again", "A1 rich", "B9 rich", true},
          Row{"the same device's next save, after a lost reply", "A3 poor", "B9 rich", true},
          Row{"an older save of the same device, delayed", "A2 rich", "B9 rich", false},
          Row{"another device's, made from the stored save", "B4 rich", "last", true},
          Row{"made from a save that was replaced meanwhile", "A4 poor", "A3 poor", false},
          Row{"made from a save with the stored number and another content", "C5 poor", "B4 poor", false}}) {
        SCOPED_TRACE(why);
        // Three cases: the stored save's name, a name built from the row, or no name, in which
        // case the "After" field is left out of the request.
        const std::string from = std::string(after) == "last" ? last : *after ? name(after) : "";
        const auto now = set(R"("Save":)" + name(save) + "," + (from.empty() ? "" : R"("After":)" + from + ","), ++amount);
        if (isTaken) last = name(save);
        // After a refusal the reply still names the old stored save, which tells the sender what
        // it has to load.
        EXPECT_EQ(now, last);
        EXPECT_EQ(coinsAtTheService() == amount, isTaken);
    }
}

TEST_F(RemoteSaveTest, ALoadDuringAMatchKeepsChangesThatArentSavedYet) {
    struct Match : FrontEndSection {
        int SectionID() const override { return static_cast<int>(SectionType::Game); }
    };
    becomeKnown();
    FrontEndSection::Show();
    // The match differs from the menu section only in its id, so that id is what makes the load
    // keep the 77 coins.
    Globals::SectionController->CurrentSection = std::make_shared<Match>();
    coins() = 77;
    EXPECT_TRUE(load().DidSucceed);
    EXPECT_EQ(coins(), 77);
}

TEST_F(RemoteSaveTest, ProgressOfAnotherDeviceIsLoadedInsteadOfOverwritten) {
    becomeKnown();
    playElsewhere(9000);
    remote<ShopDataModel>()->CardPurchaseTallys.at(0) = 1; // a change that the player wouldn't miss if it were overwritten
    // The stored save was replaced since the game last saw it, so the service refuses this one.
    // The file keeps the unsent change until a load has settled which save counts.
    EXPECT_FALSE(save().DidSucceed);
    EXPECT_TRUE(hasBackUp());
    EXPECT_EQ(coinsAtTheService(), 9000);
    // The only unsent change is a purchase count, so the load may take the other device's 9000
    // coins without asking and drop the file.
    EXPECT_TRUE(finish(RemoteSave().LoadUnseenAsync()).DidSucceed);
    EXPECT_EQ(coins(), 9000);
    EXPECT_FALSE(hasBackUp());
}

TEST_F(RemoteSaveTest, ALoadInTheBackgroundFailsIfThePlayerMustChooseBetweenTwoSaves) {
    becomeKnown();
    playElsewhere(2000);
    // Unlike the purchase count in the test above, different coins are a change that the player
    // would miss, so neither save may win unasked.
    coins() = 88;
    EXPECT_FALSE(save().DidSucceed);
    // There is nobody to ask in the background. The load fails and leaves the models, the file and
    // the service as they were.
    EXPECT_FALSE(finish(RemoteSave().LoadUnseenAsync()).DidSucceed);
    EXPECT_EQ(coins(), 88);
    EXPECT_TRUE(hasBackUp());
    EXPECT_EQ(coinsAtTheService(), 2000);
}

TEST_F(RemoteSaveTest, AnUnreadableReplyChangesNothing) {
    becomeKnown();
    coins() = 77;
    Service.CurrentStatus = Status::TalkingNonsense;
    const auto result = load();
    EXPECT_FALSE(result.DidSucceed);
    // The service did answer, so this failure must not be reported as a connection problem.
    EXPECT_FALSE(result.DidHaveConnectionIssues);
    EXPECT_EQ(coins(), 77);

    // If one model can't be read, the whole reply is ignored.
    Service.CurrentStatus = Status::Up;
    Service.Serve("data/get", [](const Engine::Json&) {
        // This is the beginning of a JSON object, left open; the text after it adds the model's
        // other fields and closes it.
        const auto id = R"({"PlayerId":")" + local<LocalPlayerDataModel>()->PlayerID + R"(",)";
        // The wallet can be read, but the version of the cards is text instead of a number. If
        // models were taken over one by one, the coins would be 5.
        return Engine::Json::Parse(R"({"wallet":)" + id + R"("DataVersion":1,"SoftCurrency":5,"HardCurrency":5,"Trophies":5},)" + R"("cards":)" + id +
                                   R"("DataVersion":"soon"}})");
    });
    EXPECT_FALSE(load().DidSucceed);
    EXPECT_EQ(coins(), 77);
    EXPECT_TRUE(save().DidSucceed) << "the game can't save any more after a load with an unreadable reply";
}

TEST_F(RemoteSaveTest, AnUpdateIsRequiredOnlyForAnUnreadableSaveOfANewerVersion) {
    struct Case {
        const char *Version, *More;
        bool IsRead, NeedsUpdate;
    };
    becomeKnown();
    coins() = 77;
    // "Rubies" is a field that the game doesn't know, which makes the wallet unreadable. An update
    // is asked for only if the version is newer as well. The readable case comes last, because the
    // coins must still be 77 in the two before it; it also checks that the flag is cleared again.
    for (const auto& [version, more, isRead, needsUpdate] :
         {Case{"1", R"(,"Rubies":5)", false, false}, {"2", R"(,"Rubies":5)", false, true}, {"2", "", true, false}}) {
        SCOPED_TRACE(std::string(version) + more);
        const auto wallet = R"({"DataVersion":)" + std::string(version) + R"(,"SoftCurrency":5,"HardCurrency":5,"Trophies":5)" + more + "}";
        RemoteDataWebRequestHelper::MakeSetRequestAsync(walletBody(wallet), "data");
        step(5);
        EXPECT_EQ(load().DidSucceed, isRead);
        EXPECT_EQ(NewerSave::IsInTheWay, needsUpdate);
        EXPECT_EQ(coins(), isRead ? 5 : 77);
    }
}

TEST_F(RemoteSaveTest, ABackupFileOfANewerVersionIsKeptUntilTheGameIsUpdated) {
    becomeKnown();
    coins() += 50;
    saveOffline();
    const auto path = RemoteSaveBackUpHandler::BackUpFilePath();
    auto file = Engine::Files::Read(path);
    const std::string name = "Wendrock.Logic.Data.Models.WalletDataModel";
    const auto version = std::ranges::search(file, name).end(); // the version follows the model's name
    // If the name isn't found, the search returns the end of the file, and writing the version
    // there would be invalid.
    ASSERT_TRUE(version != file.end());
    *version = 2;
    // The version takes four bytes, so the new field goes directly behind them. Inserting makes
    // `version` invalid, so it must not be used after this.
    file.insert(version + 4, {5, 0, 0, 0}); // a field that this version doesn't know
    Engine::Files::Write(path, file);

    Requests.clear();
    EXPECT_FALSE(restart().DidSucceed);
    EXPECT_TRUE(NewerSave::IsInTheWay);
    // The file must be the same byte for byte, and no request may be sent, since the changes in it
    // can be read only after an update.
    EXPECT_EQ(Engine::Files::Read(path), file);
    EXPECT_TRUE(Requests.empty());
}

TEST_F(RemoteSaveTest, AReplyForAnotherPlayerIsRejected) {
    becomeKnown();
    // The other device's amount shows whether a reply was accepted: the models contain 11 only if
    // it was.
    playElsewhere(11);
    // Lets the service answer as usual and replaces just the player id in the reply, so nothing
    // else can be the reason for a refusal.
    Engine::Http::Answer(Base, [this, own = local<LocalPlayerDataModel>()->PlayerID](const Engine::HttpRequest& request) {
        auto reply = Service.Answer(request);
        reply.Body = Engine::ToBytes(Engine::Replaced(reply.Text(), own, "somebody"));
        return reply;
    });
    EXPECT_FALSE(load().DidSucceed);
    EXPECT_NE(coins(), 11);
    EXPECT_FALSE(restart().DidSucceed);
    EXPECT_NE(coins(), 11);
    // Undoes the replacement. The same stored save must load now.
    connect();
    EXPECT_TRUE(load().DidSucceed) << "the reply was rejected for another reason than the player id";
    EXPECT_EQ(coins(), 11);
}

TEST_F(RemoteSaveTest, AnotherPlayersBackupFileIsNeitherLoadedNorSent) {
    struct Case {
        const char* Owner; // empty: the player had no id yet when the file was written
        bool IsOwn;
    };
    becomeKnown();
    const std::string own = local<LocalPlayerDataModel>()->PlayerID;
    for (const auto& [owner, isOwn] : {Case{"somebody", false}, Case{"", true}, Case{own.c_str(), true}}) {
        SCOPED_TRACE(owner);
        coins() = 500;
        // Each round begins with 500 at the service, so 3 can only come from the backup file made
        // below.
        ASSERT_TRUE(save().DidSucceed);
        coins() = 3;
        const auto file = RemoteSaveBackUpHandler().CreateBackUpData(RemoteSave(), LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
        file->Initialise();
        // The file claims to be based on the save that is stored now, so the service would take
        // it. The owner is then the only thing that decides whether it is used.
        file->Origin.Known = RemoteSave().Known();
        file->Origin.PlayerID = owner;
        ASSERT_TRUE(file->SaveAsync()->Value.DidSucceed);
        EXPECT_TRUE(restart().DidSucceed);
        // A file without an owner counts as the player's own, because it was written before the id
        // arrived. A file with another id leaves the 500 untouched.
        EXPECT_EQ(coins(), isOwn ? 3 : 500);
        EXPECT_EQ(coinsAtTheService(), isOwn ? 3 : 500);
        EXPECT_TRUE(save().DidSucceed);
        EXPECT_FALSE(hasBackUp());
    }
}

/// On a full disk, newer saves can't replace the backup file, so it becomes outdated.
TEST_F(RemoteSaveTest, IfTheDiskIsFullTheOutdatedBackupFileIsDeletedAfterTheNextSave) {
    becomeKnown();
    Service.Seconds = 1;
    coins() = 100;
    // The file gets the 100 coins while there is still room. The later amounts can reach the
    // service but not the file.
    std::vector<PlayerDataFuture> saves{Globals::RemotePlayerData->SaveAsync()}; // writes the backup file
    fillDisk();
    for (const int amount : {200, 300, 400}) {
        step(5);
        coins() = amount;
        saves.push_back(Globals::RemotePlayerData->SaveAsync());
    }
    // The saves of 200, 300 and 400 wait for the first one and are sent together, so the end of
    // the second means that 400 has arrived.
    EXPECT_TRUE(finish(saves.at(1)).DidSucceed);
    // The file still held 100. If it stayed, the next start would take it for unsent progress and
    // send it over the 400.
    EXPECT_FALSE(hasBackUp());
    Service.Seconds = 0;
    Engine::Files::OnStep({});
    EXPECT_EQ(coinsAtTheService(), 400);
    ASSERT_TRUE(restart().DidSucceed);
    EXPECT_EQ(coins(), 400);
}

TEST_F(RemoteSaveTest, IfTheDiskIsFullAnUnsentSaveIsSentAgainInTheMenus) {
    becomeKnown();
    Globals::IsInitialised = true;
    FrontEndSection::Show();
    Service.CurrentStatus = Status::Down;
    fillDisk();
    coins() = 400;
    EXPECT_FALSE(save().DidSucceed);
    Service.CurrentStatus = Status::Up;
    // There is no file to send from, so the resend must use the data in memory. 35 s of game time
    // are enough for it.
    step(70, 0.5f);
    EXPECT_EQ(coinsAtTheService(), 400);
}

TEST_F(RemoteSaveTest, AnErrorInASaveDoesntBlockLaterSaves) {
    becomeKnown();
    auto& consumables = remote<WalletDataModel>()->Consumables;
    const auto coinsBefore = consumables.At(ConsumableType::SoftCurrency);
    // A save needs this entry, so it now fails while its data is being written, before a request
    // can be sent.
    consumables.Remove(ConsumableType::SoftCurrency); // this wallet can't be written
    EXPECT_FALSE(save().DidSucceed);
    consumables.Add(ConsumableType::SoftCurrency, coinsBefore);
    // The failed save must have left the queue, or this one would wait behind it for ever.
    EXPECT_TRUE(save().DidSucceed);
}

TEST_F(RemoteSaveTest, PendingSavesAreCancelledWhenTheirDataStoreIsReplaced) {
    becomeKnown();
    // Parks the next save, as if no load had succeeded yet.
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = false;
    const auto parked = Globals::RemotePlayerData->SaveAsync();
    // Keeps the old store at hand, so that its flag can be set after the replacement. This is the
    // condition that the parked save was waiting for.
    const auto old = Globals::RemotePlayerData;
    Globals::SetPlayerData(Tech::New<LocalSavePlayerData>(), Tech::New<LumbrookRemoteSavePlayerData>());
    old->SaveDataInitiallyLoaded = true;
    step(100, 0.5f);
    // The save must end without a result. If it went on, data of the replaced store would end up
    // in the new store's backup file.
    EXPECT_TRUE(parked->IsDeleted());
    EXPECT_FALSE(parked->HasValueBeenSet);
    EXPECT_FALSE(hasBackUp());
}

TEST_F(RemoteSaveTest, TheServiceRejectsARequestWithASingleChangedBit) {
    becomeKnown();
    coins() += 50;
    ASSERT_TRUE(save().DidSucceed);
    const auto good = Requests.back();
    // The unchanged request is accepted a second time, so a 403 below comes from the changed bit
    // and not from the repetition.
    ASSERT_EQ(Service.Answer(good).Status, 200);
    // Goes through the body bit by bit: bit 13, for example, is in byte 13 / 8 = 1 and is flipped
    // with the mask 1 << 5. The requests go directly to the service, without the game or the
    // network.
    for (std::size_t bit = 0; bit < good.Body.size() * 8; ++bit) {
        auto bad = good;
        bad.Body[bit / 8] ^= static_cast<std::uint8_t>(1 << bit % 8);
        ASSERT_EQ(Service.Answer(bad).Status, 403) << "the service accepted a request in which bit " << bit << " was changed";
    }
}

TEST_F(RemoteSaveTest, SecretsAndPlayerIdsArentLogged) {
    struct Recorder : Tech::BaseLogger {
        Recorder() : BaseLogger(false) {}
        void Info(const std::string& message, const std::string&, bool) override { Lines += message + "\n"; }
        void Warning(const std::string& message, const std::string&, bool) override { Lines += message + "\n"; }
        void Error(const std::string& message, const std::string&) override { Lines += message + "\n"; }
        std::string Lines;
    };
    // Collects what the logger gets and, through the listener below, what is written to the
    // console, so that a secret is found on either way.
    const auto recorder = std::make_shared<Recorder>();
    Tech::Log::Intitialise(recorder);
    Ear ear;
    ear.On(Engine::Console::Written, [recorder](const Engine::LogLine& line) { recorder->Lines += line.Text + "\n"; });
    becomeKnown();
    const auto id = local<LocalPlayerDataModel>()->PlayerID;
    remote<PlayerDataModel>()->PlayerIDs.StandardIDs.AddID("FacebookAppScopedID", "1234567890", true);
    remote<PlayerDataModel>()->PlayerIDs.StandardIDs.AddID("FacebookAppScopedID", "1234567890", false); // logs that the id already exists
    // The calls from here on fail without a network, fail on a broken reply and succeed, since
    // each of these outcomes can log other lines.
    saveOffline();
    Service.CurrentStatus = Status::TalkingNonsense;
    save();
    load();
    Service.CurrentStatus = Status::Up;
    save();
    load();
    step(3);
    // Without this check the test would also pass if nothing had been recorded at all.
    EXPECT_NE(recorder->Lines.find("RemoteSavePlayerData => End load"), std::string::npos) << "the recorder has missed log lines";
    for (const std::string& secret :
         {Engine::Config::Get("web_service.salt"), Engine::Config::Get("web_service.authorisation"), std::string("1234567890"), id})
        EXPECT_EQ(recorder->Lines.find(secret), std::string::npos) << secret;
    // The recorder must not stay the logger for the tests that follow.
    Tech::Log::Intitialise(std::make_shared<Tech::EngineLogger>());
}

TEST_F(RemoteSaveTest, ASaveWithoutAReplyIsSentAgain) {
    becomeKnown();
    std::vector<Engine::HttpRequest> late;
    // The game sees the same failure in both rounds. In the first the service didn't get the
    // request, in the second it has stored the save and only the reply was lost.
    for (const bool hasArrived : {false, true}) {
        Engine::Http::Answer(Base, [&, hasArrived](const Engine::HttpRequest& request) {
            if (hasArrived) Service.Answer(request);
            else late.push_back(request);
            return Engine::HttpReply{Engine::HttpOutcome::NoConnection, 0, {}};
        });
        coins() = 300;
        EXPECT_FALSE(save().DidSucceed);
        connect();
        // After a lost reply the service has 300, while the last amount that it confirmed to the
        // game is 350. Going back to 350 must therefore be sent, although it looks like no change.
        for (const int amount : {350, 300, 350}) { // the last confirmed amount, the one without a reply, and again the first
            coins() = amount;
            EXPECT_TRUE(save().DidSucceed);
            EXPECT_EQ(coinsAtTheService(), amount) << "wrong number of coins at the service after a lost " << (hasArrived ? "reply" : "request");
        }
    }
    // The requests of the first round arrive at last, after newer saves were stored.
    for (const auto& request : late) Service.Answer(request);
    // One save, with its request and its retry; the second round adds nothing here.
    EXPECT_EQ(late.size(), 2u);
    EXPECT_EQ(coinsAtTheService(), 350) << "a delayed older request overwrote a newer save";
}

TEST_F(RemoteSaveTest, TheBackupFileAndRequestsDontGrowWithoutANetwork) {
    becomeKnown();
    Service.CurrentStatus = Status::Down;
    std::vector<std::size_t> files, requests;
    // The 50 amounts from 400 to 449 have three digits each, so the coins themselves don't change
    // the length of the file or of a request.
    for (int amount = 400; amount < 450; ++amount) {
        coins() = amount;
        EXPECT_FALSE(save().DidSucceed);
        files.push_back(Engine::Files::Read(RemoteSaveBackUpHandler::BackUpFilePath()).size());
        requests.push_back(Requests.back().Body.size());
    }
    EXPECT_EQ(files.back(), files.front());
    EXPECT_LE(requests.back(), requests.front() + 10) << "save requests without a network have grown by more than 10 bytes";
    // 50 saves with a request and a retry each.
    EXPECT_EQ(Requests.size(), 100u) << "not every failed save request was retried exactly once";
}

TEST_F(RemoteSaveTest, AValueIsSentIfItIsChangedBackAfterAnotherDeviceHasChangedIt) {
    becomeKnown();
    const auto before = coins();
    playElsewhere(300);
    ASSERT_TRUE(load().DidSucceed);
    ASSERT_EQ(coins(), 300);
    // This is the amount that the game itself had sent before, so a comparison with its own last
    // save would find no change. It must compare with the 300 that it has loaded since.
    coins() = before;
    EXPECT_TRUE(save().DidSucceed);
    EXPECT_EQ(coinsAtTheService(), before);
}

TEST_F(RemoteSaveTest, UserPropertiesAreKeptAfterLoadingABackupFileWithoutThem) {
    becomeKnown();
    userProperties().Set("set_offline", "1");
    // The file is written without the new property, so a load that trusted the file alone would
    // lose it.
    saveOffline();
    ASSERT_TRUE(load().DidSucceed);
    EXPECT_TRUE(userProperties().Has("set_offline")) << "a load while the app was running lost the user properties";
    step(5); // the load also sends the unsent changes; waits until they have arrived

    // Breaks the deck by taking card 7 out of it. The load after the restart repairs this and
    // starts a save of its own, which must not go out without the user properties.
    remote<CardsDataModel>()->OwnedCards.At(7)->DeckIndex = -1;
    saveOffline();
    ASSERT_TRUE(restart().DidSucceed);
    EXPECT_TRUE(userProperties().Has("set_offline")) << "the user properties were lost when a load repaired the deck and started a save";
    userProperties().Set("set_later", "1");
    EXPECT_TRUE(save().DidSucceed);
    EXPECT_TRUE(restart().DidSucceed);
    EXPECT_TRUE(userProperties().Has("set_later"));
}

TEST_F(RemoteSaveTest, UserPropertiesAreSavedEvenIfThePlayersFirstSaveFailed) {
    requestPlayerID();
    // Allows a save without a load, so the player's first save is attempted while the service
    // can't be reached.
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
    saveOffline();
    // This load finds no save at the service and a file without user properties. The later save
    // must still include them.
    ASSERT_TRUE(restart().DidSucceed);
    userProperties().Set("set_later", "1");
    EXPECT_TRUE(save().DidSucceed);
    EXPECT_TRUE(restart().DidSucceed);
    EXPECT_TRUE(userProperties().Has("set_later"));
}

TEST_F(RemoteSaveTest, ABackupFileOfAnOlderVersionDoesntDeleteModelsThatItLacks) {
    becomeKnown();
    remote<UserReceiptsDataModel>()->Receipts.emplace_back();
    ASSERT_TRUE(save().DidSucceed);
    // With only the wallet in its list, the file looks like one from a version that had no
    // receipts yet.
    const std::vector types{DataModelType::Find(typeid(WalletDataModel))};
    const auto older = Tech::New<RemoteSaveBackUpFile>(RemoteSaveBackUpHandler::BackUpFilePath(), types);
    older->Initialise();
    // Based on the stored save, so that the service takes the wallet from this file.
    older->Origin.Known = RemoteSave().Known();
    older->GetDataModel<WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = 400;
    ASSERT_TRUE(older->SaveAsync()->Value.DidSucceed);
    Requests.clear();
    EXPECT_TRUE(restart().DidSucceed);
    step(5);
    EXPECT_EQ(coins(), 400);
    EXPECT_EQ(coinsAtTheService(), 400);
    // The file has been sent by now, so this start gets the receipts from the service. They would
    // be gone if the models missing in the file had been sent as empty.
    ASSERT_TRUE(restart().DidSucceed);
    EXPECT_EQ(remote<UserReceiptsDataModel>()->Receipts.size(), 1u);
}

TEST_F(RemoteSaveTest, AnEventThatBeginsWhileTheAppIsClosedResetsThePurchaseCountOfItsCard) {
    // Looks the model up on each call, because a restart replaces it and a kept reference would
    // point to the old one.
    const auto purchases = []() -> auto& { return remote<ShopDataModel>()->CardPurchaseTallys.at(ShopDataModel::LimitedAttemptTally); };
    const auto& events = MetaData::Instance->AllLimitedAttemptData;
    // The time must be set before the app starts, so that the first event is the active one when
    // the purchases are counted.
    Engine::Clock::Set(events.at(0)->StartDate);
    startApp();
    becomeKnown();
    purchases() = 2;
    ASSERT_TRUE(save().DidSucceed);
    // The next event begins between the save and the restart, so the running app couldn't reset
    // the count; the load has to do it.
    Engine::Clock::Set(events.at(1)->StartDate);
    ASSERT_TRUE(restart().DidSucceed);
    // Puts the count that was just reset into the backup file, so the next start must be able to
    // read it from there.
    saveOffline();
    ASSERT_TRUE(restart().DidSucceed) << "the app can't load the save that has reset the purchase count";
    EXPECT_EQ(remote<LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData(), events.at(1));
    EXPECT_EQ(purchases(), 0);
}
