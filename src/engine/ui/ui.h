#pragma once
#include "engine/scene/scene_object.h"

/// Simulates touches, for tests and automated runs. Uses the same hit test as real touches, so an object that is covered, hidden or disabled can't be
/// pressed; the result contains the reason. Each simulated touch runs the frames that it needs.
namespace Engine::Ui {

struct Outcome {
    std::string InTheWay; // the reason why the touch wasn't possible; empty if it was
    explicit operator bool() const { return InTheWay.empty(); }
};

/// `path` starts at a top-level object ("WendrockMain/ScreenCanvas/Screens/..."), or is just a name.
Outcome Press(const std::string& path);
/// `by` is in pixels.
Outcome Drag(const std::string& path, Vector2 by);
/// Taps a text field, replaces its content, and ends editing.
Outcome Type(const std::string& path, const std::string& text);

/// The texts of all active objects, one per line: "path: text".
std::string Read();
/// Runs frames until `wanted` returns true; false after `seconds` of game time.
bool StepUntil(const std::function<bool()>& wanted, float seconds = 10);

/// The object that a touch at this point would reach; empty if there is none.
SceneObject At(Vector2 pixel);

}
