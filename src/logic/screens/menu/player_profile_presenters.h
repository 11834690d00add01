#pragma once
#include "logic/screens/models/player_profile_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct PlayerProfileDisplayScreenModel : EmptyScreenModel {};

struct IPlayerProfileDisplayScreenView : virtual IScreenView {
    Event<> ChangeButtonPressed;
    /// Raised when the player has confirmed a new name.
    Event<const std::string&> UpdatePlayerName;
};

/// Shows the player's profile and statistics.
class PlayerProfileDisplayScreenPresenter final : public PlainFrontEndPresenter<IPlayerProfileDisplayScreenView, PlayerProfileDisplayScreenModel,
                                                                                FrontEndScreenType::PlayerProfileDisplay, true> {
public:
    PlayerProfileDisplayScreenPresenter(Ref<IPlayerProfileDisplayScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "PlayerProfileDisplayScreenPresenter") {}

    static void onPlayerNameUpdated(const std::string& name);

private:
    void PostLoad() override;
};

/// For a screen on which the player only enters his name. This screen has no view yet.
struct IPlayerProfileScreenView : virtual IScreenView {
    Event<const std::string&> UpdatePlayerName;
};
struct PlayerProfileScreenPresenter final : PlainFrontEndPresenter<IPlayerProfileScreenView, PlayerProfileScreenModel, FrontEndScreenType{}, true> {
    PlayerProfileScreenPresenter(Ref<IPlayerProfileScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "PlayerProfileScreenPresenter") {
        On(View->UpdatePlayerName, &PlayerProfileDisplayScreenPresenter::onPlayerNameUpdated);
    }
};

}
