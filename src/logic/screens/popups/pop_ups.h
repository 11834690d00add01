#pragma once
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include <map>

namespace Logic {

using PopUpFuture = Ref<Tech::Future<Ref<PopUpScreenPresenter>>>;

/// All pop-ups of the game. One is current, and others may be stacked in front of it. They load when first asked for, and a new section
/// begins with fresh ones.
class PopUps final : public Tech::Transient {
public:
    explicit PopUps(Ref<OrvaneFramework::IScreenFactory> popUpsScreenFactory) : Transient("PopUps"), _popupScreenFactory(std::move(popUpsScreenFactory)) {}

    /// The one that shows and gets the back key.
    Ref<PopUpScreenPresenter> CurrentPopUp;
    bool IsShowingPopUp() const { return CurrentPopUp != nullptr; }
    bool IsShowing(PopUpScreenType type) const { return CurrentPopUp && CurrentPopUp->Type() == type; }

    /// For the boot: loads those that must be there at once.
    Tech::Routine LoadAsync();

    /// Arrives once it is loaded; nothing is shown.
    PopUpFuture GetPopup(PopUpScreenType type);
    /// The same for a presenter class with its `ID`.
    template <class T> Ref<Tech::Future<Ref<T>>> GetPopup() {
        const auto typed = NewFuture<Ref<T>>("Future: ShowPopup");
        const auto any = GetPopup(T::ID);
        On(any->Arrived, [typed](const Ref<PopUpScreenPresenter>& popUp) { typed->SetValue(std::dynamic_pointer_cast<T>(popUp)); });
        return typed;
    }

    /// The screen behind is paused meanwhile. Arrives when it shows; given up without a value when another pop-up is current.
    PopUpFuture Show(PopUpScreenType type);
    PopUpFuture Show(const Ref<PopUpScreenPresenter>& popUp) { return Show(popUp->Type()); }
    /// Over the current one, which stays as it is. It must have been loaded.
    PopUpFuture ShowInFront(PopUpScreenType type);
    PopUpFuture ShowInFront(const Ref<PopUpScreenPresenter>& popUp) { return ShowInFront(popUp->Type()); }
    /// Also a show that still waits for its pop-up to load.
    void DismissCurrentPopup();

    /// At each change of section: what was loaded on the way goes. What still shows is dismissed first.
    void ClearPopups();

protected:
    void Start() override;

private:
    using Loaded = Ref<Tech::Future<bool>>;
    Ref<PopUpScreenPresenter> create(PopUpScreenType type) const;
    Loaded loadPopupIfRequired(PopUpScreenType type);
    Tech::Routine show(PopUpScreenType type, PopUpFuture future);
    void appear(PopUpScreenType type, const Ref<OrvaneFramework::IScreenController>& controller, const PopUpFuture& future);
    /// Only the newest show of a pop-up decides what follows its end.
    template <class F> void afterDismissal(const Ref<PopUpScreenPresenter>& popUp, F then) {
        auto& line = _dismissals[popUp->Type()];
        if (line) popUp->Dismissed.Remove(line);
        line = On(popUp->Dismissed, std::move(then));
    }

    const Ref<OrvaneFramework::IScreenFactory> _popupScreenFactory;
    std::map<PopUpScreenType, Ref<PopUpScreenPresenter>> _popups;
    std::map<PopUpScreenType, Loaded> _loading;
    std::map<PopUpScreenType, Ref<Engine::Line>> _dismissals;
    PopUpFuture _waitingShow; // for its pop-up to load
};

}
