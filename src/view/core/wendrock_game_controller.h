#pragma once
#include "engine/core/console.h"
#include "engine/core/date_time.h"
#include "logic/core/logic_boot.h"
#include "logic/sections/wendrock_section_controller.h"
#include "view/core/wendrock_scope.h"

namespace Logic {
class LocalNotificationScheduler;
class LoadingScreenPresenter;
}

namespace View {

class ShopCampaignImageHandler;

/// Tells the crash reporter what the engine's log says went wrong, and what the game had logged before.
class EngineExceptionHandler final : public Engine::Listener {
public:
    explicit EngineExceptionHandler(Engine::Ref<Tech::ILogger> logger);

private:
    void onLogMessageReceived(const Engine::LogLine& line);
    const Engine::Ref<Tech::ILogger> _logger;
    bool _hasLoggedException = false;
};

/// The root of the running game: fills both locators and takes the player from the loading screen to the menu, or to the first match.
class WendrockGameController final : public Tech::Transient {
public:
    /// Around the first scene's main object.
    explicit WendrockGameController(const Engine::SceneObject& root);

    const Engine::Ref<Tech::Coroutine>& LoadCoroutine() const { return _loadCoroutine; }

protected:
    void Start() override;

private:
    Engine::Routine loadAsync();
    Engine::Routine setupLoadingScreen();
    Engine::Routine enterFirstSection();
    Logic::Globals::Settings settings() const;
    // Time in the background doesn't count for how long the start took.
    void onPauseLoadTimeCounter(bool paused);

    Engine::SceneObject _canvas;
    Engine::Ref<Tech::EngineLogger> _gameLogger;
    Engine::Ref<EngineExceptionHandler> _exceptionHandler;
    Engine::Ref<Logic::LoadingScreenPresenter> _loadingScreenPresenter;
    Engine::Ref<Logic::WendrockSectionController> _sectionController;
    Engine::Ref<Logic::LocalNotificationScheduler> _localNotificationsScheduler;
    Engine::Ref<ShopCampaignImageHandler> _campaignImages;
    Engine::Ref<Tech::Coroutine> _loadCoroutine;
    std::optional<Engine::DateTime> _lastPauseTime; // local; none while the player looks on
    std::vector<Engine::Ref<Engine::Line>> _loadTimeCounters;
    bool _hasEnteredSection = false;
};

/// Lies on the main object of the first scene, and drives the frame step of everything that waits.
class WendrockMain final : public Engine::Component {
public:
    /// How the running game starts; over when its first section is shown.
    static Engine::Ref<Tech::Coroutine> Start();

private:
    bool IsMain() const override { return true; }
    void OnCreate() override;
    void OnFrame(float seconds) override { Tech::Service::UpdateAll(seconds); }
    Engine::Ref<WendrockGameController> _controller;
};

}
