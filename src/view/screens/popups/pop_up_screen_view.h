#pragma once
#include "engine/ui/button.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "view/screens/screen_view.h"

namespace View {

using PopUpKey = Generated::_Assets::_Menus::PopUps;

/// Base class of the views of all pop-ups in `PopUps`. Pop-ups are drawn above the screens. Directly below the top pop-up is the blocker, a
/// transparent grey layer that blocks touches on everything below.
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
    /// Called when the pop-up appears or disappears. `PopUpActivating` also when an open pop-up is brought to the front.
    virtual void PopUpActivating();
    virtual void PopUpDeactivating() {}
    /// Plays the sound of a close button.
    void PlayButtonSound();
    /// The button closes the pop-up, with the sound of a close button.
    void closeWith(Engine::Button& button);

private:
    /// Moves the blocker directly below the top pop-up. Hides the blocker if no pop-up is shown.
    static void placeBlocker();

    const Tech::AssetKey _templateKey;
    bool _isShown = false;
    static inline Engine::SceneObject _blocker;             // shared by all pop-ups, created when the first pop-up loads
    static inline std::vector<Engine::SceneObject> _shown; // all visible pop-ups; the last one is drawn above the others
};

}
