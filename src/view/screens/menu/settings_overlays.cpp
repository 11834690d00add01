/*
 * Both overlays share one closing path: the back button hides the view and raises an event, which
 * the overlay's presenter answers by setting its own state to hidden. The disclaimer's presenter
 * also holds a back key handle for as long as its notice is shown, so its state must be changed
 * through the presenter and not on the view alone.
 */
#include "view/screens/menu/settings_overlays.h"
#include "generated/assets/asset_keys.h"
#include "logic/core/globals.h"
#include "logic/screens/back_button_handler.h"
#include "view/core/audio_manager.h"
#include "view/core/layouts.h"

namespace View {

using Logic::Globals;

static const Engine::Layouts::For<CreditsScreenLayout> credits("Menus/CreditsScreen");
static const Engine::Layouts::For<DisclaimerScreenLayout> disclaimer("Menus/DisclaimerScreen");

Tech::AssetKey CreditsScreenView::TemplateKey() const { return Generated::_Assets::Menus::CreditsScreen; }
Tech::AssetKey DisclaimerScreenView::TemplateKey() const { return Generated::_Assets::Menus::DisclaimerScreen; }

void SettingsOverlayView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    On(LayoutOf<SettingsOverlayLayout>(SceneObject).BackButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_button_back_01);
        SetActive(false);
        BackButtonPressed.Raise();
    });
}

CreditsScreenPresenter::CreditsScreenPresenter(Engine::Ref<CreditsScreenView> view) : _view(std::move(view)) {
    On(_view->BackButtonPressed, [this] { CreditsSetActive(false); });
}

DisclaimerScreenPresenter::DisclaimerScreenPresenter(Engine::Ref<DisclaimerScreenView> view) : _view(std::move(view)) {
    On(_view->BackButtonPressed, [this] { DisclaimerSetActive(false); });
    On(_view->Deleted, [this] { _backKey.reset(); });
    On(Globals::BackButtonHandler->OnBackButtonPressed, [this] {
        // Without a held key the notice isn't shown, and the press is ignored here.
        if (_backKey) DisclaimerSetActive(false);
    });
}

void DisclaimerScreenPresenter::DisclaimerSetActive(bool active) {
    _view->SetActive(active);
    // Replacing the handle with null drops this presenter's hold on the key.
    _backKey = active ? Globals::BackButtonHandler->SetEventOnly() : nullptr;
}

}
