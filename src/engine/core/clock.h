#pragma once
#include "engine/core/date_time.h"

/// The only source of time. A run without a window advances it by its frames; tests set it. Nothing else reads the system's clock.
namespace Engine::Clock {

DateTime UtcNow();
DateTime LocalNow();
/// Seconds since the start. Never jumps, and runs on through suspend: for stopwatches and for time in the background.
double Uptime();

/// From here on time stands still but for frames, `Advance` and `Jump`. `zone` is local time minus UTC.
void Set(DateTime utc, TimeSpan zone = {});
/// Time passes without frames, as in the background.
void Advance(double seconds);
/// Moves UTC and local time, as a player who sets the clock does; not `Uptime`.
void Jump(double seconds);
/// Follows the system's clock again.
void UseSystem();

}
