#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// Rounds a mesh by dividing each edge into `steps`, which gives `steps`² times as many triangles. Use 4 steps only for images that are generated in
/// advance. Edges whose sides have separate normals stay sharp.
/// Triangles whose vertices all have the bone `flatBone` stay unchanged.
Ref<Mesh> Smooth(const Mesh& mesh, int flatBone, int steps);

}
