#pragma once
// Pop-ups for connection problems in a match.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

/// Shown while a match waits for its connection. The caller must close this pop-up.
class NetworkWaitingPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::NetworkWaiting;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
};

struct INetworkConnectionPopUpView : virtual IPopUpScreenView {
    /// Key of the text that says why the match is lost. Takes effect the next time the pop-up opens. Empty: the pop-up keeps its current text.
    std::string MessageKey;
};

/// Informs the player why he has lost the match before its end. The button leads to the match's result.
template <PopUpScreenType TType> class BaseNetworkConnectionPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = TType;
    explicit BaseNetworkConnectionPopUpPresenter(Ref<INetworkConnectionPopUpView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    /// Sets the key of the text that says why the match is lost. Can be called before the pop-up has loaded.
    void SetMessage(const std::string& key) { _view->MessageKey = key; }

private:
    const Ref<INetworkConnectionPopUpView> _view;
};
using NetworkConnectionPopUpPresenter = BaseNetworkConnectionPopUpPresenter<PopUpScreenType::NetworkConnection>;
/// For matches that were lost because the player was away for too long, or because the room service was restarted.
using NetworkConnectionBackgroundPopUpPresenter = BaseNetworkConnectionPopUpPresenter<PopUpScreenType::NetworkConnectionBackground>;

}
