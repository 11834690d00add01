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

/// The match is lost: the connection broke. Its button leads to the match's result.
template <PopUpScreenType TType> class BaseNetworkConnectionPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = TType;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
};
using NetworkConnectionPopUpPresenter = BaseNetworkConnectionPopUpPresenter<PopUpScreenType::NetworkConnection>;
/// The same when the player was away from the game for too long.
using NetworkConnectionBackgroundPopUpPresenter = BaseNetworkConnectionPopUpPresenter<PopUpScreenType::NetworkConnectionBackground>;

}
