#pragma once
// Counts allocations by replacing `new`, so include this header in only one source file of a program.
#include "tests/bench/seconds.h"
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <new>

inline std::size_t allocations = 0;

void* operator new(std::size_t size) {
    ++allocations;
    if (void* place = std::malloc(size)) return place;
    throw std::bad_alloc();
}
void operator delete(void* place) noexcept { std::free(place); }
void operator delete(void* place, std::size_t) noexcept { std::free(place); }

/// Compares the times of `ours` and `floor`, the minimal code for the same task. Alternates between them, because other programs then slow both
/// equally, and keeps the fastest run of each.
inline void compare(const char* what, auto&& ours, auto&& floor, const char* bare, int turns = 200) {
    double best = 1e9, least = 1e9;
    for (int turn = 0; turn < turns; ++turn) {
        for (int i = 0; i < 3; ++i) least = std::min(least, secondsOf(floor));
        for (int i = 0; i < 3; ++i) best = std::min(best, secondsOf(ours));
    }
    const std::size_t before = allocations;
    ours();
    std::printf("%s: %.1f us, %.2f times %s (%.1f us), %zu allocations\n", what, best * 1e6, best / least, bare, least * 1e6, allocations - before);
}
