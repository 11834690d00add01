#pragma once
#include "framework/screens/screen_presenter.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/popups/pop_up_screen_type.h"

namespace Logic {

using Engine::Event;
using Engine::Ref;

struct PopUpScreenModel : EmptyScreenModel {};

struct IPopUpScreenView : virtual OrvaneFramework::IScreenView {
    /// Raised when the pop-up should close, normally because its close button was pressed.
    Event<> Dismissed;
    /// Moves the pop-up above all other pop-ups.
    virtual void SetToFront() = 0;
};

/// Base of all pop-ups. Get a pop-up from `PopUps`, set it up, and show it.
class PopUpScreenPresenter : public OrvaneFramework::ScreenPresenter<IPopUpScreenView, PopUpScreenModel> {
public:
    explicit PopUpScreenPresenter(Ref<IPopUpScreenView> view);

    /// Raised by `DismissPopUp`, after the pop-up was hidden. The setup functions of most pop-ups remove all listeners, so subscribe after the setup.
    Event<> Dismissed;
    /// Raised before `Dismissed`. For `PopUps`, whose listener must remain when a pop-up's setup function removes the listeners of `Dismissed`.
    Event<> Hidden;
    /// Raised by the back key if `EnableGoBackFunctionality` returns true. If it returns false, the back key closes the pop-up, unless
    /// `IsBackEnabled` returns false.
    Event<> GoingBack;

    virtual PopUpScreenType Type() const = 0;
    int ScreenID() const override { return static_cast<int>(Type()); }
    virtual bool EnableGoBackFunctionality() const { return false; }
    /// True: the pop-up is loaded when the app starts, and kept until the app ends.
    virtual bool IgnoreLazyLoading() const { return false; }

    /// Hides the pop-up, then raises `Hidden` and `Dismissed`.
    void DismissPopUp();
    void SetToFrontPopup() { View->SetToFront(); }

protected:
    /// False: the derived class handles the close button.
    virtual bool dismissesWithView() const { return true; }
    void Start() override;
    void resetDismissedEvent() { Dismissed.Clear(); }
};

}
