#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/menu/bar_presenters.h"
#include "view/screens/screen_view.h"

namespace View {

struct BottomNavigationScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    using Mark = Part<Engine::SceneObject>;

    Part<Engine::Button> HomeButton{this, "HomeButton"}, SocialButton{this, "SocialButton"}, StoreButton{this, "StoreButton"},
        ProfileButton{this, "ProfileButton"}, CardsButton{this, "CardsButton"};
    // Highlight the current tab.
    Mark HomeButtonSelectedObject{this, "HomeButtonSelectedObject"}, SocialButtonSelectedObject{this, "SocialButtonSelectedObject"},
        StoreButtonSelectedObject{this, "StoreButtonSelectedObject"}, ProfileButtonSelectedObject{this, "ProfileButtonSelectedObject"},
        CardsButtonSelectedObject{this, "CardsButtonSelectedObject"};
    // Badges that show new offers, new cards and other news.
    Mark SocialButtonIndicator{this, "SocialButtonIndicator"}, StoreNewOfferNotifObject{this, "StoreNewOfferNotifObject"};
    Part<Engine::Text> StoreNewOfferCounter{this, "StoreNewOfferCounter"};
    Mark CardsNewCardTextObject{this, "CardsNewCardTextObject"};
    Mark CardsUpgradeCardNotifObject{this, "CardsUpgradeCardNotifObject"};
    Part<Engine::Text> CardsUpgradeCardCounter{this, "CardsUpgradeCardCounter"};
};

class BottomNavigationScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::BottomNavigationScreenModel>,
                                         public Logic::IBottomNavigationScreenView {
public:
    explicit BottomNavigationScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "Bottom Navigation") {}

    void SetSelectedButtonForNavigation(Logic::FrontEndScreenType screenType) override;
    /// Does nothing. The base class would end all fade-outs. This bar reappears when a panel of the current screen closes, and that panel must still
    /// fade out.
    void EnteredScreen() override {}

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::BottomNavigationButtons; }
    Engine::SceneObject ScreenParentContainer() const override { return GameGlobals::ScreenCanvas->CommonScreensContainer; }
    void PostLoad() override;
    /// Updates the badges.
    void HandleInput() override;
};

}
