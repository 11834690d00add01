#pragma once
#include "framework/screens/screen_presenter.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/popups/pop_up_screen_type.h"

namespace Logic {

using Engine::Event;
using Engine::Ref;

struct PopUpScreenModel : EmptyScreenModel {};

struct IPopUpScreenView : virtual OrvaneFramework::IScreenView {
    /// Raised when a button that closes the pop-up was pressed.
    Event<> Dismissed;
    /// Moves it in front of all other pop-ups.
    virtual void SetToFront() = 0;
};

/// Base of all pop-ups. Get a pop-up from `PopUps`, set it up, and show it.
class PopUpScreenPresenter : public OrvaneFramework::ScreenPresenter<IPopUpScreenView, PopUpScreenModel> {
public:
    explicit PopUpScreenPresenter(Ref<IPopUpScreenView> view);

    /// Raised by `DismissPopUp`, after the pop-up was hidden. Each setup removes the listeners, so subscribe after it.
    Event<> Dismissed;
    /// For `PopUps`. Raised before `Dismissed`, and its listener isn't removed by a setup.
    Event<> Hidden;
    /// Raised by the back key if `EnableGoBackFunctionality` is true. Otherwise, the key closes the pop-up if `IsBackEnabled` is true.
    Event<> GoingBack;

    virtual PopUpScreenType Type() const = 0;
    int ScreenID() const override { return static_cast<int>(Type()); }
    virtual bool EnableGoBackFunctionality() const { return false; }
    /// True: loaded at the start, and kept for the whole run.
    virtual bool IgnoreLazyLoading() const { return false; }

    /// Hides the pop-up and raises its events.
    void DismissPopUp();
    void SetToFrontPopup() { View->SetToFront(); }

protected:
    /// False: the pop-up handles its close button itself.
    virtual bool dismissesWithView() const { return true; }
    void Start() override;
    void resetDismissedEvent() { Dismissed.Clear(); }
};

}
