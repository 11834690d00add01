#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// A 3D scene with its own camera and a transparent background. Canvases show it like any other texture, but v runs upwards. It is rendered again in
/// each frame in which a canvas shows it.
class LivePicture final : public Texture {
public:
    LivePicture(int width, int height) : Texture(width, height, {}) {}
    CameraDraw Camera;
    Light Lit;
    std::vector<MeshDraw> Meshes;
};

}
