#pragma once
#include "logic/data/offers.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct IBundlePopUpScreenView : virtual IPopUpScreenView {
    /// Raised with the offer whose price was pressed.
    Event<const BundleData&> Purchase;
    /// Shows the offers, beginning with the first one.
    virtual void ShowOffers(const std::vector<Ref<BundleData>>& offers) = 0;
};

/// Offers for real money that are shown automatically: in the menu from time to time, and after a new stadium. Closes when the displayed offer
/// expires.
class BundlePopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Bundle;
    explicit BundlePopUpScreenPresenter(Ref<IBundlePopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    // Call one of these functions each time before you show the pop-up.
    void SetupMultiOfferUpsell(const std::vector<Ref<BundleData>>& offers);
    /// Starts the offer's time limit.
    void SetupForLevelReveal(const Ref<RewardOfferData>& offer);

private:
    const Ref<IBundlePopUpScreenView> _view;
};

}
