// Tests how the game handles services outside the phone, above all their failures.
#include "engine/core/device.h"
#include "engine/core/http.h"
#include "engine/core/picture.h"
#include "engine/core/services/sign_in.h"
#include "engine/services/script.h"
#include "engine/services/stand_ins.h"
#include "logic/core/app_services_handler.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/pending_purchase_data.h"
#include "tests/logic/player_fixture.h"
#include "view/core/game_globals.h"
#include "view/platform/analytics_back_ends.h"
#include "view/platform/games_service_user_login.h"
#include "view/platform/hosted_services.h"
#include "view/platform/mediation_ads_manager.h"
#include "view/platform/social_user_login.h"
#include "view/platform/store_purchase_manager.h"

using namespace View;
using Logic::Globals;
namespace StandIns = Engine::StandIns;

namespace {

struct ServicesTest : PlayerTest {
    ServicesTest() {
        StandIns::UseAll(Engine::App::HomeFolder() + "/content");
        Engine::Device().Platform = Engine::Platform::Android;
        GameGlobals::EngineMessageProxy = Tech::EngineMessageProxy::Create();
        Globals::AppServicesHandler = std::make_shared<Logic::AppServicesHandler>();
        Globals::Analytics = std::make_shared<HostedAnalyticsManager>();
        Globals::UserLoginManager = std::make_shared<OrvaneFramework::UserLoginManager>(OrvaneFramework::UserLogins());
        // Names each ad unit after its kind, so tests can ask the network directly for "rewarded"
        // or "interstitial".
        for (const char* unit : {"interstitial", "rewarded"}) Engine::Config::Set(std::string("ads.standard.development.") + unit, unit);
    }
    ~ServicesTest() override {
        // The configuration is shared by the whole process. A script that stayed in it would make
        // a service fail in the next test as well.
        for (const auto& key : _scripted) Engine::Config::Set(key, "");
        Engine::Device() = {};
        GameGlobals::EngineMessageProxy = {};
        Engine::Scenes::Clear();
        Engine::Script::Clear();
    }
    void script(const std::string& key, const std::string& value) {
        _scripted.insert("script." + key);
        Engine::Config::Set("script." + key, value);
    }
    // Converts seconds to steps of 0.05 s, rounded to the nearest step, so 0.5 s are 10 steps.
    static void wait(float seconds) { step(static_cast<int>(seconds / 0.05f + 0.5f)); }
    // Starts the app services in a coroutine and gives them half a second to finish. Tests that
    // expect the hosted services to work call this first; a script that changes the start must be
    // set before it.
    void startAppServices() {
        Tech::New<Tech::Coroutine>(Globals::AppServicesHandler->InitialiseAsync());
        wait(0.5f);
    }
    template <class Service, class StandIn> static StandIn& standIn() { return static_cast<StandIn&>(Engine::Services::Get<Service>()); }
    static auto& hosted() { return standIn<Engine::HostedAnalytics, StandIns::AnalyticsOf<Engine::HostedAnalytics>>(); }

private:
    std::set<std::string> _scripted;
};

// ---- ads

struct AdsTest : ServicesTest, Engine::Listener {
    Engine::Ref<MediationAdsManager> ads = Tech::New<MediationAdsManager>();
    int closed = 0, rewarded = 0, interstitials = 0;
    // Subscribes before the manager is initialised, so an event raised during the initialisation
    // is counted too.
    void start() {
        On(ads->OnRewardedVideoClosed, [this] { ++closed; });
        On(ads->OnSuccessfulRewardedVideoShow, [this] { ++rewarded; });
        On(ads->InterstialFinished, [this] { ++interstitials; });
        ads->Initialise();
    }
};

TEST_F(AdsTest, AdsAreLoadedOnlyWhenThePlayerHasGivenHisConsent) {
    // Sets up this course of time: the network starts after 2 s, asks for consent, and the form
    // closes 3 s later, at about 5 s. The checks below are made at 1 s (not started), 3 s
    // (asking), 4.5 s (still asking, nothing loaded) and 6 s (ready).
    script("ads.ready", "2");
    script("ads.consent", "yes");
    script("ads.has_consent", "no");
    script("ads.consent_closes", "3");
    ChangesTables = true;
    Logic::MetaData::Instance->AdvertisingConstantData->InterstitialAfterMatch = true;
    start();
    wait(1);
    EXPECT_FALSE(ads->IsReady() || ads->IsAskingForConsent());
    // Requested before the network has started. The request must be kept through the question for
    // consent and be answered at the end of the test.
    const auto video = ads->LoadRewardedAd("rewarded_advertising");
    wait(2);
    EXPECT_TRUE(!ads->IsReady() && ads->IsAskingForConsent());
    // Asks for an interstitial while the form is open, so the later check can tell whether this
    // request reached the network too early.
    ads->RequestInterstital("");
    wait(1.5f);
    const auto& network = Engine::Services::Get<Engine::Ads>();
    EXPECT_FALSE(network.IsReady("rewarded") || network.IsReady("interstitial")) << "an ad was loaded without consent";
    wait(1.5f);
    EXPECT_TRUE(ads->IsReady() && !ads->IsAskingForConsent());
    EXPECT_TRUE(network.IsReady("interstitial"));
    EXPECT_TRUE(video->HasValueBeenSet && video->Value);
}

TEST_F(AdsTest, AWatchedVideoIsRewardedAndTheNextVideoIsLoaded) {
    start();
    wait(2);
    const auto ready = ads->LoadRewardedAd("rewarded_advertising");
    EXPECT_TRUE(ready->HasValueBeenSet && ready->Value) << "no rewarded video was loaded in advance after the start";
    ads->ShowRewardedAd("FreeCoins");
    // Both requests are made before a step has run since the video was shown. The next video to be
    // loaded must answer both of them.
    const auto next = ads->LoadRewardedAd("rewarded_advertising"), another = ads->LoadRewardedAd("rewarded_advertising");
    wait(4);
    EXPECT_EQ(rewarded, 1);
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(next->HasValueBeenSet && next->Value && another->HasValueBeenSet && another->Value);
    EXPECT_EQ(hosted().Events.back().Name, "ad_impression");
    // Shows the video that answered the requests above. This time nobody asks for another one, so
    // the manager must load it by itself.
    ads->ShowRewardedAd("FreeCoins");
    wait(4);
    EXPECT_TRUE(Engine::Services::Get<Engine::Ads>().IsReady("rewarded")) << "no video was loaded in advance after the end of the last one";
}

TEST_F(AdsTest, AnAdThatCantBeShownCountsAsEnded) {
    start();
    wait(2);
    // Set only now, after two seconds in which both ads could be loaded, so what fails is the
    // display and not the loading.
    script("ads.display_fails", "yes");
    ads->ShowRewardedAd("FreeCoins");
    ads->ShowInterstital("display_advertising");
    wait(1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(interstitials, 1);
    // The end is reported although nothing was shown, so whoever waits for it can go on, but there
    // is no reward for a video that wasn't seen.
    EXPECT_EQ(rewarded, 0);
}

/// An ad network that never has an ad. Records when ads were requested.
struct EmptyNetwork final : Engine::Ads {
    std::vector<int> Interstitials, Rewarded; // times of the requests, in whole seconds since the start
    double Began = Engine::Clock::Uptime();
    void Start(const std::string&) override {
        // Raises the event in a later step rather than inside this call, so the manager isn't
        // called back while it is still starting the network.
        Engine::App::Post([this] { Ready.Raise(false); });
    }
    bool HasConsent() const override { return true; }
    void ShowConsent() override {}
    // Notes the time of the request and refuses it. Adding 0.5 before the cut rounds to whole
    // seconds, so the gaps can be compared exactly. The refusal is posted, because raising it here
    // would call the manager again from within its own request.
    void Load(const std::string& unit) override {
        (unit == "rewarded" ? Rewarded : Interstitials).push_back(static_cast<int>(Engine::Clock::Uptime() - Began + 0.5));
        Engine::App::Post([this, unit] { Notice.Raise({Engine::AdNotice::Type::LoadFailed, unit, "No fill"}); });
    }
    bool IsReady(const std::string&) const override { return false; }
    void Show(const std::string&, const std::string&) override {}
    void ShowDebugger() override {}
};

TEST_F(AdsTest, TheTimeBetweenRetriesGrowsWhileTheAdNetworkHasNoAds) {
    const auto empty = std::make_shared<EmptyNetwork>();
    // The service must be replaced before start(), which makes the manager start the network.
    Engine::Services::Use<Engine::Ads>(empty);
    start();
    wait(1);
    const auto load = ads->LoadRewardedAd("");
    wait(1);
    // A request is answered with false after the failure, so a screen that waits for the video
    // isn't left without an answer.
    EXPECT_TRUE(load->HasValueBeenSet && !load->Value);
    ads->RequestInterstital("");
    wait(200);
    std::vector<int> gaps;
    for (std::size_t i = 1; i < empty->Interstitials.size(); ++i) gaps.push_back(empty->Interstitials[i] - empty->Interstitials[i - 1]);
    // The wait doubles from 2 s up to a limit of 64 s. These seven gaps add up to 190 s; the next
    // retry would come 254 s after the first request, which is later than the 200 s that were
    // simulated.
    EXPECT_EQ(gaps, (std::vector{2, 4, 8, 16, 32, 64, 64}));

    // Imitates a player who taps the button for a video twenty times within ten seconds.
    for (int touch = 0; touch < 20; ++touch) {
        ads->LoadRewardedAd("");
        wait(0.5f);
    }
    // Forgets the requests made up to now, so only the retries that follow the taps are counted.
    empty->Rewarded.clear();
    wait(200);
    // One series at its limit of 64 s fits at most four requests into 200 s, for example at 0, 64,
    // 128 and 192 s. Twenty separate series would make many more.
    EXPECT_LE(empty->Rewarded.size(), 4u) << "each request for a video has started its own series of retries";
}

TEST_F(AdsTest, AVideoRequestedBeforeTheAdNetworkHasStartedDoesntBlockLaterVideos) {
    for (const auto& [key, value] : {std::pair{"ads.load_fails", "yes"}, {"ads.load", "never"}}) {
        // Each pass needs a manager that hasn't been initialised yet, so the one of the fixture
        // isn't used.
        const auto manager = Tech::New<MediationAdsManager>();
        // Until the network has started, it rejects requests or never answers them, so the manager must not send any.
        script("ads.ready", "3");
        script(key, value);
        manager->Initialise();
        const auto early = manager->LoadRewardedAd("rewarded_advertising");
        wait(2);
        EXPECT_FALSE(early->HasValueBeenSet) << key;
        // Two seconds have passed and the network starts after three, so the failure ends before a
        // request may be sent. A request sent too early has already met the failure.
        script(key, "");
        wait(4);
        const auto later = manager->LoadRewardedAd("rewarded_advertising");
        // No time passes between this request and the check, so the video must have been loaded
        // already.
        EXPECT_TRUE(later->HasValueBeenSet && later->Value) << key;
        EXPECT_TRUE(early->HasValueBeenSet) << key;
        manager->Delete();
        StandIns::UseAll(Engine::App::HomeFolder() + "/content");
    }
}

TEST_F(AdsTest, ARequestWithoutAReplyIsRetriedAfterAMinute) {
    script("ads.load", "never");
    start();
    wait(1);
    const auto video = ads->LoadRewardedAd("rewarded_advertising");
    ads->RequestInterstital("");
    // Ending the script doesn't answer the requests already made. They stay open until the manager
    // gives up waiting and asks again: 58 s after the start there is still no answer, and 8 s
    // later there is a video.
    script("ads.load", "");
    wait(57);
    EXPECT_FALSE(video->HasValueBeenSet);
    wait(8);
    EXPECT_TRUE(video->HasValueBeenSet && video->Value);
    EXPECT_TRUE(Engine::Services::Get<Engine::Ads>().IsReady("interstitial"));
}

TEST_F(ServicesTest, InterstitialAdsAreLimitedByTimeTablesAndPurchases) {
    ChangesTables = true;
    auto& constants = *Logic::MetaData::Instance->AdvertisingConstantData;
    constants.InterstitialAfterMatch = constants.InterstitialBackgroundReset = true;
    // Differs from the two settings above, so the checks below show that the kind of occasion is
    // considered and not just the time.
    constants.InterstitialDuringMenus = false;
    constants.InterstitialAdTimer = 300; // seconds
    remote<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 2; // players at the first stadium see no ads
    InterstitialAdsDisplayManager pace;
    pace.Initialise();
    using enum OrvaneFramework::DisplayAdTypes;
    // Lets any time pass in a single update by setting the service's time difference directly. No
    // engine steps are needed for the minutes between ads.
    const auto pass = [&](float seconds) {
        Tech::Service::DeltaTimeInSeconds = seconds;
        pace.Update();
    };
    // Exactly 300 s aren't enough: the time since the last ad must exceed the limit, which the
    // next 0.1 s achieve.
    pass(300);
    EXPECT_FALSE(pace.CanShowAd(FromGame));
    pass(0.1f);
    EXPECT_TRUE(pace.CanShowAd(FromGame));
    // Showing an ad starts the time anew, so the next ad needs more than 300 s again.
    pace.ShowInterstial();
    EXPECT_FALSE(pace.CanShowAd(FromGame));
    pass(301);
    EXPECT_FALSE(pace.CanShowAd(FromMenuChange)) << "an ad is allowed at a change of menu, although the tables disable such ads";
    EXPECT_TRUE(pace.CanShowAd(FromGame));
    // The argument false stands for the end of a pause. The return to the app starts the time
    // anew, just as an ad does.
    GameGlobals::EngineMessageProxy->OnPause.Raise(false);
    EXPECT_FALSE(pace.CanShowAd(FromGame)) << "an ad is allowed immediately after the player's return to the app";
    pass(301);
    EXPECT_TRUE(pace.CanShowAd(FromGame));
    // No time passes after this change, and an ad was allowed just before it, so the refusal can
    // only come from the purchase.
    remote<Logic::ShopDataModel>()->HasMadePurchaseThatDisablesAds = true;
    EXPECT_FALSE(pace.CanShowAd(FromGame)) << "ads are allowed for a player whose purchase disables ads";
}

// ---- the store

struct StoreTest : ServicesTest, Engine::Listener {
    Engine::Ref<GoogleStorePurchaseManager> store = Tech::New<GoogleStorePurchaseManager>();
    // Stays empty until the store reports the result, so a missing report can be told from a
    // failure.
    std::optional<bool> opened;
    std::string transaction;
    // Subscribes before the store is opened, because the result is reported only once. Of a
    // processed purchase, only the transaction's id is kept.
    void start() {
        On(store->Initialised, [this](bool success) { opened = success; });
        On(store->PurchaseProcessed,
           [this](const Logic::ProductData& product, bool, const std::string&, const std::string&) { transaction = product.TransactionID; });
        store->InitializePurchasing();
        wait(1);
    }
};

TEST_F(StoreTest, PricesAreAvailableOnceTheStoreIsOpen) {
    start();
    EXPECT_EQ(opened, true);
    EXPECT_EQ(store->GetPrice(Logic::MetaData::Instance->AllHardCurrency[3]->ProductID), "₹1,799");
    // A product that the store doesn't know has a text as its price too, so a label can show the
    // result without a check.
    EXPECT_EQ(store->GetPrice("another"), "N/A");
}

TEST_F(StoreTest, AnOrderIdInTheReceiptReplacesTheTransactionId) {
    start();
    // The receipt is JSON within JSON within JSON: the payload is a text that contains an object,
    // whose "json" is again a text with the order's id. The other cases are an empty id, a text
    // that breaks off, a number instead of a text, an array and an empty receipt. They must keep
    // the store's own id instead of throwing.
    for (const auto& [receipt, expected] : std::map<std::string, std::string>{
             {R"({"Payload":"{\"json\":\"{\\\"orderId\\\":\\\"GPA.1\\\"}\"}"})", "GPA.1"},
             {R"({"Payload":"{\"json\":\"{\\\"orderId\\\":\\\"\\\"}\"}"})", "own"},
             {R"({"Payload":"{\"json\":\"half"})", "own"},
             {R"({"Payload":{"json":1}})", "own"},
             {"[]", "own"},
             {"", "own"}}) {
        Engine::StoreProduct product;
        product.Id = Logic::MetaData::Instance->AllHardCurrency[3]->ProductID;
        product.TransactionId = "own";
        product.Receipt = receipt;
        // Without this, a receipt for which no purchase is reported could pass with the id left by
        // the previous one.
        transaction.clear();
        // Raises the store's event directly, so a receipt can be tested without buying anything.
        Engine::Services::Get<Engine::Store>().Delivered.Raise(product);
        EXPECT_EQ(transaction, expected) << receipt;
    }
}

TEST_F(StoreTest, AStoreThatFailsToStartReportsTheFailureAndRefusesPurchases) {
    struct Broken final : Engine::Store {
        // This function isn't a coroutine, so the exception leaves the call itself and isn't
        // stored in a task. The manager has to catch it there.
        Engine::Task<> Start(const std::string&) override { throw std::runtime_error("No such service on this phone"); }
        void Open(const std::vector<std::string>&) override {}
        const Engine::StoreProduct* Find(const std::string&) const override { return nullptr; }
        void Buy(const Engine::StoreProduct&) override {}
        void Confirm(const Engine::StoreProduct&, const std::string&) override {}
    };
    Engine::Services::Use<Engine::Store>(std::make_shared<Broken>());
    start();
    EXPECT_EQ(opened, false);
    // Finished doesn't mean successful. Code that waits for this state must also be able to go on
    // when the store is unavailable.
    EXPECT_TRUE(store->HasFinishedInitialising());
    EXPECT_FALSE(store->AttemptPurchase({"com.orvane.wendrocktarvel.hard1", 1, "FromStore"}));
}

// ---- remote configuration

struct ConfigCase {
    const char *Fetch, *Delay, *Result;
    int Seconds;
    bool IsUsable;
};
struct RemoteConfigTest : ServicesTest, testing::WithParamInterface<ConfigCase> {};

TEST_P(RemoteConfigTest, RemoteValuesAreUsedOnlyIfTheyArriveWithinFiveSeconds) {
    startAppServices();
    script("remote.fetch", GetParam().Fetch);
    script("remote.delay", GetParam().Delay);
    const auto manager = Tech::New<Logic::RemoteConfigManager>();
    EXPECT_EQ(manager->GetString("campaign", "built in"), "built in") << "a remote value exists before the first request";
    Tech::New<Tech::Coroutine>(manager->Initialise(RemoteConfigFactory().Create()));
    // Longer than the longest delay of 5.5 s. That value therefore arrives during the test, after
    // the limit of five seconds, and must still be ignored.
    wait(6);
    const auto& event = hosted().Events.back();
    EXPECT_EQ(event.Name, "remote_config_fetch_result");
    // Parameters are read by their position, so the order in which the event lists them matters.
    // std::get throws if a parameter has another type.
    EXPECT_EQ(std::get<std::string>(event.Parameters[1].second), GetParam().Result);
    // The event contains whole seconds without rounding up: a reply after 3.5 s counts as 3.
    EXPECT_EQ(std::get<std::int64_t>(event.Parameters[2].second), GetParam().Seconds);
    EXPECT_EQ(manager->GetString("campaign", "built in") != "built in", GetParam().IsUsable);
    // The remote value of this key is a text, so even the cases with a successful fetch must fall
    // back to 7.
    EXPECT_EQ(manager->GetInt("campaign", 7), 7) << "a text that isn't a number was used instead of the default value";
    EXPECT_EQ(manager->GetString("no such key", "built in"), "built in");
}
// The position in the list is added to each name, because "Completed" and "TimeOut" occur twice
// and names within a suite must be unique.
INSTANTIATE_TEST_SUITE_P(, RemoteConfigTest,
                         testing::Values(ConfigCase{"ok", "0", "Completed", 0, true}, ConfigCase{"ok", "3.5", "Completed", 3, true},
                                         ConfigCase{"ok", "5.5", "TimeOut", 5, false}, ConfigCase{"never", "", "TimeOut", 5, false},
                                         ConfigCase{"bad", "", "Completed_Failed", 0, false}, ConfigCase{"cancelled", "", "Canceled", 0, false},
                                         ConfigCase{"fault", "", "Faulted", 0, false}),
                         [](const auto& one) { return std::string(one.param.Result) + std::to_string(one.index); });

// ---- app services, push notifications and sign-in

TEST_F(ServicesTest, TheGameWorksWithoutTheAppServices) {
    script("app.status", "3"); // any number except 0: unavailable
    startAppServices();
    EXPECT_FALSE(Globals::AppServicesHandler->IsInitialised());
    Globals::AppServicesHandler->LogToCrashReporter("this must not be sent");
    // The extra parentheses are needed because the macro would take the comma between the
    // template's arguments for a separator of its own arguments.
    EXPECT_TRUE((standIn<Engine::AppServices, StandIns::AppServices>().Breadcrumbs.empty()));
    // One analytics service doesn't depend on the app services and remains; with them there are
    // two.
    EXPECT_EQ(AnalyticsFactory().Create().size(), 1u);
    const auto config = RemoteConfigFactory().Create();
    EXPECT_EQ(config->GetRemoteValue("campaign"), std::nullopt);
    // Even without remote values, the configuration must hand out the defaults it was given, so
    // callers need no special case.
    config->SetDefaults({{"campaign", "ours"}});
    EXPECT_EQ(config->GetRemoteValue("campaign"), "ours");
    const auto push = PushNotificationFactory().Create();
    push->Initialise();
    wait(1);
    // Starting the push notifications must neither fail nor store an empty token in the profile.
    EXPECT_TRUE(remote<Logic::PlayerDataModel>()->PlayerIDs.EnrichedIDs.GetIDs("FirebaseCloudMessagingToken").empty());
}

TEST_F(ServicesTest, EachPushTokenIsStoredOnce) {
    startAppServices();
    script("push.tokens", "a a b");
    const auto push = PushNotificationFactory().Create();
    push->Initialise();
    wait(4);
    EXPECT_EQ(remote<Logic::PlayerDataModel>()->PlayerIDs.EnrichedIDs.GetIDs("FirebaseCloudMessagingToken"), (std::vector<std::string>{"a", "b"}));
}

TEST_F(ServicesTest, SigningOutFromTheGamesServiceDeletesTheAddressOfTheProfileImage) {
    const auto login = Tech::New<GamesServiceUserLogin>();
    remote<Logic::PlayerDataModel>()->SetPlayerAvatarURI("https://games.example/asha.png");
    login->LogOut("FromSettingsScreen");
    EXPECT_EQ(remote<Logic::PlayerDataModel>()->GetPlayerData()->PlayerAvatarURI, "");
}

TEST_F(ServicesTest, AStartWithoutASocialSignInKeepsTheAddressOfTheGamesServicesProfileImage) {
    remote<Logic::OnBoardingDataModel>()->OnBoardingState = Logic::OnBoardingStates::Tutorial_Complete;
    remote<Logic::PlayerDataModel>()->SetPlayerAvatarURI("https://games.example/asha.png");
    Tech::New<SocialUserLogin>();
    wait(1);
    EXPECT_EQ(remote<Logic::PlayerDataModel>()->GetPlayerData()->PlayerAvatarURI, "https://games.example/asha.png");
}

TEST_F(ServicesTest, AnotherUsersProfileImageIsntShownIfTheGamesServiceIsStillSignedInWithHisAccount) {
    // Always signed in with the friend's account, whoever owns the current save.
    struct GamesService final : Engine::GamesService {
        void Start(const std::map<std::string, std::string>&) override {}
        Engine::Task<bool> SignIn(bool) override {
            Engine::Task<bool> task;
            // Finishes the task before returning it, so whoever waits for the sign-in can continue
            // with its result at once.
            task.Finish(true);
            return task;
        }
        void SignOut() override {}
        bool IsSignedIn() const override { return true; }
        std::string UserId() const override { return "friend"; }
        std::string UserName() const override { return "Ravi"; }
        Ref<Engine::Texture> Picture() const override { return {}; }
        std::string PictureUrl() const override { return "https://games.example/ravi.png"; }
    };
    Engine::Services::Use<Engine::GamesService>(std::make_shared<GamesService>());
    remote<Logic::OnBoardingDataModel>()->OnBoardingState = Logic::OnBoardingStates::Tutorial_Complete;
    // The owner comes first, while no address is stored. After the friend's pass there is one, and
    // the check for an empty address would no longer show what the owner's login did.
    for (const std::string user : {"owner", "friend"}) {
        remote<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.AddID("GooglePlayGamesProviderID", user, true);
        Tech::New<GamesServiceUserLogin>();
        wait(1);
        EXPECT_EQ(remote<Logic::PlayerDataModel>()->GetPlayerData()->PlayerAvatarURI.empty(), user == "owner") << user;
    }
}

/// Provides the social network, and a player who has finished the tutorial.
struct SocialNetworkTest : ServicesTest {
    // The handler is initialised in a coroutine that isn't awaited here, so the tests let time
    // pass before they look at a profile.
    SocialNetworkTest() {
        remote<Logic::OnBoardingDataModel>()->OnBoardingState = Logic::OnBoardingStates::Tutorial_Complete;
        GameGlobals::SocialNetworkHandler = Tech::New<SocialNetworkHandler>();
        Tech::New<Tech::Coroutine>(GameGlobals::SocialNetworkHandler->Initialise());
    }
    // Runs before the destructor of ServicesTest, so the handler is released while the scenes and
    // the other global objects still exist.
    ~SocialNetworkTest() override { GameGlobals::SocialNetworkHandler = {}; }
};

/// If a friend loads his own save on a borrowed phone, the phone's owner is still signed in to the social network.
TEST_F(SocialNetworkTest, TheProfileImageIsLoadedAtTheStartOnlyIfTheSaveBelongsToTheSignedInUser) {
    // The save of somebody else comes first, because the time of the next update still has its
    // default value then. Once the own save has set it, the opposite could no longer be seen.
    for (const bool isOwn : {false, true}) {
        Engine::Services::Get<Engine::SocialNetwork>().SignIn({});
        wait(1);
        remote<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.AddID("FacebookAppScopedID", isOwn ? "1000001" : "1000002", true);
        Tech::New<SocialUserLogin>();
        wait(1);
        EXPECT_EQ(local<Logic::LocalPlayerDataModel>()->NextProfileUpdateTime != Engine::DateTime(), isOwn);
    }
}

TEST_F(SocialNetworkTest, ARefreshedProfileImageIsUsedOnlyIfThePlayerIsStillSignedIn) {
    remote<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.AddID("FacebookAppScopedID", "1000001", true);
    // The smallest possible image: one pixel with four bytes. It is encoded as PNG because it is
    // compared with the stored avatar byte for byte.
    const auto face = Engine::Texture(1, 1, Engine::Bytes(4)).ToPng();
    // The reply refers to the local variable instead of copying it, so it must not be used after
    // the test. The last line of the test removes it.
    Engine::Http::Answer("https://faces.test", [&face](const Engine::HttpRequest&) {
        return Engine::HttpReply{Engine::HttpOutcome::Ok, 200, face, 1};
    });
    Engine::Services::Get<Engine::SocialNetwork>().SignIn({});
    // the handler's first request for a profile is still running, and must not overwrite this profile
    GameGlobals::SocialNetworkHandler->UpdateProfile({"1000001", "Asha", "", "https://faces.test/asha"});
    wait(1);
    // Signing out is tested first, before a pass that is meant to store the image. Afterwards, an
    // avatar from the earlier pass could be mistaken for a late reply.
    for (const bool signsOut : {true, false}) {
        // Resets the time of the next update to its default, so an update noted in the first pass
        // can't postpone the one in the second.
        local<Logic::LocalPlayerDataModel>()->NextProfileUpdateTime = {};
        const auto login = Tech::New<SocialUserLogin>();
        wait(0.5f);
        EXPECT_TRUE(login->IsLoggedIn());
        // Signs out after the login has begun its work. The second that follows gives a late reply
        // time to arrive, and its image must then be dropped.
        if (signsOut) login->LogOut("FromSettingsScreen");
        wait(1);
        EXPECT_EQ(remote<Logic::PlayerDataModel>()->GetAvatar() == face, !signsOut);
        // The second pass needs a signed-in user again.
        if (signsOut) Engine::Services::Get<Engine::SocialNetwork>().SignIn({});
        wait(1);
    }
    Engine::Http::StopAnswering("https://faces.test");
}

// ---- analytics

TEST_F(ServicesTest, EachAnalyticsServiceGetsTheParametersThatItSupports) {
    startAppServices();
    OrvaneFramework::AnalyticsManager all(AnalyticsFactory().Create());
    ASSERT_EQ(all.AnalyticsManagers.size(), 2u);
    all.Initialise();
    remote<Logic::UserPropertiesDataModel>()->AddUserProperty("language", "Hindi");
    // Has the same key as a parameter of the event below, to show which of the two wins.
    remote<Logic::UserPropertiesDataModel>()->AddUserProperty("placement", "of the player");
    AnalyticsParameters parameters;
    parameters.Add("score", 31);
    parameters.Add("bowler_id", 12u); // both services get unsigned numbers as texts
    parameters.Add("is_paid", true);
    parameters.Add("placement", std::string("of the event"));
    all.LogEventWithParameters("match", parameters);
    // The first service gets the score as a number, while the flag and the unsigned id become
    // texts. The player's properties aren't added to its events.
    const Engine::AnalyticsParameters numbers{{"score", std::int64_t{31}}, {"bowler_id", "12"}, {"is_paid", "True"}, {"placement", "of the event"}};
    // The second service gets texts only, followed by the player's properties. "placement" occurs
    // once, with the event's value, so a property never replaces a parameter of the same name.
    const Engine::AnalyticsParameters texts{
        {"score", "31"}, {"bowler_id", "12"}, {"is_paid", "True"}, {"placement", "of the event"}, {"language", "Hindi"}};
    EXPECT_EQ(hosted().Events.back().Parameters, numbers);
    EXPECT_EQ((standIn<Engine::SecondAnalytics, StandIns::AnalyticsOf<Engine::SecondAnalytics>>().Events.back().Parameters), texts);
}

TEST_F(ServicesTest, TheIdsOfAllAnalyticsServicesAreStoredInThePlayersProfile) {
    startAppServices();
    OrvaneFramework::AnalyticsManager all(AnalyticsFactory().Create());
    all.Initialise();
    // Some ids arrive later than this call, so they are read after a second.
    all.RegisterIDs();
    wait(1);
    const auto& ids = remote<Logic::PlayerDataModel>()->PlayerIDs;
    EXPECT_NE(ids.StandardIDs.GetID("ByteBrewUserID"), "");
    // These ids are kept as lists, so the size also shows that no id was registered twice.
    for (const char* key : {"FirebaseUserPseudoID", "FirebaseInstallationID"}) EXPECT_EQ(ids.EnrichedIDs.GetIDs(key).size(), 1u) << key;
}

}
