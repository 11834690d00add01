/*
 * Fetches the bowler's figure, then binds its layout and animator controller once the template is
 * instantiated. Dressing and the intro cameras' targets use that layout, so they must wait for
 * loading to finish.
 */
#include "view/game/cricketers/bowler_physical.h"

namespace View {

Tech::Routine BowlerPhysical::LoadAsync() {
    co_await GamePhysical::LoadAsync();
    co_await loadDownloadedTemplate("Game/Bowler/BowlerCharacters/");
}

void BowlerPhysical::PostInstantiate() {
    _layout = SceneObject.Get<BowlerObjLayout>();
    _animatorController = std::make_unique<View::BowlerAnimatorController>(_layout->BowlerObjAnimator);
}

void BowlerPhysical::SetBowlerLayer(bool isPlayerBowler) {
    // the bowler on the player's side of the match belongs to the opponent's team
    _layout->Figure->Dress(_cardID, isPlayerBowler ? Team::Theirs : Team::Mine);
    // `true` selects the layer of the player's side, although the figure wears the opponent's
    // colours.
    Tech::SceneObjectUtility::SetLayerRecursively(SceneObject, MatchLayers::OfSide(isPlayerBowler));
}

Engine::SceneObject BowlerPhysical::GetBowlerIntroLookAt(bool playerSide) const {
    return playerSide ? _layout->BowlerIntroLookAt_PlayerSide : _layout->BowlerIntroLookAt_OpponentSide;
}

}
