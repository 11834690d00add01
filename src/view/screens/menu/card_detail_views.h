#pragma once
#include "engine/ui/motions.h"
#include "logic/data/models/cards_data_model.h"
#include "view/ui/base_card_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"
#include <set>

namespace View {

using Engine::Ref;

/// One of a card's numbers, such as its power: now, after the next upgrade, and at the highest level.
struct CardStatLayout : Engine::Layout {
    Engine::Field<Engine::Image> Current{this, "Current"}, Upgrade{this, "Upgrade"}, Max{this, "Max"};
    Engine::Field<Engine::Text> Value{this, "Value"}, Gain{this, "Gain"};
    // For comparisons: the same number of the card in the deck, and marks that show whether this card is better or worse.
    Engine::Field<Engine::Rect> Rival{this, "Rival", Engine::Optional};
    Engine::Field<Engine::Text> RivalValue{this, "RivalValue", Engine::Optional};
    Engine::Field<Engine::SceneObject> Rises{this, "Rises", Engine::Optional}, Falls{this, "Falls", Engine::Optional};
};

struct CardStatsLayout : Engine::Layout {
    Engine::Field<CardStatLayout> Power{this, "Power"}, Timing{this, "Timing"}, Skill{this, "Skill"}, Accuracy{this, "Accuracy"},
        Variation{this, "Variation"};
    /// `next`: the numbers after the next upgrade; the same as `now`: shows no upgrade.
    void ShowStats(const Logic::CardCharacterStatsEntry& now, const Logic::CardCharacterStatsEntry& next) const;
};

struct CardDetailPanelLayout : CardStatsLayout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::SceneObject> CardObject{this, "CardObject"};
    Part<Engine::Image> CharacterBattingStyleIcon{this, "CharacterBattingStyleIcon"}, CharacterBowlingStyleIcon{this, "CharacterBowlingStyleIcon"};
    Part<Engine::Text> CharacterBattingStyleText{this, "CharacterBattingStyleText"}, CharacterBowlingStyleText{this, "CharacterBowlingStyleText"};
    Part<Engine::SceneObject> CardOnSaleObject{this, "CardOnSaleObject"};
    Part<Engine::Button> UpgradeButton{this, "UpgradeButton"};
    Part<Engine::Text> UpgradeCostText{this, "UpgradeCostText"};
    /// Shown instead of the upgrade button: the reason why the card can't be upgraded now, and the price of the next level.
    Part<Engine::Text> UpgradeCardCountText{this, "UpgradeCardCountText"}, NextCostText{this, "NextCostText"};
    Part<Engine::SceneObject> Next{this, "Next"}, NextPrice{this, "NextPrice"};
    /// Shown instead of the buttons for upgrading and using the card, if the player doesn't own the card.
    Part<Engine::SceneObject> Elsewhere{this, "Elsewhere", Engine::Optional};
    Part<Engine::Text> StadiumAvailabilityText{this, "StadiumAvailabilityText", Engine::Optional};
    /// Shines after an upgrade.
    Part<Engine::Shines> UpgradeOnObject{this, "UpgradeOnObject"};
};

/// Shows a card with all its numbers, and the button that upgrades it.
class BowlerCardDetailPopupView final : public WendrockPhysical {
public:
    /// `place`: the object for this view in the screen's template.
    BowlerCardDetailPopupView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    Engine::Event<std::uint32_t> CardUpgraded;
    std::uint32_t CardID() const { return _card.CardID; }
    const Logic::InventoryCardData& Card() const { return _card; }

    /// `isOwned`: false if the player doesn't own the card. He then can't upgrade it, and `card` has level 1.
    void SetupCardPopup(const Logic::InventoryCardData& card, bool isOwned, bool isOnSale);
    /// Marks the numbers that are better or worse than those of `rival`. The template must have the optional parts of `CardStatLayout`.
    void CompareWith(const Logic::InventoryCardData& rival) const;
    /// true: highlights the upgrade button as the recommended action.
    void StressUpgrade(bool isMain) const;

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    /// Returns the name of the first stadium where the card can be found. Empty if there is none.
    std::string stadium() const;
    void showUpgrade() const;
    void showStats() const;
    void upgrade();
    void celebrate(const Logic::CardCharacterStatsEntry& before) const;

    Engine::Handle<CardDetailPanelLayout> _layout;
    Ref<BaseCardView> _view;
    Logic::InventoryCardData _card;
    bool _isOwned = false, _isOnSale = false;
    Tech::Link<Tech::Timer> _justUpgraded;
};

struct CardDetailLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Button> BackButton{this, "BackButton"};
    Part<Engine::Text> CompareText{this, "CompareText"};
    Part<Engine::SceneObject> Single{this, "Single"}, Compare{this, "Compare"}, Selected{this, "Selected"}, Rival{this, "Rival"};
    Part<Engine::Button> UseButton{this, "UseButton"};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};
};

/// A pop-up above the card collection. Shows one card, or compares it with the card of the same category in the deck. A tap on the card in the deck
/// opens its details.
class CardDetailPopupView final : public WendrockPhysical {
public:
    CardDetailPopupView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    Engine::Event<std::uint32_t> CardUpdated, CardPutInDeck;
    Engine::Event<> PopupClosed;

    void SetupCard(const Logic::InventoryCardData& card, bool isOnSale);
    /// Compares two cards. If the player doesn't own `selected`, he can't put it into the deck.
    void SetupCard(const Logic::InventoryCardData& selected, bool isOwned, const Logic::InventoryCardData& inDeck,
                   const std::set<std::uint32_t>& onSale);
    /// Returns to the comparison from which the card was opened. If the card wasn't opened from a comparison, closes the pop-up.
    void GoBack();

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    void open(std::uint32_t cardID, bool isCompared);
    void compare(const Logic::InventoryCardData& inDeck);
    void showRival();
    void use();

    Engine::Handle<CardDetailLayout> _layout;
    Ref<BowlerCardDetailPopupView> _single, _selected;
    Ref<BaseCardView> _rival;
    bool _isRivalOnSale = false, _cameFromComparison = false;
};

}
