#pragma once
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

namespace Logic {

/// Where a shot sends the ball, seen by the batter. Each stadium has a target for each.
enum class BattingHitZone : std::uint32_t {
    None = 0,
    RH_Zone_1_StraightDrive, RH_Zone_2_OffDrive, RH_Zone_3_PullShot, RH_Zone_4_CutShot, RH_Zone_5_HookShot, RH_Zone_6_RampShot,
    LH_Zone_1_StraightDrive, LH_Zone_2_OffDrive, LH_Zone_3_PullShot, LH_Zone_4_CutShot, LH_Zone_5_HookShot, LH_Zone_6_RampShot,
};
/// What became of a tap, or of none.
enum class BattingShotResult : std::int32_t { Pending = 0, BallHit, EarlyMiss, LateMiss, WrongDirection, NoShot };

/// One shot, read from a file under content/data/Game/BattingActions. Matches refer to it by its id.
struct BattingAction {
    /// 0 is a miss: who replays it sees no swing.
    std::int32_t BatActionID = 0;
    std::string BatActionStyle;
    BowlerHand BatActionHandedness = BowlerHand::Right;
    BattingHitZone HittingZone = BattingHitZone::None;
    /// The deliveries that it answers.
    BattingStrikeVerticalZone VerticalStrikeZone = BattingStrikeVerticalZone::None;
    BattingStrikeHorizontalZone HorizontalStrikeZone = BattingStrikeHorizontalZone::None;
    std::uint32_t TimingID = 0;
    std::int32_t swingAnimationID = 0;
    std::vector<Engine::Ref<const BattingAction>> alternateActions;
    std::vector<BallType> BannedBallTypes;
    /// The push of a perfect tap; 0 marks a miss.
    float HitForce = 0;
    /// Over the timing: -1 is half a window early, 1 half a window late.
    Engine::Curve HitForceTimingCurve, HitElevationTimingCurve;
    /// Degrees that the aim may stray to each side.
    float MaxAngleOffset = 0;
};
using BattingActions = std::vector<Engine::Ref<const BattingAction>>;

/// One strike, judged and aimed. Copied wherever it goes.
struct HitBallLaunchData {
    Engine::Vector3 launchFromPos, hitAngle;
    float hitForce = 0;
    std::int32_t TopDownHitAngle = 0;
    const Logic::BowlingAction* bowlingAction = nullptr;
    Engine::Ref<const Logic::BattingAction> battingAction;
    /// Seconds from the perfect moment; negative is early.
    float strikeTimeOffset = 0;
    /// "l", "r", or nothing without a tap.
    std::string playerInputDirection;
    std::int32_t skillDifference = 0, forceDifference = 0;
    BattingShotResult battingShotResult = BattingShotResult::Pending;
    bool lostWicket = false;
};

/// How a batter's card does against a bowler's. A level beyond a card's last reads as its first.
namespace StatsToTimingWindowHelper {
std::int32_t GetSkillDifference(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel);
std::int32_t GetForceSkillDifference(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel);
std::int32_t GetForceSkillDifference(const CardCharacterStatsEntry& bowler, const CardCharacterStatsEntry& batter);
constexpr std::int32_t GetSkillDifferenceForLimitedAttempt() { return 0; }
constexpr std::int32_t GetForceDifferenceForLimitedAttempt() { return 0; }
/// One side's share of a comparison bar, 0.05 to 0.95.
float GetCombinedDifferencePercentage(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel,
                                      bool bowlerSide);
}

/// What a difference between two cards is worth.
namespace BatterStats {
/// The whole window in seconds: half of it may be early, half late.
float GetCurrentTimingRange(std::int32_t skillDifference);
float GetBonusForceForStats(std::int32_t skillDifference);
}

}

NAMES_OF(Logic::BattingHitZone, None, RH_Zone_1_StraightDrive, RH_Zone_2_OffDrive, RH_Zone_3_PullShot, RH_Zone_4_CutShot,
         RH_Zone_5_HookShot, RH_Zone_6_RampShot, LH_Zone_1_StraightDrive, LH_Zone_2_OffDrive, LH_Zone_3_PullShot, LH_Zone_4_CutShot,
         LH_Zone_5_HookShot, LH_Zone_6_RampShot);
NAMES_OF(Logic::BattingShotResult, Pending, BallHit, EarlyMiss, LateMiss, WrongDirection, NoShot);
