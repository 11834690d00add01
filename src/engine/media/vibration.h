#pragma once
#include <vector>

/// Phones only; elsewhere nothing happens.
namespace Engine::Vibration {

/// Milliseconds: wait, on, wait, on. Empty: the device's own.
void Play(std::vector<int> pattern);
/// What was asked for, oldest first: for tests.
const std::vector<std::vector<int>>& Played();

}
