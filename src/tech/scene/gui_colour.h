/*
 * Declares a scope guard for a menu colour, and the names by which its colour types are
 * recognised.
 */
#pragma once
#include "engine/core/names.h"
#include "engine/render/debug_gui.h"

namespace Tech {

/// Changes a colour of the developer menus, and restores it when destroyed.
class GUIColour {
public:
    // The numbers are cast directly to the engine's `ColourKind`, so they must stay equal to its
    // values.
    enum class GUIColourType : std::int32_t { Color = 0, BackgroundColor = 1, ContentColor = 2, DebugDrawing = 3 };

    explicit GUIColour(Engine::Colour colour, GUIColourType colourType = GUIColourType::Color);
    ~GUIColour();
    // A copy would restore the colour a second time.
    GUIColour(const GUIColour&) = delete;
    GUIColour& operator=(const GUIColour&) = delete;

    const GUIColourType ColourType;
    const Engine::Colour CachedColour;
};

}

NAMES_OF(Tech::GUIColour::GUIColourType, Color, BackgroundColor, ContentColor, DebugDrawing);
