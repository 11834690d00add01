#pragma once
#include "engine/core/picture.h"

namespace View {

/// 3.2 metres of ground, seen from above; it repeats. Red: blades of grass; green: clay, rolled along z; blue: how far grass grows
/// over an edge.
Engine::Ref<Engine::Texture> PictureOfTurf();

inline constexpr float HalfPitch = 11.6f; // metres along

/// Where things are on 144 metres of a ground, the pitch in the middle: distances, not colours, so that edges are crisp from anywhere. Red: lanes,
/// mown "across", "along" or in "rings" out to the boundary, from 0 in the middle of a dark one to 1 in that of a light one; green: how thick
/// grass grows; blue: the way from the pitch, (1 + metres) / 3.
Engine::Ref<Engine::Texture> MapOfGround(const std::string& lanes, float boundary);

}
