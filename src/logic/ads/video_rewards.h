#pragma once
// Rewards for watching videos, based on `RewardedVideo`.
#include "engine/core/event.h"
#include <functional>
#include <string>

namespace Logic {

enum class BoxTypes : std::int32_t;
struct FreeRewardsData;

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
    struct Reward {
        const std::string &Type, &Value;
        /// The kit bag, if `Type` is "KitBag". If the table contains an unknown bag, the first type of bag.
        BoxTypes Bag() const;
    };
    /// Returns the reward with this number, from 1 to 4. For other numbers, returns the first reward. Refers to `row`.
    static Reward RewardAt(std::uint32_t number, const FreeRewardsData& row);
    /// `show`: opens the pop-up with the stack again. `isRewarded` true: the player has just received coins or gems.
    static void WatchAd(std::function<void(bool isRewarded)> show);
};

}
