#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// What the phone's back key means, for the whole app: first who asked for it alone, then the pop-up in front, then the screen.
class BackButtonHandler final : public Tech::Service {
public:
    /// In event-only mode.
    Engine::Event<> OnBackButtonPressed;
    /// The key then does nothing but raise the event, also over a pop-up. Who switches it on switches it off.
    void SetEventOnly(bool eventOnly) { _eventOnly = eventOnly; }
    bool IsEventOnly() const { return _eventOnly; }

    void Update() override;

private:
    void back();
    void backInFrontEnd();
    void askToQuit();

    bool _eventOnly = false;
};

}
