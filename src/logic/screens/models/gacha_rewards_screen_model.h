#pragma once
#include "engine/core/event.h"
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/screen_types.h"

namespace Logic {

/// The boxes that were just opened, and their contents in the same order, for the screen that shows them.
struct GachaRewardsScreenModel : EmptyScreenModel {
    std::vector<GachaData> GachaOpenings;
    std::vector<GachaRewardsData> GachaOpeningRewards;
    FrontEndScreenType FromScreen = FrontEndScreenType::MainMenu;
    /// Raised by the player's first tap, which starts to reveal the contents.
    Engine::Event<> Opened;
};

struct LeagueRewardScreenModel : EmptyScreenModel {
    GachaData GachaOpening;
    FrontEndScreenType FromScreen = FrontEndScreenType::MainMenu;
};

}
