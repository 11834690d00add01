#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct SocialLeaderboardScreenModel : EmptyScreenModel {
    /// True: reload the global leaderboard when it is next shown. Set after each match.
    bool DoGlobalLeaderboardRefresh = false;

    void SetRefreshFlags() { DoGlobalLeaderboardRefresh = true; }
};

}
