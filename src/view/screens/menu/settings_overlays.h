#pragma once
// Overlays of the settings screen: the credits and the legal notice.
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "view/core/wendrock_scope.h"

namespace View {

struct SettingsOverlayLayout : Engine::Layout {
    Engine::Field<Engine::Button> BackButton{this, "BackButton"};
};
struct CreditsScreenLayout final : SettingsOverlayLayout {};
struct DisclaimerScreenLayout final : SettingsOverlayLayout {};

class SettingsOverlayView : public WendrockPhysical {
public:
    using WendrockPhysical::WendrockPhysical;
    /// Raised after the overlay's own back button has hidden it.
    Engine::Event<> BackButtonPressed;

private:
    void PostInstantiate() override;
};

class CreditsScreenView final : public SettingsOverlayView {
public:
    using SettingsOverlayView::SettingsOverlayView;

private:
    Tech::AssetKey TemplateKey() const override;
};

class DisclaimerScreenView final : public SettingsOverlayView {
public:
    using SettingsOverlayView::SettingsOverlayView;

private:
    Tech::AssetKey TemplateKey() const override;
};

/// Shows the credits in the settings. Meanwhile, the phone's back key leaves the settings.
class CreditsScreenPresenter final : public Engine::Listener {
public:
    explicit CreditsScreenPresenter(Engine::Ref<CreditsScreenView> view);
    void InstantiateViews() { _view->Instantiate(); }
    void SetParent(const Engine::SceneObject& parent) { _view->SetParent(parent, false); }
    void CreditsSetActive(bool active) { _view->SetActive(active); }

private:
    const Engine::Ref<CreditsScreenView> _view;
};

/// While the notice is shown, the phone's back key closes only the notice.
class DisclaimerScreenPresenter final : public Engine::Listener {
public:
    explicit DisclaimerScreenPresenter(Engine::Ref<DisclaimerScreenView> view);
    void InstantiateViews() { _view->Instantiate(); }
    void SetParent(const Engine::SceneObject& parent) { _view->SetParent(parent, false); }
    void DisclaimerSetActive(bool active);

private:
    const Engine::Ref<DisclaimerScreenView> _view;
    Engine::Ref<void> _backKey;
};

}
