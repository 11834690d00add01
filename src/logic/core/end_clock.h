#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Cancels a timer. No more events are raised, even if it would have elapsed in this frame.
inline void EndClock(Engine::Ref<Tech::Timer>& clock) {
    const auto ended = std::exchange(clock, nullptr);
    if (!ended) return;
    ended->Elapsed.Clear();
    ended->Tick.Clear();
    ended->Delete();
}

}
