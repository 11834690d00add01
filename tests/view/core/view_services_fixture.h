/*
 * Gives tests an asset manager and an audio manager in `View::GameGlobals` and takes them away
 * afterwards. The audio manager is built from the asset manager, so it is created second and
 * dropped first.
 */
#pragma once
#include "engine/media/speaker.h"
#include "engine/scene/scenes.h"
#include "generated/assets/asset_map.h"
#include "logic/data/models/settings_data_model.h"
#include "tests/logic/screens/screens_fixture.h"
#include "view/core/audio_manager.h"

/// Provides the game's assets and sounds, and a section with simple screens.
struct ViewServicesTest : ScreensTest {
    ViewServicesTest() {
        View::GameGlobals::AssetManager =
            std::make_shared<Tech::ResourcesAssetManager>(std::make_shared<Generated::AssetMap>(), std::make_shared<Generated::ManagedAssetMap>());
        View::GameGlobals::AudioManager = New<View::AudioManager>(View::GameGlobals::AssetManager);
        step(5);
        // Forgets what was played during the five steps, so that a test starts with an empty list.
        Engine::Speaker::ForgetPlayed();
    }
    ~ViewServicesTest() override {
        // Transients end while both managers still exist, as their endings may use them.
        Tech::Transient::EndAll();
        View::GameGlobals::AudioManager = nullptr;
        View::GameGlobals::AssetManager = nullptr;
        Engine::Scenes::Clear();
        Engine::Assets::ReleaseUnused();
    }
    static View::AudioManager& sounds() { return *View::GameGlobals::AudioManager; }
    static Logic::SettingsDataModel& settings() { return *local<Logic::SettingsDataModel>(); }
    using Names = std::vector<std::string>;
    /// Returns the names of the sounds played since the last call.
    static Names played() {
        // Copies the names before the list is cleared.
        const auto names = Engine::Speaker::Played();
        Engine::Speaker::ForgetPlayed();
        return names;
    }
    Ref<Tech::Scope> Scope = New<Tech::Scope>(View::GameGlobals::AssetManager, "Section");
};
