#pragma once
#include "generated/assets/asset_keys.h"
#include "view/ui/base_card_view.h"

namespace View {

/// A card in a match, which shows one of its two sides: bowling or batting.
class GameCardView final : public BaseCardView {
public:
    using Key = Generated::_Assets::_Menus::Inventory;

    explicit GameCardView(Tech::Scope& scope, Key key) : BaseCardView(scope, key, false) {}
    /// On a card that lies in a screen's template already.
    GameCardView(Tech::Scope& scope, const Engine::SceneObject& card) : BaseCardView(scope, card) {}

    void UpdateCardForBowlerSelect(const Logic::CardCharacter& card);
    void UpdateCardForBatterSelect(const Logic::CardCharacter& card);
    // Less and less of it: for play, between overs, and for events.
    void UpdateForGameplay();
    void HideCardCharacterMetaDetails();
    void UpdateForLimitedAttempt();
    void HideStyle();
    /// In a match its rim and kit tell whose it is. Before it is set up.
    void ShowSide(bool isPlayers);

    /// How somebody bats, as players read it. The keys are older than the words.
    static const char* BattingStyleKey(const Logic::CardCharacter& card);

private:
    void showHand(Logic::BowlerHand hand);
};

}
