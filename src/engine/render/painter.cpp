/*
 * Keeps the painter in use and ties its frames to the app's phases: `Begin` runs in Arrange, `End`
 * in Show.
 */
#include "engine/render/painter.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/render/gl_painter.h"

namespace Engine::Render {

static Ref<Painter> current;
static std::vector<Ref<void>> hooks;

Painter* Current() { return current.get(); }

void Use(Ref<Painter> painter) {
    current = std::move(painter);
    hooks.clear();
    if (!current) return;
    // The lambdas read the static `current` when they run, so it must not be null while they are
    // registered.
    hooks = {App::During(Phase::Arrange, [](float) { current->Begin(Display().Size); }), App::During(Phase::Show, [](float) { current->End(); })};
}

Ref<Painter> NewPainter(const std::string& title, Vector2 size, bool isHidden) { return std::make_shared<GlPainter>(title, size, isHidden); }

}
