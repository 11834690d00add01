#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/network_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

class NetworkWaitingPopUpView final : public PopUpScreenView {
public:
    NetworkWaitingPopUpView() : PopUpScreenView(PopUpKey::NetworkWaitingPopup) {}
};

struct NetworkConnectionPopUpScreenLayout : Engine::Layout {
    Engine::Field<Engine::Button> OKButton{this, "OKButton"};
    Engine::Field<Engine::Text> MessageText{this, "MessageText"};
    /// The player needs these values for requests to customer support.
    Engine::Field<Engine::Text> PlayerIdText{this, "PlayerIdText"}, VersionText{this, "VersionText"};
};

/// The view of two pop-ups with different templates. Both say why the current match was lost before its end.
class NetworkConnectionPopUpView final : public PopUpScreenView, public Logic::INetworkConnectionPopUpView {
public:
    using PopUpScreenView::PopUpScreenView;
    void EnteredScreen() override;

private:
    void PostLoad() override;
};
}
