#include "view/screens/menu/settings_overlays.h"
#include "generated/assets/asset_keys.h"
#include "logic/core/back_button_handler.h"
#include "logic/core/globals.h"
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
}

void DisclaimerScreenPresenter::DisclaimerSetActive(bool active) {
    _view->SetActive(active);
    if (!active) return giveBackKey();
    if (_backKey) return;
    Globals::BackButtonHandler->SetEventOnly(true);
    _backKey = On(Globals::BackButtonHandler->OnBackButtonPressed, [this] { DisclaimerSetActive(false); });
}

/// Also when something else takes the player away from here: the key must never stay with a notice that is gone.
void DisclaimerScreenPresenter::giveBackKey() {
    const auto held = std::exchange(_backKey, nullptr);
    if (!held || !Globals::BackButtonHandler) return;
    Globals::BackButtonHandler->OnBackButtonPressed.Remove(held);
    Globals::BackButtonHandler->SetEventOnly(false);
}

}
