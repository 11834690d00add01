#pragma once
// The bars that several screens of the front end share.
#include "logic/screens/models/bottom_navigation_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct TopConsumablesScreenModel : EmptyScreenModel {
    /// The amounts that the bar has last shown; nullopt if it hasn't been shown yet. After a match, the bar counts up from these amounts.
    std::optional<std::int64_t> ShownCoins, ShownGems;
};

struct ITopConsumablesScreenView : virtual IScreenView {
    Event<> GotoSoftShopButtonPressed, GotoHardShopButtonPressed, SettingsButtonPressed;
};

/// The bar with the player's coins, gems and trophies, and with buttons for the shop and the settings.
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

/// The bar with the buttons for the main screens.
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
