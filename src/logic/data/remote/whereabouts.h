#pragma once
#include "engine/core/event.h"

namespace Logic {

/// Whether the player can have played on another device. Whoever touches this one isn't at another, so nobody has to say that he was away: it shows
/// by a clock that runs on in sleep and that no player can set.
class Whereabouts {
public:
    /// In less nobody plays elsewhere and comes back. Between two overs one may watch for 50 seconds.
    static constexpr double WithoutFrame = 30, WithoutTouch = 60;

    Whereabouts();
    /// He has come back, and what he did elsewhere may still be missing here.
    bool WasAway() const;
    /// The same, or he hasn't come back yet.
    bool MayBeElsewhere() const;
    /// An answer of the web service has left nothing unknown, and was asked for at that `Clock::Uptime`.
    void KnowAllUntil(double uptime) { _known = uptime; }

private:
    void notice();

    double _lastFrame, _lastTouch, _known;
    /// Only what was asked for from then on tells what he did when he was last away.
    double _doubt = 0;
    Engine::Ref<void> _frames;
};

}
