// Tests one player who uses several phones, with a web service that is reached over a socket. His progress must be available on each phone, and no
// secret may appear in any log.
#include "engine/core/services.h"
#include "engine/core/services/sign_in.h"
#include "engine/services/stand_ins.h"
#include "engine/ui/text.h"
#include "host/robot.h"
#include "logic/account/account_change.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/account/remote_user_migration.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "standins/web_server.h"
#include "standins/web_service.h"
#include "tech/general/log.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/purchases.h"
#include "view/platform/apple_user_login.h"
#include "view/platform/social_friend_handler.h"
#include <fstream>
#include <regex>
#include <sys/wait.h>
#include <thread>

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;
namespace Fakes = Engine::StandIns;

namespace {

/// Records the game's log, including verbose lines. Errors aren't among them: they go directly to the engine's console.
struct Listening final : Tech::EngineLogger {
    explicit Listening(std::string& heard) : _heard(heard) {}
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

struct TwoPhones : GameTest {
    static constexpr const char *Address = "web_service.address", *Constants = "script.remote.constants";
    /// Nothing responds at this address, as if the phone had no connection.
    static constexpr const char* Nowhere = "http://127.0.0.1:1";

    TwoPhones() {
        Device().Platform = Platform::Android; // analytics are sent only on phones
        Config::Set(Address, address());
        On(Console::Written, [this](const LogLine& line) { Heard += line.Text + "\n"; });
        _pace = App::During(Phase::End, [this, log = std::make_shared<Listening>(Heard)](float) {
            Tech::Log::Intitialise(log); // in each frame, because each start of the game installs its own logger
            if (!_knowsAddress && Logic::MetaData::Instance && Logic::MetaData::Instance->ParsedConstantData) { // once in each start
                Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
                _knowsAddress = true;
            }
            if (App::KeepsRealTime()) std::this_thread::sleep_for(std::chrono::milliseconds(2)); // sockets need real time
        });
    }
    ~TwoPhones() override {
        Edition::Set(false, false);
        Config::Set(Address, Config::Get("web_service.development_url"));
        Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
        leave();
        expectNoSecrets();
        Tech::Log::Intitialise(std::make_shared<Tech::EngineLogger>());
        App::Use({});
    }

    /// Checks that no secret appears in the logs, reports and analytics recorded so far.
    void expectNoSecrets() const {
        EXPECT_NE(Heard.find("RemoteSavePlayerData => End save"), Heard.npos)
            << "the log of this test is incomplete, so it can't be searched for secrets";
        for (const auto& secret : Secrets) {
            EXPECT_EQ(around(secret, Heard), "");
            EXPECT_EQ(around(secret, _analysed), "");
        }
    }

    /// Plays on another phone while this one is paused. `play` runs in a child process, so the variables that it changes keep their values in this
    /// process.
    template <class TPlay> void meanwhile(const std::string& phone, TPlay play) {
        // while a download is running, returning to the app reloads the save only in the background
        ASSERT_TRUE(StepUntil([] { return !Logic::RemoteDataBackgroundLoader::IsDownloading(); }, 60));
        App::Pause(true);
        besideThisOne(phone, play);
    }
    /// Like `meanwhile`, but doesn't pause this phone. If the player returns after a pause of more than 30 s, the game reloads the save.
    template <class TPlay> void besideThisOne(const std::string& phone, TPlay play) {
        ASSERT_FALSE(HasFailure());
        letThreadsRest();
        const pid_t other = ::fork();
        if (other == 0) {
            App::Pause(false);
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
    std::string lastHeard() const { return "The last lines of its log:\n" + Heard.substr(Heard.size() - std::min<std::size_t>(Heard.size(), 5000)); }
    /// Resumes the paused game on this phone after `seconds`.
    static void comeBack(double seconds) {
        Clock::Advance(seconds);
        App::Pause(false);
    }

    /// Ends the game and switches to the given phone. Each phone has its own data folder, which keeps its files.
    void take(const std::string& phone) {
        leave();
        std::filesystem::create_directories(_home + "/" + phone);
        Files::SetDataFolder(_home + "/" + phone);
    }
    void leave() {
        if (!Globals::LocalPlayerData) return;
        Heard += Logic::SavedHere<Logic::LocalPlayerDataModel>()->LastMatchLogs;
        const auto& reports = dynamic_cast<Fakes::AppServices&>(Services::Get<AppServices>());
        for (const auto* lines : {&reports.Breadcrumbs, &reports.Reports})
            for (const auto& line : *lines) Heard += line + "\n";
        collect(Services::Get<HostedAnalytics>());
        collect(Services::Get<SecondAnalytics>());
        for (const auto& event : dynamic_cast<Fakes::Attribution&>(Services::Get<Attribution>()).Events) collect(event);
        End();
        _knowsAddress = false;
    }

    /// From now on, requests to the web service go to this address.
    static void reach(const std::string& address) {
        Config::Set(Address, address);
        Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
    }
    static std::string name() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }
    static std::string id() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID; }
    static std::int64_t& coins() { return Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value; }
    /// Returns the player's wallet, cards, kit bags, league and statistics as text.
    static std::string belongings() {
        return *Logic::RemoteSavePlayerDataCache().BuildSetRequest({Logic::Saved<Logic::WalletDataModel>(), Logic::Saved<Logic::CardsDataModel>(),
                                                                    Logic::Saved<Logic::GachaDataModel>(), Logic::Saved<Logic::LeagueDataModel>(),
                                                                    Logic::Saved<Logic::StatsDataModel>()},
                                                                   "");
    }
    static void save() {
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(StepUntil([&] { return save->IsDeleted() && !Globals::RemotePlayerData->HasBackUpFile(); }, 60));
    }
    /// The player earns coins while he has no connection. When the connection returns, the save with these coins is still unsent.
    void earnOffline(std::int64_t earned) const {
        reach(Nowhere);
        coins() += earned;
        Globals::RemotePlayerData->SaveAsync();
        Wait(1);
        ASSERT_TRUE(Globals::RemotePlayerData->HasBackUpFile());
        reach(address());
    }
    /// Waits for the pop-up about the missing connection, and retries with a connection.
    void retryOnline() const {
        ASSERT_TRUE(StepUntil([] { return IsShown("ServerIssuesPopup"); }, 60)) << Ui::Read();
        reach(address());
        Wait(31); // the retry button is locked for 30 s
        PressWhenShown("WendrockMain/ScreenCanvas/ServerIssuesPopup/Panel/Footer/RetryButton");
    }
    /// Does what the game does at the end of a new player's first match.
    static void endFirstMatch() {
        Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Match_Complete, false, true);
        Globals::AssignPlayerIDDoRemoteSaveGlobals(true);
    }
    /// Chooses the save that the player wants to keep: "Current" (this phone's) or "Other".
    static void choose(const std::string& game) { PressWhenShown(SaveButton(game)); }
    static bool playUntil(Host::Robot& robot, const std::function<bool()>& isEnough) {
        for (int frame = 0; frame < 60 * 900 && !isEnough(); ++frame) {
            robot.Step();
            App::Step(1 / 60.f);
        }
        return isEnough();
    }
    static void closePopUps() {
        while (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
        Wait(0.5f);
    }
    static void openSettings() { ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::Settings)); }
    static bool isShownAsSignedIn() { return IsShown("SocialLogoutButton") && IsShown("SignedInDisplay"); }
    static void signInAtSettings() {
        openSettings();
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil([] { return IsShown("SocialLogoutButton") && isSettled(); }, 60)) << Ui::Read();
    }
    /// The player must be at the settings.
    static void signInAtGamesService() {
        PressWhenShown("GamesServiceLoginButton");
        ASSERT_TRUE(StepUntil([] { return IsShown("GamesServiceLogoutButton") && isSettled(); }, 60)) << Ui::Read();
    }
    /// From now on, players can migrate to the partner's edition. `hasBoth`: both editions are installed. `hasEndDate`: the standard edition
    /// announces at its start that it will be closed.
    void enableMigration(bool hasBoth, bool hasEndDate = false) {
        const std::string endDate = R"(, {"ID": 26, "Name": "migration_end_date", "Data": "31/12/2099"})";
        Set(Constants, R"([{"ID": 25, "Name": "migration_active", "Data": "TRUE"})" + (hasEndDate ? endDate : "") + "]");
        App::Use({.OpenUrl = [this](const std::string& url) { Opened = url; }, .IsInstalled = [hasBoth](const std::string&) { return hasBoth; }});
    }
    /// From now on, phones have the partner's edition, and players can migrate to it. `hasBoth`: both editions are installed.
    void usePartnerEdition(bool hasBoth) {
        Edition::Set(false, true);
        enableMigration(hasBoth);
    }
    /// Begins the migration in the first lesson of the partner's edition. The standard edition opens and sends back the player id `who`.
    void goOver(const std::string& who) const {
        EXPECT_FALSE(IsShown("SocialLoginPanel"));
        PressWhenShown("DeepLinkButton");
        EXPECT_EQ(Opened, "wendrocktarveldev://migration");
        App::Pause(true);
        App::Pause(false);
        App::OpenLink("wendrocktarvelkesudev://migration?" + who);
    }
    static std::string migrationQuestion() {
        return Scenes::Find("WendrockMain/ScreenCanvas/PopUp/UserMigrationPopup/Panel/Body/Content/AccountFoundPanel/Message").Get<Text>()->Value();
    }
    /// Tells the web service that the player has moved to the partner's edition, as that edition does.
    static void reportMove() {
        const auto report = Logic::RemoteDataWebRequestHelper::MakeSetRequestAsync("{\"PlayerId\":\"" + id() + "\"}",
                                                                                   Logic::RemoteUserMigration::MigrationAPIName, true);
        ASSERT_TRUE(StepUntil([&] { return report->IsDeleted(); }, 10));
        ASSERT_EQ(report->Value.Result, Logic::RemoteDataResult::Success);
    }
    std::string address() const { return "http://127.0.0.1:" + std::to_string(_server.Port()); }
    static bool isSettled() { return !Logic::AccountChange::IsUnderWay(); }

    /// Here, the service answers only after some frames, so a load may undo that the cup counts as announced. The announcement would later cover
    /// something else. Ends when the service has stored it.
    void StartInMenu() {
        GameTest::StartInMenu();
        const auto isAnnounced = []() -> bool& { return Logic::Saved<Logic::CampaignDataModel>()->HasShownInitialCampaignLaunch; };
        for (int tries = 0; tries < 5; ++tries) {
            isAnnounced() = true;
            save();
            const auto load = Globals::RemotePlayerData->LoadAsync();
            ASSERT_TRUE(StepUntil([&] { return load->IsDeleted(); }, 60));
            if (isAnnounced()) return;
        }
        FAIL() << "the service hasn't stored that the cup was announced";
    }

    /// Starts the game on a new phone, up to its first lesson.
    void begin() {
        Start();
        ASSERT_TRUE(StepUntil([] { return IsShown("WendrockIntro"); }, 60)) << Ui::Read();
    }

    static void endFirstLesson() {
        PressWhenShown("WendrockMain/ScreenCanvas/Screens/Default/TutorialGameScreen/WendrockIntro/StateButton");
        EXPECT_EQ(Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState, Logic::OnBoardingStates::PracticeRightHit);
    }

    /// Starts the partner's edition on a phone that also has the standard edition, and moves `player` there.
    void migrate(const std::string& player) {
        usePartnerEdition(true);
        begin();
        goOver(player);
        ASSERT_TRUE(StepUntil([] { return IsShown("DoMigrationButton"); }, 60)) << Ui::Read();
        EXPECT_EQ(migrationQuestion(), Language::Get("migration_found")) << "a new player was warned about the loss of his game";
        PressWhenShown("DoMigrationButton");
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
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    }

    /// Contents of the game's log, the match log and the crash reports.
    std::string Heard;
    std::vector<std::string> Secrets{"asha@mail.example", "stand-in-secret", "access_token", "://migration", AdvertisingId};
    static constexpr const char* AdvertisingId = "38400000-8cf0-11bd-b23e-10b96e40000d";
    /// The last link that the game has opened.
    std::string Opened;

    ::StandIns::WebService Service{":memory:", Config::Get("web_service.salt"), Config::Get("web_service.authorisation")};

private:
    template <class TAnalytics> void collect(TAnalytics& analytics) {
        const auto& told = dynamic_cast<Fakes::AnalyticsOf<TAnalytics>&>(analytics);
        for (const auto& event : told.Events) collect(event);
        for (const auto& [key, value] : told.Properties) _analysed += key + " " + value + "\n";
    }
    void collect(const Fakes::LoggedEvent& event) {
        _analysed += event.Name;
        for (const auto& [key, value] : event.Parameters)
            if (const auto* text = std::get_if<std::string>(&value)) _analysed += " " + key + " " + *text;
        _analysed += "\n";
    }
    static std::string around(const std::string& secret, const std::string& text) {
        const auto at = text.find(secret);
        return at == text.npos ? "" : text.substr(at > 100 ? at - 100 : 0, 200);
    }

    const std::string _home = Files::DataFolder();
    ::StandIns::WebServer _server{Service, 0};
    Ref<void> _pace;
    bool _knowsAddress = false;
    std::string _analysed;
};

/// The parameter is the index of a moment. Each moment is a separate test, so that the tests can run at the same time.
struct LeavingThePhone : TwoPhones, testing::WithParamInterface<int> {
    static constexpr int Moments = 11;
};
}

TEST_F(TwoPhones, APlayerCanContinueOnANewPhoneAndThenOnTheOldOne) {
    take("old");
    StartInMenu();
    Host::Robot robot(20, 2); // an event and a match
    robot.DoChores();         // so that he also gets items that a match and an event don't give
    ASSERT_TRUE(playUntil(robot, [&] { return robot.IsOver(); }));
    Wait(2);
    closePopUps(); // closes pop-ups of the menu, such as his new place in the league
    Script("social.name", "🏏 Asha Verma");
    signInAtSettings();
    Script("social.name", "Asha Verma");
    save();
    const auto player = id(), called = name(), owned = belongings();
    const auto before = coins();
    EXPECT_EQ(called, "Asha");
    EXPECT_EQ(Logic::Saved<Logic::StatsDataModel>()->TotalMatches, 1u);
    EXPECT_GT(Logic::Saved<Logic::CardsDataModel>()->OwnedCards.size(), 8u) << "the automatic player has won no new card";

    meanwhile("new", [&] {
        goOnHere();
        EXPECT_EQ(id(), player);
        EXPECT_EQ(name(), called);
        EXPECT_EQ(belongings(), owned);
        coins() += 77;
        save();
    });
    comeBack(60);
    ASSERT_TRUE(StepUntil([&] { return coins() == before + 77; }, 60)) << coins() - before;
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60));
    coins() += 5;
    save();

    take("old");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60));
    EXPECT_EQ(coins(), before + 82);
}

static void openStore() {
    ASSERT_TRUE(GameTest::WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    ASSERT_TRUE(BuyingTest::Settle());
}

TEST_F(TwoPhones, PurchasesOnAPhoneSurviveChangesOnAnOpenTablet) {
    signInOn("tablet");
    const auto before = Wares::Gems().Has();
    std::int64_t bought = 0;
    const auto change = [] { // the tablet saves other changes, and the player chooses to keep the tablet's save
        coins() += 5;
        Globals::RemotePlayerData->SaveAsync();
        choose("Current");
        ASSERT_TRUE(StepUntil([] { return !Globals::RemotePlayerData->HasBackUpFile(); }, 60));
    };
    besideThisOne("phone", [&] {
        goOnHere();
        openStore();
        for (const auto& ware : {Wares::Gems(), Wares::Offer()}) {
            ASSERT_TRUE(BuyingTest::Buy(ware));
            ASSERT_TRUE(BuyingTest::Settle());
        }
        save();
        ASSERT_GT(Wares::Gems().Has(), before);
    });
    bought = Wares::Gems().Gives + Wares::Offer().Gives;
    for (int times = 0; times < 2; ++times) { // the purchases are delivered again each time
        change();
        besideThisOne("phone", [&] {
            Start();
            openStore();
            EXPECT_EQ(Wares::Gems().Has(), before + bought);
            save();
            take("phone");
            Start();
            openStore();
            EXPECT_EQ(Wares::Gems().Has(), before + bought) << "the number of gems has changed after a restart";
        });
    }
    take("tablet");
    Start();
    openStore();
    EXPECT_EQ(Wares::Gems().Has(), before + bought);
}

TEST_F(TwoPhones, AnOldPhoneDoesntDeliverAPurchaseAgainAfterManyPurchasesOnANewPhone) {
    signInOn("old");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    openStore();
    ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
    ASSERT_TRUE(BuyingTest::Settle());
    save();
    const auto gems = Wares::gems();
    besideThisOne("new", [&] {
        goOnHere();
        for (int i = 0; i < 900; ++i) BuyingTest::Shop().NoteGranted("payment " + std::to_string(i));
        save();
    });
    take("old");
    Start();
    openStore();
    EXPECT_EQ(Wares::gems(), gems);
}

/// The pop-up with the purchase's result is open when the player leaves. The reload closes this pop-up. If the game saved then, the player would have
/// to choose between two saves.
TEST_F(TwoPhones, AnOpenPurchasePopUpDoesntOverwriteProgressMadeOnATablet) {
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    const auto gems = Wares::Gems().Has();
    ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
    ASSERT_TRUE(WaitFor(PopUpScreenType::PurchaseConfirmation, 60));
    ASSERT_TRUE(StepUntil([] { return !Globals::RemotePlayerData->HasBackUpFile(); }, 60));
    meanwhile("tablet", [&] {
        goOnHere();
        coins() = 9000;
        save();
    });
    comeBack(600);
    ASSERT_TRUE(StepUntil([] { return coins() == 9000; }, 60)) << "the tablet's progress wasn't loaded, so the next save would overwrite it";
    ASSERT_TRUE(BuyingTest::Settle());
    EXPECT_EQ(Wares::Gems().Has(), gems + Wares::Gems().Gives);
}

/// On the next day, the shop gets new cards and saves them in the first frame, and the store may report a payment when the player returns.
TEST_F(TwoPhones, TheFirstSaveOfADayDoesntOverwriteProgressOnATablet) {
    for (const bool isOnline : {true, false}) {
        SCOPED_TRACE(isOnline ? "online" : "offline");
        const std::string name = isOnline ? "first" : "second";
        Script("social.id", isOnline ? "1000001" : "1000002");
        signInOn(name);
        GoTo(Logic::FrontEndScreenType::MainMenu);
        Wait(1); // while the loading overlay is shown, a return to the app reloads the save only in the background
        save();
        const auto gems = Wares::Gems().Has();
        meanwhile(name + " tablet", [&] {
            goOnHere();
            coins() = 9000;
            save();
        });
        if (!isOnline) reach(Nowhere);
        comeBack(86400);
        ASSERT_TRUE(StepUntil([] { return Globals::LoadingScreenPresenter->IsActive(); }, 5));
        Globals::PurchaseManager->PurchaseProcessed.Raise({Wares::Gems().Product, "GPA.7", ""}, true, "", "");
        if (!isOnline) retryOnline();
        ASSERT_TRUE(StepUntil([] { return coins() == 9000; }, 60)) << Ui::Read();
        ASSERT_TRUE(WaitFor(PopUpScreenType::PurchaseConfirmation, 60)) << lastHeard();
        ASSERT_TRUE(BuyingTest::Settle());
        EXPECT_EQ(Wares::Gems().Has(), gems + Wares::Gems().Gives);
        EXPECT_EQ(coins(), 9000);
    }
}

/// The player leaves the phone at some moment, and plays on his tablet. When he returns to the phone the next day, he must have everything that he
/// has earned on the tablet, plus what he gets on the phone.
TEST_P(LeavingThePhone, DoesntOverwriteProgressOnATablet) {
    std::string phone;
    std::int64_t coinsDue = 0, gemsDue = 0; // what the player gets on this phone after his return
    const auto watchVideo = [&] {
        PressWhenShown("FreeRewardsButton");
        ASSERT_TRUE(WaitFor(PopUpScreenType::FreeRewards, 30));
        Wait(0.5f);
        coinsDue = std::stoi(Logic::Saved<Logic::DailyRewardsDataModel>()->GetCurrentRewardData().Stack1Value);
        ASSERT_TRUE(Ui::Press(Scenes::Find("Item1").Path() + "/VideoWatchButton"));
        Wait(1.5f);
    };
    const auto order = [](std::int64_t* due) {
        return [due] {
            ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
            ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
            if (due) *due = Wares::Gems().Gives;
            Wait(1);
        };
    };
    const auto signInAgain = [] {
        openSettings();
        PressWhenShown("GamesServiceLoginButton");
        Wait(1);
    };
    const auto startAgain = [&] {
        take(phone);
        Start();
        ASSERT_TRUE(StepUntil([] { return Globals::LocalPlayerData && Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID(); }));
    };
    const auto finishMatch = [] {
        Host::Robot robot(20, 1);
        const auto isPaid = [] {
            const auto screens = Logic::CurrentSectionType() == Logic::SectionType::Game ? Globals::CurrentScreenController() : nullptr;
            return screens && screens->ActiveScreen() && screens->ActiveScreen()->ScreenID() == static_cast<int>(Logic::GameScreenType::GameRewards);
        };
        ASSERT_TRUE(playUntil(robot, isPaid)) << Ui::Read();
        Wait(3);
    };
    const auto payAfterMatch = [&] {
        finishMatch();
        Globals::PurchaseManager->PurchaseProcessed.Raise({Wares::Gems().Product, "GPA.7", ""}, true, "", "");
        gemsDue = Wares::Gems().Gives;
    };
    const auto readHisSave = [] {
        App::Pause(true);
        comeBack(60);
        App::Step(1 / 60.f);
    };
    struct Moment {
        const char* Name;
        std::function<void()> Leave;
        std::map<std::string, std::string> Script{};
        double ClockJumps = 0;
        /// false: the game stays open and isn't paused.
        bool Sleeps = true;
        /// true: the phone's save has also changed, so the player must choose one of the two saves.
        bool IsAsked = false;
    };
    const Moment moments[] = {{"in a video", watchVideo, {{"ads.seconds", "3"}}},
                              {"in the store's payment dialog, and he pays", order(&gemsDue), {{"store.delay", "3"}}},
                              {"in the store's payment dialog, and he cancels", order(nullptr), {{"store.delay", "3"}, {"store.buy", "cancel"}}},
                              {"in the store's payment dialog, which never answers", order(nullptr), {{"store.buy", "never"}}},
                              {"in a second sign-in", signInAgain, {{"games.seconds", "3"}}},
                              {"while the game starts", startAgain},
                              {"after a match", finishMatch, {}, 0, false},
                              {"after a match, when a payment arrives", payAfterMatch, {}, 0, false, true},
                              {"in the open menu", [] {}, {}, 0, false},
                              {"in the menu, and he sets the clock back", [] {}, {}, -3 * 86400.0},
                              {"while his save is reloaded", readHisSave}};
    static_assert(std::size(moments) == Moments);
    const auto& moment = moments[GetParam()];
    SCOPED_TRACE(moment.Name);
    phone = moment.Name;
    for (const auto& [key, value] : moment.Script) Script(key, value);
    signInOn(phone);
    GoTo(Logic::FrontEndScreenType::MainMenu);
    Wait(1);
    closePopUps(); // closes the announcement of the cup
    GoTo(Logic::FrontEndScreenType::MainMenu);
    save();
    const auto gems = Wares::gems();
    moment.Leave();
    ASSERT_FALSE(HasFailure());
    if (moment.Sleeps) App::Pause(true);
    besideThisOne(phone + " tablet", [&] {
        for (const auto& [key, value] : moment.Script) Script(key, "");
        goOnHere();
        coins() = 9000;
        save();
    });
    Clock::Jump(moment.ClockJumps);
    if (moment.Sleeps) {
        comeBack(86400);
        App::Step(3); // videos and purchases report their results in the frame in which the player returns
    } else {
        BuyingTest::Pass(70);
        Clock::Jump(86400);
        if (Logic::CurrentSectionType() == Logic::SectionType::Game)
            Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "Test");
        else GoTo(Logic::FrontEndScreenType::Shop); // the shop saves new cards; the service rejects this because of the tablet's save
    }
    if (moment.IsAsked) choose("Other");
    EXPECT_TRUE(StepUntil([&] { return coins() == 9000 + coinsDue; }, 60)) << coins() << " coins\n" << Ui::Read();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    for (const auto& [key, value] : moment.Script) Script(key, "");
    BuyingTest::Settle();
    EXPECT_EQ(Wares::gems(), gems + gemsDue);
    EXPECT_EQ(Globals::GachasManager->GachaDataModel, Logic::Saved<Logic::GachaDataModel>())
        << "the manager still uses an old save, so new kit bags would be lost";
    coins() += 5;
    save();
    take(phone + " tablet");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(coins(), 9005 + coinsDue);
    EXPECT_EQ(Wares::gems(), gems + gemsDue);
}

INSTANTIATE_TEST_SUITE_P(Moments, LeavingThePhone, testing::Range(0, LeavingThePhone::Moments));

/// If a save hasn't reached the web service when the player locks the phone, the game tries to send it when he returns.
TEST_F(TwoPhones, AnUnsentSaveDoesntOverwriteProgressOnATablet) {
    const auto saves = address() + "/api/tarvel/data/set";
    const auto earn = [] {
        coins() += 7;
        Globals::RemotePlayerData->SaveAsync();
    };
    const auto earnAndWait = [&](int frames) {
        return [=] {
            earn();
            for (int frame = 0; frame < frames; ++frame) App::Step(1 / 60.f);
        };
    };
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"in the frame in which he earns coins", earnAndWait(0)},
        {"a frame later", earnAndWait(1)},
        {"three frames later", earnAndWait(3)},
        {"while a save is sent over a weak network",
         [&] {
             AnswerAt(saves, [](const HttpRequest&) { return HttpReply{HttpOutcome::NoConnection, 0, {}, 5}; });
             earn();
             Wait(2);
         }},
        {"while the menu reloads, with an unsent save",
         [&] {
             earnOffline(7);
             App::Pause(true);
             comeBack(60);
             App::Step(1 / 60.f);
         }},
        {"while the game starts, with an unsent save", [&] {
             earnOffline(7);
             take("phone");
             Start();
             ASSERT_TRUE(StepUntil([] { return Globals::LocalPlayerData && Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID(); }));
         }}};
    signInOn("phone");
    const auto playOnTablet = [&](std::int64_t earned) {
        besideThisOne("tablet", [&] {
            StopAnsweringAt(saves);
            if (Files::Exists(Files::DataFolder() + "/LocalPlayerData.sav")) Start();
            else goOnHere();
            ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
            coins() += earned;
            save();
        });
    };
    for (const auto& [name, leave] : moments) {
        SCOPED_TRACE(name);
        closePopUps();
        GoTo(Logic::FrontEndScreenType::MainMenu);
        const auto before = coins();
        leave();
        App::Pause(true);
        playOnTablet(9000);
        ASSERT_FALSE(HasFailure());
        StopAnsweringAt(saves);
        comeBack(86400);
        const auto isAsked = [] { return Globals::PopUps && Globals::PopUps->IsShowing(PopUpScreenType::ProfileSelect); };
        const auto hasAll = [&] { return Globals::RemotePlayerData && coins() >= before + 9000; };
        ASSERT_TRUE(StepUntil([&] { return isAsked() || hasAll(); }, 60)) << coins() << " coins\n" << Ui::Read();
        const bool wasAsked = isAsked();
        if (wasAsked) choose("Other");
        ASSERT_TRUE(StepUntil(hasAll, 60)) << coins() << " coins\n" << Ui::Read();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        EXPECT_TRUE(wasAsked || coins() == before + 9007) << "coins earned on this phone are lost, and the player wasn't asked which save to keep";
        save();
    }
}

TEST_F(TwoPhones, AnAcceptedSaveIncludesProgressMadeSinceItWasOffered) {
    const auto playOnAtTheOldOne = [&](std::int64_t has) {
        besideThisOne("old", [&] {
            Edition::Set(false, false);
            Set(Constants, ""); // otherwise the standard edition would ask him to migrate
            Start();
            ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
            coins() = has;
            save();
        });
    };
    const auto has = [](std::int64_t amount) {
        return StepUntil([&] { return coins() == amount && !Globals::LoadingScreenPresenter->IsActive(); }, 60);
    };
    const auto player = signInOn("old");
    coins() = 2000;
    save();

    take("new");
    begin();
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(StepUntil([] { return IsShown("AccountFoundAcceptButton"); }, 60)) << Ui::Read();
    playOnAtTheOldOne(9000);
    PressWhenShown("AccountFoundAcceptButton");
    EXPECT_TRUE(has(9000)) << coins() << "\n" << Ui::Read();

    take("with a game of its own");
    StartInMenu();
    openSettings();
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(WaitFor(PopUpScreenType::ProfileSelect, 60)) << Ui::Read();
    playOnAtTheOldOne(9100);
    choose("Other");
    EXPECT_TRUE(has(9100)) << coins() << "\n" << Ui::Read();

    take("partner");
    usePartnerEdition(true);
    begin();
    const auto copy = *Logic::RemoteSavePlayerDataCache().BuildSetRequest(Globals::RemotePlayerData->GetAllDataModels(), player);
    const auto sent = Logic::RemoteDataWebRequestHelper::MakeSetRequestAsync(copy, Logic::RemoteSavePlayerData::UploadAPIName);
    ASSERT_TRUE(StepUntil([&] { return sent->IsDeleted(); }, 60)); // as if an earlier migration had failed after it had sent its copy
    goOver(player);
    ASSERT_TRUE(StepUntil([] { return IsShown("DoMigrationButton"); }, 60)) << Ui::Read();
    playOnAtTheOldOne(9200);
    PressWhenShown("DoMigrationButton");
    EXPECT_TRUE(has(9200)) << coins() << "\n" << Ui::Read();
}

TEST_F(TwoPhones, ThePlayerIsAskedBeforeAnUnsentSaveOverwritesNewerProgress) {
    const auto player = signInOn("phone");
    const auto before = coins();
    earnOffline(5);
    take("tablet");
    goOnHere();
    coins() = 2000;
    save();

    take("phone");
    Clock::Jump(3 * 86400.0);
    App::SetVersion("9.9.9"); // the game was updated in the meantime
    Start();
    choose("Other");
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 2000) << "coins that the phone had before: " << before;
    save();
    take("phone");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << "the player is asked again which save to keep, although he has already chosen\n"
                                                           << Ui::Read();
}

TEST_F(TwoPhones, APaymentMadeInAnotherAppIsDeliveredEvenWithoutTheWebService) {
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::Shop);
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    for (const auto& [seconds, isSilent] :
         {std::pair(1, false), {6, false}, {10, false}, {20, false}, {1, true}}) { // seconds from his return until the store reports the payment
        SCOPED_TRACE(std::to_string(seconds) + (isSilent ? ", and the web service never responds" : ""));
        const auto gems = Wares::gems();
        Script("store.delay", std::to_string(seconds + 1));
        ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
        Wait(1);
        if (isSilent) AnswerAt(Nowhere, [](const HttpRequest&) { return HttpReply{.Seconds = 1000}; });
        reach(Nowhere);
        App::Pause(true);
        comeBack(40);
        const auto isThanked = [] { return Globals::PopUps->IsShowing(PopUpScreenType::PurchaseConfirmation); };
        ASSERT_TRUE(StepUntil([&] { return isThanked() || IsShown("ServerIssuesPopup"); }, static_cast<float>(seconds) + 6)) << Ui::Read();
        EXPECT_TRUE(isThanked()) << Ui::Read();
        closePopUps();
        Script("store.delay", "");
        EXPECT_EQ(Wares::gems(), gems + Wares::Gems().Gives);
        StopAnsweringAt(Nowhere);
        reach(address());
        save();
        Wait(6); // until no reload is running
    }
}

TEST_F(TwoPhones, APlayerWithAnUnsentSaveCanSignInAgainWithoutChoosingASave) {
    signInOn("phone");
    const auto before = coins();
    reach(Nowhere);
    PressWhenShown("SocialLogoutButton");
    earnOffline(5);
    PressWhenShown("SocialLoginButton"); // the service returns this player's save, but without the latest changes
    ASSERT_TRUE(StepUntil([] { return isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();
    EXPECT_EQ(coins(), before + 5);
}

TEST_F(TwoPhones, ASuspendedMatchDoesntOverwriteANewerSave) {
    for (const bool isOnline : {true, false}) {
        SCOPED_TRACE(isOnline ? "reloaded during the match" : "reloaded in the menu");
        const std::string name = isOnline ? "first" : "second", tablet = name + " tablet";
        Script("social.id", isOnline ? "1000001" : "1000002");
        signInOn(name);
        GoTo(Logic::FrontEndScreenType::MainMenu);
        Host::Robot robot(20, 1);
        int frames = 0; // frames since the game has left the menu
        ASSERT_TRUE(playUntil(robot, [&] { return Logic::CurrentSectionType() == Logic::SectionType::Game && ++frames > 60 * 30; }));
        meanwhile(tablet, [&] {
            goOnHere();
            coins() = 9000;
            save();
        });
        if (!isOnline) reach(Nowhere);
        comeBack(60);
        const auto hasLeft = [] { return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd; };
        ASSERT_TRUE(playUntil(robot, hasLeft)) << Ui::Read();
        if (!isOnline) retryOnline();
        // The player has lost the match by leaving it, so both this phone's save and the tablet's save have changed.
        choose("Other");
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        EXPECT_GE(coins(), 9000);
        save();
        take(tablet);
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        EXPECT_GE(coins(), 9000);
    }
}

TEST_F(TwoPhones, LeavingTheAppWhileAStadiumLoadsDoesntOverwriteProgressMadeOnATablet) {
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    Host::Robot robot(20, 1);
    Script("content.seconds", "20");
    ASSERT_TRUE(playUntil(robot, [] { return Logic::RemoteDataBackgroundLoader::IsDownloading(); }));
    Wait(1);
    App::Pause(true);
    besideThisOne("tablet", [&] {
        Script("content.seconds", "");
        goOnHere();
        coins() = 9000;
        save();
    });
    comeBack(60);
    ASSERT_TRUE(playUntil(robot, [&] { return robot.IsOver(); })) << Ui::Read();
    EXPECT_GE(coins(), 8900);
}

TEST_F(TwoPhones, AFirstStartFindsAnEarlierSaveByTheAdvertisingId) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    take("declines");
    Start();
    PressWhenShown("AccountFoundDeclineButton");
    ASSERT_TRUE(StepUntil([] { return IsShown("WendrockIntro"); }, 60)) << Ui::Read();
    EXPECT_NE(id(), player);
    take("accepts");
    Start();
    PressWhenShown("AccountFoundAcceptButton");
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 4321);
}

TEST_F(TwoPhones, AnUnansweredSearchForAnEarlierSaveIsRepeatedAtTheNextStart) {
    Device().AdvertisingId = AdvertisingId;
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "partner's edition" : "standard edition");
        Edition::Set(false, isPartner);
        const std::string old = isPartner ? "partner old" : "old", phone = isPartner ? "partner new" : "new";
        const auto player = playOn(old);

        take(phone);
        Service.CurrentStatus = ::StandIns::WebService::Status::Down;
        begin();
        Service.CurrentStatus = ::StandIns::WebService::Status::Up;
        take(phone);
        Start();
        ASSERT_TRUE(StepUntil([] { return IsShown("AccountFoundAcceptButton"); }, 60))
            << "the second start hasn't searched for an earlier save, although the first start got no reply\n" << Ui::Read();
        take(phone);
        Start();
        PressWhenShown("AccountFoundDeclineButton");
        ASSERT_TRUE(StepUntil([] { return IsShown("WendrockIntro"); }, 60)) << Ui::Read();
        take(phone);
        Start();
        if (!isPartner) {
            EXPECT_TRUE(StepUntil([] { return IsShown("WendrockIntro"); }, 60))
                << "the player was asked again, although he has declined the old game";
            continue;
        }
        PressWhenShown("AccountFoundAcceptButton"); // in the partner's edition, he can still accept
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        EXPECT_EQ(id(), player);
    }
}

/// If the new game got a player id first, the service would link the advertising id to the new game, and the old game couldn't be found again.
TEST_F(TwoPhones, AfterAnUnansweredSearchTheEarlierSaveIsSearchedAgainBeforeThePlayerGetsAnId) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    const auto hasId = [] { return Globals::LocalPlayerData && Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID() && isSettled(); };
    const auto isAsked = [] { return Globals::PopUps && Globals::PopUps->IsShowing(PopUpScreenType::ProfileSelect); };
    const auto newIds = address() + "/api/tarvel/newplayer/set";
    for (const bool accepts : {true, false}) {
        const std::string phone = accepts ? "accepts" : "declines";
        SCOPED_TRACE(phone);
        take(phone);
        Service.CurrentStatus = ::StandIns::WebService::Status::Down;
        begin();
        endFirstMatch();
        ASSERT_TRUE(StepUntil([] { return IsShown("ServerIssuesPopup"); }, 120)) << Ui::Read();
        Wait(31); // the button is locked for 30 s
        Service.CurrentStatus = ::StandIns::WebService::Status::Up;
        ASSERT_TRUE(Pressed(Scenes::Find("ServerIssuesPopup").FindBelow("RetryButton").Path()));
        ASSERT_TRUE(StepUntil([] { return !IsShown("WendrockMain/ScreenCanvas/LoadingScreen"); }, 20))
            << "the loading screen covers the result of the match, so the player can't continue";
        Wait(1);
        EXPECT_FALSE(isAsked()) << "the match's rewards would be added to the save that the player chooses";

        Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "TwoPhones");
        ASSERT_TRUE(StepUntil([&] { return isAsked() && IsShown("UnlockGacha"); }, 60)) << Ui::Read();
        if (accepts) {
            PressWhenShown("AccountFoundAcceptButton");
            ASSERT_TRUE(StepUntil(hasId, 60));
            EXPECT_EQ(id(), player);
            EXPECT_EQ(coins(), 4321);
            EXPECT_FALSE(IsShown("UnlockGacha")) << "a lesson for new players covers the menu of the old game";
            save();
            continue;
        }
        AnswerAt(newIds, [](const HttpRequest&) { return HttpReply{HttpOutcome::NoConnection, 0, {}}; });
        PressWhenShown("AccountFoundDeclineButton");
        Wait(1);
        take(phone);
        StopAnsweringAt(newIds);
        Start();
        ASSERT_TRUE(StepUntil([&] { return hasId() || isAsked(); }, 60)) << Ui::Read();
        EXPECT_FALSE(isAsked()) << "the player was asked again, although he has declined the old game";
        EXPECT_NE(id(), player);
    }
}

TEST_F(TwoPhones, AfterAnUnansweredSearchASignInFirstSearchesForTheEarlierSave) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    for (const bool accepts : {true, false}) {
        const std::string phone = accepts ? "accepts" : "declines";
        SCOPED_TRACE(phone);
        take(phone);
        Service.CurrentStatus = ::StandIns::WebService::Status::Down;
        begin();
        Script("social.id", accepts ? "1000001" : "1000002");
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil([] { return isSettled() && Globals::PopUps->IsShowing(PopUpScreenType::OKError); }, 120)) << Ui::Read();
        closePopUps();
        Service.CurrentStatus = ::StandIns::WebService::Status::Up;
        PressWhenShown("SocialLoginButton");
        PressWhenShown(accepts ? "AccountFoundAcceptButton" : "AccountFoundDeclineButton");
        EXPECT_TRUE(WaitFor(PopUpScreenType::Waiting, 0.2f)) << "the player can press buttons while the sign-in continues";
        ASSERT_TRUE(StepUntil(isSettled, 60)) << Ui::Read();
        EXPECT_EQ(id() == player, accepts);
        EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID("FacebookAppScopedID"), accepts ? "1000001" : "1000002");
        if (accepts) {
            EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        }
    }
}

/// After the lost reply, the service has an empty account with this phone's advertising id.
TEST_F(TwoPhones, ANewPlayerKeepsTheProgressOfHisFirstMatchIfTheReplyWithHisIdIsLost) {
    Device().AdvertisingId = AdvertisingId;
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "partner's edition" : "standard edition");
        Edition::Set(false, isPartner);
        const std::string phone = isPartner ? "partner" : "standard";
        const auto request = address() + (isPartner ? "/partner" : "") + "/api/tarvel/newplayer/set";
        AnswerAt(request, [this](const HttpRequest& sent) {
            Service.Answer(sent);
            return HttpReply{HttpOutcome::NoConnection, 0, {}};
        });
        take(phone);
        Set("debug.DisableTutorial", "true"); // as if he had just completed his first match
        Start();
        ASSERT_TRUE(StepUntil([] { return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd; }, 60));
        coins() = 777;
        Globals::RemotePlayerData->SaveAsync();
        Wait(1);
        EXPECT_FALSE(Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID());

        take(phone);
        StopAnsweringAt(request);
        Set("debug.DisableTutorial", "");
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60))
            << "the tutorial has started again, although the player has completed his first match\n"
            << Ui::Read();
        EXPECT_EQ(coins(), 777);
        save();
    }
}

/// The phone is full since the player's first start, when `LocalPlayerData.sav` was written without an id.
TEST_F(TwoPhones, ANewPlayerOnAFullPhoneKeepsHisGameIfHeFreesUpSpaceWhileTheAppIsClosed) {
    for (const bool isOnline : {true, false}) {
        const std::string phone = isOnline ? "online" : "offline";
        SCOPED_TRACE(phone);
        Device().AdvertisingId = isOnline ? AdvertisingId : "38400000-8cf0-11bd-b23e-10b96e40000e";
        take(phone);
        begin();
        Files::OnStep([](std::string_view step, const std::string& path) {
            if (step == "write" && path.find("LocalPlayerData") != path.npos) throw FileError("No space left on device");
        });
        if (!isOnline) Service.CurrentStatus = ::StandIns::WebService::Status::Down;
        coins() = 777;
        endFirstMatch();
        Wait(3);
        const auto player = id();
        EXPECT_EQ(Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID(), isOnline);

        take(phone);
        Files::OnStep({});
        Service.CurrentStatus = ::StandIns::WebService::Status::Up;
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << "the player has lost his first match\n" << Ui::Read();
        EXPECT_EQ(coins(), 777);
        if (isOnline) {
            EXPECT_EQ(id(), player);
        }
    }
}

TEST_F(TwoPhones, APlayerWhoReinstallsTheGameOnAFullPhoneCanFreeUpSpaceAndContinue) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    take("reinstalled");
    Files::OnStep([](std::string_view step, const std::string& path) {
        if (step == "write" && path.find(".sav") != path.npos) throw FileError("No space left on device");
    });
    Start();
    PressWhenShown("AccountFoundAcceptButton");
    PressWhenShown("YesButton");
    Wait(1);
    Files::OnStep({});
    PressWhenShown("YesButton"); // was asked again, because the phone was still full
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 4321);
}

/// Before the partner's edition can use the friend's save, the save must be migrated from the standard edition.
TEST_F(TwoPhones, TheOwnerOfABorrowedPhoneGetsHisSaveBackWhenHeSignsIn) {
    take("friend's");
    StartInMenu();
    openSettings();
    signInAtGamesService();
    save();
    const auto friends = id();
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "partner's edition" : "standard edition");
        if (isPartner) usePartnerEdition(false);
        Script("social.id", isPartner ? "1000003" : "1000002");
        const auto owners = signInOn(isPartner ? "partner" : "standard");
        PressWhenShown("GamesServiceLoginButton");
        if (isPartner) {
            ASSERT_TRUE(StepUntil([] { return IsShown("DoMigrationButton"); }, 60)) << Ui::Read();
            EXPECT_EQ(migrationQuestion(), Language::Get("migration_found_replaces"));
            PressWhenShown("DoMigrationButton");
        } else {
            choose("Other");
        }
        ASSERT_TRUE(StepUntil([&] { return id() == friends && isSettled(); }, 60)) << Ui::Read();
        save();
        PressWhenShown("SocialLoginButton");
        choose("Other");
        ASSERT_TRUE(StepUntil([&] { return id() == owners && isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();

        Script("games.id", isPartner ? "g2000003" : "g2000002");
        signInAtGamesService(); // the owner signs in with his own account
        EXPECT_EQ(id(), owners);
        Script("games.id", "g2000001");
    }
}

TEST_F(TwoPhones, APlayerIsShownAsSignedInOnlyWhileHisAccountBelongsToThisSave) {
    const auto startInSettings = [this](const char* phone) {
        take(phone);
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        Wait(1);
        closePopUps(); // closes pop-ups of the menu, such as offers
        openSettings();
    };
    const auto shownId = [] { return Scenes::Find("UserIdText").Get<Text>()->Value(); };
    take("old");
    StartInMenu();
    openSettings();
    Script("social.profile", "empty");
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(StepUntil([] { return isSettled() && Globals::PopUps->IsShowing(PopUpScreenType::OKError); }, 60)) << Ui::Read();
    Script("social.profile", "ok");
    closePopUps();
    startInSettings("old");
    Wait(1);
    EXPECT_FALSE(isShownAsSignedIn()) << "the player is shown as signed in, although his profile couldn't be loaded";
    signInAtSettings();
    save();
    const auto player = id();

    take("new");
    StartInMenu();
    openSettings();
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(WaitFor(PopUpScreenType::ProfileSelect, 60)) << Ui::Read();
    startInSettings("new"); // without having chosen a save
    Wait(1);
    EXPECT_FALSE(isShownAsSignedIn()) << "the player is shown as signed in before he has chosen a save";
    PressWhenShown("SocialLoginButton");
    choose("Other");
    ASSERT_TRUE(StepUntil([] { return isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();
    EXPECT_EQ(shownId(), "User ID: " + player) << "the id that players send to the support belongs to another save";

    take("third");
    StartInMenu();
    openSettings();
    PressWhenShown("SocialLoginButton");
    choose("Current");
    EXPECT_TRUE(WaitFor(PopUpScreenType::Waiting, 0.2f)) << "the player can press buttons while his choice is stored";
    ASSERT_TRUE(StepUntil([] { return isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();
    save();
    startInSettings("old");
    EXPECT_EQ(id(), player);
    EXPECT_TRUE(StepUntil([] { return !isShownAsSignedIn() && IsShown("GuestWarningDisplay"); }, 10))
        << "the player is still shown as signed in, although his account now belongs to the third phone's save";
}

TEST_F(TwoPhones, ACancelledSocialSignInKeepsTheProfileImageOfTheGamesService) {
    take("phone");
    StartInMenu();
    Logic::Saved<Logic::PlayerDataModel>()->SetPlayerName("Anita", false, true, true);
    openSettings();
    signInAtGamesService();
    EXPECT_EQ(name(), "Anita") << "the account's name has replaced the name that the player has chosen";
    Logic::Saved<Logic::PlayerDataModel>()->SetPlayerAvatarURI("https://games.example/asha.png");
    Script("social.sign_in", "cancel");
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(StepUntil(isSettled, 60));
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData()->PlayerAvatarURI, "https://games.example/asha.png");
}

TEST_F(TwoPhones, AFailedSignInDoesntEndTheTutorialStepThatOffersIt) {
    take("new");
    begin();
    const auto isRefused = [](const char* button) {
        PressWhenShown(button);
        return StepUntil([] { return isSettled() && Globals::PopUps->IsShowing(PopUpScreenType::OKError); }, 120);
    };
    reach(Nowhere);
    for (const auto* button : {"SocialLoginButton", "GamesServiceLoginButton"}) {
        ASSERT_TRUE(isRefused(button)) << Ui::Read();
        closePopUps();
    }
    reach(address());
    for (const auto* answer : {"error", "never"}) {
        Script("social.sign_in", answer);
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil(isSettled, 70)) << answer;
        EXPECT_FALSE(Globals::PopUps->IsShowing(PopUpScreenType::Waiting));
    }
    Script("social.sign_in", "ok");
    closePopUps();
    PressWhenShown("SocialLoginButton"); // he has no earlier save, so he continues with the lessons, signed in
    ASSERT_TRUE(StepUntil(isSettled, 60));
    EXPECT_FALSE(IsShown("SocialLoginPanel"));
    endFirstLesson();
}

TEST_F(TwoPhones, ANewPlayerWhoDeclinesAFoundGameLeavesItsAccountToItsOwner) {
    const auto parent = signInOn("parent");
    take("child");
    begin();
    PressWhenShown("SocialLoginButton");
    PressWhenShown("AccountFoundDeclineButton");
    ASSERT_TRUE(StepUntil(isSettled, 60)) << Ui::Read();
    Wait(0.5f);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "the player's choice was reported as an error";
    EXPECT_TRUE(IsShown("SocialLoginPanel"));
    endFirstLesson();
    take("parent's next phone");
    goOnHere();
    EXPECT_EQ(id(), parent);
}

TEST_F(TwoPhones, ASignInThatLoadsAnotherGameDoesntShowItsCoinsAsJustEarned) {
    signInOn("old");
    coins() = 1284150;
    save();
    take("new");
    StartInMenu();
    Wait(2); // the top bar has shown this game's coins
    openSettings();
    PressWhenShown("SocialLoginButton");
    choose("Other");
    ASSERT_TRUE(StepUntil([] { return isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();
    ASSERT_EQ(coins(), 1284150);
    ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::MainMenu));
    EXPECT_FALSE(StepUntil([] { return IsShown("SoftCurrencyEarnedText"); }, 5));
}

/// The search before the sign-in finds an account without progress. The save is reloaded after the sign-in has ended.
TEST_F(TwoPhones, TheFirstLessonContinuesAfterACancelledSignInThatHasFoundAnEmptyAccount) {
    Device().AdvertisingId = AdvertisingId;
    Script("social.sign_in", "cancel");
    for (const std::string phone : {"old", "new"}) {
        take(phone);
        Service.CurrentStatus = ::StandIns::WebService::Status::Down;
        begin();
        Service.CurrentStatus = ::StandIns::WebService::Status::Up;
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil(isSettled, 60)) << Ui::Read();
        Wait(1);
        endFirstLesson();
    }
}

/// The save is reloaded twice during the sign-in.
TEST_F(TwoPhones, TheFirstLessonContinuesAfterALateFailureOfASignInAndBeforeTheProfileImageHasLoaded) {
    for (const bool fails : {true, false}) {
        SCOPED_TRACE(fails);
        take(fails ? "first" : "second");
        begin();
        const auto slow = fails ? address() + "/api/tarvel/player/find" : "https://" + Config::Get("social.graph_host");
        AnswerAt(slow, [](const HttpRequest&) { return HttpReply{HttpOutcome::NoConnection, 0, {}, 20}; });
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil([&] { return fails ? Globals::PopUps->IsShowing(PopUpScreenType::OKError) : IsShown("SignedInDisplay"); }, 120));
        closePopUps();
        endFirstLesson();
        StopAnsweringAt(slow);
    }
}

TEST_F(TwoPhones, ASignInThatFailsWithAnExceptionCanBeRetried) {
    take("phone");
    StartInMenu(); // the fixture's last checks need a running game
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    openSettings();
    for (const auto* place : {"attempt base_user_login.cpp", "retrieve social_user_login.cpp", "Sync remote_save_sync.cpp"}) {
        SCOPED_TRACE(place);
        const Fault fault(place);
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil([] { return isSettled() && Globals::PopUps->IsShowing(PopUpScreenType::OKError); }, 20)) << Ui::Read();
        EXPECT_FALSE(isShownAsSignedIn());
        closePopUps();
    }
    const Fault fault("downloadPicture base_user_login.cpp"); // the sign-in must succeed without the profile image
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(StepUntil([] { return isShownAsSignedIn() && isSettled(); }, 20)) << Ui::Read();
    EXPECT_TRUE(fault.HasHappened());
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    Faults.clear();
}

TEST_F(TwoPhones, APlayerCanMigrateHisSaveToTheOtherEditionOrDecline) {
    take("moved before");
    StartInMenu();
    Logic::Saved<Logic::PlayerDataModel>()->Migrated = true;
    save();
    const auto gone = id();
    playOn("standard");
    const auto player = id(), called = name();

    usePartnerEdition(true);
    take("partner");
    begin();
    App::OpenLink("wendrocktarvelkesudev://migration?a\"b/../c");
    Wait(0.1f);
    EXPECT_EQ(Globals::ProcessDeepLinkManager->PlayerID, "") << "an invalid player id from a link was accepted";
    const auto isBackAtLesson = [] { return isSettled() && IsShown("SocialLoginPanel") && !Globals::PopUps->CurrentPopUp; };
    App::OpenLink("wendrocktarvelkesudev://migration?" + player);
    PressWhenShown("DeepLinkButton"); // the other edition doesn't respond
    ASSERT_TRUE(StepUntil(isBackAtLesson, 60)) << "the player id from a link was used, although the player hadn't requested a migration\n"
                                               << Ui::Read();

    take("partner");
    begin();
    goOver(gone);
    ASSERT_TRUE(StepUntil(isBackAtLesson, 60)) << Ui::Read(); // the player isn't asked, because this save was migrated before
    EXPECT_TRUE(IsShown("WendrockIntro"));
    EXPECT_NE(id(), gone);

    take("partner");
    begin();
    goOver(player);
    PressWhenShown("CancelMigrationButton");
    PressWhenShown("YesAccountConfirmationButton");
    ASSERT_TRUE(StepUntil(isBackAtLesson, 60)) << Ui::Read();
    EXPECT_TRUE(IsShown("WendrockIntro"));
    EXPECT_NE(name(), called);

    take("partner");
    migrate(player);
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), player);
    EXPECT_EQ(name(), called);
    EXPECT_EQ(coins(), 4321);
    PressWhenShown("ClaimRewardButton");
    ASSERT_TRUE(StepUntil([] { return Logic::Saved<Logic::PlayerDataModel>()->Migrated; }));
}

TEST_F(TwoPhones, UnsentProgressIsMigratedToTheOtherEdition) {
    const auto isAnswered = [this] { return Opened == "wendrocktarvelkesudev://migration?" + id(); };
    const auto player = playOn("standard", 2000);
    enableMigration(true);
    take("standard");
    Start();
    ASSERT_TRUE(WaitFor(PopUpScreenType::GameRetired, 60)) << Ui::Read();

    earnOffline(6000);
    AnswerAt(address() + "/api/tarvel/data/set", [](const HttpRequest&) { return HttpReply{HttpOutcome::NoConnection, 0, {}, 60}; });
    App::OpenLink("wendrocktarveldev://migration");
    Wait(5);
    EXPECT_EQ(Opened, "");
    EXPECT_TRUE(StepUntil(isAnswered, 1)) << "on a weak network, the other edition gets no reply within 6 s";
    StopAnsweringAt(address() + "/api/tarvel/data/set");
    Wait(60);

    earnOffline(1000);
    Opened.clear();
    App::OpenLink("wendrocktarveldev://migration");
    ASSERT_TRUE(StepUntil(isAnswered, 10));

    take("partner");
    migrate(player);
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(coins(), 9000);
}

/// The player presses the button that opens the other edition while the game is still starting. At this point, no other code asks him which save to
/// keep. Without this question, the button would have no effect.
TEST_F(TwoPhones, APlayerWithTwoDifferentSavesChoosesWhichOneIsMigrated) {
    const auto player = signInOn("old");
    for (const auto* game : {"Current", "Other"}) {
        SCOPED_TRACE(game);
        enableMigration(true);
        take("old");
        Start();
        ASSERT_TRUE(WaitFor(PopUpScreenType::GameRetired, 60)) << Ui::Read();
        earnOffline(1000);
        const auto own = coins();
        besideThisOne(std::string("new ") + game, [&] {
            Set(Constants, "");
            goOnHere();
            coins() = own + 3;
            save();
        });
        Opened.clear();
        PressWhenShown("OpenButtonB1");
        choose(game);
        ASSERT_TRUE(StepUntil([&] { return Opened == "wendrocktarvelkesudev://migration?" + player; }, 30)) << Ui::Read();
        EXPECT_EQ(coins(), game[0] == 'C' ? own : own + 3);
        EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile())
            << "the save that the player has chosen for the migration wasn't sent to the web service";
        EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::GameRetired));
    }
}

TEST_F(TwoPhones, AMigrationIsReportedUntilTheServiceConfirmsItAndSurvivesAReinstall) {
    take("standard");
    StartInMenu();
    coins() = 4321;
    const auto gems = [] { return Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::HardCurrency).Value; };
    const auto shop = [] { return Logic::Saved<Logic::ShopDataModel>(); };
    using State = Logic::PendingPurchaseDataState;
    const auto order = [&](const char* product, State state, const char* transaction) {
        const auto purchase =
            std::make_shared<Logic::PendingPurchaseData>(product, 2, "FromStore", Clock::UtcNow() + TimeSpan::FromMinutes(35), state, transaction);
        purchase->UpdatePendingPurchaseDataHardCurrency(500);
        shop()->PendingPurchases.Set(product, purchase);
    };
    order("com.orvane.wendrocktarvel.hard2", State::Authorised, "GPA.1"); // paid, but not delivered yet
    order("com.orvane.wendrocktarvel.hard3", State::Pending, ""); // not approved by a parent yet
    save();
    const auto player = id();
    const auto before = gems();

    meanwhile("partner", [&] {
        AnswerAt(address() + "/api/tarvel/migration/set", [](const HttpRequest&) { return HttpReply{HttpOutcome::BadStatus, 500, {}}; });
        migrate(player);
        ASSERT_TRUE(WaitFor(PopUpScreenType::PurchaseConfirmation, 60)) << Ui::Read();
        closePopUps();
        EXPECT_EQ(gems(), before + 500);
        EXPECT_FALSE(shop()->ArePurchasesPending()) << "a purchase is still pending after the migration";
        openSettings();
        Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(Logic::FrontEndScreenType::MainMenu), true);
        PressWhenShown("ClaimRewardButton");
        ASSERT_TRUE(StepUntil([] { return Logic::Saved<Logic::PlayerDataModel>()->Migrated; }));
        save();
    });
    comeBack(60);
    Wait(5);
    EXPECT_FALSE(Globals::PopUps->IsShowing(PopUpScreenType::GameRetired))
        << "the old edition knows about the migration, although it wasn't reported yet";
    meanwhile("partner", [&] {
        usePartnerEdition(true);
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        Wait(1);
        coins() = 7777;
        save();
    });
    comeBack(60);
    EXPECT_TRUE(WaitFor(PopUpScreenType::GameRetired, 60)) << Ui::Read();

    meanwhile("partner, installed again", [&] {
        migrate(player);
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        EXPECT_EQ(id(), player);
        EXPECT_EQ(coins(), 7777) << "the standard edition's save has replaced the partner edition's";
        Wait(3);
        EXPECT_FALSE(IsShown("ClaimRewardButton")) << "the reward for the migration is offered again after a reinstall";
    });
}

/// A purchase in the old edition would be missing in the edition that the player now uses.
TEST_F(TwoPhones, TheOldEditionSellsNothingAfterTheMigration) {
    const auto player = playOn("standard");
    enableMigration(false, true);
    take("standard");
    Start();
    PressWhenShown("CloseButtonA"); // the announcement that this edition will be closed
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    Logic::Saved<Logic::CampaignDataModel>()->HasShownInitialCampaignLaunch = true; // otherwise the campaign's announcement would interrupt the test
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    ASSERT_TRUE(BuyingTest::Settle());
    const auto gems = Wares::Gems();

    using Status = ::StandIns::WebService::Status;
    for (const auto& [status, isSold] : {std::pair(Status::Up, true), std::pair(Status::Refusing, true), std::pair(Status::TalkingNonsense, false)}) {
        SCOPED_TRACE(static_cast<int>(status));
        const auto before = gems.Has();
        Service.CurrentStatus = status;
        EXPECT_TRUE(BuyingTest::Buy(gems));
        EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::Waiting)) << "no waiting pop-up is shown after a tap on a price";
        EXPECT_FALSE(BuyingTest::Buy(gems)) << "a second purchase was accepted during the first one";
        ASSERT_TRUE(WaitFor(isSold ? PopUpScreenType::PurchaseConfirmation : PopUpScreenType::OKError, 60)) << Ui::Read();
        Service.CurrentStatus = Status::Up;
        ASSERT_TRUE(BuyingTest::Settle());
        EXPECT_EQ(gems.Has(), before + (isSold ? gems.Gives : 0));
    }

    save();
    const auto before = gems.Has();
    const auto slowly = address() + "/api/tarvel/data/get";
    AnswerAt(slowly, [this](const HttpRequest& request) {
        auto reply = Service.Answer(request);
        reply.Seconds = 2;
        return reply;
    });
    ASSERT_TRUE(BuyingTest::Buy(gems));
    Wait(1); // the reply is delayed, and will be outdated when it arrives
    StopAnsweringAt(slowly);
    meanwhile("partner", [&] {
        migrate(player);
        ASSERT_TRUE(StepUntil([] { return IsShown("ClaimRewardButton"); }, 60)) << Ui::Read();
    });
    comeBack(10);
    ASSERT_TRUE(WaitFor(PopUpScreenType::GameRetired, 60)) << Ui::Read();
    EXPECT_TRUE(IsShown("GameRetiredB2Panel")) << "the pop-up after a migration allows the player to continue in the old edition";
    EXPECT_FALSE(Logic::Saved<Logic::ShopDataModel>()->ArePurchasesPending());
    Globals::PurchaseManager->PurchaseProcessed.Raise({gems.Product, "GPA.7", ""}, true, "", ""); // a payment of last week
    Wait(5);
    EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::GameRetired))
        << "a payment has closed the pop-up that blocks the old edition after a migration";
    EXPECT_EQ(gems.Has(), before);
}

TEST_F(TwoPhones, ASignInOffersTheSaveOfTheOtherEdition) {
    Script("social.id", "1000002");
    signInOn("moved before");
    Logic::Saved<Logic::PlayerDataModel>()->Migrated = true;
    save();
    Script("social.id", "1000001");
    signInOn("standard");
    signInAtGamesService();
    coins() = 4321;
    save();
    const auto player = id(), called = name();

    meanwhile("refuses", [&] {
        usePartnerEdition(false);
        begin();
        PressWhenShown("GamesServiceLoginButton");
        PressWhenShown("CancelMigrationButton");
        PressWhenShown("YesAccountConfirmationButton");
        ASSERT_TRUE(StepUntil(isSettled, 60)) << Ui::Read();
        EXPECT_TRUE(IsShown("WendrockIntro"));
        EXPECT_NE(id(), player);
    });
    meanwhile("has moved before", [&] {
        usePartnerEdition(false);
        begin();
        Script("social.id", "1000002");
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(StepUntil(isSettled, 60)) << Ui::Read(); // the player isn't asked, because this save was migrated before
        EXPECT_TRUE(IsShown("WendrockIntro"));
    });
    meanwhile("accepts", [&] {
        usePartnerEdition(false);
        begin();
        PressWhenShown("SocialLoginButton");
        PressWhenShown("DoMigrationButton");
        ASSERT_TRUE(StepUntil([] { return IsShown("ClaimRewardButton"); }, 60)) << Ui::Read();
        ::_exit(HasFailure()); // the app ends before the player can press this button
    });

    comeBack(60);
    const auto isRetired = [] { return Globals::PopUps->IsShowing(PopUpScreenType::GameRetired); };
    ASSERT_TRUE(StepUntil(isRetired, 60)) << Ui::Read();
    Wait(5);
    EXPECT_TRUE(isRetired()) << "the pop-up that blocks the old edition after a migration was closed";

    usePartnerEdition(false);
    take("accepts");
    Start();
    PressWhenShown("ClaimRewardButton");
    EXPECT_EQ(id(), player);
    EXPECT_EQ(name(), called);
    EXPECT_GE(coins(), 4321);
    save();
    take("accepts");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    Wait(3);
    EXPECT_FALSE(IsShown("ClaimRewardButton")) << "the reward for the migration is offered again after a restart";
}

TEST_F(TwoPhones, ADeletionCanBeCancelledOnEitherPhoneAndIsCarriedOutOnBoth) {
    const auto date = [] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->AccountDeleteDate; };
    const auto answer = [](const std::string& button) {
        Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
        PressWhenShown(button);
        save();
        closePopUps();
    };
    const auto player = signInOn("old");
    answer("OkButton");
    const auto first = date();
    meanwhile("new", [&] {
        goOnHere();
        PressWhenShown("RestoreButton"); // cancels the deletion, in the pop-up that the menu has opened
        closePopUps();
        answer("OkButton");
    });
    comeBack(60);
    ASSERT_TRUE(StepUntil([&] { return date() > first; }, 60)) << lastHeard();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60));
    answer("RestoreButton");

    meanwhile("new", [&] {
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        EXPECT_EQ(date(), DateTime());
        answer("OkButton");
    });
    comeBack(8 * 86400);
    ASSERT_TRUE(StepUntil([&] { return id() != player; }, 60)) << Ui::Read();
    meanwhile("new", [&] {
        begin();
        EXPECT_NE(id(), player);
    });
}

/// The social network gives each edition another id for the same person.
TEST_F(TwoPhones, InThePartnersEditionTheOwnersAccountStaysLinkedWhenAFriendBorrowsHisPhone) {
    const auto account = [] { return Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID("FacebookAppScopedID"); };
    const auto be = [this](const std::string& who) {
        Script("social.id", "5" + who);
        Script("social.standard_id", "1" + who);
    };
    const auto signInAs = [&](const char* who) {
        be(who);
        PressWhenShown("SocialLoginButton");
    };
    const auto lend = [&](const char* who) {
        PressWhenShown("SocialLogoutButton");
        signInAs(who);
    };
    const auto owners = signInOn("standard");
    take("friend's");
    usePartnerEdition(true);
    be("000002");
    StartInMenu();
    signInAtSettings();
    save();
    const auto friends = id();

    take("owner's");
    migrate(owners);
    PressWhenShown("ClaimRewardButton");
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    Wait(3);
    openSettings();
    signInAs("000001");
    ASSERT_TRUE(StepUntil([] { return isShownAsSignedIn() && isSettled(); }, 60))
        << "the owner was taken for another person, because he had another id in the standard edition\n"
        << Ui::Read();
    EXPECT_EQ(account(), "5000001");
    save();

    lend("000003"); // a friend without a game
    ASSERT_TRUE(WaitFor(PopUpScreenType::YesNo, 60)) << "the owner's save was linked to his friend's account without a question\n" << Ui::Read();
    PressWhenShown("WendrockMain/ScreenCanvas/PopUp/YesNoPopUpScreen/Panel/Footer/NoButton");
    ASSERT_TRUE(StepUntil(isSettled, 60));
    EXPECT_EQ(account(), "5000001");

    signInAs("000002"); // a friend with a game
    choose("Other");
    ASSERT_TRUE(StepUntil([&] { return id() == friends && isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();
    save();
    lend("000001");
    choose("Other");
    ASSERT_TRUE(StepUntil([&] { return id() == owners && isShownAsSignedIn() && isSettled(); }, 60))
        << "the owner's account no longer leads to his save\n"
        << Ui::Read();
    save();

    take("owner's, installed again");
    migrate(owners);
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(account(), "5000001") << "a second migration has removed the account that was linked after the first";
}

TEST_F(TwoPhones, AfterARestartTheOwnerOfABorrowedPhoneSignsInWithHisOwnAccount) {
    const auto account = [] { return Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID("GooglePlayGamesProviderID"); };
    const auto startAgain = [&] {
        take("owner's");
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        Wait(2);
        closePopUps();
        openSettings();
    };
    take("friend's");
    StartInMenu();
    openSettings();
    signInAtGamesService();
    save();
    const auto friends = id();
    Script("social.id", "1000002");
    const auto owners = signInOn("owner's");
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
    ASSERT_TRUE(BuyingTest::Settle());
    save();
    openSettings();
    PressWhenShown("GamesServiceLoginButton");
    choose("Other");
    ASSERT_TRUE(StepUntil([&] { return id() == friends && isSettled(); }, 60)) << Ui::Read();
    ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::MainMenu));
    Wait(2);
    EXPECT_FALSE(Globals::PopUps->IsShowing(PopUpScreenType::PurchaseConfirmation)) << "the friend gets what the phone's owner has bought";
    openSettings();
    save();
    PressWhenShown("SocialLoginButton");
    choose("Other");
    ASSERT_TRUE(StepUntil([&] { return id() == owners && isSettled(); }, 60)) << Ui::Read();
    save();

    startAgain();
    Script("games.id", "g2000002");
    signInAtGamesService();
    EXPECT_EQ(account(), "g2000002") << "the games service has signed in the friend instead of showing its sign-in window";
    EXPECT_EQ(id(), owners);
    save();

    Script("games.sign_in", "refuse");
    startAgain();
    Script("games.sign_in", "ok");
    Script("games.id", "g2000003"); // would sign in if the window appeared
    signInAtGamesService();
    EXPECT_EQ(account(), "g2000002") << "a player whose automatic sign-in had failed was signed out";
}

TEST_F(TwoPhones, AReinstalledGameOnAReturnedPhoneFindsTheOwnersSaveInsteadOfHisFriends) {
    Device().AdvertisingId = "5d3b1c52-0f0e-4b5e-9d5f-3f1f2c9a7e11";
    Script("social.id", "1000002");
    const auto friends = signInOn("friend's");
    Device().AdvertisingId = AdvertisingId;
    Script("social.id", "1000001");
    const auto owners = signInOn("owner's");
    for (const auto& [who, player] : {std::pair("1000002", friends), {"1000001", owners}}) {
        PressWhenShown("SocialLogoutButton");
        Script("social.id", who);
        PressWhenShown("SocialLoginButton");
        choose("Other");
        ASSERT_TRUE(StepUntil([&] { return id() == player && isShownAsSignedIn() && isSettled(); }, 60)) << Ui::Read();
        save();
    }
    take("owner's, installed again");
    Start();
    PressWhenShown("AccountFoundAcceptButton");
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), owners);
}

/// The player leaves the app while the announcement is open, and moves to the other edition.
TEST_F(TwoPhones, APlayerWhoHasMovedCantCloseTheAnnouncementAndPlayOnInTheOldEdition) {
    const auto player = playOn("standard");
    const auto startWithAnnouncement = [&] {
        enableMigration(false, true);
        take("standard");
        Start();
        ASSERT_TRUE(StepUntil([] { return IsShown("CloseButtonA"); }, 60)) << Ui::Read();
    };
    using Status = ::StandIns::WebService::Status;
    for (const auto status : {Status::Up, Status::Down}) { // he hasn't moved, or it is unknown
        SCOPED_TRACE(status == Status::Up);
        startWithAnnouncement();
        App::Pause(true);
        comeBack(5);
        Service.CurrentStatus = status;
        PressWhenShown("CloseButtonA");
        EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
        Service.CurrentStatus = Status::Up;
    }

    startWithAnnouncement();
    meanwhile("partner", [&] {
        migrate(player);
        ASSERT_TRUE(StepUntil([] { return IsShown("ClaimRewardButton"); }, 60)) << Ui::Read();
    });
    comeBack(5);
    PressWhenShown("CloseButtonA");
    ASSERT_TRUE(StepUntil([] { return IsShown("GameRetiredB2Panel"); }, 60)) << Ui::Read();
    Wait(3);
    EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::GameRetired));
    EXPECT_NE(Logic::CurrentSectionType(), Logic::SectionType::FrontEnd);
}

TEST_F(TwoPhones, ANewGameGetsAnIdIfTheEarlierSaveIsDamagedAndAsksForAnUpdateIfItIsNewer) {
    Device().AdvertisingId = AdvertisingId;
    playOn("old");
    const auto damage = [this](const std::string& search, bool isNewer) {
        AnswerAt(search, [this, isNewer](const HttpRequest& sent) {
            auto reply = Service.Answer(sent);
            auto text = std::regex_replace(reply.Text(), std::regex("\"OwnedCardIDs\""), "\"Cards\"");
            if (isNewer) text = std::regex_replace(text, std::regex("\"DataVersion\":"), "\"DataVersion\":9");
            reply.Body = ToBytes(text);
            return reply;
        });
    };
    const auto here = address() + "/api/tarvel/player/find", otherEdition = address() + "/api/tarvel/migration/get";
    const auto isUpdateDue = [] { return IsShown("ForceStorePopUpScreen"); };
    const auto hasId = [] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID() && isSettled(); };

    damage(here, false);
    take("updated");
    begin();
    StopAnsweringAt(here); // the updated game can read the save
    take("updated");
    Start();
    EXPECT_TRUE(StepUntil([] { return IsShown("AccountFoundAcceptButton"); }, 60)) << Ui::Read();

    for (const auto& [isPartner, isNewer] : {std::pair(false, true), {false, false}, {true, true}, {true, false}}) {
        const std::string phone = std::string(isPartner ? "partner's edition, " : "standard edition, ") + (isNewer ? "newer" : "damaged");
        SCOPED_TRACE(phone);
        if (isPartner) usePartnerEdition(false);
        damage(isPartner ? otherEdition : here, isNewer);
        take(phone);
        begin();
        endFirstMatch();
        Wait(1);
        EXPECT_FALSE(isUpdateDue()) << "the player can't see the result of his first match";
        Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "TwoPhones");
        EXPECT_TRUE(StepUntil([&] { return isUpdateDue() || hasId(); }, 60)) << Ui::Read();
        EXPECT_EQ(isUpdateDue(), isNewer);
        if (hasId()) save();
    }
}

TEST_F(TwoPhones, AGuestsGameInTheStandardEditionIsOfferedAfterHisFirstMatchIfTheRemoteTablesArriveLate) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("standard");
    usePartnerEdition(false);
    take("partner");
    Script("remote.fetch", "never");
    Start();
    ASSERT_TRUE(StepUntil([] { return Logic::MetaData::Instance && !Logic::MetaData::Instance->AllFreeRewardsData.empty(); }, 60));
    Script("remote.fetch", "ok"); // the first attempt is over
    ASSERT_TRUE(StepUntil([] { return IsShown("WendrockIntro"); }, 60)) << Ui::Read();
    endFirstMatch();
    Wait(1);
    Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "TwoPhones");
    PressWhenShown("DoMigrationButton");
    EXPECT_TRUE(StepUntil([&] { return id() == player && isSettled(); }, 60)) << Ui::Read();
}

TEST_F(TwoPhones, InThePartnersEditionANewPlayerGetsAnIdAfterARetryEvenIfTheStandardEditionsServiceNeverReplies) {
    Device().AdvertisingId = AdvertisingId;
    const auto hasId = [] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID() && isSettled(); };
    const auto search = address() + "/api/tarvel/migration/get";
    AnswerAt(search, [](const HttpRequest&) { return HttpReply{HttpOutcome::NoConnection, 0, {}}; });
    usePartnerEdition(false);
    take("partner");
    begin();
    endFirstMatch();
    Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "TwoPhones");
    ASSERT_TRUE(StepUntil([] { return IsShown("ServerIssuesPopup"); }, 120)) << Ui::Read();
    EXPECT_FALSE(hasId()) << "after a single attempt, the player can't be offered his earlier game any more";
    Wait(31); // the button is locked for 30 s
    EXPECT_TRUE(Pressed(Scenes::Find("ServerIssuesPopup").FindBelow("RetryButton").Path()));
    EXPECT_TRUE(StepUntil(hasId, 60)) << Ui::Read();
}

/// The save is reloaded after a pause during which the player has moved to the partner's edition with his other phone.
TEST_F(TwoPhones, APlayerWhoHasMovedCantPlayOnAfterAPauseAtAnOpenKitBagOrAtTheResultOfAMatch) {
    const auto isSentAway = [] { return Globals::PopUps->IsShowing(PopUpScreenType::GameRetired); };
    for (const std::string place : {"kit bag", "result"}) {
        SCOPED_TRACE(place);
        take(place);
        StartInMenu();
        if (place == "kit bag") {
            Globals::GachasManager->FreeGachaManager->Update();
            Logic::Saved<Logic::GachaDataModel>()->CurrentFreeGachaCount = 1;
            Globals::GachasManager->FreeGachaManager->Open();
            ASSERT_TRUE(StepUntil([] { return Logic::CurrentFrontEndScreen() == Logic::FrontEndScreenType::GachaReward; }, 10));
            Wait(3);
        }
        save();
        reportMove();
        if (place == "kit bag") {
            App::Pause(true);
            comeBack(60);
            EXPECT_FALSE(StepUntil(isSentAway, 10)) << "the player couldn't see the contents of his kit bag";
            GoTo(Logic::FrontEndScreenType::MainMenu);
        } else {
            const auto menu = Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>();
            menu->WasInGame = true;
            menu->RewardsScreenReachedTimeStamp = Clock::LocalNow() - TimeSpan::FromDays(1);
            Globals::SectionController->DeleteCurrentSection();
            Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "TwoPhones");
        }
        EXPECT_TRUE(StepUntil(isSentAway, 60)) << Ui::Read();
    }
}

TEST_F(TwoPhones, LeavingTheAppTwiceDuringTheAnnouncementDoesntLetAPlayerWhoHasMovedPlayOn) {
    playOn("standard");
    enableMigration(false, true);
    take("standard");
    Start();
    ASSERT_TRUE(StepUntil([] { return IsShown("CloseButtonA"); }, 60)) << Ui::Read();
    reportMove();
    App::Pause(true);
    comeBack(5);
    int questions = 0;
    const auto question = address() + "/api/tarvel/data/get";
    AnswerAt(question, [&](const HttpRequest& sent) {
        if (++questions > 1) return HttpReply{};
        auto reply = Service.Answer(sent);
        reply.Seconds = 3;
        return reply;
    });
    PressWhenShown("CloseButtonA");
    ASSERT_TRUE(StepUntil([&] { return questions == 1; }, 10));
    App::Pause(true);
    comeBack(5);
    EXPECT_TRUE(StepUntil([] { return IsShown("GameRetiredB2Panel"); }, 60)) << Ui::Read();
}

// ---- features that no edition offers yet

namespace {

/// Accepts every sign-in.
struct FriendlyPhone final : PhoneSignIn {
    std::vector<std::string> Nonces;
    PhoneCredential::State Now = PhoneCredential::State::Authorised;
    Task<PhoneCredential> known() const {
        const Task<PhoneCredential> task("known");
        task.Finish({Now, "phone-7", "phone-token", "", "Tova", "Brenn", "tova@mail.example"});
        return task;
    }
    Task<PhoneCredential> Credential(const std::string&) override { return known(); }
    Task<PhoneCredential> QuickSignIn(const std::string& nonce) override { return SignIn({}, nonce); }
    Task<PhoneCredential> SignIn(const std::vector<std::string>&, const std::string& nonce) override {
        Nonces.push_back(nonce);
        return known();
    }
};

}

TEST_F(TwoPhones, ThePhonesOwnSignInStoresTheUserAndLogsNoSecret) {
    take("phone");
    StartInMenu();
    const auto phone = std::make_shared<FriendlyPhone>();
    Services::Use<PhoneSignIn>(phone);
    const auto login = Tech::New<View::AppleUserLogin>();
    login->AppleSignIn = Tech::New<View::AppleSignIn>();
    Wait(0.1f);
    EXPECT_FALSE(login->IsLoggedIn());
    login->Login("FromSettingsScreen");
    ASSERT_TRUE(StepUntil([&] { return login->IsLoggedIn() && isSettled(); }, 60));
    EXPECT_EQ(login->GetUserID(), "phone-7");
    EXPECT_EQ(name(), "TovaBrenn");
    login->LogOut("FromSettingsScreen");
    EXPECT_TRUE(login->IsLoggedIn()) << "signing out in the app has also ended the phone's own sign-in";
    for (const auto state : {PhoneCredential::State::Authorised, PhoneCredential::State::Transferred}) {
        phone->Now = state;
        const auto known = login->DoAutoLoginAsync();
        ASSERT_TRUE(StepUntil([&] { return known->IsDeleted(); }));
        EXPECT_EQ(known->Value, state == PhoneCredential::State::Authorised);
    }

    ASSERT_EQ(phone->Nonces.size(), 1u);
    EXPECT_EQ(phone->Nonces[0].size(), 64u);
    Secrets.insert(Secrets.end(), {phone->Nonces[0], "phone-token", "tova@mail.example"});
    const auto raw = View::NonceGenerator::GenerateRawNonce(500);
    EXPECT_EQ(raw.size(), 500u);
    EXPECT_EQ(raw.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._"), raw.npos);
}

TEST_F(TwoPhones, TheListOfFriendsIsEmptyAfterSignInAndSigningOutRevokesThePermissionForIt) {
    signInOn("phone");
    const auto friends = Tech::New<View::SocialFriendHandler>();
    Wait(1);
    EXPECT_TRUE(friends->FriendList().empty());
    friends->HasFriendsPermission = true;
    PressWhenShown("SocialLogoutButton");
    EXPECT_FALSE(friends->HasFriendsPermission);
}
