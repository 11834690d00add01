#pragma once
#include "generated/assets/asset_keys.h"
#include "view/ui/base_card_view.h"

namespace View {

/// A card in a match. It shows either the batting or the bowling style.
class GameCardView final : public BaseCardView {
public:
    using Key = Generated::_Assets::_Menus::Inventory;

    explicit GameCardView(Tech::Scope& scope, Key key) : BaseCardView(scope, key, false) {}
    /// Uses a card that is part of a screen's template.
    GameCardView(Tech::Scope& scope, const Engine::SceneObject& card) : BaseCardView(scope, card) {}

    void UpdateCardForBowlerSelect(const Logic::CardCharacter& card);
    void UpdateCardForBatterSelect(const Logic::CardCharacter& card);
    // These functions hide parts of the card.
    void UpdateForGameplay();
    void HideCardCharacterMetaDetails();
    void UpdateForLimitedAttempt();
    void HideStyle();
    /// Gives the card's frame and the cricketer's clothes the colour of the player or of the opponent.
    void ShowSide(bool isPlayers);

    /// Returns the text key of a card's batting style. The names of the keys are older than their texts, and don't fit them.
    static const char* BattingStyleKey(const Logic::CardCharacter& card);

private:
    void showHand(Logic::BowlerHand hand);
};

}
