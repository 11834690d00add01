#pragma once
#include "engine/core/files.h"
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

enum class PlayerAvatarType : std::int32_t { None = 0, Bot = 1, URL = 2 };

/// Fetches the picture that a participant's record links to; the default picture when there is none to be had. Keeps nothing: who plays
/// asks his `PlayerData`.
namespace PlayerAvatarHelper {
using PictureFuture = Engine::Ref<Tech::Future<Engine::Bytes>>;

/// URL only for hosts in the settings and the web service: the link comes from another player, and any other host would learn this phone's IP
/// address.
PlayerAvatarType GetAvatarType(const std::string& link);
/// Always arrives.
PictureFuture GetPlayerAvatar(const std::string& link);
const Engine::Bytes& GetDefaultAvatar();
/// For pictures of the social network; empty when there is none.
Engine::Ref<Tech::Future<std::string>> GetAccessToken();
}

}

NAMES_OF(Logic::PlayerAvatarType, None, Bot, URL);
