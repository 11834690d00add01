#pragma once
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/dice.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/core/input.h"
#include "engine/core/language.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/services/stand_ins.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/ui.h"
#include "host/robot.h"
#include "host/start.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/networking/internet_connectivity_action.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/sections/wendrock_section_controller.h"
#include "tech/flow/flow.h"
#include "tech/general/random.h"
#include "view/core/game_globals.h"
#include "view/core/quenbar_debug.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <unistd.h>

/// Runs the whole game on a new phone, as the program does, but without drawing. Tests press its buttons with `Engine::Ui`. A test fails if the
/// console reports an exception, or if an object still exists after the game has ended.
struct GameTest : testing::Test, Engine::Listener {
    GameTest() {
        Engine::App::Reset();
        Engine::Device() = {};
        Engine::Display() = {};
        Engine::Language::Select(Engine::Language::English); // an earlier test may have changed the language
        Engine::Network::SetReach(Engine::Reach::Local);
        Engine::Clock::Set(Host::UsualStart(), Engine::TimeSpan::FromMinutes(330));
        Engine::Dice::Seed(1);
        Tech::Random::Seed(1);
        std::filesystem::remove_all(_saves);
        std::filesystem::create_directories(_saves);
        Engine::Files::SetDataFolder(_saves.string());
        On(Engine::Console::Written, [this](const Engine::LogLine& line) {
            if (line.Kind == Engine::LogKind::Exception) Faults += line.Text + "\n";
        });
    }
    ~GameTest() override {
        Engine::Files::OnStep({}); // a simulated full disk would also stop later tests
        for (const auto& url : _answered) Engine::Http::StopAnswering(url); // the handlers use the test's variables
        for (const auto& [key, value] : _settings) Engine::Config::Set(key, value);
        End();
        EXPECT_EQ(Faults, "");
        std::filesystem::remove_all(_saves);
    }

    /// Changes a setting until the end of the test, even if the test fails.
    void Set(const std::string& key, const std::string& value) {
        _settings.try_emplace(key, Engine::Config::Has(key) ? Engine::Config::Get(key) : "");
        Engine::Config::Set(key, value);
    }
    /// Changes the behaviour of a stand-in until the end of the test: `Script("web_service", "down")` changes the setting "script.web_service".
    void Script(const std::string& key, const std::string& value) { Set("script." + key, value); }

    /// Answers requests until the end of the test. `where`: a path of the web service, such as "/api/tarvel/over/get", or a URL of another service.
    void AnswerAt(const std::string& where, const Engine::Http::Handler& handler) {
        for (const auto& url : urlsOf(where)) {
            Engine::Http::Answer(url, handler);
            _answered.insert(url);
        }
    }
    /// From now on, the service itself replies again.
    static void StopAnsweringAt(const std::string& where) {
        for (const auto& url : urlsOf(where)) Engine::Http::StopAnswering(url);
    }

    /// Starts the game, and returns before it has loaded. After `End`, the game restarts with the same player's data. `replaceServices` can replace
    /// the stand-ins for outside services before the game uses them.
    void Start(const std::function<void()>& replaceServices = {}) {
        Logic::InternetConnectivityAction::AttemptNumber = 0; // as in a new process; otherwise, an earlier retry would count for this start
        Host::StartServices();
        _isRunning = true;
        if (replaceServices) replaceServices();
        Host::StartGame();
    }
    void End() {
        if (!std::exchange(_isRunning, false)) return;
        Host::EndGame();
        EXPECT_EQ(Tech::Transient::Count(), 0u);
        EXPECT_EQ(Engine::Scenes::ObjectCount(), 0u);
    }
    /// Starts the game without the tutorial, and waits for the main menu and the first save. Until `End`, the menu shows no offers and not all
    /// announcements, because `Debug->DisableTutorial` stays true. The current cup counts as announced, but this isn't saved, so the menu may
    /// announce it after `End` and `Start`.
    void StartInMenu() {
        Engine::Config::Set("debug.DisableTutorial", "true");
        Start();
        const bool isOpen = WaitFor(Logic::SectionType::FrontEnd);
        Engine::Config::Set("debug.DisableTutorial", "");
        ASSERT_TRUE(isOpen);
        Logic::Saved<Logic::CampaignDataModel>()->HasShownInitialCampaignLaunch = true;
        Wait(0.1f); // the start logs its last stage after the menu has opened
        const auto player = Logic::SavedHere<Logic::LocalPlayerDataModel>();
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return player->RemoteDataSuccessfullySaved; }));
    }
    /// Like `StartInMenu`, but from now on, the menu announces cups and events as it does for a player. Offers still don't appear.
    void StartInPlayersMenu() {
        StartInMenu();
        View::GameGlobals::Debug->DisableTutorial = false;
        Logic::Saved<Logic::ShopDataModel>()->NextUpsellTime = Engine::Clock::UtcNow() + Engine::TimeSpan::FromDays(99);
    }
    /// Returns whether the start has ended: the menu, the tutorial or a match is open.
    static bool HasStarted() { return Logic::Globals::IsInitialised && Logic::CurrentSectionType() != Logic::SectionType::None; }

    /// Leaves the menu for the search for an opponent, without a tap on a stadium.
    static void OpenMatch() {
        Logic::Globals::SectionController->TransitionToSection(Logic::SectionType::Game, "Test");
        ASSERT_TRUE(WaitFor(Logic::SectionType::Game));
    }
    /// Begins the return to the menu, which then does what it does after a match.
    static void ReturnFromMatch() {
        const auto menu = Logic::Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>();
        menu->SetupGameEntered();
        menu->RewardsScreenReachedTimeStamp = Engine::Clock::LocalNow();
        Logic::Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "Test");
    }

    /// Runs frames until this section is open and the loading screen is closed. Returns false if that takes longer than `seconds`.
    static bool WaitFor(Logic::SectionType section, float seconds = 30) {
        return Engine::Ui::StepUntil(
            [&] {
                const auto cover = Engine::Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen");
                return Logic::CurrentSectionType() == section && !Logic::Globals::SectionController->IsTransitioning() && !cover.IsActiveInScene();
            },
            seconds);
    }
    /// Runs frames until this screen of the menus is open. Returns false if that takes longer than `seconds`.
    static bool WaitFor(Logic::FrontEndScreenType screen, float seconds = 10) {
        return Engine::Ui::StepUntil([&] { return IsAt(screen); }, seconds);
    }
    static bool WaitFor(Logic::PopUpScreenType popUp, float seconds = 10) {
        return Engine::Ui::StepUntil([&] { return Logic::Globals::PopUps && Logic::Globals::PopUps->IsShowing(popUp); }, seconds);
    }
    static bool IsAt(Logic::FrontEndScreenType screen) { return Logic::CurrentFrontEndScreen() == screen; }
    /// Returns whether this screen of a match is open.
    static bool IsAt(Logic::GameScreenType screen) {
        const auto screens = Logic::CurrentSectionType() == Logic::SectionType::Game ? Logic::Globals::CurrentScreenController() : nullptr;
        return screens && screens->ActiveScreen() && screens->ActiveScreen()->ScreenID() == static_cast<int>(screen);
    }
    /// Opens a screen of the menus. Returns false if that takes longer than 10 s.
    static bool GoTo(Logic::FrontEndScreenType screen) {
        Logic::GotoFrontEndScreen(screen);
        return WaitFor(screen);
    }
    static void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += 1 / 60.f) Engine::App::Step(1 / 60.f);
    }
    /// Lets the robot play until `isOver` returns true. Returns false if that takes longer than `seconds`.
    static bool PlayUntil(Host::Robot& robot, const std::function<bool()>& isOver, float seconds = 600) {
        constexpr float Frame = 1 / 30.f;
        for (float passed = 0; !isOver(); passed += Frame) {
            if (passed >= seconds) return false;
            robot.Step();
            Engine::App::Step(Frame);
        }
        return true;
    }
    /// From now on, there is no space for files whose path contains `words`. `Files::OnStep({})` frees up space.
    static void FillDisk(const std::string& words) {
        Engine::Files::OnStep([words](std::string_view step, const std::string& path) {
            if (step == "write" && path.find(words) != path.npos) throw Engine::FileError("No space left on device");
        });
    }
    /// The player leaves the app, and returns after `seconds`.
    static void BeAway(double seconds) {
        Engine::App::Pause(true);
        Engine::Clock::Advance(seconds);
        Engine::App::Pause(false);
    }

    static Engine::TimeSpan TimeLeftOfCup() {
        return Logic::CampaignDataModel::EndOf(*Logic::CampaignDataModel::GetCurrentActiveCampaign()) - Engine::Clock::UtcNow();
    }
    /// The web service tells the game the current date, which decides which event and cup run.
    static void LearnDate() { Logic::Saved<Logic::LimitedAttemptDataModel>()->ServerDateString = Engine::Clock::UtcNow().ToText("dd/MM/yyyy"); }

    /// Presses a button: `ASSERT_TRUE(Pressed("HomeButton"))`. If the button can't be pressed, the test's failure says why, for example what covers
    /// it.
    static testing::AssertionResult Pressed(const std::string& path) {
        const auto pressed = Engine::Ui::Press(path);
        return pressed ? testing::AssertionSuccess() : testing::AssertionFailure() << path << ": " << pressed.InTheWay;
    }
    /// Presses a button. The test fails if the button can't be pressed.
    static void PressButton(const std::string& path) { EXPECT_TRUE(Pressed(path)); }
    /// Presses a button twice in the same frame. `path`: as for `FindObject`.
    static void PressTwice(const std::string& path) {
        ASSERT_TRUE(IsShown(path)) << path;
        const auto button = FindObject(path).Get<Engine::Button>();
        for (int i = 0; i < 2; ++i) button->Clicked.Raise();
    }
    /// Finds an object by its name or path. The path may begin at any object: "SoundOnOffButton/Off".
    static Engine::SceneObject FindObject(const std::string& path) {
        const auto slash = path.find('/');
        const auto first = Engine::Scenes::Find(path.substr(0, slash));
        return first && slash != path.npos ? first.Child(path.substr(slash + 1)) : first;
    }
    /// `path`: as for `FindObject`. Returns false if there is no such object.
    static bool IsShown(const std::string& path) {
        const auto object = FindObject(path);
        return object && object.IsActiveInScene();
    }
    /// `path`: as for `FindObject`.
    static std::string TextOf(const std::string& path) { return FindObject(path).Get<Engine::Text>()->Value(); }
    /// Waits until the button is shown and has stopped moving, and presses it.
    static void PressWhenShown(const std::string& name) {
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return IsShown(name); }, 60)) << name << "\n" << Engine::Ui::Read();
        Wait(0.6f);
        PressButton(name);
    }
    /// Path of an object in the visible pop-up. The screen behind it may have an object with the same name.
    static std::string InPopUp(const std::string& name) {
        const std::string popUps = "WendrockMain/ScreenCanvas/PopUp";
        for (const auto& popUp : Engine::Scenes::Find(popUps).Children())
            if (const auto found = popUp.Active() ? popUp.FindBelow(name) : Engine::SceneObject()) return found.Path();
        return popUps + "/" + name; // doesn't exist
    }
    /// Path of the button that chooses a save, in the pop-up that asks the player which one to keep. `save`: "Current" (this phone's) or "Other".
    static std::string SaveButton(const std::string& save) {
        return "WendrockMain/ScreenCanvas/PopUp/ProfileSelectPopUpScreen/Panel/Body/Content/ProfileComparisonSceneObject/" + save + "/Choose";
    }
    /// Path of the button that starts a match. The player must be on the screen where he chooses a stadium.
    static std::string StadiumButton(int stadium) {
        const auto strip = Engine::Scenes::Find("LevelSelectCarousel").Child("Viewport/Content").Path();
        return strip + "/Stadium " + std::to_string(stadium) + "/StandardSceneObject/UnlockedSceneObject/LevelSelectButton";
    }
    static void PressBack() {
        Engine::Input::Press(Engine::Key::Back);
        Engine::App::Step(1 / 60.f);
    }

    /// Records the events that the game sends for analytics. They are sent only on phones, so a test must first set `Engine::Device().Platform`.
    static auto& AnalyticsService() {
        return dynamic_cast<Engine::StandIns::AnalyticsOf<Engine::HostedAnalytics>&>(Engine::Services::Get<Engine::HostedAnalytics>());
    }

    /// Exceptions that the console has reported. A test that causes exceptions on purpose must clear this text.
    std::string Faults;

private:
    /// Returns a new path for each test. Settings are cached by path, so in the same folder a test would get the settings of the previous test.
    static std::filesystem::path newFolder() {
        static int made = 0;
        return std::filesystem::temp_directory_path() / ("wendrock-journey-" + std::to_string(getpid()) + "-" + std::to_string(++made));
    }

    /// Returns a path at all addresses that the web service may have. The edition and the build decide which one the game uses.
    static std::vector<std::string> urlsOf(const std::string& path) {
        if (!path.starts_with('/')) return {path};
        auto urls = Engine::Split(Engine::Config::Get("web_service.answered_here"), ' ');
        for (auto& url : urls) url += path;
        return urls;
    }

    const std::filesystem::path _saves = newFolder();
    std::map<std::string, std::string> _settings; // the original values of the changed settings
    std::set<std::string> _answered; // the URLs of `AnswerAt`
    bool _isRunning = false;
};
