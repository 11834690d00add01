#pragma once
#include "logic/game/ball/match_physicals.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Moves the balls that are bowled to one player. For each ball, call `Reset`, `PrepareBall`, `BowlBall`.
class CricketGameplayBallMover final : public Tech::Service {
public:
    /// Raised when the ball bounces, at most once per delivery. Not raised if it reaches the stumps without a bounce.
    Engine::Event<> BallBounced;

    const Engine::Ref<IBowledBallPhysical> BallPhysical;

    /// `keepsBallShown` true: the ball stays visible after its flight. For tools that compare flights.
    explicit CricketGameplayBallMover(Engine::Ref<IBowledBallPhysical> ballPhysical, bool keepsBallShown = false);

    void Setup() { BallPhysical->Instantiate(); }
    void Reset(BowlerHand bowlerHand, BowlerApproach bowlerApproach);
    void PrepareBall() { BallPhysical->SetTrail(false); }
    /// Starts the flight. The returned timer ends with the flight, long after the ball has passed the batter. To hide the ball earlier, for example
    /// when it is hit, delete the timer.
    Engine::Ref<Tech::Timer> BowlBall(const BowlingAction& delivery);
    /// Call it after each tap. Marks the position of the ball at that moment, if the player gets help with the timing (`HitAssist`).
    void BallHit();

    bool IsBallMoving() const { return _flight.Exists(); }
    /// Where the ball leaves the bowler's hand.
    Engine::Vector3 StartPos() const { return _startPos; }

private:
    void moveBall(const BowlingAction& delivery, float seconds);

    const bool _keepsBallShown;
    Engine::Vector3 _startPos;
    Tech::Link<Tech::Timer> _flight;
    bool _hasBounced = false;
};

}
