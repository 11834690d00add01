#pragma once
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "logic/shop/offers.h"

namespace Logic {

struct IBundlePopUpScreenView : virtual IPopUpScreenView {
    /// Raised when the player presses the price of an offer.
    Event<const BundleData&> Purchase;
    /// Shows the offers, beginning with the first offer.
    virtual void ShowOffers(const std::vector<Ref<BundleData>>& offers) = 0;
};

/// Shows offers for real money. Opens automatically: from time to time in the menu, and when the player has unlocked a stadium. Closes when the
/// displayed offer expires.
class BundlePopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Bundle;
    explicit BundlePopUpScreenPresenter(Ref<IBundlePopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    // Call one of these two functions each time before you show the pop-up.
    void SetupMultiOfferUpsell(const std::vector<Ref<BundleData>>& offers);
    /// For the offer that appears after the player has unlocked a stadium. Also starts the offer's time limit.
    void SetupForLevelReveal(const Ref<RewardOfferData>& offer);

private:
    const Ref<IBundlePopUpScreenView> _view;
};

}
