#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Handles the phone's back key. The key goes to the code that has reserved it, otherwise to the front pop-up, otherwise to the current screen.
class BackButtonHandler final : public Tech::Service {
public:
    /// Raised only while the key is reserved. Calls all listeners, not only the listener that reserved the key last.
    Engine::Event<> OnBackButtonPressed;
    /// Reserves the key: a press then only raises `OnBackButtonPressed`, even if a pop-up is open. The key is free again when all returned tokens are
    /// released. An object must release its token when it is deleted, because its members may be destroyed much later.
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
