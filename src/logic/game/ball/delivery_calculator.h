#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/meta/records/events.h"

namespace Logic {

using Deliveries = std::vector<const BowlingAction*>;

/// Which balls a player faces in an over, one entry a ball.
namespace DeliveryCalculator {
/// Each drawn anew among those that the bowler's variation opens, and turned to the batter's hand.
Deliveries CalculateDeliveriesForBowler(const CardCharacter& bowler, std::uint32_t bowlerLevel, int numberOfDeliveries,
                                        const CardCharacter& opponentBat);
/// The over that every new player faces first.
Deliveries GetDeliveriesForTutorial(const CardCharacter& playerBatter);
/// The event's own list, begun again when it is shorter than the over.
Deliveries GetDeliveriesForLimitedAttemptMode(const LimitedAttemptData& limitedAttemptData);
}

}
