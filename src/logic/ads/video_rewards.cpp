#include "logic/ads/video_rewards.h"
#include "engine/core/text.h"
#include "logic/ads/rewarded_video.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"

namespace Logic {

/// Returns the daily counters. Resets them first if a new day has begun.
static Ref<DailyRewardsDataModel> day() {
    const auto day = Saved<DailyRewardsDataModel>();
    if (day->ResetTime < LocalNow()) day->Reset();
    return day;
}
static const AdvertisingConstant& limits() { return *MetaData::Instance->AdvertisingConstantData; }

static void earn(ConsumableType type, int amount, const std::string& placement) {
    Globals::ConsumablesManager->AddConsumable(type, amount, true);
    AnalyticsUtility::LogEarnVirtualCurrency(type, CurrencyEarnType::Rewarded_Video, amount, placement);
}

// ---- shorter unlocking time of a kit bag

bool SpeedUpHelper::CanWatchAnotherAd() { return std::cmp_less(day()->CurrentNumberOfMinutes, limits().SpeedUpTimeLimit); }

void SpeedUpHelper::WatchAd(int slot, std::function<bool()> showBag) {
    const auto reward = [slot] {
        day()->IncreaseMinutes(static_cast<int>(limits().SpeedUpTimeInMinutes), static_cast<int>(limits().SpeedUpTimeLimit));
        auto& bags = *Globals::GachasManager->GachaSlotManager;
        const auto& bag = *bags.Slots().at(static_cast<std::size_t>(slot));
        if (bag.IsSlotUnlocking() && bag.GetTimeUntilOpened() >= TimeSpan{}) bags.SpeedUp(slot);
    };
    const auto show = [showBag] {
        if (showBag()) AdWatchSuccesful.Raise();
    };
    RewardedVideo::Watch({.Placement = "SpeedUpKitBag", .Reward = reward, .Show = show, .Return = [showBag] { showBag(); }});
}

// ---- free coins

bool DailyRewardsHelper::CanWatchAnotherAd() { return std::cmp_less(day()->CurrentNumberOfWatches, limits().ExtraDailyBonusLimit); }

int DailyRewardsHelper::GetRewardAmount() {
    const auto own = MetaData::Instance->StadiumAt(StadiumsDataModel::PlayerLevel());
    return own ? static_cast<int>(own->RewardedPrize) : 0;
}

void DailyRewardsHelper::WatchAd() {
    const auto reward = [] {
        earn(ConsumableType::SoftCurrency, GetRewardAmount(), "");
        day()->IncreaseWatches(static_cast<int>(limits().ExtraDailyBonusLimit));
    };
    RewardedVideo::Watch({.Placement = "FreeCoins", .DismissesPopUp = true, .Reward = reward, .Show = [] { AdWatchSuccesful.Raise(); }});
}

// ---- stack of rewards

static std::string placementOf(std::uint32_t place) {
    return "FreeStack" + std::to_string(place >= 1 && place <= DailyRewardsDataModel::VideosInStack ? place : 1);
}

BoxTypes DailyRewardsStackHelper::Reward::Bag() const { return Engine::FromName<BoxTypes>(Value, true).value_or(BoxTypes::Bag1); }

DailyRewardsStackHelper::Reward DailyRewardsStackHelper::RewardAt(std::uint32_t number, const FreeRewardsData& row) {
    switch (number) {
    case 2: return {row.Stack2Type, row.Stack2Value};
    case 3: return {row.Stack3Type, row.Stack3Value};
    case 4: return {row.Stack4Type, row.Stack4Value};
    default: return {row.Stack1Type, row.Stack1Value};
    }
}

/// Gives the player the next reward of the stack, and returns a function that shows it. If its argument is false, a kit bag waits until the player is
/// in the main menu. `promised`: number, from 1 to 4, of the reward that he saw when he started the video. If he has received this reward from another
/// video meanwhile, he gets the following one. If the stack was reset meanwhile, he still gets this reward, and it counts as the first one of the new
/// stack.
static std::function<void(bool)> giveNext(std::uint32_t promised, const FreeRewardsData& row, const std::function<void(bool)>& show) {
    day()->CheckStackReset();
    const auto place = std::max(promised, day()->CurrentRewardStackNumber + 1);
    const auto reward = DailyRewardsStackHelper::RewardAt(place, row);
    if (reward.Type == "KitBag") {
        const auto opened = InstantBox::Draw(reward.Bag(), StadiumsDataModel::PlayerLevel());
        InstantBox::Give(opened, "Rewarded_Video", [] { day()->StackRewardEarned(); }, placementOf(place));
        return [opened](bool mayInterrupt) { mayInterrupt ? InstantBox::Show(opened) : InstantBox::Queue(opened); };
    }
    day()->StackRewardEarned();
    if (reward.Type != "SoftCurrency" && reward.Type != "HardCurrency") return [](bool) {};
    const auto currency = reward.Type == "SoftCurrency" ? ConsumableType::SoftCurrency : ConsumableType::HardCurrency;
    earn(currency, static_cast<int>(Engine::ParseInt(reward.Value).value_or(0)), placementOf(place));
    return [show](bool mayInterrupt) {
        if (mayInterrupt) show(true);
    };
}

void DailyRewardsStackHelper::WatchAd(std::function<void(bool)> show) {
    const auto showReward = std::make_shared<std::function<void(bool)>>();
    const auto place = day()->CurrentRewardStackNumber + 1;
    RewardedVideo::Watch({.Placement = placementOf(place),
                          .Reward = [=, row = day()->GetCurrentRewardData()] { *showReward = giveNext(place, row, show); },
                          .Show = [=] { (*showReward)(true); },
                          .ShowLater = [=] { (*showReward)(false); },
                          .Return = [=] { show(false); }});
}

}
