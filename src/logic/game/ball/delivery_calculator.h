#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/meta/records/events.h"

namespace Logic {

using Deliveries = std::vector<const BowlingAction*>;

/// Determines the deliveries that a player faces in an over, one entry per ball.
namespace DeliveryCalculator {
/// Chooses each delivery at random from the bowler's deliveries to the batter's hand. A high variation of the bowler allows more of them.
Deliveries CalculateDeliveriesForBowler(const CardCharacter& bowler, std::uint32_t bowlerLevel, int numberOfDeliveries,
                                        const CardCharacter& opponentBat);
/// The deliveries of every new player's first over.
Deliveries GetDeliveriesForTutorial(const CardCharacter& playerBatter);
/// The deliveries of the event. If the list is shorter than the over, it is repeated.
Deliveries GetDeliveriesForLimitedAttemptMode(const LimitedAttemptData& limitedAttemptData);
}

}
