/*
 * Adapts a card to its use in a match. The two select functions show the hand and the title for
 * one role, bowling or batting, and the others hide parts or colour the card for a side. Parts are
 * only switched off here, apart from the hand icons, so a hidden part stays hidden until other
 * code shows it.
 */
#include "view/ui/game_card_view.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/ui/theme.h"

namespace View {

static const Engine::Layouts::For<BaseCardLayout> inGame("Menus/Inventory/CardBowlerInGame"),
    forSelection("Menus/Inventory/CardCharacterForSelection");

// Skips parts that the template doesn't have, so cards with different templates can share the
// callers.
static void hide(std::initializer_list<const Engine::Field<Engine::SceneObject>*> parts) {
    for (const auto* part : parts)
        if (part->Exists()) part->Get().SetActive(false);
}

void GameCardView::showHand(Logic::BowlerHand hand) {
    const auto &left = Layout().CardHandLeft, &right = Layout().CardHandRight;
    // Needs both icons: with only one, neither is touched.
    if (!left.Exists() || !right.Exists()) return;
    left->Object().SetActive(hand == Logic::BowlerHand::Left);
    // Each hand other than left counts as right, so exactly one icon is shown.
    right->Object().SetActive(hand != Logic::BowlerHand::Left);
}

void GameCardView::UpdateCardForBowlerSelect(const Logic::CardCharacter& card) {
    showHand(card.BowlingHand);
    UpdateCardBowlTitleText(card.ID);
}
void GameCardView::UpdateCardForBatterSelect(const Logic::CardCharacter& card) {
    showHand(card.BattingHand);
    UpdateCardBatTitleText(card.ID);
}

void GameCardView::UpdateForGameplay() {
    hide({&Layout().CardHandUpgradeLeft, &Layout().CardHandUpgradeRight});
    HideCardCharacterMetaDetails();
}

void GameCardView::HideCardCharacterMetaDetails() {
    if (Layout().CardDisplayBorder.Exists()) Layout().CardDisplayBorder->Object().SetActive(false);
    hide({&Layout().LevelPanel});
}

// Unlike `UpdateForGameplay`, this leaves the card's border as it is.
void GameCardView::UpdateForLimitedAttempt() { hide({&Layout().CardHandUpgradeLeft, &Layout().CardHandUpgradeRight, &Layout().LevelPanel}); }
void GameCardView::HideStyle() { hide({&Layout().StyleIcon}); }

void GameCardView::ShowSide(bool isPlayers) {
    Layout().SideFrame->SetTint(Engine::Theme::ColourOf(isPlayers ? "mine" : "theirs"));
    // The material is loaded only for an opponent's card.
    Layout()._CardDisplayImage->SetShading(isPlayers ? nullptr : Engine::Assets::LoadNow<Engine::Material>("Theirs"));
}

const char* GameCardView::BattingStyleKey(const Logic::CardCharacter& card) {
    const auto style = Engine::ToLower(card._BattingStyle);
    const auto has = [&](const char* word) { return style.find(word) != style.npos; };
    // "elegant" is tested first and wins if both words occur. An empty or unknown style gets the
    // medium key.
    return has("elegant") ? "low_loft" : has("powerful") ? "high_loft" : "medium_loft";
}

}
