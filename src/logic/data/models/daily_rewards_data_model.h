#pragma once
#include "engine/core/event.h"
#include "logic/data/stored_model.h"

namespace Logic {

struct FreeRewardsData;

/// The small rewards of the main menu: ads watched today, the free coins, and the stack of up to four ad rewards in a window of time.
class DailyRewardsDataModel : public StoredModel {
public:
    /// A daily limit was reached, or the day began anew.
    Engine::Event<> StateChanged;

    /// Stored; nothing sets it.
    bool HasCollectedFreeRewards = false;
    int CurrentNumberOfWatches = 0;
    /// Local time.
    DateTime ResetTime;
    int CurrentNumberOfMinutes = 0;
    DateTime FreeRewardRefreshTime;
    std::uint32_t CurrentRewardStackNumber = 0;
    DateTime RewardStackRefreshTime;

    int Version() const override { return 3; }
    std::string DataModelName() const override { return "dailyrewards"; }

    std::string GetTimeLeft() const;
    void IncreaseWatches(int dailyLimit);
    void IncreaseMinutes(int minutes, int limit);
    /// The daily reset.
    void Reset();
    /// The rewards row of the player's stadium.
    const FreeRewardsData& GetCurrentRewardData() const;
    void CollectFreeRewards();
    /// Doesn't save.
    void StackRewardEarned();
    /// True when the window has closed and the stack started over. Doesn't save.
    bool CheckStackReset();
    void StackReset() { CurrentRewardStackNumber = 0; }
    void ResetFreeRewardsTimers();

private:
    void Fields(StoredFields& fields) override;
};

}
