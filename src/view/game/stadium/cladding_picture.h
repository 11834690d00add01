#pragma once
#include "engine/core/picture.h"

namespace View::Cladding {

/// How light roofs and leaves are from place to place: rows of tiles, each lying on the next, and beside them leaves in tufts.
Engine::Ref<Engine::Texture> Picture();
/// What that holds where a colour is as it is; the material's tint makes up for it.
inline constexpr float Even = 0.8f;

/// Where on it a corner lies: of small tiles, which `uv` counts, of large stones or sheets, at most four side by side, of leaves, `around` their tree
/// 0..1 and as many metres high, and of all else.
Engine::Vector2 OfTiles(Engine::Vector2 uv);
Engine::Vector2 OfStones(Engine::Vector2 uv);
Engine::Vector2 OfLeaves(float around, float height);
Engine::Vector2 OfPlain();

}
