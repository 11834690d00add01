/*
 * Swaps one developer menu colour for the lifetime of an object. Nested objects for the same
 * colour must end in reverse order, because each restores what it found.
 */
#include "tech/scene/gui_colour.h"
#include "tech/general/log.h"

namespace Tech {

using Engine::DebugGui::ColourKind;

static Engine::Colour read(GUIColour::GUIColourType type) {
    return Engine::IsKnown(type) ? Engine::DebugGui::Colour(static_cast<ColourKind>(type)) : Engine::Colour{1, 1, 1, 1};
}

static void set(GUIColour::GUIColourType type, Engine::Colour colour) {
    if (Engine::IsKnown(type))
        Engine::DebugGui::SetColour(static_cast<ColourKind>(type), colour);
    else
        Log::Warning("Could not set colour for tyoe: " + Engine::NameOf(type));
}

// `CachedColour` is read in the initialiser list, before the body overwrites the colour.
GUIColour::GUIColour(Engine::Colour colour, GUIColourType colourType) : ColourType(colourType), CachedColour(read(colourType)) {
    set(ColourType, colour);
}
GUIColour::~GUIColour() { set(ColourType, CachedColour); }

}
