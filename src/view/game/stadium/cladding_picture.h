#pragma once
#include "engine/core/picture.h"

namespace View::Cladding {

/// The texture of roofs, walls and leaves: brightness values of tiles, stones and tufts of leaves.
Engine::Ref<Engine::Texture> Picture();
/// The texture's value that leaves a colour unchanged. It is less than 1, so that higher values can make colours brighter. The material's tint
/// compensates for this.
inline constexpr float Even = 0.8f;

/// Texture coordinates for each type of surface. `uv` counts tiles or stones; at most four stones fit side by side. `around`: 0..1 around a tree.
/// `height`: in metres. `OfPlain` is for surfaces without a pattern.
Engine::Vector2 OfTiles(Engine::Vector2 uv);
Engine::Vector2 OfStones(Engine::Vector2 uv);
Engine::Vector2 OfLeaves(float around, float height);
Engine::Vector2 OfPlain();

}
