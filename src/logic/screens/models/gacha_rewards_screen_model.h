#pragma once
#include "engine/core/event.h"
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/screen_types.h"

namespace Logic {

/// Boxes that were just opened and their contents, side by side, for the screen that shows them.
struct GachaRewardsScreenModel : EmptyScreenModel {
    std::vector<GachaData> GachaOpenings;
    std::vector<GachaRewardsData> GachaOpeningRewards;
    FrontEndScreenType FromScreen = FrontEndScreenType::MainMenu;
    /// By the first tap; what they hold comes out now.
    Engine::Event<> Opened;
};

struct LeagueRewardScreenModel : EmptyScreenModel {
    GachaData GachaOpening;
    FrontEndScreenType FromScreen = FrontEndScreenType::MainMenu;
};

}
