#pragma once
#include "logic/game/ball/batting_action.h"

namespace Logic {

struct GameScreenModel;

/// How a struck ball leaves the bat.
namespace CricketBattingCalculations {
using Engine::Vector3;
using Shot = Engine::Ref<const BattingAction>;

/// Aims at the stadium's target for the shot, with a little chance. Outside the timing window: an empty record.
HitBallLaunchData GetLaunchData(const GameScreenModel& gameModel, const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction,
                                Vector3 batterPos, Vector3 ballReleasePos, std::int32_t skillDifference, std::int32_t forceSkillDifference);
/// The same towards an angle that is given, such as that of the device where it was struck.
HitBallLaunchData GetLaunchData(const GameScreenModel& gameModel, const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction,
                                std::int32_t targetAngle, Vector3 ballReleasePos, std::int32_t skillDifference, std::int32_t forceSkillDifference);
HitBallLaunchData GetMissLaunchData(const BowlingAction& delivery, float strikeTimingOffset, const Shot& batAction, BattingShotResult missResult,
                                    bool lostWicket);
/// The ball that falls down where it met the batter.
HitBallLaunchData GetDropBallLaunchData(const BowlingAction& delivery, Vector3 ballReleasePos);

/// -1 to 1 within the window; negative is early.
float CalculateTimingEvaluation(float strikeTimingOffset, std::int32_t skillDifference);
/// In whole degrees from +z towards +x.
std::int32_t GetTargetAngleForShot(const BattingAction& batAction, Vector3 batterPos);
float GetHitAngleTargetForShot(Vector3 batterPos, Vector3 targetPos);
Vector3 CalculateHitAngleForShot(float timingEval, std::int32_t targetAngle, const Engine::Curve& elevationCurve);
float CalculateHitForce(const GameScreenModel& gameModel, float timingEval, const BattingAction& batAction, std::int32_t forceSkillDifference);
Vector3 GetHitBallLaunchFromPosition(const BowlingAction& delivery, Vector3 ballReleasePosition);
}

}
