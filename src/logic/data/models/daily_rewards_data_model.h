#pragma once
#include "engine/core/event.h"
#include "logic/data/stored_model.h"

namespace Logic {

struct FreeRewardsData;

/// Counters and times of free rewards: coins for ads, shorter unlocking times of kit bags for ads, free coins, and the stack, a series of up to four
/// rewards for ads.
class DailyRewardsDataModel : public StoredModel {
public:
    /// Raised when the player has reached a daily limit for ads, and at the daily reset.
    Engine::Event<> StateChanged;

    /// Only kept because it is part of the save format.
    bool HasCollectedFreeRewards = false;
    /// Number of ads that the player has watched for coins today.
    int CurrentNumberOfWatches = 0;
    /// The next daily reset, in local time.
    DateTime ResetTime;
    /// Minutes of unlocking time that the player has saved by watching ads today.
    int CurrentNumberOfMinutes = 0;
    DateTime FreeRewardRefreshTime;
    static constexpr std::uint32_t VideosInStack = 4;
    std::uint32_t CurrentRewardStackNumber = 0;
    DateTime RewardStackRefreshTime;

    int Version() const override { return 3; }
    std::string DataModelName() const override { return "dailyrewards"; }

    std::string GetTimeLeft() const;
    void IncreaseWatches(int dailyLimit);
    void IncreaseMinutes(int minutes, int limit);
    /// Starts a new day: resets the daily counters, and saves.
    void Reset();
    /// Returns the rewards for the player's highest stadium; the first row of the table if this stadium has none.
    const FreeRewardsData& GetCurrentRewardData() const;
    void CollectFreeRewards();
    /// Doesn't save.
    void StackRewardEarned();
    /// If `RewardStackRefreshTime` has passed, the stack begins again with its first reward. Returns true if the stack was reset. Doesn't save.
    bool CheckStackReset();
    void StackReset() { CurrentRewardStackNumber = 0; }
    void ResetFreeRewardsTimers();

private:
    void Fields(StoredFields& fields) override;
};

}
