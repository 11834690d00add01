#pragma once
#include <chrono>
#include <fstream>
#include <sys/resource.h>

namespace Host {

/// Real time, in seconds since an arbitrary start. In a run without a window, the game's clock has another speed.
inline double WallSeconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

/// Memory that the process uses now.
inline long Megabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident / 256;
}

/// The largest amount of memory that the process has used.
inline long MostMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

}
