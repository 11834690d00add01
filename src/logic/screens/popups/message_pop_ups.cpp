#include "logic/screens/popups/message_pop_ups.h"

namespace Logic {

YesNoPopUpPresenter::YesNoPopUpPresenter(Ref<IYesNoPopUpScreenView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->Confirmed, [this] {
        DismissPopUp();
        Confirmed.Raise();
    });
    On(_view->Declined, [this] {
        if (Declined.HasListeners())
            Declined.Raise();
        else
            _view->ClosePopup();
    });
}

void YesNoPopUpPresenter::SetPopUp(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton,
                                   const std::string& noButton) {
    resetDismissedEvent();
    Confirmed.Clear();
    Declined.Clear();
    _view->SetUI(titleKey, descriptionKey, yesButton, noButton);
}

TryAgainPopUpPresenter::TryAgainPopUpPresenter(Ref<ITryAgainPopUpView> view) : PopUpScreenPresenter(view) {
    const auto close = [this] {
        DismissPopUp();
        NoPressed.Raise();
    };
    On(view->TryAgain, [this] {
        DismissPopUp();
        TryAgainPressed.Raise();
    });
    On(view->Dismissed, close);
    On(GoingBack, close);
}

void TryAgainPopUpPresenter::Setup() {
    resetDismissedEvent();
    TryAgainPressed.Clear();
    NoPressed.Clear();
}

}
