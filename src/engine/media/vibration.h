#pragma once
#include <vector>

/// Does nothing on devices that can't vibrate.
namespace Engine::Vibration {

/// `pattern` lists milliseconds: off, on, off, on. Empty: the device's default.
void Play(std::vector<int> pattern);
/// All patterns played so far, oldest first, for tests.
const std::vector<std::vector<int>>& Played();

}
