#pragma once
#include "engine/core/app.h"
#include <functional>

namespace Engine::Input {

/// Functions that receive the keys while the player types into a text field. `IsOn`: whether a text field is being edited.
struct Writing {
    std::function<bool()> IsOn;
    std::function<void(const std::string& text)> Insert;
    std::function<void()> EraseLast, End;
};

/// Processes all window events since the last call: touches, keys, size, pause, focus and closing.
void ReadWindow(const Writing& writing);
/// Functions that a desktop provides: browser, clipboard and screen saver.
App::SystemCalls DesktopCalls();

}
