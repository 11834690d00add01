#pragma once
// Rewards for watching videos, based on `RewardedVideo`.
#include "engine/core/event.h"
#include <functional>

namespace Logic {

/// Shortens the unlocking time of a kit bag.
struct SpeedUpHelper {
    static bool CanWatchAnotherAd();
    /// For the bag in `slot`. `showBag` opens its pop-up again if the bag is still locked, and returns whether it is.
    static void WatchAd(int slot, std::function<bool()> showBag);
    /// The bag's pop-up is open again, with the shorter time.
    static inline Engine::Event<> AdWatchSuccesful;
};

/// Coins. The amount depends on the player's stadium.
struct DailyRewardsHelper {
    static bool CanWatchAnotherAd();
    static int GetRewardAmount();
    static void WatchAd();
    static inline Engine::Event<> AdWatchSuccesful;
};

/// The next reward in a stack of four.
struct DailyRewardsStackHelper {
    /// `show` opens the pop-up with the stack again. `isRewarded`: the player has just received coins or gems.
    static void WatchAd(std::function<void(bool isRewarded)> show);
};

}
