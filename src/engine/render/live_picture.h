#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// What a camera of its own sees, with nothing behind it. A canvas shows it like any other picture, and in each frame in which it does it is painted
/// anew.
class LivePicture final : public Texture {
public:
    LivePicture(int width, int height) : Texture(width, height, {}) {}
    CameraDraw Camera;
    Light Lit;
    std::vector<MeshDraw> Meshes;
};

}
