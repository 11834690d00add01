#pragma once
#include <cstdint>

/// Random numbers for effects, such as tips and camera shake, and for the random part of a shot's direction. The two devices of a match may use
/// different numbers here, because the direction is sent to the opponent. Other random numbers that affect a match come from `Tech::Random`.
namespace Engine::Dice {

/// `low` and `high` are included.
float Range(float low, float high);
/// `high` is excluded; (n, n) gives n.
int Range(int low, int high);
void Seed(std::uint64_t seed);

}
