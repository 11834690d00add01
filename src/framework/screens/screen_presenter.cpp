#include "framework/screens/screen_presenter.h"
#include "engine/core/app.h"

namespace OrvaneFramework {

Routine BaseScreenPresenter::LoadAsync() {
    struct Loading {
        bool& Is;
        ~Loading() { Is = false; }
    } loading{_isLoading}; // reset even after an exception, because other coroutines wait for it
    loading.Is = true;
    co_await _view->LoadAsync();
    if (!_view->HasLoaded()) throw Tech::WendrockException("The view of screen " + std::to_string(ScreenID()) + " did not load");
    PostLoad();
    _hasLoaded = true;
}

void BaseScreenPresenter::PostLoad() { Tech::Log::Info("Post Load"); }

void BaseScreenPresenter::Update() {
    Service::Update();
    if (_hasLoaded && !IsDeleted()) HandleInput();
}

void BaseScreenPresenter::SetActive(bool active) {
    _isActive = active;
    _isLeft = !active;
    _view->SetActive(active);
    const auto state = ServiceState();
    if (state != State::Running && state != State::Paused)
        throw std::logic_error("Screen Presenter is in an invalid state: " + Engine::NameOf(state));
    // Calls `Service::Pause` and `Resume` directly, because the overrides here are for requests from outside.
    if (active) {
        if (state == State::Paused && !_isPausedFromOutside) Service::Resume();
        EnteredScreen();
    } else {
        if (state == State::Running) Service::Pause();
        if (_hasLoaded) ExitedScreen();
    }
}

void BaseScreenPresenter::Pause() {
    Service::Pause();
    _isPausedFromOutside = true;
}

/// If the screen was left meanwhile, it continues when it is next entered.
void BaseScreenPresenter::Resume() {
    _isPausedFromOutside = false;
    if (!_isLeft) Service::Resume();
}

}
