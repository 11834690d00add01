#pragma once
// Pop-ups that send the player away from this app: to a newer version, or to the other edition.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

/// This edition's page in the phone's store.
void OpenStorePage();

struct IStorePopUpView : virtual IPopUpScreenView {
    Event<> GotoStore;
};

/// A newer version is there; the player may go on with this one.
class SoftUpdatePopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::SoftUpdate;
    explicit SoftUpdatePopUpPresenter(const Ref<IStorePopUpView>& view);
    PopUpScreenType Type() const override { return ID; }

private:
    void EnteredScreen() override;
};

/// This version can't play any more: nothing closes it.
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

/// This edition closes: first a count-down that can be closed, then a notice that can't.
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
