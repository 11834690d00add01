#pragma once
#include "engine/core/maths.h"
#include "engine/core/picture.h"

/// The theme: colours, sizes and images from `content/theme`, read on first use. An unknown name is logged once. Unknown colours are shown as
/// magenta, unknown sizes get a default.
namespace Engine::Theme {

Colour ColourOf(const std::string& name);
/// Letter size in canvas units. `name` is one of "headline", "main", "title", "heading", "number", "button", "label", "text", "small".
float LetterSize(const std::string& name);
/// In canvas units. "gap" is the space between widgets, "edge" and "inside" the margins around them; "button", "wide", "header", "popup" and "dialog"
/// are sizes of widgets.
float Space(const std::string& name);
/// A panel, button, bar or icon, such as "Panel" or "soft_currency_icon"; null if unknown.
Ref<Sprite> Picture(const std::string& name);
bool Has(const std::string& picture);
/// A white pixel in the theme's texture, so that plain rectangles share a draw call with panels.
const Ref<Sprite>& White();

}
