#pragma once
#include "engine/render/gl.h"

namespace Engine {

/// Creates a small seamless noise texture, used for the shadows of clouds and for waves.
GLuint NewSoftSpots();

}
