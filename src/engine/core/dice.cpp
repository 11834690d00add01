#include "engine/core/dice.h"
#include <random>

namespace Engine::Dice {

namespace {
std::mt19937_64& source() {
    static std::mt19937_64 generator(std::random_device{}());
    return generator;
}
}

float Range(float low, float high) {
    const auto draw = static_cast<double>(source()() >> 11) / static_cast<double>((1ull << 53) - 1);
    return static_cast<float>(low + (high - low) * draw);
}

int Range(int low, int high) {
    if (high <= low) return low;
    return low + static_cast<int>(source()() % static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low));
}

void Seed(std::uint64_t seed) { source().seed(seed); }

}
