#pragma once
#include "engine/core/maths.h"
#include "engine/scene/scene_object.h"

namespace Engine {

enum class PointerKind { Down, Up, Enter, Exit, Click, BeginDrag, Drag, EndDrag };

/// An event of a finger on the canvas.
struct Pointer {
    int Finger = 0;
    /// In pixels, from the lower left corner, as in `Touch`.
    Vector2 Position;
    /// Movement since the last frame, in pixels. For `BeginDrag`: since the finger touched the screen; the first `Drag` follows in the same frame,
    /// with 0.
    Vector2 Delta;
    /// The object under the finger when it touched the screen.
    SceneObject Pressed;
};

}

NAMES_OF(Engine::PointerKind, Down, Up, Enter, Exit, Click, BeginDrag, Drag, EndDrag);
