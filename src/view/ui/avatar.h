#pragma once
#include "engine/core/picture.h"
#include <optional>

namespace Engine {
class Image;
class SceneObject;
}
namespace Logic {
struct PlayerData;
}
namespace OrvaneFramework {
struct IFriendData;
}

namespace View {

/// The picture of somebody who plays a match: his own, or the built-in one when he has none that can be read. Never none.
Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player);
/// Only his own, or none.
Engine::Ref<Engine::Sprite> PhotoOf(const Logic::PlayerData& player);

/// A picture as it was downloaded, cut to a square, or none when it is the built-in one or can't be read.
Engine::Ref<Engine::Sprite> PhotoIn(const std::optional<Engine::Bytes>& picture);
/// The same with the built-in one when there is none or it can't be read. Never none.
Engine::Ref<Engine::Sprite> FaceOf(const std::optional<Engine::Bytes>& picture);
/// Of somebody in a list: nobody's while his picture is on its way.
Engine::Ref<Engine::Sprite> FaceOf(const OrvaneFramework::IFriendData& player);
/// The player's own.
Engine::Ref<Engine::Sprite> OwnFace();

/// Where somebody is shown large: his photo, or for lack of one the cricketer who stands there.
void ShowLarge(const Engine::Ref<Engine::Sprite>& photo, Engine::Image& place, const Engine::SceneObject& cricketer);

}
