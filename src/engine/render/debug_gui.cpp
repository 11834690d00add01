/*
 * Keeps the menu colours in one array, indexed by kind.
 */
#include "engine/render/debug_gui.h"
#include <array>

namespace Engine::DebugGui {

// One element per `ColourKind`; a fifth kind would make `at` throw.
static std::array<Engine::Colour, 4> colours; // white by default

Engine::Colour Colour(ColourKind kind) { return colours.at(static_cast<std::size_t>(kind)); }
void SetColour(ColourKind kind, Engine::Colour colour) { colours.at(static_cast<std::size_t>(kind)) = colour; }

}
