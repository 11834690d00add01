#pragma once
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct PlayerProfileDisplayScreenModel : EmptyScreenModel {};

struct IPlayerProfileDisplayScreenView : virtual IScreenView {
    Event<> ChangeButtonPressed;
    /// The player has confirmed a new name.
    Event<const std::string&> UpdatePlayerName;
};

/// Who the player is, and what he has done so far.
class PlayerProfileDisplayScreenPresenter final
    : public PlainFrontEndPresenter<IPlayerProfileDisplayScreenView, PlayerProfileDisplayScreenModel, FrontEndScreenType::PlayerProfileDisplay, true> {
public:
    PlayerProfileDisplayScreenPresenter(Ref<IPlayerProfileDisplayScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "PlayerProfileDisplayScreenPresenter") {}

private:
    void PostLoad() override;
    static void onPlayerNameUpdated(const std::string& name);
};

}
