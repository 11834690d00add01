#pragma once
#include "engine/render/mesh_builder.h"

namespace View {

/// Mows a crest into the grass on both sides of the pitch: a shield with a wicket between two laurel branches. The crest is stretched so that it
/// looks upright from behind the batter. In this view, the crest doesn't touch the pitch, the ball's path or the bowler.
void MowCrests(Engine::MeshBuilder& b);

}
