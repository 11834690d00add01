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
    Engine::Field<std::vector<ScreenGround>> Grounds{this, "Grounds"}; // of screens that don't have the menu's
};

/// Each screen's own ground at its own hour, or a picture whose address the remote tables give. That is downloaded once and kept on the device.
class MenuSceneBackgroundView final : public SectionScreenView<Logic::FrontEndSection, Logic::MenuBackgroundScreenModel>,
                                      public Logic::IMenuBackgroundScreenView {
public:
    /// In the data folder. It holds one file.
    static constexpr const char* CacheFolder = "Backgrounds";

    explicit MenuSceneBackgroundView(Logic::FrontEndSection& section) : SectionScreenView(section, "MenuSceneBackgroundView") {}

    void ActivateMenuBackground(bool active) override;

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::MenuSceneBackground; }
    /// Behind all screens, while other common ones lie above them.
    Engine::SceneObject ScreenParentContainer() const override { return GameGlobals::ScreenCanvas->RootScreensContainer; }
    void PostLoad() override;
    /// False for bytes that are no picture.
    bool show(const Engine::Bytes& picture);
    Routine downloadNewBackground();
    Routine suitScreen();

    Ref<Tech::Coroutine> _download;
    Engine::Handle<MenuScreenBackgroundLayout> _layout;
    bool _isActive = false, _isLoaded = false, _hasCovered = false;
};
}
