#include "engine/media/vibration.h"

namespace Engine::Vibration {

static std::vector<std::vector<int>> played;

void Play(std::vector<int> pattern) { played.push_back(std::move(pattern)); }
const std::vector<std::vector<int>>& Played() { return played; }

}
