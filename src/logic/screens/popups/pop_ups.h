#pragma once
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include <map>

namespace Logic {

using PopUpFuture = Ref<Tech::Future<Ref<PopUpScreenPresenter>>>;

/// All pop-ups of the game. One is current, and others may be stacked in front of it. They load when first asked for, and a new section
/// begins with fresh ones. A future that ends without a value: the pop-up could not be loaded, or its show was refused or called off.
class PopUps final : public Tech::Transient {
public:
    explicit PopUps(Ref<OrvaneFramework::IScreenFactory> popUpsScreenFactory)
        : Transient("PopUps"), _popupScreenFactory(std::move(popUpsScreenFactory)) {}

    /// The one in front, which gets the back key.
    Ref<PopUpScreenPresenter> CurrentPopUp;
    bool IsShowingPopUp() const { return CurrentPopUp != nullptr; }
    /// One will show as soon as it has loaded.
    bool IsLoadingPopup() const { return !_waitingShows.empty(); }
    bool IsShowing(PopUpScreenType type) const { return CurrentPopUp && CurrentPopUp->Type() == type; }
    /// In front or behind another one, which may have loaded while the player went on.
    bool IsUp(PopUpScreenType type) const { return _popups.at(type)->IsActive(); }
    /// False: one stands there that waits for the player's answer, or holds him up. What he hasn't asked for must not close it.
    bool CanGiveWay() const;

    /// For the boot: loads those that must be there at once.
    Tech::Routine LoadAsync();

    /// Arrives once it is loaded; nothing is shown.
    PopUpFuture GetPopup(PopUpScreenType type);
    /// The same for a presenter class with its `ID`.
    template <class T> Ref<Tech::Future<Ref<T>>> GetPopup() {
        const auto typed = NewFuture<Ref<T>>("Future: ShowPopup");
        whenLoaded(T::ID, typed, [this, typed] { typed->SetValue(std::dynamic_pointer_cast<T>(_popups.at(T::ID))); });
        return typed;
    }

    /// As it is, loaded or not.
    const Ref<PopUpScreenPresenter>& GetPopUp(PopUpScreenType type) const { return _popups.at(type); }

    /// The screen behind is paused meanwhile. Refused while another pop-up is current. Listen to the future's `Arrived` to hear of its
    /// dismissal: a routine that waits for the future goes on a frame later, when the pop-up may be gone again.
    PopUpFuture Show(PopUpScreenType type);
    PopUpFuture Show(const Ref<PopUpScreenPresenter>& popUp) { return Show(popUp->Type()); }
    /// Over the current one, which stays as it is. It must have been loaded.
    PopUpFuture ShowInFront(PopUpScreenType type);
    PopUpFuture ShowInFront(const Ref<PopUpScreenPresenter>& popUp) { return ShowInFront(popUp->Type()); }
    /// Also calls off what waits for its pop-up to load.
    void DismissCurrentPopup();
    /// Wherever it stands.
    void Dismiss(PopUpScreenType type);

    /// For whoever breaks off while he lets somebody wait: the pop-up that says so may still load, and would then stay for ever.
    void DismissWaiting() {
        if (IsUp(PopUpScreenType::Waiting)) Dismiss(PopUpScreenType::Waiting);
        else if (!CurrentPopUp) DismissCurrentPopup();
    }

    /// At each change of section: what was loaded on the way goes. What still shows is dismissed first: nobody is left to take it down.
    void ClearPopups();

protected:
    void Start() override;

private:
    using Loaded = Ref<Tech::Future<bool>>;
    struct Shown {
        Ref<PopUpScreenPresenter> PopUp;
        // What it holds up; empty for what was shown in front.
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
    std::vector<PopUpFuture> _waitingShows; // for their pop-ups to load
    std::vector<Shown> _shown;              // the one in front last
};

}
