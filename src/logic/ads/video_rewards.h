#pragma once
// What the game gives for a video. Each is a few words on top of `RewardedVideo`.
#include "engine/core/event.h"
#include <functional>

namespace Logic {

enum class BoxTypes : std::int32_t;

/// Takes hours off a bag that is being unlocked.
struct SpeedUpHelper {
    static bool CanWatchAnotherAd();
    /// `showBag` opens the bag's pop-up again, and tells whether it still had to wait; only then time is taken off.
    static void WatchAd(std::function<bool()> showBag);
    /// Who shows the bag moves it on.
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
    static void OpenKitBag(BoxTypes boxType, const std::string& placement);
    static inline Engine::Event<> AdWatchSuccesful;
};

}
