/*
 * Draws numbers from one generator that all functions here share, so a seed repeats a run only if
 * the same calls follow in the same order. Integers come from `below`, which scales the upper 32
 * bits of a draw to the range: 2^31 with a `count` of 10 gives 5. Floats use the upper 24 bits.
 */
#include "tech/general/random.h"
#include "tech/general/maths.h"
#include <limits>
#include <random>

namespace Tech::Random {

static std::mt19937_64& source() {
    // Created at the first use, so `Seed` replaces this random seed whenever it is called.
    static std::mt19937_64 generator(std::random_device{}());
    return generator;
}

void Seed(std::uint64_t seed) { source().seed(seed); }

/// Returns a number from 0 to `count` - 1; 0 if `count` is 0. Doesn't use `std::uniform_int_distribution`, because its results differ between
/// standard libraries.
static std::uint32_t below(std::uint32_t count) { return count == 0 ? 0 : static_cast<std::uint32_t>((source()() >> 32) * count >> 32); }

std::int32_t NextInt() { return NextInt(std::numeric_limits<std::int32_t>::max()); }

std::int32_t NextInt(std::int32_t maxExclusive) {
    if (maxExclusive < 0) throw std::invalid_argument("'maxValue' must be greater than zero.");
    // A bound of 0 gives 0 without advancing the generator.
    return static_cast<std::int32_t>(below(static_cast<std::uint32_t>(maxExclusive)));
}

std::int32_t NextInt(std::int32_t minInclusive, std::int32_t maxExclusive) {
    if (maxExclusive < minInclusive) throw std::invalid_argument("'minValue' cannot be greater than maxValue.");
    const auto first = static_cast<std::uint32_t>(minInclusive); // unsigned, because the range can exceed an int
    // Unsigned arithmetic wraps around as needed: for -5 to 5 the range is 10, and a draw of 7
    // gives 2.
    return static_cast<std::int32_t>(first + below(static_cast<std::uint32_t>(maxExclusive) - first));
}

std::uint32_t NextUInt(std::uint32_t maxExclusive) { return NextUInt(0, maxExclusive); }

std::uint32_t NextUInt(std::uint32_t minInclusive, std::uint32_t maxExclusive) {
    return static_cast<std::uint32_t>(NextInt(static_cast<std::int32_t>(minInclusive), static_cast<std::int32_t>(maxExclusive)));
}

float NextFloat(float minInclusive, float maxExclusive) {
    // A float holds 24 bits exactly, so the factor itself stays below 1.
    const auto factor = static_cast<float>(source()() >> 40) / static_cast<float>(1 << 24);
    return Maths::Lerp(minInclusive, maxExclusive, factor);
}

}
