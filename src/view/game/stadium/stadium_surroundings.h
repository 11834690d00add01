#pragma once
#include "view/game/stadium/stadium.h"

namespace View {

/// What lies around a ground, and what of it shines by itself.
struct StadiumSurroundings {
    explicit StadiumSurroundings(const Stadium& stadium);

    Engine::MeshBuilder Lit, Shining;
};

}
