#pragma once
#include "logic/data/models/stats_data_model.h"
#include "logic/game/player_data.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// The match as its screens share it. Values stay until somebody writes them again, also from one match to the next.
struct GameScreenModel : EmptyScreenModel {
    Logic::StatsTrackingData StatsTrackingData;
    /// The local player; compare others with it.
    Engine::Ref<PlayerData> Player;
    /// The entry fee was taken.
    bool GameDeductionComplete = false;
    int TrophiesRewarded = 0;
    bool IsBoxAdded = false;
    /// Kind of the kit bag last put into a slot.
    int AddedBoxType = 0;

    void GameStarted();
};

}
