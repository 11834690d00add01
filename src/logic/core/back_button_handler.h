#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Handles the phone's back key: code that has reserved the key comes first, then the front pop-up, then the current screen.
class BackButtonHandler final : public Tech::Service {
public:
    /// Raised only while the key is reserved. All listeners are called, not only the one that has reserved the key last.
    Engine::Event<> OnBackButtonPressed;
    /// Reserves the key until all returned tokens are released: a press then only raises the event, even if a pop-up is open. Release the token when
    /// its owner is `Deleted`, because the object itself may be freed much later.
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
