#pragma once
#include "engine/render/gl.h"

namespace Engine {

/// A small grey picture of soft spots that repeats without a seam. Grass, clay, water and flames all read it, each by its own measure.
GLuint NewSoftSpots();

}
