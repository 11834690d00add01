#include "framework/screens/screen_presenter.h"
#include "engine/core/app.h"

namespace OrvaneFramework {

Routine BaseScreenPresenter::LoadAsync() {
    struct Loading {
        bool& Is;
        ~Loading() { Is = false; }
    } loading{_isLoading}; // a destructor resets `_isLoading` even after an exception, because other coroutines wait until loading has ended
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
    // Calls `Pause` and `Resume` of the base class, because the overrides in this class handle requests of other code, such as pop-ups.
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

/// If the player has left the screen meanwhile, the presenter resumes only when he enters the screen again.
void BaseScreenPresenter::Resume() {
    _isPausedFromOutside = false;
    if (!_isLeft) Service::Resume();
}

}
