#pragma once
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"

namespace Logic {

enum class BoxTypes : std::int32_t;

/// A box that never lies in a slot: its contents are the player's at once, and the reward screen shows it.
namespace InstantBox {
struct Opened {
    GachaData Box;
    GachaRewardsData Rewards;
};
/// The order of the highest stadium that the player has unlocked.
int PlayerLevel();
Opened Give(BoxTypes type, int level, const std::string& analyticsBoxName);
void Show(const Opened& opened);
}

}
