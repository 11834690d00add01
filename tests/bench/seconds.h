#pragma once
#include <chrono>
#include <ctime>

inline double secondsOf(auto&& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Processor time of this process in seconds. The time of other processes doesn't count.
inline double spentSeconds() {
    timespec spent{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &spent);
    return static_cast<double>(spent.tv_sec) + static_cast<double>(spent.tv_nsec) * 1e-9;
}

/// Like `spentSeconds`, but only for the calling thread, without the threads that draw in software.
inline double threadSeconds() {
    timespec spent{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
    return static_cast<double>(spent.tv_sec) + static_cast<double>(spent.tv_nsec) * 1e-9;
}

/// Returns true if one of at most `turns` attempts is fast enough. Other programs can make code slower, but never faster, so one success is
/// sufficient.
bool isOnce(int turns, auto&& isQuickEnough) {
    for (int turn = 0; turn < turns; ++turn)
        if (isQuickEnough()) return true;
    return false;
}
