#pragma once
#include "engine/core/date_time.h"

/// The game's clock. In a run without a window, the time is simulated, and each frame advances it. So game logic must not read the system's clock.
namespace Engine::Clock {

DateTime UtcNow();
DateTime LocalNow();
/// Monotonic seconds since an arbitrary moment, including time when the device is suspended: for stopwatches and for time in the background.
double Uptime();

/// Sets a simulated time. From now on only frames, `Advance` and `Jump` change it. `zone` is local time minus UTC.
void Set(DateTime utc, TimeSpan zone = {});
/// Advances a simulated time without running a frame, as if the app were in the background.
void Advance(double seconds);
/// Changes UTC and local time but not `Uptime`, as when the player sets the phone's clock.
void Jump(double seconds);
/// Uses the system's clock again, without a simulated time or jumps.
void UseSystem();

}
