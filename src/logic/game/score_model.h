#pragma once
#include "logic/game/player_standings.h"
#include "tech/general/log.h"

namespace Logic {

class GameModel;
enum class ModeType : std::uint16_t;

/// Describes the match after a ball.
struct EndOfRoundData {
    /// Number of the next ball, not of the ball that has just ended.
    std::uint32_t RoundNumber;
    /// The match's own standings, not a copy, so they change at the end of the over.
    Engine::Ref<const Logic::Standings> Standings;
    /// One entry per player, in the order that `Standings` had at the end of the ball.
    PlayerScores ScoresForStandings;
};

/// Describes the match after an over. `OverNumber` is the number of the next over.
struct EndOfOverData {
    std::uint32_t OverNumber = 0;
    Engine::Bytes ToBytes() const;
    static EndOfOverData FromBytes(const Engine::Bytes& bytes);
};

/// Keeps the score of a match, and determines the winner. In an online match, each device has its own score model with the same scores.
class IScoreModel {
public:
    virtual ~IScoreModel() = default;
    /// Raised at the start of each over.
    Engine::Event<> ScoresReset;
    /// Raised after each ball, although the standings only change at the end of an over.
    Engine::Event<const Standings&> StandingsUpdated;

    virtual const Players& AllPlayers() const = 0;
    virtual GameModel& Model() const = 0;
    virtual const Engine::Ref<Standings>& GameStandings() const = 0;

    /// Begins the over `GameModel::CurrentOver` for all players.
    virtual void StartOver() = 0;
    /// Called after each ball. Changes neither the scores nor the standings.
    virtual EndOfRoundData CalculateEndOfTurnResults() = 0;
    /// Updates the standings after an over, and advances the game model to the next over.
    virtual EndOfOverData CalculateEndOfOverResults() = 0;
    virtual void AddScoreForPlayer(const PlayerData& player, RoundScore score) = 0;
    /// Returns the number of balls in the current over for which the player has a score.
    virtual std::int32_t GetLastRoundPlayerHasScoreFor(const PlayerData& player) const = 0;
    /// Returns null and reports an error if the player isn't in this match. `AddScoreForPlayer` and the `GetLast...` functions throw instead.
    virtual Engine::Ref<PlayerScore> GetScoreForPlayer(const PlayerData& player) const = 0;
    virtual RoundScore GetLastTurnScoreForPlayer(const PlayerData& player) const = 0;
    virtual PlayerScores GetScoresForAllPlayers() const = 0;
    virtual bool IsWinConditionMet() const = 0;
    /// True if the over is tied, so that each player must bat one more ball.
    virtual bool CheckForSuperOver() const = 0;
    /// Makes this player the winner of a match that ends early, for example after a lost connection. Doesn't change the order of the standings.
    virtual void ForceWinForPlayer(const PlayerData& winner) = 0;
};

class BaseScoreModel : public IScoreModel {
public:
    BaseScoreModel(Players players, GameModel& model, Engine::Ref<Tech::ILogger> logger);

    const Players& AllPlayers() const override { return _gameStandings.Players; }
    GameModel& Model() const override { return _model; }
    const Engine::Ref<Standings>& GameStandings() const override { return _gameStandings.GameStandings; }
    void StartOver() override;
    EndOfRoundData CalculateEndOfTurnResults() override;
    EndOfOverData CalculateEndOfOverResults() override;
    void AddScoreForPlayer(const PlayerData& player, RoundScore score) override { scoreOf(player)->AddRoundScore(score); }
    std::int32_t GetLastRoundPlayerHasScoreFor(const PlayerData& player) const override { return scoreOf(player)->LastRoundHasScoreFor(); }
    Engine::Ref<PlayerScore> GetScoreForPlayer(const PlayerData& player) const override;
    RoundScore GetLastTurnScoreForPlayer(const PlayerData& player) const override { return scoreOf(player)->GetLastRoundScore(); }
    PlayerScores GetScoresForAllPlayers() const override { return _playerScores; }
    bool IsWinConditionMet() const override;
    bool CheckForSuperOver() const override;
    void ForceWinForPlayer(const PlayerData& winner) override;

protected:
    virtual const IPlayerOverStandings& CurrentOverStandings() const = 0;

    PlayerGameStandings _gameStandings;
    Engine::Ref<Tech::ILogger> _logger;

private:
    std::size_t placeOf(const PlayerData& player) const;
    const Engine::Ref<PlayerScore>& scoreOf(const PlayerData& player) const;

    GameModel& _model;
    PlayerScores _playerScores; // in the same order as the players
};

/// The player with the most runs wins the over. A player who has won at least half of the overs wins the match.
class RoundBasedPlayerOverStandings : public IPlayerOverStandings {
public:
    RoundBasedPlayerOverStandings(const IScoreModel& scores, Tech::ILogger& logger) : _scores(scores), _logger(logger) {}
    Standings CalculateStandingsForOverInProgress() const override;
    Standings CalculateFinalStandingsForOver() const override;

private:
    const IScoreModel& _scores;
    Tech::ILogger& _logger;
};
class RoundBasedScoreModel : public BaseScoreModel {
public:
    using BaseScoreModel::BaseScoreModel;
    void StartOver() override;

protected:
    const IPlayerOverStandings& CurrentOverStandings() const override { return _currentOverStandings; }

private:
    RoundBasedPlayerOverStandings _currentOverStandings{*this, *_logger};
};

/// The player with the most runs in the whole match wins. If both have the same number, the match continues with another over.
class HeadToHeadPlayerOverStandings : public IPlayerOverStandings {
public:
    explicit HeadToHeadPlayerOverStandings(const IScoreModel& scores) : _scores(scores) {}
    Standings CalculateStandingsForOverInProgress() const override;
    Standings CalculateFinalStandingsForOver() const override;

private:
    Standings byTotalScore() const;
    const IScoreModel& _scores;
};
class HeadToHeadScoreModel : public BaseScoreModel {
public:
    using BaseScoreModel::BaseScoreModel;

protected:
    const IPlayerOverStandings& CurrentOverStandings() const override { return _currentOverStandings; }

private:
    HeadToHeadPlayerOverStandings _currentOverStandings{*this};
};

struct ScoreModelFactory {
    Logic::Players Players;
    GameModel& Model;
    Engine::Ref<Tech::ILogger> Logger;
    Engine::Ref<IScoreModel> Create(ModeType mode) const;
};

}
