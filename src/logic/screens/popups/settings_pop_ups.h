#pragma once
// Pop-ups for feedback, and for deleting the account.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

/// A form with which the player sends feedback to the developers.
class FeedbackFormPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::FeedbackForm;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
    void SetupUI() { resetDismissedEvent(); }
};

/// Asks the player whether to delete his account. After he has requested the deletion, the pop-up can't be closed until he cancels the deletion.
class DeleteInformationPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::DeleteInformation;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }
};

}
