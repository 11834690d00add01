#include "view/game/sides/game_split_screen_sequence.h"
#include "logic/core/end_clock.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::Globals;
using Logic::RoundScore;
using Tech::New;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

/// Seconds after the expected end of a ball until the connection is checked.
constexpr float TimeBeforeRoundConnection = 2;
}

GameSplitScreenSequence::GameSplitScreenSequence(Tech::Scope& scope)
    : Wicket(New<View::Wicket>(scope, false)), _gameScreenModel(Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()) {}

Logic::ClientGameRunner& GameSplitScreenSequence::runner() const { return *_gameScreenModel->GameRunner; }
WendrockPlayerView& GameSplitScreenSequence::opponent() const { return dynamic_cast<WendrockPlayerView&>(*runner().GetTarvelOpponent()); }
bool GameSplitScreenSequence::allBallsAreShown() const {
    const auto& game = runner().GameModel;
    return _shownBalls >= game.Mode().NumberOfRounds + _superBalls;
}
/// Number of the next ball to show, as in the packets of both sides. Super balls start at 1 again.
std::uint32_t GameSplitScreenSequence::nextBall() const {
    return static_cast<std::uint32_t>(_shownBalls < runner().GameModel.Mode().NumberOfRounds ? _shownBalls : _superBalls - 1) + 1;
}
bool GameSplitScreenSequence::isOverDone() const { return opponent().HasBatted(runner().GameModel.CurrentOver); }
bool GameSplitScreenSequence::hasScore() const { return _currentOverScores.size() > _shownBalls; }

// ---- before the balls

void GameSplitScreenSequence::Start() {
    Service::Start();
    AddDependant(Wicket);
}

void GameSplitScreenSequence::SetupGame() {
    Wicket->Setup();
    OpponentGameCam->SetCameraActive(false);
    // The local player's side raises this event when all scores of the opponent's over have arrived.
    const auto human = std::dynamic_pointer_cast<WendrockPlayerView>(runner().HumanPlayerView);
    On(human->EndOfOverPacketReceived, [this] {
        _currentOverScores = _gameScreenModel->GameScorerModel().GetScoreForPlayer(*opponent().PlayerData)->GetRoundScoresForLastOver();
        checkQueuedStrikes(); // the scores may include a ball whose own packet was lost
    });
}

void GameSplitScreenSequence::Reset() {
    if (const auto& batter = OpponentBatterPhysical()) batter->Reset(Logic::BowlerHand::Right);
}

void GameSplitScreenSequence::endRoutines() {
    if (const auto ended = std::exchange(_showing, nullptr)) ended->Delete();
    Wicket->End();
}

void GameSplitScreenSequence::BowlerSelect() {
    SetSplitScreenActive(false, 0);
    OpponentGameCam->SetCameraActive(false);
    Logic::EndClock(_delayTimerCheck);
}

Routine GameSplitScreenSequence::PrepareForStartOfOver(std::uint32_t bowlerCardID, std::uint32_t batterCardID) {
    // Everything is reset before loading, because the opponent may be ready sooner and already bat.
    _currentOverScores.clear();
    _shownBalls = _takenStrikes = _superBalls = 0;
    _queuedBallStrikes.clear();
    _currentMainPlayerRound = 0;
    _playerRoundFinished = false;
    opponent().HoldEndOfPlayerPacket = true;
    OpponentGameCam->ResetCamera(false);
    const auto bowler = NewCoroutine(Wicket->SetBowler(bowlerCardID), true, "GameSplitScreenSequence.PrepareForStartOfOver.createOpponentBowler");
    const auto batter = NewCoroutine(Wicket->SetBatter(batterCardID), true, "GameSplitScreenSequence.PrepareForStartOfOver.createOpponentBatter");
    co_await bowler;
    co_await batter;
}

void GameSplitScreenSequence::RunRound() { watch(); }

// ---- packets from the opponent

void GameSplitScreenSequence::RunSplitScreen(const Logic::PlayerBallStrike& strike) {
    _queuedBallStrikes.push_back(strike);
    Log::Info("GameSplitScreenSequence.RunSplitScreen => received ball strike - current number is " +
              std::to_string(_takenStrikes + _queuedBallStrikes.size()));
    OpponentPacketReceived.Raise();
    checkQueuedStrikes();
}

void GameSplitScreenSequence::OpponentScoreReceived(const RoundScore& score) {
    const auto known = _gameScreenModel->GameScorerModel().GetScoreForPlayer(*opponent().PlayerData)->GetRoundScoresForLastOver().size();
    if (_currentOverScores.size() >= known) return; // the score is already in the list, for example from the packet for the end of the over
    _currentOverScores.push_back(score);
    Log::Info("GameSplitScreenSequence.OpponentScoreReceived - number of received scores = " + std::to_string(_currentOverScores.size()));
    OpponentPacketReceived.Raise();
    checkQueuedStrikes();
}

/// Removes the strikes of skipped balls from the queue.
void GameSplitScreenSequence::dropShownStrikes() {
    for (; _takenStrikes < _shownBalls && !_queuedBallStrikes.empty(); ++_takenStrikes) _queuedBallStrikes.pop_front();
}

/// Shows the balls in order. Skips a ball if its strike never arrived, its replay was interrupted, the replays have fallen behind, or the player's
/// over has ended.
void GameSplitScreenSequence::checkQueuedStrikes() {
    if (SequenceIsRunning() || allBallsAreShown() || (!_canShowSplitScreen && !_playerRoundFinished)) return;
    dropShownStrikes();
    const bool wasCutOff = _takenStrikes > _shownBalls;
    const auto queued = _queuedBallStrikes.size(), waiting = _currentOverScores.size() - std::min(_currentOverScores.size(), _shownBalls);
    // True if the player has reached a ball whose score has already arrived. If only one ball is waiting, it is still replayed.
    const bool isBehind = waiting > 0 && _currentMainPlayerRound > _shownBalls && (waiting > 1 || queued != 1);
    const bool isShort = _playerRoundFinished || wasCutOff || isBehind;
    Log::Info("GameSplitScreenSequence.checkQueuedStrikes with count " + std::to_string(queued) + ", scores waiting " + std::to_string(waiting) +
              (isShort ? ": short form" : ""));
    if (!isShort && (queued == 0 || !_canStartNextSplitScreen)) return;
    watch();
    if (isShort) {
        _showing = NewCoroutine(closeUnseen(), false, "GameSplitScreenSequence.RunSplitScreen_ShortForm");
        return goOnWhenBroken(true);
    }
    const auto strike = _queuedBallStrikes.front();
    _queuedBallStrikes.pop_front();
    ++_takenStrikes;
    _showing = NewCoroutine(replay(strike), false, "GameSplitScreenSequence.RunSplitScreen");
    goOnWhenBroken(false);
}

/// If showing a ball fails with an error, continues, because super balls and the end of the over wait for all balls. After a failed replay,
/// `checkQueuedStrikes` still reports the ball's score. `isShort`: this was already the attempt to report only the score, so it isn't repeated.
void GameSplitScreenSequence::goOnWhenBroken(bool isShort) {
    On(_showing->BrokenOff, [this, shown = _shownBalls, isShort] {
        if (isShort && _shownBalls == shown) ++_shownBalls;
        goOn();
    });
}

/// Marks the opponent's current ball as played, and reports its score: 0 runs if no score has arrived, for example after a lost connection.
void GameSplitScreenSequence::closeBall() {
    const auto ball = nextBall();
    const auto score = hasScore() ? _currentOverScores[_shownBalls] : RoundScore();
    ++_shownBalls;
    opponent().SetCurrentBallState(ball, GameplayBallState::Played, true);
    EndOfOpponentRound.Raise(ball, score);
}

void GameSplitScreenSequence::goOn() {
    _showing = nullptr;
    if (!allBallsAreShown()) return checkQueuedStrikes();
    opponent().HoldEndOfPlayerPacket = false;
}

Routine GameSplitScreenSequence::replay(Logic::PlayerBallStrike strike) {
    const std::uint32_t round = nextBall();
    auto& other = opponent();
    other.SetCurrentBallState(round, GameplayBallState::Replay, false);
    Log::Info("GameSplitScreenSequence.runOpponentSplitScreenRound for round " + std::to_string(round) + " where player is at round " +
              std::to_string(_currentMainPlayerRound));
    const auto* delivery = &Logic::AllBowlingFlights::BowlingFlights().At(strike.BowlingActionID);
    SplitScreenRoundBegins.Raise(delivery);
    resetRound(delivery);
    const auto ball = Wicket->Replay(strike, [this, delivery] {
        const auto& launch = OpponentBatter->HitBallLaunchData;
        if (launch.battingShotResult != Logic::BattingShotResult::NoShot) OpponentBallHit.Raise(*delivery, OpponentBatter->BallStrikeTime);
        if (launch.battingAction) StadiumSceneReferences::Instance->BallHit(launch.battingAction, launch.hitForce, false);
    });
    co_await ball;
    if (!hasScore() || _currentOverScores[_shownBalls].Score <= 3) Wicket->HitBall->ignoreTriggersAfterRoundEnd(); // fours and sixes roll on

    const auto patience = NewTimerInSeconds(2);
    while (!hasScore() && !patience->IsDeleted()) co_await NextFrame();
    if (!hasScore()) other.SetCurrentBallState(round, GameplayBallState::NotReceived, false);
    while (!hasScore() && !isOverDone()) co_await NextFrame();
    closeBall();
    StadiumSceneReferences::Instance->ResetOpponentEffects();
    if (!_queuedBallStrikes.empty()) co_await Tech::Milliseconds(2000); // shows the score before the next replay begins
    goOn();
}

Routine GameSplitScreenSequence::closeUnseen() {
    opponent().SetCurrentBallState(nextBall(), GameplayBallState::Replay, false);
    SplitScreenRoundBegins.Raise(nullptr);
    Log::Info("Short form paused at round " + std::to_string(nextBall()) + " - over scores = " + std::to_string(_currentOverScores.size()));
    while (!hasScore() && !isOverDone()) co_await NextFrame();
    Log::Info("Short form passed!");
    closeBall();
    // This pause must be shorter than 2 s, because a replay can start only in the first 2 s after the player's shot. Otherwise, after one skipped
    // ball, all later balls of this over would be skipped, too.
    co_await Tech::Milliseconds(1800);
    goOn();
}

// ---- during the player's own balls

void GameSplitScreenSequence::resetRound(const Logic::BowlingAction* delivery) {
    Log::Info("GameSplitScreenSequence.doSplitScreenRoundReset");
    Wicket->Reset(delivery);
}

/// Called when the player's own ball is bowled. If the replay of an opponent's ball was interrupted or never began, reports the score of this ball
/// now, if it has arrived. Otherwise, marks the opponent's previous ball as not received if its score is missing.
void GameSplitScreenSequence::catchUp() {
    const std::uint32_t last = _currentMainPlayerRound - 1;
    if (hasScore() && (_shownBalls < last || _takenStrikes > _shownBalls)) return closeBall();
    if (last > _currentOverScores.size()) opponent().SetCurrentBallState(last, GameplayBallState::NotReceived, false);
}

void GameSplitScreenSequence::SetSplitScreenActive(bool isActive, std::uint32_t playerRound) {
    Log::Info(std::string("GameSplitScreenSequence.SetSplitScreenActive ") + (isActive ? "True" : "False"));
    _currentMainPlayerRound = playerRound;
    _canShowSplitScreen = _canStartNextSplitScreen = isActive;
    if (isActive) {
        checkQueuedStrikes();
        return watch();
    }
    OnSplitScreenPause.Raise();
    endRoutines();
    resetRound(nullptr);
    if (_currentMainPlayerRound != 0) catchUp();
}

void GameSplitScreenSequence::SetSplitScreenContinue(bool canContinue) { _canStartNextSplitScreen = canContinue; }

/// Gives the opponent 2 s to play the ball with the same number, and then marks this ball as not received.
void GameSplitScreenSequence::PlayerRoundEnded(std::uint32_t playerRound) {
    const auto patience = NewTimerInSeconds(2);
    On(patience->Elapsed, [this, playerRound] {
        const auto& states = opponent().CurrentOverBallStates;
        const auto state = states.find(playerRound);
        if (state == states.end() || (state->second != GameplayBallState::Played && !SequenceIsRunning()))
            opponent().SetCurrentBallState(playerRound, GameplayBallState::NotReceived, false);
    });
}

void GameSplitScreenSequence::PlayerOverEnded() {
    _playerRoundFinished = true;
    checkQueuedStrikes();
}

void GameSplitScreenSequence::PrepareForSuperBall() {
    endRoutines();
    Logic::EndClock(_delayTimerCheck);
    _playerRoundFinished = false;
    dropShownStrikes();
    ++_superBalls;
    _shownBalls = _takenStrikes = runner().GameModel.Mode().NumberOfRounds + _superBalls - 1; // all balls before this super ball
}

void GameSplitScreenSequence::DoGameEndSequence() {
    Logic::EndClock(_delayTimerCheck);
    endRoutines();
    Wicket->ClearBalls();
    opponent().HoldEndOfPlayerPacket = false;
}

// ---- missing packets

void GameSplitScreenSequence::watch() {
    Logic::EndClock(_delayTimerCheck);
    _delayTimerCheck = NewTimerInSeconds(ApproximateRoundLength + TimeBeforeRoundConnection);
    On(_delayTimerCheck->Elapsed, [this] { checkConnection(); });
}

void GameSplitScreenSequence::checkConnection() {
    const auto& human = dynamic_cast<const HumanPlayerView&>(*runner().HumanPlayerView);
    if (!isOverDone() && human.Clocks->IsNearLimit()) OnConnectionProblems.Raise();
}

}
