#pragma once
#include "engine/ui/scroll_area.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/screen_view.h"
#include "view/screens/shop/bowler_card_buy_view.h"
#include "view/screens/shop/bundle_item_view.h"
#include "view/screens/shop/shop_items.h"

namespace View {

/// One of the shop's shelves, with what lies on it.
struct ShopPanelLayout : Engine::Layout {
    Field<Engine::SceneObject> Content{this, "Content"};
};

struct ShopScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::ScrollArea> scrollview{this, "scrollview"};
    Part<ShopPanelLayout> SoftCurrencyPanel{this, "SoftCurrencyPanel"}, HardCurrencyPanel{this, "HardCurrencyPanel"}, BagsPanel{this, "BagsPanel"},
        CardsPanel{this, "CardsPanel"};
    /// Only while there is an offer, and while an event's card is on sale.
    Part<Engine::SceneObject> SpecialOffersPanel{this, "SpecialOffersPanel"};
    Part<BundleShopItemLayout> Bundle{this, "Bundle"};
    Part<ShopPanelLayout> LimitedAttemptPanel{this, "LimitedAttemptPanel"};
    Part<Engine::Button> BundleButton{this, "BundleButton"}, CardsButton{this, "CardsButton"}, CoinsButton{this, "CoinsButton"},
        GemsButton{this, "GemsButton"}, GachaButton{this, "GachaButton"};
    /// Until the cards change, and until the event ends.
    Part<Engine::Text> ShopResetTimer{this, "ShopResetTimer"}, LimitedAttemptTimeRemainingText{this, "LimitedAttemptTimeRemainingText"};
    /// Tells that whoever buys something sees no ads any more.
    Part<Engine::SceneObject> PurchaseDisablesAds{this, "PurchaseDisablesAds"};
    Part<Engine::SceneObject> CardDetail{this, "CardDetail"};
};

/// One long page of shelves, and a tab for each.
class ShopScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::ShopScreenModel>, public Logic::IShopScreenView {
public:
    explicit ShopScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "ShopScreenView") {}

private:
    using ShopItemType = Logic::ShopItemType;

    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::ShopScreen; }
    void CreatePhysicals() override;
    void PostLoad() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void Update() override;

    void makeItems();
    void refresh();
    void updateCards();
    void updateLimitedAttempt();
    void updateBundles();
    void cardItemClicked(const Ref<Logic::CardCharacter>& card, int index);
    void noteShopSeen();

    std::array<std::pair<Engine::Handle<Engine::Button>, ShopItemType>, 5> tabs() const;
    Engine::SceneObject panelOf(ShopItemType type) const;
    /// The page goes there, over some frames when the player looks on.
    void setScrollerActive(ShopItemType type, float seconds);
    Routine glide(float to, float seconds);
    void showTab();

    Ref<ShopItemView> _masterSoftCurrencyItemView, _masterHardCurrencyItemView, _masterGachaItemView, _masterCardItemView;
    std::vector<Ref<ShopItemPresenter>> _items;
    std::vector<Ref<CardShopItemPresenter>> _cardShopItemPresenters;
    Ref<CardShopItemPresenter> _limitedAttemptCardItemPresenter;
    Ref<BundleItemView> _bundles;
    Ref<BowlerCardBuyView> _bowlerCardDetailView;
    Engine::DateTime _shownDay; // whose cards are shown: until when they are sold
    Ref<Logic::LimitedAttemptData> _event; // whose card is shown
    bool _arePurchasesPending = false;
    Ref<Tech::Coroutine> _glide;
    ShopItemType _asked = ShopItemType::Bundles; // its tab stays lit until the player moves the page
    float _askedPlace = 1;
    ShopItemType _lit = ShopItemType::Bundles;
};

}
