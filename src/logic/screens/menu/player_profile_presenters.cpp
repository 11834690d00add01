/*
 * Saves the name that the player confirms on the profile screen.
 */
#include "logic/screens/menu/player_profile_presenters.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"

namespace Logic {

void PlayerProfileDisplayScreenPresenter::PostLoad() {
    PlainFrontEndPresenter::PostLoad();
    On(View->UpdatePlayerName, [](const std::string& name) { onPlayerNameUpdated(name); });
}

// Static, because `PlayerProfileScreenPresenter` uses the same handler. An empty name is ignored,
// so the previous name stays.
void PlayerProfileDisplayScreenPresenter::onPlayerNameUpdated(const std::string& name) {
    if (!name.empty()) Saved<PlayerDataModel>()->SetPlayerName(name, false, true, true);
}

}
