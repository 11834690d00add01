#pragma once
#include <cstdint>

/// Chance for what is only seen, such as tips and camera shake: apart from the draws that decide a match, so it never shifts them. Where a stroke is
/// aimed is drawn here too: the other device is told.
namespace Engine::Dice {

/// Both ends included.
float Range(float low, float high);
/// `high` is excluded; (n, n) gives n.
int Range(int low, int high);
void Seed(std::uint64_t seed);

}
