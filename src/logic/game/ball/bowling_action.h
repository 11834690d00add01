#pragma once
#include "engine/core/curve.h"
#include "logic/game/match_records.h"
#include "logic/meta/records/cards.h"

namespace Logic {

enum class BattingStrikeHorizontalZone : std::int32_t { None = 0, Left = 1, Centre = 2, Right = 3 };
enum class BattingStrikeVerticalZone : std::int32_t { None = 0, Top = 1, Middle = 2, Bottom = 3 };
enum class BallType : std::int32_t { Fast = 0, InSwing = 1, OutSwing = 2, Medium = 3, Slow = 4, Finger = 5, Wrist = 6 };

/// The side and the height at which the ball passes the batter.
struct NewBattingStrikeZone {
    BattingStrikeHorizontalZone horizontalZone = BattingStrikeHorizontalZone::None;
    BattingStrikeVerticalZone verticalZone = BattingStrikeVerticalZone::None;
    bool operator==(const NewBattingStrikeZone&) const = default;
};

/// The flight of a delivery, and the taps that can hit the ball.
struct BowlingActionData {
    /// Eight words: bowling arm, approach, speed, movement, length, line, batting hand, and the strike zone as a digit of a numeric keypad, mirrored
    /// for left-handed batters. Example: "RGHT_OVER_FAST_STRT_LOFT_MIDL_RGHT_2"
    std::string BowlingActionID;
    NewBattingStrikeZone BattingStrikeZone;
    Logic::BallType BallType = BallType::Fast;
    BowlerHand BallHand = BowlerHand::Right;
    BowlerApproach DeliveryApproach = BowlerApproach::Over;
    BowlerSpeed DeliverySpeed = BowlerSpeed::Slow;
    BowlerHand BatterHand = BowlerHand::Right;
    /// The x axis of both curves is the time since the release, as a share of `BallTravelTime`, 0 to 1. `BallYCurve`: the height, as a factor of the
    /// height at the release. `BallXLine`: the sideways distance from the release point, in metres.
    Engine::Curve BallYCurve, BallXLine;
    /// `CanHitLeft`: a tap on the left half of the screen can hit the ball. `CanHitRight`: a tap on the right half can hit it.
    bool CanHitLeft = false, CanHitRight = false;
    /// `LeaveShotDismissal`: the batter is out if the tap is missing, too early or too late. `WrongShotDismissal`: the batter is out if the tap is on
    /// the wrong half of the screen.
    bool LeaveShotDismissal = false, WrongShotDismissal = false;

    bool operator==(const BowlingActionData&) const = default;
};

/// One of the possible deliveries. Matches use only the objects in `AllBowlingFlights`, so deliveries can be compared by address.
struct BowlingAction : GameDataItem, BowlingActionData {
    BowlingAction(std::int32_t id, std::string name, BowlingActionData data = {})
        : GameDataItem(id, std::move(name)), BowlingActionData(std::move(data)) {}

    /// Sets the fields that are encoded in `BowlingActionID`, except `BallType`.
    void ValidateBowlingAction();
};

/// A delivery with its weight for a random choice. Id -1: no delivery.
struct BowlingActionSelectionData {
    std::int32_t BowlingActionID = -1, SelectionOdds = 0;
    const Logic::BowlingAction* BowlingAction() const;
};
struct SpecialBowlingActionSelectionData {
    std::int32_t BowlingActionID = -1;
    std::array<std::int32_t, 10> SelectionOddsPerLevel{};
    const Logic::BowlingAction* BowlingAction() const;
    std::int32_t GetOddsForLevel(std::int32_t level) const {
        return level < 1 || level > static_cast<std::int32_t>(SelectionOddsPerLevel.size())
                   ? 0
                   : SelectionOddsPerLevel[static_cast<std::size_t>(level) - 1];
    }
};

}

NAMES_OF(Logic::BallType, Fast, InSwing, OutSwing, Medium, Slow, Finger, Wrist);
NAMES_OF(Logic::BattingStrikeHorizontalZone, None, Left, Centre, Right);
NAMES_OF(Logic::BattingStrikeVerticalZone, None, Top, Middle, Bottom);
