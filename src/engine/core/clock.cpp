/*
 * Answers time queries from one shared state, which has two modes. Normally the system's clock is
 * read, and `Moved` is added to UTC. After `Set`, the stored time stands still until `Advance` or
 * `Jump` changes it; `UseSystem` clears both the simulation and the offset.
 */
#include "engine/core/clock.h"
#include <chrono>
#include <ctime>

namespace Engine::Clock {

namespace {
struct State {
    bool Fixed = false;
    DateTime Utc;
    TimeSpan Zone;
    double Uptime = 0;
    TimeSpan Moved; // offset from the system clock, set by `Jump`
} state;

constexpr std::int64_t EpochTicks = 621'355'968'000'000'000; // ticks from the year 1 to 1970
}

DateTime UtcNow() {
    if (state.Fixed) return state.Utc;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // A tick is 100 ns, hence the division by 100.
    return DateTime(EpochTicks + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100) + state.Moved;
}

DateTime LocalNow() {
    if (state.Fixed) return state.Utc + state.Zone;
    const DateTime utc = UtcNow();
    const std::time_t now = (utc.Ticks - EpochTicks) / TimeSpan::PerSecond;
    std::tm local{};
    // Looks up the zone for the moved time, so a jump into summer time also changes the offset
    // from UTC.
    localtime_r(&now, &local);
    return utc + TimeSpan{local.tm_gmtoff * TimeSpan::PerSecond};
}

double Uptime() {
    if (state.Fixed) return state.Uptime;
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now); // includes time when the device is suspended
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

void Set(DateTime utc, TimeSpan zone) {
    state.Fixed = true;
    state.Utc = utc;
    state.Zone = zone;
}

void Advance(double seconds) {
    if (!state.Fixed) return;
    state.Utc = state.Utc + TimeSpan::FromSeconds(seconds);
    state.Uptime += seconds;
}

void Jump(double seconds) {
    auto& moved = state.Fixed ? state.Utc.Ticks : state.Moved.Ticks;
    moved += TimeSpan::FromSeconds(seconds).Ticks;
}

void UseSystem() { state = {}; }

}
