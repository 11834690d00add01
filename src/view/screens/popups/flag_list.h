#pragma once
#include "engine/ui/image.h"
#include "view/core/wendrock_scope.h"

namespace View {

/// Every flag that the game knows, to choose from.
class FlagListScreenView final : public WendrockPhysical {
public:
    using WendrockPhysical::WendrockPhysical;

    Engine::Event<> FlagChanged;
    /// Also after a choice.
    Engine::Event<> Close;

    void SetFlagListActive(bool active);

protected:
    Tech::AssetKey TemplateKey() const override;
    void PostInstantiate() override;

private:
    void setupAllFlags(const Engine::SceneObject& content, const Engine::Image& sample);
    void selectFlag(const std::string& code);
};

/// What the pop-up around it needs.
struct FlagListScreenPresenter final : Engine::Listener {
    explicit FlagListScreenPresenter(Engine::Ref<FlagListScreenView> view) : View(std::move(view)) {
        On(View->FlagChanged, [this] { FlagChanged.Raise(); });
        On(View->Close, [this] { Close.Raise(); });
    }
    const Engine::Ref<FlagListScreenView> View;
    Engine::Event<> FlagChanged, Close;
    void InstantiateViews() { View->Instantiate(); }
    void ActivateFlagList() { View->SetFlagListActive(true); }
    void HideFlagList() { View->SetFlagListActive(false); }
};

}
