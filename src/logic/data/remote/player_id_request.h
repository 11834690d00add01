#pragma once
#include "engine/core/event.h"
#include "tech/flow/flow.h"

namespace Logic {

class PlayerDataModel;

namespace PlayerIDRequest {
inline constexpr const char* NewPlayerAPIName = "newplayer";

/// Makes the player known to the web service. An empty id: it failed.
Engine::Ref<Tech::Future<std::string>> RequestPlayerID(PlayerDataModel& playerDataModel);
}

}
