#pragma once
#include <chrono>

namespace Engine {

/// Real time, in seconds since an arbitrary start. The time of `Clock` is simulated in a run without a window, and can have another speed.
inline double RealSeconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}
