#include "view/screens/menu/card_detail_views.h"
#include "engine/scene/template.h"
#include "engine/ui/theme.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/card_upgrade.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/core/layouts.h"
#include "view/data/meta_game_data.h"
#include "view/screens/popups/store_pop_up_views.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Logic::Globals;
namespace CardUpgrade = Logic::CardUpgrade;

static const Engine::Components::Known<CardDetailPanelLayout> panel("CardDetailPanelLayout");
static const Engine::Components::Known<CardDetailLayout> frame("CardDetailLayout");
static const Engine::Components::Known<CardStatLayout> stat("CardStatLayout");

static Ref<Logic::CardsDataModel> cards() { return Logic::Saved<Logic::CardsDataModel>(); }

// ---- one card

void BowlerCardDetailPopupView::Start() {
    WendrockPhysical::Start();
    auto& parts = LayoutOf<CardDetailPanelLayout>(SceneObject);
    _layout = parts.Self(&parts);
    _view = AddDependant(Tech::New<BaseCardView>(*Scope, _layout->CardObject.Get()));
    On(_layout->UpgradeButton->Clicked, &BowlerCardDetailPopupView::upgrade);
    On(Logic::ConsumableManager::ConsumablesChanged, [this] { // also for the card beside this one
        if (CardID() != 0) showUpgrade();
    });
}

void BowlerCardDetailPopupView::SetupCardPopup(const Logic::InventoryCardData& card, bool isOwned, bool isOnSale) {
    _card = card;
    _isOwned = isOwned;
    _isOnSale = isOnSale;
    const auto& joined = *GameGlobals::MetaData->CardCharacterData.At(card.CardID);
    _view->SetupCard(card);
    _view->ActivateSelectedState(false);
    _view->Layout()._CardCountFillBar->Object().SetActive(isOwned);
    const auto& styles = GameGlobals::CardSpriteManager->GameCardStyles;
    _layout->CharacterBattingStyleIcon->SetPicture(styles.At(joined.GameData->BattingStyle));
    _layout->CharacterBowlingStyleIcon->SetPicture(styles.At(joined.GameData->BowlingStyle));
    _layout->CharacterBattingStyleText->SetValue(joined.Data->BattingStyle());
    _layout->CharacterBowlingStyleText->SetValue(joined.Data->BowlingStyle());
    _layout->StadiumAvailabilityText->SetKey("found_in_x_and_beyond", {stadium()});
    _layout->CardOnSaleObject->SetActive(isOnSale);
    _layout->UpgradeOnObject->SetActive(false);
    showUpgrade();
    showStats();
}

std::string BowlerCardDetailPopupView::stadium() const {
    const auto& all = Logic::MetaData::Instance->AllStadiums;
    const auto first = std::ranges::find_if(all, [&](const auto& one) { return std::cmp_equal(one->Order, _card.CardData().CardUnlockLevel); });
    return first == all.end() ? "" : (*first)->Name();
}

void BowlerCardDetailPopupView::showUpgrade() const {
    const auto& next = CardUpgrade::Next(_card);
    const bool hasNext = CardUpgrade::HasNext(_card), isReady = _isOwned && _card.CanCardLevelUp();
    _layout->UpgradeButton->Object().SetActive(isReady);
    _layout->UpgradeCardCountText->Object().SetActive(!isReady);
    _layout->NextPrice->SetActive(!isReady && _isOwned && hasNext);
    for (const auto* cost : {&_layout->UpgradeCostText, &_layout->NextCostText}) {
        (*cost)->SetValue(Tech::CurrencyFormatUtility::IntToThousandsAndMillions(next.CardUpgradeCost));
        (*cost)->SetTint(CardUpgrade::CanPay(_card) ? Engine::Colour{1, 1, 1, 1} : Engine::Theme::ColourOf("worse"));
    }
    auto& why = *_layout->UpgradeCardCountText;
    if (!_isOwned) why.SetKey("found_in_x_and_beyond", {stadium()});
    else if (_card.CardData().CardRarity == Logic::CardRarity::Starter) why.SetKey("starter_card");
    else if (!hasNext) why.SetKey("all_cards_collected");
    else why.SetKey("collect_x_card_to_upgrade", {std::to_string(next.CardUpgrade - static_cast<int>(_card.CardsCollected))});
}

void BowlerCardDetailPopupView::showStats() const {
    const auto& levels = Logic::MetaData::Instance->CardCharacterStatsData.At(_card.CardID)->Entries;
    const auto &now = levels.at(_card.CardLevel - 1), &best = levels.back(),
               &next = _isOwned && _card.CanCardLevelUp() ? levels.at(_card.CardLevel) : now;
    const auto show = [&](const CardStatLayout& stat, auto value, int top, int unit) {
        const auto share = [top](int of) { return static_cast<float>(of) / static_cast<float>(top); };
        const int gain = (next.*value - now.*value) / unit;
        stat.Current->SetFill(share(now.*value));
        stat.Upgrade->SetFill(next.*value == now.*value ? 0 : share(next.*value));
        stat.Max->SetFill(share(best.*value));
        stat.Value->SetValue(std::to_string(now.*value / unit));
        stat.Value->SetTint({1, 1, 1, 1});
        stat.Gain->SetValue(next.*value == now.*value ? "" : "+" + std::to_string(gain));
    };
    using Entry = Logic::CardCharacterStatsEntry;
    show(*_layout->Power, &Entry::BattingPower, 100, 1);
    show(*_layout->Timing, &Entry::BattingTiming, 100, 1);
    show(*_layout->Skill, &Entry::BowlingSkill, 100, 1);
    show(*_layout->Accuracy, &Entry::BowlingAccuracy, 100, 1);
    show(*_layout->Variation, &Entry::BowlingVariation, 80, 10);
}

void BowlerCardDetailPopupView::CompareWith(const BowlerCardDetailPopupView& other) const {
    for (const auto stat : {&CardDetailPanelLayout::Power, &CardDetailPanelLayout::Timing, &CardDetailPanelLayout::Skill,
                            &CardDetailPanelLayout::Accuracy, &CardDetailPanelLayout::Variation}) {
        const auto &own = *((*_layout).*stat), &theirs = *((*other._layout).*stat);
        const float difference = own.Current->Fill() - theirs.Current->Fill();
        own.Value->SetTint(difference > 0   ? Engine::Theme::ColourOf("better")
                           : difference < 0 ? Engine::Theme::ColourOf("worse")
                                            : Engine::Colour{1, 1, 1, 1});
    }
}

void BowlerCardDetailPopupView::upgrade() {
    if (_justUpgraded || !_card.CanCardLevelUp()) return; // a second touch, which could pay for the level after it
    if (!CardUpgrade::CanPay(_card)) return GoToStorePopUpHelper::DisplayGoToStoreForCoinsPopUp(false);
    if (!CardUpgrade::Buy(_card.CardID)) return;
    _justUpgraded = NewTimerInSeconds(0.25f);
    SetupCardPopup(*cards()->OwnedCards.At(_card.CardID), _isOwned, _isOnSale);
    CardUpgraded.Raise(_card.CardID);
    _layout->UpgradeOnObject->SetActive(true);
}

// ---- the frame

void CardDetailPopupView::Start() {
    WendrockPhysical::Start();
    auto& parts = LayoutOf<CardDetailLayout>(SceneObject);
    _layout = parts.Self(&parts);
    for (const auto& [panel, place] : {std::pair(&_single, &parts.Single), {&_selected, &parts.Selected}, {&_inDeck, &parts.InDeck}}) {
        *panel = AddDependant(Tech::New<BowlerCardDetailPopupView>(*Scope, place->Get()));
        On((*panel)->CardUpgraded, [this](std::uint32_t card) {
            _selected->CompareWith(*_inDeck);
            CardUpdated.Raise(card);
        });
    }
    On(parts.BackButton->Clicked, [this] {
        SetActive(false);
        PopupClosed.Raise();
    });
    On(parts.UseButton->Clicked, &CardDetailPopupView::use);
    AddTips(*this, *Scope, *parts.onScreenTipsLayouts);
    SetActive(false);
}

void CardDetailPopupView::open(std::uint32_t cardID, bool isCompared) {
    AudioManager::PlayInSection(AudioKey::ui_popup_open);
    _layout->Single->SetActive(!isCompared);
    _layout->Compare->SetActive(isCompared);
    const auto& tables = *Logic::MetaData::Instance;
    _layout->CompareText->SetValue(
        tables.CardCharacterCategoryData.At(static_cast<std::uint32_t>(tables.CardCharacterData.At(cardID)->CardCategory))->Name());
    SetActive(true);
}

void CardDetailPopupView::SetupCard(const Logic::InventoryCardData& card, bool isOnSale) {
    _single->SetupCardPopup(card, true, isOnSale);
    open(card.CardID, false);
}

void CardDetailPopupView::SetupCard(const Logic::InventoryCardData& selected, bool isOwned, const Logic::InventoryCardData& inDeck,
                                    const std::set<std::uint32_t>& onSale) {
    _selected->SetupCardPopup(selected, isOwned, onSale.contains(selected.CardID));
    _inDeck->SetupCardPopup(inDeck, true, onSale.contains(inDeck.CardID));
    _selected->CompareWith(*_inDeck);
    _layout->UseButton->Object().SetActive(isOwned);
    open(selected.CardID, true);
}

void CardDetailPopupView::use() {
    const auto in = _selected->CardID(), out = _inDeck->CardID();
    if (!SceneObject.Active() || cards()->OwnedCards.At(in)->IsInDeck) return; // a second touch
    cards()->PutCardInDeck(Logic::CardType::CardCharacter, in, out);
    SetActive(false);
    CardPutInDeck.Raise(in);
    PopupClosed.Raise();
}

}
