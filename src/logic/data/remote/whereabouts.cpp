#include "logic/data/remote/whereabouts.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"

namespace Logic {

using Engine::Clock::Uptime;

Whereabouts::Whereabouts() : _lastFrame(Uptime()), _lastTouch(_lastFrame), _known(_lastFrame) {
    _frames = Engine::App::During(Engine::Phase::Input, [this](float) { notice(); });
}

bool Whereabouts::WasAway() const { return _known < _doubt || Uptime() - _lastFrame > WithoutFrame; }
bool Whereabouts::MayBeElsewhere() const { return WasAway() || Uptime() - _lastTouch > WithoutTouch; }

/// Before it notes that he is here: the first touch after his return would make it forget that he was away.
void Whereabouts::notice() {
    const double now = Uptime();
    if (now - _lastFrame > WithoutFrame) {
        _doubt = _lastFrame + WithoutFrame; // nothing was asked for in between, and who wakes the phone is here
        _lastTouch = now;
    }
    _lastFrame = now;
    if (Engine::Input::Touches().empty()) return;
    if (now - _lastTouch > WithoutTouch) _doubt = now; // the game has gone on meanwhile, and asked while he may have been elsewhere
    _lastTouch = now;
}

}
