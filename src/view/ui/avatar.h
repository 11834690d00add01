#pragma once
#include "engine/core/picture.h"
#include <optional>

namespace Engine {
class Image;
class SceneObject;
}
namespace Logic {
class PlayerDataModel;
struct PlayerData;
}
namespace OrvaneFramework {
struct IFriendData;
}

namespace View {

/// Returns the profile image of a player in a match, or a built-in image if he has none or his image can't be decoded. Never null.
Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player);
/// Like `AvatarOf`, but returns null instead of a built-in image.
Engine::Ref<Engine::Sprite> PhotoOf(const Logic::PlayerData& player);

/// Returns a downloaded profile image, cropped to a square. Null for the default image, or if the file is missing, unreadable or an incomplete PNG.
Engine::Ref<Engine::Sprite> PhotoIn(const std::optional<Engine::Bytes>& picture);
/// Returns the profile image in a save. Null for the default image, or if the file is damaged anywhere.
Engine::Ref<Engine::Sprite> PhotoIn(const Logic::PlayerDataModel& player);
/// Like `PhotoIn`, but return the default image instead of null.
Engine::Ref<Engine::Sprite> FaceOf(const std::optional<Engine::Bytes>& picture);
Engine::Ref<Engine::Sprite> FaceOf(const Logic::PlayerDataModel& player);
/// Returns the profile image of a player in a list, or a neutral icon until the image is downloaded.
Engine::Ref<Engine::Sprite> FaceOf(const OrvaneFramework::IFriendData& player);
/// The profile image of this device's player.
Engine::Ref<Engine::Sprite> OwnFace();

/// Shows a large profile image in `place`. If `photo` is null, shows the object `cricketer` instead.
void ShowLarge(const Engine::Ref<Engine::Sprite>& photo, Engine::Image& place, const Engine::SceneObject& cricketer);

}
