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

/// Returns the picture of a player in a match: his own, or a built-in one if he has none or it can't be decoded. Never null.
Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player);
/// Like `AvatarOf`, but null instead of a built-in picture.
Engine::Ref<Engine::Sprite> PhotoOf(const Logic::PlayerData& player);

/// Returns a downloaded picture, cropped to a square. Null if it is the default picture or can't be decoded.
Engine::Ref<Engine::Sprite> PhotoIn(const std::optional<Engine::Bytes>& picture);
/// Like `PhotoIn`, but returns the default picture instead of null.
Engine::Ref<Engine::Sprite> FaceOf(const std::optional<Engine::Bytes>& picture);
/// Returns the picture of a player in a list, or a neutral icon while it is being downloaded.
Engine::Ref<Engine::Sprite> FaceOf(const OrvaneFramework::IFriendData& player);
/// The picture of this device's player.
Engine::Ref<Engine::Sprite> OwnFace();

/// Shows a large picture in `place`, or `cricketer` if `photo` is null.
void ShowLarge(const Engine::Ref<Engine::Sprite>& photo, Engine::Image& place, const Engine::SceneObject& cricketer);

}
