#pragma once
// Pop-ups in which the player chooses between the save on this device and another save, which the web service has sent. The other save isn't used
// until he has chosen it.
#include "engine/core/clock.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

class PlayerDataModel;
class WalletDataModel;
using Engine::DateTime;

struct IProfileSelectPopUpScreenView : virtual IPopUpScreenView {
    Event<> CurrentProfileSelected, OtherProfileSelected;
    /// Shows both saves side by side. `DateTime::Min()` means an unknown date for `otherDateTime`, but "just now" for `ownDateTime`.
    virtual void SetUI(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime, DateTime ownDateTime) = 0;
    /// Used if the player signs in during the tutorial: shows only the save that was found, not the save on this device.
    virtual void SetupPopup(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime) = 0;
};

/// Asks which save to use. Shown if a sign-in has found another save of the player, or if he has played on another device. Can't be closed without a
/// choice.
class ProfileSelectPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::ProfileSelect;
    using Chosen = std::function<void()>;
    explicit ProfileSelectPopUpPresenter(Ref<IProfileSelectPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }

    /// Shows both saves. Removes earlier listeners of `Dismissed`. After the pop-up has closed, the callback for the player's choice is called.
    void SetPopUp(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime, DateTime ownDateTime,
                  Chosen currentProfileSelected, Chosen otherProfileSelected);
    /// Like `SetPopUp`, but shows only the other save. For players who are still in the tutorial on this device.
    void SetPopUpFromTutorial(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime,
                              Chosen currentProfileSelected, Chosen otherProfileSelected);

private:
    void setup(Chosen currentProfileSelected, Chosen otherProfileSelected);
    void choose(Chosen chosen);

    const Ref<IProfileSelectPopUpScreenView> _view;
    Chosen _currentProfileSelected, _otherProfileSelected;
};

struct IUserMigrationPopUpScreenView : virtual IPopUpScreenView {
    /// `CancelMigrationButtonPressed`: the player has confirmed that he doesn't want the migration, or has closed the message that no save was found.
    /// Raised before `Dismissed`.
    Event<> DoMigrationButtonPressed, CancelMigrationButtonPressed;
    /// `isBySignIn` true: if the player cancels, warns him that his account will be linked to the save on this device.
    virtual void SetupPopup(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime,
                            bool isBySignIn) = 0;
    /// Shows that no save was found.
    virtual void SetFailedPopup() = 0;
    virtual void SetLoadingState() = 0;
    /// Shows the reward for a completed migration.
    virtual void ShowRewardPopup() = 0;
    /// Called when the back key is pressed.
    virtual void CheckGoBackState() = 0;
};

/// Offers to migrate the player's save from the other edition of the game.
class UserMigrationPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::UserMigration;
    explicit UserMigrationPopUpScreenPresenter(Ref<IUserMigrationPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }
    bool EnableGoBackFunctionality() const override { return true; }

    Event<> DoMigration, CancelMigration;
    void SetPopUp(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime, bool isBySignIn = false) {
        _view->SetupPopup(playerDataModel, walletDataModel, otherDateTime, isBySignIn);
    }
    void SetFailedPopup() { _view->SetFailedPopup(); }
    void SetLoadingState() { _view->SetLoadingState(); }
    void ShowRewardPopup() { _view->ShowRewardPopup(); }

private:
    const Ref<IUserMigrationPopUpScreenView> _view;
};

}
