/*
 * Fills in the large view of the current reward and the small items in the row. The large view
 * takes the amount owned from the saved data, which already contains the reward, and counts from
 * the amount before it up to that amount. `Show` prepares this count and `Update` advances it,
 * both through `showTotal`. A reward without a card is treated as money throughout.
 */
#include "view/screens/menu/gacha_reward_cards.h"
#include "engine/scene/template.h"
#include "engine/ui/theme.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/card_upgrade.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/core/layouts.h"

namespace View {

using Logic::CardType;
using Logic::Globals;

static const Engine::Components::Known<GachaRewardCardLayout> knownGachaRewardCardLayout("GachaRewardCardLayout");
static const Engine::Layouts::For<GachaRewardItemLayout> itemLayout("Menus/Gacha/SlotRewardItem");

// Only for rewards with a card that the player already owns, since both pointers are dereferenced
// untested.
static const Logic::InventoryCardData& owned(const Logic::Reveal& reward) {
    return *Logic::Saved<Logic::CardsDataModel>()->OwnedCards.At(reward.Card->ID);
}
static Ref<Engine::Sprite> moneyPicture(const Logic::Reveal& reward) {
    return Engine::Theme::Picture(reward.Type == CardType::Soft ? "soft_currency_icon" : "hard_currency_icon");
}

Engine::Colour ColourOf(const Logic::Reveal& reward) {
    if (!reward.Card) return Engine::Theme::ColourOf(reward.Type == CardType::Soft ? "floodlight" : "better");
    return ColourOf(reward.Card->CardRarity);
}

// ---- the revealed reward

void GachaRewardCardView::Start() {
    WendrockPhysical::Start();
    auto& parts = LayoutOf<GachaRewardCardLayout>(SceneObject);
    _layout = parts.Self(&parts);
    _card = AddDependant(Tech::New<BaseCardView>(*Scope, _layout->CardObject.Get()));
    Hide();
}

void GachaRewardCardView::Show(const Logic::Reveal& reward) {
    _reward = reward;
    _time = 0;
    _ticks = 0;
    SetActive(false); // hidden first, so that `SetActive(true)` restarts the opening animation
    _layout->CardObject->SetActive(reward.Card != nullptr);
    _layout->MoneyObject->SetActive(!reward.Card);
    _layout->AmountText->SetValue("+" + Tech::CurrencyFormatUtility::AddThousandAndMillionsCommas(reward.Amount));
    if (reward.Card) showCard(reward);
    else showMoney(reward);
    // Needs `_total` and `_next` from `showCard` or `showMoney`, so it comes after them. With 120
    // owned and a reward of 20, the count starts at 100.
    showTotal(static_cast<double>(_total - reward.Amount));
    SetActive(true);
}

void GachaRewardCardView::showMoney(const Logic::Reveal& reward) {
    _layout->MoneyImage->SetPicture(moneyPicture(reward));
    _total =
        reward.Type == CardType::Soft ? Globals::ConsumablesManager->GetSoftCurrencyAmount() : Globals::ConsumablesManager->GetHardCurrencyAmount();
    _next = 0;
    _layout->NewCardText->SetActive(false);
}

void GachaRewardCardView::showCard(const Logic::Reveal& reward) {
    const auto& card = owned(reward);
    _card->SetupCard(card);
    _total = card.CardsCollected;
    _next = Logic::CardUpgrade::CopiesForNext(card.CardID, card.CardLevel);
    // The card is new if all its copies came from this reward: 3 collected, 3 given, still at
    // level 1.
    _layout->NewCardText->SetActive(card.CardLevel == 1 && card.CardsCollected == reward.Amount);
}

void GachaRewardCardView::showTotal(double total) {
    const auto number = static_cast<std::int64_t>(std::ceil(total)); // rounded up, so that the number changes as soon as the counting begins
    // Money leaves the bar empty and a card without a next level fills it. Testing `_next` for 0
    // first also avoids a division by zero. Otherwise 5 of 10 copies give 0.5.
    _layout->FillImage->SetFill(!_reward.Card ? 0 : _next == 0 ? 1 : static_cast<float>(total / static_cast<double>(_next)));
    if (!_reward.Card) _layout->TotalAmountText->SetValue(Tech::CurrencyFormatUtility::AddThousandAndMillionsCommas(number));
    else if (_next == 0) _layout->TotalAmountText->SetKey("max");
    else _layout->TotalAmountText->SetValue(std::to_string(number) + " / " + std::to_string(_next));
    // Reads the state of `NewCardText`, which therefore has to be set before the first call. Money
    // has `_next` 0, so the hint stays hidden.
    _layout->UpgradeAvaliableText->SetActive(!_layout->NewCardText->Active() && _next != 0 && number >= _next);
}

void GachaRewardCardView::Update() {
    constexpr float Waits = 0.5f, Counts = 1.5f;
    constexpr std::uint32_t MostTicks = 20;
    WendrockPhysical::Update();
    if (!SceneObject.IsActiveInScene() || _time >= Waits + Counts) return;
    _time += DeltaTimeInSeconds;
    // Stays 0 during the wait, is 0.5 after 1.25 s, and is clamped to 1 in the last step, so the
    // count ends exactly at `_total`.
    const float part = std::clamp((_time - Waits) / Counts, 0.f, 1.f);
    showTotal(static_cast<double>(_total) - static_cast<double>(_reward.Amount) * (1 - part));
    // Splits the count into at most 20 steps: 3 coins give 3 steps, 500 give 20. A sound plays
    // when the step changes, once even if a long frame skips several.
    const int ticks = static_cast<int>(part * static_cast<float>(std::min(_reward.Amount, MostTicks)));
    if (std::exchange(_ticks, ticks) != ticks && !_reward.Card) AudioManager::PlayInSection(AudioKey::ui_currency_received);
}

// ---- a reward in the row

void GachaRewardItemView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    auto& parts = LayoutOf<GachaRewardItemLayout>(SceneObject);
    _layout = parts.Self(&parts);
}

void GachaRewardItemView::Setup(const Logic::Reveal& reward) {
    _layout->CardObject->SetActive(reward.Card != nullptr);
    _layout->MoneyImage->Object().SetActive(!reward.Card);
    if (reward.Card) AddDependant(Tech::New<BaseCardView>(*Scope, _layout->CardObject.Get()))->SetupCard(owned(reward));
    else _layout->MoneyImage->SetPicture(moneyPicture(reward));
    _layout->AddedText->SetValue("+" + Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(reward.Amount));
    SetState(false, false);
}

// The current reward gets true for both, earlier ones only `isRevealed`, later ones neither.
void GachaRewardItemView::SetState(bool isRevealed, bool isNow) const {
    _layout->Question->SetActive(!isRevealed);
    _layout->CardParent->SetActive(isRevealed);
    _layout->Now->SetActive(isNow);
}

}
