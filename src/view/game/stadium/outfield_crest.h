#pragma once
#include "engine/render/mesh_builder.h"

namespace View {

/// Mows a crest into the grass on both sides of the pitch: a shield with a wicket between two laurel branches. It is stretched so that it looks
/// upright from behind the batter. It doesn't touch the pitch, the ball's path or the bowler.
void MowCrests(Engine::MeshBuilder& b);

}
