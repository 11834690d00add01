// One player on several phones, with the web service on a machine of its own: his game follows him, and nobody reads along.
#include "engine/core/services.h"
#include "engine/services/stand_ins.h"
#include "host/robot.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/account_change.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/pop_ups.h"
#include "standins/web_server.h"
#include "standins/web_service.h"
#include "tech/general/log.h"
#include "tests/journeys/game_fixture.h"
#include <thread>

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;
namespace Fakes = Engine::StandIns;

namespace {

/// Every line that the game notes, whatever its kind.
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

    TwoPhones() {
        Config::Set(Address, "http://127.0.0.1:" + std::to_string(_server.Port()));
        On(Console::Written, [this](const LogLine& line) { Heard += line.Text + "\n"; });
        _pace = App::During(Phase::End, [this](float) {
            if (!_knowsAddress && Logic::MetaData::Instance && Logic::MetaData::Instance->ParsedConstantData) { // an app asks for it once in its life
                Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
                _knowsAddress = true;
            }
            if (App::KeepsRealTime()) std::this_thread::sleep_for(std::chrono::milliseconds(2)); // a socket knows no game time
        });
        Tech::Log::Intitialise(std::make_shared<Listening>(Heard));
    }
    ~TwoPhones() override {
        Edition::Set(false, false);
        Config::Set(Address, Config::Get("web_service.development_url"));
        Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
        leave();
        EXPECT_NE(Heard.find("RemoteDataWebRequest"), Heard.npos) << "nobody listened";
        for (const std::string secret : {"asha@mail.example", "stand-in-secret", "access_token", "://migration"}) {
            EXPECT_EQ(around(secret, Heard), "");
            EXPECT_EQ(around(secret, _analysed), "");
        }
        Tech::Log::Intitialise(std::make_shared<Tech::EngineLogger>());
        Config::Set(Constants, "");
        App::Use({});
    }

    /// Each has its own folder, and finds there what it had.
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

    static std::string name() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }
    static std::string id() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID; }
    static std::int64_t& coins() { return Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value; }
    /// All that a player would miss.
    static std::string belongings() {
        return *Logic::RemoteSavePlayerDataCache().BuildSetRequest({Logic::Saved<Logic::WalletDataModel>(), Logic::Saved<Logic::CardsDataModel>(), Logic::Saved<Logic::GachaDataModel>(),
                                                                    Logic::Saved<Logic::LeagueDataModel>(), Logic::Saved<Logic::StatsDataModel>()}, "");
    }
    static void save() {
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(StepUntil([&] { return save->IsDeleted() && !Globals::RemotePlayerData->HasBackUpFile(); }, 60));
    }
    static bool isShown(const std::string& name) {
        const auto object = Scenes::Find(name);
        return object.Exists() && object.IsActiveInScene();
    }
    static void press(const std::string& name) {
        ASSERT_TRUE(StepUntil([&] { return isShown(name); }, 60)) << name << "\n" << Ui::Read();
        Wait(0.6f);
        const auto pressed = Ui::Press(name);
        ASSERT_TRUE(pressed) << name << ": " << pressed.InTheWay;
    }
    static void closePopUps() {
        while (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
        Wait(0.5f);
    }
    static void signInAtSettings() {
        Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(Logic::FrontEndScreenType::Settings), false);
        press("SocialLoginButton");
        ASSERT_TRUE(StepUntil([] { return isShown("SocialLogoutButton") && !Logic::AccountChange::IsUnderWay(); }, 60)) << Ui::Read();
    }
    /// A new phone, up to its first lesson.
    void begin() {
        Start();
        ASSERT_TRUE(StepUntil([] { return isShown("WendrockIntro"); }, 60)) << Ui::Read();
    }

    /// What the game's log, its match log and the crash reports hold.
    std::string Heard;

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
    ::StandIns::WebService _service{":memory:", Config::Get("web_service.salt"), Config::Get("web_service.authorisation")};
    ::StandIns::WebServer _server{_service, 0};
    Ref<void> _pace;
    bool _knowsAddress = false;
    std::string _analysed;
};

}

TEST_F(TwoPhones, HisGameComesToTheNewOneAndGoesOnAtTheOld) {
    take("old");
    StartInMenu();
    Host::Robot robot(20, 1);
    for (int frame = 0; frame < 60 * 400 && !robot.IsOver(); ++frame) {
        robot.Step();
        App::Step(1 / 60.f);
    }
    ASSERT_TRUE(robot.IsOver());
    Wait(2);
    closePopUps(); // how he climbed
    signInAtSettings();
    save();
    const auto player = id(), called = name(), owned = belongings();
    EXPECT_EQ(called, "Asha");
    EXPECT_EQ(Logic::Saved<Logic::StatsDataModel>()->TotalMatches, 1);

    take("new");
    begin();
    press("SocialLoginButton");
    press("AccountFoundAcceptButton");
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), player);
    EXPECT_EQ(name(), called);
    EXPECT_EQ(belongings(), owned);
    coins() += 77;
    const auto since = coins();
    save();

    take("old");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60));
    EXPECT_EQ(coins(), since);
}

TEST_F(TwoPhones, ASignInThatFailsLeavesTheLessonAsItWas) {
    take("new");
    begin();
    Config::Set("script.social.sign_in", "error");
    press("SocialLoginButton");
    ASSERT_TRUE(StepUntil([] { return !Logic::AccountChange::IsUnderWay(); }, 60));
    Config::Set("script.social.sign_in", "ok");
    closePopUps();
    press("SocialLoginButton"); // nobody has played before: he is known from now on, and learns to bat
    ASSERT_TRUE(StepUntil([] { return !Logic::AccountChange::IsUnderWay(); }, 60));
    EXPECT_FALSE(isShown("SocialLoginPanel"));
    press("WendrockMain/ScreenCanvas/Screens/Default/TutorialGameScreen/WendrockIntro/StateButton");
    EXPECT_EQ(Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState, Logic::OnBoardingStates::PracticeRightHit);
}

TEST_F(TwoPhones, AGameMovesToTheOtherEditionOrStays) {
    take("standard");
    StartInMenu();
    coins() = 4321;
    save();
    const auto player = id(), called = name();

    Edition::Set(false, true);
    Config::Set(Constants, R"([{"ID": 25, "Name": "migration_active", "Data": "TRUE"}])");
    std::string opened;
    App::Use({.OpenUrl = [&](const std::string& url) { opened = url; }, .IsInstalled = [](const std::string&) { return true; }});
    take("partner");
    begin();
    const auto goOver = [&] {
        EXPECT_FALSE(isShown("SocialLoginPanel"));
        press("DeepLinkButton");
        EXPECT_EQ(opened, "wendrocktarveldev://migration");
        App::Pause(true); // the standard edition is in front, and answers
        App::Pause(false);
        App::OpenLink("wendrocktarvelkesudev://migration?" + player);
    };
    goOver();
    press("CancelMigrationButton");
    press("YesAccountConfirmationButton");
    ASSERT_TRUE(StepUntil([] { return !Logic::AccountChange::IsUnderWay() && isShown("SocialLoginPanel"); }, 60)) << Ui::Read();
    EXPECT_TRUE(isShown("WendrockIntro"));
    EXPECT_NE(name(), called);

    take("partner");
    begin(); // he has thought again
    goOver();
    press("DoMigrationButton");
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << Ui::Read();
    EXPECT_EQ(id(), player);
    EXPECT_EQ(name(), called);
    EXPECT_EQ(coins(), 4321);
    press("ClaimRewardButton");
    ASSERT_TRUE(StepUntil([] { return Logic::Saved<Logic::PlayerDataModel>()->Migrated; }));
}
