#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// The same mesh without corners: each edge is cut into `steps`, so there are as many times more triangles as its square tells. Four for pictures
/// that are taken once, which cost a phone nothing. Round where its normals are, sharp where two sides have their own.
/// What hangs on `flatBone` alone stays as it is.
Ref<Mesh> Smooth(const Mesh& mesh, int flatBone, int steps = 4);

}
