#pragma once
#include "view/game/stadium/stadium.h"

namespace View {

/// What lies around a ground, and what of it shines by itself.
struct StadiumSurroundings {
    /// `lit`: goes into the same mesh.
    StadiumSurroundings(const Stadium& stadium, Engine::MeshBuilder lit);

    /// Every second thing lies in `More`, and its lights in `MoreShining`, which a weak phone does without, as it does without what sways and without
    /// soft shadows.
    Engine::MeshBuilder Lit, More, Shining, MoreShining, Afloat, Shadows;

private:
    void shade(const Stadium& stadium, Vector3 foot, float wide, float high);
};

}
