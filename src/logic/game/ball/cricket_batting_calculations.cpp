#include "logic/game/ball/cricket_batting_calculations.h"
#include "engine/core/dice.h"
#include "engine/core/text.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/stadium_targets.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include <algorithm>

namespace Logic::CricketBattingCalculations {

using Engine::ToText;

// How a hit ball leaves the bat:
//
//     e = o / (W / 2)                                 timing: -1 is the earliest possible hit, 1 the latest
//     a = atan2(T.x - B.x, T.z - B.z) + spread * r    aim: in whole degrees from +z towards +x
//     direction = normalised(sin a, h(e), cos a)
//     force = max(f(e) * s, 0) * F * b
//
// From the tap: its offset o from the perfect moment, in seconds. From the cards: the timing window W and the force bonus b. From the shot: its
// target T in the stadium, the spread around it (`MaxAngleOffset`), its force F, and the curves h and f. B is the batter's position, r a random
// number from -1 to 1, and s the batter's remaining strength in super balls. The functions below implement these formulas.

float CalculateTimingEvaluation(float strikeTimingOffset, std::int32_t skillDifference) {
    const float evaluation = strikeTimingOffset / (BatterStats::GetCurrentTimingRange(skillDifference) * 0.5f);
    Tech::Log::Info("Calculated " + ToText(evaluation) + " where hit timing offset is " + ToText(strikeTimingOffset));
    return evaluation;
}

std::int32_t GetTargetAngleForShot(const BattingAction& batAction, Vector3 batterPos) {
    auto target = StadiumTargetSelection::GetTargetForHittingZone(batAction.HittingZone);
    if (!target) {
        Tech::Log::Error("There should be stadium data set");
        target = StadiumTargetSelection::GetTargetForHittingZone(BattingHitZone::RH_Zone_1_StraightDrive);
    }
    if (!target) throw Tech::WendrockException("The stadium has no target for a straight drive");
    // The two devices may use different random numbers here, because the resulting angle is sent to the opponent.
    const float angle = GetHitAngleTargetForShot(batterPos, *target) + batAction.MaxAngleOffset * Engine::Dice::Range(-1.f, 1.f);
    const auto rounded = static_cast<std::int32_t>(Engine::RoundHalfToEven(angle));
    Tech::Log::Info("Target angle " + std::to_string(rounded));
    return rounded;
}

float GetHitAngleTargetForShot(Vector3 batterPos, Vector3 targetPos) {
    return std::atan2(targetPos.X - batterPos.X, targetPos.Z - batterPos.Z) / Engine::DegreesToRadians;
}

Vector3 CalculateHitAngleForShot(float timingEval, std::int32_t targetAngle, const Engine::Curve& elevationCurve) {
    const float turn = static_cast<float>(targetAngle) * Engine::DegreesToRadians;
    return Vector3{std::sin(turn), elevationCurve.At(timingEval), std::cos(turn)}.Normalised();
}

float CalculateHitForce(const GameScreenModel& gameModel, float timingEval, const BattingAction& batAction, std::int32_t forceSkillDifference) {
    float share = batAction.HitForceTimingCurve.At(timingEval);
    if (gameModel.GameRunner && gameModel.GameRunner->GameModel.InSuperBall) {
        const auto& match = gameModel.GameRunner->GameModel;
        const float fresh = std::exchange(share, share * match.StrengthLeft());
        Tech::Log::Info("Reducing hit force for superball #" + std::to_string(match.SuperBallsFaced()) + " from " + ToText(fresh) + " to " +
                        ToText(share));
    }
    const float original = std::max(share, 0.f) * batAction.HitForce, adjusted = original * BatterStats::GetBonusForceForStats(forceSkillDifference);
    Tech::Log::Info("CalculateHitForce - Original Force: " + ToText(original) + " Adjusted Force: " + ToText(adjusted));
    return adjusted;
}

Vector3 GetHitBallLaunchFromPosition(const BowlingAction& delivery, Vector3 ballReleasePosition) {
    return BallFlight::PlaceAt(delivery, ballReleasePosition, TimingOf(delivery.DeliverySpeed).BallBatTime);
}

HitBallLaunchData GetLaunchData(const GameScreenModel& gameModel, const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction,
                                Vector3 batterPos, Vector3 ballReleasePos, std::int32_t skillDifference, std::int32_t forceSkillDifference) {
    Tech::Log::Info("CricketBattingCalculations.GetLaunchData => With offset " + ToText(strikeTimingOffset) + " and bat action " +
                    std::to_string(batAction->BatActionID));
    return GetLaunchData(gameModel, delivery, strikeTimingOffset, batAction, GetTargetAngleForShot(*batAction, batterPos), ballReleasePos,
                         skillDifference, forceSkillDifference);
}

HitBallLaunchData GetLaunchData(const GameScreenModel& gameModel, const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction,
                                std::int32_t targetAngle, Vector3 ballReleasePos, std::int32_t skillDifference, std::int32_t forceSkillDifference) {
    const float timing = CalculateTimingEvaluation(strikeTimingOffset, skillDifference);
    if (std::fabs(timing) > 1) return {};
    HitBallLaunchData hit;
    hit.launchFromPos = GetHitBallLaunchFromPosition(delivery, ballReleasePos);
    hit.hitAngle = CalculateHitAngleForShot(timing, targetAngle, batAction->HitElevationTimingCurve);
    hit.hitForce = CalculateHitForce(gameModel, timing, *batAction, forceSkillDifference);
    hit.TopDownHitAngle = targetAngle;
    hit.bowlingAction = &delivery;
    hit.battingAction = batAction;
    hit.strikeTimeOffset = strikeTimingOffset;
    hit.skillDifference = skillDifference;
    hit.forceDifference = forceSkillDifference;
    hit.battingShotResult = BattingShotResult::BallHit;
    return hit;
}

HitBallLaunchData GetMissLaunchData(const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction, BattingShotResult missResult,
                                    bool lostWicket) {
    HitBallLaunchData miss;
    miss.bowlingAction = &delivery;
    miss.battingAction = batAction;
    miss.strikeTimeOffset = strikeTimingOffset;
    miss.battingShotResult = missResult;
    miss.lostWicket = lostWicket;
    return miss;
}

HitBallLaunchData GetDropBallLaunchData(const BowlingAction& delivery, Vector3 ballReleasePos) {
    HitBallLaunchData drop;
    drop.launchFromPos = GetHitBallLaunchFromPosition(delivery, ballReleasePos);
    drop.hitAngle = {0, 0, 1};
    return drop;
}

}
