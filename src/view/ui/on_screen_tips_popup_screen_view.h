#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "view/core/wendrock_scope.h"
#include "view/ui/ui_animation.h"

namespace View {

struct OnScreenTipsPopupLayout final : Engine::Layout {
    /// The tip's name in analytics events.
    Field<std::string> TipAnalyticName{this, "TipAnalyticName", std::string("Default")};
    Field<Engine::Button> tipPopupButton{this, "tipPopupButton"};
    Field<Engine::SceneObject> tipPopupObject{this, "tipPopupObject"};
    Field<UIAnimation> openingAnimation{this, "openingAnimation"};
    Field<Engine::Text> tipHeadingText{this, "tipHeadingText", Engine::Optional}, tipText{this, "tipText", Engine::Optional};
};

/// A bubble with an explanation, opened by its own button. The next touch or the back key closes it.
class OnScreenTipsPopupScreenView final : public WendrockPhysical {
public:
    /// Uses a tip that is part of a screen's template. Deleting this view doesn't destroy the tip's scene object.
    OnScreenTipsPopupScreenView(OnScreenTipsPopupLayout& layout, Tech::Scope& scope)
        : WendrockPhysical(scope, layout.Object(), true, "OnScreenTips Popup ScreenView"), _layout(layout.Self(&layout)) {}

    void SetPopupActive(bool active);
    /// True if the tip is open, and the next touch closes it.
    bool IsActive() const { return _isActive; }

    void Update() override;

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    void open();
    void close();

    const Engine::Handle<OnScreenTipsPopupLayout> _layout;
    /// Runs while the tip opens or closes.
    Tech::Link<Tech::Timer> _step;
    bool _isActive = false;
    Engine::Ref<void> _backKey;
};

/// Creates a view for each tip of a screen's template. `owner` owns the views.
void AddTips(Tech::Transient& owner, Tech::Scope& scope, const std::vector<Engine::Handle<OnScreenTipsPopupLayout>>& tips);

}
