#pragma once
#include "engine/core/clock.h"
#include "logic/game/game_settings.h"
#include "logic/game/opponents/bot_player_data.h"
#include "logic/meta/records/events.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// The data that is needed to prepare a match: from the choice of a stadium until the match starts.
class LobbyScreenModel : public EmptyScreenModel, Engine::Listener {
public:
    Engine::Ref<Logic::GameSettings> GameSettings;
    /// True from the moment when the lobby has found an opponent until the players can pick their first bowlers.
    bool GameLoading = false;
    /// Seconds that the app was in the background while `GameLoading` was true.
    double GameBackgroundSeconds = 0;
    int ConnectionFailCount = 0;
    /// Duration of the last attempt to find an opponent, in whole seconds. Reset to 0 when a search begins or fails.
    int LobbyMatchupTiming = 0;
    Logic::OpponentSelectionData OpponentSelectionData;
    /// The event that is being played.
    Engine::Ref<LimitedAttemptData> ActiveLimitedAttemptData;

    LobbyScreenModel();

private:
    double _backgroundStart = 0; // measured with `Engine::Clock::Uptime`, because the player can change the phone's clock
};

}
