#pragma once
#include "engine/render/painter.h"

namespace Host {

/// The same mesh without corners, of sixteen times as many triangles: for pictures that are taken once, which cost a phone nothing.
/// Round where its normals are, sharp where two sides have their own.
Engine::Ref<Engine::Mesh> Smooth(const Engine::Mesh& mesh);

}
