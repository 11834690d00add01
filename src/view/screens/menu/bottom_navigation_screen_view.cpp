/*
 * Runs the tab bar of the front end. Clicks on the tabs pass one common filter and then raise the
 * tab's event, so the view itself doesn't change screens. The highlight is set from outside
 * through `SetSelectedButtonForNavigation`. The badges are recomputed from the saved data whenever
 * `HandleInput` runs, so they need no notification of changes.
 */
#include "view/screens/menu/bottom_navigation_screen_view.h"
#include "engine/core/clock.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/shop/card_sale.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::FrontEndScreenType;

static const Engine::Layouts::For<BottomNavigationScreenLayout> bar("Menus/BottomNavigationButtons");
static const BuiltScreen builtBottomNavigation(Logic::CommonScreenType::BottomNavigation,
                                               Pair<Logic::BottomNavigationScreenPresenter, BottomNavigationScreenView>);

void BottomNavigationScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<BottomNavigationScreenLayout>();
    // `pressed` is captured by reference, so the event must live as long as the click handler; the
    // events passed below are members of this view.
    const auto press = [this](const Engine::Field<Engine::Button>& tab, Event<>& pressed) {
        On(tab->Clicked, [this, &pressed] {
            // The model's flag locks the bar from outside, for example while the campaign screen
            // awards a bag. An ignored press makes no sound.
            if (Model->DisableBottomNavigationButtons || !Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete()) return;
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            pressed.Raise();
        });
    };
    press(parts.HomeButton, HomeButtonPressed);
    press(parts.SocialButton, SocialButtonPressed);
    press(parts.StoreButton, StoreButtonPressed);
    press(parts.ProfileButton, ProfileButtonPressed);
    press(parts.CardsButton, CardsButtonPressed);
    // Listens to the filtered event instead of the click, so an ignored press doesn't hide the
    // text about new cards.
    On(CardsButtonPressed, [this] { Model->NewCardTextShown = true; });
}

void BottomNavigationScreenView::SetSelectedButtonForNavigation(FrontEndScreenType screenType) {
    if (!HasLoaded()) return;
    const auto& parts = layout<BottomNavigationScreenLayout>();
    using enum FrontEndScreenType;
    parts.HomeButtonSelectedObject->SetActive(screenType == MainMenu);
    // The league reveal belongs to the social tab. Screens without a tab, such as the campaign,
    // clear all highlights.
    parts.SocialButtonSelectedObject->SetActive(screenType == SocialLeaderboard || screenType == LeagueReveal);
    parts.StoreButtonSelectedObject->SetActive(screenType == Shop);
    parts.ProfileButtonSelectedObject->SetActive(screenType == PlayerProfileDisplay);
    parts.CardsButtonSelectedObject->SetActive(screenType == CardInventory);
}

void BottomNavigationScreenView::HandleInput() {
    const auto& parts = layout<BottomNavigationScreenLayout>();
    parts.SocialButtonIndicator->SetActive(!Logic::ThisPhone()->HasSeenLeagueReveal);

    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    // Must come before the offers are counted, because the count depends on `HasShopReset`.
    if (shop->ResetTime < Engine::Clock::LocalNow()) shop->Reset();
    const auto newOffers = shop->HasShopReset ? Logic::CardSale::OfToday().size() : 0;
    parts.StoreNewOfferNotifObject->SetActive(newOffers > 0);
    parts.StoreNewOfferCounter->SetValue(std::to_string(newOffers));

    const auto cards = Logic::Saved<Logic::CardsDataModel>();
    // Opening the cards tab hides only this text; the counter below ignores `NewCardTextShown`.
    parts.CardsNewCardTextObject->SetActive(!Model->NewCardTextShown && cards->GetNumberOfCardsThatAreNew() > 0);
    const int worthALook = cards->GetNumberOfCardsThatCanBeUpgradedOrNew();
    parts.CardsUpgradeCardNotifObject->SetActive(worthALook > 0);
    parts.CardsUpgradeCardCounter->SetValue(std::to_string(worthALook));
}

}
