#pragma once
#include "generated/assets/asset_keys.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "view/screens/screen_view.h"

namespace View {

using PopUpKey = Generated::_Assets::_Menus::PopUps;

/// Base of all that show pop-ups. They lie in a layer of their own above the screens, before a shade that keeps touches from what is behind.
class PopUpScreenView : public ScreenView<Logic::PopUpScreenModel>, public virtual Logic::IPopUpScreenView {
public:
    explicit PopUpScreenView(Tech::AssetKey templateKey) : ScreenView("PopUp Screen View"), _templateKey(templateKey) {}

    static constexpr Engine::Colour PopUpBlockerColour{0.33f, 0.33f, 0.33f, 0.33f};

    void SetActive(bool active) override;
    void SetToFront() override;

protected:
    Tech::AssetKey TemplateKey() const override { return _templateKey; }
    Engine::SceneObject ScreenParentContainer() const override { return GameGlobals::ScreenCanvas->PopUpScreensContainer; }
    Routine LoadAllContent() override;
    /// It appears, or goes.
    virtual void PopUpActivating();
    virtual void PopUpDeactivating() {}
    /// Of a button that closes.
    void PlayButtonSound();

private:
    /// Behind the pop-up that is in front of all.
    static void placeBlocker();

    const Tech::AssetKey _templateKey;
    bool _isShown = false;
    static inline Engine::SceneObject _blocker;             // shared, built by the first that loads
    static inline std::vector<Engine::SceneObject> _shown; // the one in front last
};

}
