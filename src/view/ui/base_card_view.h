#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/meta/records/cards.h"
#include "view/core/wendrock_scope.h"
#include "view/ui/layout_widgets.h"

namespace Logic {
struct InventoryCardData;
}

namespace View {

/// All parts that a card can have. Each template contains only some of them. Parts that are in no template, such as `NamePanelLeft`, have agreed
/// names.
struct BaseCardLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;

    Part<Engine::Button> _CardButton{this, "_CardButton", Engine::Optional};
    Part<Engine::Image> _CardDisplayImage{this, "_CardDisplayImage", Engine::Optional};
    /// `UseBigCardVisual`: shows the large image. If one of these two fields is true, a card that can be upgraded shows the number of copies instead
    /// of the word "upgrade".
    Part<bool> UseBigCardVisual{this, "UseBigCardVisual", false}, IsCardCompare{this, "IsCardCompare", false};
    // Coloured by the card's rarity.
    Part<SpriteRarityChanger> CardDisplayBorder{this, "CardDisplayBorder", Engine::Optional},
        CardLevelBorder{this, "CardLevelBorder", Engine::Optional}, CardProgressBar{this, "CardProgressBar", Engine::Optional},
        CardHandRight{this, "CardHandRight", Engine::Optional}, CardHandLeft{this, "CardHandLeft", Engine::Optional};
    /// In a match, the frame's colour shows whether the card belongs to the player or to the opponent.
    Part<Engine::Image> SideFrame{this, "SideFrame", Engine::Optional};
    Part<Engine::Text> _CardNameText{this, "_CardNameText", Engine::Optional}, _CardNameTextLeft{this, "_CardNameTextLeft", Engine::Optional},
        _CardNameTextRight{this, "_CardNameTextRight", Engine::Optional};
    Part<Engine::SceneObject> NamePanelCentre{this, "NamePanelCentre", Engine::Optional}, NamePanelLeft{this, "NamePanelLeft", Engine::Optional},
        NamePanelRight{this, "NamePanelRight", Engine::Optional};
    Part<Engine::Text> _CardTypeText{this, "_CardTypeText", Engine::Optional}, _CardDescriptionText{this, "_CardDescriptionText", Engine::Optional},
        CardAvailabilityText{this, "CardAvailabilityText", Engine::Optional};
    Part<Engine::SceneObject> CardLevelObject{this, "CardLevelObject", Engine::Optional};
    Part<Engine::Text> _CardLevelText{this, "_CardLevelText", Engine::Optional}, _CardCountText{this, "_CardCountText", Engine::Optional};
    Part<Engine::Image> _CardCountFillBar{this, "_CardCountFillBar", Engine::Optional};
    Part<Engine::SceneObject> ReadyToUpgradeArrow{this, "ReadyToUpgradeArrow", Engine::Optional},
        CardHandUpgradeRight{this, "CardHandUpgradeRight", Engine::Optional}, CardHandUpgradeLeft{this, "CardHandUpgradeLeft", Engine::Optional};
    /// `AmountText`: the amount that the player owns. `AddedText`: the amount that he gets.
    Part<Engine::Text> AmountText{this, "AmountText", Engine::Optional}, AddedText{this, "AddedText", Engine::Optional};
    Part<Engine::SceneObject> CardMaxedObject{this, "CardMaxedObject", Engine::Optional},
        CardJustEarnedObject{this, "CardJustEarnedObject", Engine::Optional}, CardOnSaleObject{this, "CardOnSaleObject", Engine::Optional},
        StarterText{this, "StarterText", Engine::Optional}, LevelPanel{this, "LevelPanel", Engine::Optional},
        Selected{this, "Selected", Engine::Optional}, StyleIcon{this, "StyleIcon", Engine::Optional};
    Part<Engine::Image> _PrimaryStyleIcon{this, "_PrimaryStyleIcon", Engine::Optional},
        _SecondaryStyleIcon{this, "_SecondaryStyleIcon", Engine::Optional};
    Part<Engine::Text> _PrimaryStyleText{this, "_PrimaryStyleText", Engine::Optional};
    /// While the player doesn't own the card, these images are silhouettes, and the object `Locked` is shown.
    Part<std::vector<Engine::Image>> ItemsToGreyScale{this, "ItemsToGreyScale", Engine::Optional};
    Part<Engine::SceneObject> Locked{this, "Locked", Engine::Optional};
};

Engine::Colour ColourOf(Logic::CardRarity rarity);

/// A card with a cricketer, an amount of money, or a kit bag. The `Setup` functions can be called repeatedly, and change only the parts that they
/// fill.
class BaseCardView : public WendrockPhysical {
public:
    Engine::Event<BaseCardView&> OnCardSelected, OnInfoButtonPressed;

    std::uint32_t CardID = 0, CardLevel = 0;
    Engine::Ref<Logic::CardCharacter> CardCharacterData;

    BaseCardView(Tech::Scope& scope, Logic::CardType cardType, bool isCollected, bool isForGacha);
    /// Uses a card that is part of a screen's template. Deleting this view doesn't destroy the card's scene object.
    BaseCardView(Tech::Scope& scope, const Engine::SceneObject& card);

    BaseCardLayout& Layout() const { return *_layout; }

    // These functions throw if the tables don't contain the id. `cardDetails`: shows the text with the card's type, which no template has yet.
    void SetupCard(std::uint32_t cardID, std::uint32_t cardLevel, bool cardDetails);
    void SetupCard(const Logic::InventoryCardData& card);
    void SetupForShop(const Logic::CardCharacter& card);
    void SetupAddingCards(int cardsAdded);
    void SetupAddingCards(const Logic::InventoryCardData& card, int cardsAdded);
    /// `doTextFormat`: writes 2500 as 2.5k.
    void SetupCurrencyCard(int amountAdded, std::int64_t amountOwned, bool doTextFormat);
    void SetupKitBagCard(std::uint32_t boxID);

    void ActivateSelectedState(bool isSelected);
    void CheckNewCardIndicator(const Logic::InventoryCardData& card);
    void CheckCardOnSaleIndicator();
    /// Shows the card as locked: its images get this material, and the colour of the card's rarity. Null: shows the card as unlocked, without the
    /// material and the colour.
    void SetMaterial(const Engine::Ref<Engine::Material>& material);
    /// These functions show the batting or the bowling style. `SetupCard` shows the style that fits the card's category.
    void UpdateCardBatTitleText(std::uint32_t cardID);
    void UpdateCardBowlTitleText(std::uint32_t cardID);

    void AnchorBaseCardToParent(const Engine::SceneObject& parent, Engine::Vector2 position = {});
    void SetPosition(Engine::Vector2 position);
    void SecScale(Engine::Vector3 scale) { SceneObject.SetLocalScale(scale); }

    // `onBowlerCardClicked` is called when the card's button is pressed. `onInfoButtonPressed` isn't used yet.
    void onBowlerCardClicked() { OnCardSelected.Raise(*this); }
    void onInfoButtonPressed() { OnInfoButtonPressed.Raise(*this); }

protected:
    BaseCardView(Tech::Scope& scope, Tech::AssetKey key, bool isForGacha) : WendrockPhysical(scope), _isForGacha(isForGacha), _key(key) {}
    BaseCardView(const BaseCardView&) = default;
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);

    void Start() override;
    Tech::AssetKey TemplateKey() const override { return _key; }
    void PostInstantiate() override;
    virtual void updateCardBorder(int rarity);
    virtual void updateCardBorder(int rarity, Logic::BowlerHand bowlerHand);

    const bool _isForGacha = false;

private:
    void readLayout();
    void showName(const std::string& name);
    /// `needed`: copies for the next level; 0: the card has the highest level. `saysUpgrade`: if the player has enough copies, shows the word
    /// "upgrade" instead of their number.
    void showCopies(std::uint32_t copies, int needed, bool saysUpgrade);
    void showStyle(std::uint32_t cardID, bool isBowling);

    const Tech::AssetKey _key;
    Engine::Handle<BaseCardLayout> _layout;
};

}
