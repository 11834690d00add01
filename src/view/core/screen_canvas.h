#pragma once
#include "engine/ui/canvas.h"
#include "tech/flow/flow.h"

namespace View {

/// The one canvas over the 3D picture, and the layers in it. What is drawn above and touched first depends on the layer, not on the order in
/// which screens were loaded.
class ScreenCanvas : public Tech::Transient {
public:
    /// Around the canvas of the first scene.
    explicit ScreenCanvas(Engine::SceneObject canvasSceneObject);
    /// Makes its own.
    ScreenCanvas();

    Engine::Handle<Engine::Canvas> Canvas;
    Engine::SceneObject CanvasRect;
    /// Holds the two layers of screens.
    Engine::SceneObject RootScreensContainer;
    Engine::SceneObject DefaultScreensContainer;
    /// Bars that stay while screens change.
    Engine::SceneObject CommonScreensContainer;
    Engine::SceneObject PopUpScreensContainer;

    /// First among its siblings, over its whole parent.
    static void SetRectFullScreen(const Engine::SceneObject& object);

protected:
    void Start() override;

private:
    static Engine::SceneObject container(const std::string& name, const Engine::SceneObject& parent, int order);
    Engine::Routine placePopUps();
};

namespace ScreenCanvasCreator {
inline constexpr const char* CanvasSceneObjectName = "ScreenCanvas";
inline constexpr Engine::Vector2 ReferenceResolution = Engine::Canvas::ReferenceSize;
/// Survives scene loads.
Engine::Handle<Engine::Canvas> Create();
}

}
