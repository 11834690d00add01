/*
 * Ties the offer of a daily video to its layout. A click plays a sound and calls `WatchAd`;
 * nothing is refreshed there, because each update reads the saved state again and rewrites the
 * button, the amount and the time left.
 */
#include "view/screens/menu/daily_reward_ad_watch_view.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"

namespace View {

DailyRewardAdWatchView::DailyRewardAdWatchView(DailyRewardAdWatchLayout& layout)
    : Service("Daily Reward Ad Watch View"), _layout(layout.Self(&layout)) {
    On(layout.FreeSoftAvailableButton->Clicked, [] {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Logic::DailyRewardsHelper::WatchAd();
    });
}

void DailyRewardAdWatchView::Update() {
    Service::Update();
    // The handle doesn't keep the layout alive, so `Exists` has to come before the first
    // dereference.
    if (!_layout.Exists() || !_layout->Object().IsActiveInScene()) return;
    const auto day = Logic::Saved<Logic::DailyRewardsDataModel>();
    const bool isOffered = Logic::MetaData::Instance->AdvertisingConstantData->ShowDailyBonus;
    const bool canWatch = Logic::DailyRewardsHelper::CanWatchAnotherAd();
    // At most one of the two is visible: `canWatch` chooses between them, and both are hidden
    // while the offer is off.
    _layout->FreeSoftAvailableButton->Object().SetActive(isOffered && canWatch);
    _layout->FreeSoftNotAvailableObject->SetActive(isOffered && !canWatch);
    _layout->CoinAmountText->SetValue("+" + Tech::CurrencyFormatUtility::IntToThousandsAndMillions(Logic::DailyRewardsHelper::GetRewardAmount()));
    _layout->DailyDealTimeLeftText->SetValue(day->GetTimeLeft());
}

}
