#pragma once
#include "engine/core/date_time.h"

/// The only source of time; no other code reads the system clock. Without a window, each frame advances it; tests set it.
namespace Engine::Clock {

DateTime UtcNow();
DateTime LocalNow();
/// Monotonic seconds since the start, including time when the device is suspended: for stopwatches and for time in the background.
double Uptime();

/// Sets a simulated time. From now on only frames, `Advance` and `Jump` change it. `zone` is local time minus UTC.
void Set(DateTime utc, TimeSpan zone = {});
/// Advances a simulated time without frames, as in the background.
void Advance(double seconds);
/// Changes UTC and local time but not `Uptime`, as when the player sets the phone's clock.
void Jump(double seconds);
/// Returns to the system clock.
void UseSystem();

}
