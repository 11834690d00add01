#pragma once
#include "engine/core/event.h"
#include "tech/flow/flow.h"

namespace Logic {

class PlayerDataModel;

namespace PlayerIDRequest {
inline constexpr const char* NewPlayerAPIName = "newplayer";

/// Registers the player at the web service. The result is the new player id, or an empty string if the request failed.
Engine::Ref<Tech::Future<std::string>> RequestPlayerID(PlayerDataModel& playerDataModel);
}

}
