#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// A 3D scene with its own camera and a transparent background. Canvases show it like any other picture; it is rendered in each frame in which it is
/// visible.
class LivePicture final : public Texture {
public:
    LivePicture(int width, int height) : Texture(width, height, {}) {}
    CameraDraw Camera;
    Light Lit;
    std::vector<MeshDraw> Meshes;
};

}
