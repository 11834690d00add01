#pragma once
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include <map>

namespace Logic {

using PopUpFuture = Ref<Tech::Future<Ref<PopUpScreenPresenter>>>;

/// All pop-ups of the game. `Show` shows one at a time, `ShowInFront` can add others in front of it. They are loaded on first use, and created again
/// for each section. If a returned future is deleted without a value, the pop-up couldn't be loaded, or showing it was refused or cancelled.
class PopUps final : public Tech::Transient {
public:
    explicit PopUps(Ref<OrvaneFramework::IScreenFactory> popUpsScreenFactory)
        : Transient("PopUps"), _popupScreenFactory(std::move(popUpsScreenFactory)) {}

    /// The pop-up in front, which receives the back key. Null if none is shown.
    Ref<PopUpScreenPresenter> CurrentPopUp;
    bool IsShowingPopUp() const { return CurrentPopUp != nullptr; }
    /// True if a pop-up will be shown as soon as it has loaded.
    bool IsLoadingPopup() const { return !_waitingShows.empty(); }
    bool IsShowing(PopUpScreenType type) const { return CurrentPopUp && CurrentPopUp->Type() == type; }
    /// True if the pop-up is shown, either in front or behind another one.
    bool IsUp(PopUpScreenType type) const { return _popups.at(type)->IsActive(); }
    /// False if a pop-up is shown that needs the player's answer or blocks his input. Pop-ups that he hasn't requested must not replace it.
    bool CanGiveWay() const;

    /// Called at the start. Loads the pop-ups that must always be available.
    Tech::Routine LoadAsync();

    /// Loads a pop-up without showing it.
    PopUpFuture GetPopup(PopUpScreenType type);
    /// Does the same for a presenter class, found by its `ID`.
    template <class T> Ref<Tech::Future<Ref<T>>> GetPopup() {
        const auto typed = NewFuture<Ref<T>>("Future: ShowPopup");
        whenLoaded(T::ID, typed, [this, typed] { typed->SetValue(std::dynamic_pointer_cast<T>(_popups.at(T::ID))); });
        return typed;
    }

    /// Returns the pop-up without loading it.
    const Ref<PopUpScreenPresenter>& GetPopUp(PopUpScreenType type) const { return _popups.at(type); }

    /// Loads and shows a pop-up, and pauses the screen behind it. Refused while another pop-up is shown. To listen to `Dismissed`, subscribe in the
    /// future's `Arrived` event: a coroutine that awaits the future continues a frame later, when the pop-up may already be closed.
    PopUpFuture Show(PopUpScreenType type);
    PopUpFuture Show(const Ref<PopUpScreenPresenter>& popUp) { return Show(popUp->Type()); }
    /// Shows a pop-up in front of the current one, which stays open. It must be loaded already.
    PopUpFuture ShowInFront(PopUpScreenType type);
    PopUpFuture ShowInFront(const Ref<PopUpScreenPresenter>& popUp) { return ShowInFront(popUp->Type()); }
    /// Also cancels the pop-ups that would be shown after loading.
    void DismissCurrentPopup();
    /// Closes the pop-up even if it is behind another one.
    void Dismiss(PopUpScreenType type);

    /// Call it if an operation has failed while its waiting pop-up is shown. Also cancels the pop-up if it is still loading, because otherwise it
    /// would stay open for ever.
    void DismissWaiting() {
        if (IsUp(PopUpScreenType::Waiting)) Dismiss(PopUpScreenType::Waiting);
        else if (!CurrentPopUp) DismissCurrentPopup();
    }

    /// Called at each change of section. Closes all pop-ups, because the code that would close them ends with the section. Deletes those that were
    /// loaded on first use.
    void ClearPopups();

protected:
    void Start() override;

private:
    using Loaded = Ref<Tech::Future<bool>>;
    struct Shown {
        Ref<PopUpScreenPresenter> PopUp;
        // The paused screen and its controller; empty after `ShowInFront`.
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
    std::vector<PopUpFuture> _waitingShows; // will be shown after loading
    std::vector<Shown> _shown;              // the last one is in front
};

}
