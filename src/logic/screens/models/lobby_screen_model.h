#pragma once
#include "engine/core/clock.h"
#include "logic/game/game_settings.h"
#include "logic/game/opponents/bot_player_data.h"
#include "logic/meta/records/events.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// A match while it is being set up, from the player's choice until it runs.
class LobbyScreenModel : public EmptyScreenModel, Engine::Listener {
public:
    Engine::Ref<Logic::GameSettings> GameSettings;
    /// From the lobby's start of the match to the first bowler pick.
    bool GameLoading = false;
    /// Spent away while `GameLoading`.
    double GameBackgroundSeconds = 0;
    int ConnectionFailCount = 0;
    Engine::DateTime GameLoadingStartTime, GameLoadingCompleteTime; // local
    /// Whole seconds that the lobby searched; 0 while it hasn't.
    int LobbyMatchupTiming = 0;
    Logic::OpponentSelectionData OpponentSelectionData;
    /// The event being played.
    Engine::Ref<LimitedAttemptData> ActiveLimitedAttemptData;

    LobbyScreenModel();

private:
    double _backgroundStart = 0; // uptime: the player may set the clock meanwhile
};

}
