/*
 * Builds the layers that hold the screens. A constructor takes or creates the canvas, and `Start`
 * then nests the containers: `Screens` holds `Default` and `Common`, and `PopUp` is beside
 * `Screens`. The drawing order comes from the canvas on each container and not from its place
 * among the siblings, so the pop-ups at 10 are above the common bars at 5 and the default screens
 * at 0.
 */
#include "view/core/screen_canvas.h"
#include "engine/scene/scenes.h"
#include "view/ui/dynamic_canvas_scaler.h"

namespace View {

using Engine::SceneObject;

ScreenCanvas::ScreenCanvas(SceneObject canvasSceneObject) : Transient("Screen Canvas"), CanvasRect(std::move(canvasSceneObject)) {
    if (const auto scaler = CanvasRect.Get<DynamicCanvasScaler>()) scaler->UpdateScaler();
    Canvas = CanvasRect.Get<Engine::Canvas>();
}

// `Canvas` is declared before `CanvasRect` in the class, so it is already set when `CanvasRect`
// reads its object.
ScreenCanvas::ScreenCanvas() : Transient("Screen Canvas"), Canvas(ScreenCanvasCreator::Create()), CanvasRect(Canvas->Object()) {}

void ScreenCanvas::Start() {
    Transient::Start();
    RootScreensContainer = container("Screens", CanvasRect, 0);
    PopUpScreensContainer = container("PopUp", CanvasRect, 10);
    NewCoroutine(placePopUps());
    // The last two containers are children of `RootScreensContainer`, so they must be created
    // after it.
    CommonScreensContainer = container("Common", RootScreensContainer, 5);
    DefaultScreensContainer = container("Default", RootScreensContainer, 0);
}

Engine::Routine ScreenCanvas::placePopUps() {
    co_await Tech::NextFrame();
    PopUpScreensContainer.SetSiblingIndex(2); // has no visible effect, because canvases are drawn by their order
}

SceneObject ScreenCanvas::container(const std::string& name, const SceneObject& parent, int order) {
    const auto object = Engine::Scenes::Create(name, parent);
    object.Add<Engine::Canvas>()->SetOrder(order);
    SetRectFullScreen(object);
    return object;
}

void ScreenCanvas::SetRectFullScreen(const SceneObject& object) {
    object.SetSiblingIndex(0);
    auto& rect = Engine::Rect::Of(object);
    rect.SetPivot({0.5f, 0.5f});
    rect.Fill();
    object.SetLocalScale({1, 1, 1});
}

Engine::Handle<Engine::Canvas> ScreenCanvasCreator::Create() {
    const auto object = Engine::Scenes::Create(CanvasSceneObjectName);
    const auto canvas = object.Add<Engine::Canvas>();
    object.KeepAcrossScenes();
    return canvas;
}

}
