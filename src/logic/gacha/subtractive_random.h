#pragma once
#include <array>
#include <cstdint>

namespace Logic {

/// Gives the same numbers for a seed on every device, for ever: stored seeds name the order in which a player wins boxes.
class SubtractiveRandom {
public:
    explicit SubtractiveRandom(std::int32_t seed);
    /// 0 to 2147483646.
    std::int32_t Next();

private:
    std::array<std::int32_t, 56> _table{};
    int _next = 0, _nextBehind = 21;
};

}
