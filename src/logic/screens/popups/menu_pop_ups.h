#pragma once
// Pop-ups of the menus: free rewards, a new campaign, and an unfinished match.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct IFreeRewardsPopUpScreenView : virtual IPopUpScreenView {
    /// The next time the pop-up opens, it will highlight the reward that the player has just earned.
    virtual void ReturnFromAdReward() = 0;
};

class FreeRewardsPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::FreeRewards;
    explicit FreeRewardsPopUpScreenPresenter(const Ref<IFreeRewardsPopUpScreenView>& view) : PopUpScreenPresenter(view) {}
    PopUpScreenType Type() const override { return ID; }
};

/// Introduces a new campaign. When the player closes the pop-up for the first time, the campaign's screen opens.
class CampaignPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Campaign;
    explicit CampaignPopUpPresenter(Ref<IPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }
    /// False until the player has closed the pop-up for the first time, so that automatic pop-ups don't replace it. The back key always closes it.
    bool IsBackEnabled() const override { return !isAnnouncement(); }
    bool EnableGoBackFunctionality() const override { return true; }

private:
    static bool isAnnouncement();
    void ExitedScreen() override;
};

/// Informs the player that an unfinished match counts as lost. Shown when the menu opens, until he closes the pop-up with its button.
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
