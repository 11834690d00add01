#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/meta/records/events.h"

namespace Logic {

using Deliveries = std::vector<const BowlingAction*>;

/// Determines the deliveries that a player faces in an over, one entry per ball.
namespace DeliveryCalculator {
/// Chooses random deliveries of the bowler's card for the batter's hand. The higher the card's `BowlingVariation`, the more different deliveries are
/// possible.
Deliveries CalculateDeliveriesForBowler(const CardCharacter& bowler, std::uint32_t bowlerLevel, int numberOfDeliveries,
                                        const CardCharacter& opponentBat);
/// Returns the deliveries of a new player's first match. They depend only on the hand of his batter.
Deliveries GetDeliveriesForTutorial(const CardCharacter& playerBatter);
/// Returns the deliveries of the event. If its list is shorter than the over, the list is repeated.
Deliveries GetDeliveriesForLimitedAttemptMode(const LimitedAttemptData& limitedAttemptData);
}

}
