/*
 * Shows offers and starts the purchase of the one whose price is pressed. A setup function first
 * hands the offers to the view; a press then closes the pop-up and passes the offer to
 * `Offers::Buy`.
 */
#include "logic/screens/popups/bundle_pop_up_presenter.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"

namespace Logic {

BundlePopUpScreenPresenter::BundlePopUpScreenPresenter(Ref<IBundlePopUpScreenView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->Purchase, [this](const BundleData& offer) {
        if (!IsActive()) return; // the player has tapped twice
        DismissPopUp();          // close this pop-up first, because the purchase shows other pop-ups
        Offers::Buy(offer, "FromPopup");
    });
}

void BundlePopUpScreenPresenter::SetupMultiOfferUpsell(const std::vector<Ref<BundleData>>& offers) {
    resetDismissedEvent();
    _view->ShowOffers(offers);
}

void BundlePopUpScreenPresenter::SetupForLevelReveal(const Ref<RewardOfferData>& offer) {
    // Comes before the display, so that the offer's time limit is already running when the view
    // receives it.
    Saved<ShopDataModel>()->AddRewardedOfferBundle(*offer);
    SetupMultiOfferUpsell({offer});
}

}
