/*
 * Turns a tap into a shot, and later into a launched ball or a miss. `Reset` prepares each ball,
 * an attempt judges the tap and starts the animation, and `StrikeBall` finishes the ball when it
 * reaches the batter. Between these calls, `HitBallLaunchData.battingShotResult` carries the
 * state: `Pending` means that no tap was judged, `BallHit` that a launch is due, and other values
 * that a miss was already reported. The two `SplitScreen` methods replay a strike from received
 * data along the same path.
 */
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/batting_action_helper.h"
#include "logic/game/ball/cricket_batting_calculations.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/general/tell.h"

namespace Logic {

using Engine::Vector3;

namespace {

/// Returns how late a tap is, in seconds; negative: early.
float lateness(const BowlingAction& delivery, float tapTime) { return tapTime - TimingOf(delivery.DeliverySpeed).BallPerfectTime; }

// The side is tested first, so a tap on the wrong half is `WrongDirection` at whatever time it
// comes. The limits belong to the window: if it is 0.2 s wide, offsets from -0.1 to 0.1 are hits.
// `GetLaunchData` uses the same limits and needs the same skill difference; otherwise a judged hit
// could come back as an empty record.
BattingShotResult judge(bool canStrikeBall, float offset, std::int32_t skillDifference) {
    const float half = BatterStats::GetCurrentTimingRange(skillDifference) * 0.5f;
    return !canStrikeBall  ? BattingShotResult::WrongDirection
           : offset > half ? BattingShotResult::LateMiss
           : offset < -half ? BattingShotResult::EarlyMiss
                            : BattingShotResult::BallHit;
}

}

CricketGameplayBatter::CricketGameplayBatter(Engine::Ref<CricketGameplayHitBall> hitBall, Engine::Ref<GameScreenModel> gameModel)
    : Transient("Batter"), HitBall(std::move(hitBall)), _gameModel(std::move(gameModel)) {}

void CricketGameplayBatter::Setup(Engine::Ref<IBatterPhysical> physical, Vector3 ballReleasePos, BowlerHand batterHandedness) {
    // Must come before `Reset`, which already uses the physical batter.
    BatterPhysical = std::move(physical);
    Reset(ballReleasePos, batterHandedness, false);
}

void CricketGameplayBatter::Reset(Vector3 ballReleasePos, BowlerHand batterHandedness, bool isSplitScreen) {
    BatterPhysical->StopParticleEffects();
    BatterPhysical->Reset(batterHandedness);
    auto& animator = BatterPhysical->BatterAnimatorController();
    if (isSplitScreen)
        animator.ResetReplayBatter();
    else
        animator.ResetAnimation();
    HitBallLaunchData = {};
    BallStrikeTime = 0;
    BatterBodyHit = BatterOut = false;
    _currentBattingAction.reset();
    // A tap on the wrong half never compares the cards, so it relies on these zeros.
    _currentSkillDifference = _currentForceSkillDifference = 0;
    _leftInputReceived = _rightInputReceived = false;
    _ballReleasePosition = ballReleasePos;
}

void CricketGameplayBatter::AttemptToStrikeBallLeft(const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID) {
    // Set before the attempt, because a miss is reported inside it together with the input
    // direction.
    _leftInputReceived = true;
    attemptToStrikeBall(delivery.CanHitLeft, delivery, ballTime, selectedBatID);
}

void CricketGameplayBatter::AttemptToStrikeBallRight(const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID) {
    // Must also be set first because `doFailedBallStrike` reads this flag to decide whether a
    // mistimed ball hits the body.
    _rightInputReceived = true;
    attemptToStrikeBall(delivery.CanHitRight, delivery, ballTime, selectedBatID);
}

// A miss is complete when this returns, apart from a ball falling from the body; a hit is only
// announced here and launched by `StrikeBall`.
void CricketGameplayBatter::attemptToStrikeBall(bool canStrikeBall, const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID) {
    const auto& card = *MetaData::Instance->CardCharacterData.At(selectedBatID);
    _currentBattingAction = BattingActionHelper::GetBattingAction(*_gameModel, card, delivery.BattingStrikeZone, delivery.BallType);
    BallStrikeTime = ballTime;
    if (canStrikeBall) {
        BatterPhysical->ActivateShotTrail(false); // false: not a special shot. The trail of the bat becomes visible.
        // Must run before `judge`, because the skill difference changes the width of the timing
        // window.
        compareCards();
    }
    const auto result = judge(canStrikeBall, lateness(delivery, ballTime), _currentSkillDifference);
    auto& animator = BatterPhysical->BatterAnimatorController();
    if (result == BattingShotResult::BallHit) {
        animator.AnimateShot(*_currentBattingAction, 0);
        prepareHit(delivery);
    } else {
        // Only for mistimed taps. For a wrong direction, `doFailedBallStrike` picks the animation
        // itself.
        if (canStrikeBall) animator.AnimateShot(*_currentBattingAction, 1); // 1: normal speed, so that the bat comes too early or too late
        doFailedBallStrike(delivery, result);
    }
    // Uses the local result, because a listener of the reported miss may already have reset
    // `HitBallLaunchData`.
    Saved<StatsDataModel>()->AddBallHitSuccess(result == BattingShotResult::BallHit);
}

void CricketGameplayBatter::compareCards() {
    const auto& runner = _gameModel->GameRunner;
    // the differences stay 0 in events, and in tools that play balls without a match
    if (!runner || runner->GameModel.Mode().UsesSinglePlayerRules()) return;
    // Both values are kept in fields, so that `StrikeBall` calculates the launch with the same
    // difference that judged the tap.
    _currentSkillDifference = runner->HumanPlayerView->SkillDifference();
    _currentForceSkillDifference = runner->HumanPlayerView->ForceSkillDifference();
}

// Stores only the result as a marker for `StrikeBall`, which calculates angle and force later.
void CricketGameplayBatter::prepareHit(const BowlingAction& delivery) {
    HitBallLaunchData = {};
    HitBallLaunchData.battingShotResult = BattingShotResult::BallHit;
    // The bat reaches for the same point from which the ball is launched later. The time is what
    // remains until contact: with contact at 0.6 s and a tap at 0.55 s, 0.05 s. If the tap comes
    // after the contact time, it is 0 instead of negative.
    BatterPhysical->ReachFor(CricketBattingCalculations::GetHitBallLaunchFromPosition(delivery, _ballReleasePosition),
                             std::max(0.f, TimingOf(delivery.DeliverySpeed).BallBatTime - BallStrikeTime));
}

// The order of the steps matters: a ball without a tap first becomes a miss, a body blow then
// drops the ball, and only a pending hit goes on to the launch.
void CricketGameplayBatter::StrikeBall(const BowlingAction& delivery) {
    if (HitBallLaunchData.battingShotResult == BattingShotResult::Pending) doFailedBallStrike(delivery, BattingShotResult::NoShot);
    if (BatterBodyHit) dropBall(delivery);
    if (HitBallLaunchData.battingShotResult != BattingShotResult::BallHit) return;
    HitBallLaunchData = CricketBattingCalculations::GetLaunchData(*_gameModel, delivery, lateness(delivery, BallStrikeTime), _currentBattingAction,
                                                                  BatterPhysical->WorldPosition(), _ballReleasePosition, _currentSkillDifference,
                                                                  _currentForceSkillDifference);
    // Must follow the assignment above, which replaces the whole record.
    HitBallLaunchData.playerInputDirection = inputDirection();
    launch();
}

// A shot without force, for example when its timing curve gives 0 or less, launches nothing but is
// still reported, so that listeners get a result for the ball.
void CricketGameplayBatter::launch() {
    if (HitBallLaunchData.hitForce > 0) {
        BatterPhysical->SetParticleEffectsValues(HitBallLaunchData.launchFromPos, HitBallLaunchData.hitAngle, HitBallLaunchData.strikeTimeOffset);
        BatterPhysical->StartParticleEffects();
        HitBall->LaunchBall(HitBallLaunchData);
    }
    tell();
}

/// Lets the ball fall from the batter's body. Called when the ball reaches the batter, some time after the tap.
void CricketGameplayBatter::dropBall(const BowlingAction& delivery) {
    HitBall->DropBallFromBodyBlow(CricketBattingCalculations::GetDropBallLaunchData(delivery, _ballReleasePosition));
    Tech::Tell(BatterStruck);
}

void CricketGameplayBatter::doFailedBallStrike(const BowlingAction& delivery, BattingShotResult result) {
    const auto& [across, height] = delivery.BattingStrikeZone;
    // Centre balls at Top or Middle height come at the body. In identifiers these are the digits 8
    // and 5, while only digit 2, the low centre ball, sets the dismissal flags. A delivery decoded
    // this way therefore can't cause both a body blow and a dismissal.
    const bool comesAtBody = across == BattingStrikeHorizontalZone::Centre && height != BattingStrikeVerticalZone::Bottom;
    auto& animator = BatterPhysical->BatterAnimatorController();
    if (result == BattingShotResult::WrongDirection) {
        BatterOut = delivery.WrongShotDismissal;
        BatterBodyHit = comesAtBody;
        if (across == BattingStrikeHorizontalZone::Centre)
            animator.AnimateWrongShot(delivery);
        else // the bat is as fast as for a hit, but passes beside the ball
            animator.AnimateShot(*BattingActionHelper::GetMissBattingAction(*_gameModel, delivery.BatterHand, delivery.BattingStrikeZone), 0);
    } else {
        BatterOut = delivery.LeaveShotDismissal;
        // It is agreed that only a tap on the right side counts. For left-handers, this can be the correct side. Runs and wickets don't depend on it.
        BatterBodyHit = comesAtBody && _rightInputReceived;
        if (result == BattingShotResult::NoShot) {
            // For an empty strike zone, the function returns a shot that misses the ball.
            _currentBattingAction = BattingActionHelper::GetBattingAction(_gameModel->AllBatActions, delivery.BatterHand, {});
            animator.AnimateNoShot(delivery);
        }
    }
    // Needs `BatterOut` and the shot from the branches above. The stored result is no longer
    // `Pending`, which keeps `StrikeBall` from reporting the same miss again. In a live ball
    // without a tap, `BallStrikeTime` is still 0, so the offset is minus the perfect time.
    HitBallLaunchData =
        CricketBattingCalculations::GetMissLaunchData(delivery, lateness(delivery, BallStrikeTime), _currentBattingAction, result, BatterOut);
    HitBallLaunchData.playerInputDirection = inputDirection();
    tell();
}

/// Raises `BatterBallStrike` with a copy of the result, because a listener may already call `Reset` for the next ball.
void CricketGameplayBatter::tell() {
    const auto strike = HitBallLaunchData;
    Tech::Tell(BatterBallStrike, strike);
}

// If both halves were tapped, left wins, whichever came first.
std::string CricketGameplayBatter::inputDirection() const { return _leftInputReceived ? "l" : _rightInputReceived ? "r" : ""; }

// Replays the tap with the received values and leaves the saved statistics untouched.
void CricketGameplayBatter::SplitScreenStartAttempt(const BowlingAction& delivery, const PlayerBallStrike& strike) {
    // Rebuilds the time of the tap, so that `lateness` gives the received offset again: a perfect
    // time of 0.5 s and an offset of -0.03 s make 0.47 s.
    BallStrikeTime = TimingOf(delivery.DeliverySpeed).BallPerfectTime + strike.BallHitPerfectTimeOffset;
    _currentBattingAction = BattingActionHelper::GetBattingActionForID(*_gameModel, static_cast<std::int32_t>(strike.BattingActionID));
    // Id 0 counts as no swing, even if an input direction was received.
    const bool hasSwung = _currentBattingAction->BatActionID != 0;
    _leftInputReceived = hasSwung && strike.InputDirection == "l";
    _rightInputReceived = hasSwung && strike.InputDirection == "r";
    if (!_leftInputReceived && !_rightInputReceived) return; // `SplitScreenStrikeBall` shows the ball without a shot

    const bool canStrikeBall = _leftInputReceived ? delivery.CanHitLeft : delivery.CanHitRight;
    // Judges with the received skill difference, not with one from `compareCards`, so that the
    // window is the one that belongs to this strike.
    const auto result = judge(canStrikeBall, strike.BallHitPerfectTimeOffset, strike.SkillDifference);
    auto& animator = BatterPhysical->BatterAnimatorController();
    if (result == BattingShotResult::BallHit) {
        animator.AnimateReplayShot(*_currentBattingAction, 0);
        return prepareHit(delivery);
    }
    if (canStrikeBall) animator.AnimateReplayShot(*_currentBattingAction, 1);
    doFailedBallStrike(delivery, result);
}

void CricketGameplayBatter::SplitScreenStrikeBall(const BowlingAction& delivery, const PlayerBallStrike& strike) {
    // `StrikeBall` handles what is not a hit: it reports a missing shot, or drops the ball after a
    // body blow.
    if (HitBallLaunchData.battingShotResult != BattingShotResult::BallHit) return StrikeBall(delivery);
    // Uses the angle from the opponent's device, which contains a random deviation.
    HitBallLaunchData = CricketBattingCalculations::GetLaunchData(*_gameModel, delivery, strike.BallHitPerfectTimeOffset, _currentBattingAction,
                                                                  strike.BallHitStrikeAngle, _ballReleasePosition, strike.SkillDifference,
                                                                  strike.ForceSkillDifference);
    launch();
}

}
