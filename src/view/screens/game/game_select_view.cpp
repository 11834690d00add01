/*
 * Lets the player pick one card for an over from a panel of bowlers or batters. `Start` creates
 * the cards, `PostInstantiate` instantiates them under a temporary parent, and `setup` fills them
 * from a deck and moves them to their places. The subclasses supply the panel's template and the
 * kind of card. The selection is stored in the cards themselves, so taps, `ForceChange` and
 * `GetSelectedCardView` all work on the same state.
 */
#include "view/screens/game/game_select_view.h"
#include "view/core/layouts.h"

namespace View {

using Generated::_Assets::_Menus::GameTarvel;

GameBowlerSelectView::GameBowlerSelectView(Tech::Scope& scope) : GameSelectView(scope, GameTarvel::BowlerSelectPanel) {}
GameBatterSelectView::GameBatterSelectView(Tech::Scope& scope) : GameSelectView(scope, GameTarvel::BatSelectPanel) {}

void GameSelectView::Start() {
    WendrockPhysical::Start();
    // The cards can't be created in the base constructor, because `newCard` is pure virtual there.
    for (std::size_t i = 0; i < Logic::PlayerCardDeck::NumberOfCharacterSlots; ++i) {
        const auto card = newCard();
        _characterCards.push_back(card);
        On(card->OnCharacterCardSelected, [this](SelectCardPanelView& tapped) {
            // Updates all cards before the event is raised, so a listener that calls
            // `GetSelectedCardView` already gets the tapped card.
            for (const auto& one : _characterCards) one->SetCharacterSelected(one.get() == &tapped);
            OnCharacterCardSelected.Raise(tapped);
        });
    }
}

void GameSelectView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    for (const auto& card : _characterCards) {
        card->Instantiate();
        card->SetParent(SceneObject, false); // a temporary parent, until `setup` moves the card to its place
    }
}

// The index in the deck decides which card view is used, but the sort order of the character's
// category decides where it appears. For example, the deck's first card with sort order 3 goes to
// `places[2]`.
void GameSelectView::setup(const Logic::PlayerCardDeck& deck, const std::vector<std::uint32_t>& resting, std::uint32_t preselected) {
    // The batters' panel is read through this layout too, despite the bowler names.
    const auto& layout = LayoutOf<BowlerSelectPanelLayout>(SceneObject);
    const Engine::SceneObject places[]{layout._bowlerlocation1Object, layout._bowlerlocation2Object, layout._bowlerlocation3Object,
                                       layout._bowlerlocation4Object, layout._bowlerlocation5Object, layout._bowlerlocation6Object,
                                       layout._bowlerlocation7Object, layout._bowlerlocation8Object};
    const auto& data = *Logic::MetaData::Instance;
    for (std::size_t i = 0; i < deck.CharacterDeckCardIDs.size(); ++i) {
        const auto id = deck.CharacterDeckCardIDs[i];
        // `at` throws if the deck has more cards than `Start` has created.
        auto& card = *_characterCards.at(i);
        card.SetupCharacterCard(id, deck.CharacterDeckLevels.at(i));
        const auto category = static_cast<std::uint32_t>(data.CardCharacterData.At(id)->CardCategory);
        const auto place = data.CardCharacterCategoryData.At(category)->SortOrder;
        // Sort orders count from 1. A card whose order is outside 1 to 8 keeps its current parent.
        if (place >= 1 && place <= std::size(places)) card.SetParent(places[place - 1], false);
        card.SetBestCard(id == preselected);
        card.SetCharacterSelected(id == preselected);
        card.SetCardInteractive(std::find(resting.begin(), resting.end(), id) == resting.end());
    }
}

// `setup` must run first, because the comparison needs the characters of the new deck. The cast is
// valid because this class's `newCard` creates only batter cards.
void GameBatterSelectView::SetupBatters(const Logic::PlayerCardDeck& deck, const std::vector<std::uint32_t>& resting, std::uint32_t preselected,
                                        std::uint32_t usedBowler) {
    setup(deck, resting, preselected);
    for (const auto& card : _characterCards)
        static_cast<BatterSelectCardPanelView&>(*card).SetBatterCardBowling(card->CurrentCharacterDataID == usedBowler);
}

// An ID that isn't in the deck deselects every card.
void GameSelectView::ForceChange(std::uint32_t cardID) {
    for (const auto& card : _characterCards) card->SetCharacterSelected(card->CurrentCharacterDataID == cardID);
}

const SelectCardPanelView* GameSelectView::GetSelectedCardView() const {
    for (const auto& card : _characterCards)
        if (card->IsSelected) return card.get();
    Tech::Log::Error("GameBowlerSelectView.GetSelectedBowlerCardView => Unable to find a selected character card");
    return nullptr;
}

}
