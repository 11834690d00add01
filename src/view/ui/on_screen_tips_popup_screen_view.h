#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "view/core/wendrock_scope.h"
#include "view/ui/ui_animation.h"

namespace View {

struct OnScreenTipsPopupLayout final : Engine::Layout {
    /// What analytics call it.
    Field<std::string> TipAnalyticName{this, "TipAnalyticName", std::string("Default")};
    Field<Engine::Button> tipPopupButton{this, "tipPopupButton"};
    Field<Engine::SceneObject> tipPopupObject{this, "tipPopupObject"};
    Field<UIAnimation> openingAnimation{this, "openingAnimation"};
    Field<Engine::Text> tipHeadingText{this, "tipHeadingText", Engine::Optional}, tipText{this, "tipText", Engine::Optional};
};

/// A bubble that explains something, behind a button of its own. The next touch anywhere closes it, and so does the back key.
class OnScreenTipsPopupScreenView final : public WendrockPhysical {
public:
    /// On a tip of a screen's template, which keeps its object.
    OnScreenTipsPopupScreenView(OnScreenTipsPopupLayout& layout, Tech::Scope& scope)
        : WendrockPhysical(scope, layout.Object(), true, "OnScreenTips Popup ScreenView"), _layout(layout.Self(&layout)) {}

    void SetPopupActive(bool active);
    /// It is open, and waits for the touch that closes it.
    bool IsActive() const { return _isActive; }

    void Update() override;

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    void open();
    void close();

    const Engine::Handle<OnScreenTipsPopupLayout> _layout;
    /// Until it counts as open, or is gone again.
    Tech::Link<Tech::Timer> _step;
    bool _isActive = false;
    Engine::Ref<void> _backKey;
};

/// One for each tip of a screen's template; they go with their owner.
void AddTips(Tech::Transient& owner, Tech::Scope& scope, const std::vector<Engine::Handle<OnScreenTipsPopupLayout>>& tips);

}
