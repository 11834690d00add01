#pragma once
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/files.h"
#include "engine/core/services.h"
#include "engine/core/services/app_services.h"
#include "engine/core/services/review.h"
#include "engine/core/settings.h"
#include "framework/services/analytics_manager.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/screen_models.h"
#include "logic/sections/wendrock_section_controller.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

/// Replaces texts that contain "damn". All other words are allowed.
struct OneWordFilter : Engine::WordFilter {
    bool HasBadWord(const std::string& text) const override { return text.find("damn") != std::string::npos; }
    std::string Replace(const std::string& text) const override { return HasBadWord(text) ? "****" : text; }
};

/// Records the errors that are sent to the crash reporter.
struct CrashReports : Engine::AppServices {
    static inline std::vector<std::string> Reports;
    Engine::Task<int> CheckDependencies() override { return Engine::Task<int>(); }
    Engine::Task<std::string> InstallationId() override { return Engine::Task<std::string>(); }
    void Log(const std::string&) override {}
    void Report(const std::exception& error) override { Reports.emplace_back(error.what()); }
    void SetUser(const std::string&) override {}
};

/// Raises `OnAppPaused` when the app is paused or resumed, as `View::OnAppPauseUtility` does in the game.
struct AppPauses : Logic::IOnAppPauseUtility, Engine::Listener {
    void Initialise() override { On(Engine::App::Paused, [this](bool paused) { OnAppPaused.Raise(paused); }); }
};

/// A device with an empty data folder, the built-in tables, and a new player's local and remote data. The clock starts at 1 May 2024, 12:00 UTC; the
/// time zone is India's (UTC+5:30).
struct PlayerTest : testing::Test {
    PlayerTest() {
        Engine::App::Reset();
        Tech::Service::DeltaTimeInSeconds = 0; // as before the first frame
        Engine::Console::ShowFrom({});
        Engine::Clock::Set(Engine::DateTime(2024, 5, 1, 12), Engine::TimeSpan::FromMinutes(330));
        std::filesystem::remove_all(Folder); // deletes the files of a killed run with the same process id
        std::filesystem::create_directories(Folder);
        Engine::Files::SetDataFolder(Folder);
        Engine::Config::Set("web_service.production_url", "");
        Engine::Config::Set("web_service.development_url", "");
        Engine::Config::Set("web_service.address", Base);
        Engine::Config::Set("web_service.salt", "p3pp3r");
        Engine::Config::Set("web_service.authorisation", "Y3JlZDpwYXNz");
        Engine::Services::Use<Engine::AppServices>(std::make_shared<CrashReports>());
        Engine::Services::Use<Engine::WordFilter>(std::make_shared<OneWordFilter>());
        loadTables();
        startApp();
    }
    ~PlayerTest() override {
        Engine::Files::OnStep({});
        Tech::Transient::EndAll();
        Logic::Globals::Clear();
        EXPECT_EQ(Tech::Transient::Count(), 0u);
        std::filesystem::remove_all(Folder);
        if (ChangesTables) Logic::MetaData::Clear();
    }

    /// Simulates a restart of the app. The tables stay loaded. The data stores are new, and aren't loaded yet.
    static void startApp() {
        using Logic::Globals;
        Tech::Transient::EndAll();
        Globals::Clear();
        Globals::ScreenModels = std::make_shared<Logic::ScreenModels>();
        Globals::OnAppPausedUtility = std::make_shared<AppPauses>();
        Globals::OnAppPausedUtility->Initialise();
        Globals::ConsumablesManager = std::make_shared<Logic::ConsumableManager>();
        Globals::SetPlayerData(Tech::New<Logic::LocalSavePlayerData>(), Tech::New<Logic::LumbrookRemoteSavePlayerData>());
        Globals::LocalPlayerData->Initialise();
        Globals::RemotePlayerData->Initialise();
        Logic::LumbrookRemoteDataWebRequestHelper::Initialise();
    }
    static void step(int frames = 1, float seconds = 0.05f) {
        for (int i = 0; i < frames; ++i) {
            Engine::App::Step(seconds);
            Tech::Service::UpdateAll(seconds);
        }
    }
    template <class T> static Engine::Ref<T> remote() { return Logic::Saved<T>(); }
    template <class T> static Engine::Ref<T> local() { return Logic::SavedHere<T>(); }
    /// Runs frames until the load or save has ended.
    static Logic::PlayerDataResult finish(const Logic::PlayerDataFuture& future) {
        for (int frames = 0; !future->HasValueBeenSet && frames < 2000; ++frames) step();
        EXPECT_TRUE(future->HasValueBeenSet) << future->Name << " didn't end within 2000 frames";
        return future->Value;
    }

    /// Set this to true in tests that change the tables, so that the next test loads them again.
    bool ChangesTables = false;
    static inline const std::string Base = "http://service.test";
    static inline const std::string Folder =
        (std::filesystem::temp_directory_path() / ("wendrock-test-" + std::to_string(getpid()))).string();

private:
    static void loadTables() {
        if (Logic::MetaData::Instance) return;
        Logic::MetaData::Initialise(false);
        Logic::MetaData::Instance->LoadConstants();
        Logic::MetaData::Instance->LoadData();
    }
};

/// A front end without screens. Records the ids of the requested screens.
struct FrontEndSection : OrvaneFramework::ISection {
    std::vector<int> Screens;
    int SectionID() const override { return 1; }
    Engine::Ref<Tech::Future<Engine::Ref<OrvaneFramework::IScreenPresenter>>> TransitionToScreen(int screenID, bool) override {
        Screens.push_back(screenID);
        return {};
    }
    static Engine::Ref<FrontEndSection> Show() {
        auto section = std::make_shared<FrontEndSection>();
        Logic::Globals::SectionController = Tech::New<Logic::WendrockSectionController>();
        Logic::Globals::SectionController->CurrentSection = section;
        return section;
    }
};
