/*
 * Declares the main menu's layout and its view. The layout ties each part of the screen to a name,
 * and the view hands some of these parts to helper views for the event bar, the offers and the kit
 * bags, while it fills the profile and the free rewards itself. The helpers are created when the
 * screen has loaded and are then told about each visit as needed. The overrides are private, so
 * they are reached through the base classes.
 */
#pragma once
#include "generated/assets/asset_keys.h"
#include "logic/screens/menu/menu_presenters.h"
#include "view/screens/menu/gacha_screen_view.h"
#include "view/screens/menu/main_menu_bundle_offers_view.h"
#include "view/screens/menu/main_menu_event_bar_view.h"
#include "view/screens/menu/onboarding_menu_screen_view.h"
#include "view/screens/screen_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

namespace View {

// A declaration is enough for the `Ref` below; the source file includes the full class.
class MainMenuPostGameHandler;

struct MainMenuScreenLayout : Engine::Layout {
    Field<Button> PlayButton{this, "PlayButton"};
    Field<MainMenuEventBarLayout> EventBar{this, "EventBar"};
    Field<MainMenuBundleOffersLayout> Offers{this, "Offers"};
    Field<Button> MainPlayerProfileButton{this, "MainPlayerProfileButton"};
    Field<Text> MainPlayerNameText{this, "MainPlayerNameText"};
    Field<Image> MainPlayerAvatarImage{this, "MainPlayerAvatarImage"}, MainPlayerFlagImage{this, "MainPlayerFlagImage"};
    /// The kit bags.
    Field<GachaLayout> GachaParent{this, "GachaParent"};
    Field<Button> FreeRewardsButton{this, "FreeRewardsButton"};
    Field<Engine::SceneObject> FreeRewardsNotifObject{this, "FreeRewardsNotifObject"};
    Field<Text> FreeRewardsNotifText{this, "FreeRewardsNotifText"}, FreeRewardsRefreshTimeText{this, "FreeRewardsRefreshTimeText"};
    // Optional, unlike the other fields, so a layout without tips is accepted.
    Field<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};
};

/// The main menu, to which the player normally returns after a match.
class MainMenuScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::MainMenuScreenModel>, public Logic::IMainMenuScreenView {
public:
    explicit MainMenuScreenView(Logic::FrontEndSection& section);

    // Dereferences a pointer that `PostLoad` sets, so it must not be called before the screen has
    // loaded.
    MainMenuEventBarView& EventBar() const { return *_eventBar; }

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::MainMenu; }
    void CreatePhysicals() override;
    void PostLoad() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void Update() override;
    /// Shows an offer from time to time, if nothing else is shown.
    void showOffers();
    void setShown(bool isShown);
    void showProfile();
    void showFreeRewards();

    // This and the next three are null until `PostLoad` creates them.
    Ref<MainMenuPostGameHandler> _postGame;
    Ref<MainMenuEventBarView> _eventBar;
    Ref<MainMenuBundleOffersView> _offers;
    Ref<GachaScreenView> _bags;
    /// Null if the player had already completed the tutorial when the menu was created.
    Ref<OnBoardingMenuScreenView> _lessons;
};

}
