/*
 * Declares the pop-up for bundle offers: its layout, and a view that leaves most of the work to
 * two helper views.
 */
#pragma once
#include "logic/screens/popups/bundle_pop_up_presenter.h"
#include "view/screens/popups/pop_up_screen_view.h"
#include "view/screens/shop/bowler_card_buy_view.h"
#include "view/screens/shop/bundle_item_view.h"

namespace View {

struct BundlePopUpScreenLayout : Engine::Layout {
    Field<BundleShopItemLayout> BundleItemLayout{this, "BundleItemLayout"};
    Field<Engine::Button> CloseButton{this, "CloseButton"};
    /// A note that a purchase disables ads.
    Field<Engine::SceneObject> PurchaseDisablesAds{this, "PurchaseDisablesAds"};
    Field<Engine::SceneObject> CardDetail{this, "CardDetail"};
};

class BundlePopUpScreenView final : public PopUpScreenView, public Logic::IBundlePopUpScreenView {
public:
    BundlePopUpScreenView() : PopUpScreenView(PopUpKey::BundlePopUpScreen) {}
    void ShowOffers(const std::vector<Ref<Logic::BundleData>>& offers) override;

private:
    void PostLoad() override;
    void PopUpActivating() override;
    void PopUpDeactivating() override;

    // Both are created in PostLoad, not in the constructor, because they need parts of the loaded
    // layout. ShowOffers uses _bundles without a check, so it mustn't be called earlier.
    Ref<BundleItemView> _bundles;
    Ref<BowlerCardBuyView> _card;
};

}
