#pragma once
#include "framework/screens/screen_presenter.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/popups/pop_up_screen_type.h"

namespace Logic {

using Engine::Event;
using Engine::Ref;

struct PopUpScreenModel : EmptyScreenModel {};

struct IPopUpScreenView : virtual OrvaneFramework::IScreenView {
    /// A button that closes was pressed.
    Event<> Dismissed;
    /// Above all other pop-ups.
    virtual void SetToFront() = 0;
};

/// What lies over the screens and waits for an answer. Get it from `PopUps`, tell it what to say, and show it.
class PopUpScreenPresenter : public OrvaneFramework::ScreenPresenter<IPopUpScreenView, PopUpScreenModel> {
public:
    explicit PopUpScreenPresenter(Ref<IPopUpScreenView> view);

    /// It has gone away; only `DismissPopUp` raises it. Each setup clears who listens, so listen after it.
    Event<> Dismissed;
    /// For `PopUps`, which must know it before all others and whatever a setup clears.
    Event<> Hidden;
    /// The back key, for those that decide themselves what it means.
    Event<> GoingBack;

    virtual PopUpScreenType Type() const = 0;
    int ScreenID() const override { return static_cast<int>(Type()); }
    virtual bool EnableGoBackFunctionality() const { return false; }
    /// Loaded at the start and kept for the whole run.
    virtual bool IgnoreLazyLoading() const { return false; }

    /// Hides it and tells so.
    void DismissPopUp();
    void SetToFrontPopup() { View->SetToFront(); }

protected:
    /// False for those that decide themselves what closing means.
    virtual bool dismissesWithView() const { return true; }
    void Start() override;
    void resetDismissedEvent() { Dismissed.Clear(); }
};

}
