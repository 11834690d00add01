/*
 * Shortens saved waiting times that reach further ahead than the game's data allows, in the models
 * of kit bags, daily rewards and the shop. Each `mend` corrects its model in place and reports
 * whether it changed something. `MendSavedTimes` then saves once for all three, and not at all if
 * every time was within its limit.
 */
#include "logic/data/saved_time.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic {

static bool mend(GachaDataModel& bags) {
    bool isMended = BringWithinToday(bags.RoundsGachaResetTime);
    const auto next = TimeSpan::FromMinutes(MetaData::Instance->GachaConstantData->FreeRefreshTimeInMinutes);
    if (bags.CurrentFreeGachaCount < bags.MaxFreeGachaCount()) isMended |= BringWithin(next, bags.NextFreeGachaTime);
    for (const auto& slot : bags.Slots) {
        // Slots that aren't unlocking, or whose box is unknown, keep their time. Example: with
        // `UnlockMinutes` 180, an `OpenTime` two years ahead becomes now plus 180 minutes, while
        // one 100 minutes ahead stays.
        const auto* box = slot->IsSlotUnlocking() ? MetaData::Instance->Boxes.Find(slot->GachaData->BoxID) : nullptr;
        if (box) isMended |= BringWithin(TimeSpan::FromMinutes((*box)->UnlockMinutes), slot->OpenTime);
    }
    return isMended;
}

static bool mend(DailyRewardsDataModel& day) {
    const auto& times = day.GetCurrentRewardData();
    // This time is compared with the local clock, the two below with UTC.
    bool isMended = BringWithinToday(day.ResetTime);
    isMended |= BringWithin(TimeSpan::FromMinutes(times.FreeRewardCooldown), day.FreeRewardRefreshTime);
    isMended |= BringWithin(TimeSpan::FromMinutes(times.StackReset), day.RewardStackRefreshTime);
    return isMended;
}

static bool mend(ShopDataModel& shop) {
    bool isMended = BringWithinToday(shop.ResetTime);
    isMended |= BringWithin(TimeSpan::FromMinutes(MetaData::Instance->ParsedConstantData->MinutesForUpsellPopup), shop.NextUpsellTime);
    for (auto& [id, end] : shop.RewardOffersEndUtcTimes) {
        const auto* offer = MetaData::Instance->RewardOfferData.Find(id);
        // An offer that the meta data doesn't contain has no known length, so its end stays as it
        // is.
        if (offer) isMended |= BringWithin(TimeSpan::FromMinutes((*offer)->AvailableMinutes), end);
    }
    return isMended;
}

void MendSavedTimes() {
    const auto& store = *Globals::RemotePlayerData;
    bool isMended = mend(*store.GetDataModel<GachaDataModel>());
    // `|=` always evaluates its right side. With `||`, a change in one model would keep the next
    // ones from being corrected.
    isMended |= mend(*store.GetDataModel<DailyRewardsDataModel>());
    isMended |= mend(*store.GetDataModel<ShopDataModel>());
    if (isMended) Globals::RemotePlayerData->SaveAsync();
}

}
