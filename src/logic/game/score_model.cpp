#include "logic/game/score_model.h"
#include "logic/game/game_model.h"
#include "tech/networking/payload.h"

namespace Logic {

using Tech::Log::Info; // writes to the app's log; `_logger` is the log of this match, which is sent with the player's feedback

Engine::Bytes EndOfOverData::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    writer.Put(OverNumber);
    return writer.GetPayload();
}
EndOfOverData EndOfOverData::FromBytes(const Engine::Bytes& bytes) { return {Tech::Networking::PayloadReader(bytes).GetUInt()}; }

BaseScoreModel::BaseScoreModel(Players players, GameModel& model, Engine::Ref<Tech::ILogger> logger)
    : _gameStandings(std::move(players), model.Mode().NumberOfRounds), _logger(std::move(logger)), _model(model) {
    for (std::size_t i = 0; i < AllPlayers().size(); ++i)
        _playerScores.push_back(std::make_shared<PlayerScore>(static_cast<std::int32_t>(i), model.Mode().NumberOfRounds));
}

std::size_t BaseScoreModel::placeOf(const PlayerData& player) const {
    std::size_t i = 0;
    while (i < AllPlayers().size() && !(*AllPlayers()[i] == player)) ++i;
    return i;
}

const Engine::Ref<PlayerScore>& BaseScoreModel::scoreOf(const PlayerData& player) const {
    const auto place = placeOf(player);
    if (place == _playerScores.size()) throw std::out_of_range("No score is kept for " + player.ToString());
    return _playerScores[place];
}

Engine::Ref<PlayerScore> BaseScoreModel::GetScoreForPlayer(const PlayerData& player) const {
    const auto place = placeOf(player);
    if (place < _playerScores.size()) return _playerScores[place];
    Tech::Log::Report(Tech::WendrockException("BaseScoreModel.GetScoreForPlayer => Cannot find player: " + player.ToString()));
    return nullptr;
}

void BaseScoreModel::StartOver() {
    for (const auto& score : _playerScores) score->AdvanceOver(_model.CurrentOver);
    ScoresReset.Raise();
}

EndOfRoundData BaseScoreModel::CalculateEndOfTurnResults() {
    Info("BaseScoreModel.CalculateEndOfTurnResults => End of turn results");
    PlayerScores scores;
    for (const auto& line : *GameStandings()) scores.push_back(scoreOf(*line.Player));
    StandingsUpdated.Raise(*GameStandings()); // as agreed, after each ball, although the standings only change after the over
    return {_model.CurrentTurn, GameStandings(), std::move(scores)};
}

EndOfOverData BaseScoreModel::CalculateEndOfOverResults() {
    Info("BaseScoreModel.CalculateEndOfOverResults => End of over results");
    // First sorts the players by this over and stores their places in it, because the final standings depend on the number of won overs.
    _gameStandings.SetPlayerOverStandingsForTurn(CurrentOverStandings());
    for (const auto& line : *GameStandings()) scoreOf(*line.Player)->UpdateStandingForCurrentOver(line.Position);
    _gameStandings.SetFinalPlayerOverStandings(CurrentOverStandings());
    _model.EndOver();
    return {_model.CurrentOver};
}

bool BaseScoreModel::IsWinConditionMet() const {
    return std::any_of(GameStandings()->begin(), GameStandings()->end(), [](const auto& line) { return line.PlayerWon; });
}

bool BaseScoreModel::CheckForSuperOver() const {
    if (!_model.Mode().CanRunSuperOver()) return false;
    const auto first = _playerScores.at(0)->ScoreForCurrentOver(), second = _playerScores.at(1)->ScoreForCurrentOver();
    for (const auto score : {first, second}) Info("BaseScoreModel.CheckForSuperOver => Found score = " + std::to_string(score));
    return first == second;
}

void BaseScoreModel::ForceWinForPlayer(const PlayerData& winner) {
    // If the match ends while the players pick their cards, the win counts for the over that hasn't begun yet. The runs have already decided the
    // previous over.
    for (const auto& score : _playerScores)
        if (score->LastOverHasScoreFor() + 1 < static_cast<std::int32_t>(_model.CurrentOver)) score->AdvanceOver(_model.CurrentOver);
    for (auto& line : *GameStandings()) {
        line.PlayerWon = *line.Player == winner;
        line.Position = line.PlayerWon ? 1 : 2;
        scoreOf(*line.Player)->UpdateStandingForCurrentOver(line.Position);
    }
    _model.EndOver();
}

void RoundBasedScoreModel::StartOver() {
    BaseScoreModel::StartOver();
    // It is agreed that an additional over begins with new standings. No match has one yet, because the last over always decides the match.
    if (Model().CurrentOver > Model().Mode().NumberOfOvers) _gameStandings.Reset();
}

/// Creates the standings of two players, in the given order. The first player gets position 1. The second player gets position 1 if both have the
/// same value, otherwise 2.
template <class Key> static Standings place(const IScoreModel& scores, const Players& order, Key key) {
    Standings standings;
    std::int32_t before = 0;
    for (const auto& player : order) {
        const auto score = scores.GetScoreForPlayer(*player);
        const auto now = key(*score);
        const auto position = standings.empty() || now == before ? 1 : 2;
        standings.push_back({player, score->TotalScore, score->GetRoundScoresForLastOver(), position, false});
        before = now;
    }
    return standings;
}

Standings RoundBasedPlayerOverStandings::CalculateStandingsForOverInProgress() const {
    const auto order = PlayerStandingsCalculator::OrderPlayersByScoresForCurrentOver(_scores.AllPlayers(), _scores.GetScoresForAllPlayers());
    return place(_scores, order, [](const PlayerScore& score) { return score.ScoreForCurrentOver(); });
}

Standings RoundBasedPlayerOverStandings::CalculateFinalStandingsForOver() const {
    static const std::string where = "RoundBasedPlayerOverStandings.calculateStandingsPositions => ";
    const auto order = PlayerStandingsCalculator::OrderPlayersByRoundsWon(_scores.AllPlayers(), _scores.GetScoresForAllPlayers());
    auto standings = place(_scores, order, PlayerGameStandings::getTotalRoundsWon);
    for (std::size_t i = 0; i < standings.size(); ++i) {
        standings[i].Position = static_cast<std::int32_t>(i) + 1; // different, even if both have won equally many overs
        _logger.Info(where + "Set position to " + std::to_string(i + 1) + " for player - " + standings[i].Player->PlayerName);
    }
    const auto& model = _scores.Model();
    const auto won = PlayerGameStandings::getTotalRoundsWon(*_scores.GetScoreForPlayer(*standings.at(0).Player));
    if (model.IsWonBy(won)) {
        standings[0].PlayerWon = true;
        _logger.Info(where + "Won " + std::to_string(won) + " where overs are " + std::to_string(model.Mode().NumberOfOvers) +
                     " and current is " + std::to_string(model.CurrentOver));
    }
    return standings;
}

Standings HeadToHeadPlayerOverStandings::byTotalScore() const {
    const auto order = PlayerStandingsCalculator::OrderPlayersByTotalScores(_scores.AllPlayers(), _scores.GetScoresForAllPlayers());
    return place(_scores, order, [](const PlayerScore& score) { return score.TotalScore; });
}

Standings HeadToHeadPlayerOverStandings::CalculateStandingsForOverInProgress() const {
    auto standings = byTotalScore();
    const auto& model = _scores.Model();
    if (model.CurrentOver <= model.Mode().NumberOfOvers) return standings;
    // In an additional over, `Score` contains only its runs, as agreed. Not shown: the final standings replace this value immediately.
    for (auto& line : standings) {
        const auto score = _scores.GetScoreForPlayer(*line.Player);
        for (std::uint32_t over = 1; over < model.CurrentOver; ++over) line.Score -= score->GetScoreForOver(over);
    }
    return standings;
}

Standings HeadToHeadPlayerOverStandings::CalculateFinalStandingsForOver() const {
    auto standings = byTotalScore();
    const auto& model = _scores.Model();
    if (model.CurrentOver >= model.Mode().NumberOfOvers && standings.at(0).Score > standings.at(1).Score) standings[0].PlayerWon = true;
    return standings;
}

Engine::Ref<IScoreModel> ScoreModelFactory::Create(ModeType mode) const {
    if (!Engine::IsKnown(mode)) throw std::logic_error("No score model for mode " + Engine::NameOf(mode));
    if (mode == ModeType::HeadToHead) return std::make_shared<HeadToHeadScoreModel>(Players, Model, Logger);
    return std::make_shared<RoundBasedScoreModel>(Players, Model, Logger);
}

}
