#pragma once
#include "logic/game/sides/player_card_deck.h"
#include "view/screens/game/select_card_panel_view.h"

namespace View {

/// The player's eight cards, of which he picks one for the over. The caller decides which cards are resting, and so can't be picked.
class GameSelectView : public WendrockPhysical {
public:
    /// Raised when the player has tapped a card.
    Engine::Event<SelectCardPanelView&> OnCharacterCardSelected;

    /// Selects a card like a tap, but without raising the event.
    void ForceChange(std::uint32_t cardID);
    /// Returns null and logs an error if no card is selected.
    const SelectCardPanelView* GetSelectedCardView() const;

protected:
    GameSelectView(Tech::Scope& scope, Tech::AssetKey key) : WendrockPhysical(scope), _key(key) {}
    void Start() override;
    void PostInstantiate() override;
    /// `preselected`: the best card. It is marked, and stays selected until the player taps another card.
    void setup(const Logic::PlayerCardDeck& deck, const std::vector<std::uint32_t>& resting, std::uint32_t preselected);
    virtual Engine::Ref<SelectCardPanelView> newCard() = 0;

    std::vector<Engine::Ref<SelectCardPanelView>> _characterCards;

private:
    Tech::AssetKey TemplateKey() const override { return _key; }
    const Tech::AssetKey _key;
};

class GameBowlerSelectView final : public GameSelectView {
public:
    explicit GameBowlerSelectView(Tech::Scope& scope);
    void SetupBowlers(const Logic::PlayerCardDeck& deck, const std::vector<std::uint32_t>& resting, std::uint32_t preselected) {
        setup(deck, resting, preselected);
    }

private:
    Engine::Ref<SelectCardPanelView> newCard() override { return Tech::New<BowlerSelectCardPanelView>(*Scope); }
};

class GameBatterSelectView final : public GameSelectView {
public:
    explicit GameBatterSelectView(Tech::Scope& scope);
    /// `usedBowler`: the card that bowls in this over.
    void SetupBatters(const Logic::PlayerCardDeck& deck, const std::vector<std::uint32_t>& resting, std::uint32_t preselected,
                      std::uint32_t usedBowler);

private:
    Engine::Ref<SelectCardPanelView> newCard() override { return Tech::New<BatterSelectCardPanelView>(*Scope); }
};

}
