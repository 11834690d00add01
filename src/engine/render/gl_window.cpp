/*
 * Opens an SDL window with an OpenGL ES 3.0 context, tells its size and shows finished frames. The
 * constructor needs its order: hints, video system, context attributes, window, context. The
 * destructor releases things in reverse.
 */
#include "engine/render/gl_window.h"
#include "engine/core/device.h"
#include <SDL.h>
#include <stdexcept>

namespace Engine {

// Copies SDL's error text before quitting the video system, which could overwrite it. Quits here,
// because the destructor doesn't run when the constructor throws.
static void need(bool done, const char* what) {
    if (done) return;
    const std::string reason = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error(std::string(what) + ": " + reason);
}

GlWindow::GlWindow(const std::string& title, Vector2 size, bool isHidden) : _isHidden(isHidden) {
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1"); // mouse clicks also produce touch events
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (isHidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    need(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "The video system can't be started");
    // The environment can also select this driver, so a window that wasn't requested as hidden may
    // become hidden here.
    if (std::string(SDL_GetCurrentVideoDriver()) == "offscreen") _isHidden = true;
    // SDL reads these attributes when it creates the window and context, so they must be set
    // before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // not needed, because frames are drawn into a texture
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.X), static_cast<int>(size.Y),
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    need(_window, "The window can't be opened");
    _context = SDL_GL_CreateContext(_window);
    need(_context, "OpenGL ES 3 isn't available");
    if (_isHidden) return;
    SDL_GL_SetSwapInterval(1);
    SDL_DisplayMode mode{};
    // SDL reports 0 for an unknown rate; the previous value then stays.
    if (SDL_GetWindowDisplayMode(_window, &mode) == 0 && mode.refresh_rate > 0) Display().RefreshRate = mode.refresh_rate;
}

GlWindow::~GlWindow() {
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// In pixels, which can be more than the window's size in screen units on dense displays.
Vector2 GlWindow::Size() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void GlWindow::Swap() { SDL_GL_SwapWindow(_window); }

}
