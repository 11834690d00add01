#include "logic/ads/video_rewards.h"
#include "engine/core/text.h"
#include "logic/ads/rewarded_video.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"

namespace Logic {

/// A new day begins with whoever asks first.
static Ref<DailyRewardsDataModel> day() {
    const auto day = Globals::RemotePlayerData->GetDataModel<DailyRewardsDataModel>();
    if (day->ResetTime < LocalNow()) day->Reset();
    return day;
}
static const AdvertisingConstant& limits() { return *MetaData::Instance->AdvertisingConstantData; }

static void earn(ConsumableType type, int amount, const std::string& placement) {
    Globals::ConsumablesManager->AddConsumable(type, amount, true);
    AnalyticsUtility::LogEarnVirtualCurrency(type, CurrencyEarnType::Rewarded_Video, amount, placement);
}

// ---- a bag that opens sooner

bool SpeedUpHelper::CanWatchAnotherAd() { return std::cmp_less(day()->CurrentNumberOfMinutes, limits().SpeedUpTimeLimit); }

void SpeedUpHelper::WatchAd(std::function<bool()> showBag) {
    const auto reward = [showBag] {
        day()->IncreaseMinutes(static_cast<int>(limits().SpeedUpTimeInMinutes), static_cast<int>(limits().SpeedUpTimeLimit));
        if (showBag()) AdWatchSuccesful.Raise();
    };
    RewardedVideo::Watch({.Placement = "SpeedUpKitBag", .Reward = reward, .Return = [showBag] { showBag(); }});
}

// ---- free coins

bool DailyRewardsHelper::CanWatchAnotherAd() { return std::cmp_less(day()->CurrentNumberOfWatches, limits().ExtraDailyBonusLimit); }

int DailyRewardsHelper::GetRewardAmount() {
    const auto& ladder = MetaData::Instance->AllStadiums;
    const auto own = std::ranges::find_if(ladder, [level = StadiumsDataModel::PlayerLevel()](const auto& one) { return std::cmp_equal(one->Order, level); });
    return own == ladder.end() ? 0 : static_cast<int>((*own)->RewardedPrize);
}

void DailyRewardsHelper::WatchAd() {
    const auto reward = [] {
        earn(ConsumableType::SoftCurrency, GetRewardAmount(), "");
        day()->IncreaseWatches(static_cast<int>(limits().ExtraDailyBonusLimit));
        AdWatchSuccesful.Raise();
    };
    RewardedVideo::Watch({.Placement = "FreeCoins", .DismissesPopUp = true, .Reward = reward});
}

// ---- the stack

static std::string placementOf(std::uint32_t place) { return "FreeStack" + std::to_string(place >= 1 && place <= 4 ? place : 1); }

static std::pair<std::string, std::string> rewardAt(std::uint32_t place) {
    const auto& row = day()->GetCurrentRewardData();
    switch (place) {
    case 2: return {row.Stack2Type, row.Stack2Value};
    case 3: return {row.Stack3Type, row.Stack3Value};
    case 4: return {row.Stack4Type, row.Stack4Value};
    default: return {row.Stack1Type, row.Stack1Value};
    }
}

static void giveNext(const std::function<void(bool)>& show) {
    day()->StackRewardEarned();
    const auto place = day()->CurrentRewardStackNumber;
    const auto& [type, value] = rewardAt(place);
    if (type == "KitBag") {
        DailyRewardsStackHelper::OpenKitBag(Engine::FromName<BoxTypes>(value, true).value_or(BoxTypes::Bag1), placementOf(place));
    } else if (type == "SoftCurrency" || type == "HardCurrency") {
        const auto currency = type == "SoftCurrency" ? ConsumableType::SoftCurrency : ConsumableType::HardCurrency;
        earn(currency, static_cast<int>(Engine::ParseInt(value).value_or(0)), placementOf(place));
        show(true);
    }
    DailyRewardsStackHelper::AdWatchSuccesful.Raise();
}

void DailyRewardsStackHelper::WatchAd(std::function<void(bool)> show) {
    RewardedVideo::Watch({.Placement = placementOf(day()->CurrentRewardStackNumber + 1), .Reward = [show] { giveNext(show); }, .Return = [show] { show(false); }});
}

void DailyRewardsStackHelper::OpenKitBag(BoxTypes boxType, const std::string& placement) {
    InstantBox::Show(InstantBox::Give(boxType, StadiumsDataModel::PlayerLevel(), "Rewarded_Video", placement));
}

}
