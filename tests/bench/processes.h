#pragma once
// A process can run only one instance of the game, so some benchmarks use several processes. `shared` returns memory in which the processes can store
// their results.
#include <cstddef>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <span>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

template <class T> std::span<T> shared(std::size_t count) {
    auto* place = static_cast<T*>(mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    std::uninitialized_value_construct_n(place, count);
    return {place, count};
}

/// Runs `work(0)` to `work(count - 1)` in parallel processes. Returns true if all of them return true. If one crashes, ends the
/// program, because the results are incomplete.
bool inProcesses(int count, auto&& work) {
    std::fflush(stdout);
    for (int part = 0; part < count; ++part) {
        if (fork() != 0) continue;
        const bool isSound = work(part);
        std::fflush(stdout);
        _exit(isSound ? 0 : 1);
    }
    bool isSound = true, hasCrashed = false;
    for (int status = 0; wait(&status) > 0;) {
        isSound = isSound && status == 0;
        hasCrashed = hasCrashed || WIFSIGNALED(status);
    }
    if (hasCrashed) {
        std::printf("FAILED: a process crashed\n");
        std::exit(1);
    }
    return isSound;
}
