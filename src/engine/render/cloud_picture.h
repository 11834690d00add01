#pragma once
#include "engine/render/gl.h"

namespace Engine {

/// Creates a texture of clouds that repeats horizontally. Red is a distance field (inside a cloud from 0.5 on), which keeps edges sharp at any size;
/// green is the brightness.
GLuint NewClouds();

}
