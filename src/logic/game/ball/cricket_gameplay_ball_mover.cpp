/*
 * Drives a bowled ball with a timer: each tick computes the position from the release point and
 * the elapsed time, and moves the ball and its shadow there. `BowlBall` itself calls `Reset`, so
 * the release point always fits the delivery that is being bowled.
 */
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/hit_assist.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

CricketGameplayBallMover::CricketGameplayBallMover(Engine::Ref<IBowledBallPhysical> ballPhysical, bool keepsBallShown)
    : Service("Ball Mover"), BallPhysical(std::move(ballPhysical)), _keepsBallShown(keepsBallShown) {}

void CricketGameplayBallMover::Reset(BowlerHand bowlerHand, BowlerApproach bowlerApproach) {
    // A flight that is still running must end first, or its ticks would keep moving the ball.
    if (_flight) _flight->Delete();
    _startPos = BallFlight::ReleasePoint(bowlerHand, bowlerApproach);
    BallPhysical->ResetBall();
    BallPhysical->SetWorldPosition(_startPos);
    BallPhysical->SetActive(false);
    BallPhysical->SetBallActive(false);
    _hasBounced = false;
}

Engine::Ref<Tech::Timer> CricketGameplayBallMover::BowlBall(const BowlingAction& delivery) {
    Reset(delivery.BallHand, delivery.DeliveryApproach);
    const auto flight = NewTimerInSeconds(TimingOf(delivery.DeliverySpeed).BallTravelTime(), "Ball Timer");
    // The delivery is captured by reference and must outlive the flight.
    On(flight->Tick, [this, &delivery, timer = flight.get()] { moveBall(delivery, timer->ElapsedTimeInSeconds()); });
    On(flight->Deleted, [this] {
        if (!_keepsBallShown) BallPhysical->SetBallActive(false);
    });
    _flight = flight;
    BallPhysical->SetActive(true);
    BallPhysical->SetBallActive(true);
    flight->Update(); // the ball must already move in the frame in which it leaves the hand
    return flight;
}

void CricketGameplayBallMover::moveBall(const BowlingAction& delivery, float seconds) {
    const auto place = BallFlight::PlaceAt(delivery, _startPos, seconds);
    BallPhysical->UpdatePosition(place);
    BallPhysical->UpdateShadowChild({place.X, 0.05f, place.Z});
    const float stumps = TimingOf(delivery.DeliverySpeed).BallStumpsTime;
    // A bounce is the first moment at a height of 0.1 or less, up to the time at which the ball
    // reaches the stumps.
    if (_hasBounced || seconds > stumps || place.Y > 0.1f) return;
    // Set before the event: if a listener calls `Reset`, the flag must stay cleared for the next
    // ball.
    _hasBounced = true;
    BallBounced.Raise();
}

void CricketGameplayBallMover::BallHit() {
    const auto& runner = Globals::ScreenModels->GetDataModel<GameScreenModel>()->GameRunner;
    if (runner && HitAssist::IsShownAt(*runner->GameModel.Settings->StadiumData)) BallPhysical->ActivateHitTiming();
}

}
