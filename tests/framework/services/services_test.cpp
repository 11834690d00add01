/*
 * Checks how the managers for analytics, sign-in, ads, friends and sharing filter, combine or time
 * the calls between the game and the services behind them. Small classes implement the service
 * interfaces and note the calls they receive; a test hands them to a manager, calls the manager
 * and compares the notes. Events travel the other way: a service raises one, and the manager
 * passes it on to the handlers that a `Watcher` has subscribed. The ad tests depend on time, so
 * they run on the flow fixture and advance it with `step`.
 */
#include "engine/core/app.h"
#include "framework/services/ad_manager.h"
#include "framework/services/analytics_manager.h"
#include "framework/services/friend_manager.h"
#include "framework/services/native_share.h"
#include "framework/services/user_login_manager.h"
#include "tests/tech/flow/flow_fixture.h"

using namespace OrvaneFramework;
using Tech::New;

namespace {

// Makes `On` callable from outside the class, so a test can subscribe lambdas through a local
// object. The lambdas capture local variables by reference, so the events must not be raised after
// the test has returned.
struct Watcher : Engine::Listener {
    using Listener::On;
};

// ---- analytics

/// Records all calls.
struct RecordedAnalytics : IAnalyticsManager {
    AnalyticManagerType Type = AnalyticManagerType::Secondary;
    std::vector<std::string> Calls;
    AnalyticManagerType AnalyticManagerID() const override { return Type; }
    void Initialise() override { Calls.push_back("Initialise"); }
    void FirstRunInitialisation() override { Calls.push_back("FirstRun"); }
    // Notes the name as it arrives here, so a change that the manager makes to it shows up in the
    // comparison.
    void LogEvent(const std::string& eventName) override { Calls.push_back(eventName); }
    void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) override {
        // Appends only the number of parameters: "bigshot" with the single parameter "runs"
        // becomes "bigshot1". The value 6 isn't checked.
        Calls.push_back(eventName + std::to_string(parameters.size()));
    }
    void LogEventWithData(const IAnalyticsEventData& data) override { Calls.push_back("data " + data.Name); }
    void SetUserProperty(const std::string& name, const std::string& property) override { Calls.push_back(name + "=" + property); }
    void RegisterIDs() override { Calls.push_back("IDs"); }
};

TEST(AnalyticsManagerTest, EventsReachAllServicesAfterInitialise) {
    const auto second = std::make_shared<RecordedAnalytics>(), hosted = std::make_shared<RecordedAnalytics>();
    hosted->Type = AnalyticManagerType::Hosted;
    AnalyticsManager all({second, hosted});
    all.LogEvent("too early"); // dropped, unlike user properties
    all.SetUserProperty("language", "Hindi");
    all.Initialise();
    all.LogEvent("big shot\tnow"); // only spaces are removed from the name
    AnalyticsParameters parameters;
    parameters.Add("runs", 6);
    all.LogEventWithParameters("big shot", parameters);
    all.LogEventWithData({"kind", "only one"}); // not sent to the hosted service
    using Calls = std::vector<std::string>;
    // The order matters: the user property arrives before "Initialise", while the event sent at
    // the same stage is absent. Because the whole list is compared, the test also fails if the
    // manager calls `FirstRunInitialisation` or `RegisterIDs`.
    EXPECT_EQ(second->Calls, (Calls{"language=Hindi", "Initialise", "bigshot\tnow", "bigshot1", "data only one"}));
    EXPECT_EQ(hosted->Calls, (Calls{"language=Hindi", "Initialise", "bigshot\tnow", "bigshot1"}));
}

// ---- sign-in

struct Account : IUserLogin {
    explicit Account(UserLoginTypes type) : Type(type) {}
    const UserLoginTypes Type;
    bool IsIn = false;
    int LogOuts = 0;
    bool IsLoggedIn() const override { return IsIn; }
    UserLoginTypes LoginType() const override { return Type; }
    // Only Facebook has an avatar, so a sign-in with Google Play shows whether the manager asks
    // the account that is signed in or just any account.
    bool ProvidesAvatar() const override { return Type == UserLoginTypes::Facebook; }
    void Login(const std::string&) override {
        // The state changes before the event is raised, so a handler that asks `IsLoggedIn`
        // already gets the new answer. `LogOut` keeps the same order.
        IsIn = true;
        OnSuccessfullyLoggedIn.Raise(Type);
    }
    void LogOut(const std::string&) override {
        IsIn = false;
        ++LogOuts;
        // Raised even if the account wasn't signed in. This is why the test below expects a
        // sign-out of Facebook, which never signed in.
        OnSuccessfullyLoggedOut.Raise(Type);
    }
    std::string GetUserID() const override { return "user"; }
};

TEST(UserLoginManagerTest, TheManagerCombinesTheSignInStatusOfAllAccounts) {
    const auto social = std::make_shared<Account>(UserLoginTypes::Facebook), games = std::make_shared<Account>(UserLoginTypes::GooglePlay);
    UserLogins logins;
    logins.Add(UserLoginTypes::Facebook, social);
    logins.Add(UserLoginTypes::GooglePlay, games);
    std::vector<std::pair<bool, UserLoginTypes>> changes;
    Watcher watcher;
    UserLoginManager all(logins);
    watcher.On(all.LogInStatusChanged, [&](bool isIn, UserLoginTypes type) { changes.emplace_back(isIn, type); });

    all.Login(UserLoginTypes::GooglePlay, "FromSettingsScreen");
    EXPECT_TRUE(all.IsLoggedIn());
    EXPECT_FALSE(all.IsAvatarProvided()) << "the manager reports a profile image, although the signed-in account provides none";
    EXPECT_EQ(all.GetUserIDForLogin(UserLoginTypes::GooglePlay), "user");
    // `Account` would return "user" here too, so the empty result shows that the manager doesn't
    // pass on the ID of an account that is signed out.
    EXPECT_EQ(all.GetUserIDForLogin(UserLoginTypes::Facebook), "");
    all.LogOutAll("AccountDeletion");
    EXPECT_EQ(social->LogOuts + games->LogOuts, 2) << "`LogOutAll` didn't sign out every account";
    EXPECT_FALSE(all.IsLoggedIn());
    EXPECT_EQ(changes, (std::vector<std::pair<bool, UserLoginTypes>>{
                           {true, UserLoginTypes::GooglePlay}, {false, UserLoginTypes::Facebook}, {false, UserLoginTypes::GooglePlay}}));
}

// With no accounts at all, the queries answer with null and false, and only the attempt to sign in
// throws.
TEST(UserLoginManagerTest, SigningInToAnUnavailableServiceThrows) {
    UserLoginManager all(UserLogins{});
    EXPECT_EQ(all.GetUserLogin(UserLoginTypes::Apple), nullptr);
    EXPECT_FALSE(all.IsLoginTypeLoggedIn(UserLoginTypes::Apple));
    EXPECT_ANY_THROW(all.Login(UserLoginTypes::Apple, ""));
}

// ---- ads

struct Network : IAdsHandler {
    // The future of the latest request. A test answers the request by setting its value, or lets
    // it time out by leaving it alone. Each new request replaces it, so a test that needs an older
    // one must keep its own reference.
    Ref<Tech::Future<bool>> Load;
    bool HasInterstital = true;
    std::vector<std::string> Shown;
    void Initialise() override {}
    bool IsReady() const override { return true; }
    Ref<Tech::Future<bool>> LoadRewardedAd(const std::string&) override { return Load = New<Tech::Future<bool>>("Load"); }
    void ShowRewardedAd(const std::string& placement) override { Shown.push_back(placement); }
    void ShowInterstital(const std::string& placementID) override { Shown.push_back(placementID); }
    void RequestInterstital(const std::string&) override {}
    bool HasInterstitalLoaded(const std::string&) const override { return HasInterstital; }
    void ShowDebugging() override {}
};

struct Pace : IInterstitalDisplayManager {
    // The answer to whether the ad limit permits an ad now; a test sets it directly instead of
    // letting time pass.
    bool MayShow = true;
    int ShownAds = 0;
    void Initialise() override {}
    void Update() override {}
    bool CanShowAd(DisplayAdTypes) const override { return MayShow; }
    void ShowInterstial() override { ++ShownAds; }
};

struct AdManagerTest : FlowTest {
    AdManagerTest() { ads->Initialise(15); } // timeout in seconds for loading a video
    // Members are initialised in the order of their declaration, so `network` and `pace` must stay
    // above `ads`, which receives both. The constructor's body runs after that and can therefore
    // use `ads`.
    Ref<Network> network = std::make_shared<Network>();
    Ref<Pace> pace = std::make_shared<Pace>();
    Ref<AdManager> ads = New<AdManager>(network, pace);
};

TEST_F(AdManagerTest, LoadingAVideoFailsAfterTheTimeout) {
    const auto quick = ads->LoadRewardedAd("rewarded_advertising");
    step(1, 2);
    EXPECT_FALSE(quick->HasValueBeenSet);
    network->Load->SetValue(true);
    // The manager returns a future of its own, not the network's, so the test lets some frames
    // pass before it expects the answer there.
    step(0.1f, 2);
    EXPECT_TRUE(quick->HasValueBeenSet && quick->Value);

    const auto never = ads->LoadRewardedAd("rewarded_advertising");
    // Keeps the network's future of the second request, to answer it after the manager has given
    // up: 17 s pass, which is more than the timeout of 15 s.
    const auto late = network->Load;
    step(1, 17);
    EXPECT_TRUE(never->HasValueBeenSet);
    EXPECT_FALSE(never->Value);
    late->SetValue(true);
    step(0.1f, 2);
    EXPECT_FALSE(never->Value) << "a reply that arrived after the timeout has changed the result of loading a video";
}

TEST_F(AdManagerTest, InterstitalFinishedIsRaisedEvenWithoutAnAd) {
    int finished = 0;
    Watcher watcher;
    watcher.On(ads->InterstitalFinished, [&] { ++finished; });
    // Requests an ad under the given conditions: whether the limit permits one, and whether the
    // network has one loaded.
    const auto offer = [&](bool mayShow, bool isLoaded) {
        pace->MayShow = mayShow;
        network->HasInterstital = isLoaded;
        ads->ShowInterstital("display_advertising", true, DisplayAdTypes::FromGame);
    };
    // Each of the two requests lacks one condition, so nothing is shown. The event must be raised
    // within the call itself, because no frame passes before the check; a game that waits for it
    // would otherwise never continue.
    offer(false, true);
    offer(true, false);
    EXPECT_EQ(finished, 2) << "`InterstitalFinished` wasn't raised after a request for which no ad was shown";
    EXPECT_TRUE(network->Shown.empty());
    offer(true, true);
    // Still 2, because this time an ad is being shown, and its end is reported only when the
    // network raises its event.
    EXPECT_EQ(finished, 2);
    network->InterstialFinished.Raise();
    EXPECT_EQ(finished, 3);
}

TEST_F(AdManagerTest, OnlyAdsThatObeyTheAdLimitCountTowardsIt) {
    // The ad without a limit must come first: `ShownAds` is then 0 after it and 1 after the
    // second. In the other order the count would still be 1 when 0 is expected.
    for (const bool obeysLimit : {false, true}) {
        ads->ShowInterstital("display_advertising", obeysLimit, DisplayAdTypes::FromGame);
        EXPECT_EQ(pace->ShownAds, obeysLimit);
    }
}

/// An ad puts the app into the background. If the ad network doesn't report the ad's end, the game continues 5 s after the player's return.
TEST_F(AdManagerTest, AnAdEndsEvenIfTheNetworkNeverReportsItsEnd) {
    int videos = 0, interstitials = 0;
    Watcher watcher;
    watcher.On(ads->OnRewardedVideoClosed, [&] { ++videos; });
    watcher.On(ads->InterstitalFinished, [&] { ++interstitials; });
    // Simulates that the player leaves for the ad and returns, and then stops about 4 s later,
    // shortly before the 5 s are over.
    const auto comeBack = [] {
        Engine::App::Pause(true);
        Engine::App::Pause(false);
        Engine::App::Step(0.1f); // the end of a pause is raised in the next frame
        step(1, 4);
    };
    ads->ShowRewardedAd("FreeCoins");
    comeBack();
    EXPECT_EQ(videos, 0);
    // Three more seconds make about 7 s since the return, so the manager has to end the video by
    // itself.
    step(1, 3);
    EXPECT_EQ(videos, 1);
    ads->ShowInterstital("display_advertising", true, DisplayAdTypes::FromGame);
    comeBack();
    // The network reports the end before the 5 s are over. The 9 s that follow would reveal a
    // timeout that wasn't cancelled, as `interstitials` would become 2.
    network->InterstialFinished.Raise();
    step(1, 9);
    EXPECT_EQ(interstitials, 1) << "the end of an ad was reported twice";
    comeBack();
    step(1, 9);
    EXPECT_EQ(std::pair(videos, interstitials), std::pair(1, 1)) << "the end of an ad was reported, although no ad was shown";

    ads->ShowInterstital("display_advertising", true, DisplayAdTypes::FromGame);
    comeBack();
    network->InterstialFinished.Raise();
    // The video starts about 4 s after the return from the previous ad. If that ad's timeout were
    // still running, it would expire during the next 3 s and close the video.
    ads->ShowRewardedAd("FreeCoins");
    step(1, 3);
    EXPECT_EQ(videos, 1) << "the timeout of an ad has ended the next ad";
}

TEST_F(AdManagerTest, TheRewardOfAVideoGoesToTheLastCallerThatRequestedOne) {
    std::string rewarded;
    Watcher first, second;
    ads->ShowRewardedAd("FreeCoins");
    // Subscribed after `ShowRewardedAd`, because each request drops the reward handlers of the one
    // before; the second request therefore removes "coins". Handlers of `OnRewardedVideoClosed`
    // aren't dropped: the test above subscribes its own before the first request.
    first.On(ads->OnSuccessfulRewardedVideoShow, [&] { rewarded += "coins"; });
    ads->ShowRewardedAd("SpeedUpKitBag");
    second.On(ads->OnSuccessfulRewardedVideoShow, [&] { rewarded += "time"; });
    network->OnSuccessfulRewardedVideoShow.Raise();
    EXPECT_EQ(rewarded, "time");
}

TEST_F(AdManagerTest, WithoutAnAdNetworkEveryVideoIsRewarded) {
    ads = New<AdManager>(std::make_shared<DummyAdHandler>(), std::make_shared<DummyInterstitalDisplayManager>());
    // The fixture has initialised only the manager that was just replaced.
    ads->Initialise(15);
    EXPECT_TRUE(ads->LoadRewardedAd("FreeCoins")->Value);
    ads->ShowRewardedAd("FreeCoins");
    std::string told;
    Watcher watcher;
    watcher.On(ads->OnSuccessfulRewardedVideoShow, [&] { told += "earned "; });
    watcher.On(ads->OnRewardedVideoClosed, [&] { told += "closed"; });
    // The reward and the end of the video are raised in this frame and not within
    // `ShowRewardedAd`, so handlers subscribed after the call still receive them.
    Engine::App::Step(0.1f);
    EXPECT_EQ(told, "earned closed");
}

// ---- friends and sharing

struct Friends : IFriendHandler {
    std::vector<Ref<IFriendData>> List;
    const std::vector<Ref<IFriendData>>& FriendList() const override { return List; }
    void LogInWithFriendsPermission() override {}
    void RetreieveUpdatedFriendsData(bool) override {
        // The list grows before the event is raised, because the handler in the test reads the
        // number of friends. The first request gives "first 1", the second "again 2"; the argument
        // has no influence.
        List.push_back(std::make_shared<IFriendData>());
        OnFriendsListReceived.Raise(List.size() == 1);
    }
};

TEST(FriendManagerTest, TheManagerReportsEachReceivedFriendsList) {
    FriendManager friends(std::make_shared<Friends>());
    std::string told;
    Watcher watcher;
    watcher.On(friends.FriendsListRetreived,
               [&](bool isFirst) { told += (isFirst ? "first " : "again ") + std::to_string(friends.GetFriendsCount()); });
    friends.RetreieveUpdatedFriendsData(false);
    friends.RetreieveUpdatedFriendsData(true);
    EXPECT_EQ(told, "first 1again 2");
}

TEST(NativeShare, FilesAndTextsAreHandedToThePhonesShareSheet) {
    std::string shared;
    NativeSharePlugin::Sheet = [&](const std::string&, const auto& files, const std::string& subject, const std::string& message) {
        shared += std::to_string(files.size()) + subject + message;
    };
    NativeSharePlugin::ShareContent(std::vector<std::string>{"six.png"}, "Big shot", " 6!");
    NativeSharePlugin::ShareContent("Only", " words", "https://wendrock.example"); // the share sheet supports no links
    EXPECT_EQ(shared, "1Big shot 6!0Only words");
    // `Sheet` is static and outlives the test, but the lambda refers to the local `shared`, so it
    // has to be removed here.
    NativeSharePlugin::Sheet = nullptr;
}

}
