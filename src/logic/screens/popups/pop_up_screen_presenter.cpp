/*
 * Ties a pop-up to its view: deleting the presenter deletes the view, and closing deactivates the
 * pop-up first, so listeners of `Hidden` and `Dismissed` find it inactive.
 */
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "logic/core/globals.h"

namespace Logic {

PopUpScreenPresenter::PopUpScreenPresenter(Ref<IPopUpScreenView> view)
    : ScreenPresenter(std::move(view), *Globals::ScreenModels, "Screen Presenter") {
    On(Deleted, [this] { View->Delete(); });
}

void PopUpScreenPresenter::Start() {
    ScreenPresenter::Start();
    if (dismissesWithView()) On(View->Dismissed, &PopUpScreenPresenter::DismissPopUp);
}

void PopUpScreenPresenter::DismissPopUp() {
    SetActive(false);
    Hidden.Raise();
    Dismissed.Raise();
}

}
