/*
 * Runs the startup of the game and forwards its errors. `WendrockMain` creates the controller,
 * whose constructor sets up logging and `GameGlobals`; `Start` then fills `Globals` and creates
 * the coroutine for `loadAsync`. That coroutine goes through the loading screen, the app services,
 * the global data and the first section in this order, since later steps use objects from earlier
 * ones. `Globals::CurrentLoadStep` records the step for the message that is shown if the coroutine
 * breaks off, and a separate counter measures the time in the background.
 */
#include "view/core/wendrock_game_controller.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/core/localization_manager.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/notifications/local_notification_manager.h"
#include "logic/startup/player_data_boot.h"
#include "view/core/developer_hooks.h"
#include "view/core/on_app_pause_utility.h"
#include "view/core/quenbar_debug.h"
#include "view/core/section_factory.h"
#include "view/data/meta_game_data.h"
#include "view/game/tutorial.h"
#include "view/platform/analytics_back_ends.h"
#include "view/platform/hosted_services.h"
#include "view/platform/mediation_ads_manager.h"
#include "view/platform/purchase_manager.h"
#include "view/platform/social_friend_handler.h"
#include "view/platform/user_login_factory.h"
#include "view/screens/loading_screen_view.h"
#include "view/screens/scene_pop_ups.h"
#include "view/screens/screen_factories.h"
#include "view/screens/shop/shop_campaign_image_handler.h"

namespace View {

using Engine::Ref;
using Engine::Routine;
using Logic::Globals;
using Tech::CodeDiagnostic;
namespace AnalyticsUtility = Logic::AnalyticsUtility;

static const Engine::Components::Known<WendrockMain> knownWendrockMain("WendrockMain");

void WendrockMain::OnCreate() {
    _object.KeepAcrossScenes();
    _controller = Tech::New<WendrockGameController>(_object);
}

// Call this after `OnCreate` has made the controller and the controller's `Start` has set the
// coroutine, because both are read directly.
Ref<Tech::Coroutine> WendrockMain::Startup() { return Engine::Scenes::Find("WendrockMain").Get<WendrockMain>()->_controller->LoadCoroutine(); }

// ---- exceptions

EngineExceptionHandler::EngineExceptionHandler(Ref<Tech::ILogger> logger) : _logger(std::move(logger)) {
    On(Engine::Console::Written, &EngineExceptionHandler::onLogMessageReceived);
}

void EngineExceptionHandler::onLogMessageReceived(const Engine::LogLine& line) {
    // Other kinds are ignored, including the Info lines that this method writes itself.
    if (line.Kind != Engine::LogKind::Exception && line.Kind != Engine::LogKind::Assertion) return;
    if (Globals::AppServicesHandler) Globals::AppServicesHandler->LogToCrashReporter(Engine::FirstCharacters(line.Stack, 100));
    if (_hasLoggedException || line.Text.find("WendrockException") == std::string::npos) return;
    // Set before the writes below. The last of them is an exception line with the same text, so
    // without the flag it would start the whole dump again when `Written` reports it.
    _hasLoggedException = true;
    Tech::Log::Error(line.Text);
    if (_logger->DoesMaintainLogBuffer())
        for (const auto& kept : _logger->GetLogBuffer()) Engine::Console::Write(Engine::LogKind::Info, kept);
    else
        Engine::Console::Write(Engine::LogKind::Info, "Game Logger is not maintaining a buffer.");
    Engine::Console::Write(Engine::LogKind::Exception, "[EngineExceptionHandler]\t" + line.Text);
}

// ---- the controller

WendrockGameController::WendrockGameController(const Engine::SceneObject& root)
    : Transient("WendrockGameController"), _canvas(root.Child("ScreenCanvas")) {
    // `Tech::Log` and the exception handler share one logger, so the buffer that the handler
    // writes out is the one that belongs to the game's log.
    const auto logger = std::make_shared<Tech::EngineLogger>();
    Tech::Log::Intitialise(logger);
    Engine::App::SetFrameRate(Engine::Display().RefreshRate);
    AnalyticsUtility::SetAppLaunchTimeToNow();
    _exceptionHandler = std::make_shared<EngineExceptionHandler>(logger);
    // Must come before the next line, which uses the `LocalizationManager` in `GameGlobals`.
    GameGlobals::Initialise(root);
    GameGlobals::LocalizationManager->SelectAtStart();
}

void WendrockGameController::Start() {
    Transient::Start();
    // `Globals` must be ready before the coroutine runs, because `loadAsync` uses its
    // `AppServicesHandler` and the error handler uses its `ScenePopUps`.
    Globals::Intialise(Tech::New<Logic::LocalSavePlayerData>(), Tech::New<Logic::LumbrookRemoteSavePlayerData>(),
                       std::make_shared<ScenePopUps>(_canvas));
    _loadCoroutine =
        NewCoroutine(loadAsync(), false, "Main Controller Load"); // starts in the next frame, when the error handler below exists
    // For example, a break during `InitialiseAsync` gives the message "The startup has failed at
    // AppServices".
    On(_loadCoroutine->BrokenOff, [] { Globals::ScenePopUps->ShowDataIssues("The startup has failed at " + Globals::CurrentLoadStep); });
}

Globals::Settings WendrockGameController::settings() {
    Globals::Settings settings;
    settings.AnalyticsFactory = std::make_shared<AnalyticsFactory>();
    settings.PurchaseManager = Tech::New<PurchaseManager>();
    settings.PopUpsFactory = std::make_shared<PopUpFactory>();
    settings.RemoteConfigFactory = std::make_shared<RemoteConfigFactory>();
    settings.UserLoginFactory = std::make_shared<UserLoginFactory>();
    settings.FriendHandlerFactory = std::make_shared<FriendHandlerFactory>();
    settings.AdsHandler = Tech::New<OrvaneFramework::AdManager>(Tech::New<MediationAdsManager>(), std::make_shared<InterstitialAdsDisplayManager>());
    settings.PushNotificationFactory = std::make_shared<PushNotificationFactory>();
    settings.NotificationHandler = std::make_shared<Logic::LocalNotificationManager>();
    settings.OnAppPauseUtility = std::make_shared<OnAppPauseUtility>();
    if (GameGlobals::Debug->IgnoreRemoteConfigData)
        settings.RemoteConfigManager = Tech::New<Logic::DefaultDataRemoteConfigManager>();
    else
        settings.RemoteConfigManager = Tech::New<Logic::RemoteConfigManager>();
    return settings;
}

Routine WendrockGameController::setupLoadingScreen() {
    const auto view = Tech::New<LoadingScreenView>(_canvas.Child("LoadingScreen"));
    // The order is fixed: the view is loaded before the presenter gets it, and the section
    // controller needs the presenter.
    co_await view->LoadAsync();
    _loadingScreenPresenter = Tech::New<Logic::LoadingScreenPresenter>(view);
    _sectionController = Tech::New<Logic::WendrockSectionController>(_loadingScreenPresenter, std::make_shared<SectionFactory>());
}

Routine WendrockGameController::loadAsync() {
    auto& relay = *GameGlobals::EngineMessageProxy;
    // Registered before the first wait, so that interruptions during the steps below are counted.
    const auto pauses = On(relay.OnPause, &WendrockGameController::onPauseLoadTimeCounter);
    // `OnFocus` reports true when the focus returns, while the counter expects true for a pause,
    // so the value is inverted.
    const auto focusChanges = On(relay.OnFocus, [this](bool hasFocus) { onPauseLoadTimeCounter(!hasFocus); });
    CodeDiagnostic time("WendrockGameController.LoadAsync");
    Globals::CurrentLoadStep = "SetupLoadingScreen";
    co_await setupLoadingScreen();

    Globals::CurrentLoadStep = "AppServices";
    _loadingScreenPresenter->ShowLoadingProgress(0, "");
    co_await EndOf(Globals::AppServicesHandler->InitialiseAsync());
    // `settings` makes new objects at each call. The result is kept, so that `LoadAnalytics` and
    // `Globals::LoadAsync` get the same ones.
    const auto bootSettings = settings();
    Globals::LoadAnalytics(bootSettings);
    AnalyticsUtility::LogAppLoadStage("AppServices_Initialised");
    _loadingScreenPresenter->ShowLoadingProgress(0.05f, "");

    Globals::CurrentLoadStep = "GameGlobals.LoadAsync";
    co_await GameGlobals::LoadAsync(_loadingScreenPresenter);
    DeveloperHooks::PreLoad();
    co_await Globals::LoadAsync(_sectionController, _loadingScreenPresenter, bootSettings);

    Globals::CurrentLoadStep = "FirstSection";
    GameGlobals::LocalizationManager->Initialise();
    Globals::AppServicesHandler->SetCrashReporterPlayerID(Logic::ThisPhone()->PlayerID);
    Tech::Log::Info("Globals.UserLoginManager.IsLoggedIn: " + Engine::ToText(Globals::UserLoginManager->IsLoggedIn()));
    AddDependant(Tech::New<ShopCampaignImageHandler>());
    _localNotificationsScheduler = std::make_shared<Logic::LocalNotificationScheduler>(relay.OnPause);
    co_await DeveloperHooks::PostLoad();
    {
        CodeDiagnostic part("WendrockGameController.LoadAsync => Combine Meta Data");
        // The combined tables must be filled before the first section opens. The rows of the rules
        // must be in `Logic::MetaData::Instance` by now.
        GameGlobals::MetaData->CombineData();
    }
    DeveloperHooks::SkipTutorial();
    co_await enterFirstSection();

    // From here on, time in the background no longer belongs to the startup and is not counted.
    relay.OnPause.Remove(pauses);
    relay.OnFocus.Remove(focusChanges);
}

Routine WendrockGameController::enterFirstSection() {
    const bool hasPlayed = Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete();
    CodeDiagnostic time(hasPlayed ? "WendrockGameController.LoadAsync => SectionController.TransitionToSection"
                                  : "WendrockGameController.LoadAsync => Tutorial.Tutorial.StartTutorial");
    _loadingScreenPresenter->ShowLoadingSpinner("");
    _loadingScreenPresenter->ShowTips(); // `ShowLoadingSpinner` has hidden the tip that the player may be reading
    // Listens before the transition starts, so that the arrival can't be missed. The flag is
    // needed because a wait that ends without an error does not prove that a section was entered.
    const auto arrival = On(_sectionController->TransitionedToSection, [this](OrvaneFramework::ISection&) { _hasEnteredSection = true; });
    if (hasPlayed) {
        const auto move = _sectionController->TransitionToSection(Logic::SectionType::FrontEnd, "WendrockGameController.LoadAsync");
        co_await move;
    } else {
        co_await Tutorial::StartTutorial();
    }
    _sectionController->TransitionedToSection.Remove(arrival);
    if (!_hasEnteredSection) throw Tech::WendrockException("The startup has ended without an error, but no section was entered");
    // If the player has already tapped a button, the next transition has begun and needs the loading screen.
    if (hasPlayed && !_sectionController->IsTransitioning()) _loadingScreenPresenter->SetActive(false);
    // The player has no id yet if he closed the app in an earlier run before the web service had assigned one.
    if (hasPlayed && !Logic::ThisPhone()->HasPlayerID()) Globals::AssignPlayerIDDoRemoteSaveGlobals(false);
    // Comes after the check of `_hasEnteredSection`, so this stage is logged only if a section was
    // entered.
    AnalyticsUtility::LogAppLoadStage(hasPlayed ? "FrontEnd_Loaded" : "Tutorial_Loaded");
}

/// Called when the app pauses or resumes, and when it loses or gains the focus. The phone reports these events in any order. Measures the time from
/// the first pause or loss of focus to the first return.
void WendrockGameController::onPauseLoadTimeCounter(bool paused) {
    // UTC, so that a change of the phone's time zone during the pause does not distort the
    // difference.
    const auto now = Engine::Clock::UtcNow();
    // Only the first loss sets the start. Example: paused at 10 s, focus lost at 11 s, resumed at
    // 15 s, focus back at 16 s. The start stays at 10 s, the resume adds 5 s * 1000 = 5000 ms and
    // clears the start, and the last event finds no start and adds nothing.
    if (paused && !_pausedSince) _pausedSince = now;
    if (paused || !_pausedSince) return;
    AnalyticsUtility::AddAppLaunchPauseTimeInMilliseconds((now - *_pausedSince).TotalSeconds() * 1000);
    _pausedSince.reset();
}

}
