#pragma once
#include "engine/core/app.h"
#include <functional>

namespace Engine::Input {

/// Where the keys go while a text is being written.
struct Writing {
    std::function<bool()> IsOn;
    std::function<void(const std::string& text)> Insert;
    std::function<void()> EraseLast, End;
};

/// Hands on what happened to the window since the last call: fingers and keys, its size, pause and focus, and the wish to close it.
void ReadWindow(const Writing& writing);
/// What a desktop does for the app: the browser, the clipboard, the screen saver.
App::SystemCalls DesktopCalls();

}
