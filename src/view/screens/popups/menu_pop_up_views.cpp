/*
 * Fills three menu pop-ups: free rewards, a new campaign and an abandoned match. The free rewards
 * view keeps hardly any state: `HandleInput` reads the saved `DailyRewardsDataModel` afresh each
 * time, so collecting the coins changes the save and the display follows. After a video, the
 * callback of `WatchAd` starts the `showAgain` coroutine, which marks a reward as just earned and
 * shows the pop-up again. The other two views only offer buttons that close them, and the
 * abandoned match also shows its fees from the save.
 */
#include "view/screens/popups/menu_pop_up_views.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/ui/theme.h"
#include "logic/ads/video_rewards.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/ui/bag_pictures.h"

namespace View {

using Logic::Globals;
using Logic::PopUpScreenType;

static const Engine::Layouts::For<FreeRewardsPopUpScreenLayout> freeRewards("Menus/PopUps/FreeRewardsStackPopUp");
static const Engine::Layouts::For<CampaignPopUpScreenLayout> campaign("Menus/PopUps/Lantern_IntroPopup");
static const Engine::Layouts::For<MatchReconciliationPopUpScreenLayout> reconciliation("Menus/PopUps/MatchReconciliationPopup");

static const BuiltPopUp builtFreeRewards(PopUpScreenType::FreeRewards, Pair<Logic::FreeRewardsPopUpScreenPresenter, FreeRewardsPopUpScreenView>);
static const BuiltPopUp builtCampaignPopUp(PopUpScreenType::Campaign, Pair<Logic::CampaignPopUpPresenter, CampaignPopupView>);
static const BuiltPopUp builtMatchReconciliation(PopUpScreenType::MatchReconciliation,
                                                 Pair<Logic::MatchReconciliationPopUpPresenter, MatchReconciliationPopupView>);

// Puts the save into the state that a sample needs, with `count` video rewards earned. Waits that
// are still running end in 135 minutes, which is 2 hours and 15 minutes; otherwise a default
// `DateTime` is stored.
static void earned(std::uint32_t count, bool hasTakenCoins) {
    const auto rewards = Logic::Saved<Logic::DailyRewardsDataModel>();
    const auto later = Engine::Clock::UtcNow() + Engine::TimeSpan::FromMinutes(135);
    rewards->CurrentRewardStackNumber = count;
    rewards->RewardStackRefreshTime = count > 0 ? later : Engine::DateTime();
    rewards->FreeRewardRefreshTime = hasTakenCoins ? later : Engine::DateTime();
}
static const PopUpSample<Logic::FreeRewardsPopUpScreenPresenter> allFreeRewards("", [](auto&) { earned(0, false); });
static const PopUpSample<Logic::FreeRewardsPopUpScreenPresenter> half("half", [](auto&) { earned(2, true); });
static const PopUpSample<Logic::FreeRewardsPopUpScreenPresenter> none("none", [](auto&) { earned(4, true); });
static void leave(int trophies) {
    const auto& stadium = *Logic::MetaData::Instance->AllStadiums.at(2);
    Logic::Saved<Logic::PlayerLostMatchDataModel>()->SetMatchEntered(stadium, trophies, Logic::MatchmakingResult::User);
}
static const PopUpSample<Logic::MatchReconciliationPopUpPresenter> leftMatch("", [](auto&) { leave(13); });
static const PopUpSample<Logic::MatchReconciliationPopUpPresenter> leftANewStadium("new_stadium", [](auto&) { leave(0); });

// ---- free rewards

static Tech::Routine showAgain(bool isRewarded) {
    const auto got = Globals::PopUps->GetPopup(PopUpScreenType::FreeRewards);
    co_await EndOf(got);
    if (!got->Value) co_return;
    if (isRewarded) dynamic_cast<Logic::IFreeRewardsPopUpScreenView&>(*got->Value->View).ReturnFromAdReward();
    Globals::PopUps->Show(PopUpScreenType::FreeRewards);
}

void FreeRewardsPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<FreeRewardsPopUpScreenLayout>();
    closeWith(*parts.CloseButton);
    On(parts.CollectFreeRewardButton->Clicked, [this, &parts] {
        if (Logic::Saved<Logic::DailyRewardsDataModel>()->FreeRewardRefreshTime > Engine::Clock::UtcNow()) return; // the second tap of a double tap
        GameGlobals::AudioManager->PlayOneShotAudioAsync(AudioKey::ui_gift_received, *this);
        Logic::Saved<Logic::DailyRewardsDataModel>()->CollectFreeRewards();
        // Stays active until `PopUpActivating` hides it at the next opening.
        parts.FreeRewardCollectionAnimationObject->SetActive(true);
    });
    // The handlers don't need to know their item. Only the item after the last collected one shows
    // its button, so a tap is for the next reward.
    for (const auto& item : *parts.FreeRewardsStackItems)
        On(item->VideoWatchButton->Clicked, [] {
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            Logic::DailyRewardsStackHelper::WatchAd([](bool isRewarded) { Tech::New<Tech::Coroutine>(showAgain(isRewarded)); });
        });
}

void FreeRewardsPopUpScreenView::PopUpActivating() {
    PopUpScreenView::PopUpActivating();
    layout<FreeRewardsPopUpScreenLayout>().FreeRewardCollectionAnimationObject->SetActive(false);
    HandleInput(); // fills the pop-up before it appears
}

// A bag has no amount to show, so it gets a fixed text. Every other type is treated as a currency:
// "HardCurrency" has its own picture, the rest get the soft currency's, and a value that can't be
// parsed is shown as 0.
static void showReward(const FreeRewardsStackItemLayout& item, const Logic::DailyRewardsStackHelper::Reward& reward) {
    if (reward.Type != "KitBag") {
        item.RewardImage->SetPicture(Engine::Theme::Picture(reward.Type == "HardCurrency" ? "hard_currency_icon" : "soft_currency_icon"));
        return item.RewardValueText->SetValue(Engine::WithCommas(Engine::ParseInt(reward.Value).value_or(0)));
    }
    item.RewardImage->SetPicture(BagPicture(reward.Bag()));
    item.RewardValueText->SetKey("opens_immediately");
}

/// Updates everything in each frame, because all rewards depend on the time.
void FreeRewardsPopUpScreenView::HandleInput() {
    const auto& parts = layout<FreeRewardsPopUpScreenLayout>();
    const auto rewards = Logic::Saved<Logic::DailyRewardsDataModel>();
    // Must run before the row, the count and the times are read, so that they all belong to the
    // state after a possible reset.
    rewards->CheckStackReset();
    const auto now = Engine::Clock::UtcNow();
    const auto& row = rewards->GetCurrentRewardData();

    // The exact opposite of the check in the click handler, so a button that is shown here also
    // works, even at the very moment of the refresh time.
    const bool isReady = rewards->FreeRewardRefreshTime <= now;
    parts.FreeRewardsValueText->SetValue(Engine::WithCommas(row.FreeRewardValue));
    parts.CollectFreeRewardButton->Object().SetActive(isReady);
    parts.FreeRewardUnavailableObject->SetActive(!isReady);
    parts.FreeRewardNextAvailableTimeText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(rewards->FreeRewardRefreshTime - now));

    const auto count = rewards->CurrentRewardStackNumber;
    parts.StackCollectionNextRefreshObject->SetActive(count > 0);
    parts.StackCollectionNextRefreshTimeText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(rewards->RewardStackRefreshTime - now));
    // Rewards are numbered from 1, and `count` of them are collected. With a count of 2, items 1
    // and 2 are collected, 3 has the button and the light, and 4 is upcoming. Right after a video,
    // item 2 is also marked as earned. With a count of 4, none of the four items equals `count +
    // 1`, so no button is shown.
    std::uint32_t number = 0;
    for (const auto& item : *parts.FreeRewardsStackItems) {
        ++number;
        showReward(*item, Logic::DailyRewardsStackHelper::RewardAt(number, row));
        item->VideoWatchButton->Object().SetActive(number == count + 1);
        item->Light->SetActive(number == count + 1);
        item->RewardUnCollectedUpcomingObject->SetActive(number > count + 1);
        item->RewardCollectedObject->SetActive(number <= count);
        item->RewardEarnedObject->SetActive(_hasJustEarned && number == count);
    }
}

// ---- a new campaign

void CampaignPopupView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<CampaignPopUpScreenLayout>();
    // Both buttons do the same: confirming only closes the pop-up.
    closeWith(*parts.ConfirmationButton);
    closeWith(*parts.CloseButton);
}

// ---- an abandoned match

void MatchReconciliationPopupView::PostLoad() {
    PopUpScreenView::PostLoad();
    closeWith(*layout<MatchReconciliationPopUpScreenLayout>().ConfirmationButton);
}

void MatchReconciliationPopupView::PopUpActivating() {
    PopUpScreenView::PopUpActivating();
    // Read at each activation and not in `PostLoad`, because the saved match can differ from one
    // opening to the next.
    const auto lost = Logic::Saved<Logic::PlayerLostMatchDataModel>();
    const auto& parts = layout<MatchReconciliationPopUpScreenLayout>();
    // A fee of 13 is shown as "-13". Zero needs no special case for the text, because its negation
    // is "0" without a sign; only the tint differs.
    parts.TrophyFee->SetValue(std::to_string(-lost->TrophyFee));
    parts.TrophyFee->SetTint(Engine::Theme::ColourOf(lost->TrophyFee == 0 ? "mist" : "worse"));
    parts.EntryFee->SetValue("-" + Tech::CurrencyFormatUtility::IntToThousandsAndMillions(lost->EntryFee));
}

}
