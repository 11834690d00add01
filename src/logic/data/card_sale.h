#pragma once
#include "logic/data/models/shop_data_model.h"

namespace Logic {

/// One more of a card, for gems.
struct CardSale {
    Ref<CardCharacter> Card;
    /// Where the shop sells it: one of today's places, or `ShopDataModel::LimitedAttemptTally` for the event's card.
    std::size_t Place = 0;

    /// False after midnight, when another card has taken its place, and after the event.
    bool IsOn() const;
    int Price() const;
    /// How many may still be had. Who hasn't the card yet may always have one.
    int Left() const;
    enum class End { Bought, TooLate, TooFewGems };
    /// Paid and given in one save, or nothing has changed.
    End Buy() const;

private:
    bool isOfEvent() const { return Place == ShopDataModel::LimitedAttemptTally; }
};

}
