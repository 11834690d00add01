#pragma once
#include "engine/core/maths.h"

namespace Engine::DebugGui {

/// The colours of the developer menus.
enum class ColourKind { Main, Background, Content, Lines };
Engine::Colour Colour(ColourKind kind);
void SetColour(ColourKind kind, Engine::Colour colour);

}
