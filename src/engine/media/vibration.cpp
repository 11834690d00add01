/*
 * Collects vibration patterns: `Play` hands each to `AddNewest`, and `Played` returns the list by
 * reference.
 */
#include "engine/media/vibration.h"
#include "engine/core/newest.h"

namespace Engine::Vibration {

static std::vector<std::vector<int>> played;

void Play(std::vector<int> pattern) { AddNewest(played, std::move(pattern)); }
const std::vector<std::vector<int>>& Played() { return played; }

}
