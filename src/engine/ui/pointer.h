#pragma once
#include "engine/core/maths.h"
#include "engine/scene/scene_object.h"

namespace Engine {

enum class PointerKind { Down, Up, Enter, Exit, Click, BeginDrag, Drag, EndDrag };

/// A finger on the canvas.
struct Pointer {
    int Finger = 0;
    /// Pixels from the lower left, as in `Touch`.
    Vector2 Position;
    /// Pixels since the last event of this finger.
    Vector2 Delta;
    /// What lay under the finger when it went down.
    SceneObject Pressed;
};

}

NAMES_OF(Engine::PointerKind, Down, Up, Enter, Exit, Click, BeginDrag, Drag, EndDrag);
