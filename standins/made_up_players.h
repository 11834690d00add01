#pragma once
#include "engine/core/date_time.h"
#include "engine/core/json.h"
#include <optional>
#include <string>
#include <vector>

namespace StandIns {

/// A row of a leaderboard: a real or a generated player.
struct Ranked {
    std::string Id, Name, Country;
    /// Avatar image: "portraits/07.png" on this service, or a full URL. Empty: no image.
    std::string Face;
    std::int64_t Trophies = 0;
    std::int64_t Earnings = 0, Matches = 0; // coins won and matches played in the leaderboard's week
};

/// Generated players for the leaderboards. They are deterministic: within a week, each request returns the same players, and only their earnings and
/// numbers of matches grow.
namespace MadeUpPlayers {

/// Returns the generated players of a league in the week that ends at `weekEnd`. There are 80 with different names, more than a league needs. Their
/// earnings include all full hours before `now`, except the last hour of the week.
std::vector<Ranked> OfLeague(int league, Engine::DateTime weekEnd, Engine::DateTime now);
/// Returns the 5,000 generated players of the world ranking, most trophies first.
std::vector<Ranked> OfWorld();

/// Returns the statistics, cards and league of a generated player; nullopt if no generated player has this id.
std::optional<Engine::Json> RecordOf(const std::string& id, Engine::DateTime now);

}

}
