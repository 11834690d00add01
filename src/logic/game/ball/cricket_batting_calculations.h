#pragma once
#include "logic/game/ball/batting_action.h"

namespace Logic {

struct GameScreenModel;

/// Calculates how a hit ball leaves the bat.
namespace CricketBattingCalculations {
using Engine::Vector3;
using Shot = Engine::Ref<const BattingAction>;

/// Aims at the stadium's target for the shot, with a random deviation. Returns an empty record if the tap was outside the timing window.
HitBallLaunchData GetLaunchData(const GameScreenModel& gameModel, const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction,
                                Vector3 batterPos, Vector3 ballReleasePos, std::int32_t skillDifference, std::int32_t forceSkillDifference);
/// Calculates a hit in the direction `targetAngle`, for example the angle that the opponent's device has sent. Adds no random deviation.
HitBallLaunchData GetLaunchData(const GameScreenModel& gameModel, const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction,
                                std::int32_t targetAngle, Vector3 ballReleasePos, std::int32_t skillDifference, std::int32_t forceSkillDifference);
HitBallLaunchData GetMissLaunchData(const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction, BattingShotResult missResult,
                                    bool lostWicket);
/// Returns the data for a ball that hits the batter's body and falls to the ground.
HitBallLaunchData GetDropBallLaunchData(const BowlingAction& delivery, Vector3 ballReleasePos);

/// Returns the timing of a tap: -1 to 1 inside the timing window; negative is early.
float CalculateTimingEvaluation(float strikeTimingOffset, std::int32_t skillDifference);
/// Returns the angle of the shot in whole degrees, measured from +z towards +x. Includes the random deviation.
std::int32_t GetTargetAngleForShot(const BattingAction& batAction, Vector3 batterPos);
float GetHitAngleTargetForShot(Vector3 batterPos, Vector3 targetPos);
Vector3 CalculateHitAngleForShot(float timingEval, std::int32_t targetAngle, const Engine::Curve& elevationCurve);
float CalculateHitForce(const GameScreenModel& gameModel, float timingEval, const BattingAction& batAction, std::int32_t forceSkillDifference);
Vector3 GetHitBallLaunchFromPosition(const BowlingAction& delivery, Vector3 ballReleasePosition);
}

}
