#pragma once
// What the game gives for a video. Each is a few words on top of `RewardedVideo`.
#include "engine/core/event.h"
#include <functional>

namespace Logic {

/// Takes hours off a bag that is being unlocked.
struct SpeedUpHelper {
    static bool CanWatchAnotherAd();
    /// Of the bag in that slot. `showBag` opens its pop-up again, and tells whether it still has to wait.
    static void WatchAd(int slot, std::function<bool()> showBag);
    /// The pop-up is open again, and its bag is nearer.
    static inline Engine::Event<> AdWatchSuccesful;
};

/// Coins, by the player's stadium.
struct DailyRewardsHelper {
    static bool CanWatchAnotherAd();
    static int GetRewardAmount();
    static void WatchAd();
    static inline Engine::Event<> AdWatchSuccesful;
};

/// The next of four rewards, each worth more than the one before.
struct DailyRewardsStackHelper {
    /// `show` opens the pop-up with the stack again; true: with a reward that has just come.
    static void WatchAd(std::function<void(bool isRewarded)> show);
};

}
