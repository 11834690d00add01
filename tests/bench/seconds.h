#pragma once
#include <chrono>
#include <ctime>

inline double secondsOf(auto&& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Processor time of this process. Doesn't include the work of others on a busy machine.
inline double spentSeconds() {
    timespec spent{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &spent);
    return static_cast<double>(spent.tv_sec) + static_cast<double>(spent.tv_nsec) * 1e-9;
}

/// Returns true if one of the attempts is fast enough. A busy machine can make code slower, but never faster, so one success is sufficient.
bool isOnce(int turns, auto&& isQuickEnough) {
    for (int turn = 0; turn < turns; ++turn)
        if (isQuickEnough()) return true;
    return false;
}
