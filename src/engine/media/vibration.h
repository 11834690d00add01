#pragma once
#include <vector>

/// Records the requested vibrations. There is no code yet that makes a device vibrate.
namespace Engine::Vibration {

/// `pattern` lists durations in milliseconds, alternately off and on, beginning with off. Empty: the device's default vibration.
void Play(std::vector<int> pattern);
/// The last patterns played, oldest first, for tests.
const std::vector<std::vector<int>>& Played();

}
