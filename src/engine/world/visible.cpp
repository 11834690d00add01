/*
 * In the draw phase, walks the scene tree from the top and lets `Visible` components add
 * themselves to the painter. An inactive node, or one with a `Rect`, is skipped together with its
 * whole subtree.
 */
#include "engine/world/visible.h"
#include "engine/core/app.h"
#include "engine/scene/stage.h"

namespace Engine {

static void addAll(const Node& node, Painter& painter) {
    if (!node.ActiveInScene || node.Rect) return;
    for (const auto& one : node.Components)
        if (const auto* visible = dynamic_cast<const Visible*>(one.get())) visible->AddTo(painter);
    for (const auto& child : node.Children) addAll(*child, painter);
}

void Visible::DrawPlaces() {
    // Being static, the hook is created by the first call only.
    static const Ref<void> hook = App::During(Phase::Draw, [](float) {
        auto* painter = Render::Current();
        if (!painter) return; // a run without drawing
        for (const auto& top : Stage::Current().Top) addAll(*top, *painter);
    });
}

}
