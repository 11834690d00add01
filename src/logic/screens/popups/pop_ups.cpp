/*
 * Keeps one presenter for each pop-up type, loads it on demand, and tracks the visible ones as a
 * stack. `Show` waits for a screen controller and for the load, then replaces the current pop-up
 * and pauses the active screen, while `ShowInFront` only adds to the stack. When a pop-up closes,
 * its `Hidden` event leads to `hidden`, which removes the entry and resumes the screen. Calls of
 * `Show` that still wait for a load are in `_waitingShows`, where the closing functions can cancel
 * them.
 */
#include "logic/screens/popups/pop_ups.h"
#include "engine/core/app.h"
#include "logic/core/globals.h"

namespace Logic {

using OrvaneFramework::IScreenController;

void PopUps::Start() {
    Transient::Start();
    for (const auto type : Engine::AllOf<PopUpScreenType>()) create(type);
}

// Also replaces a deleted pop-up, so look presenters up by type after a load instead of keeping an
// older reference. The factory must return a `PopUpScreenPresenter` for each type, because the
// result is used at once.
void PopUps::create(PopUpScreenType type) {
    const auto popUp = std::dynamic_pointer_cast<PopUpScreenPresenter>(_popupScreenFactory->CreatePresenter(static_cast<int>(type)));
    On(popUp->Hidden, [this, type] { hidden(type); });
    _popups[type] = popUp;
}

// ---- loading

Tech::Routine PopUps::LoadAsync() {
    std::vector<Loaded> loading; // all pop-ups load at the same time
    for (const auto& [type, popUp] : _popups)
        if (popUp->IgnoreLazyLoading()) loading.push_back(loadPopupIfRequired(type));
    for (const auto& popUp : loading) co_await EndOf(popUp);
}

PopUps::Loaded PopUps::loadPopupIfRequired(PopUpScreenType type) {
    const auto running = _loading.find(type);
    // A second request during the load shares the first one's future, so a pop-up is never loaded
    // twice at the same time.
    if (running != _loading.end()) return running->second;
    const auto popUp = _popups.at(type);
    const auto loaded = NewFuture<bool>();
    if (popUp->HasLoaded()) {
        loaded->SetValue(true);
        return loaded;
    }
    const auto load = NewCoroutine(popUp->LoadAsync());
    _loading[type] = loaded;
    On(load->Deleted, [this, type, popUp, loaded] {
        // Runs after success and failure alike; `HasLoaded` tells them apart. The entry goes
        // first, so that a later request doesn't join a finished load.
        _loading.erase(type);
        if (popUp->HasLoaded()) return loaded->SetValue(true);
        if (!IsDeleted()) { // a partly loaded pop-up can't be loaded again, so create a new pop-up for the next attempt
            Engine::App::Guard([&] { popUp->Delete(); });
            Engine::App::Guard([&] { create(type); });
        }
        // Comes after `create`, so a caller that reacts to the failure by trying again finds the
        // new pop-up.
        loaded->Delete();
    });
    return loaded;
}

PopUpFuture PopUps::GetPopup(PopUpScreenType type) {
    const auto future = NewFuture<Ref<PopUpScreenPresenter>>("Future: ShowPopup");
    whenLoaded(type, future, [this, type, future] { future->SetValue(_popups.at(type)); });
    return future;
}

// ---- showing

static void warnOfOther(PopUpScreenType wanted, const PopUpScreenPresenter& current) {
    Tech::Log::Warning("Attempting to show popup: " + Engine::NameOf(wanted) + " when popup already showing is: " + Engine::NameOf(current.Type()));
}

PopUpFuture PopUps::Show(PopUpScreenType type) {
    const auto future = NewFuture<Ref<PopUpScreenPresenter>>("Future: ShowPopup");
    const bool hasBegun = Engine::App::Guard([&] { // after an error, deletes the future, so that the caller can continue
        On(NewCoroutine(show(type, future), true, "PopUps.Show")->BrokenOff, [future] { future->Delete(); });
    });
    if (!hasBegun) future->Delete();
    return future;
}

Tech::Routine PopUps::show(PopUpScreenType type, PopUpFuture future) {
    Ref<IScreenController> screens;
    while (!(screens = Globals::CurrentScreenController())) co_await Tech::NextFrame();
    if (CurrentPopUp) {
        warnOfOther(type, *CurrentPopUp);
        Tech::Log::Error("Failed to show popup as there is already a popup active.");
        future->Delete();
        co_return;
    }
    _waitingShows.emplace(type, future);
    // Removes the entry of a cancelled or failed call, so that `IsLoadingPopup` doesn't stay true.
    On(future->Deleted, [this] { std::erase_if(_waitingShows, [](const auto& show) { return show.second->IsDeleted(); }); });
    whenLoaded(type, future, [this, type, screens, future] {
        // from now on, the dismissal of another pop-up doesn't cancel this call
        std::erase_if(_waitingShows, [&](const auto& show) { return show.second == future; });
        // Checked only now, because another pop-up may have opened during the load. If that is the
        // waiting pop-up, whose `IsBackEnabled` is false, this call ends without a value.
        if (!CanGiveWay() || !Engine::App::Guard([&] { appear(type, screens); })) return future->Delete();
        future->SetValue(_popups.at(type));
    });
}

void PopUps::appear(PopUpScreenType type, const Ref<IScreenController>& screens) {
    if (CurrentPopUp) { // another pop-up was shown while this pop-up was loading, and is now replaced
        warnOfOther(type, *CurrentPopUp);
        CurrentPopUp->DismissPopUp();
    }
    // Read after the old pop-up has closed, because closing resumes the screen behind it, and
    // listeners may have changed the active screen.
    const auto active = screens->ActiveScreen();
    if (active) active->Pause();
    bringToFront({_popups.at(type), screens, active});
}

PopUpFuture PopUps::ShowInFront(PopUpScreenType type) {
    const auto popUp = _popups.at(type);
    bringToFront({popUp, {}, {}});
    const auto future = NewFuture<Ref<PopUpScreenPresenter>>("Future: ShowInFront");
    future->SetValue(popUp);
    return future;
}

void PopUps::bringToFront(Shown shown) {
    const auto popUp = shown.PopUp;
    const auto earlier = std::ranges::find(_shown, popUp, &Shown::PopUp);
    // A pop-up that is already shown moves to the top and keeps its old entry, including the
    // screen it has paused. For example, raising A in [A, B, C] gives [B, C, A].
    if (earlier == _shown.end())
        _shown.push_back(std::move(shown));
    else
        std::rotate(earlier, earlier + 1, _shown.end());
    CurrentPopUp = popUp;
    popUp->SetToFrontPopup();
    popUp->SetActive(true); // must come last, because the pop-up may close itself immediately
}

// Covered pop-ups count too. With no visible pop-up the result is true.
bool PopUps::CanGiveWay() const {
    return std::ranges::all_of(_shown, [](const Shown& shown) { return shown.PopUp->IsBackEnabled(); });
}

// ---- closing

void PopUps::hidden(PopUpScreenType type) {
    const auto place = std::ranges::find(_shown, _popups.at(type), &Shown::PopUp);
    if (place == _shown.end()) return;
    // A copy, because the paused screen is still needed after the entry is erased.
    const Shown gone = *place;
    _shown.erase(place);
    // `Hidden` is raised before `Dismissed`, so listeners of `Dismissed` already see the new
    // topmost pop-up, or null, and can call `Show`. If A is hidden in [A, B], B stays current.
    CurrentPopUp = _shown.empty() ? nullptr : _shown.back().PopUp;

    const auto screens = gone.Screens.Get();
    if (!screens) return;
    const auto paused = gone.Paused.Get(), active = screens->ActiveScreen();
    if (paused && !paused->IsDeleted()) paused->Resume();
    if (active == paused) return;
    // The active screen changed while the pop-up was open, so it is resumed as well as the paused
    // one. In the message, -1 means no screen.
    Tech::Log::Warning("Active Screen Has Changed. Expecting " + std::to_string(paused ? paused->ScreenID() : -1) + " but active screen is " +
                       std::to_string(active ? active->ScreenID() : -1) +
                       ".\nSubscriptions to the Dismissed event should be made after the call to show popup.");
    if (active && !active->IsDeleted()) active->Resume();
}

/// Cancels calls of `Show`. The pop-ups continue to load, but won't be shown.
static void callOff(const std::multimap<PopUpScreenType, PopUpFuture>& shows) {
    for (const auto& [type, show] : shows) show->Delete();
}

void PopUps::Dismiss(PopUpScreenType type) {
    const auto [first, last] = _waitingShows.equal_range(type);
    // Passes a copy of the range, because deleting a future erases its entry from `_waitingShows`
    // during the loop.
    callOff({first, last});
    if (IsShowing(type)) return DismissCurrentPopup(); // also cancels pop-ups that are still loading
    if (IsUp(type)) GetPopUp(type)->DismissPopUp();
}

void PopUps::DismissCurrentPopup() {
    // Empties the list first, because listeners of `Dismissed` may call `Show`, and these new calls must not be cancelled.
    const auto waiting = std::exchange(_waitingShows, {});
    if (const auto popUp = CurrentPopUp) popUp->DismissPopUp();
    callOff(waiting);
}

void PopUps::ClearPopups() {
    // Works on a copy from the top down, since each dismissal changes `_shown`. The check for
    // `IsActive` skips pop-ups that a listener has closed in the meantime.
    for (auto shown = _shown; !shown.empty(); shown.pop_back())
        if (const auto popUp = shown.back().PopUp; popUp->IsActive()) popUp->DismissPopUp();
    callOff(std::exchange(_waitingShows, {}));
    for (const auto type : Engine::AllOf<PopUpScreenType>()) {
        const auto popUp = _popups.at(type);
        if (popUp->IsActive()) { // a listener of `Dismissed` has shown this pop-up again
            // Avoids `DismissPopUp`, whose `Dismissed` event could make the listener show the
            // pop-up yet again. `Hidden` isn't raised either, so `hidden` is called directly.
            popUp->SetActive(false);
            hidden(type);
        }
        // Pop-ups that haven't loaded, including those still loading, keep their presenter.
        if (popUp->IgnoreLazyLoading() || !popUp->HasLoaded()) continue;
        popUp->Delete();
        create(type);
    }
}

}
