#pragma once
#include "view/game/stadium/around/thing.h"

namespace View {

/// Builds the surroundings of a stadium.
struct StadiumSurroundings {
    /// `lit`: shapes that are already built. They become a part of `Lit`, so that everything is drawn as one mesh.
    StadiumSurroundings(const Stadium& stadium, MeshBuilder lit);

    /// Weak phones don't show `More` and `MoreShining` (every second object and its lights), `Afloat` and `Shadows`.
    MeshBuilder Lit, More, Shining, MoreShining, Afloat, Shadows;

private:
    void scatter(const StadiumDescription::Scatter& some, const Around::Thing& thing, Chance chance);
    void shade(Vector3 foot, float wide, float high);

    const Stadium& _stadium;
    std::vector<std::pair<Vector3, float>> _walls; // areas kept free around buildings: centre and radius in metres
};

}
