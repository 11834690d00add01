#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Ends a clock without its consequences, also in the frame in which it elapses or still has its turn.
inline void EndClock(Engine::Ref<Tech::Timer>& clock) {
    const auto ended = std::exchange(clock, nullptr);
    if (!ended) return;
    ended->Elapsed.Clear();
    ended->Tick.Clear();
    ended->Delete();
}

}
