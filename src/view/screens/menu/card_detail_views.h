#pragma once
#include "engine/ui/motions.h"
#include "logic/data/models/cards_data_model.h"
#include "view/ui/base_card_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"
#include <set>

namespace View {

using Engine::Ref;

/// One figure of a card: now, after the next upgrade, and at best.
struct CardStatLayout : Engine::Layout {
    Engine::Field<Engine::Image> Current{this, "Current"}, Upgrade{this, "Upgrade"}, Max{this, "Max"};
    Engine::Field<Engine::Text> Value{this, "Value"}, Gain{this, "Gain"};
    // The same of a rival, and which way he would change it.
    Engine::Field<Engine::Rect> Rival{this, "Rival", Engine::Optional};
    Engine::Field<Engine::Text> RivalValue{this, "RivalValue", Engine::Optional};
    Engine::Field<Engine::SceneObject> Rises{this, "Rises", Engine::Optional}, Falls{this, "Falls", Engine::Optional};
};

struct CardStatsLayout : Engine::Layout {
    Engine::Field<CardStatLayout> Power{this, "Power"}, Timing{this, "Timing"}, Skill{this, "Skill"}, Accuracy{this, "Accuracy"},
        Variation{this, "Variation"};
    /// Now, and with the next upgrade, where there is one.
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
    /// In place of the button: why there is none, and what the next level will cost.
    Part<Engine::Text> UpgradeCardCountText{this, "UpgradeCardCountText"}, NextCostText{this, "NextCostText"};
    Part<Engine::SceneObject> Next{this, "Next"}, NextPrice{this, "NextPrice"};
    /// In place of all ways up and into the team, for a card that isn't owned.
    Part<Engine::SceneObject> Elsewhere{this, "Elsewhere", Engine::Optional};
    Part<Engine::Text> StadiumAvailabilityText{this, "StadiumAvailabilityText", Engine::Optional};
    /// A level more, just now.
    Part<Engine::Shines> UpgradeOnObject{this, "UpgradeOnObject"};
};

/// A card with all that is to know of it, and the way to its next level.
class BowlerCardDetailPopupView final : public WendrockPhysical {
public:
    /// On its place in the screen's template.
    BowlerCardDetailPopupView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    Engine::Event<std::uint32_t> CardUpgraded;
    std::uint32_t CardID() const { return _card.CardID; }
    const Logic::InventoryCardData& Card() const { return _card; }

    /// One that isn't owned has its figures at level 1, and no way up.
    void SetupCardPopup(const Logic::InventoryCardData& card, bool isOwned, bool isOnSale);
    /// Marks where this card is better, so that one sees at a glance which of the two to take. In a template that has room for both.
    void CompareWith(const Logic::InventoryCardData& rival) const;
    /// The way to the next level is the thing to do here, or one of several.
    void StressUpgrade(bool isMain) const;

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    /// Where the card is found first.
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

/// Over the collection: one card alone, or measured by the one of its kind that is in the team, which a touch brings up.
class CardDetailPopupView final : public WendrockPhysical {
public:
    CardDetailPopupView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    Engine::Event<std::uint32_t> CardUpdated, CardPutInDeck;
    Engine::Event<> PopupClosed;

    void SetupCard(const Logic::InventoryCardData& card, bool isOnSale);
    /// A card that isn't owned can't be used.
    void SetupCard(const Logic::InventoryCardData& selected, bool isOwned, const Logic::InventoryCardData& inDeck,
                   const std::set<std::uint32_t>& onSale);
    /// To the comparison from which a card was brought up, else out.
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
    bool _isOwned = false, _isRivalOnSale = false, _cameFromComparison = false;
};

}
