#pragma once
#include "engine/core/maths.h"
#include <string>

struct SDL_Window;

namespace Engine {

/// A window with an OpenGL ES context. A hidden window needs no display.
class GlWindow {
public:
    GlWindow(const std::string& title, Vector2 size, bool isHidden);
    ~GlWindow();
    GlWindow(const GlWindow&) = delete;

    bool IsHidden() const { return _isHidden; }
    Vector2 Size() const;
    void Swap();

private:
    bool _isHidden;
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
};

}
