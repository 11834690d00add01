#pragma once
#include <fstream>
#include <sys/resource.h>

namespace Host {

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
