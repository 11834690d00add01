#pragma once
#include "engine/ui/image.h"
#include "view/core/wendrock_scope.h"

namespace View {

/// The list of all flags, from which the player chooses one.
class FlagListScreenView final : public WendrockPhysical {
public:
    using WendrockPhysical::WendrockPhysical;

    Engine::Event<> FlagChanged;
    /// Raised when the list closes, also after the player has chosen a flag.
    Engine::Event<> Close;

    void SetFlagListActive(bool active);

protected:
    Tech::AssetKey TemplateKey() const override;
    void PostInstantiate() override;

private:
    void setupAllFlags(const Engine::SceneObject& content, const Engine::Image& sample);
    void selectFlag(const std::string& code);
};

/// Connects the list with the pop-up that contains it.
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
