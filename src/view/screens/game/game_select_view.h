#pragma once
#include "logic/game/sides/player_card_deck.h"
#include "view/screens/game/select_card_panel_view.h"

namespace View {

/// The player's eight cards, of which he picks one for the over. Which may be picked, whoever shows it decides.
class GameSelectView : public WendrockPhysical {
public:
    /// By touch.
    Engine::Event<SelectCardPanelView&> OnCharacterCardSelected;

    /// Moves the selection as a touch would, without the event.
    void ForceChange(std::uint32_t cardID);
    /// None, and a report, before the first set-up.
    const SelectCardPanelView* GetSelectedCardView() const;

protected:
    GameSelectView(Tech::Scope& scope, Tech::AssetKey key) : WendrockPhysical(scope), _key(key) {}
    void Start() override;
    void PostInstantiate() override;
    /// The preselected card is the best, and picked until another one is.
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
