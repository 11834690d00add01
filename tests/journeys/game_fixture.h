#pragma once
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/dice.h"
#include "engine/core/files.h"
#include "engine/core/input.h"
#include "engine/core/language.h"
#include "engine/core/settings.h"
#include "engine/scene/scenes.h"
#include "engine/ui/ui.h"
#include "host/start.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/sections/wendrock_section_controller.h"
#include "tech/flow/flow.h"
#include "tech/general/random.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <map>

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

    /// Starts the game, and returns before it has loaded. After `End`, the game restarts with the same player's data.
    void Start() {
        Host::StartServices();
        _isRunning = true;
        Host::StartGame();
    }
    void End() {
        if (!std::exchange(_isRunning, false)) return;
        Host::EndGame();
        EXPECT_EQ(Tech::Transient::Count(), 0u);
        EXPECT_EQ(Engine::Scenes::ObjectCount(), 0u);
    }
    /// Starts the game without the tutorial, and waits for the main menu and the first save.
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
        return Engine::Ui::StepUntil([&] { return Logic::Globals::PopUps->IsShowing(popUp); }, seconds);
    }
    static bool IsAt(Logic::FrontEndScreenType screen) { return Logic::CurrentFrontEndScreen() == screen; }
    /// Opens a screen of the menus. Returns false if that takes longer than 10 s.
    static bool GoTo(Logic::FrontEndScreenType screen) {
        Logic::GotoFrontEndScreen(screen);
        return WaitFor(screen);
    }
    static void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += 1 / 60.f) Engine::App::Step(1 / 60.f);
    }
    /// Presses a button. The test fails if the button can't be pressed, for example because something covers it.
    static void PressButton(const std::string& path) {
        const auto pressed = Engine::Ui::Press(path);
        EXPECT_TRUE(pressed) << path << ": " << pressed.InTheWay;
    }
    static bool IsShown(const std::string& name) {
        const auto object = Engine::Scenes::Find(name);
        return object.Exists() && object.IsActiveInScene();
    }
    /// Waits until the button is shown and has stopped moving, and presses it.
    static void PressWhenShown(const std::string& name) {
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return IsShown(name); }, 60)) << name << "\n" << Engine::Ui::Read();
        Wait(0.6f);
        PressButton(name);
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

    /// Exceptions that the console has reported. A test that causes exceptions on purpose must clear this text.
    std::string Faults;

private:
    /// Returns a new path for each test. Settings are cached by path, so in the same folder a test would get the settings of the previous test.
    static std::filesystem::path newFolder() {
        static int made = 0;
        return std::filesystem::temp_directory_path() / ("wendrock-journey-" + std::to_string(getpid()) + "-" + std::to_string(++made));
    }

    const std::filesystem::path _saves = newFolder();
    std::map<std::string, std::string> _settings; // the original values of the changed settings
    bool _isRunning = false;
};
