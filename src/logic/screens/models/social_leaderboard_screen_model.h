#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct SocialLeaderboardScreenModel : EmptyScreenModel {
    /// True: the global leaderboard is loaded again when it is next shown, as after each match.
    bool DoGlobalLeaderboardRefresh = false;

    void SetRefreshFlags() { DoGlobalLeaderboardRefresh = true; }
};

}
