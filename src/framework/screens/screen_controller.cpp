#include "framework/screens/screen_controller.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/scene/scenes.h"
#include "framework/sections/section_controller.h"

namespace OrvaneFramework {

static Engine::SceneObject screenLoader() { return Engine::Scenes::Find("WendrockMain/ScreenCanvas/ScreenLoader"); }

static void showScreenLoader(bool on) {
    if (auto loader = screenLoader()) loader.SetActive(on);
}

bool ScreenController::IsScreenLoaderShown() {
    const auto loader = screenLoader();
    return loader && loader.IsActiveInScene();
}

ScreenController::ScreenController(SectionController& sectionController, std::vector<int> screenIDs, Ref<IScreenFactory> screenFactory)
    : _sectionController(sectionController), _screenIDs(std::move(screenIDs)), _screenFactory(std::move(screenFactory)) {
    On(Deleted, [this] {
        if (_behindOverlay > 0) showScreenLoader(false);
    });
}

void ScreenController::Start() {
    Transient::Start();
    for (const int id : _screenIDs) _screenMap[id] = _screenFactory->CreatePresenter(id);
}

ScreenFuture ScreenController::loadScreenIfNecessary(int screenID) {
    // agreed: these lines go to the engine's console, not to the installed logger
    const auto log = [](const char* text) {
        Engine::Console::Write(Engine::LogKind::Info, std::string("ScreenController.loadScreenIfNecessary => ") + text);
    };
    auto& presenter = _screenMap.at(screenID);
    const auto future = NewFuture<Ref<IScreenPresenter>>("Future: loadScreenIfNecessary");
    if (presenter->IsDeleted()) {
        log("Deleted Presenter");
        presenter = _screenFactory->CreatePresenter(screenID);
        const auto load = NewCoroutine(presenter->LoadAsync());
        _sectionController->ShowLoadingScreen(load); // agreed: deleted screens load behind the loading screen, not the overlay
        On(load->Deleted, [=, this] { arrive(future, presenter); });
    } else if (presenter->IsLoading()) {
        future->EndWith(*NewCoroutine(waitForOther(future, presenter)));
    } else if (presenter->HasLoaded()) {
        log("No load required");
        future->SetValue(presenter);
    } else {
        log("Loaded False");
        loadBehindOverlay(future, presenter);
    }
    return future;
}

void ScreenController::loadBehindOverlay(const ScreenFuture& future, const Ref<IScreenPresenter>& presenter) {
    const auto load = NewCoroutine(presenter->LoadAsync());
    if (_behindOverlay++ == 0) showScreenLoader(true);
    const auto least = NewTimerInSeconds(ScreenLoaderMinimumTimeInSeconds);
    On(least->Elapsed, [=, this] {
        On(load->Deleted, [=, this] {
            if (--_behindOverlay == 0) showScreenLoader(false); // hide the overlay first, because opening the screen can fail
            arrive(future, presenter);
        });
    });
}

/// Waits until the screen has loaded for an earlier caller.
Routine ScreenController::waitForOther(ScreenFuture future, Ref<IScreenPresenter> presenter) {
    do {
        co_await Tech::Seconds(ScreenLoaderMinimumTimeInSeconds);
    } while (presenter->IsLoading());
    arrive(future, presenter);
}

/// Called when the loading of a screen has ended. Sets the value of the future, or, if loading has failed, deletes the presenter and the future.
void ScreenController::arrive(const ScreenFuture& future, const Ref<IScreenPresenter>& presenter) {
    if (IsDeleted()) return;
    DeleteUnlessLoaded(*presenter);
    if (presenter->HasLoaded()) future->SetValue(presenter);
    else future->Delete();
}

void ScreenController::DeleteUnlessLoaded(IScreenPresenter& presenter) {
    if (!presenter.HasLoaded()) dynamic_cast<Tech::Transient&>(presenter).Delete();
}

Routine ScreenController::loadAll() {
    for (const auto& [id, presenter] : _screenMap) {
        Tech::Log::Info("Load Screen: " + std::to_string(id));
        const auto screen = presenter; // copied, because the map's entry can be replaced while loading
        co_await EndOf(screen->LoadAsync());
        DeleteUnlessLoaded(*screen);
    }
}

/// Leaves a screen. Exceptions are only logged, so that they can't keep the player on the screen.
static void leave(const Ref<IScreenPresenter>& screen) {
    Engine::App::Guard([&] { screen->SetActive(false); });
}

ScreenFuture ScreenController::TransitionToScreen(int screenID, bool clearScreenStack) {
    const auto future = NewFuture<Ref<IScreenPresenter>>("Future: TransitionToScreen");
    const auto loaded = loadScreenIfNecessary(screenID);
    On(loaded->Deleted, [=, this] {
        if (loaded->HasValueBeenSet && Engine::App::Guard([&] { TransitionToScreen(loaded->Value, clearScreenStack); }))
            future->SetValue(loaded->Value);
        else
            future->Delete(); // deletes the future without a value, so that waiting coroutines continue
    });
    return future;
}

ScreenFuture ScreenController::TransitionToScreen(const Ref<IScreenPresenter>& screenPresenter, bool clearScreenStack) {
    const auto future = NewFuture<Ref<IScreenPresenter>>("Future: TransitionToScreen");
    const auto left = ActiveScreen();
    if (left == screenPresenter) { // agreed: the stack stays as it is, even if `clearScreenStack` is true
        future->SetValue(screenPresenter);
        return future;
    }
    if (left) leave(left);
    if (clearScreenStack) _screens.clear();
    _screens.push_back(screenPresenter);
    screenPresenter->SetActive(true);
    future->SetValue(screenPresenter);
    TransitionedToNewScreen.Raise(screenPresenter);
    return future;
}

std::optional<std::size_t> ScreenController::wayBack() const {
    for (auto place = _screens.size(); place-- > 0;)
        if (const auto& screen = _screens[place]; screen->IsBackEnabled() && screen != _screens.back()) return place;
    return {};
}

bool ScreenController::CanGoBackAScreen() const { return wayBack() && ActiveScreen()->IsBackEnabled(); }

ScreenFuture ScreenController::TransitionBackAScreen() {
    if (_screens.size() < 2) throw std::logic_error("Attempting to go back a screen with less than 2 screens on stack.");
    const auto place = wayBack();
    if (!place) throw std::logic_error("Attempting to go back a screen, but no earlier screen allows this.");
    const auto future = NewFuture<Ref<IScreenPresenter>>("Future: TransitionBackAScreen");
    leave(ActiveScreen());
    _screens.resize(*place + 1);
    const auto reached = ActiveScreen();
    reached->SetActive(true);
    future->SetValue(reached);
    TransitionedBackAScreen.Raise(reached);
    return future;
}

}
