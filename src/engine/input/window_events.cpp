/*
 * Turns SDL's window events into the engine's touches, key presses and app states, and supplies
 * the system functions of a desktop. Each call of `ReadWindow` first matches the on-screen
 * keyboard to the text field, then empties SDL's event queue. Whether the player is writing is
 * asked again for each key or text, because an earlier event of the same loop may have ended the
 * editing.
 */
#include "engine/input/window_events.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include <SDL.h>

namespace Engine::Input {

namespace {

/// SDL gives positions relative to the window's size, from the upper left corner.
void touch(const SDL_TouchFingerEvent& finger, TouchPhase phase) {
    const Vector2 size = Display().Size;
    // Flips y, so that it grows upwards: in a window 600 high, a finger at 0.25 from the top gives
    // 450.
    TouchAt({finger.x * size.X, (1 - finger.y) * size.Y}, phase, static_cast<int>(finger.fingerId));
}

void press(const SDL_Keysym& key, const Writing& writing) {
    // Calling an empty `std::function` throws, so `IsOn` is checked first. Without it, nobody is
    // writing.
    const bool isWriting = writing.IsOn && writing.IsOn();
    if (isWriting && key.sym == SDLK_BACKSPACE) return writing.EraseLast();
    if (isWriting && (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER)) return writing.End();
    if (isWriting && key.sym == SDLK_v && key.mod & KMOD_CTRL) {
        // SDL allocates this text for the caller, so it must be freed with `SDL_free` after
        // `Insert`.
        char* text = SDL_GetClipboardText();
        writing.Insert(text);
        SDL_free(text);
        return;
    }
    // As on a phone, the first press of the back key only closes the keyboard.
    if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) return isWriting ? writing.End() : Press(Key::Back);
    if (key.sym == SDLK_F1) return Press(Key::DevMenu);
    // While the player writes, the blank arrives as a text event instead.
    if (key.sym == SDLK_SPACE && !isWriting) Press(Key::Jump);
}

void change(const SDL_WindowEvent& window) {
    switch (window.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: Display().Size = {static_cast<float>(window.data1), static_cast<float>(window.data2)}; break;
    case SDL_WINDOWEVENT_MINIMIZED: App::Pause(true); break;
    case SDL_WINDOWEVENT_RESTORED: App::Pause(false); break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: App::Focus(true); break;
    case SDL_WINDOWEVENT_FOCUS_LOST: App::Focus(false); break;
    }
}

}

/// Shows or hides the phone's keyboard. If the player closes it, editing ends.
static void showKeyboard(const Writing& writing) {
    // Kept between calls, so that SDL is told only when editing starts or ends.
    static bool wasOn = false;
    const bool isOn = writing.IsOn && writing.IsOn();
    if (isOn != wasOn)
        isOn ? SDL_StartTextInput() : SDL_StopTextInput();
    else if (isOn && !SDL_IsTextInputActive())
        writing.End();
    // Stores the value read before `End`, so if `End` finishes the editing, the next call sees a
    // change and stops the text input.
    wasOn = isOn;
}

void ReadWindow(const Writing& writing) {
    showKeyboard(writing);
    for (SDL_Event event; SDL_PollEvent(&event);) {
        // SDL reports a mouse click as a finger, too, so mouse events are ignored.
        switch (event.type) {
        case SDL_QUIT: App::Quit(); break;
        case SDL_FINGERDOWN: touch(event.tfinger, TouchPhase::Began); break;
        case SDL_FINGERMOTION: touch(event.tfinger, TouchPhase::Moved); break;
        case SDL_FINGERUP: touch(event.tfinger, TouchPhase::Ended); break;
        case SDL_KEYDOWN:
            // A held key repeats. Only erasing should do so, or holding the space bar would send
            // one jump after another.
            if (!event.key.repeat || event.key.keysym.sym == SDLK_BACKSPACE) press(event.key.keysym, writing);
            break;
        case SDL_TEXTINPUT:
            if (writing.IsOn && writing.IsOn()) writing.Insert(event.text.text);
            break;
        case SDL_WINDOWEVENT: change(event.window); break;
        case SDL_APP_WILLENTERBACKGROUND: App::Pause(true); break;
        case SDL_APP_DIDENTERFOREGROUND: App::Pause(false); break;
        }
    }
}

App::SystemCalls DesktopCalls() {
    App::SystemCalls calls;
    calls.OpenUrl = [](const std::string& url) {
        // desktops can't open other addresses, such as market://
        if (url.starts_with("https://") || url.starts_with("http://")) SDL_OpenURL(url.c_str());
    };
    calls.SetClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    calls.SetKeepAwake = [](bool on) { (on ? SDL_DisableScreenSaver : SDL_EnableScreenSaver)(); };
    return calls;
}

}
