/*
 * Connects the buttons of the question and try-again pop-ups to events that callers subscribe to,
 * and offers the question as a coroutine. Presenters are reused, so each setup function first
 * removes the listeners of the previous use. `AskYesNo` loads the pop-up, sets it up, shows it in
 * front, and then checks each frame for an answer.
 */
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/core/globals.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

YesNoPopUpPresenter::YesNoPopUpPresenter(Ref<IYesNoPopUpScreenView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->Confirmed, [this] {
        // `DismissPopUp` raises `Dismissed`, so a caller that listens to both events hears
        // `Dismissed` before `Confirmed`.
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

Tech::Routine AskYesNo(std::string titleKey, std::string descriptionKey, std::string yesButton, std::string noButton, Ref<bool> isYes) {
    struct Answer : Engine::Listener {
        Answer(YesNoPopUpPresenter& popUp, Ref<bool> isYes) {
            On(popUp.Confirmed, [isYes] { *isYes = true; });
        }
    };
    *isYes = false;
    while (true) {
        const auto got = Globals::PopUps->GetPopup<YesNoPopUpPresenter>();
        co_await EndOf(got);
        const auto popUp = got->Value;
        // The pop-up couldn't be loaded. `isYes` is still false, so the caller sees this as a no.
        if (!popUp) co_return;
        popUp->SetPopUp(titleKey, descriptionKey, yesButton, noButton);
        // Must come after `SetPopUp`, which clears the listeners of `Confirmed`.
        const Answer answer(*popUp, isYes);
        Globals::PopUps->ShowInFront(popUp);
        do co_await Tech::NextFrame();
        while (!*isYes && popUp->IsActive() && !popUp->IsDeleted());
        // Only a pop-up that was deleted without a yes leads to another round, in which `GetPopup`
        // is called again for a new presenter.
        if (*isYes || !popUp->IsDeleted()) co_return;
    }
}

TryAgainPopUpPresenter::TryAgainPopUpPresenter(Ref<ITryAgainPopUpView> view) : PopUpScreenPresenter(view), _view(view) {
    const auto close = [this] {
        DismissPopUp();
        NoPressed.Raise();
    };
    On(view->TryAgain, [this] {
        DismissPopUp();
        TryAgainPressed.Raise();
    });
    // The close button and the back key share one handler, so both count as a no.
    On(view->Dismissed, close);
    On(GoingBack, close);
}

void TryAgainPopUpPresenter::Setup(const std::string& messageKey) {
    _view->SetMessage(messageKey);
    resetDismissedEvent();
    TryAgainPressed.Clear();
    NoPressed.Clear();
}

}
