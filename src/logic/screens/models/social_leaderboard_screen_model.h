#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct SocialLeaderboardScreenModel : EmptyScreenModel {
    /// True: the global leaderboard must be loaded again the next time it is shown. Set after each match.
    bool DoGlobalLeaderboardRefresh = false;

    void SetRefreshFlags() { DoGlobalLeaderboardRefresh = true; }
};

}
