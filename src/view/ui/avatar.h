#pragma once
#include "engine/core/picture.h"

namespace Logic {
struct PlayerData;
}

namespace View {

/// The picture of somebody who plays a match: his own, or the built-in one when he has none that can be read. Never none.
Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player);

}
