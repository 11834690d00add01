#pragma once
#include <cstdint>

/// Random numbers for effects, such as tips and camera shake. They are separate from the random numbers that decide a match, so effects can't change
/// its result. Exception: the random part of a shot's direction also comes from here. The other device receives the direction in a packet.
namespace Engine::Dice {

/// `low` and `high` are included.
float Range(float low, float high);
/// `high` is excluded; (n, n) gives n.
int Range(int low, int high);
void Seed(std::uint64_t seed);

}
