/*
 * Generates numbers by subtracting entries of a table from each other. The constructor fills
 * entries 1 to 55 from the seed, and each call of `Next` overwrites one entry with the number that
 * it returns.
 */
#include "logic/gacha/subtractive_random.h"
#include <cstdlib>
#include <limits>

namespace Logic {

static constexpr std::int32_t MBig = std::numeric_limits<std::int32_t>::max();

/// Subtracts with wrap-around at 32 bits, because signed overflow is undefined.
static std::int32_t minus(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

// Adds `MBig` to a negative difference: 3 - 5 gives 2147483645.
static std::int32_t minusInRange(std::int32_t a, std::int32_t b) {
    const auto difference = minus(a, b);
    return difference < 0 ? minus(difference, -MBig) : difference;
}

SubtractiveRandom::SubtractiveRandom(std::int32_t seed) {
    // `std::abs` can't represent the result for the smallest integer. Seeds 5 and -5 give the same
    // numbers.
    const auto start = seed == std::numeric_limits<std::int32_t>::min() ? MBig : std::abs(seed);
    auto drawn = minus(161803398, start);
    _table[55] = drawn;
    std::int32_t mixed = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 have no common divisor, so the loop fills each entry from 1 to 54 once: 21,
        // 42, 8 and so on.
        auto& place = _table[static_cast<std::size_t>(21 * i % 55)];
        place = mixed;
        mixed = minusInRange(drawn, mixed);
        drawn = place;
    }
    for (int round = 0; round < 4; ++round)
        for (std::size_t i = 1; i < 56; ++i) _table[i] = minusInRange(_table[i], _table[1 + (i + 30) % 55]);
}

std::int32_t SubtractiveRandom::Next() {
    const auto step = [](int& index) { return static_cast<std::size_t>(index = index == 55 ? 1 : index + 1); };
    auto& place = _table[step(_next)];
    auto drawn = minus(place, _table[step(_nextBehind)]);
    // Keeps `MBig` itself out of the results.
    if (drawn == MBig) --drawn;
    if (drawn < 0) drawn = minus(drawn, -MBig);
    return place = drawn;
}

}
