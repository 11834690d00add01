#include "view/ui/dynamic_canvas_scaler.h"
#include "engine/core/device.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"

namespace View {

static const Engine::Components::Known<DynamicCanvasScaler> knownDynamicCanvasScaler("DynamicCanvasScaler");

void DynamicCanvasScaler::UpdateScaler() {
    _size = Engine::Display().Size;
    const float aspect = _size.X / _size.Y;
    if (std::isnan(aspect)) return;
    if (const auto canvas = _object.Get<Engine::Canvas>()) canvas->SetMatch(aspect > 0.5625f ? 1.f : 0.f);
}

/// Updates the scale if the size has changed: a desktop window can be resized.
void DynamicCanvasScaler::OnFrame(float) {
    if (!(Engine::Display().Size == _size)) UpdateScaler();
}

}
