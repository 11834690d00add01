#pragma once
#include "engine/core/clock.h"
#include "logic/game/game_settings.h"
#include "logic/game/opponents/bot_player_data.h"
#include "logic/meta/records/events.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// The data of a match that is being prepared, from the choice of a stadium until the match runs.
class LobbyScreenModel : public EmptyScreenModel, Engine::Listener {
public:
    Engine::Ref<Logic::GameSettings> GameSettings;
    /// True from the moment when the lobby has found a match until the first pick of a bowler.
    bool GameLoading = false;
    /// Time in the background while `GameLoading` is true.
    double GameBackgroundSeconds = 0;
    int ConnectionFailCount = 0;
    Engine::DateTime GameLoadingStartTime, GameLoadingCompleteTime; // local time
    /// Duration of the last search in whole seconds; 0 until it has ended.
    int LobbyMatchupTiming = 0;
    Logic::OpponentSelectionData OpponentSelectionData;
    /// The event that is being played.
    Engine::Ref<LimitedAttemptData> ActiveLimitedAttemptData;

    LobbyScreenModel();

private:
    double _backgroundStart = 0; // `Uptime`, because the player may change the phone's clock meanwhile
};

}
