#pragma once
#include <array>
#include <cstdint>

namespace Logic {

/// Deterministic random numbers. A seed must always give the same numbers, on all devices and in all versions, because stored seeds determine the
/// order in which a player wins boxes.
class SubtractiveRandom {
public:
    explicit SubtractiveRandom(std::int32_t seed);
    /// Returns 0 to 2147483646.
    std::int32_t Next();

private:
    std::array<std::int32_t, 56> _table{};
    int _next = 0, _nextBehind = 21;
};

}
