#pragma once
#include "engine/core/maths.h"
#include "engine/core/picture.h"

/// The house style, read from `content/theme` when first asked for. A name it doesn't know is written to the console, once, and gives
/// something that can be seen.
namespace Engine::Theme {

Colour ColourOf(const std::string& name);
/// Of letters, in canvas units: "headline", "main", "title", "heading", "number", "button", "label", "text", "small".
float LetterSize(const std::string& name);
/// Between widgets, in canvas units: "gap", "edge" and "inside" around them; "button", "wide", "header" and "popup" are their sizes.
float Space(const std::string& name);
/// A panel, button, bar or icon, such as "Panel" or "soft_currency_icon"; none when unknown.
Ref<Sprite> Picture(const std::string& name);
bool Has(const std::string& picture);
/// One white pixel of the same texture, so that plain rectangles are drawn together with panels.
const Ref<Sprite>& White();

}
