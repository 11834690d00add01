#include "logic/screens/popups/pop_ups.h"
#include "logic/core/globals.h"

namespace Logic {

using OrvaneFramework::IScreenController;

void PopUps::Start() {
    Transient::Start();
    for (const auto type : Engine::AllOf<PopUpScreenType>()) _popups[type] = create(type);
}

Ref<PopUpScreenPresenter> PopUps::create(PopUpScreenType type) const {
    return std::dynamic_pointer_cast<PopUpScreenPresenter>(_popupScreenFactory->CreatePresenter(static_cast<int>(type)));
}

Tech::Routine PopUps::LoadAsync() {
    const auto barrier = NewBarrier("PopupsBarrier");
    for (const auto& [type, popUp] : _popups)
        if (popUp->IgnoreLazyLoading()) barrier->AddBlocker(loadPopupIfRequired(type));
    if (barrier->IsBlocked()) co_yield barrier;
    barrier->Delete();
}

PopUps::Loaded PopUps::loadPopupIfRequired(PopUpScreenType type) {
    const auto popUp = _popups.at(type);
    const auto running = _loading.find(type);
    if (running != _loading.end()) return running->second;
    const auto loaded = NewFuture<bool>();
    if (popUp->HasLoaded()) {
        loaded->SetValue(true);
        return loaded;
    }
    _loading[type] = loaded;
    const auto load = NewCoroutine(popUp->LoadAsync());
    On(load->Deleted, [this, type, popUp, loaded] {
        _loading.erase(type);
        if (popUp->HasLoaded())
            loaded->SetValue(true);
        else
            loaded->Delete();
    });
    return loaded;
}

PopUpFuture PopUps::GetPopup(PopUpScreenType type) {
    const auto future = NewFuture<Ref<PopUpScreenPresenter>>("Future: ShowPopup");
    const auto loaded = loadPopupIfRequired(type);
    On(loaded->Arrived, [this, type, future] { future->SetValue(_popups.at(type)); });
    return future;
}

PopUpFuture PopUps::Show(PopUpScreenType type) {
    const auto future = NewFuture<Ref<PopUpScreenPresenter>>("Future: ShowPopup");
    NewCoroutine(show(type, future), true, "PopUps.Show");
    return future;
}

Tech::Routine PopUps::show(PopUpScreenType type, PopUpFuture future) {
    Ref<IScreenController> controller;
    while (!(controller = Globals::CurrentScreenController())) co_yield Tech::NextFrame();
    if (CurrentPopUp) {
        Tech::Log::Warning("Attempting to show popup: " + Engine::NameOf(type) +
                           " when popup already showing is: " + Engine::NameOf(CurrentPopUp->Type()));
        Tech::Log::Error("Failed to show popup as there is already a popup active.");
        future->Delete(); // who waits for it goes on
        co_return;
    }
    const auto loaded = loadPopupIfRequired(type);
    _waitingShow = future;
    On(loaded->Arrived, [this, type, controller, future] {
        if (!future->IsDeleted()) appear(type, controller, future);
    });
}

void PopUps::appear(PopUpScreenType type, const Ref<IScreenController>& controller, const PopUpFuture& future) {
    if (CurrentPopUp) { // loaded meanwhile: who comes last takes the place
        Tech::Log::Warning("Attempting to show popup: " + Engine::NameOf(type) +
                           " when popup already showing is: " + Engine::NameOf(CurrentPopUp->Type()));
        CurrentPopUp->DismissPopUp();
    }
    if (_waitingShow == future) _waitingShow.reset();
    const auto popUp = _popups.at(type);
    const auto behind = controller->ActiveScreen();
    if (behind) behind->Pause();
    popUp->SetActive(true);
    CurrentPopUp = popUp;
    const Tech::Link<IScreenController> screens(controller);
    afterDismissal(popUp, [this, screens, behind] {
        if (const auto section = screens.Get()) {
            const auto active = section->ActiveScreen();
            if (active != behind)
                Tech::Log::Warning("Active Screen Has Changed. Expecting " + std::to_string(behind ? behind->ScreenID() : -1) +
                                   " but active screen is " + std::to_string(active ? active->ScreenID() : -1) +
                                   ".\nSubscriptions to the Dismissed event should be made after the call to show popup.");
            if (active && !active->IsDeleted()) active->Resume();
        }
        CurrentPopUp.reset();
    });
    future->SetValue(popUp);
}

PopUpFuture PopUps::ShowInFront(PopUpScreenType type) {
    const auto behind = CurrentPopUp;
    const auto popUp = _popups.at(type);
    popUp->SetToFrontPopup();
    popUp->SetActive(true);
    CurrentPopUp = popUp;
    afterDismissal(popUp, [this, behind] { CurrentPopUp = behind && !behind->IsDeleted() ? behind : nullptr; });
    const auto future = NewFuture<Ref<PopUpScreenPresenter>>("Future: ShowInFront");
    future->SetValue(popUp);
    return future;
}

void PopUps::DismissCurrentPopup() {
    if (const auto popUp = CurrentPopUp) popUp->DismissPopUp();
    if (const auto waiting = std::exchange(_waitingShow, nullptr)) waiting->Delete(); // the load itself runs on
}

void PopUps::ClearPopups() {
    if (const auto waiting = std::exchange(_waitingShow, nullptr)) waiting->Delete();
    std::vector<PopUpScreenType> gone;
    for (const auto& [type, popUp] : _popups)
        if (!popUp->IgnoreLazyLoading() && popUp->HasLoaded()) gone.push_back(type);
    // A stack of them goes from the front to the back.
    while (CurrentPopUp && std::find(gone.begin(), gone.end(), CurrentPopUp->Type()) != gone.end()) {
        const auto popUp = CurrentPopUp;
        popUp->DismissPopUp();
        if (CurrentPopUp == popUp) CurrentPopUp.reset();
    }
    for (const auto type : gone) {
        _dismissals.erase(type);
        _popups.at(type)->Delete();
        _popups.at(type) = create(type);
    }
}

}
