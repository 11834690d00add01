/*
 * Ranks players by runs or won overs and answers questions about a standings list, such as who is
 * last. The three ordering functions share `orderBy` and differ in their key and exception type.
 * The last-place functions share `sharing`, which needs equal scores to be neighbours in the list.
 * Lookups compare players by value, not by pointer, and throw if the player isn't listed.
 */
#include "logic/game/player_standings.h"
#include "tech/general/log.h"
#include <numeric>

namespace Logic {

using Tech::WendrockException;

void PlayerGameStandings::Reset() {
    GameStandings->clear();
    for (const auto& player : Players)
        GameStandings->push_back({player, 0, std::vector<RoundScore>(static_cast<std::size_t>(NumberOfRounds)), 1, false});
}

std::int32_t PlayerGameStandings::getTotalRoundsWon(const PlayerScore& score) {
    return static_cast<std::int32_t>(std::count_if(score.AllStandingsForOvers.begin(), score.AllStandingsForOvers.end(),
                                                   [](const auto& over) { return over.second == 1; }));
}

// `players[i]` and `scores[i]` must belong to the same player. Sorts indices by descending key and
// then copies the players in that order. Keys of 8, 14 and 8 give the indices 1, 0, 2, because the
// stable sort keeps tied players in their given order.
template <class Error, class Key> static Players orderBy(const Players& players, const PlayerScores& scores, Key key) {
    if (players.size() != scores.size()) throw Error("Players and scores must be same size!");
    std::vector<std::size_t> order(players.size());
    std::iota(order.begin(), order.end(), 0);
    std::vector<std::int32_t> keys;
    for (const auto& score : scores) keys.push_back(key(*score));
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) { return keys[a] > keys[b]; });
    Players ordered;
    for (const auto i : order) ordered.push_back(players[i]);
    return ordered;
}

Players PlayerStandingsCalculator::OrderPlayersByScoresForCurrentOver(const Players& players, const PlayerScores& scores) {
    return orderBy<std::invalid_argument>(players, scores, [](const PlayerScore& score) { return score.ScoreForCurrentOver(); });
}
Players PlayerStandingsCalculator::OrderPlayersByTotalScores(const Players& players, const PlayerScores& scores) {
    return orderBy<WendrockException>(players, scores, [](const PlayerScore& score) { return score.TotalScore; });
}
Players PlayerStandingsCalculator::OrderPlayersByRoundsWon(const Players& players, const PlayerScores& scores) {
    return orderBy<WendrockException>(players, scores, PlayerGameStandings::getTotalRoundsWon);
}

namespace PlayerStandingsUtility {

/// Returns all players with the same score as the entry at index `last`. Empty if the first entry also has this score, because then no player is
/// behind.
static Players sharing(const Standings& standings, std::size_t last) {
    Players players;
    const auto score = standings.at(last).Score;
    if (score == standings.front().Score) return players;
    // Walks from `last` towards the front and stops at the first different score: 20, 12, 9, 9
    // with `last` = 3 returns the players at 3 and 2, in this order.
    for (auto i = last + 1; i-- > 0 && standings[i].Score == score;) players.push_back(standings[i].Player);
    return players;
}

// If the list is empty, the index wraps round to the greatest `size_t`, and `at` in `sharing`
// throws.
Players GetPlayersInLastPlaces(const Standings& standings) { return sharing(standings, standings.size() - 1); }

// Goes by `Position`, not by score, and takes the entry nearest the end that isn't in first place.
// Throws if all entries are in first place. `over` only appears in the message.
const PlayerStandingsData& GetLastPlaceStandingsInOver(const Standings& standings, std::uint32_t over) {
    for (auto i = standings.size(); i-- > 0;)
        if (standings[i].Position > 1) return standings[i];
    throw std::invalid_argument("Could not find a last place for over " + std::to_string(over));
}

Players GetPlayersInLastPlacesInOver(const Standings& standings, std::uint32_t over) {
    // The subtraction turns the reference back into an index. This works because it refers to an
    // element of this list, not to a copy.
    return sharing(standings, static_cast<std::size_t>(&GetLastPlaceStandingsInOver(standings, over) - standings.data()));
}

// Returns the size of the list if the player isn't in it. The callers turn this into an exception.
static std::size_t indexOf(const Standings& standings, const PlayerData& player) {
    std::size_t i = 0;
    while (i < standings.size() && !(*standings[i].Player == player)) ++i;
    return i;
}

std::size_t GetStandingsIndexForStandingsData(const Standings& standings, const PlayerStandingsData& data) {
    const auto i = indexOf(standings, *data.Player);
    if (i == standings.size()) throw WendrockException("Standing data was not in standings list.");
    return i;
}

Players GetPlayersStillInGame(const Standings& standings) {
    Players players;
    for (const auto& line : standings) players.push_back(line.Player);
    return players;
}

std::size_t GetStandingsIndexForPlayer(const Standings& standings, const PlayerData& player) {
    const auto i = indexOf(standings, player);
    if (i == standings.size()) throw WendrockException("Player provided is not in standings => " + player.ToString());
    return i;
}

const PlayerStandingsData& GetStandingsForPlayer(const Standings& standings, const PlayerData& player) {
    return standings[GetStandingsIndexForPlayer(standings, player)];
}

static bool isAmong(const Players& players, const PlayerData& player) {
    return std::any_of(players.begin(), players.end(), [&](const auto& other) { return *other == player; });
}
bool IsInLastPlaces(const Standings& standings, const PlayerData& player) { return isAmong(GetPlayersInLastPlaces(standings), player); }
// Throws if everybody is in first place, whereas `IsInLastPlaces` returns false if all scores are
// equal.
bool IsInLastPlacesInOver(const Standings& standings, const PlayerData& player, std::uint32_t over) {
    return isAmong(GetPlayersInLastPlacesInOver(standings, over), player);
}

}

std::string ScoreUtility::FormatToOrdinalNumber(std::int64_t number) {
    static constexpr const char* endings[] = {"th", "st", "nd", "rd"};
    if (number <= 0) throw std::invalid_argument("Ordinal number must be greater than 0");
    return std::to_string(number) + endings[number < 4 ? number : 0];
}

std::string ScoreUtility::FormatToOrdinalNumber(const std::string& number) {
    const auto value = Engine::ParseInt(number);
    // Negative numbers fail the range check here. 0 passes it and is rejected by the other
    // overload, with the same exception type.
    if (!value || !std::in_range<std::uint32_t>(*value)) throw std::invalid_argument("Not a number: " + number);
    return FormatToOrdinalNumber(*value);
}

}
