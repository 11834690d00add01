#pragma once
#include "engine/ui/scroll_area.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/screen_view.h"
#include "view/screens/shop/bowler_card_buy_view.h"
#include "view/screens/shop/bundle_item_view.h"
#include "view/screens/shop/shop_items.h"

namespace View {

/// A shelf of the shop. `Content` holds its tiles.
struct ShopPanelLayout : Engine::Layout {
    Field<Engine::SceneObject> Content{this, "Content"};
};

struct ShopScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::ScrollArea> scrollview{this, "scrollview"};
    Part<ShopPanelLayout> SoftCurrencyPanel{this, "SoftCurrencyPanel"}, HardCurrencyPanel{this, "HardCurrencyPanel"}, BagsPanel{this, "BagsPanel"},
        CardsPanel{this, "CardsPanel"};
    /// `SpecialOffersPanel` is shown only while there are offers. `LimitedAttemptPanel` is shown only while an event's card is on sale.
    Part<Engine::SceneObject> SpecialOffersPanel{this, "SpecialOffersPanel"};
    Part<BundleShopItemLayout> Bundle{this, "Bundle"};
    Part<ShopPanelLayout> LimitedAttemptPanel{this, "LimitedAttemptPanel"};
    Part<Engine::Button> BundleButton{this, "BundleButton"}, CardsButton{this, "CardsButton"}, CoinsButton{this, "CoinsButton"},
        GemsButton{this, "GemsButton"}, GachaButton{this, "GachaButton"};
    /// `ShopResetTimer`: time until other cards are on sale. `LimitedAttemptTimeRemainingText`: time until the event ends.
    Part<Engine::Text> ShopResetTimer{this, "ShopResetTimer"}, LimitedAttemptTimeRemainingText{this, "LimitedAttemptTimeRemainingText"};
    /// A note that a purchase disables ads.
    Part<Engine::SceneObject> PurchaseDisablesAds{this, "PurchaseDisablesAds"};
    Part<Engine::SceneObject> CardDetail{this, "CardDetail"};
};

/// The shop: a long page of shelves, with tabs that scroll to them.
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
    void makeOffers();
    void makeCardDetail();
    void listenToTabs();
    void refresh();
    void updateCards();
    void updateLimitedAttempt();
    void updateBundles();
    void cardItemClicked(const Ref<Logic::CardCharacter>& card, int index);
    void noteShopSeen();

    std::array<std::pair<Engine::Handle<Engine::Button>, ShopItemType>, 5> tabs() const;
    Engine::SceneObject panelOf(ShopItemType type) const;
    /// Scrolls the page to a shelf, within `seconds`.
    void scrollTo(ShopItemType type, float seconds);
    Routine glide(float to, float seconds);
    void showTab();

    Ref<ShopItemView> _masterSoftCurrencyItemView, _masterHardCurrencyItemView, _masterGachaItemView, _masterCardItemView;
    std::vector<Ref<ShopItemPresenter>> _items;
    std::vector<Ref<CardShopItemPresenter>> _cardShopItemPresenters;
    Ref<CardShopItemPresenter> _limitedAttemptCardItemPresenter;
    Ref<BundleItemView> _bundles;
    Ref<BowlerCardBuyView> _bowlerCardDetailView;
    Engine::DateTime _shownResetTime; // the shown cards are on sale until then
    Ref<Logic::LimitedAttemptData> _event; // the current event, whose card may be on sale
    bool _arePurchasesPending = false;
    Ref<Tech::Coroutine> _glide;
    ShopItemType _asked = ShopItemType::Bundles; // the requested tab, which stays highlighted until the player scrolls
    float _askedPlace = 1; // scroll position of the requested tab, from 1 (top of the page) to 0
    ShopItemType _lit = ShopItemType::Bundles; // the highlighted tab
};

}
