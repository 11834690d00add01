#pragma once
#include "standins/made_up_players.h"

namespace StandIns {

/// Of what a player has saved; 0 for what no game saves. All have a part in a ladder, and whoever sends one such figure must not end it for them.
std::int64_t FigureOf(const Engine::Json& saved, std::string_view name);

/// Midnight of the Monday to come.
Engine::DateTime EndOfWeek(Engine::DateTime now);

/// What a league does with its fifty on Monday; from its table.
struct LeagueRules {
    int Promotion = 0, Relegation = 0;
};
/// By earnings, then by who tried: the first row is first.
void Rank(std::vector<Ranked>& ladder);
/// 1: up, -1: down. The same zones that the game draws around its rows.
int WayOf(const std::vector<Ranked>& ladder, std::size_t place, const LeagueRules& rules);

/// Where a player stood when his week ended; `Place` counts from 1.
struct LastPlace {
    std::int64_t Place = 0;
    int Way = 0;
};
/// Whether the week that this league data tells of has ended.
bool IsWeekOver(const Engine::Json& league, Engine::DateTime now);
/// The league data that a player gets: a new week after one that has ended as `last` says; within a running one nothing but its state
/// changes. `old` as the game last saved it, if it did. Who didn't play has no place to be told of, but goes down with his zone.
Engine::Json NextLeagueWeek(const std::optional<Engine::Json>& old, const std::optional<LastPlace>& last, Engine::DateTime now);

}
