#include "standins/made_up_players.h"
#include "engine/core/text.h"
#include "standins/league_week.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/format.h>
#include <functional>
#include <numeric>

namespace StandIns {

using Engine::DateTime;
using Engine::Json;
using Engine::TimeSpan;

namespace {

enum Sex { Man, Woman };
struct Person {
    const char *Name, *Country;
    Sex Is = Man;
};
/// There are more than the 50 players of a league, so that the players differ from week to week.
constexpr std::array<Person, 80> People{{
    {"Aarav", "IN"},           {"Diya", "IN", Woman},     {"Kabir", "IN"},           {"Sana", "IN", Woman},     {"Vihaan", "IN"},
    {"Nisha", "IN", Woman},    {"Arjun", "IN"},           {"Meera", "IN", Woman},    {"Rohan", "IN"},           {"Ishita", "IN", Woman},
    {"Dev", "IN"},             {"Ananya", "IN", Woman},   {"Karan", "IN"},           {"Pooja", "IN", Woman},    {"Yash", "IN"},
    {"Tara", "IN", Woman},     {"Nikhil", "IN"},          {"Riya", "IN", Woman},     {"Manav", "IN"},           {"Kavya", "IN", Woman},
    {"Tejas", "IN"},           {"Leela", "IN", Woman},    {"Farhan", "PK"},          {"Hina", "PK", Woman},     {"Bilal", "PK"},
    {"Ayesha", "PK", Woman},   {"Usman", "PK"},           {"Saima", "PK", Woman},    {"Rakib", "BD"},           {"Mitu", "BD", Woman},
    {"Tanvir", "BD"},          {"Nadia", "BD", Woman},    {"Shuvo", "BD"},           {"Kasun", "LK"},           {"Dilini", "LK", Woman},
    {"Nuwan", "LK"},           {"Sanduni", "LK", Woman},  {"Grace", "GB", Woman},    {"Callum", "GB"},          {"Ellie", "GB", Woman},
    {"Oliver", "GB"},          {"Priya", "GB", Woman},    {"Mia", "AU", Woman},      {"Jack", "AU"},            {"Lachlan", "AU"},
    {"Ruby", "AU", Woman},     {"Cooper", "AU"},          {"Thabo", "ZA"},           {"Anika", "ZA", Woman},    {"Sipho", "ZA"},
    {"Lerato", "ZA", Woman},   {"Pieter", "ZA"},          {"Aroha", "NZ", Woman},    {"Liam", "NZ"},            {"Tane", "NZ"},
    {"Sophie", "NZ", Woman},   {"Shanice", "BB", Woman},  {"Andre", "BB"},           {"Kemar", "BB"},           {"Omari", "JM"},
    {"Keisha", "JM", Woman},   {"Dwayne", "JM"},          {"Rashid", "AF"},          {"Laila", "AF", Woman},    {"Zahir", "AF"},
    {"Zara", "AE", Woman},     {"Khalid", "AE"},          {"Noor", "AE", Woman},     {"Vikram", "IN"},          {"Sneha", "IN", Woman},
    {"Aditya", "IN"},          {"Jaya", "IN", Woman},     {"Hamza", "PK"},           {"Ritu", "IN", Woman},     {"Sameer", "IN"},
    {"Imran", "BD"},           {"Chloe", "AU", Woman},    {"Harry", "GB"},           {"Ravi", "LK"},            {"Maya", "NZ", Woman},
}};
/// The cards whose images are the portraits.
constexpr std::array Women{3, 5, 7, 8, 10, 14, 18, 21, 24, 25, 28, 32, 35, 36, 38, 40, 41, 42, 43, 44, 47, 48};
constexpr std::array Men{1, 2, 4, 6, 9, 11, 12, 13, 15, 16, 17, 19, 20, 22, 23, 26, 27, 29, 30, 31, 33, 34, 37, 39, 45, 46};
constexpr int WorldPlayers = 5000; // number of generated players in the world ranking

/// Values of the table `stadiums`. `Prizes`: coins for a win at each of the ten stadiums. `Unlocks`: number of trophies that unlocks each stadium;
/// the last value is the upper limit for players of the tenth stadium.
constexpr std::array<std::int64_t, 10> Prizes{100, 400, 1600, 6000, 20000, 60000, 200000, 600000, 2000000, 6000000};
constexpr std::array<std::int64_t, 11> Unlocks{0, 10, 25, 75, 200, 400, 700, 1200, 1800, 2500, 3300};
/// For each league, about the average number of the stadium at which its players play, before `stadiumOf` limits it to 10. A real player who plays
/// ten matches a day and wins half of them is usually promoted from the first league after a week. Promotion from each later league needs more coins.
/// `tools/simulate_ladder.py` simulates the progress of real players.
constexpr std::array<double, HighestLeague> UsualStadium{3.1, 4.1, 5.2, 6.3, 7.1, 7.4, 7.7, 8.1, 8.7, 9.0, 9.5, 9.6, 10.2};
/// Usual number of trophies that the players of each league have.
constexpr std::array<std::int64_t, HighestLeague> UsualTrophies{12, 45, 110, 220, 380, 600, 900, 1300, 1800, 2500, 3300, 3700, 4000};
/// Number of hours of a week in which generated players play. During the last hour, the leaderboard already shows their final results.
constexpr std::int64_t HoursOfPlay = 7 * 24 - 1;

/// Deterministic random numbers: the same input always gives the same number.
std::uint64_t scramble(std::uint64_t value) {
    value += 0x9e3779b97f4a7c15;
    value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
    value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
    return value ^ (value >> 31);
}
/// Returns a number from 0 to 1. `which`: numbers with the same seed and different `which` are independent.
double chance(std::uint64_t seed, std::uint64_t which) { return std::ldexp(static_cast<double>(scramble(seed ^ scramble(which)) >> 11), -53); }

std::uint64_t seedOf(const std::string& text) {
    std::uint64_t seed = text.size();
    for (const char letter : text) seed = scramble(seed ^ static_cast<unsigned char>(letter));
    return seed;
}

/// Returns an id such as WEEK-0342-2027-0104, which `RecordOf` can read. `index`: of the player in the result of `OfLeague`.
std::string idOf(int league, int index, DateTime weekEnd) { return fmt::format("WEEK-{:02}{:02}-{}", league, index, weekEnd.ToText("yyyy-MMdd")); }

/// Returns how many matches a player plays per day. Some players play many, most play a few, and some play none in this week.
double habitOf(std::uint64_t seed, int index) {
    const double more = chance(seed, 1);
    if (index % 7 == 0) return 9 + more * 9;
    if (index % 4 == 1) return 3 + more * 3;
    if (index % 6 == 5) return 0;
    return 0.4 + more * 1.8;
}

/// Returns the index of the stadium at which a player plays, from 0. `habit`: his matches per day. Players with more matches play at higher stadiums.
/// The most active players play above the level of their league, some of them far above, so that even the best real players have a rival in each
/// league.
std::size_t stadiumOf(std::uint64_t seed, double habit, int league) {
    const double lead = habit >= 9 ? 0.5 + 4 * chance(seed, 6) : habit >= 3 ? 0.4 : 0;
    const double stadium = UsualStadium[static_cast<std::size_t>(league - 1)] + lead + 2.2 * (chance(seed, 5) - 0.5);
    return static_cast<std::size_t>(std::clamp(stadium, 1.0, 10.0)) - 1;
}

/// Adds the matches of the first `hours` hours of the week. `habit`: matches per day. `prize`: coins for a win.
void playWeek(Ranked& player, std::uint64_t seed, double habit, std::int64_t prize, std::int64_t hours) {
    constexpr int hoursAwake = 16;
    const double due = habit / hoursAwake, wins = 0.35 + 0.3 * chance(seed, 2); // matches per hour, share of won matches
    const auto awakeAtStart = static_cast<std::int64_t>(chance(seed, 3) * 24); // hours since the player woke up, when the week begins
    for (std::int64_t hour = 0; hour < hours; ++hour) {
        if ((hour + awakeAtStart) % 24 >= hoursAwake) continue;
        const auto moment = static_cast<std::uint64_t>(100 + hour * 8);
        const int matches = static_cast<int>(due) + (chance(seed, moment) < due - std::floor(due) ? 1 : 0);
        for (int match = 1; match <= matches; ++match) {
            ++player.Matches;
            const auto which = moment + static_cast<std::uint64_t>(match);
            if (chance(seed, which) < wins) player.Earnings += prize;
        }
    }
}

/// Number of trophies that can be won at all ten stadiums together. A player who has them all leads the world ranking.
constexpr double MostTrophies = 4170;
std::int64_t worldTrophies(int rank) { return std::llround(MostTrophies * std::pow(1 - rank / (WorldPlayers + 1.0), 2.4)); }

/// Gives out the portraits in turn, so that all of them appear in a leaderboard.
class Portraits {
public:
    explicit Portraits(std::uint64_t first) : _women(first % Women.size()), _men(first % Men.size()) {}

    std::string Next(Sex sex) {
        const int card = sex == Woman ? Women[_women++ % Women.size()] : Men[_men++ % Men.size()];
        return fmt::format("portraits/{:02}.png", card);
    }

private:
    std::size_t _women, _men;
};

Json numbers(std::size_t count, const std::function<std::int64_t(std::size_t)>& each) {
    Json list = Json::Array();
    for (std::size_t i = 0; i < count; ++i) list.Items.emplace_back(each(i));
    return list;
}

Json statsOf(const Ranked& player, std::uint64_t seed) {
    // At least 30 matches: with fewer, the longest streak could exceed the number of wins.
    const auto matches = 30 + player.Trophies * 2 + static_cast<std::int64_t>(chance(seed, 20) * 60),
               wins = static_cast<std::int64_t>(static_cast<double>(matches) * (0.42 + 0.2 * chance(seed, 21)));
    const auto balls = matches * 17, runs = balls * 2 + wins * 5;
    Json stats = Json::Object();
    stats.Add("DataVersion", 2);
    stats.Add("TotalWinnings", wins * (100 + player.Trophies * 20));
    stats.Add("TotalMatches", matches);
    stats.Add("TotalWins", wins);
    stats.Add("WinPercentage", std::round(1000.0 * static_cast<double>(wins) / static_cast<double>(matches)) / 10);
    Json results = Json::Array(); // latest match first
    int streak = 0, current = 0, longest = 3 + static_cast<int>(chance(seed, 22) * 9);
    for (std::size_t i = 0; i < 10; ++i) {
        const bool hasWon = chance(seed, 30 + i) < 0.5;
        streak = hasWon ? streak + 1 : 0;
        if (std::cmp_equal(streak, i + 1)) current = streak; // no defeat yet
        longest = std::max(longest, streak);
        results.Items.emplace_back(hasWon);
    }
    stats.Add("CurrentWinStreak", current);
    stats.Add("LongestWinStreak", longest);
    stats.Add("TotalSixes", balls / 6);
    stats.Add("TotalBallsFaced", balls);
    stats.Add("TotalRuns", runs);
    stats.Add("TotalFours", balls / 5);
    stats.Add("BestTrophyCount", player.Trophies);
    stats.Add("TotalTimesDismissed", matches * 4 / 3);
    stats.Add("TotalRoundsWon", wins * 2 + matches / 2);
    stats.Add("WinLossResults", std::move(results));
    stats.Add("MatchesLastRoundsGacha", 0);
    stats.Add("BallRecordTimingWindows", Json::Array());
    stats.Add("BallRecordHitMiss", Json::Array());
    return stats;
}

/// Returns the player's league data in the week that ends at `weekEnd`.
Json leagueOf(const Ranked& player, int league, DateTime weekEnd) {
    const auto usualStadium = static_cast<std::size_t>(UsualStadium[static_cast<std::size_t>(league - 1)]);
    Json saved = Json::Object();
    saved.Add("LeagueID", league);
    saved.Add("CurrentWeeklyEarnings", player.Earnings);
    saved.Add("CurrentMatchesPlayed", player.Matches);
    saved.Add("HighestWeeklyEarnings", 20 * Prizes[usualStadium - 1]); // a good week: 20 wins at the league's usual stadium
    saved.Add("PreviousWeekLeagueID", league);
    return NextLeagueWeek(saved, std::nullopt, weekEnd - TimeSpan::FromDays(1));
}

/// Returns the league in which players usually have this number of trophies.
int leagueFor(std::int64_t trophies) {
    const auto above = std::ranges::find_if(UsualTrophies, [&](std::int64_t usual) { return usual > trophies; });
    return std::max(1, static_cast<int>(above - UsualTrophies.begin()));
}

Json record(const Ranked& player, int league, DateTime weekEnd) {
    const auto seed = seedOf(player.Id);
    const auto strength = static_cast<std::int64_t>(leagueFor(player.Trophies));
    Json data = Json::Object();
    data.Add("PlayerId", player.Id);
    for (auto& member : statsOf(player, seed).Members) data.Members.push_back(std::move(member));
    // Each of the eight categories has six cards, the weakest first.
    data.Add("CardIDs", numbers(8, [&](std::size_t slot) {
                 return static_cast<std::int64_t>(6 * slot + 1) +
                        static_cast<std::int64_t>(chance(seed, 50 + slot) * static_cast<double>(std::min<std::int64_t>(strength, 6)));
             }));
    data.Add("CardLevels", numbers(8, [&](std::size_t slot) {
                 return std::min<std::int64_t>(10, 1 + strength * 2 / 3 + static_cast<std::int64_t>(chance(seed, 60 + slot) * 2));
             }));
    auto leagues = leagueOf(player, league, weekEnd);
    leagues.Members.insert(leagues.Members.begin(), {"PlayerId", Json(player.Id)});
    data.Add("Leagues", std::move(leagues));
    return data;
}

}

namespace MadeUpPlayers {

std::vector<Ranked> OfLeague(int league, DateTime weekEnd, DateTime now) {
    league = std::clamp(league, 1, HighestLeague);
    const auto start = weekEnd - TimeSpan::FromDays(7);
    const auto hours = std::clamp<std::int64_t>((now - start).Ticks / TimeSpan::FromHours(1).Ticks, 0, HoursOfPlay);
    const auto week = scramble(static_cast<std::uint64_t>(start.Ticks / TimeSpan::FromDays(1).Ticks) * 16 + static_cast<std::uint64_t>(league));
    std::vector<std::size_t> order(People.size());
    std::iota(order.begin(), order.end(), std::size_t{0});
    std::ranges::sort(order, {}, [&](std::size_t who) { return scramble(week ^ who); });

    std::vector<Ranked> players;
    Portraits portraits(week);
    for (std::size_t i = 0; i < People.size(); ++i) {
        const auto& [name, country, sex] = People[order[i]];
        const auto seed = scramble(week + 1000 * (i + 1));
        Ranked player{idOf(league, static_cast<int>(i), weekEnd), name, country, portraits.Next(sex)};
        const double habit = habitOf(seed, static_cast<int>(i));
        const auto stadium = stadiumOf(seed, habit, league);
        player.Trophies =
            Unlocks[stadium] + static_cast<std::int64_t>(chance(seed, 4) * static_cast<double>(Unlocks[stadium + 1] - Unlocks[stadium]));
        playWeek(player, seed, habit, Prizes[stadium], hours);
        players.push_back(std::move(player));
    }
    return players;
}

std::vector<Ranked> OfWorld() {
    std::vector<Ranked> players;
    Portraits portraits(0);
    for (int rank = 1; rank <= WorldPlayers; ++rank) {
        // The step of 27 gives neighbours in the ranking different names.
        const auto& [name, country, sex] = People[static_cast<std::size_t>(rank * 27) % People.size()];
        Ranked player{"WRLD-" + std::to_string(rank), name, country, portraits.Next(sex)};
        player.Trophies = worldTrophies(rank);
        players.push_back(std::move(player));
    }
    return players;
}

std::optional<Json> RecordOf(const std::string& id, DateTime now) {
    const auto number = [&](std::size_t from, std::size_t count) { return Engine::ParseInt(id.substr(from, count)).value_or(-1); };
    if (id.starts_with("WRLD-")) {
        const auto rank = number(5, id.npos);
        if (rank < 1 || rank > WorldPlayers) return {};
        const auto player = OfWorld()[static_cast<std::size_t>(rank - 1)];
        return record(player, leagueFor(player.Trophies), EndOfWeek(now));
    }
    if (!id.starts_with("WEEK-") || id.size() != 19) return {};
    const auto weekEnd = DateTime::Parse(id.substr(10), "yyyy-MMdd");
    const auto league = static_cast<int>(number(5, 2)), index = static_cast<int>(number(7, 2));
    if (!weekEnd || league < 1 || league > HighestLeague || index < 0 || std::cmp_greater_equal(index, People.size())) return {};
    return record(OfLeague(league, *weekEnd, now)[static_cast<std::size_t>(index)], league, *weekEnd);
}

}

}
