/*
 * Builds the list of deliveries for an over in three ways: at random from the bowler's card, from
 * a fixed list for the tutorial, or from the list of an event. The entries are pointers to records
 * in the table of `AllBowlingFlights`, not copies, so the caller doesn't own them.
 */
#include "logic/game/ball/delivery_calculator.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include "tech/general/random.h"

namespace Logic::DeliveryCalculator {

using Tech::Log::Info;

static const BowlingAction* deliveryAt(const CardCharacter& bowler, std::size_t index) {
    return &AllBowlingFlights::BowlingFlights().At(bowler.DeliveryIDs.at(index));
}

static const BowlingAction* getNextBowlingAction(const CardCharacter& bowler, std::uint32_t bowlerLevel, const CardCharacter& opponentBat) {
    const auto variation =
        MetaData::Instance->CardCharacterStatsData.At(bowler.ID)->GetCardStatForLevel(static_cast<int>(bowlerLevel)).BowlingVariation;
    // Integer division, then limits: a variation of 12 gives 1, raised to 3; 57 gives 5; 95 gives
    // 9, lowered to 8.
    const auto options = std::clamp(variation / 10, 3, 8);
    Info("DeliveryCalculator.getNextBowlingAction => with variation stat " + std::to_string(variation) + " delivery options equal " +
         std::to_string(options));
    const auto roll = Tech::Random::NextInt(0, options);
    // The card's deliveries to left-handed batters start at index 8, so a roll of 2 selects index
    // 2 for a right-handed batter and index 10 for a left-handed one.
    const auto index = static_cast<std::size_t>(opponentBat.BattingHand == BowlerHand::Left ? roll + 8 : roll);
    Info("Selected index = " + std::to_string(index) + " where bowler has " + std::to_string(bowler.DeliveryIDs.size()));
    const auto* delivery = deliveryAt(bowler, index);
    Info("Selected bowling action " + delivery->BowlingActionID + " at roll " + std::to_string(roll));
    return delivery;
}

Deliveries CalculateDeliveriesForBowler(const CardCharacter& bowler, std::uint32_t bowlerLevel, int numberOfDeliveries,
                                        const CardCharacter& opponentBat) {
    Deliveries deliveries;
    // Each ball is drawn independently, so the same delivery can occur several times in an over.
    for (int i = 0; i < numberOfDeliveries; ++i) deliveries.push_back(getNextBowlingAction(bowler, bowlerLevel, opponentBat));
    return deliveries;
}

Deliveries GetDeliveriesForTutorial(const CardCharacter& playerBatter) {
    // Keys of the flight table, not indices into a card. Both lists follow the same pattern: each
    // left-hand key is the right-hand key plus 158.
    static constexpr std::int32_t toRight[] = {16, 15, 15, 17, 16, 17}, toLeft[] = {174, 173, 173, 175, 174, 175};
    Deliveries deliveries;
    for (const auto key : playerBatter.BattingHand == BowlerHand::Right ? toRight : toLeft)
        deliveries.push_back(&AllBowlingFlights::BowlingFlights().At(key));
    return deliveries;
}

Deliveries GetDeliveriesForLimitedAttemptMode(const LimitedAttemptData& limitedAttemptData) {
    const auto& bowler = *MetaData::Instance->CardCharacterData.At(limitedAttemptData.BowlerID);
    // Skips invalid entries, because a remote table may contain them.
    Deliveries listed;
    for (const auto index : limitedAttemptData.BowlerDeliveryIndicies) {
        Info("Index = " + std::to_string(index));
        // The event counts deliveries from 1, the card from 0. Index 0 must be rejected here,
        // since subtracting 1 from it would not give a valid position.
        if (index >= 1 && index <= bowler.DeliveryIDs.size())
            listed.push_back(deliveryAt(bowler, index - 1));
        else
            Tech::Log::Warning("DeliveryCalculator.GetDeliveriesForLimitedAttemptMode => no delivery at " + std::to_string(index));
    }
    // Keeps the list from being empty, which would make the modulo below divide by zero.
    if (listed.empty()) listed.push_back(deliveryAt(bowler, 0));
    Deliveries deliveries;
    // With 4 listed deliveries and 6 balls, the positions are 0, 1, 2, 3, 0, 1.
    for (std::size_t i = 0; i < limitedAttemptData.BallsPerRound; ++i) deliveries.push_back(listed[i % listed.size()]);
    return deliveries;
}

}
