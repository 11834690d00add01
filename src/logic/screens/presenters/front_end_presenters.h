#pragma once
// Presenters for the shop, cards, leagues and opened kit bags. Most of the logic is in the views. Some of these screens need data: set the data in
// the screen's model before you open the screen.
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/models/shop_screen_model.h"
#include "logic/screens/models/social_leaderboard_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

using Engine::Event;
using OrvaneFramework::IScreenView;

struct InventoryScreenModel : EmptyScreenModel {};
struct LeagueRevealScreenModel : EmptyScreenModel {};

struct IShopScreenView : virtual IScreenView {};
struct ILeagueRewardScreenView : virtual IScreenView {};
struct ILeagueRevealScreenView : virtual IScreenView {};

struct IInventoryScreenView : virtual IScreenView {
    /// Raised when a pop-up with a card's details was opened (true) or closed (false).
    Event<bool> PopupSetActive;
    virtual void ResetPopups() = 0;
    virtual void OnCollectedCardClicked(std::uint32_t cardID) = 0;
};

struct ISocialLeaderboardScreenView : virtual IScreenView {
    virtual void UpdateGlobalLeaderboard() = 0;
};

struct IGachaRewardScreenView : virtual IScreenView {
    Event<> NextCardButtonPressed;
    virtual int NumberOfRewards() const = 0;
    /// Called for the first tap, which opens the bag.
    virtual void FirstTap() = 0;
    virtual void NextCard(int index) = 0;
    virtual void ResetAnimation() = 0;
};

/// A presenter that only defines the screen's id, and whether the bars of the front end are visible.
template <class TView, class TModel, FrontEndScreenType TScreen, bool THasBars>
class PlainFrontEndPresenter : public FrontEndScreenPresenter<TView, TModel> {
public:
    PlainFrontEndPresenter(Ref<TView> view, FrontEndSection& section, std::string name)
        : FrontEndScreenPresenter<TView, TModel>(std::move(view), section, std::move(name)) {}
    int ScreenID() const override { return static_cast<int>(TScreen); }
    bool ShowTopConsumablesBar() const override { return THasBars; }
    bool ShowBottomNavigationBar() const override { return THasBars; }
};

struct ShopScreenPresenter final : PlainFrontEndPresenter<IShopScreenView, ShopScreenModel, FrontEndScreenType::Shop, true> {
    ShopScreenPresenter(Ref<IShopScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "ShopScreenPresenter") {}
};
struct SocialLeaderboardScreenPresenter final
    : PlainFrontEndPresenter<ISocialLeaderboardScreenView, SocialLeaderboardScreenModel, FrontEndScreenType::SocialLeaderboard, true> {
    SocialLeaderboardScreenPresenter(Ref<ISocialLeaderboardScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "SocialLeaderboardScreenPresenter") {}
};
struct LeagueRewardScreenPresenter final
    : PlainFrontEndPresenter<ILeagueRewardScreenView, LeagueRewardScreenModel, FrontEndScreenType::LeagueReward, false> {
    LeagueRewardScreenPresenter(Ref<ILeagueRewardScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "LeagueRewardScreenPresenter") {}
    bool IsBackEnabled() const override { return false; } // the player may still have to open a kit bag afterwards
};
struct LeagueRevealScreenPresenter final
    : PlainFrontEndPresenter<ILeagueRevealScreenView, LeagueRevealScreenModel, FrontEndScreenType::LeagueReveal, false> {
    LeagueRevealScreenPresenter(Ref<ILeagueRevealScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "LeagueRevealScreenPresenter") {}
    bool IsBackEnabled() const override { return false; } // this screen is shown only once, so the player shouldn't skip it
};

class InventoryScreenPresenter final
    : public PlainFrontEndPresenter<IInventoryScreenView, InventoryScreenModel, FrontEndScreenType::CardInventory, true> {
public:
    InventoryScreenPresenter(Ref<IInventoryScreenView> view, FrontEndSection& section);

    /// True: a pop-up with a card's details is open. The back key then closes the pop-up, not the screen.
    bool PopupIsOpen = false;
    void ResetPopups() { View->ResetPopups(); }

private:
    void EnteredScreen() override;
};

/// Shows the contents of opened kit bags, one item per tap. Used for three screens: for normal bags, for a campaign's bags, and for an event's bags.
class GachaRewardsScreenPresenter final : public FrontEndScreenPresenter<IGachaRewardScreenView, GachaRewardsScreenModel> {
public:
    GachaRewardsScreenPresenter(Ref<IGachaRewardScreenView> view, FrontEndSection& section, FrontEndScreenType screenType)
        : FrontEndScreenPresenter(std::move(view), section, "GachaRewardsScreenPresenter"), _screenType(screenType) {}

    int ScreenID() const override { return static_cast<int>(_screenType); }
    bool IsBackEnabled() const override { return false; }

private:
    void PostLoad() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void nextButtonPressed();

    const FrontEndScreenType _screenType;
    int _currentRewardIndex = 0;
    bool _hasStartedAnimation = false;
    std::size_t _bagsShown = 0, _rewardsShown = 0; // how many entries of the model's queues belong to the current visit
};

}
