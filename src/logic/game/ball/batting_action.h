#pragma once
#include "engine/core/maths.h"
#include "logic/game/ball/bowling_action.h"

namespace Logic {

/// The direction of a shot, for right-handed (RH) and left-handed (LH) batters. Each stadium has a target for each zone.
enum class BattingHitZone : std::uint32_t {
    None = 0,
    RH_Zone_1_StraightDrive, RH_Zone_2_OffDrive, RH_Zone_3_PullShot, RH_Zone_4_CutShot, RH_Zone_5_HookShot, RH_Zone_6_RampShot,
    LH_Zone_1_StraightDrive, LH_Zone_2_OffDrive, LH_Zone_3_PullShot, LH_Zone_4_CutShot, LH_Zone_5_HookShot, LH_Zone_6_RampShot,
};
/// The result of the player's tap; `NoShot` if he didn't tap.
enum class BattingShotResult : std::int32_t { Pending = 0, BallHit, EarlyMiss, LateMiss, WrongDirection, NoShot };

/// One shot, read from a file under content/data/Game/BattingActions. Packets and recorded overs contain its id.
struct BattingAction {
    /// 0: no shot. The replay of such a ball shows no swing.
    std::int32_t BatActionID = 0;
    std::string BatActionStyle;
    BowlerHand BatActionHandedness = BowlerHand::Right;
    BattingHitZone HittingZone = BattingHitZone::None;
    /// The shot is possible if the ball passes the batter at this height and on this side.
    BattingStrikeVerticalZone VerticalStrikeZone = BattingStrikeVerticalZone::None;
    BattingStrikeHorizontalZone HorizontalStrikeZone = BattingStrikeHorizontalZone::None;
    std::uint32_t TimingID = 0;
    std::int32_t swingAnimationID = 0;
    std::vector<Engine::Ref<const BattingAction>> alternateActions;
    std::vector<BallType> BannedBallTypes;
    /// Impulse on the ball after a tap with perfect timing, before the stats of the cards are applied. 0: this shot misses the ball.
    float HitForce = 0;
    /// How the timing of the tap changes the force and the height of the hit. x axis: -1 is the earliest possible hit, 0 the perfect moment, 1 the
    /// latest possible hit.
    Engine::Curve HitForceTimingCurve, HitElevationTimingCurve;
    /// Maximum random deviation from the direction of the target to each side, in degrees.
    float MaxAngleOffset = 0;
};
using BattingActions = std::vector<Engine::Ref<const BattingAction>>;

/// The result of the batter's shot, and how the ball leaves the bat.
struct HitBallLaunchData {
    Engine::Vector3 launchFromPos, hitAngle;
    float hitForce = 0;
    std::int32_t TopDownHitAngle = 0;
    const Logic::BowlingAction* bowlingAction = nullptr;
    Engine::Ref<const Logic::BattingAction> battingAction;
    /// Time from the perfect moment to the tap, in seconds; negative is early.
    float strikeTimeOffset = 0;
    /// Half of the screen that the player tapped: "l" or "r"; empty if he didn't tap.
    std::string playerInputDirection;
    std::int32_t skillDifference = 0, forceDifference = 0;
    BattingShotResult battingShotResult = BattingShotResult::Pending;
    bool lostWicket = false;
};

/// Compares a batter's card with a bowler's card. If a level is higher than the card's highest level, level 1 is used.
namespace StatsToTimingWindowHelper {
std::int32_t GetSkillDifference(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel);
std::int32_t GetForceSkillDifference(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel);
std::int32_t GetForceSkillDifference(const CardCharacterStatsEntry& bowler, const CardCharacterStatsEntry& batter);
constexpr std::int32_t GetSkillDifferenceForLimitedAttempt() { return 0; }
constexpr std::int32_t GetForceDifferenceForLimitedAttempt() { return 0; }
/// For the bar on the screen that compares the two cards. Returns the bowler's share of the bar if `bowlerSide` is true, otherwise the batter's
/// share; 0.05 to 0.95.
float GetCombinedDifferencePercentage(std::uint32_t bowlerCardID, std::uint32_t bowlerLevel, std::uint32_t batCardID, std::uint32_t batLevel,
                                      bool bowlerSide);
}

/// Effects of the difference between the batter's card and the bowler's card on a shot.
namespace BatterStats {
/// Returns the length of the timing window in seconds. A tap hits the ball if it is early or late by at most half of this time.
float GetCurrentTimingRange(std::int32_t skillDifference);
float GetBonusForceForStats(std::int32_t skillDifference);
}

}

NAMES_OF(Logic::BattingHitZone, None, RH_Zone_1_StraightDrive, RH_Zone_2_OffDrive, RH_Zone_3_PullShot, RH_Zone_4_CutShot,
         RH_Zone_5_HookShot, RH_Zone_6_RampShot, LH_Zone_1_StraightDrive, LH_Zone_2_OffDrive, LH_Zone_3_PullShot, LH_Zone_4_CutShot,
         LH_Zone_5_HookShot, LH_Zone_6_RampShot);
NAMES_OF(Logic::BattingShotResult, Pending, BallHit, EarlyMiss, LateMiss, WrongDirection, NoShot);
