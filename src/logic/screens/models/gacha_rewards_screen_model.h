#pragma once
#include "engine/core/event.h"
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/screen_types.h"

namespace Logic {

/// Data for the screen that shows opened kit bags. Bags that are opened together share an entry in `GachaOpeningRewards`.
struct GachaRewardsScreenModel : EmptyScreenModel {
    std::vector<GachaData> GachaOpenings;
    std::vector<GachaRewardsData> GachaOpeningRewards;
    FrontEndScreenType FromScreen = FrontEndScreenType::MainMenu;
    /// Raised when the player's first tap starts to reveal the contents.
    Engine::Event<> Opened;
};

struct LeagueRewardScreenModel : EmptyScreenModel {
    /// The kit bag of the prize. The reward screen doesn't read it, because it shows the bags in `GachaRewardsScreenModel`.
    GachaData GachaOpening;
    FrontEndScreenType FromScreen = FrontEndScreenType::MainMenu;
};

}
