#include "view/game/sides/game_split_screen_sequence.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/pitch.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/ball/bowled_ball_physical.h"
#include "view/game/cricketers/bowler_physical.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/ball/hit_ball_physical.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Engine::Ref;
using Logic::BattingShotResult;
using Logic::Globals;
using Logic::RoundScore;
using Tech::New;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

constexpr float ApproximateRoundLength = 10.2f, TimeBeforeRoundConnection = 2, AdditionalOverTime = 30, AdditionalSuperBallTime = 13;

bool isRunning(const Ref<Tech::Coroutine>& routine) { return routine && !routine->IsDeleted(); }

}

GameSplitScreenSequence::GameSplitScreenSequence(Tech::Scope& scope)
    : Service("Service"), _scope(scope), _gameScreenModel(Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()) {}

Logic::ClientGameRunner& GameSplitScreenSequence::runner() const { return *_gameScreenModel->GameRunner; }
WendrockPlayerView& GameSplitScreenSequence::opponent() const { return dynamic_cast<WendrockPlayerView&>(*runner().GetTarvelOpponent()); }
bool GameSplitScreenSequence::allBallsAreShown() const {
    const auto& game = runner().GameModel;
    return _shownBalls >= game.Mode().NumberOfRounds + _superBalls;
}
/// As both sides number it: a super ball begins again at 1.
std::uint32_t GameSplitScreenSequence::nextBall() const {
    return static_cast<std::uint32_t>(_shownBalls < runner().GameModel.Mode().NumberOfRounds ? _shownBalls : _superBalls - 1) + 1;
}
bool GameSplitScreenSequence::isOverDone() const {
    const auto& overs = opponent().OversCompleted;
    return std::find(overs.begin(), overs.end(), runner().GameModel.CurrentOver) != overs.end();
}
bool GameSplitScreenSequence::isBusy() const { return isRunning(_replay) || isRunning(_shortForm); }

// ---- before balls

void GameSplitScreenSequence::LoadPhysicals() {
    const auto ball = AddDependant(New<BowledBallPhysical>(*_scope, false, false));
    const auto camera = AddDependant(New<GameCameraPhysical>(*_scope, false));
    const auto struck = AddDependant(New<HitBallPhysical>(*_scope, HitBallPhysical::Key::HitBallObj_Opponent));
    _opponentHitBall = AddDependant(New<Logic::CricketGameplayHitBall>(struck));
    _opponentBallMover = AddDependant(New<Logic::CricketGameplayBallMover>(ball));
    OpponentBatter = AddDependant(New<Logic::CricketGameplayBatter>(_opponentHitBall, _gameScreenModel));
    OpponentGameCam = AddDependant(New<GameCameraController>(camera));
    On(GameGlobals::EngineMessageProxy->LateUpdated, [this] {
        if (!OpponentGameCam->IsDeleted()) OpponentGameCam->DoCameraLateUpdate();
    });
}

void GameSplitScreenSequence::SetupGame() {
    _opponentBallMover->Setup();
    OpponentGameCam->SetupCamera();
    OpponentGameCam->ResetCamera(false);
    OpponentGameCam->SetCameraActive(false);
    _opponentHitBall->Setup();
    On(_opponentHitBall->groundTriggered, [](Vector3 place) { StadiumSceneReferences::Instance->GroundHitOpponent(place); });
    On(_opponentHitBall->boundaryTriggered, [](Logic::ScoreType score, Vector3 place) { StadiumSceneReferences::Instance->BoundaryHitOpponent(score, place); });
    // The local side hears of the opponent's whole over.
    const auto human = std::dynamic_pointer_cast<WendrockPlayerView>(runner().HumanPlayerView);
    On(human->EndOfOverPacketReceived, [this] {
        _currentOverScores = _gameScreenModel->GameScorerModel().GetScoreForPlayer(*opponent().PlayerData)->GetRoundScoresForLastOver();
        if (!isBusy()) checkQueuedStrikes(); // a ball whose own packet was lost
    });
}

void GameSplitScreenSequence::Reset() {
    if (_opponentBatterPhysical) _opponentBatterPhysical->Reset(Logic::BowlerHand::Right);
}

void GameSplitScreenSequence::endRoutines() {
    for (auto* routine : {&_replay, &_shortForm})
        if (const auto ended = std::exchange(*routine, nullptr)) ended->Delete();
    _sequenceIsRunning = false;
}

void GameSplitScreenSequence::BowlerSelect() {
    OpponentGameCam->SetCameraActive(false);
    _queuedBallStrikes.clear();
    endRoutines();
    if (_delayTimerCheck) _delayTimerCheck->Delete();
    StadiumSceneReferences::Instance->ResetOpponentEffects();
}

Routine GameSplitScreenSequence::PrepareForStartOfOver(std::uint32_t bowlerCardID, std::uint32_t batterCardID) {
    OpponentGameCam->ResetCamera(false);
    const auto bowler = NewCoroutine(createOpponentBowler(bowlerCardID), true, "GameSplitScreenSequence.PrepareForStartOfOver.createOpponentBowler");
    if (!bowler->IsDeleted()) co_yield bowler;
    const auto batter = NewCoroutine(createOpponentBatter(batterCardID), true, "GameSplitScreenSequence.PrepareForStartOfOver.createOpponentBatter");
    if (!batter->IsDeleted()) co_yield batter;
    _currentOverScores.clear();
    _shownBalls = _takenStrikes = _superBalls = 0;
    _queuedBallStrikes.clear();
    _currentMainPlayerRound = 0;
    _playerRoundFinished = false;
    opponent().HoldEndOfPlayerPacket = true;
}

Routine GameSplitScreenSequence::createOpponentBowler(std::uint32_t id) {
    const auto card = GameGlobals::MetaData->CardCharacterData.At(id);
    if (_opponentBowlerPhysical) _opponentBowlerPhysical->Delete();
    if (OpponentBowler) OpponentBowler->Delete();
    OpponentBowler = nullptr;
    Log::Info("Bowler Character ID for bowler " + std::to_string(id) + " = " + Engine::NameOf(card->GameData->BowlerCharacter));
    _opponentBowlerPhysical = AddDependant(New<BowlerPhysical>(*_scope, card->GameData->BowlerCharacter, id));
    co_yield _opponentBowlerPhysical->LoadAsync();
    OpponentBowler = AddDependant(New<Logic::CricketGameplayBowler>(_opponentBowlerPhysical));
    OpponentBowler->Setup();
    OpponentBowler->SetBowler(std::stoi(card->Data->BowlerAnimationID), card->Data->BowlingHand);
    _opponentBowlerPhysical->SetBowlerLayer(false);
    OpponentGameCam->UpdateCamera(card->Data->BowlingHand, runner().HumanPlayerView->CurrentOpponentBatter().BattingHand);
}

Routine GameSplitScreenSequence::createOpponentBatter(std::uint32_t id) {
    const auto card = GameGlobals::MetaData->CardCharacterData.At(id);
    if (_opponentBatterPhysical) _opponentBatterPhysical->Delete();
    Log::Info("Batter Character ID for batter " + std::to_string(id) + " = " + Engine::NameOf(card->GameData->BatterCharacter));
    _opponentBatterPhysical = AddDependant(New<BatterPhysical>(*_scope, card));
    co_yield _opponentBatterPhysical->LoadAsync();
    _opponentBatterPhysical->Instantiate();
    OpponentBatter->Setup(_opponentBatterPhysical, _opponentBallMover->StartPos(), card->Data->BattingHand);
    _opponentBatterPhysical->SetBatterLayer(false);
}

void GameSplitScreenSequence::RunRound() {
    OpponentGameCam->SetCameraActive(true);
    watch();
}

// ---- what comes from the opponent

void GameSplitScreenSequence::RunSplitScreen(const Logic::PlayerBallStrike& strike) {
    _queuedBallStrikes.push_back(strike);
    Log::Info("GameSplitScreenSequence.RunSplitScreen => received ball strike - current number is " + std::to_string(_takenStrikes + _queuedBallStrikes.size()));
    OpponentPacketReceived.Raise();
    if (!isBusy()) checkQueuedStrikes();
}

void GameSplitScreenSequence::OpponentScoreReceived(const RoundScore& score) {
    const auto known = _gameScreenModel->GameScorerModel().GetScoreForPlayer(*opponent().PlayerData)->GetRoundScoresForLastOver().size();
    if (_currentOverScores.size() >= known) return; // the end of over brought it already
    _currentOverScores.push_back(score);
    Log::Info("GameSplitScreenSequence.OpponentScoreReceived - number of received scores = " + std::to_string(_currentOverScores.size()));
    OpponentPacketReceived.Raise();
    if (!isBusy()) checkQueuedStrikes();
}

/// Balls are shown in their order. One whose replay was cut off, or whose strike never came, is closed unseen as soon as its score is there.
void GameSplitScreenSequence::checkQueuedStrikes() {
    _replay = _shortForm = nullptr;
    if (allBallsAreShown() || (!_canShowSplitScreen && !_playerRoundFinished)) return;
    for (; _takenStrikes < _shownBalls && !_queuedBallStrikes.empty(); ++_takenStrikes) _queuedBallStrikes.pop_front();
    const bool wasCutOff = _takenStrikes > _shownBalls;
    const auto queued = _queuedBallStrikes.size(), waiting = _currentOverScores.size() - std::min(_currentOverScores.size(), _shownBalls);
    const bool isBehind = waiting > 0 && _currentMainPlayerRound > _shownBalls && (waiting > 1 || queued != 1);
    const bool isShort = _playerRoundFinished || wasCutOff || isBehind;
    Log::Info("GameSplitScreenSequence.checkQueuedStrikes with count " + std::to_string(queued) + ", scores waiting " + std::to_string(waiting) + (isShort ? ": short form" : ""));
    if (!isShort && (queued == 0 || !_canStartNextSplitScreen)) return;
    _sequenceIsRunning = true;
    watch();
    if (isShort) {
        _shortForm = NewCoroutine(closeUnseen(), false, "GameSplitScreenSequence.RunSplitScreen_ShortForm");
        return goOnWhenBroken(_shortForm);
    }
    const auto strike = _queuedBallStrikes.front();
    _queuedBallStrikes.pop_front();
    ++_takenStrikes;
    _replay = NewCoroutine(replay(strike), false, "GameSplitScreenSequence.RunSplitScreen");
    goOnWhenBroken(_replay);
}

/// An error costs a ball its picture, never the match: the super ball and the end of the over wait for all balls.
void GameSplitScreenSequence::goOnWhenBroken(const Ref<Tech::Coroutine>& routine) {
    On(routine->Deleted, [this, shown = _shownBalls, isShort = routine == _shortForm, given = std::weak_ptr(routine)] {
        const auto ended = given.lock();
        if (!ended || !ended->HasBrokenOff()) return;
        if (isShort && _shownBalls == shown) ++_shownBalls;
        goOn();
    });
}

/// Without any score, as after a lost connection: no runs.
void GameSplitScreenSequence::closeBall() {
    const auto ball = nextBall();
    const auto score = _shownBalls < _currentOverScores.size() ? _currentOverScores[_shownBalls] : RoundScore();
    ++_shownBalls;
    opponent().SetCurrentBallState(ball, GameplayBallState::Played, true);
    EndOfOpponentRound.Raise(ball, score);
}

void GameSplitScreenSequence::goOn() {
    _sequenceIsRunning = false;
    if (!allBallsAreShown()) return checkQueuedStrikes();
    opponent().HoldEndOfPlayerPacket = false;
    _replay = _shortForm = nullptr;
}

Routine GameSplitScreenSequence::replay(Logic::PlayerBallStrike strike) {
    const std::uint32_t round = nextBall();
    auto& other = opponent();
    other.SetCurrentBallState(round, GameplayBallState::Replay, false);
    Log::Info("GameSplitScreenSequence.runOpponentSplitScreenRound for round " + std::to_string(round) + " where player is at round " + std::to_string(_currentMainPlayerRound));
    const auto& delivery = Logic::AllBowlingFlights::BowlingFlights().At(strike.BowlingActionID);
    SplitScreenRoundBegins.Raise(&delivery);
    _showConnectionProblemsEffect = false;
    resetRound(false);
    const auto& human = *runner().HumanPlayerView;
    _opponentBallMover->Reset(human.SelectedBowler().BowlingHand, delivery.DeliveryApproach);
    OpponentBatter->Reset(_opponentBallMover->StartPos(), human.CurrentOpponentBatter().BattingHand, true);
    _opponentBallMover->PrepareBall();
    const auto runUp = OpponentBowler->DoOpponentRunUp(delivery);
    if (!runUp->IsDeleted()) co_yield runUp;

    OpponentBowler->BowlerBallReleased();
    const auto& timing = Logic::AllBowlingTimingData::BowlingTimings().At(delivery.DeliverySpeed);
    const float strikeTime = timing.BallPerfectTime + strike.BallHitPerfectTimeOffset;
    const auto flight = _opponentBallMover->BowlBall(delivery);
    const auto clock = NewTimerInSeconds(timing.BallTravelTime());
    while (clock->ElapsedTimeInSeconds() < std::min(strikeTime, timing.BallBatTime)) {
        _opponentBatterPhysical->BatterAnimatorController().UpdateLeaningPreparation(clock->ElapsedTimeInSeconds(), timing.BallPerfectTime);
        co_yield NextFrame();
    }
    OpponentBatter->SplitScreenStartAttempt(delivery, strike);
    while (clock->ElapsedTimeInSeconds() < timing.BallBatTime) co_yield NextFrame();
    OpponentBatter->SplitScreenStrikeBall(delivery, strike);

    const auto& launch = OpponentBatter->HitBallLaunchData;
    if (launch.battingShotResult != BattingShotResult::NoShot) OpponentBallHit.Raise(delivery, strikeTime);
    const auto stadium = StadiumSceneReferences::Instance;
    if (stadium && launch.battingAction) stadium->BallHit(launch.battingAction, launch.hitForce, false);
    if (launch.battingShotResult == BattingShotResult::BallHit) {
        flight->Delete();
        const auto ball = std::dynamic_pointer_cast<GamePhysical>(_opponentHitBall->HitBallPhysical);
        OpponentGameCam->BeginFollowBallObject(ball->SceneObject, launch.battingAction->HittingZone, launch.hitForce, false);
    } else if (OpponentBatter->BatterOut) {
        if (stadium) stadium->BatterDismissal(Logic::BallFlight::SecondsTo(Logic::Pitch::StumpsZ, delivery) - clock->ElapsedTimeInSeconds(), false);
    } else if (OpponentBatter->BatterBodyHit) {
        flight->Delete();
    }
    OpponentBowler->BallResultReceived(OpponentBatter->BatterOut);
    const auto travel = NewTimerInSeconds(5, "Split Screen Hit Ball Travel Timer");
    co_yield travel;
    if (_currentOverScores.size() <= _shownBalls || _currentOverScores[_shownBalls].Score <= 3) _opponentHitBall->ignoreTriggersAfterRoundEnd();

    const auto patience = NewTimerInSeconds(2);
    while (_currentOverScores.size() <= _shownBalls) {
        if (patience->IsDeleted()) {
            other.SetCurrentBallState(round, GameplayBallState::NotReceived, false);
            if (isOverDone()) break;
        }
        co_yield NextFrame();
    }
    closeBall();
    if (stadium) stadium->ResetOpponentEffects();
    if (!_queuedBallStrikes.empty()) co_yield Tech::Milliseconds(2000);
    goOn();
}

Routine GameSplitScreenSequence::closeUnseen() {
    opponent().SetCurrentBallState(nextBall(), GameplayBallState::Replay, false);
    SplitScreenRoundBegins.Raise(nullptr);
    _showConnectionProblemsEffect = false;
    Log::Info("Short form paused at round " + std::to_string(nextBall()) + " - over scores = " + std::to_string(_currentOverScores.size()));
    while (_currentOverScores.size() <= _shownBalls && !isOverDone()) co_yield NextFrame();
    Log::Info("Short form passed!");
    closeBall();
    co_yield Tech::Milliseconds(2000);
    goOn();
}

// ---- beside the player's own balls

void GameSplitScreenSequence::resetRound(bool doCatchUp) {
    Log::Info("GameSplitScreenSequence.doSplitScreenRoundReset");
    _opponentBallMover->BallPhysical->SetBowledBallLayer(false);
    _opponentBallMover->Reset(runner().HumanPlayerView->SelectedBowler().BowlingHand, Logic::BowlerApproach::Over);
    if (OpponentBowler) OpponentBowler->Reset();
    _opponentHitBall->ResetBall(false, true);
    OpponentGameCam->ResetCamera(_showConnectionProblemsEffect);
    if (StadiumSceneReferences::Instance) StadiumSceneReferences::Instance->ResetOpponentEffects();
    if (doCatchUp && _currentMainPlayerRound != 0) catchUp();
}

/// What was under way when the player's own ball began is closed at once, and a ball that hasn't come is marked.
void GameSplitScreenSequence::catchUp() {
    if (_shownBalls < std::min<std::size_t>(_currentOverScores.size(), _currentMainPlayerRound - 1) || (_takenStrikes > _shownBalls && _currentOverScores.size() > _shownBalls))
        return closeBall();
    const std::uint32_t last = _currentMainPlayerRound - 1;
    if (last > _currentOverScores.size()) opponent().SetCurrentBallState(last, GameplayBallState::NotReceived, false);
}

void GameSplitScreenSequence::SetSplitScreenActive(bool isActive, std::uint32_t playerRound) {
    Log::Info(std::string("GameSplitScreenSequence.SetSplitScreenActive ") + (isActive ? "True" : "False"));
    _currentMainPlayerRound = playerRound;
    _canShowSplitScreen = _canStartNextSplitScreen = isActive;
    if (isActive) {
        if (!isBusy()) checkQueuedStrikes();
        return watch();
    }
    OnSplitScreenPause.Raise();
    _showConnectionProblemsEffect = true;
    endRoutines();
    resetRound(true);
}

void GameSplitScreenSequence::SetSplitScreenContinue(bool canContinue) { _canStartNextSplitScreen = canContinue; }

void GameSplitScreenSequence::PlayerRoundEnded(std::uint32_t playerRound) {
    const auto patience = NewTimerInSeconds(2);
    On(patience->Elapsed, [this, playerRound] {
        const auto& states = opponent().CurrentOverBallStates;
        const auto state = states.find(playerRound);
        if (state == states.end() || (state->second != GameplayBallState::Played && !isBusy()))
            opponent().SetCurrentBallState(playerRound, GameplayBallState::NotReceived, false);
    });
}

void GameSplitScreenSequence::PlayerOverEnded() {
    _playerRoundFinished = true;
    if (!isBusy()) checkQueuedStrikes();
}

void GameSplitScreenSequence::PrepareForSuperBall() {
    endRoutines();
    if (_delayTimerCheck) _delayTimerCheck->Delete();
    _playerRoundFinished = false;
    for (; _takenStrikes < _shownBalls && !_queuedBallStrikes.empty(); ++_takenStrikes) _queuedBallStrikes.pop_front();
    ++_superBalls;
    _shownBalls = _takenStrikes = runner().GameModel.Mode().NumberOfRounds + _superBalls - 1;
}

void GameSplitScreenSequence::DoGameEndSequence() {
    if (_delayTimerCheck) _delayTimerCheck->Delete();
    _opponentHitBall->ResetBall(false, true);
    _opponentBallMover->Reset(Logic::BowlerHand::Right, Logic::BowlerApproach::Over);
    endRoutines();
    opponent().HoldEndOfPlayerPacket = false;
}

// ---- when nothing comes

void GameSplitScreenSequence::watch() {
    if (_delayTimerCheck) _delayTimerCheck->Delete();
    _delayTimerCheck = NewTimerInSeconds(ApproximateRoundLength + TimeBeforeRoundConnection);
    On(_delayTimerCheck->Elapsed, [this] { checkConnection(); });
}

void GameSplitScreenSequence::checkConnection() {
    const auto human = std::dynamic_pointer_cast<HumanPlayerView>(runner().HumanPlayerView);
    if (!human || isOverDone() || !human->TotalOverTimer || human->TotalOverTimer->IsDeleted()) return;
    if (human->TotalOverTimer->RemainingTimeInSeconds() > (runner().GameModel.InSuperBall ? AdditionalSuperBallTime : AdditionalOverTime)) return;
    OnConnectionProblems.Raise();
    _showConnectionProblemsEffect = true;
}

}
