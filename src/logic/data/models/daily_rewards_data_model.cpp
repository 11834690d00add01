/*
 * Keeps the counters and timers of the daily rewards: watches and minutes until the daily reset,
 * the cooldown of the free reward, and a stack of rewards with its own time limit. The daily reset
 * uses the phone's local time, the other two timers use UTC, so they can't be compared directly.
 * Increasing a counter doesn't save, whereas collecting the free reward and both reset functions
 * start a save.
 */
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/time_format_utility.h"

namespace Logic {

void DailyRewardsDataModel::Fields(StoredFields& fields) {
    fields("HasCollectedFreeReward", HasCollectedFreeRewards)("CurrentWatches", CurrentNumberOfWatches)("ResetTime", ResetTime);
    fields.Since(2)("CurrentMinutes", CurrentNumberOfMinutes);
    fields.Since(3)("FreeRewardRefreshTime", FreeRewardRefreshTime);
    fields("CurrentRewardStackNumber", CurrentRewardStackNumber)("RewardStackRefreshTime", RewardStackRefreshTime);
}

std::string DailyRewardsDataModel::GetTimeLeft() const {
    return Tech::TimeFormatUtility::FormatToTimeFormat((ResetTime - LocalNow()).ToText());
}

void DailyRewardsDataModel::IncreaseWatches(int dailyLimit) {
    // Each further watch beyond the limit raises the event again.
    if (++CurrentNumberOfWatches >= dailyLimit) StateChanged.Raise();
}

void DailyRewardsDataModel::IncreaseMinutes(int minutes, int limit) {
    CurrentNumberOfMinutes += minutes;
    if (CurrentNumberOfMinutes >= limit) StateChanged.Raise();
}

void DailyRewardsDataModel::Reset() {
    ResetTime = ComingMidnight(LocalNow());
    CurrentNumberOfWatches = 0;
    CurrentNumberOfMinutes = 0;
    StateChanged.Raise();
    Globals::RemotePlayerData->SaveAsync();
}

const FreeRewardsData& DailyRewardsDataModel::GetCurrentRewardData() const {
    const auto level = StadiumsDataModel::PlayerLevel();
    const auto& rows = MetaData::Instance->AllFreeRewardsData;
    const auto row = std::ranges::find_if(rows, [level](const auto& one) { return static_cast<int>(one->LevelNumber) == level; });
    // A level without its own row uses the first row, so the table must not be empty.
    return row == rows.end() ? *rows.at(0) : **row;
}

void DailyRewardsDataModel::CollectFreeRewards() {
    const auto& row = GetCurrentRewardData();
    // The caller must check that the cooldown is over, because it isn't tested here.
    FreeRewardRefreshTime = UtcNow() + TimeSpan::FromMinutes(row.FreeRewardCooldown);
    Globals::ConsumablesManager->AddConsumable(ConsumableType::SoftCurrency, row.FreeRewardValue, true);
    AnalyticsUtility::LogEarnVirtualCurrency(ConsumableType::SoftCurrency, CurrencyEarnType::Free_Rewards, row.FreeRewardValue);
    Globals::RemotePlayerData->SaveAsync();
}

void DailyRewardsDataModel::StackRewardEarned() {
    ++CurrentRewardStackNumber;
    // Only a reward after the limit has passed starts a new one. With a `StackReset` of 30,
    // rewards at 10:00 and 10:20 share the limit 10:30.
    if (RewardStackRefreshTime < UtcNow()) RewardStackRefreshTime = UtcNow() + TimeSpan::FromMinutes(GetCurrentRewardData().StackReset);
}

bool DailyRewardsDataModel::CheckStackReset() {
    // Returns true once per expired stack, because the number is 0 afterwards.
    if (UtcNow() <= RewardStackRefreshTime || CurrentRewardStackNumber == 0) return false;
    CurrentRewardStackNumber = 0;
    return true;
}

void DailyRewardsDataModel::ResetFreeRewardsTimers() {
    FreeRewardRefreshTime = RewardStackRefreshTime = UtcNow();
    CurrentRewardStackNumber = 0;
    Globals::RemotePlayerData->SaveAsync();
}

}
