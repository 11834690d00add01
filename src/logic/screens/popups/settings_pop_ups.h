#pragma once
// What the settings ask the player in front of themselves.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

/// The player writes to the game's makers.
class FeedbackFormPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::FeedbackForm;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
    void SetupUI() { resetDismissedEvent(); }
};

/// The player's account is to be deleted, or will be: then it stays in front of him until he takes that back.
class DeleteInformationPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::DeleteInformation;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }
};

}
