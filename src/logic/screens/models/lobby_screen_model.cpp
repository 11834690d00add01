/*
 * Adds up the time that the app spends in the background. `GameLoading` counts as it stands on
 * resuming, not on pausing.
 */
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"

namespace Logic {

LobbyScreenModel::LobbyScreenModel() {
    On(Globals::OnAppPausedUtility->OnAppPaused, [this](bool paused) {
        const auto now = Engine::Clock::Uptime();
        if (paused)
            _backgroundStart = now;
        else if (GameLoading)
            GameBackgroundSeconds += now - _backgroundStart;
    });
}

}
