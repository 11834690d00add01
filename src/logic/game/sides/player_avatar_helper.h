#pragma once
#include "engine/core/files.h"
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

enum class PlayerAvatarType : std::int32_t { None = 0, Bot = 1, URL = 2 };

/// Downloads avatars (players' profile images), without a cache. For the players of a match, use `PlayerData::GetPlayerAvatarAsync`, which has a
/// cache.
namespace PlayerAvatarHelper {
using PictureFuture = Engine::Ref<Tech::Future<Engine::Bytes>>;

/// Returns `URL` only if the link leads to the web service, the content server or an allowed host in the settings. Links come from other players, and
/// any other host could learn this phone's IP address.
PlayerAvatarType GetAvatarType(const std::string& link);
/// If there is no allowed link or the download fails, the future gets the default avatar.
PictureFuture GetPlayerAvatar(const std::string& link);
const Engine::Bytes& GetDefaultAvatar();
/// Gets the access token that the social network requires for avatars; empty if there is none.
Engine::Ref<Tech::Future<std::string>> GetAccessToken();
}

}

NAMES_OF(Logic::PlayerAvatarType, None, Bot, URL);
