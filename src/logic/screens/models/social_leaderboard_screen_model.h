#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct SocialLeaderboardScreenModel : EmptyScreenModel {
    /// The world's best are fetched again when next shown, as after every match.
    bool DoGlobalLeaderboardRefresh = false;

    void SetRefreshFlags() { DoGlobalLeaderboardRefresh = true; }
};

}
