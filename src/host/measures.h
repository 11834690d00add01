#pragma once
#include <chrono>
#include <fstream>
#include <sys/resource.h>

namespace Host {

/// The machine's own time, which a run without a window leaves behind.
inline double WallSeconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

/// That the process holds now.
inline long Megabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident / 256;
}

/// The most that it ever held.
inline long MostMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

}
