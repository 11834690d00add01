#pragma once
#include "generated/assets/asset_keys.h"
#include "logic/gacha/reveal_order.h"
#include "view/ui/base_card_view.h"

namespace View {

using Engine::Field;
using Engine::Ref;

/// The theme's colour for the card's rarity, or for coins or gems.
Engine::Colour ColourOf(const Logic::Reveal& reward);

struct GachaRewardCardLayout : Engine::Layout {
    Field<Engine::SceneObject> CardObject{this, "CardObject"}, MoneyObject{this, "MoneyObject"};
    Field<Engine::Image> MoneyImage{this, "MoneyImage"};
    Field<Engine::Text> AmountText{this, "AmountText"}, TotalAmountText{this, "TotalAmountText"};
    Field<Engine::Image> FillImage{this, "FillImage"};
    Field<Engine::SceneObject> NewCardText{this, "NewCardText"}, UpgradeAvaliableText{this, "UpgradeAvaliableText"};
};

/// Shows the current reward from the bag, and counts up to the amount that the player has now.
class GachaRewardCardView final : public WendrockPhysical {
public:
    /// `place`: the object for this view in the screen's template.
    GachaRewardCardView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    void Show(const Logic::Reveal& reward);
    void Hide() { SetActive(false); }
    void Update() override;

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    void showMoney(const Logic::Reveal& reward);
    void showCard(const Logic::Reveal& reward);
    void showTotal(double total);

    Engine::Handle<GachaRewardCardLayout> _layout;
    Ref<BaseCardView> _card;
    Logic::Reveal _reward;
    std::int64_t _total = 0, _next = 0; // `_total`: amount that the player owns. `_next`: number of copies for the next level; 0: no next level
    float _time = 0;
    int _ticks = 0;
};

struct GachaRewardItemLayout : Engine::Layout {
    Field<Engine::SceneObject> Question{this, "Question"}, CardParent{this, "CardParent"}, CardObject{this, "CardObject"}, Now{this, "Now"};
    Field<Engine::Image> MoneyImage{this, "MoneyImage"};
    Field<Engine::Text> AddedText{this, "AddedText"};
};

/// A reward in the row of all rewards of the bag. Shows a question mark until the reward is revealed.
class GachaRewardItemView final : public WendrockPhysical {
public:
    explicit GachaRewardItemView(Tech::Scope& scope) : WendrockPhysical(scope) {}

    void Setup(const Logic::Reveal& reward);
    void SetState(bool isRevealed, bool isNow) const;

private:
    GachaRewardItemView(const GachaRewardItemView&) = default;
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Gacha::SlotRewardItem; }
    void PostInstantiate() override;

    Engine::Handle<GachaRewardItemLayout> _layout;
};

}
