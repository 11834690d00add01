#pragma once
#include "view/game/stadium/around/thing.h"

namespace View {

/// Builds the surroundings of a stadium.
struct StadiumSurroundings {
    /// `lit`: the stands, which are already built. They become a part of `Lit`, so that stands and surroundings are drawn as one mesh.
    StadiumSurroundings(const Stadium& stadium, MeshBuilder lit);

    /// Weak phones show only `Lit` and `Shining`. `More` contains about half of the objects, and `MoreShining` contains their lights.
    MeshBuilder Lit, More, Shining, MoreShining, Afloat, Shadows;

private:
    void scatter(const StadiumDescription::Scatter& some, const Around::Thing& thing, Chance chance);
    void shade(Vector3 foot, float wide, float high);

    const Stadium& _stadium;
    std::vector<std::pair<Vector3, float>> _walls; // areas kept free around buildings: centre and radius in metres
};

}
