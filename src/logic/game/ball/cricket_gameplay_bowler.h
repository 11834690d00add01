#pragma once
#include "logic/game/ball/match_physicals.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Places the bowler, and lets him run up and turn to the result. Knows nothing of the ball's flight.
class CricketGameplayBowler final : public Tech::Service {
public:
    static constexpr float DefaultBowlerRunUpTime = 3.3333f;

    const Engine::Ref<IBowlerPhysical> BowlerPhysical;

    explicit CricketGameplayBowler(Engine::Ref<IBowlerPhysical> bowlerPhysical);

    void Setup() { BowlerPhysical->Instantiate(); }
    /// `bowlerAnimationID`: the number in the card's `BowlerAnimationID`, 501 to 505.
    void SetBowler(int bowlerAnimationID, BowlerHand bowlerHand, BowlerApproach bowlerApproach);
    /// While the delivery isn't known yet.
    void SetBowler(int bowlerAnimationID, BowlerHand bowlerHand);
    /// Before each ball, which may not be known yet.
    void Reset(const BowlingAction* next = nullptr);
    /// Its end is the moment in which the ball leaves the hand.
    Engine::Ref<Tech::Timer> DoRunup(const BowlingAction& delivery);
    /// The same from the last strides on, for an opponent's ball that is shown again.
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
