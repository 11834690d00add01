#pragma once
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/ui/pointer_router.h"
#include "engine/ui/ui.h"
#include "logic/screens/models/screen_models.h"
#include "logic/sections/section.h"
#include "tech/scene/scope.h"
#include "tests/tech/flow/flow_fixture.h"
#include "view/core/game_globals.h"
#include "view/core/screen_canvas.h"

/// Provides the canvas, the screen models and the assets of one asset map. Each frame updates services, as in the game.
struct ViewTest : FlowTest {
    explicit ViewTest(const Engine::Ref<Tech::IAssetMap>& assets) {
        Engine::App::Reset();
        Engine::PointerRouter::Current() = {}; // a press of the last test could otherwise block the first touch
        Engine::Display().Size = {2436, 1125};
        View::GameGlobals::AssetManager = std::make_shared<Tech::ResourcesAssetManager>(assets, assets);
        View::GameGlobals::ScreenCanvas = Tech::New<View::ScreenCanvas>();
        Logic::Globals::ScreenModels = std::make_shared<Logic::ScreenModels>();
        _hook = Engine::App::During(Engine::Phase::Components, [](float seconds) { Tech::Service::UpdateAll(seconds); });
    }
    ~ViewTest() override {
        Tech::Transient::EndAll();
        Logic::Globals::SectionController = nullptr;
        Logic::Globals::ScreenModels = nullptr;
        View::GameGlobals::ScreenCanvas = nullptr;
        View::GameGlobals::AssetManager = nullptr;
        Engine::Scenes::Clear();
        Engine::Assets::ReleaseUnused();
    }
    static void load(Tech::Physical& physical) {
        physical.NewCoroutine(physical.LoadAsync());
        EXPECT_TRUE(Engine::Ui::StepUntil([&physical] { return physical.State() == Tech::Physical::PhysicalState::Loaded; }));
    }

private:
    Engine::Ref<void> _hook;
};
