#pragma once
// Rewards for watching videos, based on `RewardedVideo`.
#include "engine/core/event.h"
#include <functional>

namespace Logic {

/// Shortens the unlocking time of a kit bag.
struct SpeedUpHelper {
    static bool CanWatchAnotherAd();
    /// Shows the video for the kit bag in `slot`. `showBag`: if the bag is still locked, opens its pop-up again and returns true.
    static void WatchAd(int slot, std::function<bool()> showBag);
    /// Raised when the bag's pop-up opens again, with the shorter time.
    static inline Engine::Event<> AdWatchSuccesful;
};

/// Gives coins. The amount depends on the highest stadium that the player has unlocked.
struct DailyRewardsHelper {
    static bool CanWatchAnotherAd();
    static int GetRewardAmount();
    static void WatchAd();
    static inline Engine::Event<> AdWatchSuccesful;
};

/// Gives the next reward from a stack of four.
struct DailyRewardsStackHelper {
    /// `show`: opens the pop-up with the stack again. `isRewarded` true: the player has just received coins or gems.
    static void WatchAd(std::function<void(bool isRewarded)> show);
};

}
