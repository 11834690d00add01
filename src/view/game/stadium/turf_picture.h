#pragma once
#include "engine/core/picture.h"

namespace View {

/// 3.2 metres of ground, seen from above; it repeats. Red: blades of grass; green: clay, rolled along z; blue: how far grass grows
/// over an edge.
Engine::Ref<Engine::Texture> PictureOfTurf();

inline constexpr float HalfPitch = 11.6f; // metres along

/// 144 metres of a ground, the pitch in the middle. Red: lanes, mown "across", "along" or in "rings" out to the boundary, 0 where they are dark
/// and 1 where they are light, but what leads over their edge is 1.2 metres wide, so that it can be crisp from anywhere; green: how thick grass
/// grows.
Engine::Ref<Engine::Texture> MapOfGround(const std::string& lanes, float boundary);

}
