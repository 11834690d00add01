#pragma once
#include "engine/ui/canvas.h"
#include "tech/flow/flow.h"

namespace View {

/// The canvas, which is drawn above the 3D scene. It has a container for each layer of screens. Screens in a higher layer are drawn above the screens
/// in lower layers, and receive touches first.
class ScreenCanvas : public Tech::Transient {
public:
    /// Uses the existing canvas of the first scene.
    explicit ScreenCanvas(Engine::SceneObject canvasSceneObject);
    /// Creates a canvas.
    ScreenCanvas();

    Engine::Handle<Engine::Canvas> Canvas;
    Engine::SceneObject CanvasRect;
    /// Contains `DefaultScreensContainer` and `CommonScreensContainer`.
    Engine::SceneObject RootScreensContainer;
    Engine::SceneObject DefaultScreensContainer;
    /// For bars that stay visible when the screen changes.
    Engine::SceneObject CommonScreensContainer;
    Engine::SceneObject PopUpScreensContainer;

    /// Makes the object the first of its siblings, and as large as its parent.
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
/// Creates a canvas that survives scene changes.
Engine::Handle<Engine::Canvas> Create();
}

}
