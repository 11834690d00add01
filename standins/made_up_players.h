#pragma once
#include "engine/core/date_time.h"
#include "engine/core/json.h"
#include <optional>
#include <string>
#include <vector>

namespace StandIns {

/// Somebody on a ladder, made up or not.
struct Ranked {
    std::string Id, Name, Country;
    /// "portraits/07.png" at this service, or a whole address; empty for who has none.
    std::string Face;
    std::int64_t Trophies = 0;
    std::int64_t Earnings = 0, Matches = 0; // this week
};

/// Who fills the ladders of somebody who plays alone. They are always the same people: a place changes because somebody has won.
namespace MadeUpPlayers {

/// More than a league takes, of the week that ends at `weekEnd`, with what they had earned by the last full hour. All have different names.
std::vector<Ranked> OfLeague(int league, Engine::DateTime weekEnd, Engine::DateTime now);
/// Of the whole world, most trophies first.
std::vector<Ranked> OfWorld();

/// What the game shows of one of them; none for an id that belongs to nobody here.
std::optional<Engine::Json> RecordOf(const std::string& id, Engine::DateTime now);

}

}
