#pragma once
// Which save a player goes on with, when there are two. What is shown of the other save comes from the web service and isn't in use yet.
#include "engine/core/clock.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

class PlayerDataModel;
class WalletDataModel;
using Engine::DateTime;

struct IProfileSelectPopUpScreenView : virtual IPopUpScreenView {
    Event<> CurrentProfileSelected, OtherProfileSelected;
    /// This device's save beside the other one. The first moment as date: nobody knows when; of the own one: just now.
    virtual void SetUI(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime, DateTime ownDateTime) = 0;
    /// The other save alone.
    virtual void SetupPopup(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime) = 0;
};

/// There is another save of the same person: a sign-in has found it, or he has played on another device. It stays until he has chosen.
class ProfileSelectPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::ProfileSelect;
    using Chosen = std::function<void()>;
    explicit ProfileSelectPopUpPresenter(Ref<IProfileSelectPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }

    /// Both forget who listened before. One of the two runs once the pop-up has gone.
    void SetPopUp(const PlayerDataModel& other, const WalletDataModel& otherWallet, DateTime otherDateTime, DateTime ownDateTime,
                  Chosen currentProfileSelected, Chosen otherProfileSelected);
    /// For who has hardly begun on this device.
    void SetPopUpFromTutorial(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime,
                              Chosen currentProfileSelected, Chosen otherProfileSelected);

private:
    void setup(Chosen currentProfileSelected, Chosen otherProfileSelected);
    void choose(Chosen chosen);

    const Ref<IProfileSelectPopUpScreenView> _view;
    Chosen _currentProfileSelected, _otherProfileSelected;
};

struct IUserMigrationPopUpScreenView : virtual IPopUpScreenView {
    /// The second one is raised before `Dismissed`, once the player has confirmed, or when there is nothing to take.
    Event<> DoMigrationButtonPressed, CancelMigrationButtonPressed;
    /// `isBySignIn`: who leaves it behind ties his account to the game here.
    virtual void SetupPopup(const PlayerDataModel& playerDataModel, const WalletDataModel& walletDataModel, DateTime otherDateTime,
                            bool isBySignIn) = 0;
    /// No save was found.
    virtual void SetFailedPopup() = 0;
    virtual void SetLoadingState() = 0;
    /// After a move: the box that thanks for it.
    virtual void ShowRewardPopup() = 0;
    /// The back key.
    virtual void CheckGoBackState() = 0;
};

/// Offers to bring the save of the other edition here.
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
