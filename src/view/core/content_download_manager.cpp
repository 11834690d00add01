#include "view/core/content_download_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/language.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/dev_logs.h"

namespace View {

using Engine::Ref;
using Engine::Template;
using Logic::Globals;
using Tech::Log::Error;
using Tech::Log::Info;

static const Engine::Components::Known<CatalogUpdater> knownCatalogUpdater("CatalogUpdater");

/// Rounds down, so that the loading screen shows whole percents.
static float toHundredths(float fraction) { return std::trunc(fraction * 100) / 100; }

static void showProgress(float fraction, const std::string& textKey = "") {
    Globals::LoadingScreenPresenter->ShowLoadingProgress(fraction, textKey.empty() ? "" : Engine::Language::Get(textKey));
}

static void leaveBreadcrumb(const std::string& operation, const std::string& key = "") {
    Globals::AppServicesHandler->LogToCrashReporter("ContentDownloadManager." + operation + " => " + key);
}

// ---- start-up

void ContentDownloadManager::Initialize() {
    ContentSystem::ExceptionHandler = [](const std::string& operation, const Engine::Failure& failure) {
        const std::runtime_error error(operation + ": " + failure.Text);
        if (failure.Kind != "InvalidKey") Engine::Console::Write(error); // agreed: missing content is reported only to the crash reporter
        // The handler is null when the app is ending.
        if (Globals::AppServicesHandler) Globals::AppServicesHandler->LogExceptionToCrashReporter(error);
    };
    NewCoroutine(InitializeContentSystem());
}

Tech::Routine ContentDownloadManager::InitializeContentSystem() {
    const auto start = ContentSystem::Initialise();
    co_await start;
    if (start.Error()) co_return Error("The content system failed to initialise: " + start.Error()->Text + ", " + start.Name());
    Info("The content system is initialised.");
    const auto check = ContentSystem::CheckForCatalogUpdates();
    co_await check;
    // It is agreed that this line is logged as an error, although most starts find no updates.
    if (check.Error() || check.Result().empty()) co_return Error("No content updates available.");
    const auto update = ContentSystem::UpdateCatalogs(check.Result());
    co_await update;
    if (update.Error()) co_return Error("Failed to update content.");
    Info("Content updated successfully.");
}

// ---- a download

void ContentDownloadManager::Callbacks::Complete() {
    OnCompleted();
    WasCalled = true;
}

/// Runs a download. An exception in the download or in `OnCompleted` is handled like a network error. Otherwise, the loading screen would never
/// close.
void ContentDownloadManager::begin(Tech::Routine download, const Ref<Callbacks>& callbacks, Completed onBrokenOff) {
    const auto coroutine = NewCoroutine(std::move(download), false);
    On(coroutine->Deleted, [backKey = Globals::BackButtonHandler->SetEventOnly()]() mutable { backKey.reset(); });
    On(coroutine->BrokenOff, [=, this] {
        if (callbacks->WasCalled) return;
        _activeKeys.clear();
        if (onBrokenOff) onBrokenOff();
        reportFailure(*callbacks);
    });
}

void ContentDownloadManager::reportFailure(Callbacks& callbacks) {
    if (callbacks.OnFailed) callbacks.OnFailed();
    else showDownloadFailurePopup();
    callbacks.WasCalled = true;
}

// ---- a stadium

void ContentDownloadManager::LoadSceneAsync(std::string sceneKey, Completed onCompleted, Completed onFailed) {
    Info("LoadSceneAsync called");
    NewCoroutine(logDownloadSize(sceneKey), false);
    const auto load = ContentSystem::LoadScene(sceneKey);
    leaveBreadcrumb("LoadSceneAsync", sceneKey);
    // The initial progress. 1 if the download of the cricketers has ended in this frame, so that the full progress bar stays visible for a moment.
    const float shown = _playersLoadedInFrame == Engine::App::FrameNumber() ? 1 : 0;
    showProgress(shown);
    const auto callbacks = std::make_shared<Callbacks>(std::move(onCompleted), std::move(onFailed));
    begin(loadScene(std::move(sceneKey), load, shown, callbacks), callbacks, [=, this] {
        // The scene may finish loading after the error. Unload it, or it would remain loaded together with the next stadium.
        On(load.Done(), [load] {
            if (!load.Error()) Engine::Scenes::Unload(load.Result());
        });
    });
}

Tech::Routine ContentDownloadManager::logDownloadSize(std::string sceneKey) {
    const auto size = ContentSystem::GetDownloadSize(sceneKey);
    co_await size;
    if (!size.Error()) Info("Scene download size " + Engine::ToText(static_cast<double>(size.Result()) / (1 << 20)) + " MB");
}

Tech::Routine ContentDownloadManager::loadScene(std::string sceneKey, Engine::Task<Engine::Scene> load, float shown, Ref<Callbacks> callbacks) {
    const double startedAt = Engine::Clock::Uptime();
    _activeKeys.insert(sceneKey);
    while (!load.IsDone()) {
        // After this time in seconds, shows the text and resets a full progress bar. Stadiums that are stored on the phone load faster, so the text
        // would only flash.
        constexpr double Long = 0.5;
        const float progress = toHundredths(load.Progress());
        if (Engine::Clock::Uptime() - startedAt < Long) showProgress(std::max(shown, progress));
        else showProgress(progress, "loading_scene");
        co_await Tech::NextFrame();
    }
    if (!load.Error()) {
        Engine::Scenes::SetActive(load.Result());
        showProgress(1);
        Info("Scene loaded successfully. " + sceneKey);
    }
    _activeKeys.erase(sceneKey);
    DevLogs::Log("Scene download time =" + Engine::ToText(endDownload(startedAt)));
    // Must come last, because the callback may start the next download.
    if (!load.Error()) co_return callbacks->Complete();
    Error("Failed to load scene: " + load.Name());
    reportFailure(*callbacks);
}

// ---- the cricketers

void ContentDownloadManager::LoadCharacterTemplates(std::string label, Completed onCompleted, Completed onFailed) {
    Info("LoadCharacterTemplates called");
    showProgress(0, "loading_characters");
    _templateReferences.clear();
    const auto callbacks = std::make_shared<Callbacks>(std::move(onCompleted), std::move(onFailed));
    begin(loadKeysFromGroup(std::move(label), callbacks), callbacks);
}

Tech::Routine ContentDownloadManager::loadKeysFromGroup(std::string label, Ref<Callbacks> callbacks) {
    const auto locations = ContentSystem::LoadLocations(label);
    leaveBreadcrumb("LoadKeysFromGroup", label);
    co_await locations;
    if (locations.Error()) {
        Error("Failed to load resource locations for group: " + label);
        co_return reportFailure(*callbacks);
    }
    Info(Engine::Fill("Loaded {0} keys from label: {1}", {std::to_string(locations.Result().size()), label}));
    co_await loadTemplates(locations.Result(), std::move(callbacks));
}

Tech::Routine ContentDownloadManager::loadTemplates(std::vector<std::string> keys, Ref<Callbacks> callbacks) {
    leaveBreadcrumb("LoadTemplates");
    const double startedAt = Engine::Clock::Uptime();
    _hasDownloadFailed = false;
    // Loads all templates in this coroutine. A separate coroutine for each template would take one more frame per template, in total 1 s.
    for (std::size_t i = 0; i < keys.size() && !_hasDownloadFailed; ++i) {
        if (IsKeyBeingDownloaded(keys[i])) {
            Error("The asset with key " + keys[i] + " is already being downloaded.");
            break;
        }
        const auto load = ContentSystem::LoadTemplate(keys[i]);
        _activeKeys.insert(keys[i]);
        while (!load.IsDone()) {
            showProgress(toHundredths((static_cast<float>(i) + load.Progress()) / static_cast<float>(keys.size())), "loading_characters");
            co_await Tech::NextFrame();
        }
        _activeKeys.erase(keys[i]);
        if (load.Error()) {
            Error("Failed to load the template " + keys[i]);
            break;
        }
        _templateReferences[keys[i]] = load.Result();
    }
    endTemplates(keys.size(), startedAt, *callbacks);
}

/// Called when all `count` templates were downloaded, or after a failure.
void ContentDownloadManager::endTemplates(std::size_t count, double startedAt, Callbacks& callbacks) {
    const bool isComplete = !_hasDownloadFailed && _templateReferences.size() == count;
    if (isComplete) showProgress(1, "loading_characters");
    const std::string time = Engine::ToText(endDownload(startedAt));
    DevLogs::Log("Characters download time = " + time + " ms");
    Info("Testing: All characters loaded in " + time + " ms");
    if (isComplete) {
        _playersLoadedInFrame = Engine::App::FrameNumber();
        return callbacks.Complete();
    }
    const bool wasReported = std::exchange(_hasDownloadFailed, true); // true: another download has already reported the failure
    if (callbacks.OnFailed || !wasReported) reportFailure(callbacks);
}

TemplateFuture ContentDownloadManager::GetTemplate(std::string key) {
    const auto future = NewFuture<Ref<Template>>("Future: GetTemplate");
    future->EndWith(*NewCoroutine(findTemplate(std::move(key), future))); // after an exception, the value stays null, as for a missing template
    return future;
}

Tech::Routine ContentDownloadManager::findTemplate(std::string key, TemplateFuture future) {
    const auto locations = ContentSystem::LoadLocations(ContentSystem::LocalCharacters);
    co_await locations;
    const auto& local = locations.Result();
    Ref<Template> found;
    // Templates that are part of the app aren't added to `_templateReferences`, because the size of this map shows whether all downloads are
    // complete.
    if (std::find(local.begin(), local.end(), key) != local.end()) {
        const auto load = ContentSystem::LoadTemplate(key);
        co_await load;
        found = load.Result();
    } else if (const auto place = _templateReferences.find(key); place != _templateReferences.end()) {
        found = place->second;
    }
    if (!found) Error("There is no template " + key);
    future->SetValue(found);
}

// ---- common parts

float ContentDownloadManager::endDownload(double startedAt) {
    const auto milliseconds = static_cast<float>((Engine::Clock::Uptime() - startedAt) * 1000);
    _totalDownloadTime += milliseconds;
    return milliseconds;
}

void ContentDownloadManager::showDownloadFailurePopup() {
    Globals::AppServicesHandler->LogExceptionToCrashReporter(std::runtime_error("Download failed"));
    Globals::LoadingScreenPresenter->ForceKeepLoaderOn = false;
    Globals::LoadingScreenPresenter->SetActive(false);
    const auto popUp = Globals::PopUps->GetPopup<Logic::OkErrorPopUpPresenter>();
    On(popUp->Arrived, [](const Ref<Logic::OkErrorPopUpPresenter>& message) {
        message->SetUI("stadium_download_failed", "stadium_download_failed_description", "OK");
        Globals::PopUps->Show(message);
    });
}

bool ContentDownloadManager::CheckIfCharactersLoaded() const { return _templateReferences.size() == totalDownloadableTemplates; }

bool ContentDownloadManager::IfAllCharactersInDeckLoaded(const std::vector<std::uint32_t>& cardIds) const {
    constexpr auto& ids = ContentSystem::DownloadableCharacterCardIDs;
    return std::find_first_of(cardIds.begin(), cardIds.end(), ids.begin(), ids.end()) == cardIds.end() || CheckIfCharactersLoaded();
}

bool ContentDownloadManager::IfDownloadTimeIsAboveThreshold() const {
    Error("totalDownloadTime " + Engine::ToText(_totalDownloadTime)); // agreed: logged as an error, although it only reports the time
    return _totalDownloadTime >= matchReadyTimeThreshold;
}

Tech::Routine ContentDownloadManager::TellAfterLongDownload() {
    if (!IfDownloadTimeIsAboveThreshold()) co_return;
    const auto pending = Globals::PopUps->GetPopup<Logic::OkPopUpPresenter>();
    co_await EndOf(pending);
    const auto popUp = pending->Value;
    if (!popUp) co_return;
    popUp->SetUI("stadium_ready", "stadium_ready_description", "OK");
    Globals::LoadingScreenPresenter->ForceKeepLoaderOn = false;
    Globals::LoadingScreenPresenter->SetActive(false);
    Globals::PopUps->ShowInFront(popUp);
    while (popUp->IsActive() && !popUp->IsDeleted()) co_await Tech::NextFrame();
}

}
