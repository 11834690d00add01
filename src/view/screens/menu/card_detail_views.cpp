/*
 * Fills a panel with one card, its numbers and its upgrade button, and puts two such panels and
 * the card from the deck into a pop-up. Both `SetupCard` overloads fill a panel through
 * `SetupCardPopup` and then show the pop-up through `open`. An upgrade goes the other way: the
 * panel buys the level, fills itself again from the saved cards and raises `CardUpgraded`,
 * whereupon the pop-up refreshes a comparison and raises `CardUpdated`. The panel keeps its own
 * copy of the card, so a change in the saved cards shows up after the next setup. The loops over
 * the numbers share the table `Stats`.
 */
#include "view/screens/menu/card_detail_views.h"
#include "engine/scene/template.h"
#include "engine/ui/theme.h"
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
#include "view/ui/card_stat.h"

namespace View {

namespace CardUpgrade = Logic::CardUpgrade;

static const Engine::Components::Known<CardDetailPanelLayout> cardDetailPanelLayout("CardDetailPanelLayout");
static const Engine::Components::Known<CardDetailLayout> cardDetailLayout("CardDetailLayout");
static const Engine::Components::Known<CardStatLayout> cardStatLayout("CardStatLayout");

static Ref<Logic::CardsDataModel> savedCards() { return Logic::Saved<Logic::CardsDataModel>(); }

// ---- one card

void BowlerCardDetailPopupView::Start() {
    WendrockPhysical::Start();
    auto& parts = LayoutOf<CardDetailPanelLayout>(SceneObject);
    _layout = parts.Self(&parts);
    _view = AddDependant(Tech::New<BaseCardView>(*Scope, _layout->CardObject.Get()));
    On(_layout->UpgradeButton->Clicked, &BowlerCardDetailPopupView::upgrade);
    On(Logic::ConsumableManager::ConsumablesChanged, [this] { // updates the upgrade button, because the player may have spent coins on another card
        // An ID of 0 means that `SetupCardPopup` hasn't run yet. The event can arrive that early,
        // when there is no card whose upgrade could be looked up.
        const bool isSetUp = CardID() != 0;
        if (isSetUp) showUpgrade();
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
    // The two panels of the pop-up share this layout type, but a template may leave out its
    // optional parts, so they are checked before use.
    if (_layout->StadiumAvailabilityText.Exists()) _layout->StadiumAvailabilityText->SetKey("found_in_x_and_beyond", {stadium()});
    _layout->CardOnSaleObject->SetActive(isOnSale);
    showUpgrade();
    showStats();
}

std::string BowlerCardDetailPopupView::stadium() const {
    const auto first = Logic::MetaData::Instance->StadiumAt(_card.CardData().CardUnlockLevel);
    return first ? first->Name() : "";
}

void BowlerCardDetailPopupView::showUpgrade() const {
    const auto& next = CardUpgrade::Next(_card);
    // `isReady` ignores the coins. A player with enough cards but too few coins still gets the
    // button, with the price in the colour for `CanPay` being false, and a tap leads to the store.
    const bool hasNext = CardUpgrade::HasNext(_card), isReady = _isOwned && _card.CanCardLevelUp();
    _layout->UpgradeButton->Object().SetActive(isReady);
    _layout->UpgradeCardCountText->Object().SetActive(!isReady);
    _layout->NextPrice->SetActive(!isReady && hasNext);
    _layout->Next->SetActive(_isOwned);
    if (_layout->Elsewhere.Exists()) _layout->Elsewhere->SetActive(!_isOwned);
    // Sets the price on the button and the price beside the reason alike, since the lines above
    // decide which of them is visible.
    for (const auto* cost : {&_layout->UpgradeCostText, &_layout->NextCostText}) {
        (*cost)->SetValue(Tech::CurrencyFormatUtility::IntToThousandsAndMillions(next.CardUpgradeCost));
        (*cost)->SetTint(PriceColour(CardUpgrade::CanPay(_card)));
    }
    // The order matters: a starter card gets its own text even if it has a next level. In the last
    // case the number is what is still missing: with 20 cards needed and 13 collected, the text
    // asks for 7.
    auto& why = *_layout->UpgradeCardCountText;
    if (_card.CardData().CardRarity == Logic::CardRarity::Starter) why.SetKey("starter_card");
    else if (!hasNext) why.SetKey("all_cards_collected");
    else why.SetKey("collect_x_card_to_upgrade", {std::to_string(next.CardUpgrade - static_cast<int>(_card.CardsCollected))});
}

// Pairs the place of a number in the layout with the way to read it from the card's data. The
// panel's layout derives from `CardStatsLayout`, so the same member pointers work for both. The
// order of the rows is also the order in which `celebrate` animates them.
static constexpr std::pair<Engine::Field<CardStatLayout> CardStatsLayout::*, CardStat> Stats[]{{&CardStatsLayout::Power, CardStats::Power},
                                                                                               {&CardStatsLayout::Timing, CardStats::Timing},
                                                                                               {&CardStatsLayout::Skill, CardStats::Skill},
                                                                                               {&CardStatsLayout::Accuracy, CardStats::Accuracy},
                                                                                               {&CardStatsLayout::Variation, CardStats::Variation}};

// Levels count from 1 and entries from 0, so level 3 reads entry 2. The result refers to the table
// and not to `card`, so it stays valid when the card is replaced.
static const Logic::CardCharacterStatsEntry& statsOf(const Logic::InventoryCardData& card) {
    return Logic::MetaData::Instance->CardCharacterStatsData.At(card.CardID)->Entries.at(card.CardLevel - 1);
}
/// Returns the sum of the card's stats, to compare two cards.
static int sumOf(const Logic::InventoryCardData& card) {
    int sum = 0;
    // Each number has the same weight: a card with 5 more power and 5 less timing than another has
    // the same sum.
    for (const auto& [place, stat] : Stats) sum += stat.NumberOf(statsOf(card));
    return sum;
}

void CardStatsLayout::ShowStats(const Logic::CardCharacterStatsEntry& now, const Logic::CardCharacterStatsEntry& next) const {
    for (const auto& [place, stat] : Stats) {
        const auto& parts = *(this->*place);
        // For example, 40 now and 46 next give "+6", and the upgrade bar is filled up to the share
        // of 46. Without a gain, that bar and the text are emptied, which also removes what an
        // earlier card left there.
        const int gain = stat.NumberOf(next) - stat.NumberOf(now);
        parts.Current->SetFill(stat.ShareOf(now));
        parts.Upgrade->SetFill(gain == 0 ? 0 : stat.ShareOf(next));
        parts.Value->SetValue(std::to_string(stat.NumberOf(now)));
        parts.Gain->SetValue(gain == 0 ? "" : "+" + std::to_string(gain));
    }
}

void BowlerCardDetailPopupView::showStats() const {
    const auto& levels = Logic::MetaData::Instance->CardCharacterStatsData.At(_card.CardID)->Entries;
    // Because entries count from 0, the current level is the index of the next one: a card at
    // level 3 reads entry 3, which holds level 4. The condition comes first, so this entry is read
    // only if the card can level up. Otherwise, the same entry is passed twice, which shows no
    // gain.
    _layout->ShowStats(statsOf(_card), _isOwned && _card.CanCardLevelUp() ? levels.at(_card.CardLevel) : statsOf(_card));
    for (const auto& [place, stat] : Stats) ((*_layout).*place)->Max->SetFill(stat.ShareOf(levels.back()));
}

void BowlerCardDetailPopupView::CompareWith(const Logic::InventoryCardData& rival) const {
    for (const auto& [place, stat] : Stats) {
        const auto& parts = *((*_layout).*place);
        const int own = stat.NumberOf(statsOf(_card)), other = stat.NumberOf(statsOf(rival));
        parts.Rival->Object().SetActive(true);
        // Both anchors get the same point, so the mark sits at one spot of the bar and isn't
        // stretched. A share of 0.6 puts it at 60 % of the width, at half the height.
        parts.Rival->SetAnchorMin({stat.ShareOf(statsOf(rival)), 0.5f});
        parts.Rival->SetAnchorMax(parts.Rival->AnchorMin());
        parts.RivalValue->SetValue(std::to_string(other));
        parts.Rises->SetActive(own > other);
        parts.Falls->SetActive(own < other);
        // A tie has no tone, so the number and the bar go back to their two neutral colours. This
        // also clears the colours of an earlier comparison.
        const auto* tone = own > other ? "better" : own < other ? "worse" : nullptr;
        parts.Value->SetTint(Engine::Theme::ColourOf(tone ? tone : "chalk"));
        parts.Current->SetTint(Engine::Theme::ColourOf(tone ? tone : "rim"));
    }
}

/// `isMain`: highlights the button in yellow, as the recommended action. A screen has only one such button.
static void stress(const Engine::Button& button, bool isMain, const char* otherStyle, const char* otherTint) {
    button.Object().Get<Engine::Image>()->SetPicture(Engine::Theme::Picture(isMain ? "ButtonMain" : otherStyle));
    button.Object().Child("Label").Get<Engine::Text>()->SetTint(Engine::Theme::ColourOf(isMain ? "ink" : otherTint));
}

void BowlerCardDetailPopupView::StressUpgrade(bool isMain) const { stress(*_layout->UpgradeButton, isMain, "ButtonGreen", "ink"); }

void BowlerCardDetailPopupView::upgrade() {
    if (_justUpgraded) return; // ignores the second tap of a double tap, which would buy another level
    // Too few coins end the upgrade here, before anything is bought or the timer starts.
    if (!CardUpgrade::CanPay(_card)) return GoToStorePopUpHelper::DisplayGoToStoreForCoinsPopUp(false);
    // Must be read before `SetupCardPopup` replaces `_card`, because `celebrate` needs the numbers
    // of the old level.
    const auto& before = statsOf(_card);
    // If the purchase fails, the panel stays as it is and no event is raised.
    if (!CardUpgrade::Buy(_card.CardID)) return;
    _justUpgraded = NewTimerInSeconds(0.25f);
    // Reads the card again from the saved cards, because `_card` is a copy that still has the old
    // level.
    SetupCardPopup(*savedCards()->OwnedCards.At(_card.CardID), _isOwned, _isOnSale);
    CardUpgraded.Raise(_card.CardID);
    celebrate(before);
}

/// Animates the card and its level, and then each number that has increased, from top to bottom. Each animation starts with a note of the sound.
void BowlerCardDetailPopupView::celebrate(const Logic::CardCharacterStatsEntry& before) const {
    constexpr float Note = 0.06f; // seconds between the notes of ui_card_upgrade_01
    _layout->UpgradeOnObject->Shine();
    float after = 0;
    // Captures `after` by reference, so each jump uses the delay reached so far. The card and its
    // level start at 0. If only power and skill have increased, they follow at 0.06 and 0.12
    // seconds, without a gap for timing.
    const auto jump = [&](const Engine::SceneObject& object) { object.Get<Engine::Jumps>()->Jump(after); };
    jump(_layout->CardObject.Get());
    jump(_view->Layout().CardLevelObject.Get());
    for (const auto& [place, stat] : Stats) {
        if (stat.NumberOf(statsOf(_card)) == stat.NumberOf(before)) continue;
        after += Note;
        const auto& parts = *((*_layout).*place);
        jump(parts.Value->Object());
        jump(parts.Gain->Object());
    }
}

// ---- the pop-up

void CardDetailPopupView::Start() {
    WendrockPhysical::Start();
    auto& parts = LayoutOf<CardDetailLayout>(SceneObject);
    _layout = parts.Self(&parts);
    for (const auto& [panel, place] : {std::pair(&_single, &parts.Single), {&_selected, &parts.Selected}}) {
        *panel = AddDependant(Tech::New<BowlerCardDetailPopupView>(*Scope, place->Get()));
        On((*panel)->CardUpgraded, [this](std::uint32_t card) {
            const bool isComparing = _layout->Compare->Active() || _cameFromComparison; // the player may return to the comparison
            // The upgraded card may be either of the two, so the rival is read again from the
            // saved cards. This has to happen even while the comparison is hidden, because
            // `GoBack` shows it again without recalculating it.
            if (isComparing) compare(*savedCards()->OwnedCards.At(_rival->CardID));
            CardUpdated.Raise(card);
        });
    }
    _rival = AddDependant(Tech::New<BaseCardView>(*Scope, parts.Rival.Get()));
    On(_rival->OnCardSelected, [this] { showRival(); });
    On(parts.BackButton->Clicked, &CardDetailPopupView::GoBack);
    On(parts.UseButton->Clicked, &CardDetailPopupView::use);
    AddTips(*this, *Scope, *parts.onScreenTipsLayouts);
    SetActive(false);
}

void CardDetailPopupView::open(std::uint32_t cardID, bool isCompared) {
    // Each opening forgets the way back. `showRival` therefore sets the flag after `SetupCard`,
    // which ends with this method.
    _cameFromComparison = false;
    AudioManager::PlayInSection(AudioKey::ui_popup_open);
    _layout->Single->SetActive(!isCompared);
    _layout->Compare->SetActive(isCompared);
    const auto& tables = *Logic::MetaData::Instance;
    _layout->CompareText->SetValue(
        tables.CardCharacterCategoryData.At(static_cast<std::uint32_t>(tables.CardCharacterData.At(cardID)->CardCategory))->Name());
    SetActive(true);
}

void CardDetailPopupView::SetupCard(const Logic::InventoryCardData& card, bool isOnSale) {
    // Passes `true` for `isOwned`, so this overload is meant for cards that the player has.
    _single->SetupCardPopup(card, true, isOnSale);
    open(card.CardID, false);
}

void CardDetailPopupView::SetupCard(const Logic::InventoryCardData& selected, bool isOwned, const Logic::InventoryCardData& inDeck,
                                    const std::set<std::uint32_t>& onSale) {
    // Kept for `showRival`, which opens the rival later without access to `onSale`.
    _isRivalOnSale = onSale.contains(inDeck.CardID);
    _selected->SetupCardPopup(selected, isOwned, onSale.contains(selected.CardID));
    _layout->UseButton->Object().SetActive(isOwned);
    // Needs the selected panel to be filled already, because the comparison reads the card from
    // it.
    compare(inDeck);
    open(selected.CardID, true);
}

/// Highlights the button for using the selected card if this card is better than the card in the deck. Otherwise, highlights the upgrade button.
void CardDetailPopupView::compare(const Logic::InventoryCardData& inDeck) {
    _rival->SetupCard(inDeck);
    _selected->CompareWith(inDeck);
    // Equal sums don't count as better: 200 against 198 highlights the use button, while 200
    // against 200 highlights the upgrade button.
    const bool isBetter = sumOf(_selected->Card()) > sumOf(inDeck);
    stress(*_layout->UseButton, isBetter, "ButtonBlue", "chalk");
    _selected->StressUpgrade(!isBetter);
}

/// Opens the details of the card in the deck, where the player can upgrade this card.
void CardDetailPopupView::showRival() {
    SetupCard(*savedCards()->OwnedCards.At(_rival->CardID), _isRivalOnSale);
    _cameFromComparison = true;
}

void CardDetailPopupView::GoBack() {
    // `open` clears the flag, so the first call returns to the comparison and the next one closes
    // the pop-up.
    if (_cameFromComparison) return open(_selected->CardID(), true);
    SetActive(false);
    PopupClosed.Raise();
}

void CardDetailPopupView::use() {
    const auto in = _selected->CardID(), out = _rival->CardID;
    if (savedCards()->OwnedCards.At(in)->IsInDeck) return; // ignores the second tap of a double tap
    // The deck changes before the events are raised, so listeners already find the new card in it.
    // `in` takes the place of `out`.
    savedCards()->PutCardInDeck(Logic::CardType::CardCharacter, in, out);
    SetActive(false);
    CardPutInDeck.Raise(in);
    PopupClosed.Raise();
}

}
