#pragma once
// The items of the shop. Each item is a tile on a shelf, and the whole tile is a button.
#include "generated/assets/asset_keys.h"
#include "logic/meta/records/shop.h"
#include "view/core/layouts.h"
#include "view/ui/base_card_view.h"
#include "view/ui/gacha_animation_view.h"

namespace View {

using Engine::Field;
using Engine::Ref;
using ShopUIKey = Generated::_Assets::_Miscellaneous::ShopUI;

struct ShopItemLayout : Engine::Layout {
    Field<Engine::Button> PurchaseButton{this, "PurchaseButton"};
    Field<Engine::Text> PriceText{this, "PriceText"};
};
struct SoftCurrencyShopItemLayout : ShopItemLayout {
    Field<Engine::Text> AmountText{this, "AmountText"};
    Field<Engine::Image> SoftIconImage{this, "SoftIconImage"};
    Field<Engine::SceneObject> SavingsObject{this, "SavingsObject"};
    Field<Engine::Text> SavingsText{this, "SavingsText"};
};
struct HardCurrencyShopItemLayout : ShopItemLayout {
    Field<Engine::Text> AmountText{this, "AmountText"};
    Field<Engine::Image> SoftIconImage{this, "SoftIconImage"};
    Field<Engine::SceneObject> BestValueObject{this, "BestValueObject"}, MostPopularObject{this, "MostPopularObject"};
    /// Images that are grey while a purchase is pending.
    Field<std::vector<Engine::Image>> ImagesToGreyscale{this, "ImagesToGreyscale"};
    Field<Ref<Engine::Material>> GreyScaleMaterial{this, "GreyScaleMaterial"};
};
struct BoxShopItemLayout : ShopItemLayout {
    Field<Engine::SkeletalGraphic> BoxAnimationGraphic{this, "BoxAnimationGraphic"};
    Field<Engine::Text> NameText{this, "NameText"};
};
struct CardShopItemLayout : ShopItemLayout {
    Field<Engine::SceneObject> CardBowler{this, "CardBowler"};
};

/// The tile of an item. The shop loads one tile for each kind of item (such as coins or cards), and clones it for each item.
class ShopItemView final : public WendrockPhysical {
public:
    ShopItemView(Tech::Scope& scope, ShopUIKey key) : WendrockPhysical(scope), _key(key) {}

private:
    ShopItemView(const ShopItemView&) = default;
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);
    Tech::AssetKey TemplateKey() const override { return _key; }

    const ShopUIKey _key;
};

/// Call this once for each tap on an item. Returns false if the tap must be ignored: another finger drags the page, a pop-up is open or loading, or another
/// tap was accepted less than 0.25 s ago.
bool AcceptTap(const Engine::SceneObject& touched);

class ShopItemPresenter : public Tech::Service {
public:
    /// Updates the tile. Can be called repeatedly.
    virtual void SetupUI() = 0;
    void Hide() { _view->SetActive(false); }

protected:
    /// Clones `master`, and adds the new tile at the end of the shelf.
    ShopItemPresenter(ShopItemView& master, const Engine::SceneObject& shelf);
    void Start() override;

    virtual void attemptToPurchase() = 0;
    template <class T> T& layout() const { return LayoutOf<T>(_view->SceneObject); }
    /// Shows a price in gems, in the colour of `PriceColour`. The tile already has the icon of a gem.
    void showPriceInGems(int cost) const;

    const Ref<ShopItemView> _view;

private:
    void pressed();
};

/// Sells coins for gems.
class SoftCurrencyItemPresenter final : public ShopItemPresenter {
public:
    SoftCurrencyItemPresenter(ShopItemView& master, const Engine::SceneObject& shelf, Ref<Logic::SoftCurrencyData> data)
        : ShopItemPresenter(master, shelf), _data(std::move(data)) {}
    void SetupUI() override;

private:
    void attemptToPurchase() override;
    const Ref<Logic::SoftCurrencyData> _data;
};

/// Sells gems for real money.
class HardCurrencyItemPresenter final : public ShopItemPresenter {
public:
    HardCurrencyItemPresenter(ShopItemView& master, const Engine::SceneObject& shelf, Ref<Logic::HardCurrencyData> data)
        : ShopItemPresenter(master, shelf), _data(std::move(data)) {}
    void SetupUI() override;

private:
    void Update() override;
    void attemptToPurchase() override;
    const Ref<Logic::HardCurrencyData> _data;
    bool _arePurchasesPending = false;
};

/// Sells kit bags of one type, from the player's highest stadium.
class GachaItemPresenter final : public ShopItemPresenter {
public:
    GachaItemPresenter(ShopItemView& master, const Engine::SceneObject& shelf, Logic::BoxTypes type)
        : ShopItemPresenter(master, shelf), _type(type) {}
    void SetupUI() override;

private:
    void Start() override;
    void attemptToPurchase() override;
    const Logic::BoxTypes _type;
    std::optional<GachaAnimationView> _bag;
    Ref<Logic::BoxCurrencyData> _row;
};

/// Sells one of today's cards, or an event's card.
class CardShopItemPresenter final : public ShopItemPresenter {
public:
    /// `index`: index among today's cards. `ShopDataModel::LimitedAttemptTally`: the event's card.
    CardShopItemPresenter(ShopItemView& master, const Engine::SceneObject& shelf, int index) : ShopItemPresenter(master, shelf), _index(index) {}

    Engine::Event<const Ref<Logic::CardCharacter>&, int> PurchaseButtonClicked;
    void Setup(Ref<Logic::CardCharacter> card);
    void SetupUI() override;

private:
    void Start() override;
    void attemptToPurchase() override { PurchaseButtonClicked.Raise(_card, _index); }
    const int _index;
    Ref<Logic::CardCharacter> _card;
    Ref<BaseCardView> _cardView;
};

}
