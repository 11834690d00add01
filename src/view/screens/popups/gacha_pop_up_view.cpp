/*
 * Shows the content of a bag, either one in the player's slots or one from the shop. ShowSlot and
 * ShowForSale both begin with showBox, which fills in the common parts and hides every optional
 * one; each then switches on what it needs. While a bag is being unlocked, UpdateText refreshes
 * countdown, price and the offer to watch a video. After a video, ShowTimeSaved hands it the saved
 * time, so that the countdown runs down visibly instead of jumping.
 */
#include "view/screens/popups/gacha_pop_up_view.h"
#include "engine/core/clock.h"
#include "logic/ads/video_rewards.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "tech/general/game_text.h"
#include "tech/general/time_format_utility.h"
#include "view/data/meta_game_data.h"
#include "view/screens/built_screens.h"
#include "view/screens/popups/store_pop_up_views.h"

namespace View {

using Engine::TimeSpan;
using Logic::GachaSlotState;
using Logic::Globals;
namespace Format = Tech::TimeFormatUtility;

static const Engine::Layouts::For<GachaPopUpLayout> layoutOfBag("Menus/PopUps/KitBagContentsPopUp");
static const BuiltPopUp builtGacha(Logic::PopUpScreenType::Gacha, Pair<Logic::GachaPopUpPresenter, GachaPopUpView>);

// ---- samples

static Logic::GachaSlotManager& savedSlots() { return *Globals::GachasManager->GachaSlotManager; }

/// Fills all slots with bags whose unlocking takes longer than the time that a video saves.
static void addBags() {
    for (const auto& slot : savedSlots().Slots()) {
        slot->GachaData = Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 3, "");
        slot->SlotState = GachaSlotState::HasBoxNotUnlocking;
    }
}
/// Begins to unlock the first bag, and shows the bag in slot `shown`.
static void showDuringUnlock(Logic::GachaPopUpPresenter& popUp, int shown = 0) {
    addBags();
    savedSlots().StartUnlockingGacha(0);
    popUp.SetupPopUp(shown);
}
static const PopUpSample<Logic::GachaPopUpPresenter> waiting("", [](auto& popUp) {
    addBags();
    popUp.SetupPopUp(0);
});
static const PopUpSample<Logic::GachaPopUpPresenter> unlocking("unlocking", [](auto& popUp) { showDuringUnlock(popUp); });
static const PopUpSample<Logic::GachaPopUpPresenter> sooner("sooner", [](auto& popUp) {
    showDuringUnlock(popUp);
    // Shortens the time first and raises the event of a watched video afterwards, so whoever
    // reacts to it finds the new time in the slot.
    savedSlots().SpeedUp(0);
    Logic::SpeedUpHelper::AdWatchSuccesful.Raise();
});
static const PopUpSample<Logic::GachaPopUpPresenter> spent("spent", [](auto& popUp) {
    const auto day = Logic::Saved<Logic::DailyRewardsDataModel>();
    day->Reset();
    // Set after Reset, which could otherwise overwrite it. The number is far above a normal day's
    // use, so that no further video is allowed.
    day->CurrentNumberOfMinutes = 100'000;
    showDuringUnlock(popUp);
});
// Slot 0 is being unlocked while slot 1 is shown, which is the case where IsNotBoxUnlockingPanel
// appears.
static const PopUpSample<Logic::GachaPopUpPresenter> another("another", [](auto& popUp) { showDuringUnlock(popUp, 1); });
static const PopUpSample<Logic::GachaPopUpPresenter> forSale("sale", [](auto& popUp) {
    popUp.Setup(Logic::MetaData::Instance->AllBoxCurrency.front(), true);
});
static const PopUpSample<Logic::GachaPopUpPresenter> inside("inside", [](auto& popUp) {
    popUp.Setup(Logic::MetaData::Instance->AllBoxCurrency.back(), false);
});

// ---- the view

void GachaPopUpView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<GachaPopUpLayout>();
    _bag.emplace(parts.BoxAnimationGraphic);
    // Pairs each button with the event that its click raises. The pairs hold references, so the
    // lambda below refers to the view's own event and not to this table, which ends with the
    // method.
    const std::pair<const GachaPopUpLayout::Button&, Engine::Event<>&> buttons[]{{parts.CloseButton, Dismissed},
                                                                                 {parts.UnlockButton, StartUnlock},
                                                                                 {parts.FastTrackButton, FastTrack},
                                                                                 {parts.SpeedUpButton, WatchAd},
                                                                                 {parts.PurchaseButton, Purchase}};
    for (const auto& [button, event] : buttons)
        On(button->Clicked, [this, &pressed = event] {
            PlayButtonSound();
            pressed.Raise();
        });
}

void GachaPopUpView::showBox(const Logic::Box& box) {
    const auto& parts = layout<GachaPopUpLayout>();
    parts.LevelText->SetKey("stadium_x", {std::to_string(std::clamp(box.LevelOrder, 1u, 99u))}); // a remote table can contain any number
    parts.NameText->SetValue(box.BoxName());
    _bag->SetSkin(*GameGlobals::MetaData->BoxesData.At(box.ID)->GameData);
    _bag->LandWaitingIdle();
    parts.CoinsEarnedText->SetValue(Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(box.MinSoftCurrency) + "+");
    parts.CardsEarnedText->SetValue(std::to_string(box.Total));
    for (const auto& [text, count] :
         {std::pair(parts.RareCardsEarnedText.Get(), box.TotalRare), std::pair(parts.EpicCardsEarnedText.Get(), box.TotalEpic)}) {
        // Switches the parent and not just the text, so whatever else belongs to this entry
        // disappears too when the bag guarantees no such card.
        text->Object().Parent().SetActive(count > 0);
        text->SetValue(std::to_string(count));
    }
    // Hides all optional parts, including those left over from the bag shown before. Callers
    // therefore have to call showBox before they switch anything on.
    for (const auto& object :
         {parts.IsNotBoxUnlockingPanel.Get(), parts.UnlockButton->Object(), parts.FastTrackButton->Object(), parts.PurchaseButton->Object(),
          parts.SpeedUpButton->Object(), parts.SpeedUpDisabledObject.Get(), parts.SpeedUpSuccesPanel.Get(), parts.CountdownTimerText->Object()})
        object.SetActive(false);
}

/// Returns a time with a single unit: 3s, 45m, 8h.
static std::string unlockTime(float minutes) {
    const auto text = [](float count, const char* unit) { return std::to_string(std::lround(count)) + unit; };
    // Rounds to whole units: 0.5 minutes give "30s", 45 give "45m", and 90 are 1.5 hours and give
    // "2h".
    return minutes < 1 ? text(minutes * 60, "s") : minutes < 60 ? text(minutes, "m") : text(minutes / 60, "h");
}

// The slot must contain a bag. If nothing is being unlocked, the unlock button appears. If this
// bag is, the running countdown and the fast track appear. If another one is, the fast track
// appears with a panel that says so, and the time is the full unlock time.
void GachaPopUpView::ShowSlot(const Logic::GachaSlotData& slot, bool isAnyUnlocking) {
    const auto& parts = layout<GachaPopUpLayout>();
    const auto& box = slot.GachaData.value().Box();
    // Forgets time saved for an earlier bag, which would otherwise be added to this countdown.
    _saved = {};
    showBox(box);
    parts.CountdownTimerText->Object().SetActive(true);
    parts.UnlockButton->Object().SetActive(!isAnyUnlocking);
    parts.FastTrackButton->Object().SetActive(isAnyUnlocking);
    parts.IsNotBoxUnlockingPanel->SetActive(isAnyUnlocking && !slot.IsSlotUnlocking());
    if (slot.IsSlotUnlocking()) return UpdateText(slot);
    parts.CountdownTimerText->SetValue(unlockTime(box.UnlockMinutes));
    ShowPriceWithIcon(*parts.FastTrackCostText, slot.GetFastTrackCost(), Logic::ConsumableType::HardCurrency);
}

void GachaPopUpView::UpdateText(const Logic::GachaSlotData& slot) {
    constexpr double MinutesPerSecond = 120; // speed at which the countdown decreases after a video
    const auto& parts = layout<GachaPopUpLayout>();
    // Lets the saved time shrink to zero but not below. After a video that saves 30 minutes, the
    // countdown takes a quarter of a second to get from the old value to the real one, since 120
    // minutes pass per second.
    _saved = std::max(TimeSpan{}, _saved - TimeSpan::FromMinutes(MinutesPerSecond * Tech::Service::DeltaTimeInSeconds));
    // The slot's time is already the shortened one. Adding the rest of _saved makes the display
    // start at the old value.
    parts.CountdownTimerText->SetValue(Format::TimeSpanToStringFormat(slot.GetTimeUntilOpened() + _saved));
    ShowPriceWithIcon(*parts.FastTrackCostText, slot.GetFastTrackCost(), Logic::ConsumableType::HardCurrency);
    showSpeedUp(slot);
}

void GachaPopUpView::showSpeedUp(const Logic::GachaSlotData& slot) {
    const auto& parts = layout<GachaPopUpLayout>();
    const auto& rules = *Logic::MetaData::Instance->AdvertisingConstantData;
    // In the last minute, neither the button nor its disabled version is shown.
    const bool isWorthIt = rules.CanSpeedUpKitBag && slot.GetTimeUntilOpened() >= TimeSpan::FromMinutes(1);
    const bool isAllowed = Logic::SpeedUpHelper::CanWatchAnotherAd();
    // At most one of the two is visible: the button while another video is allowed, otherwise the
    // replacement with the time until the next reset.
    parts.SpeedUpButton->Object().SetActive(isWorthIt && isAllowed);
    parts.SpeedUpDisabledObject->SetActive(isWorthIt && !isAllowed);
    const auto saves = TimeSpan::FromMinutes(rules.SpeedUpTimeInMinutes);
    // If a video saves 30 minutes and 20 are left, the text says that the bag opens immediately.
    // With 45 left, it shows the 30 minutes with a minus sign.
    if (saves > slot.GetTimeUntilOpened()) parts.SpeedUpTimeValueText->SetKey("opens_immediately");
    else parts.SpeedUpTimeValueText->SetValue("-" + Format::MinutesToHoursToDays(saves));
    // ResetTime is compared with the local time here, not with UTC, so both have to be in the same
    // time zone.
    const auto untilReset = Logic::Saved<Logic::DailyRewardsDataModel>()->ResetTime - Engine::Clock::LocalNow();
    parts.SpeedUpDisabledLabel->SetValue(Format::TimeSpanToStringFormat(untilReset));
}

// Only stores the time for the countdown, which moves with the following calls of UpdateText. The
// success panel stays until showBox hides it again.
void GachaPopUpView::ShowTimeSaved(TimeSpan saved) {
    const auto& parts = layout<GachaPopUpLayout>();
    _saved = saved;
    parts.SpeedUpSuccesPanel->SetActive(true);
    parts.SpeedUpSuccessText->SetValue("-" + Format::MinutesToHoursToDays(saved));
}

// Without the purchase option, the player can only look into the bag: showBox has hidden all other
// buttons that act on a slot.
void GachaPopUpView::ShowForSale(const Logic::Box& box, const Logic::BoxCurrencyData& row, bool showPurchaseOption) {
    showBox(box);
    const auto& parts = layout<GachaPopUpLayout>();
    parts.PurchaseButton->Object().SetActive(showPurchaseOption);
    ShowPriceWithIcon(*parts.PurchaseText, static_cast<int>(row.Cost), row.Currency);
}

void GachaPopUpView::DisplayGoToStorePopUp(Logic::ConsumableType missing) {
    // Only missing coins lead to the coin offers. Every other type is treated as missing gems.
    if (missing == Logic::ConsumableType::SoftCurrency) GoToStorePopUpHelper::DisplayGoToStoreForCoinsPopUp(true);
    else GoToStorePopUpHelper::DisplayGoToStoreForGemsPopUp(true);
}

}
