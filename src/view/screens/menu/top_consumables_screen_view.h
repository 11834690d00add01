/*
 * Declares the layout and the view of the bar with the player's trophies, soft and hard currency
 * and the settings button. Each layout field is bound to a part by the name in its initialiser.
 * The view overrides the hooks for loading, entering and input, and is placed in the container for
 * common screens, not among the ordinary ones.
 */
#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/menu/bar_presenters.h"
#include "view/screens/screen_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

namespace View {

struct TopConsumablesScreenLayout : Engine::Layout {
    Engine::Field<Engine::Text> MainTrophyCountText{this, "MainTrophyCountText"};
    Engine::Field<Engine::Text> SoftCurrencyText{this, "SoftCurrencyText"}, SoftCurrencyEarnedText{this, "SoftCurrencyEarnedText"};
    Engine::Field<Engine::Button> SoftCurrencyButton{this, "SoftCurrencyButton"};
    Engine::Field<Engine::Text> HardCurrencyText{this, "HardCurrencyText"}, HardCurrencyEarnedText{this, "HardCurrencyEarnedText"};
    Engine::Field<Engine::Button> HardCurrencyButton{this, "HardCurrencyButton"};
    Engine::Field<Engine::Button> SettingsButton{this, "SettingsButton"};
    // Optional, unlike the other fields: code that uses the tips must allow for a layout without
    // them.
    Engine::Field<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};
};

class TopConsumablesScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::TopConsumablesScreenModel>,
                                       public Logic::ITopConsumablesScreenView {
public:
    explicit TopConsumablesScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "Top Consumables") {}

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::TopConsumablesScreen; }
    Engine::SceneObject ScreenParentContainer() const override { return GameGlobals::ScreenCanvas->CommonScreensContainer; }
    void PostLoad() override;
    void EnteredScreen() override;
    void HandleInput() override;
    // Not tied to one currency, since the texts are passed in. `shown` can be empty, which differs
    // from an amount of 0, and is a reference, so that the caller's value can be updated.
    void show(Engine::Text& text, Engine::Text& earned, std::optional<std::int64_t>& shown, std::int64_t amount);

    double _holdsUntil = 0; // uptime in seconds; until then, the old amounts of coins and gems stay visible
};

}
