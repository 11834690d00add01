#pragma once
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/screen_types.h"

namespace Logic {

enum class BoxTypes : std::int32_t;

/// A box that never lies in a slot: its contents are the player's at once, and the reward screen shows it.
namespace InstantBox {
struct Opened {
    GachaData Box;
    GachaRewardsData Rewards;
};
Opened Give(BoxTypes type, int level, const std::string& analyticsBoxName, const std::string& placement = "");
/// Also for a box out of a slot. The player returns to the screen that he came from.
void Show(const Opened& opened, FrontEndScreenType from = FrontEndScreenType::MainMenu);
}

}
