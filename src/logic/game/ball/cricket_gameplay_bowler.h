#pragma once
#include "logic/game/ball/match_physicals.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Positions the bowler, and plays the animations of the run-up and of the reaction to the result. Doesn't move the ball.
class CricketGameplayBowler final : public Tech::Service {
public:
    static constexpr float DefaultBowlerRunUpTime = 3.3333f;
    /// Position along the pitch where the bowler stands when he releases the ball.
    static constexpr float BowlerZ = 2.34f;

    const Engine::Ref<IBowlerPhysical> BowlerPhysical;

    explicit CricketGameplayBowler(Engine::Ref<IBowlerPhysical> bowlerPhysical);

    void Setup() { BowlerPhysical->Instantiate(); }
    /// `bowlerAnimationID`: the number in the card's `BowlerAnimationID`, 501 to 505.
    void SetBowler(int bowlerAnimationID, BowlerHand bowlerHand, BowlerApproach bowlerApproach);
    /// For use before the delivery is known. Assumes the approach `Over` for right-handed bowlers, and `Around` for left-handed bowlers.
    void SetBowler(int bowlerAnimationID, BowlerHand bowlerHand);
    /// Call it before each ball. `next`: the next delivery; null if it isn't known yet.
    void Reset(const BowlingAction* next = nullptr);
    /// Starts the run-up. The returned timer ends when the ball leaves the hand.
    Engine::Ref<Tech::Timer> DoRunup(const BowlingAction& delivery);
    /// Plays only the last 0.5 s of the run-up, for the replay of an opponent's ball.
    Engine::Ref<Tech::Timer> DoOpponentRunUp(const BowlingAction& delivery);
    void BowlerBallReleased();
    void BallResultReceived(bool isWicket) { BowlerPhysical->BowlerAnimatorController().BallResultReceived(isWicket); }

private:
    void place(BowlerHand bowlerHand, BowlerApproach bowlerApproach);
    Engine::Ref<Tech::Timer> untilRelease(float seconds);

    int _currentBowlerAnimationID = 0;
    BowlerHand _currentBowlerHand = BowlerHand::Right;
};

}
