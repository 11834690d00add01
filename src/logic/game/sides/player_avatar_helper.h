#pragma once
#include "engine/core/files.h"
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

enum class PlayerAvatarType : std::int32_t { None = 0, Bot = 1, URL = 2 };

/// Downloads players' pictures. Doesn't cache them: for the players of a match, use `PlayerData::GetPlayerAvatarAsync`.
namespace PlayerAvatarHelper {
using PictureFuture = Engine::Ref<Tech::Future<Engine::Bytes>>;

/// Returns `URL` only for hosts in the settings and for the web service. The link comes from another player, and other hosts could learn this phone's
/// IP address.
PlayerAvatarType GetAvatarType(const std::string& link);
/// The future always gets a value: the default picture if there is no other.
PictureFuture GetPlayerAvatar(const std::string& link);
const Engine::Bytes& GetDefaultAvatar();
/// Gets the access token for pictures from the social network; empty if there is none.
Engine::Ref<Tech::Future<std::string>> GetAccessToken();
}

}

NAMES_OF(Logic::PlayerAvatarType, None, Bot, URL);
