/*
 * Blends from one colour to another over time; a new fade starts from the colour reached so far,
 * so an interrupted one doesn't jump.
 */
#include "engine/ui/graphic.h"
#include "engine/core/clock.h"

namespace Engine {

void Graphic::FadeTo(Colour colour, float seconds) {
    _from = faded();
    _to = colour;
    _fadeSeconds = seconds;
    if (seconds > 0) _fadeStart = Clock::Uptime();
}

Colour Graphic::faded() const {
    if (_fadeSeconds <= 0) return _to;
    const float share = static_cast<float>(Clock::Uptime() - _fadeStart) / _fadeSeconds;
    if (share < 1) return Colour::Mix(_from, _to, share);
    _fadeSeconds = 0;
    return _to;
}

}
