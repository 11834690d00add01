#pragma once
#include "engine/core/maths.h"

namespace Engine::DebugGui {

/// What developer menus are drawn with.
enum class ColourKind { Main, Background, Content, Lines };
Engine::Colour Colour(ColourKind kind);
void SetColour(ColourKind kind, Engine::Colour colour);

}
