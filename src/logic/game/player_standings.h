#pragma once
#include "logic/game/player_score.h"
#include "logic/game/sides/player_data.h"

namespace Logic {

/// One player's entry in the standings.
struct PlayerStandingsData {
    Engine::Ref<PlayerData> Player;
    std::int32_t Score = 0;
    /// Scores of the balls in the last finished over.
    std::vector<RoundScore> RoundScores;
    /// Place of the player, from 1.
    std::int32_t Position = 1;
    bool PlayerWon = false;
};
/// One entry per player, normally sorted by place.
using Standings = std::vector<PlayerStandingsData>;
using Players = std::vector<Engine::Ref<PlayerData>>;
using PlayerScores = std::vector<Engine::Ref<PlayerScore>>;

struct IPlayerOverStandings {
    virtual ~IPlayerOverStandings() = default;
    virtual Standings CalculateStandingsForOverInProgress() const = 0;
    virtual Standings CalculateFinalStandingsForOver() const = 0;
};

/// The current standings of a match. `GameStandings` always refers to the same list, which is updated after each over.
struct PlayerGameStandings {
    const Engine::Ref<Standings> GameStandings = std::make_shared<Standings>();
    const Logic::Players Players;
    const std::int32_t NumberOfRounds;

    PlayerGameStandings(Logic::Players players, std::int32_t numberOfRounds) : Players(std::move(players)), NumberOfRounds(numberOfRounds) {
        Reset();
    }
    void Reset();
    void SetPlayerOverStandingsForTurn(const IPlayerOverStandings& over) { *GameStandings = over.CalculateStandingsForOverInProgress(); }
    void SetFinalPlayerOverStandings(const IPlayerOverStandings& over) { *GameStandings = over.CalculateFinalStandingsForOver(); }
    static std::int32_t getTotalRoundsWon(const PlayerScore& score);
};

/// Each function sorts the players by the value in its name, highest first. Players with equal values keep their order. `scores[i]` belongs to
/// `players[i]`.
namespace PlayerStandingsCalculator {
Players OrderPlayersByScoresForCurrentOver(const Players& players, const PlayerScores& scores);
Players OrderPlayersByTotalScores(const Players& players, const PlayerScores& scores);
Players OrderPlayersByRoundsWon(const Players& players, const PlayerScores& scores);
}

/// Functions that read the standings. `GetStandings...` and `GetPositionForPlayer` throw if the player isn't in the standings.
namespace PlayerStandingsUtility {
inline const PlayerStandingsData& GetFirstPlaceStandings(const Standings& standings) { return standings.at(0); }
/// Returns the winner, if the match was played to its end. After `ForceWinForPlayer`, check `PlayerWon` instead, because that function doesn't sort
/// the standings again.
inline const Engine::Ref<PlayerData>& GetPlayerInFirstPlace(const Standings& standings) { return standings.at(0).Player; }
inline const PlayerStandingsData& GetLastPlaceStandings(const Standings& standings) { return standings.at(standings.size() - 1); }
inline const Engine::Ref<PlayerData>& GetPlayerInLastPlace(const Standings& standings) { return GetLastPlaceStandings(standings).Player; }
/// Returns all players with the same score as the last player. Empty if the first player also has this score, because then no player is behind.
Players GetPlayersInLastPlaces(const Standings& standings);
const PlayerStandingsData& GetLastPlaceStandingsInOver(const Standings& standings, std::uint32_t over);
inline const Engine::Ref<PlayerData>& GetPlayerInLastPlaceInOver(const Standings& standings, std::uint32_t over) {
    return GetLastPlaceStandingsInOver(standings, over).Player;
}
Players GetPlayersInLastPlacesInOver(const Standings& standings, std::uint32_t over);
std::size_t GetStandingsIndexForStandingsData(const Standings& standings, const PlayerStandingsData& data);
Players GetPlayersStillInGame(const Standings& standings);
std::size_t GetStandingsIndexForPlayer(const Standings& standings, const PlayerData& player);
const PlayerStandingsData& GetStandingsForPlayer(const Standings& standings, const PlayerData& player);
inline std::int32_t GetPositionForPlayer(const Standings& standings, const PlayerData& player) {
    return GetStandingsForPlayer(standings, player).Position;
}
bool IsInLastPlaces(const Standings& standings, const PlayerData& player);
bool IsInLastPlacesInOver(const Standings& standings, const PlayerData& player, std::uint32_t over);
}

/// Formats a place: 1st, 2nd, 3rd; all other numbers end in "th", even 21th. Throws if the number is below 1.
namespace ScoreUtility {
std::string FormatToOrdinalNumber(std::int64_t number);
std::string FormatToOrdinalNumber(const std::string& number);
}

}
