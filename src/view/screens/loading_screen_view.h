#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/screens/loading_screen_presenter.h"
#include "view/screens/screen_view.h"

namespace View {

struct LoadingScreenLayout : Engine::Layout {
    Engine::Field<Engine::Text> Text{this, "Text"};
    Engine::Field<Engine::SceneObject> TextShadowObject{this, "TextShadowObject"};
    Engine::Field<Engine::SceneObject> Spinner{this, "Spinner"};
    Engine::Field<Engine::SceneObject> LoadingBar{this, "LoadingBar"};
    Engine::Field<Engine::Image> LoadingBarFillImage{this, "LoadingBarFillImage"};
    Engine::Field<Engine::Image> LoadingBarFillMask{this, "LoadingBarFillMask"};
    Engine::Field<Engine::SceneObject> TipTextPanel{this, "TipTextPanel"};
    Engine::Field<Engine::Text> TipText{this, "TipText"};
    Engine::Field<Engine::Text> LoadPercentage{this, "LoadPercentage"};
};

/// The loading screen. It is an object of the first scene, so that it is visible before anything has loaded.
class LoadingScreenView final : public ScreenView<Logic::LoadingScreenModel>, public Logic::ILoadingSceenView {
public:
    explicit LoadingScreenView(Engine::SceneObject sceneObject);

    bool IsShowingProgressBar() const override { return _isShowingProgressBar; }
    void ShowLoadingSpinner(const std::string& text) override;
    void ShowLoadingProgress(const std::string& text, const Ref<Tech::Barrier>& barrier) override;
    void ShowLoadingProgress(const std::string& text, float progress) override;
    void SetTipText() override;
    void ShowTips() override;

private:
    Tech::AssetKey TemplateKey() const override { return {}; }
    Engine::SceneObject PhysicalSceneObject() const override { return _sceneObject; }
    bool SetInActiveAtEndOfLoad() const override { return false; }
    void setText(const std::string& text);
    void showBar();
    void fill(float share);
    Routine follow(Ref<Tech::Barrier> barrier);
    /// False until the save has loaded, and until a new player's first match is over, because tips would distract him from the lessons.
    static bool mayShowTips();

    const Engine::SceneObject _sceneObject;
    LoadingScreenLayout& _layout;
    bool _isShowingProgressBar = false;
    int _lastTipIndex = -1;
};

}
