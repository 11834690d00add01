#pragma once
// Pop-ups in which the player chooses between two saves. The data of the other save comes from the web service, and the game doesn't use it yet.
#include "engine/core/clock.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

class PlayerDataModel;
class WalletDataModel;
using Engine::DateTime;

struct IProfileSelectPopUpScreenView : virtual IPopUpScreenView {
    Event<> CurrentProfileSelected, OtherProfileSelected;
    /// Shows the save of this device beside the other one. `DateTime::Min()`: the other date is unknown, or the own one is "just now".
    virtual void SetUI(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime, DateTime ownDateTime) = 0;
    /// Shows only the other save.
    virtual void SetupPopup(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime) = 0;
};

/// Asks which save to use, if a sign-in has found another save of the player or he has played on another device. Can't be closed without a choice.
class ProfileSelectPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::ProfileSelect;
    using Chosen = std::function<void()>;
    explicit ProfileSelectPopUpPresenter(Ref<IProfileSelectPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }

    /// Both functions remove earlier listeners of `Dismissed`. One of the callbacks is called after the pop-up has closed.
    void SetPopUp(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime, DateTime ownDateTime,
                  Chosen currentProfileSelected, Chosen otherProfileSelected);
    /// Shows only the other save, for players who have hardly any progress on this device.
    void SetPopUpFromTutorial(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime,
                              Chosen currentProfileSelected, Chosen otherProfileSelected);

private:
    void setup(Chosen currentProfileSelected, Chosen otherProfileSelected);
    void choose(Chosen chosen);

    const Ref<IProfileSelectPopUpScreenView> _view;
    Chosen _currentProfileSelected, _otherProfileSelected;
};

struct IUserMigrationPopUpScreenView : virtual IPopUpScreenView {
    /// `CancelMigrationButtonPressed` is raised before `Dismissed`, after the player has confirmed it, or if no save was found.
    Event<> DoMigrationButtonPressed, CancelMigrationButtonPressed;
    /// `isBySignIn`: warns the player that without the migration, his account will be linked to the save on this device.
    virtual void SetupPopup(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime,
                            bool isBySignIn) = 0;
    /// Shows that no save was found.
    virtual void SetFailedPopup() = 0;
    virtual void SetLoadingState() = 0;
    /// Shows the reward for a migration.
    virtual void ShowRewardPopup() = 0;
    /// Called when the back key is pressed.
    virtual void CheckGoBackState() = 0;
};

/// Offers to migrate the save from the game's other edition.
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
