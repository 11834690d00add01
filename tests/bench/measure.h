#pragma once
// For one source file of a program: it counts what is allocated.
#include "tests/bench/seconds.h"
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
