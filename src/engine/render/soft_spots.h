#pragma once
#include "engine/render/gl.h"

namespace Engine {

/// A small grey picture of soft spots that repeats without a seam. Clouds' shadows on the ground and waves read it, each by its own measure.
GLuint NewSoftSpots();

}
