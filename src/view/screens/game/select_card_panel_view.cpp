/*
 * Shows a card that the player can pick as bowler or batter. `Start` creates the card's view and
 * `PostInstantiate` connects it to the layout, so the setters may only be called after both.
 * `SetupCharacterCard` then fills in the shared parts and leaves the role's details to `showRole`
 * in the two subclasses.
 */
#include "view/screens/game/select_card_panel_view.h"
#include "view/core/layouts.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Generated::_Assets::_Menus::GameTarvel;

Tech::AssetKey BowlerSelectCardPanelView::TemplateKey() const { return GameTarvel::BowlerSelectCard; }
Tech::AssetKey BatterSelectCardPanelView::TemplateKey() const { return GameTarvel::BatterSelectCard; }

void SelectCardPanelView::Start() {
    WendrockPhysical::Start();
    _cardView = AddDependant(Tech::New<GameCardView>(*Scope, GameCardView::Key::CardCharacterForSelection));
}

void SelectCardPanelView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    _layout = SceneObject.Get<SelectCardPanelLayout>();
    // Passes the panel itself, so that one listener can serve several panels and read the card's
    // ID and level from it.
    On(_layout->_SelectButton->Clicked, [this] { OnCharacterCardSelected.Raise(*this); });
    // The card must be instantiated before it can be anchored to its place in the panel.
    _cardView->Instantiate();
    _cardView->AnchorBaseCardToParent(_layout->_CardViewParent);
}

// Can be called again to show another card. The selection is cleared, so it doesn't carry over
// from the previous card, but `IsBest` and the interactive state are kept; the caller must set
// these anew.
void SelectCardPanelView::SetupCharacterCard(std::uint32_t cardDataID, std::uint32_t level) {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(cardDataID);
    CurrentCharacterDataID = cardDataID;
    CurrentCharacterDataLevel = level;
    _cardView->SetupCard(cardDataID, level, false);
    _layout->ShowFigures(Logic::MetaData::Instance->CardCharacterStatsData.At(cardDataID)->GetCardStatForLevel(static_cast<int>(level)));
    showRole(card, *_layout);
    _cardView->HideCardCharacterMetaDetails();
    SetCharacterSelected(false);
}

void BowlerSelectCardPanelView::showRole(const CardCharacterData& card, SelectCardPanelLayout& layout) {
    _cardView->UpdateCardForBowlerSelect(*card.Data);
    layout.CategoryText->SetValue(card.Data->BowlingStyle());
    layout.StyleIcon->SetPicture(GameGlobals::CardSpriteManager->GameCardStyles.At(card.GameData->BowlingStyle));
}

void BatterSelectCardPanelView::showRole(const CardCharacterData& card, SelectCardPanelLayout& layout) {
    _cardView->UpdateCardForBatterSelect(*card.Data);
    // The batting style is set as a text key, while the bowling style above is a finished text.
    layout.CategoryText->SetKey(GameCardView::BattingStyleKey(*card.Data));
    layout.StyleIcon->SetPicture(GameGlobals::CardSpriteManager->GameCardStyles.At(card.GameData->BattingStyle));
}

void SelectCardPanelView::SetBestCard(bool isBest) {
    IsBest = isBest;
    _layout->BestObj->SetActive(isBest);
}
void SelectCardPanelView::SetCharacterSelected(bool isSelected) {
    IsSelected = isSelected;
    _layout->_SelectedStateObj->SetActive(isSelected);
}
// Blocks the button and shows the unavailable mark together. It doesn't clear a selection.
void SelectCardPanelView::SetCardInteractive(bool isInteractive) {
    _layout->_SelectButton->SetInteractable(isInteractive);
    _layout->UnavailableObj->SetActive(!isInteractive);
}
// Fetches the batter's own layout, because `_layout` has the type shared by both roles.
void BatterSelectCardPanelView::SetBatterCardBowling(bool isBowlingNow) {
    LayoutOf<BatterSelectCardPanelLayout>(SceneObject).BowlingNowObj->SetActive(isBowlingNow);
}

}
