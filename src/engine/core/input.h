#pragma once
#include "engine/core/maths.h"
#include <vector>

namespace Engine {

enum class TouchPhase { Began, Moved, Ended };

struct Touch {
    int Finger = 0;
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position; // pixels from the lower left
};

enum class Key { Back, Jump, DevMenu };

/// Fingers and keys of this frame; the mouse is a finger. Also over widgets.
namespace Input {
/// Newest finger last. Began and Ended last one frame each, also for a tap shorter than a frame.
const std::vector<Touch>& Touches();
/// True in one frame a press.
bool Pressed(Key key);

/// What the window, and tests, put in; seen from the next frame on.
void TouchAt(Vector2 position, TouchPhase phase, int finger = 0);
void Press(Key key);

// For the frame loop: before all other work of the input phase.
void BeginFrame();
void Reset();
}

}
