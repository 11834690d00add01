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
    /// Picture: "portraits/07.png" on this service, or a full address. Empty: none.
    std::string Face;
    std::int64_t Trophies = 0;
    std::int64_t Earnings = 0, Matches = 0; // this week
};

/// Generated players, who fill the leaderboards. They are deterministic: their places change only because they win matches.
namespace MadeUpPlayers {

/// Returns 80 players with different names, more than a league needs, for the week that ends at `weekEnd`. Their earnings include all full hours
/// before `now`.
std::vector<Ranked> OfLeague(int league, Engine::DateTime weekEnd, Engine::DateTime now);
/// Returns the players of the world ranking, most trophies first.
std::vector<Ranked> OfWorld();

/// Returns a generated player's statistics, cards and league, or nothing for any other id.
std::optional<Engine::Json> RecordOf(const std::string& id, Engine::DateTime now);

}

}
