// Tests the start of the app: what new and returning players see, and what is shown if the game can't be played.
//   START_KILLS=100 build/debug/test_journeys --gtest_filter='KnownPlayer*Killed*'    kills the app 100 times
#include "engine/core/http.h"
#include "engine/core/services.h"
#include "engine/core/services/notifications.h"
#include "engine/core/services/review.h"
#include "engine/core/settings.h"
#include "engine/services/stand_ins.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/core/edition_settings.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/notifications/reminders.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/kills.h"
#include <csignal>

using namespace Engine;
using Logic::Globals;
using Logic::SectionType;

namespace {

struct StartTest : GameTest {
    StartTest() { Device().Platform = Platform::Android; } // analytics are sent only on phones

    // Returns copies in the order in which the events were logged, so a test can keep the result
    // while the game logs more.
    static std::vector<Engine::StandIns::LoggedEvent> events(const std::string& name) {
        std::vector<Engine::StandIns::LoggedEvent> found;
        for (const auto& event : AnalyticsService().Events)
            if (event.Name == name) found.push_back(event);
        return found;
    }
    // Relies on the order of the event's parameters: the first holds the stage's name as text, the
    // second the time as a whole number. `std::get` throws if a parameter has another type.
    static std::vector<std::string> stages() {
        std::vector<std::string> names;
        for (const auto& event : events("app_load_stage")) names.push_back(std::get<std::string>(event.Parameters[0].second));
        return names;
    }
    /// Returns the time from the launch to the last stage.
    static std::int64_t loadingMilliseconds() { return std::get<std::int64_t>(events("app_load_stage").back().Parameters[1].second); }

    static bool shows(const std::string& popUp) { return Scenes::Find("WendrockMain/ScreenCanvas/" + popUp).IsActiveInScene(); }
    static bool waitForPopUp(const std::string& popUp) {
        return Ui::StepUntil([&] { return shows(popUp); }, 60);
    }
    /// Waits until the pop-up is shown and `times` connection errors were reported.
    static bool waitForConnectionPopUp(const std::string& popUp, std::size_t times) {
        // The number of errors is needed as well as the pop-up. After a failed retry the pop-up
        // may look the same as before, and only the second reported error shows that the retry has
        // really happened. The number must match exactly, so an extra report also fails the test.
        const bool isShown = Ui::StepUntil([&] { return events("connection_error").size() == times && shows(popUp); }, 60);
        Wait(1); // a player needs at least a second to react
        return isShown;
    }
    /// Finds a part of a pop-up at any depth.
    static SceneObject part(const std::string& popUp, const std::string& name) {
        return Scenes::Find("WendrockMain/ScreenCanvas/" + popUp).FindBelow(name);
    }
    // Returns the result instead of checking it, so that a test can also expect a press to fail,
    // for example while a button is locked.
    static testing::AssertionResult press(const std::string& popUp, const std::string& button) { return Pressed(part(popUp, button).Path()); }
    /// Presses "Retry" in the pop-up about the web service.
    static void retry() {
        Wait(31); // the button is locked for 30 s
        EXPECT_TRUE(press("ServerIssuesPopup", "RetryButton"));
    }
    /// Fills in the form of the pop-up `DataIssues`, and sends it.
    static void sendReport() {
        // The address has to come first, because the button can't be pressed without one.
        EXPECT_TRUE(Ui::Type(part(DataIssues, "EmailInputField").Path(), "asha@example.com"));
        EXPECT_TRUE(press(DataIssues, "SendFeedbackButton"));
        EXPECT_TRUE(Ui::StepUntil([] { return part(DataIssues, "FeedbackSentContainer").IsActiveInScene(); }));
    }
    /// Waits until the save can be reloaded with the loading screen, which isn't shown during a download.
    static bool waitForDownloads() {
        return Ui::StepUntil([] { return !Globals::LoadingScreenPresenter->IsActive() && !Logic::RemoteDataBackgroundLoader::IsDownloading(); }, 60);
    }
    static std::string name() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }
    static std::string id() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID; }

    /// The pop-up about a damaged save or a failed start.
    static constexpr const char* DataIssues = "DataIssuesErrorPopup";
};

/// Returns the names of all stages of the start. The last one depends on the player.
std::vector<std::string> stagesUntil(const std::string& last) {
    // Tests compare this list with all logged stages at once, so a stage that is missing, repeated
    // or out of order makes them fail. A new stage of the start has to be added here at its place.
    return {"01_AppServices_Initialised",
            "02_MetaGameData_Loaded",
            "03_CardSpriteManager_Loaded",
            "04_CountryFlagFinder_Loaded",
            "05_LeagueSpriteManager_Loaded",
            "06_RemoteConfigManager_Initialised",
            "07_MetaData_Loaded",
            "08_AdsManager_Initialised",
            "09_PopUps_Loaded",
            "10_PlayerData_Synced",
            last};
}

struct StartOfEdition : StartTest, testing::WithParamInterface<const char*> {};

TEST_P(StartOfEdition, ANewPlayerStartsInTheTutorialAndAReturningPlayerInTheMenu) {
    // The edition has to be set before the start, which depends on it from its first steps.
    Edition::Set(false, std::string(GetParam()) == "partner");
    Start();
    ASSERT_TRUE(WaitFor(SectionType::Tutorial));
    EXPECT_FALSE(Logic::Saved<Logic::PlayerDataModel>()->GetAvatar().empty()) << "a player without a profile image doesn't have the default image";
    Wait(0.1f); // the last stage is logged after the tutorial has opened
    EXPECT_EQ(stages(), stagesUntil("11_Tutorial_Loaded"));
    const std::string guest = name();
    // Twelve characters in all: the five of "Guest" and seven more that tell guests apart.
    EXPECT_EQ(guest.size(), 12u);
    EXPECT_EQ(guest.substr(0, 5), "Guest");
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->CountryCode, Logic::PlayerDataModel::DefaultFlagCode)
        << "a new player doesn't have the default flag";
    EXPECT_TRUE(Globals::IsFirstRun);
    EXPECT_TRUE(Files::Exists("LocalPlayerData.sav"));
    EXPECT_EQ(Scenes::Find("WendrockMain/ScreenCanvas/AttributionSDKObjectVariant").Exists(), !Edition::IsPartner())
        << "only the standard edition should use the attribution service";
    End();

    // Leaves behind a player who has already reached the menu. The plain `Start` below then loads
    // his save, so it must skip the tutorial, keep his name and not count as a first run.
    StartInMenu();
    const std::string known = name();
    End();
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    Wait(0.1f);
    EXPECT_EQ(stages(), stagesUntil("11_FrontEnd_Loaded"));
    EXPECT_EQ(name(), known);
    EXPECT_FALSE(Globals::IsFirstRun);
}
// The last argument makes the parameter part of the test's name, as in
// "Editions/StartOfEdition...standard". GoogleTest allows only letters, digits and underscores
// there.
INSTANTIATE_TEST_SUITE_P(Editions, StartOfEdition, testing::Values("standard", "partner"), [](const auto& one) { return std::string(one.param); });

TEST_F(StartTest, AnOutdatedVersionLeadsToTheAppStore) {
    App::SetVersion("1.2.9");
    Start();
    ASSERT_TRUE(waitForPopUp("ForceStorePopUpScreen"));
    EXPECT_TRUE(press("ForceStorePopUpScreen", "GotoStoreButton"));
    ASSERT_FALSE(App::OpenedUrls().empty());
    EXPECT_EQ(App::OpenedUrls().back(), "market://details?id=com.orvane.wendrocktarvel");
    // The start must not go on behind the pop-up. These seconds give it the chance to do so before
    // the checks.
    Wait(5);
    EXPECT_FALSE(Globals::IsInitialised);
    EXPECT_FALSE(Files::Exists("LocalPlayerData.sav")) << "an outdated version has written a save";
}

TEST_F(StartTest, RemoteTablesThatArriveTooLateAreFetchedAgainWhenThePlayersDataHasLoaded) {
    StartInMenu();
    // Starts the game while the request for the remote tables gets no answer, and lets later
    // requests succeed. An `ASSERT_TRUE` that fails in here leaves only this lambda, not the test.
    const auto startSlowly = [this] {
        End();
        Script("remote.fetch", "never");
        Start();
        const auto haveTablesLoaded = [] { return Logic::MetaData::Instance && !Logic::MetaData::Instance->AllFreeRewardsData.empty(); };
        ASSERT_TRUE(Ui::StepUntil(haveTablesLoaded));
        // The built-in tables have no active campaign. So the active one that is found after the
        // start must come from the second request.
        EXPECT_FALSE(Logic::CampaignDataModel::IsCampaignActive());
        Script("remote.fetch", "ok");
    };
    startSlowly();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    EXPECT_TRUE(Logic::CampaignDataModel::IsCampaignActive());
    EXPECT_TRUE(Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData());

    // Only the remote tables demand this version. The game therefore learns that it is outdated
    // after the player's data has loaded, when the first check of the version is long over.
    Script("remote.constants", R"([{"ID": 1, "Name": "minimum_supported_build", "Data": "99.0.0"}])");
    startSlowly();
    EXPECT_TRUE(waitForPopUp("ForceStorePopUpScreen")) << "an outdated version can be played if the remote tables arrive late";
}

TEST_F(StartTest, ADamagedSaveCanBeReportedAndIsntOverwritten) {
    Files::Write("LocalPlayerData.sav", ToBytes("\x7fnot a save"));
    const auto before = Files::Read("LocalPlayerData.sav");
    // Both starts happen on the same day. The first sends the report; the second must remember it
    // and show the notice instead of the form.
    for (const bool isFirst : {true, false}) {
        Start();
        ASSERT_TRUE(waitForPopUp(DataIssues));
        EXPECT_EQ(part(DataIssues, "SendFeedbackContainer").IsActiveInScene(), isFirst)
            << "the form isn't shown at the first start, or is shown again on the same day, although players can send only one report a day";
        EXPECT_EQ(part(DataIssues, "FeedbackSentPreviouslyContainer").IsActiveInScene(), !isFirst);
        if (isFirst) {
            EXPECT_FALSE(press(DataIssues, "SendFeedbackButton")) << "a report without an e-mail address was sent, so the player can't get an answer";
            sendReport();
        }
        End();
        // Checked after each start, because the damaged file may be the only thing from which the
        // player's progress can still be recovered.
        EXPECT_EQ(Files::Read("LocalPlayerData.sav"), before);
    }

    // A date far in the future is stored as the time of the last report. It must not count as a
    // report of today.
    Settings::Set("LastUTCTimeDataSent", "2199-01-01T00:00:00");
    Start();
    ASSERT_TRUE(waitForPopUp(DataIssues));
    EXPECT_TRUE(part(DataIssues, "SendFeedbackContainer").IsActiveInScene())
        << "a player who has reported a problem while his phone's clock was fast can't send another report for years";
}

TEST_F(StartTest, AnAutomaticReportContainsItsOwnErrorEvenIfThePopUpShowsAnother) {
    std::string report;
    AnswerAt("/api/tarvel/feedback/set", [&](const HttpRequest& request) {
        // Keeps the body of the request for the checks below. The empty reply ends the request.
        report = ToString(request.Body);
        return HttpReply{};
    });
    StartInMenu();
    Globals::ScenePopUps->ShowDataIssues("The save is damaged");
    // The pop-up already shows the first text when the report is sent with the second. The report
    // must be built from the argument and not from what is on the screen.
    Globals::ScenePopUps->SendDataIssuesFeedback("No backup file");
    EXPECT_TRUE(Ui::StepUntil([&] { return !report.empty(); }));
    EXPECT_NE(report.find("No backup file"), std::string::npos) << report;
}

/// A player who has played before, and starts the app again.
struct KnownPlayer : StartTest {
    // Ends the game again, so that each test can first change the network, the clock or a service
    // and then start the app as a returning player.
    void SetUp() override {
        StartInMenu();
        knownName = name();
        End();
    }
    std::string knownName;
};

TEST_F(KnownPlayer, TheMenuOpensIfThePlayerReturnsWhenTheWebServiceWorksAgain) {
    Script("web_service", "down");
    Start();
    ASSERT_TRUE(waitForConnectionPopUp("ServerIssuesPopup", 1));
    EXPECT_FALSE(press("ServerIssuesPopup", "RetryButton")) << "the retry button can be pressed earlier than 30 s after the failure";
    // The 30 s must be measured without this clock. If the lock compared dates, it would last a
    // day longer, and the press in `retry` after 31 s would fail.
    Clock::Jump(-24 * 3600); // as if the player had set the phone's clock back
    retry();
    ASSERT_TRUE(waitForConnectionPopUp("ServerIssuesPopup", 2)) << "the pop-up about the web service didn't open again after a failed retry";
    Script("web_service", "");
    BeAway(60); // returning to the app after a minute also retries
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
}

/// This happens in a train, for example. The load fails after 20 s, and the request to the public website after 5 s.
TEST_F(KnownPlayer, IfNoSiteRepliesThePlayerIsToldAsSoonAsTheFirstLoadHasFailed) {
    Start();
    Script("web_service.seconds", "100");
    AnswerAt("https://public.wendrock.example", [](const HttpRequest&) { return HttpReply{.Seconds = 100}; });
    // Even if the two requests follow each other, they take 20 + 5 = 25 s, which is within the
    // limit of 30 s. A second try of the load before the message would take longer than that.
    EXPECT_TRUE(Ui::StepUntil([] { return shows("InternetConnectivityPopup"); }, 30));
}

/// If notifications were cancelled earlier, a player who closes the app because he has no connection wouldn't get any.
TEST_F(KnownPlayer, NotificationsAreCancelledOnlyWhenTheGameHasLoaded) {
    Script("web_service", "down");
    Start();
    // The cast gives access to the list of waiting notifications. It throws if another service is
    // in use, which ends the test at once.
    auto& phone = dynamic_cast<Engine::StandIns::Notifications&>(Services::Get<Notifications>());
    for (const auto reminder : {Logic::Reminder::Churn, Logic::Reminder::MatchLeftRunning}) // scheduled in the last run
        phone.Waiting.push_back({static_cast<int>(reminder), "", "", Clock::UtcNow() + TimeSpan::FromDays(3)});
    ASSERT_TRUE(waitForConnectionPopUp("ServerIssuesPopup", 1));
    ASSERT_EQ(phone.Waiting.size(), 1u);
    EXPECT_EQ(phone.Waiting.front().Id, static_cast<int>(Logic::Reminder::Churn))
        << "only the call back to the match should be cancelled early, because the match ended when the app was closed";
    Script("web_service", "");
    retry();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    EXPECT_TRUE(phone.Waiting.empty());
}

TEST_F(KnownPlayer, AFailedReloadAfterTimeInTheBackgroundCanBeRetried) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    // The failure has to come from the reload after the absence. A download that is still running
    // from the start could fail in its place and change the reported error.
    ASSERT_TRUE(waitForDownloads());
    Script("web_service", "down");
    BeAway(60);
    ASSERT_TRUE(waitForConnectionPopUp("ServerIssuesPopup", 1));
    const auto told = events("connection_error")[0].Parameters;
    // The second parameter tells where the error happened, the third what went wrong. Only the
    // beginning of the third is compared, because details follow it.
    EXPECT_EQ(std::get<std::string>(told[1].second), "MainMenu-BackgroundLoader");
    EXPECT_TRUE(std::get<std::string>(told[2].second).starts_with("DataLoad: Failed to load")) << std::get<std::string>(told[2].second);
    Script("web_service", "");
    retry();
    EXPECT_TRUE(Ui::StepUntil([] { return !Globals::LoadingScreenPresenter->IsActive(); }, 30));
    EXPECT_FALSE(part("ServerIssuesPopup", "RetryButton").IsActiveInScene());
}

/// The player's tablet has a newer version of the game, which saves more data in the wallet.
TEST_F(KnownPlayer, ASaveOfANewerVersionLeadsToTheAppStore) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    ASSERT_TRUE(waitForDownloads());
    // Stores the save directly at the web service, as another device would. Nobody waits for the
    // returned task, so the next line gives the request a second to arrive.
    Logic::RemoteDataWebRequestHelper::MakeSetRequestAsync(
        R"({"PlayerId":")" + id() + R"(","wallet":{"DataVersion":2,"SoftCurrency":5,"HardCurrency":5,"Trophies":5,"Rubies":5}})", "data");
    Wait(1);
    BeAway(60);
    // The newer save is met on two ways: first by the reload in the menu after the absence, then
    // by a complete start. The second start is made at the end of the first round.
    for (const bool isInMenu : {true, false}) {
        ASSERT_TRUE(waitForPopUp("ForceStorePopUpScreen")) << isInMenu;
        Wait(40); // longer than the 30 s after which a connection error could be retried
        EXPECT_TRUE(press("ForceStorePopUpScreen", "GotoStoreButton"));
        // The opened addresses are counted across both starts, so the second round expects two.
        EXPECT_EQ(App::OpenedUrls().size(), isInMenu ? 1u : 2u);
        EXPECT_TRUE(events("connection_error").empty()) << "a save of a newer version was reported as a connection error";
        End();
        if (isInMenu) Start();
    }
}

TEST_F(StartTest, ANewPlayerCanRetryIfHisIdCantBeStored) {
    FillDisk("LocalPlayerData");
    Set("debug.DisableTutorial", "true");
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    const auto isAsked = [] { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::YesNo); };
    // In the first round the disk is still full, so the retry fails and the question must appear
    // again. The second round frees the disk before the press, and the retry succeeds.
    for (const bool isFull : {true, false}) {
        ASSERT_TRUE(Ui::StepUntil(isAsked)) << isFull;
        Wait(1);
        if (!isFull) Files::OnStep({});
        PressButton("YesButton");
    }
    Wait(2);
    EXPECT_FALSE(isAsked());
    const auto own = id();
    End();
    // Without this setting, the tutorial would open again if the progress hadn't been saved. So
    // the menu after the restart shows that the save was really written, as does the same id.
    Set("debug.DisableTutorial", "");
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    EXPECT_EQ(id(), own);
}

/// The player has played before, but the web service has never given him an id.
TEST_F(StartTest, APlayerWithoutAnIdContinuesWhenTheWebServiceWorksAgain) {
    Script("web_service", "down");
    Set("debug.DisableTutorial", "true");
    Start();
    ASSERT_TRUE(waitForConnectionPopUp("ServerIssuesPopup", 1));
    Wait(5);
    // Ends the game after the player has entered it once without a connection. His save exists
    // now, but has no id, which is the state that the second start has to cope with.
    End();
    Set("debug.DisableTutorial", "");
    Start();
    ASSERT_TRUE(waitForConnectionPopUp("ServerIssuesPopup", 1));
    Script("web_service", "");
    retry();
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
    // The menu alone isn't enough: the progress made without a connection must also reach the web
    // service.
    EXPECT_TRUE(Ui::StepUntil([] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->RemoteDataSuccessfullySaved; }));
}

TEST_F(KnownPlayer, TheMenuOpensIfARetryFindsANetwork) {
    Network::SetReach(Reach::None);
    Start();
    ASSERT_TRUE(waitForConnectionPopUp("InternetConnectivityPopup", 1));
    // Unlike the button for the web service, this one isn't locked for 30 s, since the player can
    // switch his network on at any moment.
    EXPECT_TRUE(press("InternetConnectivityPopup", "RetryButton"));
    ASSERT_TRUE(waitForConnectionPopUp("InternetConnectivityPopup", 2))
        << "the pop-up about the missing network didn't open again after a failed retry";
    // A local network counts as a connection too, so the game must not insist on mobile data.
    Network::SetReach(Reach::Local);
    EXPECT_TRUE(press("InternetConnectivityPopup", "RetryButton"));
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
}

// Fails when it is started. The other methods do nothing and report that no ad is ready, so the
// game has nothing to show later either.
struct BrokenAds final : Engine::Ads {
    void Start(const std::string&) override { throw std::runtime_error("Out of order"); }
    bool HasConsent() const override { return true; }
    void ShowConsent() override {}
    void Load(const std::string&) override {}
    bool IsReady(const std::string&) const override { return false; }
    void Show(const std::string&, const std::string&) override {}
    void ShowDebugger() override {}
};
struct BrokenPush final : Push {
    void Start() override { throw std::runtime_error("Out of order"); }
};
// Fails at two places, when the channel is set and when the permission is requested, so the start
// has to survive both.
struct BrokenReminders final : Notifications {
    void SetChannel(const std::string&, const std::string&, const std::string&, bool) override { throw std::runtime_error("Out of order"); }
    void Schedule(int, const std::string&, const std::string&, DateTime, Colour) override {}
    void Cancel(int) override {}
    void CancelAll() override {}
    void ClearShown() override {}
    Task<> RequestPermission() override { throw std::runtime_error("Out of order"); }
};
struct BrokenAnalytics final : SecondAnalytics {
    void Start() override { throw std::runtime_error("Out of order"); }
    void Log(const std::string&, const AnalyticsParameters&) override {}
    void SetProperty(const std::string&, const std::string&) override {}
    void SetUser(const std::string&) override {}
    // The task is never finished, so nothing may wait for it without a limit.
    Task<std::string> InstanceId() override { return Task<std::string>("InstanceId"); }
    void TrackPurchase(const std::string&, const std::string&, double, const std::string&, const std::string&) override {}
};

/// The start uses this filter for the name of a new guest, and fails.
struct BrokenWords final : WordFilter {
    bool HasBadWord(const std::string&) const override { return false; }
    std::string Replace(const std::string&) const override { throw std::runtime_error("Out of order"); }
};

TEST_F(StartTest, IfAStepOfTheStartFailsTheGameStopsLoadingAndThePlayerCanReportIt) {
    for (const bool isEarly : {true, false}) {
        // The service is replaced in the function that `Start` runs, so the game meets the broken
        // one from the beginning. Analytics fail at an early stage; the word filter fails only
        // when the new guest gets his name.
        Start([&] {
            if (isEarly) Services::Use<SecondAnalytics>(std::make_shared<BrokenAnalytics>());
            else Services::Use<WordFilter>(std::make_shared<BrokenWords>());
        });
        EXPECT_TRUE(waitForPopUp(DataIssues)) << isEarly;
        Wait(5);
        if (isEarly) { // the form must work before the tables have loaded
            EXPECT_TRUE(Ui::Type(part(DataIssues, "NameInputField").Path(), "Asha"));
            sendReport();
        }
        // After 5 s more the game must still not count as started: the failure has to stop the
        // start and not just be reported.
        EXPECT_FALSE(Globals::IsInitialised);
        EXPECT_NE(Faults.find("Out of order"), std::string::npos) << Faults;
        Faults.clear();
        End();
    }
}

TEST_F(StartTest, TheGameStartsEvenIfAdsAndNotificationsFail) {
    // The game can do without these three services. Unlike the broken services in the test above,
    // their exceptions must be logged and the start must go on.
    Start([] {
        Services::Use<Engine::Ads>(std::make_shared<BrokenAds>());
        Services::Use<Notifications>(std::make_shared<BrokenReminders>());
        Services::Use<Push>(std::make_shared<BrokenPush>());
    });
    EXPECT_TRUE(WaitFor(SectionType::Tutorial)) << Globals::CurrentLoadStep << "\n" << Faults;
    EXPECT_NE(Faults.find("Out of order"), std::string::npos) << "the exception of a broken service wasn't logged";
    Faults.clear();
}

TEST_F(StartTest, ATapDuringTheFirstTransitionCausesNoError) {
    Start();
    // The controller is created during the start, so there is nothing to listen to before.
    ASSERT_TRUE(Ui::StepUntil([] { return Globals::SectionController != nullptr; }));
    bool isFirst = true;
    On(Globals::SectionController->TransitionedToSection, [&](OrvaneFramework::ISection&) {
        // The transition that is requested here raises the same event again. `std::exchange`
        // returns true only the first time, which keeps the handler from calling itself over and
        // over.
        if (std::exchange(isFirst, false)) Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "a touch");
    });
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
    Wait(1);
    EXPECT_FALSE(shows(DataIssues));
}

TEST_F(StartTest, TheGameStartsEvenIfOutsideServicesNeverRespond) {
    // Each of these replies is awaited somewhere during the start. The tutorial can open only if
    // every such wait has a limit or doesn't hold up the start.
    for (const char* reply : {"app.check", "remote.fetch", "ads.ready", "notifications.permission"}) Script(reply, "never");
    Start();
    EXPECT_TRUE(WaitFor(SectionType::Tutorial));
}

TEST_F(StartTest, ALinkFromTheOtherEditionHasNoEffectIfMigrationIsDisabled) {
    for (const bool isPartner : {false, true}) {
        Edition::Set(false, isPartner);
        StartInMenu();
        // Tries the link without a question mark, with nothing after it, and with a complete id.
        // None of them may have an effect in either edition.
        for (const auto* id : {"", "?", "?AB12-CD34-EF56-GH78"}) {
            SCOPED_TRACE(id);
            App::OpenLink(Logic::EditionSettings::LinkScheme(Logic::EditionSettings::Which::Running) + "migration" + id);
            Wait(1);
            EXPECT_TRUE(App::OpenedUrls().empty()) << "a link has sent the player's id to another app, although migration is disabled";
            EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "a link has opened a pop-up, although migration is disabled";
            EXPECT_EQ(Globals::ProcessDeepLinkManager->PlayerID, "");
        }
        End();
    }
}

/// Returns the same text for every table.
struct OneText final : Engine::RemoteConfig {
    explicit OneText(std::string text) : Text(std::move(text)) {}
    const std::string Text;
    void Configure(double, double) override {}
    void SetDefaults(const std::map<std::string, std::string>&) override {}
    Task<> Fetch(double) override {
        const Task<> task("Fetch");
        // The task ends in a later step, as a real download would, and not before the caller has
        // received it. The lambda's copy and the returned task share their state, so finishing one
        // finishes the other.
        App::Post([task] { task.Finish(); });
        return task;
    }
    bool Activate() override { return true; }
    // Reports the text as a remote value, so the game treats it as downloaded and has to find out
    // by itself that it can't be used.
    Value Get(const std::string&) override { return {Source::Remote, Text}; }
};

TEST_F(StartTest, BuiltInTablesReplaceRemoteTablesThatCantBeRead) {
    // The texts range from something that isn't JSON, through a list without rows, to a row whose
    // id is a text instead of a number. A table can thus fail while it is parsed or when its rows
    // are read.
    for (const char* text : {"", "<html>Back soon!</html>", "[]", "[{\"ID\": \"x\"}]"}) {
        SCOPED_TRACE(text);
        Start([&] { Services::Use<Engine::RemoteConfig>(std::make_shared<OneText>(text)); });
        EXPECT_TRUE(WaitFor(SectionType::Tutorial));
        // Bad remote tables are expected now and then, so the game has to replace them without
        // logging a fault.
        EXPECT_EQ(Faults, "");
        Faults.clear();
        End();
    }
}

TEST_F(StartTest, TheTutorialCanBeSkippedOnlyInDevelopmentBuilds) {
    Set("debug.DisableTutorial", "true");
    // The setting that skips the tutorial stays on for both starts. Only the first argument
    // differs: true stands for a build for the store, which must ignore the setting.
    Edition::Set(true, false);
    Start();
    ASSERT_TRUE(WaitFor(SectionType::Tutorial)) << "a build for the app store has skipped the tutorial";
    End();
    Edition::Set(false, false);
    Start();
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
    // A player normally gets this bag in the tutorial, so skipping has to hand it out as well.
    EXPECT_TRUE(Globals::GachasManager->GachaSlotManager->HasGachaWaiting()) << "the tutorial's kit bag is missing after the tutorial was skipped";
}

TEST_F(StartTest, APlayerWhoHasLeftDuringTheTutorialKeepsHisIdIfADeveloperSkipsTheTutorial) {
    Set("debug.DisableTutorial", "true");
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    ASSERT_TRUE(Ui::StepUntil([&] { return !id().empty(); }));
    const auto before = id();
    // as if he had left after his first match
    Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::MainMenu_1_Bag_Wait, false, true);
    Wait(1);
    End();
    // The setting is still on, so this start skips the tutorial a second time, now for a player
    // who already has an id. Creating another player here would lose the first one's progress.
    Start();
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
    Wait(1);
    EXPECT_EQ(id(), before);
}

TEST_F(StartTest, BreadcrumbsAndExceptionsReachTheCrashReporter) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::Tutorial));
    const auto& reporter = static_cast<Engine::StandIns::AppServices&>(Services::Get<AppServices>());
    Tech::Log::Breadcrumb("bowler_select");
    ASSERT_FALSE(reporter.Breadcrumbs.empty());
    EXPECT_EQ(reporter.Breadcrumbs.back(), "bowler_select");

    static int dumps; // static, because the game still writes log lines after this test's variables are destroyed
    // A static variable keeps its value if the test is repeated in the same process, so the count
    // has to begin anew.
    dumps = 0;
    On(Console::Written, [](const LogLine& line) { dumps += line.Text.starts_with("[EngineExceptionHandler]"); });
    const auto before = reporter.Breadcrumbs.size();
    // Two exceptions in a row, so that the count below can tell one dump for both from one dump
    // for each.
    for (const char* text : {"The ball is gone", "The bat is gone"}) Console::Write(Tech::WendrockException(text));
    Wait(0.1f);
    EXPECT_EQ(dumps, 1) << "the last log lines weren't repeated exactly once after two exceptions";
    EXPECT_GE(reporter.Breadcrumbs.size(), before + 2);
    // `before` is the index of the first breadcrumb added by the exceptions, because it was the
    // length of the list until then.
    EXPECT_LE(reporter.Breadcrumbs.at(before).size(), 100u) << "a breadcrumb sent to the crash reporter is longer than 100 characters";
    Faults.clear();
}

TEST_F(StartTest, TimeInTheBackgroundDoesntCountAsLoadingTime) {
    // Phones report a pause and the loss of focus in different orders. Both orders are tried, and
    // must take the time away exactly once.
    for (const bool pauseComesFirst : {true, false}) {
        Start();
        // Waits for the first stage, so that the interruption falls into the time that is being
        // measured.
        ASSERT_TRUE(Ui::StepUntil([] { return !stages().empty(); }));
        pauseComesFirst ? App::Pause(true) : App::Focus(false);
        App::Step(1 / 60.f);
        pauseComesFirst ? App::Focus(false) : App::Pause(true);
        Clock::Advance(10);
        // In the second round the local time jumps ahead by 330 minutes. A measurement in local
        // time would be wrong by 5.5 hours.
        Clock::Set(Clock::UtcNow(), TimeSpan::FromMinutes(pauseComesFirst ? 0 : 330)); // the phone's time zone changes
        App::Pause(false);
        App::Step(1 / 60.f);
        App::Focus(true);
        ASSERT_TRUE(WaitFor(SectionType::Tutorial));
        // The pause alone lasts 10000 ms, so a result below 9000 proves that it was left out. The
        // next line catches the opposite mistake, a pause that is subtracted twice.
        EXPECT_LT(loadingMilliseconds(), 9000) << pauseComesFirst;
        EXPECT_GE(loadingMilliseconds(), 0);
        End();
    }
}

// ---- after a migration or a deletion

TEST_F(KnownPlayer, APlayerWhoHasMovedToTheOtherEditionIsLedThere) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    Logic::Saved<Logic::PlayerDataModel>()->Migrated = true;
    Globals::RemotePlayerData->SaveAsync();
    // Gives the save time to reach the web service, since the game is ended right afterwards and
    // the next start must find the mark.
    Wait(3);
    End();
    Start();
    // The manager of the pop-ups is created only during the start, so it has to be checked before
    // its current pop-up.
    ASSERT_TRUE(Ui::StepUntil([] { return Globals::PopUps && Globals::PopUps->CurrentPopUp; }, 30));
    Wait(1);
    PressButton("DownloadButtonB2");
    ASSERT_FALSE(App::OpenedUrls().empty());
    EXPECT_TRUE(App::OpenedUrls().back().ends_with("id=com.wendrock.tarvel")) << App::OpenedUrls().back();
    Wait(5);
    EXPECT_EQ(Logic::CurrentSectionType(), SectionType::None) << "this edition can still be played, although the player has migrated to the other edition";
}

TEST_F(KnownPlayer, APlayerBecomesANewGuestWhenHisAccountIsDeleted) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    const auto lastMoment = Clock::UtcNow() + TimeSpan::FromHours(1); // a request for the deletion stores this date in both saves
    Logic::SavedHere<Logic::LocalPlayerDataModel>()->AccountDeleteDate = lastMoment;
    Globals::LocalPlayerData->SaveAsync();
    Logic::Saved<Logic::PlayerDataModel>()->AccountDeleteDate = lastMoment;
    Globals::RemotePlayerData->SaveAsync();
    Wait(3);
    End();
    // This start comes before the date, which is an hour away, so the account must still be there.
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd)) << "the account was deleted before its date";
    End();
    // Two hours ahead and thus past the date that was set one hour after the test's beginning. The
    // next start has to delete the account.
    Clock::Jump(2 * 3600);
    Start();
    ASSERT_TRUE(WaitFor(SectionType::Tutorial));
    EXPECT_NE(name(), knownName);
    EXPECT_FALSE(Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID());
}

TEST_F(StartTest, NewKitBagsAreSavedAfterAnAccountWasDeletedWhileTheGameIsRunning) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::Tutorial));
    // The deletion is a coroutine that continues as the app is stepped, so it has to be wrapped in
    // an object and given time to end.
    Tech::New<Tech::Coroutine>(Globals::DeleteSaveData());
    Wait(2);
    EXPECT_TRUE(Files::Exists("LocalPlayerData.sav")) << "the new guest has no save";
    EXPECT_EQ(Globals::GachasManager->GachaDataModel, Logic::Saved<Logic::GachaDataModel>())
        << "the manager still uses the deleted save, so new kit bags would be lost";
}

TEST_F(KnownPlayer, ADeletedAccountsIdIsRemovedFromAnalyticsAndCrashReporter) {
    Start();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    Wait(0.1f); // until the start has ended
    const auto player = id();
    const auto& reporter = static_cast<Engine::StandIns::AppServices&>(Services::Get<AppServices>());
    // Checked before the deletion too. Otherwise the empty ids at the end could also mean that no
    // id was ever set.
    EXPECT_EQ(reporter.User, player);
    EXPECT_EQ(AnalyticsService().User, player);
    Tech::New<Tech::Coroutine>(Globals::DeleteSaveData());
    Wait(2);
    EXPECT_EQ(reporter.User, "");
    EXPECT_EQ(AnalyticsService().User, "");
}

// ---- after a kill

/// Starts the game; called in a child process. Returns 1 if no screen opens, 2 if the player has another name, otherwise 0.
int startElsewhere(const std::string& expectedName) {
    Host::StartServices();
    Host::StartGame();
    if (!Ui::StepUntil(GameTest::HasStarted, 60)) return 1;
    return Logic::Saved<Logic::PlayerDataModel>()->PlayerName == expectedName ? 0 : 2;
}

/// Starts the game and saves in each frame; called in a child process. Kills the process before its `last`-th step of writing files. Returns only if
/// there were fewer steps within a minute.
int saveUntilKilled(int last) {
    // The lambda counts down its own copy of `last`, and leaves out steps that only read. With
    // `last` = 1 the process dies before its first step of writing. SIGKILL can't be caught, so
    // nothing is flushed or tidied up, just as when the system kills an app.
    Files::OnStep([last](std::string_view step, const std::string&) mutable {
        if (step != "read" && --last == 0) ::raise(SIGKILL);
    });
    Host::StartServices();
    Host::StartGame();
    // 60 * 60 frames of 1/60 s make one minute in the game. Saving in each frame keeps files being
    // written for the whole time, so a high `last` is reached as well.
    for (int frame = 0; frame < 60 * 60; ++frame) {
        if (GameTest::HasStarted()) {
            Globals::LocalPlayerData->SaveAsync();
            Globals::RemotePlayerData->SaveAsync();
        }
        App::Step(1 / 60.f);
    }
    return 0;
}

/// Runs `work` in a child process. Returns its result; if a signal has killed the process, 100 plus the signal's number.
int resultInChild(const std::function<int()>& work) {
    const pid_t child = ::fork();
    // `_exit` ends the child without running the exit handlers or flushing the buffers that it has
    // inherited from the test program. With a normal return, the child would go on with the
    // remaining tests.
    if (child == 0) ::_exit(work());
    int status = 0;
    ::waitpid(child, &status, 0);
    // A kill by SIGKILL, whose number is 9, gives 109. The results of the functions above stay
    // below 100, so the two can't be confused.
    return WIFEXITED(status) ? WEXITSTATUS(status) : 100 + WTERMSIG(status);
}

/// A file is written in five steps, from "open" to "flush folder". So each kill interrupts another file, at the next of these steps.
TEST_F(KnownPlayer, TheGameStartsNoMatterWhenThePreviousStartWasKilled) {
    const auto kills = static_cast<int>(KillsWanted("START_KILLS", 5));
    for (int i = 0; i < kills; ++i) {
        // With five steps for each file, the kills come before steps 1, 7, 13, 19 and 25: step 1
        // of the first file, step 2 of the second, and so on to step 5 of the fifth. A factor of 5
        // would hit the same step each time.
        ASSERT_EQ(resultInChild([&] { return saveUntilKilled(1 + 6 * i); }), 100 + SIGKILL);
        // The check runs in a child as well, so the test program's own state stays as it was and
        // every start reads only the files. These are kept between the rounds, so damage from
        // several kills can add up.
        ASSERT_EQ(resultInChild([&] { return startElsewhere(knownName); }), 0) << "after " << i + 1 << " kills";
    }
}

}
