/*
 * Places the bowler, starts his animation and hands back a timer that ends at the release of the
 * ball. `SetBowler` stores the animation ID and the hand that later calls read, so it has to come
 * before `Reset` and the run-ups. The position, by contrast, is taken afresh from each delivery.
 * `BowlerBallReleased` hides the ball in the hand, and the next `Reset` shows it again.
 */
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/ball_flight.h"

namespace Logic {

CricketGameplayBowler::CricketGameplayBowler(Engine::Ref<IBowlerPhysical> bowlerPhysical)
    : Service("Bowler"), BowlerPhysical(std::move(bowlerPhysical)) {}

void CricketGameplayBowler::SetBowler(int bowlerAnimationID, BowlerHand bowlerHand) {
    SetBowler(bowlerAnimationID, bowlerHand, bowlerHand == BowlerHand::Left ? BowlerApproach::Around : BowlerApproach::Over);
}

void CricketGameplayBowler::SetBowler(int bowlerAnimationID, BowlerHand bowlerHand, BowlerApproach bowlerApproach) {
    place(bowlerHand, bowlerApproach);
    _currentBowlerAnimationID = bowlerAnimationID;
    _currentBowlerHand = bowlerHand;
    // Comes last, because it reads the two fields set above. Without a delivery, it keeps the
    // position that `place` has just set.
    Reset();
}

void CricketGameplayBowler::Reset(const BowlingAction* next) {
    if (next) place(next->BallHand, next->DeliveryApproach);
    BowlerPhysical->BowlerAnimatorController().ResetAnimation(_currentBowlerAnimationID, _currentBowlerHand == BowlerHand::Left);
    BowlerPhysical->ResetFigure();
    BowlerPhysical->SetHeldBallVisible(true);
}

Engine::Ref<Tech::Timer> CricketGameplayBowler::DoRunup(const BowlingAction& delivery) {
    place(delivery.BallHand, delivery.DeliveryApproach);
    const auto timer = untilRelease(DefaultBowlerRunUpTime);
    BowlerPhysical->BowlerAnimatorController().AnimateDelivery(_currentBowlerAnimationID);
    BowlerPhysical->ResetFigure();
    return timer;
}

Engine::Ref<Tech::Timer> CricketGameplayBowler::DoOpponentRunUp(const BowlingAction& delivery) {
    // Together 3.33 s, the length of the full run-up: an animation that starts 2.83 s in reaches
    // the release when the timer of 0.5 s ends.
    static constexpr float Shown = 0.5f, Skipped = 2.83f;
    struct Move {
        const char* State;
        float Seconds;
    };
    const auto move = [this]() -> Move {
        switch (_currentBowlerAnimationID) {
        case 502: return {"502_medium", 5.1f};
        case 503: return {"503_slow", 4.3f};
        case 504: return {"504_finger_spin", 4.3f};
        case 505: return {"505_wrist_spin", 4.3f};
        // Also used for unknown IDs, including the initial 0.
        default: return {"501_fast", 5.1f};
        }
    }();
    place(delivery.BallHand, delivery.DeliveryApproach);
    const auto timer = untilRelease(Shown);
    // The offset is a fraction of the whole animation: 2.83 / 5.1 = 0.55 for 501, but 2.83 / 4.3 =
    // 0.66 for 503.
    BowlerPhysical->BowlerAnimatorController().AnimateTutorialDemonstrationDelivery(move.State, Skipped / move.Seconds);
    return timer;
}

void CricketGameplayBowler::BowlerBallReleased() {
    BowlerPhysical->BowlerAnimatorController().ClearTriggers();
    BowlerPhysical->SetHeldBallVisible(false);
}

void CricketGameplayBowler::place(BowlerHand bowlerHand, BowlerApproach bowlerApproach) {
    BowlerPhysical->SetWorldPosition({BallFlight::ReleasePoint(bowlerHand, bowlerApproach).X, 0, BowlerZ});
}

/// Returns a timer until the release of the ball. The current frame counts as part of the run-up. If the frame took longer than the run-up, the ball
/// is released immediately.
Engine::Ref<Tech::Timer> CricketGameplayBowler::untilRelease(float seconds) {
    return NewTimerInSeconds(std::max(0.f, seconds - DeltaTimeInSeconds), "Bowler Timer");
}

}
