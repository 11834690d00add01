#include "engine/render/painter.h"

namespace Engine::Render {

static Ref<Painter> current;

Painter* Current() { return current.get(); }
void Use(Ref<Painter> painter) { current = std::move(painter); }

}
