#pragma once
#include "view/data/meta_game_data.h"
#include "view/screens/game/pick_layouts.h"
#include "view/ui/game_card_view.h"

namespace View {

/// One of the cards from which the player picks, with its stats as a bowler or as a batter.
class SelectCardPanelView : public WendrockPhysical {
public:
    Engine::Event<SelectCardPanelView&> OnCharacterCardSelected;

    std::uint32_t CurrentCharacterDataID = 0, CurrentCharacterDataLevel = 0;
    bool IsSelected = false, IsBest = false;

    void SetupCharacterCard(std::uint32_t cardDataID, std::uint32_t level);
    void SetBestCard(bool isBest);
    void SetCharacterSelected(bool isSelected);
    /// False for a resting card, which can't be picked.
    void SetCardInteractive(bool isInteractive);

protected:
    explicit SelectCardPanelView(Tech::Scope& scope) : WendrockPhysical(scope) {}
    void Start() override;
    void PostInstantiate() override;
    /// Shows the card as a bowler or as a batter.
    virtual void showRole(const CardCharacterData& card, SelectCardPanelLayout& layout) = 0;

    Engine::Ref<GameCardView> _cardView;
    Engine::Handle<SelectCardPanelLayout> _layout;
};

class BowlerSelectCardPanelView final : public SelectCardPanelView {
public:
    explicit BowlerSelectCardPanelView(Tech::Scope& scope) : SelectCardPanelView(scope) {}

private:
    Tech::AssetKey TemplateKey() const override;
    void showRole(const CardCharacterData& card, SelectCardPanelLayout& layout) override;
};

class BatterSelectCardPanelView final : public SelectCardPanelView {
public:
    explicit BatterSelectCardPanelView(Tech::Scope& scope) : SelectCardPanelView(scope) {}
    void SetBatterCardBowling(bool isBowlingNow);

private:
    Tech::AssetKey TemplateKey() const override;
    void showRole(const CardCharacterData& card, SelectCardPanelLayout& layout) override;
};

}
