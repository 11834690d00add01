#pragma once
// What the menu has to say: free rewards, a new campaign, and a match that was left.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct IFreeRewardsPopUpScreenView : virtual IPopUpScreenView {
    /// The next time it shows, the reward that was just earned stands out.
    virtual void ReturnFromAdReward() = 0;
};

class FreeRewardsPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::FreeRewards;
    explicit FreeRewardsPopUpScreenPresenter(const Ref<IFreeRewardsPopUpScreenView>& view) : PopUpScreenPresenter(view) {}
    PopUpScreenType Type() const override { return ID; }
};

/// Introduces a campaign. Closing it leads there, the first time.
class CampaignPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Campaign;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }

private:
    void ExitedScreen() override;
};

/// A match that was entered and never finished counts as lost. It comes again until the player has closed it with a button.
class MatchReconciliationPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::MatchReconciliation;
    explicit MatchReconciliationPopUpPresenter(Ref<IPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

private:
    bool dismissesWithView() const override { return false; }
    void close();
};

}
