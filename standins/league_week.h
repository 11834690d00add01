#pragma once
#include "engine/core/date_time.h"
#include "engine/core/json.h"
#include <optional>

namespace StandIns {

/// The league data that a player gets when a week is over: places by earnings among those of the same league, the first ten go up.
/// `old` as the game last saved it, if it did. Within a running week nothing but its state changes.
Engine::Json NextLeagueWeek(const std::optional<Engine::Json>& old, const std::vector<Engine::Json>& rivals, Engine::DateTime now);

}
