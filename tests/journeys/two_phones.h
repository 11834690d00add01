#pragma once
#include "engine/core/services.h"
#include "engine/services/stand_ins.h"
#include "logic/account/account_change.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "standins/web_server.h"
#include "standins/web_service.h"
#include "tech/general/log.h"
#include "tests/journeys/game_fixture.h"
#include <fstream>
#include <iostream>
#include <sys/wait.h>
#include <thread>

/// One player who uses several phones, with a web service that is reached over a socket. Each test also fails if a secret appears in a log, a report
/// or the analytics.
struct TwoPhones : GameTest {
    using Status = ::StandIns::WebService::Status;
    /// Nothing responds at this address, as if the phone had no connection.
    static constexpr const char* Nowhere = "http://127.0.0.1:1";
    static constexpr const char* AdvertisingId = "38400000-8cf0-11bd-b23e-10b96e40000d";

    TwoPhones() {
        Engine::Device().Platform = Engine::Platform::Android; // analytics are sent only on phones
        Engine::Config::Set(AddressSetting, address());
        On(Engine::Console::Written, [this](const Engine::LogLine& line) { Heard += line.Text + "\n"; });
        _eachFrame = Engine::App::During(Engine::Phase::End, [this, log = std::make_shared<LogRecorder>(Heard)](float) {
            Tech::Log::Intitialise(log); // in each frame, because each start of the game installs its own logger
            if (!_knowsAddress && Logic::MetaData::Instance && Logic::MetaData::Instance->ParsedConstantData) {
                Logic::LumbrookRemoteDataWebRequestHelper::Initialise(); // the game does this once per process, but the edition may have changed
                _knowsAddress = true;
            }
            if (Engine::App::KeepsRealTime()) std::this_thread::sleep_for(std::chrono::milliseconds(2)); // sockets need real time
        });
    }
    ~TwoPhones() override {
        Engine::Edition::Set(false, false);
        reach(Engine::Config::Get("web_service.development_url")); // later tests reach the web service without a socket
        leave();
        expectNoSecrets();
        Tech::Log::Intitialise(std::make_shared<Tech::EngineLogger>());
        Engine::App::Use({});
    }

    // ---- several phones

    /// Ends the game and switches to the given phone. Each phone has its own data folder, which keeps its files.
    void take(const std::string& phone) {
        leave();
        std::filesystem::create_directories(_home + "/" + phone);
        Engine::Files::SetDataFolder(_home + "/" + phone);
    }
    /// Plays on another phone while this one is paused. `play` runs in a child process, so the variables that it changes keep their values in this
    /// process.
    void meanwhile(const std::string& phone, const std::function<void()>& play) {
        // while a download is running, returning to the app reloads the save only in the background
        ASSERT_TRUE(happens([] { return !Logic::RemoteDataBackgroundLoader::IsDownloading(); }));
        Engine::App::Pause(true);
        besideThisOne(phone, play);
    }
    /// Like `meanwhile`, but doesn't pause this phone.
    void besideThisOne(const std::string& phone, const std::function<void()>& play) {
        ASSERT_FALSE(HasFailure());
        letThreadsRest();
        const pid_t other = ::fork();
        if (other == 0) {
            Engine::App::Pause(false);
            take(phone);
            play();
            leave();
            expectNoSecrets();
            if (HasFailure()) std::cout << lastHeard() << std::flush;
            ::_exit(HasFailure() ? 1 : 0);
        }
        int status = 0;
        ::waitpid(other, &status, 0);
        ASSERT_EQ(status, 0) << "a check has failed on the phone " << phone;
    }
    /// Resumes the paused game on this phone after `seconds`. After more than 30 s, the game reloads the save.
    static void comeBack(double seconds) {
        Engine::Clock::Advance(seconds);
        Engine::App::Pause(false);
    }

    // ---- starting the game

    /// Like `GameTest::StartInMenu`, but the web service also knows that the cup was announced. Otherwise, the menu could announce the cup at any
    /// time after a reload or on another phone, and the announcement would cover what the test needs.
    void StartInMenu() {
        GameTest::StartInMenu();
        const auto cup = [] { return Logic::Saved<Logic::CampaignDataModel>(); };
        for (int tries = 0; tries < 5; ++tries) { // a load that began before the save replaces the models once more
            cup()->BeginRunningCampaign();
            cup()->HasShownInitialCampaignLaunch = true;
            save();
            const auto load = Logic::Globals::RemotePlayerData->LoadAsync();
            ASSERT_TRUE(happens([&] { return load->IsDeleted(); }));
            if (cup()->HasPlayerSeenCampaign()) return;
        }
        FAIL() << "the service hasn't stored that the cup was announced";
    }
    /// Starts the game on a new phone, up to its first lesson.
    void begin() {
        Start();
        ASSERT_TRUE(appears("WendrockIntro"));
    }
    /// Starts a game in the menu of a new phone, and saves it. Returns the player's id.
    std::string playOn(const std::string& phone, int ownedCoins = 4321) {
        take(phone);
        StartInMenu();
        coins() = ownedCoins;
        save();
        return id();
    }
    /// Starts a game in the menu of a new phone, signs in, and saves the game. Returns the player's id.
    std::string signInOn(const std::string& phone) {
        take(phone);
        StartInMenu();
        signInAtSettings();
        save();
        return id();
    }
    /// Starts the game on a new phone, where the player signs in and loads his save.
    void goOnHere() {
        begin();
        PressWhenShown("SocialLoginButton");
        PressWhenShown("AccountFoundAcceptButton");
        ASSERT_TRUE(menuOpens());
    }
    /// Like `goOnHere`. The player then plays until he has `amount` coins.
    void goOnHereWithCoins(std::int64_t amount) {
        goOnHere();
        coins() = amount;
        save();
    }
    /// Starts the game on a phone that has the player's save.
    void continueGame() {
        Start();
        ASSERT_TRUE(menuOpens());
    }

    // ---- waiting

    /// Runs frames until `event` returns true, but for at most `seconds`. The message of a failure shows what is on the screen.
    static testing::AssertionResult happens(const std::function<bool()>& event, float seconds = 60) {
        if (Engine::Ui::StepUntil(event, seconds)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << "The screen shows:\n" << Engine::Ui::Read();
    }
    /// `object`: name or path of an object on the screen.
    static testing::AssertionResult appears(const std::string& object, float seconds = 60) {
        return happens([&] { return IsShown(object); }, seconds);
    }
    static testing::AssertionResult appears(Logic::PopUpScreenType popUp, float seconds = 60) {
        return happens([&] { return isOpen(popUp); }, seconds);
    }
    static testing::AssertionResult menuOpens() {
        return happens([] { return WaitFor(Logic::SectionType::FrontEnd, 0); }); // 0: checks without waiting
    }
    static bool isOpen(Logic::PopUpScreenType popUp) { return Logic::Globals::PopUps && Logic::Globals::PopUps->IsShowing(popUp); }

    // ---- the player's save

    static std::string name() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }
    static std::string id() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID; }
    /// Returns whether this phone has a player id. Can be called before the game has loaded.
    static bool hasId() { return Logic::Globals::LocalPlayerData && Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID(); }
    static std::int64_t& coins() { return Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value; }
    /// Waits until the web service has confirmed the save.
    static void save() {
        const auto save = Logic::Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(happens([&] { return save->IsDeleted() && !Logic::Globals::RemotePlayerData->HasBackUpFile(); }));
    }
    /// In the pop-up that asks the player which save to keep, chooses "Current" (this phone's) or "Other".
    static void choose(const std::string& save) { PressWhenShown(SaveButton(save)); }

    // ---- connection

    std::string address() const { return "http://127.0.0.1:" + std::to_string(_server.Port()); }
    /// From now on, requests to the web service go to this address.
    static void reach(const std::string& address) {
        Engine::Config::Set(AddressSetting, address);
        Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
    }
    /// For `AnswerAt`: requests fail after `seconds`, as on a bad network.
    static Engine::Http::Handler noReply(float seconds = 0) {
        return [seconds](const Engine::HttpRequest&) { return Engine::HttpReply{Engine::HttpOutcome::NoConnection, 0, {}, seconds}; };
    }
    /// The player earns coins while he has no connection. When the connection returns, the save with these coins is still unsent.
    void earnOffline(std::int64_t earned) const {
        reach(Nowhere);
        coins() += earned;
        Logic::Globals::RemotePlayerData->SaveAsync();
        Wait(1);
        ASSERT_TRUE(Logic::Globals::RemotePlayerData->HasBackUpFile());
        reach(address());
    }
    /// Presses "Retry" in the pop-up about the missing connection.
    static void retry() {
        Wait(31); // the button is locked for 30 s
        PressWhenShown("WendrockMain/ScreenCanvas/ServerIssuesPopup/Panel/Footer/RetryButton");
    }

    // ---- screens

    static void returnToMenu() { Logic::Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "TwoPhones"); }
    static void closePopUps() {
        while (Logic::Globals::PopUps->CurrentPopUp) Logic::Globals::PopUps->DismissCurrentPopup();
        Wait(0.5f);
    }
    static void openSettings() { ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::Settings)); }

    // ---- sign-ins; the settings must be open, except for `signInAtSettings`

    /// False during a sign-in or a migration, and while the player chooses between two saves.
    static bool isSettled() { return !Logic::AccountChange::IsUnderWay(); }
    static bool isShownAsSignedIn() { return IsShown("SocialLogoutButton") && IsShown("SignedInDisplay"); }
    static bool isSignedIn() { return isShownAsSignedIn() && isSettled(); }
    static bool hasSignInFailed() { return isSettled() && isOpen(Logic::PopUpScreenType::OKError); }
    static void signInAtSettings() {
        openSettings();
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens(isSignedIn));
    }
    static void signInAtGamesService() {
        PressWhenShown("GamesServiceLoginButton");
        ASSERT_TRUE(happens([] { return IsShown("GamesServiceLogoutButton") && isSettled(); }));
    }
    /// Signs in with an account whose save belongs to `player`, and chooses this save.
    static void switchTo(const std::string& player) {
        PressWhenShown("SocialLoginButton");
        choose("Other");
        ASSERT_TRUE(happens([&] { return id() == player && isSignedIn(); }));
        save();
    }

    // ---- migration to the partner's edition

    /// With this link, the partner's edition asks the standard edition for the player's id.
    static constexpr const char* RequestLink = "wendrocktarveldev://migration";
    /// With this link, the standard edition replies.
    static std::string replyLink(const std::string& player) { return "wendrocktarvelkesudev://migration?" + player; }
    /// From now on, players can migrate to the partner's edition. `hasBoth`: both editions are installed. `hasEndDate`: the standard edition
    /// announces at its start that it will be closed.
    void enableMigration(bool hasBoth, bool hasEndDate = false) {
        const std::string endDate = R"(, {"ID": 26, "Name": "migration_end_date", "Data": "31/12/2099"})";
        Script("remote.constants", R"([{"ID": 25, "Name": "migration_active", "Data": "TRUE"})" + (hasEndDate ? endDate : "") + "]");
        Engine::App::Use(
            {.OpenUrl = [this](const std::string& url) { Opened = url; }, .IsInstalled = [hasBoth](const std::string&) { return hasBoth; }});
    }
    void disableMigration() { Script("remote.constants", ""); }
    /// From now on, phones have the partner's edition, and players can migrate to it. `hasBoth`: both editions are installed.
    void usePartnerEdition(bool hasBoth) {
        Engine::Edition::Set(false, true);
        enableMigration(hasBoth);
    }
    /// Begins the migration in the first lesson of the partner's edition. The standard edition opens and sends back the id of `player`.
    void requestMigration(const std::string& player) const {
        EXPECT_FALSE(IsShown("SocialLoginPanel")) << "the lesson offers a sign-in together with the migration";
        PressWhenShown("DeepLinkButton");
        EXPECT_EQ(Opened, RequestLink);
        BeAway(0);
        Engine::App::OpenLink(replyLink(player));
    }
    static std::string migrationQuestion() {
        return TextOf("WendrockMain/ScreenCanvas/PopUp/UserMigrationPopup/Panel/Body/Content/AccountFoundPanel/Message");
    }
    /// Starts the partner's edition on a phone that also has the standard edition, and moves `player` there.
    void migrate(const std::string& player) {
        usePartnerEdition(true);
        begin();
        requestMigration(player);
        ASSERT_TRUE(appears("DoMigrationButton"));
        EXPECT_EQ(migrationQuestion(), Engine::Language::Get("migration_found")) << "a new player was warned about the loss of his game";
        PressWhenShown("DoMigrationButton");
    }

    // ---- logs

    std::string lastHeard() const { return "The last lines of its log:\n" + Heard.substr(Heard.size() - std::min<std::size_t>(Heard.size(), 5000)); }

    /// Contents of the game's log, the match log and the crash reports.
    std::string Heard;
    std::vector<std::string> Secrets{"asha@mail.example", "stand-in-secret", "access_token", "://migration", AdvertisingId};
    /// The last link that the game has opened.
    std::string Opened;

    ::StandIns::WebService Service{":memory:", Engine::Config::Get("web_service.salt"), Engine::Config::Get("web_service.authorisation")};

private:
    static constexpr const char* AddressSetting = "web_service.address";

    /// Records the game's log, including verbose lines. Errors aren't among them: they go directly to the engine's console.
    struct LogRecorder final : Tech::EngineLogger {
        explicit LogRecorder(std::string& heard) : _heard(heard) {}
        void Info(const std::string& message, const std::string& filter, bool isVerbose) override {
            _heard += message + "\n";
            EngineLogger::Info(message, filter, isVerbose);
        }
        void Warning(const std::string& message, const std::string& filter, bool isVerbose) override {
            _heard += message + "\n";
            EngineLogger::Warning(message, filter, isVerbose);
        }

    private:
        std::string& _heard;
    };

    /// Ends the game, and records what it has reported.
    void leave() {
        if (!Logic::Globals::LocalPlayerData) return;
        Heard += Logic::SavedHere<Logic::LocalPlayerDataModel>()->LastMatchLogs;
        const auto& reports = dynamic_cast<Engine::StandIns::AppServices&>(Engine::Services::Get<Engine::AppServices>());
        for (const auto* lines : {&reports.Breadcrumbs, &reports.Reports})
            for (const auto& line : *lines) Heard += line + "\n";
        collect(Engine::Services::Get<Engine::HostedAnalytics>());
        collect(Engine::Services::Get<Engine::SecondAnalytics>());
        const auto& attribution = dynamic_cast<Engine::StandIns::Attribution&>(Engine::Services::Get<Engine::Attribution>());
        for (const auto& event : attribution.Events) collect(event);
        End();
        _knowsAddress = false;
    }
    template <class TAnalytics> void collect(TAnalytics& analytics) {
        const auto& told = dynamic_cast<Engine::StandIns::AnalyticsOf<TAnalytics>&>(analytics);
        for (const auto& event : told.Events) collect(event);
        for (const auto& [key, value] : told.Properties) _analysed += key + " " + value + "\n";
    }
    void collect(const Engine::StandIns::LoggedEvent& event) {
        _analysed += event.Name;
        for (const auto& [key, value] : event.Parameters)
            if (const auto* text = std::get_if<std::string>(&value)) _analysed += " " + key + " " + *text;
        _analysed += "\n";
    }
    void expectNoSecrets() const {
        EXPECT_NE(Heard.find("RemoteSavePlayerData => End save"), Heard.npos)
            << "the log of this test is incomplete, so it can't be searched for secrets";
        for (const auto& secret : Secrets) {
            EXPECT_EQ(around(secret, Heard), "");
            EXPECT_EQ(around(secret, _analysed), "");
        }
    }
    /// Returns the secret with the text around it; "" if `text` doesn't contain the secret.
    static std::string around(const std::string& secret, const std::string& text) {
        const auto at = text.find(secret);
        return at == text.npos ? "" : text.substr(at > 100 ? at - 100 : 0, 200);
    }

    /// Waits until the web service's threads are idle. If one of them held the memory allocator's lock during `fork`, the child process would wait
    /// for this lock forever.
    static void letThreadsRest() {
        const auto isAtWork = [](const std::filesystem::path& thread) {
            std::string state;
            std::getline(std::ifstream(thread / "stat"), state);
            return thread.filename() != std::to_string(::getpid()) && state.find(") S ") == state.npos;
        };
        for (int quiet = 0; quiet < 10; ++quiet) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
                if (isAtWork(thread.path())) quiet = 0;
        }
    }

    const std::string _home = Engine::Files::DataFolder();
    ::StandIns::WebServer _server{Service, 0};
    Engine::Ref<void> _eachFrame;
    bool _knowsAddress = false;
    std::string _analysed;
};
