/*
 * Passes the player's choice about his saves from the views to the code that opened the pop-ups.
 * The profile pop-up stores two callbacks during setup; a button press closes it and then runs the
 * matching callback. The migration pop-up stores no callbacks: it forwards its buttons as events
 * and doesn't close itself here.
 */
#include "logic/screens/popups/account_pop_ups.h"

namespace Logic {

ProfileSelectPopUpPresenter::ProfileSelectPopUpPresenter(Ref<IProfileSelectPopUpScreenView> view)
    : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->CurrentProfileSelected, [this] { choose(_currentProfileSelected); });
    On(_view->OtherProfileSelected, [this] { choose(_otherProfileSelected); });
}

/// `chosen` is a copy, because a listener of `Dismissed` may set up the pop-up again and replace the callbacks.
void ProfileSelectPopUpPresenter::choose(Chosen chosen) {
    DismissPopUp();
    // Calling an empty `std::function` would throw, so without a callback the choice only closes
    // the pop-up.
    if (chosen) chosen();
}

void ProfileSelectPopUpPresenter::setup(Chosen currentProfileSelected, Chosen otherProfileSelected) {
    // Otherwise, listeners from an earlier use would also hear this closing. Callers must
    // therefore add their own listeners after the setup.
    resetDismissedEvent();
    _currentProfileSelected = std::move(currentProfileSelected);
    _otherProfileSelected = std::move(otherProfileSelected);
}

void ProfileSelectPopUpPresenter::SetPopUp(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime,
                                           DateTime ownDateTime, Chosen currentProfileSelected, Chosen otherProfileSelected) {
    setup(std::move(currentProfileSelected), std::move(otherProfileSelected));
    _view->SetUI(other, otherWallet, otherDateTime, ownDateTime);
}

void ProfileSelectPopUpPresenter::SetPopUpFromTutorial(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel,
                                                       DateTime otherDateTime, Chosen currentProfileSelected, Chosen otherProfileSelected) {
    setup(std::move(currentProfileSelected), std::move(otherProfileSelected));
    _view->SetupPopup(playerDataModel, walletDataModel, otherDateTime);
}

UserMigrationPopUpScreenPresenter::UserMigrationPopUpScreenPresenter(Ref<IUserMigrationPopUpScreenView> view)
    : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->DoMigrationButtonPressed, [this] { DoMigration.Raise(); });
    On(_view->CancelMigrationButtonPressed, [this] { CancelMigration.Raise(); });
    // This class doesn't record whether the offer, the loading state or the reward is showing, so
    // the view handles the back key.
    On(GoingBack, [this] { _view->CheckGoBackState(); });
}

}
