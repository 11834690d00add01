#pragma once
// What the settings lay over themselves: who made the game and what it is made of, and the legal notice.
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
    /// It is gone already.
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

/// The phone's back key leaves the settings while these show.
class CreditsScreenPresenter final : public Engine::Listener {
public:
    explicit CreditsScreenPresenter(Engine::Ref<CreditsScreenView> view);
    void InstantiateViews() { _view->Instantiate(); }
    void SetParent(const Engine::SceneObject& parent) { _view->SetParent(parent, false); }
    void CreditsSetActive(bool active) { _view->SetActive(active); }

private:
    const Engine::Ref<CreditsScreenView> _view;
};

/// Takes the phone's back key for itself while it shows.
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
