#pragma once
#include "logic/data/offers.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct IBundlePopUpScreenView : virtual IPopUpScreenView {
    /// The offer whose price was pressed.
    Event<const BundleData&> Purchase;
    /// From the first on.
    virtual void ShowOffers(const std::vector<Ref<BundleData>>& offers) = 0;
};

/// Offers for money that show themselves: in the menu from time to time, and after a new stadium. It closes when the one that shows runs out.
class BundlePopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Bundle;
    explicit BundlePopUpScreenPresenter(Ref<IBundlePopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    // Each showing begins with one of these.
    void SetupMultiOfferUpsell(const std::vector<Ref<BundleData>>& offers);
    /// Its time begins now.
    void SetupForLevelReveal(const Ref<RewardOfferData>& offer);

private:
    const Ref<IBundlePopUpScreenView> _view;
};

}
