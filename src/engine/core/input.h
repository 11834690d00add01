#pragma once
#include "engine/core/maths.h"
#include <vector>

namespace Engine {

enum class TouchPhase { Began, Moved, Ended };

struct Touch {
    int Finger = 0;
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position; // in pixels, from the lower left corner
};

enum class Key { Back, Jump, DevMenu };

/// Touches and keys of this frame, including touches on widgets. The mouse counts as a finger.
namespace Input {
/// The touches of all fingers, newest finger last. `Began` and `Ended` last one frame each, even if a tap is shorter than a frame.
const std::vector<Touch>& Touches();
/// True for one frame per press.
bool Pressed(Key key);

/// Adds input that takes effect in the next frame.
void TouchAt(Vector2 position, TouchPhase phase, int finger = 0);
void Press(Key key);

// Moves the added input into the new frame. `App::Step` calls this function before the input phase.
void BeginFrame();
void Reset();
}

}
