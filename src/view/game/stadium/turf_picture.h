#pragma once
#include "engine/core/picture.h"

namespace View {

/// 3.2 metres of ground, seen from above; it repeats. Red: blades of grass; green: clay, rolled along z; blue: how far grass grows
/// over an edge.
Engine::Ref<Engine::Texture> PictureOfTurf();

}
