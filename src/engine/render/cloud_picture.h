#pragma once
#include "engine/render/gl.h"

namespace Engine {

/// Half a round of sky, 45 degrees high, with heaps of clouds: red tells how far inside one a place is (from half on), green how much light it gets.
/// So edges stay crisp however large it is drawn. Repeats to the side.
GLuint NewClouds();

}
