#pragma once
#include "standins/made_up_players.h"

namespace StandIns {

/// Reads a number from a player's save. A value that no game saves counts as 0, because it must not break the leaderboard for the other players.
std::int64_t FigureOf(const Engine::Json& saved, std::string_view name);

/// Returns midnight of the next Monday.
Engine::DateTime EndOfWeek(Engine::DateTime now);

/// How many of the 50 players of a league are promoted and relegated on Monday.
struct LeagueRules {
    int Promotion = 0, Relegation = 0;
};
/// Sorts by earnings, then by the number of matches, best first.
void Rank(std::vector<Ranked>& ladder);
/// Returns 1 for promotion, -1 for relegation and 0 otherwise. The game marks the same zones in its leaderboard.
int WayOf(const std::vector<Ranked>& ladder, std::size_t place, const LeagueRules& rules);

/// A player's result at the end of a week. `Place` counts from 1; `Way` is the result of `WayOf`.
struct LastPlace {
    std::int64_t Place = 0;
    int Way = 0;
};
/// True if the week of this league data has ended.
bool IsWeekOver(const Engine::Json& league, Engine::DateTime now);
/// Returns the league data that a player receives. `old`: as the game last saved it, if ever. `last`: the result of a week that has ended, after
/// which a new one begins; without it, the week continues with the same results. A player without a match gets no place, but can be relegated.
Engine::Json NextLeagueWeek(const std::optional<Engine::Json>& old, const std::optional<LastPlace>& last, Engine::DateTime now);

}
