#pragma once
#include "engine/core/picture.h"

namespace View {

/// A repeating texture of 3.2 metres of ground. Red channel: blades of grass; green: clay, rolled along z; blue: how far grass grows over an edge.
Engine::Ref<Engine::Texture> PictureOfTurf();

inline constexpr float HalfPitch = 11.6f; // half the length of the pitch, in metres

/// A map of 144 metres of ground with the pitch in the middle. Red channel: mown lanes ("across", "along" or "rings"), from 0 (dark) to 1 (light),
/// with edges 1.2 metres wide, which the shader sharpens. Green channel: density of the grass.
Engine::Ref<Engine::Texture> MapOfGround(const std::string& lanes, float boundary);

}
