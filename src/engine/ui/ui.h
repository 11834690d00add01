#pragma once
#include "engine/scene/scene_object.h"

/// Plays the game by touch, for tests and journeys. Everything goes through the same hit test as a finger: what is covered, hidden or
/// locked is not pressed, and the answer says what is in the way. Each call runs the frames that a finger would take.
namespace Engine::Ui {

struct Outcome {
    bool Done = false;
    std::string InTheWay; // empty when done
    explicit operator bool() const { return Done; }
};

/// A path from a root object ("WendrockMain/ScreenCanvas/Screens/...") or a bare name.
Outcome Press(const std::string& path);
/// `by` in pixels.
Outcome Drag(const std::string& path, Vector2 by);
/// Presses a text input, replaces what it holds, and ends it.
Outcome Type(const std::string& path, const std::string& text);

/// All texts that can be seen now, one a line: "path: text".
std::string Read();
/// Runs frames until `wanted` holds; false after so many seconds of game time.
bool StepUntil(const std::function<bool()>& wanted, float seconds = 10);

/// What a finger at this place would meet first; none when nothing takes it.
SceneObject At(Vector2 pixel);

}
