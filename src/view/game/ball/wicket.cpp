/*
 * Plays one side's balls: loads the camera, balls and figures, and connects the match logic to the
 * scene through event handlers. Each ball is one coroutine, `play`, which waits for the run-up,
 * releases the ball, counts the time until it is at the bat and lets `strike` settle the result.
 * Meanwhile, `Tap` only hands the attempted stroke to `Batter`. `_ball` and `_clock` belong to the
 * current ball, and `End` deletes both before another ball begins. `Setup` needs the objects from
 * `LoadBalls`; `SetBowler` and `SetBatter` need the camera controller.
 */
#include "view/game/ball/wicket.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/pitch.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/general/tell.h"
#include "view/game/ball/bowled_ball_physical.h"
#include "view/game/ball/hit_ball_physical.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/bowler_physical.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::BattingShotResult;
using Logic::BowlingAction;
using Logic::ScoreType;
using Tech::New;
using Tech::Routine;

Wicket::Wicket(Tech::Scope& scope, bool isPlayers) : Service("Wicket"), _scope(scope), _isPlayers(isPlayers) {}

// ---- loading

const Ref<GameCameraPhysical>& Wicket::camera() {
    // Created on first use, because `LoadCamera` is optional. Whichever of `LoadCamera` and
    // `LoadBalls` runs first creates the camera, and the other gets the same object.
    if (!_camera) _camera = AddDependant(New<GameCameraPhysical>(*_scope, _isPlayers));
    return _camera;
}

Routine Wicket::LoadCamera(Engine::Handle<CameraBehaviourSetup> first, float seconds) {
    co_await camera()->LoadAsync();
    // Creates `GameCam`, which the next line uses. `Setup` later finds it and doesn't create a
    // second controller.
    setupCamera();
    GameCam->SwapToCameraBehaviour(first, seconds);
}

// Must run only once for a wicket, because each call adds another controller and another handler
// that runs in every frame.
void Wicket::setupCamera() {
    GameCam = AddDependant(New<GameCameraController>(_camera));
    On(GameGlobals::EngineMessageProxy->LateUpdated, [this] {
        const auto camera = _camera->Camera();
        if (!camera.Exists()) return; // the scene of the match may already be unloaded
        // The figures turn to the ball first, then the camera is updated. The steps below come
        // last, so that they use the camera's position in this frame.
        if (_isWatched) watchBall();
        GameCam->DoCameraLateUpdate();
        const Engine::Camera* flying = _isWatched ? &*camera : nullptr; // only while it shows a ball, the camera can fly over the cricketers
        if (BatterPhysical) BatterPhysical->LeaveAtEdgeOf(flying);
        if (BowlerPhysical) BowlerPhysical->LeaveAtEdgeOf(flying);
        // `_struckBall` is still null if `LoadCamera` ran ahead of `LoadBalls`. The origin is then
        // used as the ball's place.
        const Vector3 ball = _struckBall && _struckBall->SceneObject.Exists() ? _struckBall->WorldPosition() : Vector3{};
        if (const auto stadium = StadiumSceneReferences::Instance; stadium && _isPlayers) stadium->SeenFrom(*camera, ball);
        GroundSign::TurnNewestSign(*camera, MatchLayers::OfSide(_isPlayers), ball);
    });
    GameCam->SetupCamera();
    GameCam->ResetCamera(false);
}

// The order follows the constructors: the mover needs the bowled ball, `HitBall` needs the struck
// ball, and `Batter` needs `HitBall`. `Batter` gets its figure later, in `SetBatter`.
void Wicket::LoadBalls(bool showsTiming, bool isTutorialBall) {
    camera(); // creates the camera, which must load together with the balls
    _bowledBall = AddDependant(New<BowledBallPhysical>(*_scope, isTutorialBall, showsTiming));
    BallMover = AddDependant(New<Logic::CricketGameplayBallMover>(_bowledBall));
    _struckBall =
        AddDependant(New<HitBallPhysical>(*_scope, _isPlayers ? HitBallPhysical::Key::HitBallObj : HitBallPhysical::Key::HitBallObj_Opponent));
    HitBall = AddDependant(New<Logic::CricketGameplayHitBall>(_struckBall));
    Batter = AddDependant(New<Logic::CricketGameplayBatter>(HitBall, Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()));
}

// Call it once, because a second call would add the handlers below again, and each bounce or
// boundary would be handled twice.
void Wicket::Setup() {
    if (!GameCam) setupCamera();
    BallMover->Setup();
    _bowledBall->SetBowledBallLayer(_isPlayers);
    HitBall->Setup();
    On(HitBall->groundTriggered, [this](Vector3 place) {
        auto& stadium = *StadiumSceneReferences::Instance;
        _isPlayers ? stadium.GroundHitPlayer(place) : stadium.GroundHitOpponent(place);
    });
    if (_isPlayers) On(BallMover->BallBounced, [this] { StadiumSceneReferences::Instance->RaiseDust(_bowledBall->BallPlace()); });
    On(GameCam->BallLies, [this](Vector3 place) { StadiumSceneReferences::Instance->BallLies(Score(), place, _isPlayers); });
    On(GameCam->BallIsOver, [this] {
        // Stops the figures from following the ball. The handler in `setupCamera` then also passes
        // null to `LeaveAtEdgeOf`.
        _isWatched = false;
        _bowledBall->HideHitTiming();
        if (_isPlayers) StadiumSceneReferences::Instance->HideTimingLine();
        if (!BatterPhysical || BatterPhysical->State() != Tech::Physical::PhysicalState::Instantiated) return; // the next batter may still be loading
        BatterPhysical->StopParticleEffects(); // otherwise, the bat's trail would stretch from the shot to the batter's new position
        BatterPhysical->BatterAnimatorController().AnimateAfterBall(Score());
    });
    On(HitBall->boundaryTriggered, [this](ScoreType score, Vector3 place) {
        auto& stadium = *StadiumSceneReferences::Instance;
        BatterPhysical->BatterAnimatorController().RememberBoundary(score);
        GameCam->BallIsAway();
        // The opponent's side ends here, so the camera's `BoundaryHit` is called for the player's
        // side only.
        if (!_isPlayers) return stadium.BoundaryHitOpponent(score, place);
        stadium.BoundaryHitPlayer(score, place);
        GameCam->BoundaryHit();
    });
}

// ---- bowler and batter

Routine Wicket::SetBowler(std::uint32_t cardID) {
    const auto card = GameGlobals::MetaData->CardCharacterData.At(cardID);
    if (BowlerPhysical) BowlerPhysical->Delete();
    if (Bowler) Bowler->Delete();
    // Stays null during the load below, so that a `Reset` in the meantime skips the bowler instead
    // of using the deleted one.
    Bowler = nullptr;
    Tech::Log::Info("Bowler Character ID for bowler " + std::to_string(cardID) + " = " + Engine::NameOf(card->GameData->BowlerCharacter));
    BowlerPhysical = AddDependant(New<View::BowlerPhysical>(*_scope, card->GameData->BowlerCharacter, cardID));
    co_await BowlerPhysical->LoadAsync();
    Bowler = AddDependant(New<Logic::CricketGameplayBowler>(BowlerPhysical));
    Bowler->Setup();
    _bowlingHand = card->Data->BowlingHand;
    // The animation ID must begin with a number, because `std::stoi` throws an exception
    // otherwise.
    Bowler->SetBowler(std::stoi(card->Data->BowlerAnimationID), _bowlingHand);
    BowlerPhysical->SetBowlerLayer(_isPlayers);
    // Passes on the hands of both figures. Until the batter of this over is set, his hand is still
    // the default or that of the previous batter; `SetBatter` then updates the camera again.
    updateCamera();
}

Routine Wicket::SetBatter(std::uint32_t cardID) {
    const auto card = GameGlobals::MetaData->CardCharacterData.At(cardID);
    if (BatterPhysical) BatterPhysical->Delete();
    Tech::Log::Info("Batter Character ID for batter " + std::to_string(cardID) + " = " + Engine::NameOf(card->GameData->BatterCharacter));
    BatterPhysical = AddDependant(New<View::BatterPhysical>(*_scope, card));
    co_await BatterPhysical->LoadAsync();
    BatterPhysical->Instantiate();
    _battingHand = card->Data->BattingHand;
    // `Batter` itself is kept and only receives the new figure, unlike `Bowler`, which is created
    // again for each card.
    Batter->Setup(BatterPhysical, BallMover->StartPos(), _battingHand);
    BatterPhysical->SetBatterLayer(_isPlayers);
    updateCamera();
}

void Wicket::updateCamera() const { GameCam->UpdateCamera(_bowlingHand, _battingHand); }

// ---- a ball

void Wicket::Reset(const BowlingAction* delivery) {
    // Comes first, because a ball that is still running could otherwise strike after everything
    // has been reset.
    End();
    if (Bowler) Bowler->Reset(delivery);
    // Comes before the batter's reset, which takes the start position from the mover. Without a
    // delivery, a right-hander bowling over the wicket is assumed.
    BallMover->Reset(delivery ? delivery->BallHand : Logic::BowlerHand::Right, delivery ? delivery->DeliveryApproach : Logic::BowlerApproach::Over);
    if (Batter->BatterPhysical) Batter->Reset(BallMover->StartPos(), _battingHand, !_isPlayers); // null before the first over
    HitBall->ResetBall(_isPlayers, true);
    GameCam->ResetCamera(false);
    auto& stadium = *StadiumSceneReferences::Instance;
    if (!_isPlayers) return stadium.OpponentTurnStarted();
    stadium.TurnStarted();
    if (delivery) stadium.AlignTimingLine(*delivery);
}

void Wicket::ClearBalls() {
    HitBall->ResetBall(_isPlayers, true);
    // The hand and approach are only defaults here; the next `Reset` sets those of the real
    // delivery.
    BallMover->Reset(Logic::BowlerHand::Right, Logic::BowlerApproach::Over);
}

Ref<Tech::Coroutine> Wicket::Play(const BowlingAction& delivery, std::function<void()> whenStruck) {
    // The coroutine keeps a pointer to `delivery`, not a copy, so the caller must keep it alive
    // until the ball has been struck.
    return begin(play(&delivery, nullptr, std::move(whenStruck)));
}

Ref<Tech::Coroutine> Wicket::Replay(const Logic::PlayerBallStrike& strike, std::function<void()> whenStruck) {
    const auto& delivery = Logic::AllBowlingFlights::BowlingFlights().At(strike.BowlingActionID);
    // The strike is copied for the coroutine, so the caller's object may disappear while the ball
    // is running.
    return begin(play(&delivery, std::make_shared<Logic::PlayerBallStrike>(strike), std::move(whenStruck)));
}

Ref<Tech::Coroutine> Wicket::begin(Routine ball) {
    End();
    return _ball = NewCoroutine(std::move(ball), true, "Wicket.Play");
}

/// Makes the bowler and both batters look at the ball.
void Wicket::watchBall() const {
    // The bowled ball is watched until the hit ball is active. Both figures must exist, which
    // holds while `_isWatched` is true.
    const auto& struck = _struckBall->SceneObject;
    const Vector3 place = struck.Exists() && struck.Active() ? _struckBall->WorldPosition() : _bowledBall->BallPlace();
    BatterPhysical->Watch(place);
    BowlerPhysical->Watch(place);
}

void Wicket::End() {
    _isWatched = false;
    // `_ball` is already null when the coroutine is deleted, so a nested call of `End` wouldn't
    // delete it again.
    if (const auto ball = std::exchange(_ball, nullptr)) ball->Delete();
    // Deleted as well, so that `BallFlies` isn't raised for a cancelled ball.
    if (_clock) _clock->Delete();
}

Routine Wicket::play(const BowlingAction* delivery, Ref<const Logic::PlayerBallStrike> replayed, std::function<void()> whenStruck) {
    const auto& timing = Logic::TimingOf(delivery->DeliverySpeed);
    BallMover->PrepareBall();
    const auto runUp = replayed ? Bowler->DoOpponentRunUp(*delivery) : Bowler->DoRunup(*delivery);
    co_await EndOf(runUp);

    Bowler->BowlerBallReleased();
    if (_isPlayers) StadiumSceneReferences::Instance->BallReleased();
    _flight = BallMover->BowlBall(*delivery);
    const auto clock = NewTimerInSeconds(timing.BallTravelTime());
    _clock = clock;
    // Captures a plain pointer, because a counted reference in the timer's own event would keep
    // the timer alive.
    On(clock->Tick, [this, timer = clock.get()] { Tech::Tell(BallFlies, timer->ElapsedTimeInSeconds()); });
    clock->Update(); // also counts the time of the frame in which the ball was released
    _isWatched = true;
    Tech::Tell(BallReleased);

    bool awaitsSwing = replayed != nullptr; // false for the player's own balls, because his taps call `Tap`
    // For example, a perfect time of 0.6 s and an offset of -0.1 s start the swing at 0.5 s. With
    // an offset of 0.1 s, the swing would be due at 0.7 s, possibly after the loop has ended.
    const float swingAt = replayed ? timing.BallPerfectTime + replayed->BallHitPerfectTimeOffset : 0;
    while (clock->ElapsedTimeInSeconds() < timing.BallBatTime) {
        if (awaitsSwing && clock->ElapsedTimeInSeconds() >= swingAt) {
            awaitsSwing = false;
            Batter->SplitScreenStartAttempt(*delivery, *replayed);
        }
        BatterPhysical->BatterAnimatorController().UpdateLeaningPreparation(clock->ElapsedTimeInSeconds(), timing.BallPerfectTime);
        co_await Tech::NextFrame();
    }
    if (awaitsSwing) Batter->SplitScreenStartAttempt(*delivery, *replayed); // a late tap, or the last frame was long
    // Passes the measured time instead of `BallBatTime`, because the loop ends on the first frame
    // at or after that moment.
    strike(*delivery, replayed.get(), clock->ElapsedTimeInSeconds());
    // Must not be empty, because calling an empty `std::function` throws. Called after `strike`,
    // so that the result can be read.
    whenStruck();

    // Deletes this coroutine together with the timer, so that a caller that waits for the coroutine continues in the next frame.
    const auto travel = NewTimerInSeconds(5, "Hit Ball Travel Timer");
    // Links to this ball's coroutine rather than reading `_ball` later, which might then hold the
    // next ball.
    On(travel->Deleted, [ball = Tech::Link<Tech::Coroutine>(_ball)] {
        if (ball) ball->Delete();
    });
    co_await travel;
}

void Wicket::strike(const BowlingAction& delivery, const Logic::PlayerBallStrike* replayed, float seconds) {
    if (replayed) Batter->SplitScreenStrikeBall(delivery, *replayed);
    else Batter->StrikeBall(delivery);
    const auto& launch = Batter->HitBallLaunchData;
    const bool isHit = launch.battingShotResult == BattingShotResult::BallHit;
    // A ball that misses both bat and body keeps flying towards the stumps.
    if (_flight && (isHit || Batter->BatterBodyHit)) _flight->Delete();
    BowlerPhysical->BowlerAnimatorController().SetBeaten(!isHit);
    Bowler->BallResultReceived(Batter->BatterOut);
    if (isHit) {
        GameCam->BeginFollowBallObject(_struckBall->SceneObject, launch.battingAction->HittingZone, launch.hitForce, _isPlayers);
        const Vector3 velocity = _struckBall->Velocity();
        BowlerPhysical->SeeStroke(launch.launchFromPos, velocity);
        BatterPhysical->SeeStroke(launch.launchFromPos, velocity);
    } else {
        auto& stadium = *StadiumSceneReferences::Instance;
        // Time left until the ball is at the stumps. For example, 0.7 s from the release minus 0.6
        // s elapsed leaves 0.1 s for the stadium's reaction.
        const float toStumps = Logic::BallFlight::SecondsTo(Logic::Pitch::StumpsZ, delivery) - seconds;
        Batter->BatterOut ? stadium.BatterDismissal(toStumps, _isPlayers) : stadium.BatterEscapes(toStumps, _isPlayers);
        BatterPhysical->BatterAnimatorController().RegretMiss(Batter->BatterOut);
        GameCam->ShowMiss(_struckBall->SceneObject);
    }
}

int Wicket::Tap(const BowlingAction& delivery, bool isLeft, float seconds) {
    const int frames = Logic::TapClock::FramesOff(seconds, delivery.DeliverySpeed);
    // Calculated from the whole number of frames, not from `seconds`, so that the stroke matches
    // the returned offset exactly.
    const float time = Logic::TapClock::StrikeTime(frames, delivery.DeliverySpeed);
    if (isLeft) Batter->AttemptToStrikeBallLeft(delivery, time, BatterPhysical->CardID());
    else Batter->AttemptToStrikeBallRight(delivery, time, BatterPhysical->CardID());
    // Called for every tap, even one that will miss, because the result is only settled in
    // `strike`.
    BallMover->BallHit();
    return frames;
}

ScoreType Wicket::Score() const {
    const ScoreType type = HitBall->GetTriggerHitValues();
    // A dismissal counts only if the ball has scored nothing; any other score takes precedence
    // over `BatterOut`.
    return type == ScoreType::Zero && Batter->BatterOut ? ScoreType::Wicket : type;
}

}
