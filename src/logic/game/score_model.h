#pragma once
#include "logic/game/player_standings.h"
#include "tech/general/log.h"

namespace Logic {

class GameModel;
enum class ModeType : std::uint16_t;

/// After one ball.
struct EndOfRoundData {
    /// The ball about to be played: the model has moved on.
    std::uint32_t RoundNumber;
    /// The live standings.
    Engine::Ref<const Logic::Standings> Standings;
    /// Entry i belongs to the player of `Standings` entry i.
    PlayerScores ScoresForStandings;
};

/// After one over. `OverNumber` is the next one.
struct EndOfOverData {
    std::uint32_t OverNumber = 0;
    Engine::Bytes ToBytes() const;
    static EndOfOverData FromBytes(const Engine::Bytes& bytes);
};

/// Keeps the score of a match and decides it. Both devices of an online match run their own over the same ball scores.
class IScoreModel {
public:
    virtual ~IScoreModel() = default;
    Engine::Event<> ScoresReset;
    Engine::Event<const Standings&> StandingsUpdated;

    virtual const Players& AllPlayers() const = 0;
    virtual GameModel& Model() const = 0;
    virtual const Engine::Ref<Standings>& GameStandings() const = 0;

    /// Opens the game model's current over.
    virtual void StartOver() = 0;
    virtual EndOfRoundData CalculateEndOfTurnResults() = 0;
    /// Places the over and moves the game model to the next one.
    virtual EndOfOverData CalculateEndOfOverResults() = 0;
    virtual void AddScoreForPlayer(const PlayerData& player, RoundScore score) = 0;
    virtual std::int32_t GetLastRoundPlayerHasScoreFor(const PlayerData& player) const = 0;
    /// None, and a report, for somebody who doesn't play. The other questions take that for an error.
    virtual Engine::Ref<PlayerScore> GetScoreForPlayer(const PlayerData& player) const = 0;
    virtual RoundScore GetLastTurnScoreForPlayer(const PlayerData& player) const = 0;
    virtual PlayerScores GetScoresForAllPlayers() const = 0;
    virtual bool IsWinConditionMet() const = 0;
    /// The over is tied and must be settled by one more ball each.
    virtual bool CheckForSuperOver() const = 0;
    /// A win without play. The standings keep their order.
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
    PlayerScores _playerScores; // beside the players
};

/// Each over is won by its own runs, and the match by overs (`GameModel::IsWonBy`).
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

/// The most runs of the whole match win; level ones go on, over by over.
class HeadToHeadPlayerOverStandings : public IPlayerOverStandings {
public:
    explicit HeadToHeadPlayerOverStandings(const IScoreModel& scores) : _scores(scores) {}
    Standings CalculateStandingsForOverInProgress() const override;
    Standings CalculateFinalStandingsForOver() const override;

private:
    Standings plain() const;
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
