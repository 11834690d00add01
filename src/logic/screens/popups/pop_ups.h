#pragma once
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include <map>

namespace Logic {

using PopUpFuture = Ref<Tech::Future<Ref<PopUpScreenPresenter>>>;

/// Loads and shows all pop-ups except those of `IScenePopUps`. `Show` shows only one pop-up at a time; `ShowInFront` opens another pop-up above the
/// current pop-up. Most pop-ups are loaded on first use, and created again for each section. If a returned future is deleted without a value, the
/// pop-up couldn't be loaded, or showing it was refused or cancelled.
class PopUps final : public Tech::Transient {
public:
    explicit PopUps(Ref<OrvaneFramework::IScreenFactory> popUpsScreenFactory)
        : Transient("PopUps"), _popupScreenFactory(std::move(popUpsScreenFactory)) {}

    /// The topmost pop-up, which receives the back key. Null if no pop-up is shown.
    Ref<PopUpScreenPresenter> CurrentPopUp;
    bool IsShowingPopUp() const { return CurrentPopUp != nullptr; }
    /// True if a pop-up will be shown as soon as it has loaded.
    bool IsLoadingPopup() const { return !_waitingShows.empty(); }
    bool IsShowing(PopUpScreenType type) const { return CurrentPopUp && CurrentPopUp->Type() == type; }
    /// True if the pop-up is shown, even if another pop-up covers it.
    bool IsUp(PopUpScreenType type) const { return _popups.at(type)->IsActive(); }
    /// False if a visible pop-up needs the player's answer or blocks his input. Automatic pop-ups must not replace it.
    bool CanGiveWay() const;

    /// Called when the app starts. Loads the pop-ups that must always be available.
    Tech::Routine LoadAsync();

    /// Loads a pop-up without showing it.
    PopUpFuture GetPopup(PopUpScreenType type);
    /// Loads the pop-up whose presenter has the class `T`, without showing it.
    template <class T> Ref<Tech::Future<Ref<T>>> GetPopup() {
        const auto typed = NewFuture<Ref<T>>("Future: ShowPopup");
        whenLoaded(T::ID, typed, [this, typed] { typed->SetValue(std::dynamic_pointer_cast<T>(_popups.at(T::ID))); });
        return typed;
    }

    /// Returns a pop-up without loading it.
    const Ref<PopUpScreenPresenter>& GetPopUp(PopUpScreenType type) const { return _popups.at(type); }

    /// Waits until a section is open, then loads and shows a pop-up, and pauses the screen behind it. Does nothing if another pop-up is shown before
    /// the loading begins. To listen to `Dismissed`, subscribe in the `Arrived` event of the returned future. A coroutine that awaits the future
    /// continues one frame later, and the pop-up may already be closed then.
    PopUpFuture Show(PopUpScreenType type);
    PopUpFuture Show(const Ref<PopUpScreenPresenter>& popUp) { return Show(popUp->Type()); }
    /// Shows a pop-up above the current pop-up, which stays open. Call `GetPopup` first: the new pop-up must already be loaded.
    PopUpFuture ShowInFront(PopUpScreenType type);
    PopUpFuture ShowInFront(const Ref<PopUpScreenPresenter>& popUp) { return ShowInFront(popUp->Type()); }
    /// Closes the topmost pop-up. Also cancels all calls of `Show` whose pop-up is still loading.
    void DismissCurrentPopup();
    /// Closes the pop-up, even if another pop-up covers it. If it is still loading, it won't be shown.
    void Dismiss(PopUpScreenType type);

    /// Called at each change of section. Closes all pop-ups, because the code that would close them ends with the section. Deletes the pop-ups that
    /// were loaded on first use.
    void ClearPopups();

protected:
    void Start() override;

private:
    using Loaded = Ref<Tech::Future<bool>>;
    struct Shown {
        Ref<PopUpScreenPresenter> PopUp;
        // The screen that `Show` has paused, and its controller. Empty after `ShowInFront`, which doesn't pause a screen.
        Tech::Link<OrvaneFramework::IScreenController> Screens;
        Tech::Link<OrvaneFramework::IScreenPresenter> Paused;
    };

    void create(PopUpScreenType type);
    Loaded loadPopupIfRequired(PopUpScreenType type);
    template <class F> void whenLoaded(PopUpScreenType type, Ref<Tech::Transient> future, F then) {
        const auto loaded = loadPopupIfRequired(type);
        On(loaded->Deleted, [=] {
            if (future->IsDeleted()) return;
            if (loaded->HasValueBeenSet)
                then();
            else
                future->Delete();
        });
    }
    Tech::Routine show(PopUpScreenType type, PopUpFuture future);
    void appear(PopUpScreenType type, const Ref<OrvaneFramework::IScreenController>& screens);
    void bringToFront(Shown shown);
    void hidden(PopUpScreenType type);

    const Ref<OrvaneFramework::IScreenFactory> _popupScreenFactory;
    std::map<PopUpScreenType, Ref<PopUpScreenPresenter>> _popups;
    std::map<PopUpScreenType, Loaded> _loading;
    std::multimap<PopUpScreenType, PopUpFuture> _waitingShows; // calls of `Show` whose pop-up is still loading
    std::vector<Shown> _shown; // the last entry is the topmost pop-up
};

}
