#pragma once
#include "standins/made_up_players.h"

namespace StandIns {

/// Leagues are numbered from 1 to this number.
inline constexpr int HighestLeague = 13;

/// Reads a number from a player's save. Returns 0 for an invalid value, so that one player can't break the leaderboard for all others.
std::int64_t FigureOf(const Engine::Json& saved, std::string_view name);

/// Returns midnight at the beginning of the next Monday.
Engine::DateTime EndOfWeek(Engine::DateTime now);

/// How many of the 50 players in a league are promoted and relegated at the end of the week. If `Relegation` isn't 0, all players without a match are
/// relegated, even if they are more than this number.
struct LeagueRules {
    int Promotion = 0, Relegation = 0;
};
/// Sorts by earnings, then by the number of matches, highest first.
void Rank(std::vector<Ranked>& ladder);
/// Returns 1 if the player at `place` (from 0) is promoted, -1 if he is relegated, and 0 otherwise. The game marks the same places in the
/// leaderboard.
int MovementOf(const std::vector<Ranked>& ladder, std::size_t place, const LeagueRules& rules);

/// A player's result at the end of a week. `Place` counts from 1; `Movement` is the result of `MovementOf`.
struct LastPlace {
    std::int64_t Place = 0;
    int Movement = 0;
};
/// True if the week of this league data has ended. False if the player has had no league yet.
bool IsWeekOver(const Engine::Json& league, Engine::DateTime now);
/// Returns the league data that the game receives. `old`: the player's stored data; nullopt: none yet. `last`: the player's result of the week that
/// has just ended; nullopt: the week continues. A player who hasn't played in that week gets no place, but can be relegated.
Engine::Json NextLeagueWeek(const std::optional<Engine::Json>& old, const std::optional<LastPlace>& last, Engine::DateTime now);

}
