/*
 * Connects the buttons of the two shared bars to screens of the front end. Where a target screen
 * needs to know what to show, the handler first writes this to the screen's model and then starts
 * the transition. The league button also depends on a saved flag, which decides between the reveal
 * and the leaderboard.
 */
#include "logic/screens/menu/bar_presenters.h"
#include "framework/services/ad_manager.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

TopConsumablesScreenPresenter::TopConsumablesScreenPresenter(Ref<ITopConsumablesScreenView> view, FrontEndSection& section)
    : OrvaneScreenPresenter(std::move(view), section, "TopConsumablesScreenPresenter") {
    On(View->GotoSoftShopButtonPressed, [this] { goToShop(ShopItemType::SoftCurrency); });
    On(View->GotoHardShopButtonPressed, [this] { goToShop(ShopItemType::HardCurrency); });
    On(View->SettingsButtonPressed, [this] { goTo(FrontEndScreenType::Settings); });
}

void TopConsumablesScreenPresenter::goTo(FrontEndScreenType screen) {
    // Closes an open popup first, so that it doesn't stay in front of the new screen.
    Globals::PopUps->DismissCurrentPopup();
    Section->TransitionToScreen(screen);
}

void TopConsumablesScreenPresenter::goToShop(ShopItemType items) {
    // Must precede the transition, so that the shop already finds the requested items in its model
    // when it opens.
    Globals::ScreenModels->GetDataModel<ShopScreenModel>()->GotoShopItems(items);
    goTo(FrontEndScreenType::Shop);
}

BottomNavigationScreenPresenter::BottomNavigationScreenPresenter(Ref<IBottomNavigationScreenView> view, FrontEndSection& section)
    : OrvaneScreenPresenter(std::move(view), section, "BottomNavigationScreenPresenter") {
    On(View->HomeButtonPressed, &BottomNavigationScreenPresenter::goHome);
    On(View->SocialButtonPressed, &BottomNavigationScreenPresenter::goToLeague);
    On(View->StoreButtonPressed, [this] {
        // Replaces an index that an earlier visit may have left in the shared model.
        Globals::ScreenModels->GetDataModel<ShopScreenModel>()->GoToBundleShopIndex = 0;
        Section->TransitionToScreen(FrontEndScreenType::Shop);
    });
    On(View->ProfileButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::PlayerProfileDisplay); });
    On(View->CardsButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::CardInventory); });
}

void BottomNavigationScreenPresenter::PostLoad() {
    OrvaneScreenPresenter::PostLoad();
    // Gives the bar a selected button from the start; later calls of `DisplayForScreen` move the
    // selection.
    DisplayForScreen(FrontEndScreenType::MainMenu);
}

void BottomNavigationScreenPresenter::goHome() {
    Section->TransitionToScreen(FrontEndScreenType::MainMenu);
    Globals::AdsManager->ShowInterstital(AdPlacementUtility::GetPlacmentString(AdPlacementTypes::DisplayAdvertising), true,
                                         OrvaneFramework::DisplayAdTypes::FromMenuChange);
}

/// Opens the league screen. The first time, opens a screen that reveals the player's league instead.
void BottomNavigationScreenPresenter::goToLeague() {
    // The flag is set before the transition, so the next press leads to the leaderboard. The save
    // is only started here, and the transition doesn't wait for it.
    const auto device = ThisPhone();
    if (device->HasSeenLeagueReveal) return void(Section->TransitionToScreen(FrontEndScreenType::SocialLeaderboard));
    device->HasSeenLeagueReveal = true;
    Globals::LocalPlayerData->SaveAsync();
    Section->TransitionToScreen(FrontEndScreenType::LeagueReveal);
}

}
