#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// What the phone's back key means, for the whole app: first who asked for it alone, then the pop-up in front, then the screen.
class BackButtonHandler final : public Tech::Service {
public:
    /// Raised only while the key is reserved. Reaches all listeners, not only the one that has reserved it last.
    Engine::Event<> OnBackButtonPressed;
    /// Reserves the key as long as the returned token or any other one exists: a press then does nothing but raise the event, also over a
    /// pop-up. Release the token when its owner is `Deleted`, because the object itself may be freed much later.
    [[nodiscard]] Engine::Ref<void> SetEventOnly();
    bool IsEventOnly() const { return !_token.expired(); }

    void Update() override;

private:
    void back();
    void backInFrontEnd();
    void askToQuit();

    std::weak_ptr<void> _token;
};

}
