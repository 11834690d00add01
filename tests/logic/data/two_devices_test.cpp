// Tests a player with several devices: with which save he continues, and that no save is lost unless he gives it up, even if the app is killed.
#include "engine/core/device.h"
#include "engine/core/services/sign_in.h"
#include "logic/account/remote_save_sync.h"
#include "logic/account/remote_user_migration.h"
#include "logic/core/app_services_handler.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/save_rule.h"
#include "logic/screens/popups/account_pop_ups.h"
#include "logic/startup/player_data_boot.h"
#include "tests/logic/screens/screens_fixture.h"
#include "tests/logic/service_fixture.h"

using namespace Logic;

namespace {

// Keys under which player ids are stored, not addresses of services: the same string names the id
// in `StandardIDs`, in a `player/find` request and in the `by` parameter of `signIn` and
// `whoHasSignIn`. `Network` is the default there, so a test that names no key signs in at the
// social network.
constexpr const char* Network = StandardPlayerIDsData::FacebookAppScopedID;
constexpr const char *Asha = "1000001", *Bela = "1000002"; // their accounts at the social network
constexpr const char* Games = StandardPlayerIDsData::GooglePlayGamesProviderID;
constexpr const char* PhonesAdvertisingID = "38400000-8cf0-11bd-b23e-10b96e40000d";

// `NotAsked` is an expectation, the other two are actions. `loadAndAnswer` fails the test if the
// question appears although `NotAsked` was given, or if it stays away although an answer was
// given. `signIn` doesn't check this, so its tests compare `Question::Asked` where it matters.
enum class Answer { NotAsked, Keep, Take };

// Lets `SCOPED_TRACE(answer)` and failed expectations print words instead of a number. It must be
// declared in the same namespace as `Answer`, or the test library doesn't find it.
std::ostream& operator<<(std::ostream& out, Answer answer) {
    return out << (answer == Answer::NotAsked ? "not asked" : answer == Answer::Keep ? "keeps his save" : "takes the other save");
}

/// The pop-up that asks with which save the player continues. `Asked` is "beside Asha" if it shows Asha's save beside this device's save, or "found
/// Asha" if it shows only Asha's save, because the player is still in the tutorial on this device.
struct Question : ViewOf<IProfileSelectPopUpScreenView> {
    void SetToFront() override {}
    // The last two parameters have the same type, so a mix-up would compile: the other save's date
    // comes first, this device's date second. The wallet is ignored, because the tests check the
    // coins after the choice.
    void SetUI(const PlayerDataModel& player, const WalletDataModel&, DateTime other, DateTime own) override {
        Asked = "beside " + player.PlayerName;
        OtherLastPlayed = other;
        OwnLastPlayed = own;
    }
    void SetupPopup(const PlayerDataModel& player, const WalletDataModel&, DateTime) override { Asked = "found " + player.PlayerName; }
    std::string Asked;
    DateTime OtherLastPlayed, OwnLastPlayed; // as shown to the player
};

// Replaces only the view of the question which save to keep, and leaves the other pop-ups to the
// base class. The real presenter still runs on top of the recording view, so the tests cover its
// logic too.
struct Factory : PopUpFactory {
    Ref<Question> Profiles;
    Ref<OrvaneFramework::IScreenPresenter> CreatePresenter(int id) override {
        if (id != static_cast<int>(PopUpScreenType::ProfileSelect)) return PopUpFactory::CreatePresenter(id);
        // Each creation makes a new view, and `Profiles` then points to the latest one. A test
        // must therefore not hold on to a `Question` across `start`, and what an earlier device
        // was asked is forgotten after `newDevice`.
        Profiles = New<Question>();
        return New<ProfileSelectPopUpPresenter>(Profiles);
    }
};

/// What a player has done on a device before the test.
struct Past {
    bool HasEndedTutorial = true;
    bool HasID = true; // false: the web service hasn't given him a player id yet
    std::string SignIn; // his id at the social network; empty: he has never signed in
    bool HasAdvertisingID = false; // true: a search by `PhonesAdvertisingID` finds his save
};

// Plays several devices one after the other on a single folder. The usual order is the other
// device first, then this one: `newDevice("Asha", ...)` leaves Asha's save at the service, and
// `newDevice("Ravi", ...)` wipes the folder but not the service. Ids needed later must be read
// before the next `newDevice`, because `id()` speaks of the current device.
struct TwoDevices : ServiceTest {
    // Some tests name the phone, for example "old" or "two". The device object outlives the
    // fixture, so the name is cleared here and doesn't reach the next test.
    ~TwoDevices() override { Engine::Device().Id.clear(); }
    static std::string name() { return remote<PlayerDataModel>()->PlayerName; }
    static std::string id() { return local<LocalPlayerDataModel>()->PlayerID; }
    // May be called only after `start`, which creates `PopUps`, and once the factory has made the
    // view of the question.
    Question& question() const { return *PopUps->Profiles; }
    /// Answers the question which save to keep.
    void choose(Answer answer) const { (answer == Answer::Take ? question().OtherProfileSelected : question().CurrentProfileSelected).Raise(); }

    // The fixture's own factory is installed after `startApp`, and the steps let the coroutine of
    // `LoadAsync` create the pop-ups. Without them, `question()` and the yes-no pop-up couldn't be
    // used directly after a start.
    void start() {
        startApp();
        Globals::AppServicesHandler = std::make_shared<AppServicesHandler>();
        FrontEndSection::Show();
        PopUps = std::make_shared<Factory>();
        Globals::PopUps = New<Logic::PopUps>(PopUps);
        New<Tech::Coroutine>(Globals::PopUps->LoadAsync());
        step(5);
    }
    // Makes a fresh device whose save is already at the service. The models are filled in before
    // anything is sent, so name, tutorial state, ids and coins arrive together as the player's
    // past. Changes that a test makes afterwards are only in memory until it saves.
    void newDevice(const std::string& player, std::int64_t money, const Past& past = {}) {
        // An empty folder is what makes this a different device: no local player data and no
        // backup file of the previous one are left. The service isn't touched.
        std::filesystem::remove_all(Folder);
        std::filesystem::create_directories(Folder);
        start();
        remote<PlayerDataModel>()->PlayerName = player;
        remote<OnBoardingDataModel>()->OnBoardingState =
            past.HasEndedTutorial ? OnBoardingStates::Tutorial_Complete : OnBoardingStates::Tutorial_Match_Complete;
        auto& ids = remote<PlayerDataModel>()->PlayerIDs;
        if (!past.SignIn.empty()) ids.StandardIDs.AddID(Network, past.SignIn, true);
        if (past.HasAdvertisingID) ids.EnrichedIDs.AddID(EnrichedPlayerIDsData::GAID, PhonesAdvertisingID);
        coins() = money;
        // `becomeKnown` gets the player his id. The early return separates this from the path
        // below, on which the player stays without an id.
        if (past.HasID) return becomeKnown();
        Globals::LocalPlayerData->SaveAsync();
        // No load is called on this path, so the flag that the first load has happened is set by
        // hand before saving. The assertion after it ends only this function: if it fails, the
        // test goes on and reports further failures that follow from this one.
        Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
        ASSERT_TRUE(save().DidSucceed);
    }
    /// Returns whether the account was linked to a save. `beforeAnswer` runs while the player is asked which save he continues with.
    bool signIn(Answer answer, const std::function<void()>& beforeAnswer = {}) { return signIn(Asha, answer, Network, beforeAnswer); }
    // Runs one sign-in to its end, frame by frame, and answers whatever it asks. Yes-no questions
    // get the answer in `SaysYes`, the question about the saves gets `answer`. The bool is true
    // only for `Linked`; a test that must tell `Refused` from `Failed` reads `End`.
    bool signIn(const std::string& who, Answer answer, const std::string& by = Network, const std::function<void()>& beforeAnswer = {}) {
        const auto end = std::make_shared<RemoteSaveSync::SignInEnd>();
        const auto sync = New<Tech::Coroutine>(RemoteSaveSync::Sync(who, by, by == EnrichedPlayerIDsData::GAID, end));
        // The limit turns a sign-in that hangs into a failed expectation instead of a test that
        // never ends.
        for (int frames = 0; !sync->IsDeleted() && frames < 2000; ++frames) {
            step();
            if (auto& popUp = *PopUps->Views.at(PopUpScreenType::YesNo); popUp.IsShown) {
                ++YesNoQuestions;
                Engine::Files::OnStep({}); // if the disk was full, the player has freed up space before he answers
                (SaysYes ? popUp.Confirmed : popUp.Declined).Raise();
            }
            if (!question().IsShown) continue;
            // `beforeAnswer` may close the question, as a change of section does, so `IsShown` is
            // read again before answering. If it was closed, the loop goes on, and `beforeAnswer`
            // runs again as soon as the question is back. It can therefore run more than once in
            // one sign-in, and also on each frame on which the question is still open.
            if (beforeAnswer) beforeAnswer();
            if (question().IsShown) choose(answer);
        }
        EXPECT_TRUE(sync->IsDeleted()) << "the sign-in didn't end within 2000 frames";
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp && Globals::PopUps->CurrentPopUp->Type() == PopUpScreenType::Waiting)
            << "the waiting pop-up is still shown after the sign-in";
        End = *end;
        return End == RemoteSaveSync::SignInEnd::Linked;
    }
    /// Signs in, and kills the app after `steps` changes to the disk. Returns false if the sign-in ended earlier.
    bool isKilledDuringSignIn(Answer answer, int steps) {
        int done = 0;
        Engine::Files::OnStep([&](std::string_view step, const std::string&) {
            // Reads don't count, because they can't leave the disk half changed. With `steps` 0
            // the first change already throws; with 2, two changes are carried out and the third
            // throws. `done` keeps growing after that, so later changes throw as well, as nothing
            // is written by a dead app.
            if (step == "read" || done++ < steps) return;
            // A dead app also sends nothing, so the service goes down in the same moment. The loop
            // below takes this status as the sign that the kill has happened and stops.
            Service.CurrentStatus = Status::Down;
            throw std::runtime_error("the app was killed");
        });
        const auto sync = New<Tech::Coroutine>(RemoteSaveSync::Sync(Asha, Network, false));
        for (int frames = 0; !sync->IsDeleted() && frames < 300 && Service.CurrentStatus == Status::Up; ++frames) {
            try {
                step();
            } catch (const std::exception&) { // the app was killed
            }
            if (question().IsShown) choose(answer);
        }
        // The hook refers to `done` and `steps` of this call, so it has to be removed before the
        // function returns. The service is up again for the next start.
        Engine::Files::OnStep({});
        Service.CurrentStatus = Status::Up;
        // `done` exceeds `steps` exactly if the hook got as far as throwing. If the sign-in needs
        // 6 changes, `steps` 5 returns true and `steps` 6 returns false, which tells the caller
        // that every possible moment has been tried.
        return done > steps;
    }
    /// Saves while the service is down, so that the save stays in the backup file, and ends the app.
    void leaveUnsent(std::int64_t money) {
        coins() = money;
        saveOffline();
        Tech::Transient::EndAll();
    }
    /// The service refuses to return the save, until the next call of `connect`.
    void refuseLoads() {
        // Only loads are refused. Saves still reach the service, so a test can see whether an
        // outdated device overwrites something there.
        Engine::Http::Answer(
            Base, [this](const Engine::HttpRequest& request) { return request.Url.ends_with("data/get") ? refusal() : Service.Answer(request); });
    }
    // The connection works and the HTTP status is 200; only the `Result` in the body says no. This
    // differs from `NoConnection`, after which the app can't know whether the request arrived.
    static Engine::HttpReply refusal() { return {Engine::HttpOutcome::Ok, 200, Engine::ToBytes(R"({"Result":"Failed","Data":{}})")}; }
    /// Another device of the player saves this number of coins.
    void playElsewhere(const std::string& player, int amount = 1050) {
        // Talks to the service object directly, so this device's connection and its recorded
        // requests aren't involved. Only the wallet is sent, so the rest of the save remains:
        // "Ravi 350" becomes "Ravi 1050".
        Service.Answer(signedRequest("data/set", R"({"PlayerId":")" + player + R"(","wallet":{"DataVersion":1,"SoftCurrency":)" +
                                                     std::to_string(amount) + R"(,"HardCurrency":7,"Trophies":0}})"));
    }
    /// Returns the player's models with these names, as stored by the service.
    Engine::Json modelsAtService(const std::string& player, const std::vector<std::string>& names) {
        // An empty object under a model's name asks for that model. For the names `player` and
        // `wallet`, the body is the player id followed by `"player":{},"wallet":{}`.
        std::string body = R"({"PlayerId":")" + player + '"';
        for (const auto& model : names) body += R"(,")" + model + R"(":{})";
        return Engine::Json::Parse(Service.Answer(signedRequest("data/get", body + "}")).Text()).At("Data");
    }
    Engine::Json modelAtService(const std::string& player, const std::string& model) { return modelsAtService(player, {model}).At(model); }
    /// Another device of the player changes this field of a model.
    void changeElsewhere(const std::string& player, const std::string& model, const std::string& field, const Engine::Json& becomes) {
        // The model is read, changed in one field and sent back whole, so its other fields keep
        // the values that the service had. A field that the service didn't return isn't added: a
        // misspelt name changes nothing.
        auto fields = modelAtService(player, model);
        // The id is already at the top level of the request, so it is taken out of the model
        // before the model is sent back.
        std::erase_if(fields.Members, [](const auto& member) { return member.first == "PlayerId"; });
        for (auto& [name, value] : fields.Members)
            if (name == field) value = becomes;
        Service.Answer(signedRequest("data/set", R"({"PlayerId":")" + player + R"(",")" + model + R"(":)" + fields.Write() + "}"));
    }
    /// On another device, the player requests the deletion of his account for this date, or cancels it with `DateTime()`.
    void deleteElsewhere(const std::string& player, DateTime date) {
        changeElsewhere(player, "player", "AccountDeleteDate", Engine::Json(DateTimeUtility::FormatToPHPString(date)));
    }
    /// Starts the app again. `answer`: with which save the player continues.
    bool comeBack(Answer answer) {
        // The local player data is loaded before the service's save, because it holds the player
        // id. The result tells whether the service's save was loaded, not which save won; tests
        // read that from `coins()` or `name()`.
        start();
        EXPECT_TRUE(finish(Globals::LocalPlayerData->LoadAsync()).DidSucceed);
        return loadAndAnswer(answer);
    }
    /// Loads the service's save, and checks whether the player is asked which save to keep.
    bool loadAndAnswer(Answer answer) {
        // Several calls can share one view, for example two loads without a restart. Without
        // clearing, the text of an earlier question would count as a question of this load.
        question().Asked.clear();
        const auto load = Globals::RemotePlayerData->LoadAsync();
        for (int frames = 0; !load->HasValueBeenSet && frames < 2000; ++frames) {
            step();
            if (!question().IsShown) continue;
            EXPECT_NE(answer, Answer::NotAsked);
            // The save is started while the question is open, and must wait for the answer: if it
            // finished now, it would send this device's progress before the player has decided. 20
            // frames give it time to finish wrongly.
            const auto save = Globals::RemotePlayerData->SaveAsync(); // other code may save at any time
            step(20);
            EXPECT_FALSE(save->HasValueBeenSet) << "a save finished before the player had chosen which save to keep";
            choose(answer);
        }
        EXPECT_EQ(question().Asked.empty(), answer == Answer::NotAsked);
        return load->Value.DidSucceed;
    }
    /// Returns the player's name and coins as stored by the service, such as "Ravi 400".
    std::string atService(const std::string& player) {
        const auto data = modelsAtService(player, {"player", "wallet"});
        // The wallet decides whether there is a save. After an account has been deleted, the
        // service may still return the `player` model with the id and dates, and this must read as
        // "nothing".
        const auto* wallet = data.Find("wallet");
        return wallet ? data.At("player").At("PlayerName").Text + " " + wallet->At("SoftCurrency").Text : "nothing";
    }
    // The date is kept twice, in the remote and in the local player model, and the game sets both.
    // The 20 frames are enough for the request to arrive: one test reads the new date at the
    // service right after this call.
    static void requestDeletion() {
        remote<PlayerDataModel>()->FlagAccountForDeletion();
        local<LocalPlayerDataModel>()->FlagAccountForDeletion();
        step(20);
    }
    static void cancelDeletion() {
        remote<PlayerDataModel>()->CancelAccountDeletion();
        local<LocalPlayerDataModel>()->CancelAccountDeletion();
        step(20);
    }
    // The answer comes from a coroutine, which writes it to a shared bool that stays valid even if
    // the coroutine outlives this call. If it doesn't end within 200 frames, the test fails and
    // the result is what has been written so far, false by default.
    static bool isDeletionDue() {
        const auto isDue = std::make_shared<bool>(false);
        const auto ask = New<Tech::Coroutine>(PlayerDataBoot::AskWhetherDeletionIsDue(isDue));
        for (int frames = 0; !ask->IsDeleted() && frames < 200; ++frames) step();
        EXPECT_TRUE(ask->IsDeleted());
        return *isDue;
    }
    /// Returns the id of the player to whose save the account is linked; "nobody" if there is none.
    std::string whoHasSignIn(const std::string& who = Asha, const std::string& by = Network) {
        // Asks the service and not the device, because the two can differ while a link is still
        // unsent. Any `Result` other than "Success" counts as "nobody".
        const auto reply =
            Engine::Json::Parse(Service.Answer(signedRequest("player/find", R"({")" + by + R"(":")" + who + R"(","player":{}})")).Text());
        return reply.At("Result").Text == "Success" ? reply.At("Data").At("player").At("PlayerId").Text : "nobody";
    }
    // The signature is calculated from exactly the text that is sent. Whoever changes the body
    // must do it before this call, or signature and body no longer match.
    static Engine::HttpRequest signedRequest(const std::string& name, const std::string& body) {
        return {"POST",
                Base + "/api/tarvel/" + name,
                {{"X-Signature", LumbrookRemoteDataWebRequestHelper::generateSaltedSHA1(body)}},
                Engine::ToBytes(body)};
    }

    Ref<Factory> PopUps;
    /// Number of yes-no questions during a sign-in: whether to replace the linked account, and on a full disk, whether to retry.
    int YesNoQuestions = 0;
    // Given to each yes-no question of a sign-in, whatever it asks. It keeps its value between
    // sign-ins, as does the counter above, so tests with several rows set both anew in each row.
    bool SaysYes = false;
    RemoteSaveSync::SignInEnd End{}; // of the last call of `signIn`
};

}

// ---- sign-ins

TEST_F(TwoDevices, ASignInAsksWhichSaveToKeepUnlessTheSavesAreTheSameOrBothAreStillInTheTutorial) {
    // If `IsSame` is true, only Asha's device is created, so the device that signs in already has
    // the save to which the account is linked. `Asked` is the expected text of the question, and
    // stays empty if none may appear.
    struct Row {
        bool HasEndedTutorialHere, HasEndedTutorialThere, IsSame;
        Answer Given;
        std::string Asked;
        OnBoardingStates State; // after the sign-in, which never leads back to the tutorial
    };
    using enum OnBoardingStates;
    for (int number = 0; const auto& row : {Row{true, true, true, Answer::NotAsked, "", Tutorial_Complete},
                                            Row{true, true, false, Answer::Keep, "beside Asha", Tutorial_Complete},
                                            Row{true, true, false, Answer::Take, "beside Asha", Tutorial_Complete},
                                            Row{true, false, false, Answer::Take, "beside Asha", Tutorial_Complete}, // the tutorial stays complete
                                            Row{false, false, false, Answer::NotAsked, "", Tutorial_Match_Complete},
                                            Row{false, true, false, Answer::Keep, "found Asha", Tutorial_Match_Complete},
                                            Row{false, true, false, Answer::Take, "found Asha", Tutorial_Complete}}) {
        SCOPED_TRACE("row " + std::to_string(++number));
        newDevice("Asha", 1050, {.HasEndedTutorial = row.HasEndedTutorialThere, .SignIn = Asha});
        const auto there = id();
        if (!row.IsSame) newDevice("Ravi", 400, {.HasEndedTutorial = row.HasEndedTutorialHere});
        const auto here = id();
        // `NotAsked` counts as not keeping. In the fifth row both saves are still in the tutorial,
        // so Asha's linked save replaces Ravi's without a question, and the expected result is
        // "Asha" with 1050 coins.
        const bool keeps = row.Given == Answer::Keep;
        // In the tutorial, the player may have declined another person's save, which must keep its account.
        const bool isLinked = row.HasEndedTutorialHere || !keeps;
        EXPECT_EQ(signIn(row.Given), isLinked);
        EXPECT_EQ(question().Asked, row.Asked);
        EXPECT_EQ(name(), keeps ? "Ravi" : "Asha");
        EXPECT_EQ(coins(), keeps ? 400 : 1050);
        EXPECT_EQ(id(), keeps ? here : there);
        EXPECT_EQ(remote<OnBoardingDataModel>()->OnBoardingState, row.State);
        EXPECT_EQ(remote<PlayerDataModel>()->PlayerIDs.StandardIDs.GetID(Network), isLinked ? Asha : "");
        // Keeping the local save after the tutorial moves the account to it: in the second row,
        // the account belonged to Asha's save and afterwards to Ravi's. In the sixth row, Ravi
        // declines during the tutorial, and the account stays where it was.
        EXPECT_EQ(whoHasSignIn(), isLinked ? id() : there);
        EXPECT_EQ(atService(there), "Asha 1050");
        if (!row.IsSame) {
            EXPECT_EQ(atService(here), "Ravi 400") << "the sign-in changed or deleted the service's copy of this device's earlier save";
        }
    }
}

TEST_F(TwoDevices, TheQuestionWhichSaveToKeepShowsTheDayOnWhichTheOtherSaveWasLastPlayed) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    remote<ShopDataModel>()->ResetTime = DateTime(2024, 5, 2); // the end of the day on which Asha has played
    ASSERT_TRUE(save().DidSucceed);
    newDevice("Ravi", 400);
    signIn(Answer::Keep);
    // The reset time is midnight at the start of 2 May, so the day that was played is the one
    // before it. Showing the reset time itself would name a day too late.
    EXPECT_EQ(question().OtherLastPlayed, DateTime(2024, 5, 1));
}

TEST_F(TwoDevices, ASaveFoundByTheAdvertisingIdKeepsItsLinkedAccountsIfThePlayerDeclinesIt) {
    newDevice("Asha", 1050, {.SignIn = Asha, .HasAdvertisingID = true});
    const auto there = id();
    newDevice("Ravi", 400, {.HasEndedTutorial = false, .HasID = false});
    signIn(PhonesAdvertisingID, Answer::Keep, EnrichedPlayerIDsData::GAID);
    EXPECT_EQ(question().Asked, "found Asha");
    // Only now does the device ask for an id. The declined save was found by this phone's
    // advertising id, and the new player must still get an id of his own instead of that save.
    becomeKnown();
    EXPECT_NE(id(), there);
    EXPECT_EQ(whoHasSignIn(), there) << "the account is no longer linked to the save that the player declined";
}

/// An account without completed lessons may have been created by a request whose reply was lost.
TEST_F(TwoDevices, ASearchByTheAdvertisingIdIgnoresAnEmptyAccountIfThisPhoneHasProgress) {
    newDevice("Asha", 1050, {.HasEndedTutorial = false, .HasAdvertisingID = true});
    const auto there = id();
    for (const auto state : {OnBoardingStates::GameStart, OnBoardingStates::Tutorial_Match_Complete, OnBoardingStates::Tutorial_Complete}) {
        SCOPED_TRACE(Engine::NameOf(state));
        newDevice("Ravi", 400, {.HasEndedTutorial = false, .HasID = false});
        // `newDevice` has set a tutorial state; this replaces it in memory, which is what the
        // sign-in looks at. With `GameStart` there is nothing to lose, so even the empty account
        // is taken. In the two later states the local save stays, and no question appears in any
        // of the three.
        remote<OnBoardingDataModel>()->OnBoardingState = state;
        signIn(PhonesAdvertisingID, Answer::NotAsked, EnrichedPlayerIDsData::GAID);
        EXPECT_EQ(question().Asked, "");
        EXPECT_EQ(name(), state == OnBoardingStates::GameStart ? "Asha" : "Ravi");
        EXPECT_EQ(id() == there, state == OnBoardingStates::GameStart);
    }
}

TEST_F(TwoDevices, ASignInWithADifferentAccountAsksWhetherToReplaceTheLinkedOne) {
    struct Row {
        bool HasBelaASave;
        Answer Given;
        bool Replaces;
    };
    // Without a save of Bela, only the yes-no question appears. If Asha's save is kept and the
    // answer is yes, it gives up Asha's account and gets Bela's, even if that was linked to a save
    // of Bela's. If Bela's save is taken, nothing has to be replaced: it brings its own account,
    // and Asha's save keeps hers.
    for (int number = 0; const auto& row : {Row{false, Answer::NotAsked, false}, Row{false, Answer::NotAsked, true}, Row{true, Answer::Keep, false},
                                            Row{true, Answer::Keep, true}, Row{true, Answer::Take, false}}) {
        SCOPED_TRACE("row " + std::to_string(++number));
        std::string belas = "nobody";
        if (row.HasBelaASave) {
            newDevice("Bela", 400, {.SignIn = Bela});
            belas = id();
        }
        newDevice("Asha", 1050, {.SignIn = Asha});
        const auto ashas = id();
        SaysYes = row.Replaces;
        YesNoQuestions = 0;
        const bool takes = row.Given == Answer::Take;
        EXPECT_EQ(signIn(Bela, row.Given), takes || row.Replaces);
        EXPECT_EQ(YesNoQuestions, takes ? 0 : 1);
        EXPECT_EQ(name(), takes ? "Bela" : "Asha");
        EXPECT_EQ(whoHasSignIn(Asha), row.Replaces ? "nobody" : ashas);
        EXPECT_EQ(whoHasSignIn(Bela), row.Replaces ? ashas : belas);
    }
}

/// Bela signs in on Asha's phone with a service that Asha doesn't use, and chooses one of their saves.
TEST_F(TwoDevices, ASignInOnABorrowedPhoneKeepsTheOtherLinkedAccountsOfBothPlayers) {
    for (const auto answer : {Answer::Take, Answer::Keep}) {
        const bool takes = answer == Answer::Take;
        SCOPED_TRACE(takes ? "takes Bela's save" : "keeps Asha's save");
        newDevice("Bela", 400, {.SignIn = Bela});
        // Added after `newDevice` has saved, so it needs another save. Otherwise the service
        // wouldn't find Bela's save by "g-7", and the sign-in would ask nothing.
        remote<PlayerDataModel>()->PlayerIDs.StandardIDs.AddID(Games, "g-7", true);
        ASSERT_TRUE(save().DidSucceed);
        const auto belas = id();
        newDevice("Asha", 1050, {.SignIn = Asha});
        // The picture is one of the things that could be left over from the old player. It must be
        // gone if Bela's save is taken, and still be there if Asha's is kept.
        remote<PlayerDataModel>()->SetAvatar(Engine::ToBytes("Asha's picture"));
        const auto ashas = id();

        EXPECT_TRUE(signIn("g-7", answer, Games));
        EXPECT_EQ(id(), takes ? belas : ashas);
        EXPECT_EQ(whoHasSignIn("g-7", Games), id());
        EXPECT_EQ(whoHasSignIn(Asha), ashas);
        EXPECT_EQ(whoHasSignIn(Bela), belas);
        EXPECT_EQ(remote<PlayerDataModel>()->GetAvatar() == Engine::ToBytes("Asha's picture"), !takes);
    }
}

TEST_F(TwoDevices, AGuestsIdsAreAddedToTheSaveThatHeChoosesAtASignIn) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    newDevice("Ravi", 400);
    auto& own = remote<PlayerDataModel>()->PlayerIDs.StandardIDs;
    own.AddID(StandardPlayerIDsData::ByteBrewUserID, "b-1", true); // an analytics id isn't a sign-in
    const auto guest = id();
    EXPECT_TRUE(signIn(Answer::Take));
    const auto& ids = remote<PlayerDataModel>()->PlayerIDs;
    EXPECT_EQ(ids.StandardIDs.GetID(StandardPlayerIDsData::ByteBrewUserID), "b-1");
    // The guest's own id becomes a former id of the chosen save, and exactly once. This leaves a
    // trace from Asha's save to the save that the guest gave up.
    EXPECT_EQ(ids.EnrichedIDs.GetIDs(EnrichedPlayerIDsData::FormerPlayerID), std::vector{guest});
}

TEST_F(TwoDevices, ASignInOnABorrowedPhoneSucceedsEvenIfThePhoneCantBeUnlinkedFromTheOwnersSave) {
    newDevice("Bela", 400, {.SignIn = Bela});
    newDevice("Asha", 1050, {.SignIn = Asha});
    // A failing unlink is harmless here, since Bela's save has been chosen and is linked to her
    // account. It is different when a linked account is replaced: there the same error must stop
    // the sign-in, as `ANewAccountIsntLinkedIfTheOldOneCantBeUnlinked` checks.
    Service.Serve("playerunlink/set", [](const Engine::Json&) -> Engine::Json { throw std::runtime_error("full disk"); });
    EXPECT_TRUE(signIn(Bela, Answer::Take));
    EXPECT_EQ(name(), "Bela");
}

TEST_F(TwoDevices, ASignInThatLoadsAnotherSaveForgetsTheLeaguePlaceAndTheDeletionRequestOfTheOldPlayer) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    newDevice("Ravi", 400);
    local<LocalPlayerDataModel>()->PreviousPlaceWeek = remote<LeagueDataModel>()->LeagueEndDate.Date();
    local<LocalPlayerDataModel>()->AsksAgainAboutDeletion = true;
    EXPECT_TRUE(signIn(Answer::Take));
    // The restart makes sure that the two values were cleared on the disk too. Clearing them only
    // in memory would bring them back at the next start.
    ASSERT_TRUE(comeBack(Answer::NotAsked));
    EXPECT_EQ(name(), "Asha");
    EXPECT_EQ(local<LocalPlayerDataModel>()->PreviousPlaceWeek, DateTime());
    EXPECT_FALSE(local<LocalPlayerDataModel>()->AsksAgainAboutDeletion);
}

TEST_F(TwoDevices, UnsentUserPropertiesOfASaveChosenAtASignInSurviveALoad) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    newDevice("Ravi", 400, {.HasID = false});
    ASSERT_TRUE(comeBack(Answer::NotAsked)); // reads the backup file, which doesn't contain the user properties
    ASSERT_TRUE(signIn(Answer::Take));
    step(20);
    remote<UserPropertiesDataModel>()->UserProperties.Set("set_later", "1");
    // The property is now only on this device. The following load gets a save from the service
    // that lacks it, and must neither drop it nor ask the player about it.
    saveOffline();
    ASSERT_TRUE(loadAndAnswer(Answer::NotAsked));
    EXPECT_TRUE(remote<UserPropertiesDataModel>()->UserProperties.Has("set_later"));
}

TEST_F(TwoDevices, ALeagueRequestFromBeforeASignInDoesntChangeTheLeagueOfTheChosenSave) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    remote<LeagueDataModel>()->LeagueID = 5;
    ASSERT_TRUE(save().DidSucceed);
    newDevice("Ravi", 400);
    EXPECT_TRUE(signIn(Answer::Take, [this] {
        // The reset is requested for Ravi, but with a delay of one second its reply arrives when
        // Asha's save is in place. Applied to her save, it would replace league 5. The 200 frames
        // afterwards let both the late reply and a new request for her league finish.
        Service.Seconds = 1; // the reply arrives when the save has been replaced
        LeagueDataModel::Reset();
    }));
    step(200);
    EXPECT_FALSE(LeagueDataModel::IsResetting());
    EXPECT_TRUE(remote<LeagueDataModel>()->LeagueState) << "the league of the new player wasn't requested";
    EXPECT_EQ(remote<LeagueDataModel>()->LeagueID, 5u);
    EXPECT_EQ(modelAtService(id(), "leagues").At("LeagueID").ToInt(), 5);
}

TEST_F(TwoDevices, ANewAccountIsntLinkedIfTheOldOneCantBeUnlinked) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    const auto ashas = id();
    // The player agrees to the replacement, so the refusal comes only from the failed unlink. If
    // Bela's account were linked anyway, the service would have two accounts of the same network
    // for one save.
    SaysYes = true;
    Service.Serve("playerunlink/set", [](const Engine::Json&) -> Engine::Json { throw std::runtime_error("full disk"); });
    EXPECT_FALSE(signIn(Bela, Answer::Keep)) << "the sign-in succeeded although the old account is still linked";
    EXPECT_EQ(remote<PlayerDataModel>()->PlayerIDs.StandardIDs.GetID(Network), Asha);
    EXPECT_EQ(whoHasSignIn(Asha), ashas);
    EXPECT_EQ(whoHasSignIn(Bela), "nobody");
}

TEST_F(TwoDevices, NoAccountIsLinkedIfTheServiceSendsNoValidReply) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    const auto there = id();
    newDevice("Ravi", 400);
    const auto here = id();
    using enum StandIns::WebService::Status;
    for (const auto status : {Down, TalkingNonsense}) {
        Service.CurrentStatus = status;
        EXPECT_FALSE(signIn(Answer::Take));
    }
    Service.CurrentStatus = Up;
    // The third kind of failure: the service is up and replies, but the search itself fails. This
    // mustn't be read as "no save found", because then Asha's account would be linked to Ravi's
    // save without a question.
    Service.Serve("player/find", [](const Engine::Json&) -> Engine::Json { throw std::runtime_error("full disk"); });
    EXPECT_FALSE(signIn(Answer::Take));
    EXPECT_EQ(remote<PlayerDataModel>()->PlayerIDs.StandardIDs.GetID(Network), "");
    EXPECT_EQ(id(), here);
    EXPECT_EQ(atService(there), "Asha 1050");
}

TEST_F(TwoDevices, TheSecondSignInWaitsForTheFirst) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    const auto there = id();
    newDevice("Ravi", 400);
    const auto first = New<Tech::Coroutine>(RemoteSaveSync::Sync(Asha, Network, false));
    const auto second = New<Tech::Coroutine>(RemoteSaveSync::Sync("g-7", Games, false));
    for (int frames = 0; !question().IsShown && frames < 200; ++frames) step();
    step(20);
    // While the first sign-in waits for the answer, the second one may not even have searched. If
    // it had, it would work with Ravi's save, which the first is about to replace.
    EXPECT_EQ(std::ranges::count_if(Requests, [](const auto& request) { return request.Url.ends_with("player/find"); }), 1);
    choose(Answer::Take);
    for (int frames = 0; !second->IsDeleted() && frames < 500; ++frames) step();
    EXPECT_TRUE(first->IsDeleted() && second->IsDeleted());
    EXPECT_EQ(id(), there);
    EXPECT_EQ(remote<PlayerDataModel>()->PlayerIDs.StandardIDs.GetID(Games), "g-7") << "the second sign-in wasn't linked to the chosen save";
}

TEST_F(TwoDevices, ASignInWaitsForASlowReplyAndChangesNothingIfTheReplyIsMissing) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    const auto there = id();
    newDevice("Ravi", 400);
    const auto here = id();
    // The two delays enclose the time limit: after 1000 seconds without a reply the sign-in must
    // have given up, and 4 seconds must still be tolerated. Whoever changes the limit has to stay
    // between them.
    Service.Seconds = 1000;
    EXPECT_FALSE(signIn(Answer::Take));
    EXPECT_EQ(id(), here);
    Service.Seconds = 4;
    EXPECT_TRUE(signIn(Answer::Take));
    EXPECT_EQ(id(), there);
    EXPECT_EQ(name(), "Asha");
}

TEST_F(TwoDevices, ASignInStopsIfTheSocialNetworkFailsOrNeverReplies) {
    struct Broken final : Engine::SocialNetwork {
        using Reply = Engine::Task<std::optional<Engine::SocialReply>>;
        bool IsStarted() const override { return true; }
        Engine::Task<> Start() override { return Engine::Task<>(); }
        void Activate() override {}
        bool IsSignedIn() const override { return true; }
        Reply SignIn(const std::vector<std::string>&) override { return Reply(); }
        void SignOut() override {}
        Reply Query(const std::string&) override { return ToQuery; }
        std::string TokenUser() const override { return Asha; }
        // Left alone, this task never finishes, which plays the network that doesn't reply. `Fail`
        // ends it for the rest of the test, so the loop below must run the silent case first.
        Reply ToQuery;
    };
    newDevice("Ravi", 400);
    const auto network = std::make_shared<Broken>();
    Engine::Services::Use<Engine::SocialNetwork>(network);
    for (const bool isFailing : {false, true}) {
        SCOPED_TRACE(isFailing ? "the social network fails" : "the social network never replies");
        if (isFailing) network->ToQuery.Fail({"Network", "No connection"});
        const auto isMoved = New<Tech::Future<bool>>("moved");
        const auto isAnswered = std::make_shared<bool>();
        const auto check = New<Tech::Coroutine>(RemoteUserMigration::SocialLoginMigrationCheck(isMoved, Asha, Network, isAnswered));
        for (int frames = 0; !check->IsDeleted() && frames < 2000; ++frames) step();
        EXPECT_TRUE(check->IsDeleted());
        EXPECT_TRUE(isMoved->HasValueBeenSet && !isMoved->Value);
        // "Not moved" and "not answered" are separate results. The check ends with false so that
        // the game can go on, but it may not claim to know that the player has no save elsewhere.
        EXPECT_FALSE(*isAnswered) << "the game treats the player as if he had no save in the standard edition";
    }
}

TEST_F(TwoDevices, IfThePlayerChoosesTheLocalSaveWithoutANetworkTheAccountIsLinkedLater) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    newDevice("Ravi", 400);
    const auto here = id();
    // The connection is lost between the question and the answer. The sign-in still counts as
    // linked, because keeping the local save needs nothing from the service at once; the link is
    // sent after the next start.
    EXPECT_TRUE(signIn(Answer::Keep, [this] { Service.CurrentStatus = Status::Down; }));
    EXPECT_EQ(name(), "Ravi");
    Service.CurrentStatus = Status::Up;
    ASSERT_TRUE(comeBack(Answer::NotAsked));
    step(20);
    EXPECT_EQ(id(), here);
    EXPECT_EQ(whoHasSignIn(), here);
}

/// The service still names the save that the player has declined.
TEST_F(TwoDevices, IfTheDiskIsFullAnAccountDoesntCountAsLostBeforeItsLinkWasSent) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    newDevice("Ravi", 400);
    // Neither the service nor the disk can take the new link, so it exists only in memory. Asked
    // now, the service names Asha's save as the owner of the account, and the game must not
    // conclude that another device took the account away.
    EXPECT_TRUE(signIn(Answer::Keep, [this] {
        Service.CurrentStatus = Status::Down;
        fillDisk();
    }));
    Service.CurrentStatus = Status::Up;
    const auto isLost = std::make_shared<bool>(false);
    const auto ask = New<Tech::Coroutine>(RemoteSaveSync::AskWhetherAccountIsLost(Asha, Network, isLost));
    step(20);
    EXPECT_TRUE(ask->IsDeleted());
    EXPECT_FALSE(*isLost);
}

TEST_F(TwoDevices, IfTheDiskIsFullThePlayerCanFreeUpSpaceForTheSaveThatHeHasChosen) {
    using enum RemoteSaveSync::SignInEnd;
    newDevice("Asha", 1050, {.SignIn = Asha, .HasAdvertisingID = true});
    const auto there = id();
    struct Row {
        bool IsSearch, Retries;
        RemoteSaveSync::SignInEnd End;
    };
    // The same full disk ends a sign-in as `Refused` but a search as `Failed`. `signIn` frees the
    // space before it answers the yes-no question, so the third row succeeds at the second
    // attempt; giving up leaves the old save in use in spite of the free space.
    for (const auto& row : {Row{false, false, Refused}, Row{true, false, Failed}, Row{false, true, Linked}}) {
        SCOPED_TRACE(std::string(row.IsSearch ? "search by the advertising id" : "sign-in") + (row.Retries ? ", retries" : ", gives up"));
        newDevice("Ravi", 400, {.HasEndedTutorial = !row.IsSearch, .HasID = !row.IsSearch});
        const auto here = id();
        SaysYes = row.Retries;
        YesNoQuestions = 0;
        signIn(row.IsSearch ? PhonesAdvertisingID : Asha, Answer::Take, row.IsSearch ? EnrichedPlayerIDsData::GAID : Network, [this] {
            // With a delay of half a second, the reply to the last save of Ravi's game can arrive
            // after Asha's save has replaced it. The save of 1100 coins at the end shows that this
            // reply wasn't matched to the wrong game.
            Service.Seconds = 0.5f;
            fillDisk();
        });
        EXPECT_EQ(End, row.End);
        EXPECT_EQ(YesNoQuestions, 1);
        EXPECT_EQ(id(), row.Retries ? there : here);
        EXPECT_EQ(coins(), row.Retries ? 1050 : 400);
        Service.Seconds = 0;
    }
    coins() = 1100;
    EXPECT_TRUE(save().DidSucceed) << "the reply to the last save of the old game was taken for a reply to a save of the chosen one";
    EXPECT_EQ(atService(there), "Asha 1100");
}

TEST_F(TwoDevices, TheWaitingPopUpClosesIfReplacingTheLocalSaveFailsWithAnError) {
    newDevice("Asha", 1050, {.SignIn = Asha, .HasAdvertisingID = true});
    newDevice("Ravi", 400, {.HasEndedTutorial = false, .HasID = false});
    const auto breakDisk = [] {
        Engine::Files::OnStep([](std::string_view step, const std::string&) {
            // Only deleting fails, so the sign-in gets as far as removing the old save before the
            // error.
            if (step == "delete") throw Engine::FileError("Input/output error");
        });
    };
    // The error leaves `signIn` from within a frame, so its own checks at the end are skipped. The
    // assertion below makes sure that the waiting pop-up really was open, as otherwise the last
    // expectation would prove nothing.
    EXPECT_THROW(signIn(PhonesAdvertisingID, Answer::Take, EnrichedPlayerIDsData::GAID, breakDisk), Engine::FileError);
    Engine::Files::OnStep({});
    ASSERT_TRUE(Globals::PopUps->IsUp(PopUpScreenType::Waiting));
    step(10);
    EXPECT_FALSE(Globals::PopUps->IsUp(PopUpScreenType::Waiting));
}

TEST_F(TwoDevices, AnotherSaveIsLoadedOnlyAfterTheServiceHasReceivedTheLocalSave) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    const auto there = id();
    newDevice("Ravi", 300);
    const auto here = id();
    // The 400 coins come into being after the connection is lost, so the service still has 300.
    // Taking Asha's save now would lose 100 coins, and the sign-in has to refuse until the service
    // has them.
    const auto earnLate = [this] {
        Service.CurrentStatus = Status::Down;
        coins() = 400;
    };
    EXPECT_FALSE(signIn(Answer::Take, earnLate));
    EXPECT_EQ(name(), "Ravi");
    EXPECT_EQ(id(), here);
    Service.CurrentStatus = Status::Up;
    EXPECT_TRUE(signIn(Answer::Take));
    EXPECT_EQ(id(), there);
    EXPECT_EQ(atService(here), "Ravi 400");
}

TEST_F(TwoDevices, TheQuestionWhichSaveToKeepReappearsAfterAChangeOfSection) {
    newDevice("Asha", 1050, {.SignIn = Asha});
    newDevice("Ravi", 400);
    int times = 0;
    EXPECT_TRUE(signIn(Answer::Take, [&times] {
        // The first two questions are closed unanswered and the third is left open, so `signIn`
        // answers that one. `times` is 3 only if the question came back after each closing.
        if (++times < 3) Globals::PopUps->ClearPopups(); // as a change of section does
    }));
    EXPECT_EQ(times, 3);
    EXPECT_EQ(name(), "Asha");
}

TEST_F(TwoDevices, OneOfTheTwoSavesIsCompleteNoMatterWhenTheAppIsKilledDuringASignIn) {
    for (const bool hasID : {true, false})
        for (const auto answer : {Answer::Take, Answer::Keep}) {
            int kills = 0;
            // Each round creates both devices anew and kills the app one disk change later than
            // the round before. The loop ends with the first sign-in that gets through, whose
            // result is checked like the others.
            for (bool wasKilled = true; wasKilled; ++kills) {
                SCOPED_TRACE((hasID ? "known, " : "new, ") + std::string(answer == Answer::Take ? "takes" : "keeps") + ", killed at step " +
                             std::to_string(kills));
                newDevice("Asha", 1050, {.SignIn = Asha});
                const auto there = id();
                newDevice("Ravi", 400, {.HasID = hasID});
                const auto here = id();
                wasKilled = isKilledDuringSignIn(answer, kills);
                // Whatever the moment of the kill, the next start has to decide by itself which
                // save is in use. A mixture, such as Asha's name with Ravi's 400 coins, is what
                // the comparisons below would catch.
                ASSERT_TRUE(comeBack(Answer::NotAsked));
                const auto game = name() + " " + std::to_string(coins());
                EXPECT_EQ(atService(there), "Asha 1050");
                if (id() == there) {
                    EXPECT_EQ(game, "Asha 1050");
                } else if (hasID || answer == Answer::Keep) { // a save without a player id is deleted when it is given up
                    EXPECT_EQ(game, "Ravi 400");
                }
                if (hasID) {
                    EXPECT_EQ(atService(here), "Ravi 400");
                }
            }
            // Counts the rounds including the last one without a kill, so at least four kills are
            // required. If the sign-in stopped writing to the disk, the loop would end at once and
            // check almost nothing.
            EXPECT_GT(kills, 4) << "the sign-in has changed the disk in too few steps for this test";
        }
}

// ---- saves of two devices

TEST_F(TwoDevices, AnUnsentSaveOverwritesNewerProgressOfAnotherDeviceOnlyIfThePlayerKeepsIt) {
    for (const auto answer : {Answer::NotAsked, Answer::Keep, Answer::Take}) {
        SCOPED_TRACE(answer);
        newDevice("Ravi", 350);
        const auto player = id();
        leaveUnsent(400);
        if (answer != Answer::NotAsked) playElsewhere(player);
        EXPECT_TRUE(comeBack(answer));
        if (answer != Answer::NotAsked) {
            // This device's save was made moments ago, so its date must be near the present in
            // local time. It would be hours off if the date were shown in UTC on a phone in
            // another time zone.
            EXPECT_NEAR((question().OwnLastPlayed - LocalNow()).TotalMinutes(), 0, 5);
        }
        EXPECT_EQ(coins(), answer == Answer::Take ? 1050 : 400);
        step(20);
        EXPECT_EQ(atService(player), answer == Answer::Take ? "Ravi 1050" : "Ravi 400");
        EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile());
    }
}

TEST_F(TwoDevices, TheReplyToOneSaveDoesntDiscardTheNextSave) {
    for (const auto answer : {Answer::Keep, Answer::Take}) {
        newDevice("Ravi", 350);
        const auto player = id();
        coins() = 400;
        const auto first = Globals::RemotePlayerData->SaveAsync();
        coins() = 500;
        Globals::RemotePlayerData->SaveAsync();
        // Waits for the first save only. Its request carries 400 coins, while the backup file must
        // still hold 500 for the second save. If the first reply deleted the file, the app would
        // come back with 400.
        EXPECT_TRUE(finish(first).DidSucceed);
        EXPECT_EQ(atService(player), "Ravi 400");
        Tech::Transient::EndAll(); // the player locks the phone, and the system kills the app
        playElsewhere(player);
        EXPECT_TRUE(comeBack(answer));
        EXPECT_EQ(coins(), answer == Answer::Take ? 1050 : 500);
    }
}

/// The backup file is restored from a copy that was made before the player continued.
TEST_F(TwoDevices, ARestoredOlderBackupFileIsReplacedByTheNewerSaveWithoutAQuestion) {
    struct Row {
        const char* Why;
        int Starts; // how often the app starts between the copy and its return
        const char* Phone;
    };
    for (const auto& [why, starts, phone] :
         {Row{"a full disk kept the old file", 1, "old"}, Row{"restored on the same phone", 2, "old"}, Row{"restored on a new phone", 2, "new"}}) {
        SCOPED_TRACE(why);
        Engine::Device().Id = "old";
        newDevice("Ravi", 350);
        const auto player = id();
        leaveUnsent(355);
        const auto older = Engine::Files::Read(RemoteSaveBackUpHandler::BackUpFilePath());
        // Each start adds 4000 to the 355 coins and sends them, so `had` is 4355 after one start
        // and 8355 after two. The restored file with 355 coins lies behind the service's save by
        // that many starts, and must be recognised as an earlier state and not as separate
        // progress.
        for (int i = 0; i < starts; ++i) {
            EXPECT_TRUE(comeBack(Answer::NotAsked));
            coins() += 4000;
            EXPECT_TRUE(save().DidSucceed);
            Engine::Clock::Jump(3600);
        }
        const auto had = coins();
        Tech::Transient::EndAll();
        Engine::Files::Write(RemoteSaveBackUpHandler::BackUpFilePath(), older);
        Engine::Device().Id = phone;
        EXPECT_TRUE(comeBack(Answer::NotAsked));
        EXPECT_EQ(coins(), had);
        step(20);
        EXPECT_EQ(atService(player), "Ravi " + std::to_string(had));
    }
}

/// The player is asked which save he wants to keep only if he has continued with the older file.
TEST_F(TwoDevices, AnOlderBackupFileOverwritesNothingWhileTheServiceRefusesLoads) {
    for (const bool hasStartedSince : {false, true})
        for (const auto answer : {Answer::NotAsked, Answer::Keep, Answer::Take}) {
            SCOPED_TRACE(testing::Message() << answer << (hasStartedSince ? ", has started since" : ""));
            newDevice("Ravi", 350);
            const auto player = id();
            coins() = 355;
            saveOffline();
            const auto older = Engine::Files::Read(RemoteSaveBackUpHandler::BackUpFilePath());
            if (hasStartedSince) {
                Tech::Transient::EndAll();
                EXPECT_TRUE(comeBack(Answer::NotAsked));
            }
            coins() = 9000;
            EXPECT_TRUE(save().DidSucceed);
            Tech::Transient::EndAll();

            Engine::Files::Write(RemoteSaveBackUpHandler::BackUpFilePath(), older);
            Engine::Clock::Jump(3600);
            refuseLoads();
            // The device can't see the 9000 coins, so it goes on with the 355 of the older file.
            // `refuseLoads` lets saves through, so a broken connection isn't what protects the
            // 9000 coins when the next save is attempted.
            EXPECT_TRUE(comeBack(Answer::NotAsked));
            EXPECT_EQ(coins(), 355);
            if (answer != Answer::NotAsked) coins() = 400;
            EXPECT_FALSE(save().DidSucceed);
            EXPECT_EQ(atService(player), "Ravi 9000");
            connect();
            // If nothing was earned since the old file, the 9000 coins are loaded without a
            // question. With 400 coins there is progress on both sides, and the player decides
            // between 400 and 9000.
            EXPECT_TRUE(loadAndAnswer(answer)); // in the game, the background loader loads the save
            step(20);
            EXPECT_EQ(atService(player), answer == Answer::Keep ? "Ravi 400" : "Ravi 9000");
            EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile());
        }
}

/// The phone's data was copied to a second phone while a save was unsent, and the player continues on both.
TEST_F(TwoDevices, TwoPhonesWithTheSameCopiedDataDontOverwriteEachOthersSaves) {
    // The target is removed first, because with its default options `std::filesystem::copy` fails
    // on a file that already exists. These options also leave out the contents of subfolders.
    const auto copy = [](const std::string& from, const std::string& to) {
        std::filesystem::remove_all(to);
        std::filesystem::copy(from, to);
    };
    const std::string copied = Folder + "-copy";
    for (const auto answer : {Answer::Keep, Answer::Take}) {
        Engine::Device().Id = "one";
        newDevice("Ravi", 350);
        const auto player = id();
        // Both phones start from this state with 355 unsent coins. Phone one then goes on to 9000,
        // which it leaves unsent; phone two goes on to 400, which it sends. When phone one
        // returns, neither save contains the other, so the player must be asked although both
        // descend from the same file.
        leaveUnsent(355);
        copy(Folder, copied);
        EXPECT_TRUE(comeBack(Answer::NotAsked));
        leaveUnsent(9000);
        copy(Folder, Folder + "-one");

        Engine::Clock::Jump(3600);
        Engine::Device().Id = "two";
        copy(copied, Folder);
        EXPECT_TRUE(comeBack(Answer::NotAsked));
        coins() = 400;
        EXPECT_TRUE(save().DidSucceed);
        Tech::Transient::EndAll();

        Engine::Clock::Jump(3600);
        Engine::Device().Id = "one";
        copy(Folder + "-one", Folder);
        EXPECT_TRUE(comeBack(answer));
        step(20);
        EXPECT_EQ(atService(player), answer == Answer::Keep ? "Ravi 9000" : "Ravi 400");
    }
    std::filesystem::remove_all(copied);
    std::filesystem::remove_all(Folder + "-one");
}

/// The disk was full before the restart, so the save in the backup file has a lower number than the save in the last request.
TEST_F(TwoDevices, ADelayedRequestFromBeforeARestartDoesntOverwriteANewerSave) {
    for (const bool isRefused : {false, true}) {
        SCOPED_TRACE(isRefused ? "the service refuses loads" : "");
        newDevice("Ravi", 350);
        const auto player = id();
        std::vector<Engine::HttpRequest> late;
        // The requests are kept instead of delivered, and the app sees a lost connection. Each of
        // the 20 saves is thus still under way when the app ends.
        Engine::Http::Answer(Base, [&late](const Engine::HttpRequest& request) {
            late.push_back(request);
            return Engine::HttpReply{Engine::HttpOutcome::NoConnection, 0, {}};
        });
        for (int amount = 400; amount < 420; ++amount) { // many more saves than after the restart
            coins() = amount;
            finish(Globals::RemotePlayerData->SaveAsync());
            // From the second save on, the disk refuses changes, so the backup file stays at 400
            // coins while the last request carries 419. After the restart, the app knows nothing
            // of the later requests, and a simple count that goes on from the file could give the
            // new save a lower number than they have.
            fillDisk(); // only the first save is in the backup file
        }
        Engine::Files::OnStep({});
        connect();
        if (isRefused) refuseLoads();
        EXPECT_TRUE(comeBack(Answer::NotAsked));
        coins() = 500;
        EXPECT_TRUE(save().DidSucceed);
        // The old requests arrive after the save of 500 coins. The service has to recognise all of
        // them as older, or it would end at 419.
        for (const auto& request : late) Service.Answer(request);
        EXPECT_EQ(atService(player), "Ravi 500");
    }
}

/// If only the changes were sent, the service would combine the coins of this device with the statistics of the other device.
TEST_F(TwoDevices, TheWholeLocalSaveIsSentIfThePlayerChoosesItWhileTheAppIsRunning) {
    newDevice("Ravi", 350);
    const auto player = id();
    playElsewhere(player);
    changeElsewhere(player, "stats", "TotalRuns", Engine::Json(99));
    changeElsewhere(player, "player", "PlayerName", Engine::Json("Asha"));
    coins() = 400;
    // The service refuses because another device has saved since. On this device only the wallet
    // has changed, so sending just the changes after the choice would give 400 coins together with
    // the other device's 99 runs and the name "Asha".
    EXPECT_FALSE(save().DidSucceed);
    EXPECT_TRUE(loadAndAnswer(Answer::Keep));
    step(20);
    EXPECT_EQ(atService(player), "Ravi 400");
    EXPECT_EQ(modelAtService(player, "stats").At("TotalRuns").ToInt(), 0);
    EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile());
}

TEST_F(TwoDevices, ASignInOnADeviceWithAnOutdatedSaveLinksTheChosenSave) {
    for (const auto answer : {Answer::NotAsked, Answer::Keep, Answer::Take}) {
        SCOPED_TRACE(answer);
        newDevice("Ravi", 350);
        const auto player = id();
        // Both saves belong to the same player: the service has 1050 coins, and this device still
        // has 350. Only when it has earned something itself, here 400, is there a choice to make;
        // otherwise the newer save is simply loaded and then linked.
        playElsewhere(player);
        if (answer != Answer::NotAsked) coins() = 400;
        const auto who = "100000" + std::to_string(static_cast<int>(answer)); // another account each time
        EXPECT_TRUE(signIn(who, answer));
        EXPECT_EQ(question().Asked.empty(), answer == Answer::NotAsked);
        step(20);
        EXPECT_EQ(atService(player), answer == Answer::Keep ? "Ravi 400" : "Ravi 1050");
        EXPECT_EQ(whoHasSignIn(who), player);
    }
}

TEST_F(TwoDevices, ProgressMadeOnAnotherDeviceWhileThePlayerChoosesASaveIsKept) {
    newDevice("Asha", 2000, {.SignIn = Asha});
    const auto there = id();
    for (const bool hasPlayedHere : {false, true}) {
        newDevice("Ravi", 400, {.HasEndedTutorial = hasPlayedHere});
        // The player decides for the 2000 coins that he was shown, while the other device saves
        // 1050. The sign-in may not send the 2000 back, so the service must still have the newer
        // 1050.
        EXPECT_TRUE(signIn(Answer::Take, [&] { playElsewhere(there); }));
        EXPECT_EQ(atService(there), "Asha 1050");
        EXPECT_TRUE(loadAndAnswer(Answer::NotAsked)); // the background loader does this after the service has rejected a save
        EXPECT_EQ(coins(), 1050);
        step(20);
        EXPECT_EQ(whoHasSignIn(), there);
        // Puts the 2000 coins back, so that the second round starts like the first. Otherwise the
        // save elsewhere would change nothing, and the round would prove nothing.
        playElsewhere(there, 2000);
    }
}

/// The player was asked on both phones, and kept the progress of each. This phone's save then arrived late, and the other phone replaced it.
TEST(SaveRuleTest, ProgressThatThePlayerHasKeptIsntReplacedByProgressThatHeHasGivenUp) {
    // A name consists of a number, the device and what the save holds. `latest` has the highest
    // number, 30,000, but holds the same as `theirs`, which the player has already given up for
    // his own progress. The number alone would let the service's save win; the content shows that
    // it is nothing new.
    const SaveName theirs{10'000, "theirs", "their progress"}, own{20'000, "own", "own progress"}, latest{30'000, "theirs", "their progress"};
    SaveRule rule;
    rule.StartFrom(
        {.PlayerID = "", .Device = own.By, .Number = own.Number, .Known = {theirs, theirs.Holds}, .AccountDeleteDate = {}, .SentDeleteDate = {}});
    rule.GoOnOver(own);
    EXPECT_EQ(rule.Choose({latest, latest.Holds}, own.Holds, false, false), SaveChoice::Device);
}

/// Older versions wrote different hashes and no device name to the backup file.
TEST_F(TwoDevices, ABackupFileOfAnOlderVersionDoesntOverwriteNewerProgress) {
    for (const auto answer : {Answer::Keep, Answer::Take}) {
        newDevice("Ravi", 350);
        const auto player = id();
        coins() = 400;
        const auto file = RemoteSaveBackUpHandler().CreateBackUpData(RemoteSave(), LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
        file->Initialise();
        file->Origin.PlayerID = player;
        file->Origin.Known.Held = "3c5e1f0a";
        // The file is written directly, past the usual save, so that it holds just the details set
        // above. The result is read without a step in between, which requires this save to finish
        // within the call.
        ASSERT_TRUE(file->SaveAsync()->Value.DidSucceed);
        Tech::Transient::EndAll();
        playElsewhere(player);
        EXPECT_TRUE(comeBack(answer));
        step(20);
        EXPECT_EQ(atService(player), answer == Answer::Take ? "Ravi 1050" : "Ravi 400");
    }
}

TEST_F(TwoDevices, TheMigratedFlagAndTheServerDateAreLoadedEvenIfTheLocalSaveIsKept) {
    newDevice("Ravi", 350);
    const auto player = id();
    leaveUnsent(400);
    // Two values are the service's to decide: whether the player has migrated, and today's date.
    // The device can't know either of them, so they are taken over even though its own 400 coins
    // win over the service's 350.
    Service.Answer(signedRequest("migration/set", R"({"PlayerId":")" + player + R"("})"));
    Engine::Clock::Jump(3 * 86400);
    EXPECT_TRUE(comeBack(Answer::NotAsked));
    EXPECT_EQ(coins(), 400);
    EXPECT_TRUE(remote<PlayerDataModel>()->Migrated);
    EXPECT_EQ(remote<LimitedAttemptDataModel>()->ServerDateString, UtcNow().ToText("dd/MM/yyyy"));
}

TEST_F(TwoDevices, ASaveWhoseReplyWasLostIsRecognisedAsThisDevicesSave) {
    newDevice("Ravi", 350);
    const auto player = id();
    // The service has 200 coins from a save that the device believes to have failed, and the
    // device has since tried 300 and gone on to 400. It must remember more than its last attempt,
    // or it would take the 200 for another device's progress and ask.
    for (const int amount : {200, 300}) { // only the first request arrives
        Engine::Http::Answer(Base, [&](const Engine::HttpRequest& request) {
            if (amount == 200) Service.Answer(request);
            return Engine::HttpReply{Engine::HttpOutcome::NoConnection, 0, {}};
        });
        coins() = amount;
        EXPECT_FALSE(save().DidSucceed);
    }
    connect();
    leaveUnsent(400);
    EXPECT_TRUE(comeBack(Answer::NotAsked));
    step(20);
    EXPECT_EQ(atService(player), "Ravi 400");
}

TEST_F(TwoDevices, ThePlayerCanContinueIfTheServiceRefusesHisSave) {
    for (const auto& [answer, isKept] :
         {std::pair(Answer::NotAsked, false), {Answer::NotAsked, true}, {Answer::Keep, false}, {Answer::Take, false}}) {
        SCOPED_TRACE(testing::Message() << answer << (isKept ? ", but the service has stored the refused save" : ""));
        newDevice("Ravi", 350);
        const auto player = id();
        leaveUnsent(400);
        if (answer != Answer::NotAsked) playElsewhere(player);
        // Loads work and saves are refused. With `isKept`, the service stores the save in spite of
        // its refusal, so the next load returns the device's own 400 coins, which must not lead to
        // a question.
        Engine::Http::Answer(Base, [&, isKept = isKept](const Engine::HttpRequest& request) {
            if (!request.Url.ends_with("data/set")) return Service.Answer(request);
            if (isKept) Service.Answer(request);
            return refusal();
        });
        EXPECT_TRUE(comeBack(answer));
        EXPECT_EQ(coins(), answer == Answer::Take ? 1050 : 400);
        connect();
        EXPECT_TRUE(save().DidSucceed);
        EXPECT_EQ(atService(player), answer == Answer::Take ? "Ravi 1050" : "Ravi 400");
    }
}

TEST_F(TwoDevices, ThePlayerCanContinueIfTheServiceDoesntKnowHimAnyMore) {
    newDevice("Ravi", 350);
    leaveUnsent(400);
    // A second, empty service with the same salt and authorisation: it accepts the signatures of
    // this app but has no player at all. Without a deletion request, an unknown player isn't a
    // deleted one, so the game continues with the local 400 coins.
    StandIns::WebService another{":memory:", Engine::Config::Get("web_service.salt"), Engine::Config::Get("web_service.authorisation")};
    Engine::Http::Answer(Base, [&](const Engine::HttpRequest& request) { return another.Answer(request); });
    EXPECT_TRUE(comeBack(Answer::NotAsked));
    EXPECT_TRUE(loadAndAnswer(Answer::NotAsked)) << "a load failed for a player whom the service doesn't know any more";
    EXPECT_EQ(coins(), 400);
}

TEST_F(TwoDevices, IfAnotherDeviceChangesASaveWhileThePlayerChoosesItTheNextLoadGetsTheChange) {
    newDevice("Ravi", 350);
    const auto player = id();
    playElsewhere(player);
    coins() = 400;
    EXPECT_FALSE(save().DidSucceed);
    const auto load = Globals::RemotePlayerData->LoadAsync();
    for (int frames = 0; !question().IsShown && frames < 200; ++frames) step();
    ASSERT_TRUE(question().IsShown);
    // The player has seen 1050 coins when the service gets 2000. His choice gives him what he was
    // shown, and the difference is noted: `IsBehind` becomes true, and the next load brings the
    // 2000. Nothing was earned here since, so this doesn't lead to another question.
    changeElsewhere(player, "wallet", "SoftCurrency", Engine::Json(2000));
    choose(Answer::Take);
    ASSERT_TRUE(finish(load).DidSucceed);
    EXPECT_EQ(coins(), 1050);
    step(20);
    EXPECT_TRUE(RemoteSave().IsBehind());
    EXPECT_TRUE(loadAndAnswer(Answer::NotAsked)); // in the game, the background loader loads the save
    EXPECT_EQ(coins(), 2000);
}

TEST_F(TwoDevices, ThePlayerIsntAskedWhichSaveToKeepIfHeHasOnlyLookedAtANewCard) {
    newDevice("Ravi", 350);
    const auto player = id();
    remote<CardsDataModel>()->AddCards(20, 1);
    ASSERT_TRUE(save().DidSucceed);
    // The service goes down before the card is looked at, so that this change stays on the device.
    // It makes the save differ from the service's, but the player would lose nothing by it, so the
    // 1050 coins replace it without a question.
    Service.CurrentStatus = Status::Down;
    remote<CardsDataModel>()->NewCardSeen(20);
    leaveUnsent(350);
    playElsewhere(player);
    EXPECT_TRUE(comeBack(Answer::NotAsked));
    EXPECT_EQ(coins(), 1050);
}

TEST_F(TwoDevices, PurchasesAndUncollectedPrizesOfAnotherDeviceAreKept) {
    struct Row {
        const char *Model, *Field;
        Engine::Json Becomes;
        bool (*IsHere)();
    };
    Engine::Json granted = Engine::Json::Array();
    granted.Items.emplace_back("T-1");
    for (const auto& row : {Row{"shop", "GrantedTransactionIDs", granted, [] { return remote<ShopDataModel>()->WasGranted("T-1"); }},
                            Row{"limitedattempts", "RewardIDReadyToCollect", Engine::Json(3),
                                [] { return remote<LimitedAttemptDataModel>()->RewardIDReadyToCollect == 3; }}}) {
        SCOPED_TRACE(row.Field);
        newDevice("Ravi", 350);
        const auto player = id();
        changeElsewhere(player, row.Model, row.Field, row.Becomes);
        remote<OnBoardingDataModel>()->RatingsPromptShown(); // saves, but isn't progress that the player would miss
        step(20);
        EXPECT_TRUE(loadAndAnswer(Answer::NotAsked));
        step(20);
        // Checked after the device has saved again. A device that sent its whole old model would
        // erase the other device's purchase or prize, even though it had loaded it correctly.
        EXPECT_EQ(modelAtService(player, row.Model).At(row.Field).Write(), row.Becomes.Write());
        EXPECT_TRUE(row.IsHere());
    }
}

// ---- account deletion

TEST_F(TwoDevices, TheLatestChangeOfTheAccountsDeletionDateIsUsed) {
    const DateTime never, here = UtcNow() + TimeSpan::FromDays(5), there = UtcNow() + TimeSpan::FromDays(6);
    struct Row {
        DateTime Known, Here, There, Counts;
    };
    // The side that has changed the date since the last common state `Known` decides. In the third
    // row the date was known and this device removed it, so the service's unchanged date doesn't
    // count. In the fourth, the other device removed it, so this device's unchanged date doesn't
    // count.
    for (const auto& row :
         {Row{never, here, never, here}, Row{never, never, there, there}, Row{here, never, here, never}, Row{here, here, never, never}}) {
        SCOPED_TRACE(DateTimeUtility::FormatToPHPString(row.Here) + " here, " + DateTimeUtility::FormatToPHPString(row.There) + " there");
        newDevice("Ravi", 350);
        const auto player = id();
        remote<PlayerDataModel>()->AccountDeleteDate = row.Known;
        ASSERT_TRUE(save().DidSucceed);
        remote<PlayerDataModel>()->AccountDeleteDate = row.Here;
        leaveUnsent(400);
        if (row.There != row.Known) deleteElsewhere(player, row.There);
        EXPECT_TRUE(comeBack(Answer::NotAsked));
        EXPECT_EQ(remote<PlayerDataModel>()->AccountDeleteDate, row.Counts);
        EXPECT_EQ(local<LocalPlayerDataModel>()->AccountDeleteDate, row.Counts);
    }
}

TEST_F(TwoDevices, ACancelledAccountDeletionStaysCancelledIfTheReplyToTheRequestWasLost) {
    for (const bool isRestarted : {true, false}) {
        SCOPED_TRACE(isRestarted ? "after a start" : "while the app is running");
        newDevice("Ravi", 350);
        const auto player = id();
        const auto date = [&] { return modelAtService(player, "player").At("AccountDeleteDate").Text; };
        const auto never = date();
        Engine::Http::Answer(Base, [this](const Engine::HttpRequest& request) {
            // The service carries out the request, but the device never hears of it. From its
            // view, the last confirmed date is none and the current one, after the cancellation,
            // is none too. Comparing only these, it would take the service's date for a change by
            // another device and bring the deletion back.
            Service.Answer(request);
            return Engine::HttpReply{Engine::HttpOutcome::NoConnection, 0, {}};
        });
        requestDeletion();
        ASSERT_NE(date(), never);
        connect();
        Service.CurrentStatus = Status::Down;
        cancelDeletion();
        if (isRestarted) Tech::Transient::EndAll();
        Service.CurrentStatus = Status::Up;
        EXPECT_TRUE(isRestarted ? comeBack(Answer::NotAsked) : loadAndAnswer(Answer::NotAsked));
        step(20);
        EXPECT_EQ(remote<PlayerDataModel>()->AccountDeleteDate, DateTime());
        EXPECT_EQ(local<LocalPlayerDataModel>()->AccountDeleteDate, DateTime());
        EXPECT_EQ(date(), never);
    }
}

TEST_F(TwoDevices, AnAccountsDeletionDependsOnTheServersDateAndNotOnThePhonesClock) {
    newDevice("Asha", 1050);
    requestDeletion();
    auto reply = modelsAtService(id(), {"player", "limitedattempts"});
    // The saved reply keeps its server date however far the phone's clock jumps. The handler holds
    // a reference, so the change of `ServerDate` further down takes effect without setting the
    // handler again.
    Service.Serve("data/get", [&reply](const Engine::Json&) { return reply; });
    Engine::Clock::Jump(30 * 86400);
    // The phone's clock says that 30 days have passed, the server's date says none. About 7 days
    // must remain. Then the roles are swapped: the clock is back, the server's date is 9 days
    // ahead, and the deletion is due.
    EXPECT_FALSE(isDeletionDue());
    const auto left = local<LocalPlayerDataModel>()->AccountDeleteDate - remote<LimitedAttemptDataModel>()->ServiceNow();
    EXPECT_NEAR(left.TotalDays(), 7, 1) << "the time until the account's deletion isn't calculated from the server's date";

    Engine::Clock::Jump(-30 * 86400);
    for (auto& [name, model] : reply.Members)
        for (auto& [field, value] : model.Members)
            if (field == "ServerDate") value = Engine::Json((UtcNow() + TimeSpan::FromDays(9)).ToText("dd/MM/yyyy"));
    EXPECT_TRUE(isDeletionDue());
}

TEST_F(TwoDevices, AnAccountDeletionCanBeCancelledOnAnotherDevice) {
    newDevice("Asha", 1050);
    requestDeletion();
    Engine::Clock::Advance(7 * 86400 + 3600); // a day later, the service would delete the save
    EXPECT_TRUE(isDeletionDue());
    deleteElsewhere(id(), DateTime());
    // The device still has the old date, which has passed. The question is therefore put to the
    // service first, and its answer also clears the local date.
    EXPECT_FALSE(isDeletionDue());
    EXPECT_EQ(local<LocalPlayerDataModel>()->AccountDeleteDate, DateTime());
}

TEST_F(TwoDevices, AStartLoadsTheDeletionDateThatWasSetOnAnotherDevice) {
    newDevice("Asha", 1050);
    deleteElsewhere(id(), UtcNow() + TimeSpan::FromDays(2));
    ASSERT_TRUE(comeBack(Answer::NotAsked));
    EXPECT_NE(local<LocalPlayerDataModel>()->AccountDeleteDate, DateTime());
    EXPECT_EQ(local<LocalPlayerDataModel>()->AccountDeleteDate, remote<PlayerDataModel>()->AccountDeleteDate);
}

TEST_F(TwoDevices, AnAccountsDeletionIsDueIfTheServiceHasAlreadyDeletedThePlayer) {
    newDevice("Asha", 1050);
    requestDeletion();
    Engine::Clock::Advance(9 * 86400);
    // Here an unknown player means that the service has already done what was requested on this
    // device. Without such a request, the same answer lets the player go on with his local save.
    Service.Serve("data/get", [](const Engine::Json&) -> Engine::Json { throw std::invalid_argument("Unknown player"); });
    EXPECT_TRUE(isDeletionDue());
}

/// The deletion was requested on another phone, and the service has deleted everything except the player's id and two dates.
TEST_F(TwoDevices, AnAccountDeletionRequestedOnAnotherPhoneIsAlsoDueOnThisOne) {
    for (const bool isRestarted : {true, false})
        for (const bool isUnsent : {false, true}) {
            SCOPED_TRACE(std::string(isRestarted ? "after a start" : "while the app is running") + (isUnsent ? ", with something unsent" : ""));
            newDevice("Ravi", 350);
            const auto player = id();
            deleteElsewhere(player, UtcNow() + TimeSpan::FromDays(1));
            // `leaveUnsent` ends the app, so it suits only the case with a restart. While the app
            // is running, an unsaved change in memory has the same role.
            if (isUnsent && isRestarted) leaveUnsent(400);
            else if (isUnsent) coins() = 400;
            Engine::Clock::Jump(2 * 86400);
            EXPECT_TRUE(isRestarted ? comeBack(Answer::NotAsked) : loadAndAnswer(Answer::NotAsked));
            EXPECT_TRUE(PlayerDataBoot::IsDue(remote<PlayerDataModel>()->AccountDeleteDate));
            step(20);
            EXPECT_EQ(atService(player), "nothing") << "the deleted save was sent to the service again";
            EXPECT_TRUE(isDeletionDue());
        }
}

TEST_F(TwoDevices, AnInvalidReplyIsntTreatedAsAnAccountDeletion) {
    newDevice("Ravi", 350);
    deleteElsewhere(id(), UtcNow() + TimeSpan::FromDays(1)); // the account ends on 2 May
    Engine::Clock::Jump(2 * 86400);
    // A genuine reply for a deleted player serves as the pattern, and each row spoils one thing in
    // it. Only the first row makes sense as a deletion: on 3 May, an account that ended on 2 May
    // is gone. With a server date of 2 May, or without a readable date, the reply contradicts
    // itself.
    const auto deleted = modelsAtService(id(), {"player", "limitedattempts"});
    struct Row {
        const char *Model, *Field, *Text; // an empty `Field`: the whole model is missing
        bool IsAccepted;
    };
    for (const auto& [model, field, text, isAccepted] : {Row{"limitedattempts", "ServerDate", "03/05/2024", true},
                                                         {"limitedattempts", "ServerDate", "02/05/2024", false},
                                                         {"limitedattempts", "ServerDate", "soon", false},
                                                         {"player", "AccountDeleteDate", "0001-01-01 00:00:00", false},
                                                         {"limitedattempts", "", "", false},
                                                         {"player", "", "", false}})
        for (const bool isUnsent : {false, true}) {
            SCOPED_TRACE(std::string(model) + " " + field + " " + text + (isUnsent ? ", with something unsent" : ""));
            newDevice("Ravi", 350);
            if (isUnsent) leaveUnsent(400);
            auto reply = deleted;
            if (!*field) std::erase_if(reply.Members, [&](const auto& member) { return member.first == model; });
            for (auto& [name, fields] : reply.Members)
                for (auto& [member, value] : fields.Members) {
                    // The pattern belongs to the player from the start of the test, and each round
                    // creates a new one. Without his id in it, the reply could be rejected for the
                    // wrong reason.
                    if (member == "PlayerId") value = Engine::Json(id());
                    if (name == model && member == field) value = Engine::Json(text);
                }
            Service.Serve("data/get", [reply](const Engine::Json&) { return reply; });
            // An invalid reply makes the load fail, unless the device has something unsent with
            // which the player can go on. In neither case may it pass for a deletion, which the
            // next expectation checks.
            EXPECT_EQ(comeBack(Answer::NotAsked), isAccepted || isUnsent);
            EXPECT_EQ(PlayerDataBoot::IsDue(remote<PlayerDataModel>()->AccountDeleteDate), isAccepted);
        }
}

/// The player cancels the deletion without a network. When he is online again, the service has already deleted the save.
TEST_F(TwoDevices, ProgressIsKeptIfAnAccountDeletionIsCancelledOfflineAtTheLastMinute) {
    for (const bool isRestarted : {true, false}) {
        SCOPED_TRACE(isRestarted ? "after a start" : "while the app is running");
        newDevice("Ravi", 350);
        const auto player = id();
        remote<CardsDataModel>()->AddCards(20, 1);
        requestDeletion();
        // One minute before the seven days are over, the player cancels without a connection. A
        // day later the service has deleted the save, so this device has the only copy.
        Engine::Clock::Jump(7 * 86400 - 60);
        Service.CurrentStatus = Status::Down;
        cancelDeletion();
        if (isRestarted) Tech::Transient::EndAll();
        Engine::Clock::Jump(86400);
        Service.CurrentStatus = Status::Up;
        if (isRestarted) {
            EXPECT_TRUE(comeBack(Answer::NotAsked));
        } else {
            // The service no longer has the rest of the save, so the changes alone wouldn't be
            // enough to restore it. The refusal is needed: it makes the device load, find the save
            // gone and send everything.
            EXPECT_FALSE(save().DidSucceed) << "the service accepted a save with only the changes, although it had deleted the player";
            EXPECT_TRUE(loadAndAnswer(Answer::NotAsked)); // in the game, the background loader loads the save
        }
        step(20);
        EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile());
        EXPECT_EQ(atService(player), "Ravi 350");
        // The first comparison sees only name and coins. This second start loads what the service
        // has received, so the card shows that models that hadn't changed lately were sent too.
        EXPECT_TRUE(comeBack(Answer::NotAsked));
        EXPECT_EQ(remote<PlayerDataModel>()->AccountDeleteDate, DateTime());
        EXPECT_TRUE(remote<CardsDataModel>()->OwnedCards.Has(20));
    }
}
