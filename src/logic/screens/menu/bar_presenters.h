#pragma once
// The bars that stay while the front end's screens change.
#include "logic/screens/models/bottom_navigation_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct TopConsumablesScreenModel : EmptyScreenModel {
    /// What the player last saw there; none before the first time. After a match the bar counts on from them.
    std::optional<std::int64_t> ShownCoins, ShownGems;
};

struct ITopConsumablesScreenView : virtual IScreenView {
    Event<> GotoSoftShopButtonPressed, GotoHardShopButtonPressed, SettingsButtonPressed;
};

/// What the player has, and the ways to more of it.
class TopConsumablesScreenPresenter final : public OrvaneScreenPresenter<ITopConsumablesScreenView, TopConsumablesScreenModel, FrontEndSection> {
public:
    TopConsumablesScreenPresenter(Ref<ITopConsumablesScreenView> view, FrontEndSection& section);
    int ScreenID() const override { return static_cast<int>(CommonScreenType::TopConsumables); }

private:
    void goTo(FrontEndScreenType screen);
    void goToShop(ShopItemType items);
};

struct IBottomNavigationScreenView : virtual IScreenView {
    Event<> HomeButtonPressed, SocialButtonPressed, StoreButtonPressed, ProfileButtonPressed, CardsButtonPressed;
    virtual void SetSelectedButtonForNavigation(FrontEndScreenType screenType) = 0;
};

/// The tabs.
class BottomNavigationScreenPresenter final : public OrvaneScreenPresenter<IBottomNavigationScreenView, BottomNavigationScreenModel, FrontEndSection>,
                                              public IFrontEndBar {
public:
    BottomNavigationScreenPresenter(Ref<IBottomNavigationScreenView> view, FrontEndSection& section);
    int ScreenID() const override { return static_cast<int>(CommonScreenType::BottomNavigation); }
    void DisplayForScreen(FrontEndScreenType screenType) override { View->SetSelectedButtonForNavigation(screenType); }

private:
    void PostLoad() override;
    void goHome();
    void goToLeague();
};

}
