#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Cancels a timer. Its `Tick` and `Elapsed` aren't raised any more, not even in this frame.
inline void EndClock(Engine::Ref<Tech::Timer>& clock) {
    const auto ended = std::exchange(clock, nullptr);
    if (!ended) return;
    ended->Elapsed.Clear();
    ended->Tick.Clear();
    ended->Delete();
}

}
