// Stands in until letters are shaped and frames are painted: texts have a plausible size, nothing is drawn. Weak, so that the real
// functions take over where they exist.
#include "engine/core/text.h"
#include "engine/render/painter.h"
#include "engine/render/text_shaper.h"

namespace Engine {

[[gnu::weak]] ShapedText ShapeText(const std::string& text, const TextStyle& style, Vector2) {
    return {{}, {static_cast<float>(CharacterCount(text)) * style.Size * 0.55f, style.Size * style.LineSpacing}, 1};
}

[[gnu::weak]] Painter* Render::Current() { return nullptr; }

}
