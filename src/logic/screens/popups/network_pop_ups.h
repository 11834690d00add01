#pragma once
// Pop-ups of a match whose connection is weak, or has ended it.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

/// Stands before a match that waits for its connection. Who shows it takes it down.
class NetworkWaitingPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::NetworkWaiting;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
};

struct INetworkConnectionPopUpView : virtual IPopUpScreenView {
    /// Why the match is lost, from the next time it shows; empty: as its template says.
    std::string MessageKey;
};

/// The match is lost: the connection broke. Its button leads to the match's result.
template <PopUpScreenType TType> class BaseNetworkConnectionPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = TType;
    explicit BaseNetworkConnectionPopUpPresenter(Ref<INetworkConnectionPopUpView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    /// Also before it has loaded.
    void SetMessage(const std::string& key) { _view->MessageKey = key; }

private:
    const Ref<INetworkConnectionPopUpView> _view;
};
using NetworkConnectionPopUpPresenter = BaseNetworkConnectionPopUpPresenter<PopUpScreenType::NetworkConnection>;
/// The same when it wasn't his connection that failed: he was away from the game for too long, or our service has begun anew.
using NetworkConnectionBackgroundPopUpPresenter = BaseNetworkConnectionPopUpPresenter<PopUpScreenType::NetworkConnectionBackground>;

}
