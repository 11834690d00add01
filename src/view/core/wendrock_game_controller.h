#pragma once
#include "engine/core/console.h"
#include "engine/core/date_time.h"
#include "logic/sections/wendrock_section_controller.h"
#include "logic/startup/logic_boot.h"
#include "view/core/wendrock_scope.h"

namespace Logic {
class LocalNotificationScheduler;
class LoadingScreenPresenter;
}

namespace View {

/// Sends the first 100 characters of the call stack of each logged exception and failed assertion to the crash reporter. At the first
/// `WendrockException`, also writes the game's last log lines to the console.
class EngineExceptionHandler final : public Engine::Listener {
public:
    explicit EngineExceptionHandler(Engine::Ref<Tech::ILogger> logger);

private:
    void onLogMessageReceived(const Engine::LogLine& line);
    const Engine::Ref<Tech::ILogger> _logger;
    bool _hasLoggedException = false;
};

/// Starts the game: creates the objects in `GameGlobals` and `Logic::Globals`, and then opens the menu, or the first lesson for a new player.
class WendrockGameController final : public Tech::Transient {
public:
    /// `root`: the main object of the first scene.
    explicit WendrockGameController(const Engine::SceneObject& root);

    const Engine::Ref<Tech::Coroutine>& LoadCoroutine() const { return _loadCoroutine; }

protected:
    void Start() override;

private:
    Engine::Routine loadAsync();
    Engine::Routine setupLoadingScreen();
    Engine::Routine enterFirstSection();
    static Logic::Globals::Settings settings();
    // Excludes the time in the background from the measured startup time.
    void onPauseLoadTimeCounter(bool paused);

    Engine::SceneObject _canvas;
    Engine::Ref<EngineExceptionHandler> _exceptionHandler;
    Engine::Ref<Logic::LoadingScreenPresenter> _loadingScreenPresenter;
    Engine::Ref<Logic::WendrockSectionController> _sectionController;
    Engine::Ref<Logic::LocalNotificationScheduler> _localNotificationsScheduler;
    Engine::Ref<Tech::Coroutine> _loadCoroutine;
    std::optional<Engine::DateTime> _pausedSince; // UTC; nullopt while the app is active
    bool _hasEnteredSection = false; // stays true if the player has already left the section again
};

/// A component of the first scene's main object. It starts the game, and updates all services in each frame.
class WendrockMain final : public Engine::Component {
public:
    /// Returns the coroutine that starts the game. The coroutine ends when the first section is shown.
    static Engine::Ref<Tech::Coroutine> Startup();

private:
    bool IsMain() const override { return true; }
    void OnCreate() override;
    void OnFrame(float seconds) override { Tech::Service::UpdateAll(seconds); }
    Engine::Ref<WendrockGameController> _controller;
};

}
