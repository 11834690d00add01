/*
 * Shows and hides pop-ups and keeps one blocker below the top one. Loading makes sure that the
 * blocker exists; after that, each `SetActive` updates the list of visible pop-ups, calls the
 * matching hook and moves the blocker. List and blocker are static, so a change through one view
 * affects all the others.
 */
#include "view/screens/popups/pop_up_screen_view.h"
#include "engine/scene/scenes.h"
#include "engine/ui/image.h"
#include "view/core/audio_manager.h"

namespace View {

using Engine::SceneObject;

Routine PopUpScreenView::LoadAllContent() {
    co_await ScreenView::LoadAllContent();
    if (_blocker.Exists()) co_return;
    _blocker = Engine::Scenes::Create("Pop Up Blocker", ScreenParentContainer());
    ScreenCanvas::SetRectFullScreen(_blocker);
    _blocker.Add<Engine::Image>()->SetTint(PopUpBlockerColour);
    _blocker.SetActive(false);
}

void PopUpScreenView::SetActive(bool active) {
    ScreenView::SetActive(active);
    // Taking this pop-up out before it is added again keeps it in the list once and moves it to
    // the end when it is brought to the front. Destroyed objects are dropped as well.
    std::erase_if(_shown, [this](const SceneObject& one) { return !one.Exists() || one == RootSceneObject; });
    if (active) {
        _shown.push_back(RootSceneObject);
        PopUpActivating();
    } else if (_isShown) {
        PopUpDeactivating();
    }
    _isShown = active;
    placeBlocker();
}

void PopUpScreenView::placeBlocker() {
    if (!_blocker.Exists()) return;
    _blocker.SetActive(!_shown.empty());
    if (_shown.empty()) return;
    const int front = _shown.back().SiblingIndex();
    // Moving an object shifts those in between. Blocker at 2, pop-up at 5: without the blocker the
    // pop-up slides to 4, so the blocker goes to 4 and the pop-up returns to 5. Blocker at 5,
    // pop-up at 2: the blocker takes 2 and pushes the pop-up to 3.
    _blocker.SetSiblingIndex(_blocker.SiblingIndex() < front ? front - 1 : front);
}

void PopUpScreenView::SetToFront() { RootSceneObject.SetSiblingIndex(std::numeric_limits<int>::max()); }

void PopUpScreenView::PopUpActivating() {
    if (GameGlobals::AudioManager) GameGlobals::AudioManager->PlayOneShotAudioAsync(AudioKey::ui_popup_open, *this);
}

void PopUpScreenView::PlayButtonSound() {
    if (!GameGlobals::AudioManager) return;
    const auto scope = AudioManager::SectionScope();
    // Tied to the section if there is one, because this view is usually about to close.
    GameGlobals::AudioManager->PlayOneShotAudioAsync(AudioKey::ui_button_back_01, scope ? *scope : *this);
}

void PopUpScreenView::closeWith(Engine::Button& button) {
    On(button.Clicked, [this] {
        PlayButtonSound();
        Dismissed.Raise();
    });
}

}
