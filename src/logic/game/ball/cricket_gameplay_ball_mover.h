#pragma once
#include "logic/game/ball/match_physicals.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Flies the deliveries of one side, one after the other. In a ball: `Reset`, `PrepareBall`, `BowlBall`.
class CricketGameplayBallMover final : public Tech::Service {
public:
    /// Once a delivery, when it comes down before the stumps.
    Engine::Event<> BallBounced;

    const Engine::Ref<IBowledBallPhysical> BallPhysical;

    /// `keepsBallShown`: it stays where its flight ends, for tools that compare flights.
    explicit CricketGameplayBallMover(Engine::Ref<IBowledBallPhysical> ballPhysical, bool keepsBallShown = false);

    void Setup() { BallPhysical->Instantiate(); }
    void Reset(BowlerHand bowlerHand, BowlerApproach bowlerApproach);
    void PrepareBall() { BallPhysical->SetTrail(false); }
    /// Ends with the flight, long after the ball has passed the batter. Delete it to take the ball away, as when it is struck.
    Engine::Ref<Tech::Timer> BowlBall(const BowlingAction& delivery);
    /// After each tap: shows beginners where the ball was.
    void BallHit();

    bool IsBallMoving() const { return _flight.Exists(); }
    /// Where the hand lets go of the ball.
    Engine::Vector3 StartPos() const { return _startPos; }

private:
    void moveBall(const BowlingAction& delivery, float seconds);

    const bool _keepsBallShown;
    Engine::Vector3 _startPos;
    Tech::Link<Tech::Timer> _flight;
    bool _hasBounced = false;
};

}
