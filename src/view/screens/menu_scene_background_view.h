#pragma once
#include "engine/ui/backdrop.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/menu_background_presenter.h"
#include "view/screens/screen_view.h"

namespace View {

struct ScreenGround final : Engine::Fields {
    Engine::Field<Logic::FrontEndScreenType> Screen{this, "Screen"};
    Engine::Field<std::string> Picture{this, "Picture"};
};

struct MenuScreenBackgroundLayout final : Engine::Layout {
    Engine::Field<Engine::SceneObject> backupBackgroundObject{this, "backupBackgroundObject"};
    Engine::Field<Engine::Backdrop> loadedBackgroundImage{this, "loadedBackgroundImage"};
    Engine::Field<std::vector<ScreenGround>> Grounds{this, "Grounds"}; // for screens with a background of their own
};

/// The background of the menu screens: built-in images, or one downloaded image for all screens, which is cached on the device. The remote tables can
/// contain its web address.
class MenuSceneBackgroundView final : public SectionScreenView<Logic::FrontEndSection, Logic::MenuBackgroundScreenModel>,
                                      public Logic::IMenuBackgroundScreenView {
public:
    /// A folder in the data folder. It contains at most one file.
    static constexpr const char* CacheFolder = "Backgrounds";

    explicit MenuSceneBackgroundView(Logic::FrontEndSection& section) : SectionScreenView(section, "MenuSceneBackgroundView") {}

    void ActivateMenuBackground(bool active) override;

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::MenuSceneBackground; }
    /// Returns the root container, so that the background is drawn below all other screens.
    Engine::SceneObject ScreenParentContainer() const override { return GameGlobals::ScreenCanvas->RootScreensContainer; }
    void PostLoad() override;
    /// Returns false if the bytes aren't a usable image.
    bool show(const Engine::Bytes& picture);
    Routine downloadNewBackground();
    Routine suitScreen();

    Ref<Tech::Coroutine> _download;
    Engine::Handle<MenuScreenBackgroundLayout> _layout;
    bool _isActive = false, _isLoaded = false, _hasCovered = false;
};
}
