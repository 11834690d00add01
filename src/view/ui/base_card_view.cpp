/*
 * Fills the parts of a card template with the data of a cricketer, a currency or a kit bag. The
 * view either creates a template chosen by card type or takes over an existing scene object; in
 * both cases the layout must be read before any setup function runs, because they all write
 * through it. Small helpers skip absent parts, so the same setup code serves templates with
 * different parts. The setups for inventory and shop cards pass through the `SetupCard` that takes
 * an id and a level, which also stores the card's id and data for the later sale mark and rarity
 * tint.
 */
#include "view/ui/base_card_view.h"
#include "engine/core/text.h"
#include "engine/ui/theme.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/card_upgrade.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/shop/card_sale.h"
#include "tech/general/game_text.h"
#include "view/core/layouts.h"
#include "view/data/meta_game_data.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Engine::Field;
using Logic::CardCharacterCategory;
using Logic::CardRarity;
using Logic::CardType;
using Generated::_Assets::_Menus::Inventory;
using Generated::_Assets::_Miscellaneous::ShopUI;

static const Engine::Layouts::For<BaseCardLayout> baseCard("Menus/Inventory/CardBowler");

/// Returns the key of the card's template. If the key has no template, the template `Default` in the key's folder is used.
static Tech::AssetKey keyFor(CardType type, bool isCollected, bool isForGacha) {
    // `isCollected` matters only for the two cricketer types, and `isForGacha` only for the four
    // types below them.
    switch (type) {
    case CardType::CardCharacter: return isCollected ? Inventory::CardBowler : Inventory::UncollectedCardBowler;
    case CardType::CompareCardCharacter: return isCollected ? Inventory::CardBowlerCompare : Inventory::UncollectedCardBowlerCompare;
    case CardType::Soft: return isForGacha ? Tech::AssetKey(Inventory::CardSoftCurrency) : ShopUI::BundleSoftCurrency;
    case CardType::Hard: return isForGacha ? Tech::AssetKey(Inventory::CardHardCurrency) : ShopUI::BundleHardCurrency;
    case CardType::KitBag: return isForGacha ? Tech::AssetKey(Inventory::CardKitBag) : ShopUI::BundleKitBag;
    case CardType::BigCardCharacter: return isForGacha ? Tech::AssetKey(Inventory::CardBowlerBig) : ShopUI::BundleCard;
    }
    // Reached only by a value that has no case above; the key is then empty.
    return {};
}

BaseCardView::BaseCardView(Tech::Scope& scope, CardType cardType, bool isCollected, bool isForGacha)
    : BaseCardView(scope, keyFor(cardType, isCollected, isForGacha), isForGacha) {}
// `_isForGacha` keeps its default, false, so `SetupCard` hides `AddedText` on such a card.
BaseCardView::BaseCardView(Tech::Scope& scope, const Engine::SceneObject& card) : WendrockPhysical(scope, card, true) {}

void BaseCardView::Start() {
    WendrockPhysical::Start();
    // A card taken from a screen already has its scene object, so its layout is read here. For a
    // card created from a template, `PostInstantiate` does it.
    if (SceneObject.Exists()) readLayout();
}

void BaseCardView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    readLayout();
}

// ---- optional parts

static void show(const Field<Engine::SceneObject>& part, bool isShown) {
    if (part.Exists()) part->SetActive(isShown);
}
// For parts that are components: switches the whole object that carries the component, not just
// the component.
template <class T> static void show(const Field<T>& part, bool isShown) {
    if (part.Exists()) part->Object().SetActive(isShown);
}
static void write(const Field<Engine::Text>& part, const std::string& words) {
    if (part.Exists()) part->SetValue(words);
}
// Takes the key of a text and the values to insert in it, whereas `write` takes the finished
// words.
static void writeKey(const Field<Engine::Text>& part, const std::string& key, const std::vector<std::string>& values = {}) {
    if (part.Exists()) part->SetKey(key, values);
}
static void draw(const Field<Engine::Image>& part, const Engine::Ref<Engine::Sprite>& picture) {
    if (part.Exists()) part->SetPicture(picture);
}
static void drawCricketer(const BaseCardLayout& parts, const CardCharacter_Game& looks) {
    const auto& sprites = *GameGlobals::CardSpriteManager;
    draw(parts._CardDisplayImage,
         (*parts.UseBigCardVisual ? sprites.CollectedCardVisualsBig : sprites.CollectedCardVisuals).At(looks.CardVisualCollected));
}
static void colour(const Field<SpriteRarityChanger>& part, int rarity) {
    if (part.Exists()) part->SetSpriteByID(rarity);
}

Engine::Colour ColourOf(CardRarity rarity) {
    switch (rarity) {
    case CardRarity::Rare: return Engine::Theme::ColourOf("rare");
    case CardRarity::Epic: return Engine::Theme::ColourOf("epic");
    case CardRarity::Starter: return Engine::Theme::ColourOf("beginner");
    default: return Engine::Theme::ColourOf("common");
    }
}

void BaseCardView::readLayout() {
    auto& layout = LayoutOf<BaseCardLayout>(SceneObject);
    _layout = layout.Self(&layout);
    if (layout._CardButton.Exists()) On(layout._CardButton->Clicked, [this] { onBowlerCardClicked(); });
    // Both marks start hidden, whatever the template's state. They appear only once
    // `CheckCardOnSaleIndicator` or `CheckNewCardIndicator` is called.
    show(layout.CardOnSaleObject, false);
    show(layout.CardJustEarnedObject, false);
}

// ---- cricketers

void BaseCardView::showName(const std::string& name) {
    // Fills all three name texts, because the bowling hand decides only later, in
    // `updateCardBorder`, which name panel is visible.
    for (const auto* text : {&_layout->_CardNameText, &_layout->_CardNameTextLeft, &_layout->_CardNameTextRight}) write(*text, name);
}

void BaseCardView::SetupCard(std::uint32_t cardID, std::uint32_t cardLevel, bool cardDetails) {
    const auto& parts = *_layout;
    const auto& joined = *GameGlobals::MetaData->CardCharacterData.At(cardID);
    const auto& card = *joined.Data;
    CardID = cardID;
    CardLevel = cardLevel;
    CardCharacterData = joined.Data;

    showName(card.CardName());
    // False leaves the text's visibility as it is, so a text shown by an earlier call isn't hidden
    // again.
    if (cardDetails) show(parts._CardTypeText, true);
    writeKey(parts._CardDescriptionText, Engine::NameOf(card.CardCategory));
    drawCricketer(parts, *joined.GameData);

    // A starter card shows its own label in place of the level. Its level text keeps the old
    // words, and both level objects are hidden. All three are set each time, because the view can
    // be reused for another card.
    const bool isStarter = card.CardRarity == CardRarity::Starter;
    show(parts.StarterText, isStarter);
    show(parts.LevelPanel, !isStarter);
    show(parts.CardLevelObject, !isStarter);
    if (!isStarter) write(parts._CardLevelText, std::to_string(cardLevel));

    // Relies on the order of the enum: `Bowling_Allrounders` and every category after it count as
    // bowlers, all earlier ones as batters.
    const bool isBowler = card.CardCategory >= CardCharacterCategory::Bowling_Allrounders;
    showStyle(cardID, isBowler);
    // The second icon shows the opposite skill: the batting style for a bowler, the bowling style
    // for a batter.
    draw(parts._SecondaryStyleIcon,
         GameGlobals::CardSpriteManager->GameCardStyles.At(isBowler ? joined.GameData->BattingStyle : joined.GameData->BowlingStyle));
    // This also hides the text again on a card that isn't for gacha, so `SetupAddingCards` has to
    // come after this call.
    show(parts.AddedText, _isForGacha);
    updateCardBorder(static_cast<int>(card.CardRarity), card.BowlingHand);
    if (parts.CardAvailabilityText.Exists())
        if (const auto stadium = Logic::MetaData::Instance->StadiumAt(card.CardUnlockLevel))
            write(parts.CardAvailabilityText, Engine::ToUpper(stadium->Name()));
}

void BaseCardView::showStyle(std::uint32_t cardID, bool isBowling) {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(cardID);
    draw(_layout->_PrimaryStyleIcon,
         GameGlobals::CardSpriteManager->GameCardStyles.At(isBowling ? card.GameData->BowlingStyle : card.GameData->BattingStyle));
    write(_layout->_PrimaryStyleText, isBowling ? card.Data->BowlingStyle() : card.Data->BattingStyle());
}

// Replaces the primary style that `SetupCard` chose from the category; the next `SetupCard`
// chooses it again. The stored `CardID` doesn't change.
void BaseCardView::UpdateCardBatTitleText(std::uint32_t cardID) {
    showStyle(cardID, false);
    write(_layout->_CardTypeText, GameGlobals::MetaData->CardCharacterData.At(cardID)->Data->BattingStyle());
}
void BaseCardView::UpdateCardBowlTitleText(std::uint32_t cardID) {
    showStyle(cardID, true);
    write(_layout->_CardTypeText, GameGlobals::MetaData->CardCharacterData.At(cardID)->Data->BowlingStyle());
}

void BaseCardView::updateCardBorder(int rarity) {
    for (const auto* part : {&_layout->CardDisplayBorder, &_layout->CardLevelBorder, &_layout->CardProgressBar}) colour(*part, rarity);
}

void BaseCardView::updateCardBorder(int rarity, Logic::BowlerHand bowlerHand) {
    // This call is virtual, so a derived class that overrides the version with one parameter
    // changes this path too.
    updateCardBorder(rarity);
    const auto& parts = *_layout;
    // Any value other than `Left` is treated as right-handed.
    const bool isLeft = bowlerHand == Logic::BowlerHand::Left;
    show(parts.NamePanelCentre, false);
    show(parts.NamePanelLeft, isLeft);
    show(parts.NamePanelRight, !isLeft);
    // Only the hand that is about to be shown gets the rarity's colour; the other one is hidden
    // below.
    colour(isLeft ? parts.CardHandLeft : parts.CardHandRight, rarity);
    show(parts.CardHandLeft, isLeft);
    show(parts.CardHandRight, !isLeft);
    show(parts.CardHandUpgradeLeft, isLeft);
    show(parts.CardHandUpgradeRight, !isLeft);
}

// ---- copies

void BaseCardView::showCopies(std::uint32_t copies, int needed, bool saysUpgrade) {
    const auto& parts = *_layout;
    // `needed` is signed and `copies` is unsigned, so they are compared with
    // `std::cmp_greater_equal`, which compares the true values. A maxed card is never ready, so
    // the arrow and the maxed mark can't appear together.
    const bool isMaxed = needed <= 0, isReady = !isMaxed && std::cmp_greater_equal(copies, needed);
    // With 3 copies of 10 needed, the text is "3 / 10" and the bar gets 0.3. With 10 of 10, the
    // text is the word for an upgrade if `saysUpgrade` is set, otherwise "10 / 10", and the arrow
    // appears.
    if (isMaxed) writeKey(parts._CardCountText, "max");
    else if (isReady && saysUpgrade) writeKey(parts._CardCountText, "upgrade");
    else write(parts._CardCountText, std::to_string(copies) + " / " + std::to_string(needed));
    // The test for a maxed card also prevents a division by zero, since `needed` is 0 there.
    if (parts._CardCountFillBar.Exists()) parts._CardCountFillBar->SetFill(isMaxed ? 1 : static_cast<float>(copies) / static_cast<float>(needed));
    show(parts.ReadyToUpgradeArrow, isReady);
    show(parts.CardMaxedObject, isMaxed);
}

void BaseCardView::SetupCard(const Logic::InventoryCardData& card) {
    SetupCard(card.CardID, card.CardLevel, false);
    const auto& parts = *_layout;
    if (card.IsInDeck) show(parts.Selected, true); // it is agreed that only `ActivateSelectedState` hides this mark
    showCopies(card.CardsCollected, Logic::CardUpgrade::CopiesForNext(card.CardID, card.CardLevel), !parts.UseBigCardVisual && !parts.IsCardCompare);
}

void BaseCardView::SetupForShop(const Logic::CardCharacter& card) {
    const auto cards = Logic::Saved<Logic::CardsDataModel>();
    const auto level = static_cast<std::uint32_t>(cards->GetCardLevel(card.ID));
    SetupCard(card.ID, level, false);
    const auto* owned = cards->OwnedCards.Find(card.ID);
    // A card that the player doesn't own counts as 0 copies, for example "0 / 10". Passing false
    // keeps the number visible even when there are enough copies.
    showCopies(owned ? (*owned)->CardsCollected : 0, Logic::CardUpgrade::CopiesForNext(card.ID, level), false);
}

void BaseCardView::SetupAddingCards(int cardsAdded) {
    write(_layout->AddedText, "+" + std::to_string(cardsAdded));
    // Needed because `SetupCard` hides this text on cards that aren't for gacha.
    show(_layout->AddedText, true);
}
void BaseCardView::SetupAddingCards(const Logic::InventoryCardData& card, int cardsAdded) {
    SetupCard(card);
    SetupAddingCards(cardsAdded);
}

// ---- money and kit bags

void BaseCardView::SetupCurrencyCard(int amountAdded, std::int64_t amountOwned, bool doTextFormat) {
    // Both amounts go through the same formatting, so the owned and the added amount always match
    // in style. With `doTextFormat` off, 2500 is written in full.
    const auto words = [&](std::int64_t amount) {
        return doTextFormat ? Tech::CurrencyFormatUtility::IntToThousandsAndMillions(amount) : std::to_string(amount);
    };
    write(_layout->AmountText, words(amountOwned));
    write(_layout->AddedText, "+" + words(amountAdded));
}

void BaseCardView::SetupKitBagCard(std::uint32_t boxID) {
    const auto& box = *GameGlobals::MetaData->BoxesData.At(boxID);
    draw(_layout->_CardDisplayImage, BagPicture(box.GameData->boxVisualType));
    // Fills only the central name text; the left and right ones belong to cricketers, whose
    // bowling hand picks a side.
    write(_layout->_CardNameText, box.Data->BoxName());
    writeKey(_layout->_CardTypeText, "stadium_x", {std::to_string(box.Data->LevelOrder)});
}

// ---- marks and position

void BaseCardView::ActivateSelectedState(bool isSelected) { show(_layout->Selected, isSelected); }
void BaseCardView::CheckNewCardIndicator(const Logic::InventoryCardData& card) { show(_layout->CardJustEarnedObject, card.IsNewCard); }

void BaseCardView::CheckCardOnSaleIndicator() {
    // Compares today's sales with the `CardID` stored by `SetupCard`, so that must run first. A
    // view reused for another card needs this check again.
    const auto onSale = Logic::CardSale::OfToday();
    show(_layout->CardOnSaleObject, std::ranges::any_of(onSale, [this](const auto& sale) { return sale.Card->ID == CardID; }));
}

void BaseCardView::SetMaterial(const Engine::Ref<Engine::Material>& material) {
    for (const auto& image : *_layout->ItemsToGreyScale) {
        image->SetShading(material);
        // The rarity comes from the data stored by `SetupCard`, which must therefore run before a
        // card is locked. Unlocking doesn't read that data: it sets the default colour.
        image->SetTint(material ? ColourOf(CardCharacterData->CardRarity) : Engine::Colour{});
    }
    show(_layout->Locked, material != nullptr);
}

void BaseCardView::AnchorBaseCardToParent(const Engine::SceneObject& parent, Engine::Vector2 position) {
    // The parent is set first, because an anchored position is relative to the parent.
    SetParent(parent, false);
    SetPosition(position);
}
void BaseCardView::SetPosition(Engine::Vector2 position) { Engine::Rect::Of(SceneObject).SetAnchoredPosition(position); }

}
