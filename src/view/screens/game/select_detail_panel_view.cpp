/*
 * Switches one side's panel between a hidden pick and the figures of the revealed card, where the
 * two role classes look up the card and pass the matching style to the shared `showCard`.
 */
#include "view/screens/game/select_detail_panel_view.h"
#include "view/core/game_globals.h"
#include "view/data/meta_game_data.h"
#include "view/ui/card_sprite_manager.h"
#include "view/ui/game_card_view.h"

namespace View {

// The placeholder and the stats are always switched together, so exactly one of them is active.
// The confirm button is missing in some layouts, hence the check.
void SelectDetailPanelView::showDetails(bool areKnown) const {
    _layout->SelectionPendingPanel->SetActive(!areKnown);
    _layout->NoSelectText->SetActive(!areKnown);
    _layout->StatParent->SetActive(areKnown);
    if (_layout->ConfirmButton.Exists()) _layout->ConfirmButton->SetActive(areKnown);
}

void SelectDetailPanelView::showCard(std::uint32_t cardID, std::uint32_t level, CardCharacter_Game::CardStyles style) const {
    // Makes the stats visible again after `SetDefaultState`, so callers needn't do it.
    showDetails(true);
    _layout->ShowFigures(Logic::MetaData::Instance->CardCharacterStatsData.At(cardID)->GetCardStatForLevel(static_cast<int>(level)));
    _layout->StyleIcon->SetPicture(GameGlobals::CardSpriteManager->GameCardStyles.At(style));
}

void BowlerSelectDetailPanelView::SetBowlerSelectDetails(std::uint32_t cardID, std::uint32_t level) const {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(cardID);
    showCard(cardID, level, card.GameData->BowlingStyle);
    _layout->StyleText->SetValue(card.Data->BowlingStyle());
}

void BatterSelectDetailPanelView::SetBatterSelectDetails(std::uint32_t cardID, std::uint32_t level) const {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(cardID);
    showCard(cardID, level, card.GameData->BattingStyle);
    _layout->StyleText->SetKey(GameCardView::BattingStyleKey(*card.Data));
}

}
