#pragma once
#include "view/game/stadium/around/thing.h"

namespace View {

/// Builds the surroundings of a stadium.
struct StadiumSurroundings {
    /// `lit`: existing shapes to draw in the same mesh as `Lit`.
    StadiumSurroundings(const Stadium& stadium, MeshBuilder lit);

    /// Weak phones leave out `More` and `MoreShining` (every second object and its lights), `Afloat` and `Shadows`.
    MeshBuilder Lit, More, Shining, MoreShining, Afloat, Shadows;

private:
    void scatter(const StadiumDescription::Scatter& some, const Around::Thing& thing, Chance chance);
    void shade(Vector3 foot, float wide, float high);

    const Stadium& _stadium;
    std::vector<std::pair<Vector3, float>> _walls; // areas kept free around buildings: centre and radius in metres
};

}
