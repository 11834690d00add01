#pragma once
// Pop-ups that lead the player to a newer version of the app, or to the game's other edition.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

/// Opens this edition's page in the phone's app store.
void OpenStorePage();

struct IStorePopUpView : virtual IPopUpScreenView {
    Event<> GotoStore;
};

/// Offers a newer version of the app. The player can continue with the installed version.
class SoftUpdatePopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::SoftUpdate;
    explicit SoftUpdatePopUpPresenter(const Ref<IStorePopUpView>& view);
    PopUpScreenType Type() const override { return ID; }

private:
    void EnteredScreen() override;
};

/// Requires a newer version of the app. Can't be closed.
class ForceStorePopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::ForceToStore;
    explicit ForceStorePopUpPresenter(const Ref<IStorePopUpView>& view);
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }

private:
    void EnteredScreen() override;
};

struct IGameRetiredPopUpView : virtual IPopUpScreenView {
    Event<> GoToDownload, GoToDeepLink;
    virtual void SetupPopup(bool newAppInstalled) = 0;
};

/// Announces the end of this edition of the game. Until that date, shows a countdown, which can be closed. Afterwards, or if the player has already
/// migrated, shows a message that can't be closed.
class GameRetiredPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::GameRetired;
    explicit GameRetiredPopUpScreenPresenter(Ref<IGameRetiredPopUpView> view);
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }
    void SetupPopup(bool newAppInstalled) { _view->SetupPopup(newAppInstalled); }

private:
    const Ref<IGameRetiredPopUpView> _view;
};

}
