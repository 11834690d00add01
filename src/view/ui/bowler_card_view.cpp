/*
 * Fills a bowler's card with a picture and a level, and shrinks the bars of a graph to nothing.
 */
#include "view/ui/bowler_card_view.h"
#include "view/core/layouts.h"
#include "view/data/meta_game_data.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

void BowlerCardView::SetupBowler(std::uint32_t bowlerDataID, int bowlerLevel) {
    const auto& layout = LayoutOf<BowlerCardLayout>(SceneObject);
    // The ID leads to the card's record, and the record names the visual, which is the key for the
    // picture.
    const auto visual = GameGlobals::MetaData->CardCharacterData.At(bowlerDataID)->GameData->CardVisualCollected;
    layout._BowlerAvatarImage->SetPicture(GameGlobals::CardSpriteManager->CollectedCardVisuals.At(visual));
    layout._BowlerLevelText->SetValue("LEVEL " + std::to_string(bowlerLevel));
}

void EffectivenessGraphView::UpdateEffectivenessGraph(const EffectivenessGraphLayout& graph) {
    // The list holds pointers to the fields, so the loop copies none of them.
    for (const auto* image :
         {&graph.NextSlowGraphImage, &graph.NextMediumGraphImage, &graph.NextFastGraphImage, &graph.NextSpinGraphImage, &graph.NextSwingGraphImage})
        image->Get()->Object().SetLocalScale({});
}

}
