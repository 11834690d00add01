#pragma once
#include "view/game/stadium/around/thing.h"

namespace View {

/// What lies around a ground, and what of it shines by itself.
struct StadiumSurroundings {
    /// `lit`: goes into the same mesh.
    StadiumSurroundings(const Stadium& stadium, MeshBuilder lit);

    /// Every second thing lies in `More`, and its lights in `MoreShining`, which a weak phone does without, as it does without what sways and without
    /// soft shadows.
    MeshBuilder Lit, More, Shining, MoreShining, Afloat, Shadows;

private:
    void scatter(const StadiumDescription::Scatter& some, const Around::Thing& thing, Chance chance);
    void shade(Vector3 foot, float wide, float high);

    const Stadium& _stadium;
    std::vector<std::pair<Vector3, float>> _walls; // around what has some: middles, and metres from there
};

}
