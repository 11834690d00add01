#pragma once
#include "engine/render/mesh_builder.h"

namespace View {

/// Mows a crest into the grass at either side of the pitch: a shield with a wicket between two branches of laurel. It is drawn out along the view, so
/// that whoever looks from behind the batter sees it upright. Clear of the pitch, the ball's way and the man at the other end.
void MowCrests(Engine::MeshBuilder& b);

}
