#pragma once
#include "logic/data/models/shop_data_model.h"

namespace Logic {

/// A card that the shop sells for gems, one copy at a time.
struct CardSale {
    Ref<CardCharacter> Card;
    /// The card's slot in today's shop, or `ShopDataModel::LimitedAttemptTally` for the card of the current event.
    std::size_t Place = 0;

    /// Returns today's cards in the shop, without those that the player can't buy any more.
    static std::vector<CardSale> OfToday();

    /// False if the card isn't on sale any more, because a new day has begun or the event has ended.
    bool IsOn() const;
    int Price() const;
    /// Returns how many copies the player can still buy. At least 1 if he doesn't own the card yet.
    int Left() const;
    enum class End { Bought, TooLate, TooFewGems };
    /// Takes the gems, adds one copy of the card, and saves. If the result isn't `Bought`, the player pays nothing.
    End Buy() const;

private:
    bool isOfEvent() const { return Place == ShopDataModel::LimitedAttemptTally; }
};

}
