/*
 * Shows the bags in the menu: a row of slots, the free bag and the bag for played rounds.
 * `PostLoad` connects the layout and its buttons once. After that, `Update` asks the managers for
 * their state in each frame and writes it to the layout, so a button's handler only changes the
 * managers or opens a pop-up and leaves the redrawing to the next frame. Until `PostLoad` has run,
 * `_layout` is empty and `Update` draws nothing.
 */
#include "view/screens/menu/gacha_screen_view.h"
#include "engine/scene/template.h"
#include "framework/screens/screen_controller.h"
#include "logic/ads/video_rewards.h"
#include "logic/core/globals.h"
#include "logic/data/consumable_manager.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/gacha_pop_up_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/screens/popups/store_pop_up_views.h"

namespace View {

using Logic::GachaSlotState;
using Logic::Globals;
namespace Format = Tech::TimeFormatUtility;

static const Engine::Components::Known<GachaLayout> knownGachaLayout("GachaLayout");

// Looks the manager up again at each call, so that no reference to it is kept between frames.
static Logic::GachaSlotManager& slots() { return *Globals::GachasManager->GachaSlotManager; }
static Logic::FreeGachaManager& freeBags() { return *Globals::GachasManager->FreeGachaManager; }
static Logic::RoundsGachaManager& rounds() { return *Globals::GachasManager->RoundsGachaManager; }
static void playPressed() { AudioManager::PlayInSection(AudioKey::ui_generic_button_01); }

/// Starts or stops the bag's animation. A bag moves if the player can open it now, or should unlock it next.
static void setMoving(GachaAnimationView& bag, bool moves) {
    // This is called in every frame. Without the comparison, the idle animation would be requested
    // again each time instead of only when the bag's state changes.
    if (moves == bag.CheckAnimationState()) return;
    if (moves) bag.LandWaitingIdle();
    else bag.None();
}

void GachaScreenView::PostLoad(GachaLayout& parent) {
    _layout = parent.Self(&parent);
    // The size is read before the new slot is added, so the first slot gets index 0, the second 1.
    // `Update` uses the same index to find the slot's data, so the layout's slots must be in the
    // manager's order.
    for (const auto& slot : *_layout->Slots) _slots.push_back(std::make_unique<Slot>(*this, *slot, static_cast<int>(_slots.size())));
    _free = std::make_unique<GachaAnimationView>(_layout->FreeAnimationGraphic);
    _rounds = std::make_unique<GachaAnimationView>(_layout->RoundsAnimationGraphic);
    _free->SetSkin(Logic::BoxTypes::Bag1);
    _rounds->SetSkin(Logic::BoxTypes::Rounds);
    On(_layout->DailyFreeCollectionButton->Clicked, [] {
        // Checked again at the moment of the click, because the visible panel only reflects the
        // last frame. A quick second tap can arrive when the bag has already been taken.
        if (!freeBags().CanCollect()) return;
        freeBags().Open();
        playPressed();
    });
    On(_layout->CollectRoundsButton->Clicked, [] {
        // The same two conditions decide in `showRounds` whether this button is visible. If one
        // changes, the other must follow.
        if (!rounds().HasEnoughRoundsToCollect() || !rounds().CanCollectAnotherGacha()) return;
        rounds().CollectBox();
        playPressed();
    });
    AddTips(*this, _scope, *_layout->onScreenTipsLayouts);
}

void GachaScreenView::Update() {
    Service::Update();
    if (!_layout || !_layout->Object().IsActiveInScene()) return;
    // `GachasManager` updates itself only after the menu's section has opened, but the menu is visible earlier. Without this call, a bag that became
    // ready during a match would show "-45s" in the first frames.
    if (!std::exchange(_isCounted, true)) Globals::GachasManager->Count();
    for (std::size_t i = 0; i < _slots.size(); ++i) _slots[i]->Show(*slots().Slots().at(i));
    showFree();
    showRounds();
}

// ---- a slot

GachaScreenView::Slot::Slot(GachaScreenView& owner, GachaSlotLayout& layout, int index)
    : _layout(layout.Self(&layout)), _bag(layout.BoxAnimationGraphic) {
    // Used by two buttons. The lambda copies the index and the layout's handle instead of
    // capturing the slot, but it holds `owner` by reference.
    const auto showBag = [&owner, index, handle = _layout] {
        playPressed();
        // The sound confirms the press at once, while the pop-up is set up and shown only when
        // `Arrived` is raised. The menu may look different by then, hence the check inside.
        owner.On(Globals::PopUps->GetPopup<Logic::GachaPopUpPresenter>()->Arrived,
                 [index, handle](const Engine::Ref<Logic::GachaPopUpPresenter>& bag) {
                     // The player may have pressed "Play" meanwhile, so that another screen opens.
                     if (!handle->Object().IsActiveInScene() || OrvaneFramework::ScreenController::IsScreenLoaderShown()) return;
                     bag->SetupPopUp(index);
                     Globals::PopUps->Show(bag);
                 });
    };
    owner.On(_layout->StartUnlockingButton->Clicked, showBag);
    owner.On(_layout->FastTrackBoxButton->Clicked, showBag);
    owner.On(_layout->OpenBoxButton->Clicked, [index] {
        // ignores the second tap of a double tap, when the bag is already open
        if (slots().Slots().at(static_cast<std::size_t>(index))->SlotState != GachaSlotState::BoxReadyToOpen) return;
        slots().OpenGacha(index);
        playPressed();
    });
}

void GachaScreenView::Slot::Show(const Logic::GachaSlotData& data) {
    // A slot without `GachaData` counts as empty, whatever its `SlotState` says. The code below
    // the early return relies on this when it dereferences `GachaData`.
    const auto state = data.GachaData ? data.SlotState : GachaSlotState::Empty;
    const std::pair<Engine::SceneObject, GachaSlotState> panels[]{{_layout->EmptyState, GachaSlotState::Empty},
                                                                 {_layout->HasBoxNotUnlockingState, GachaSlotState::HasBoxNotUnlocking},
                                                                 {_layout->UnlockingState, GachaSlotState::UnlockingGacha},
                                                                 {_layout->UnlockedState, GachaSlotState::BoxReadyToOpen}};
    for (auto [panel, when] : panels) panel.SetActive(state == when);
    _layout->BoxAnimationGraphic->Object().Parent().SetActive(state != GachaSlotState::Empty);
    if (state == GachaSlotState::Empty) return;
    // `std::exchange` stores the new id and returns the old one. With 0 stored and a bag of id 7,
    // 0 differs from 7 and the skin is set; in the next frame 7 equals 7 and the skin is left
    // alone.
    if (std::exchange(_boxShown, data.GachaData->BoxID) != data.GachaData->BoxID)
        _bag.SetSkin(*GameGlobals::MetaData->BoxesData.At(data.GachaData->BoxID)->GameData);
    // If two bags wait and nothing is unlocking or ready, both move as a hint. Once one of them is
    // being unlocked, the other stands still.
    const bool isNext = state == GachaSlotState::HasBoxNotUnlocking && !slots().IsUnlocking() && !slots().ReadyToOpen();
    setMoving(_bag, state == GachaSlotState::BoxReadyToOpen || isNext);
    if (state == GachaSlotState::UnlockingGacha) showUnlocking(data);
}

void GachaScreenView::Slot::showUnlocking(const Logic::GachaSlotData& data) const {
    // Exactly one minute is not long: at 60 seconds the offer to speed up is hidden, at 61 it can
    // appear.
    const bool isLong = data.GetTimeUntilOpened() > Engine::TimeSpan::FromMinutes(1);
    _layout->SpeedUpObject->SetActive(isLong && Logic::MetaData::Instance->AdvertisingConstantData->CanSpeedUpKitBag &&
                                      Logic::SpeedUpHelper::CanWatchAnotherAd());
    _layout->BoxUnlockingCountDownText->SetValue(Format::TimeSpanToStringFormat(data.GetTimeUntilOpened()));
    const int cost = data.GetFastTrackCost();
    _layout->BoxUnlockingFastUnlockText->SetValue(std::to_string(cost));
    // An amount equal to the cost is enough, so 10 in hand for a cost of 10 counts as affordable.
    _layout->BoxUnlockingFastUnlockText->SetTint(PriceColour(Globals::ConsumablesManager->GetHardCurrencyAmount() >= cost));
}

// ---- the bags beside the slots

void GachaScreenView::showFree() {
    const auto count = freeBags().CurrentGachaCount();
    _layout->DailyFreeWaitingPanel->SetActive(count == 0);
    _layout->DailyFreeReadyPanel->SetActive(count > 0);
    // Shown in addition to the ready panel: a count of 1 activates only that one, a count of 2
    // both.
    _layout->DailyFreeTwoReadyPanel->SetActive(count > 1);
    if (count == 0) _layout->DailyFreeCountdownText->SetValue(freeBags().GetTimeLeftString());
    setMoving(*_free, count > 0);
}

void GachaScreenView::showRounds() {
    // These two values select one of three displays: the fill bar while rounds are missing, the
    // button when the bag is ready, or the cooldown when no more can be collected.
    const bool isMoreToday = rounds().CanCollectAnotherGacha(), isReady = isMoreToday && rounds().HasEnoughRoundsToCollect();
    // The cost is at least 1, because it is the divisor for the fill bar below. With a tally of 3
    // and a cost of 10, the bar is filled to 0.3 and the text is "3/10".
    const auto tally = rounds().CurrentRoundsTally(), cost = std::max(1u, rounds().CollectCost());
    _layout->RoundsFillBarImage->Object().SetActive(isMoreToday && !isReady);
    _layout->RoundsFillBarImage->SetFill(static_cast<float>(tally) / static_cast<float>(cost));
    _layout->RoundsText->SetValue(std::to_string(tally) + "/" + std::to_string(cost));
    _layout->RoundsCooldownText->Object().SetActive(!isMoreToday);
    if (!isMoreToday) _layout->RoundsCooldownText->SetValue(rounds().GetCooldownTimerString());
    _layout->CollectRoundsButton->Object().SetActive(isReady);
    setMoving(*_rounds, isReady);
}

}
