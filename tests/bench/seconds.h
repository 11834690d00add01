#pragma once
#include <chrono>
#include <ctime>

inline double secondsOf(auto&& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Of the processor's time, which leaves out what others do on a busy machine.
inline double spentSeconds() {
    timespec spent{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &spent);
    return static_cast<double>(spent.tv_sec) + static_cast<double>(spent.tv_nsec) * 1e-9;
}

/// A busy machine only makes things slower. So what is quick enough once is quick enough, and only what never is in so many turns is too slow.
bool isOnce(int turns, auto&& isQuickEnough) {
    for (int turn = 0; turn < turns; ++turn)
        if (isQuickEnough()) return true;
    return false;
}
