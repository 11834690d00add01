#pragma once
#include "logic/data/models/shop_data_model.h"

namespace Logic {

/// An offer of the shop: one copy of a card, for gems.
struct CardSale {
    Ref<CardCharacter> Card;
    /// The card's slot in today's shop, or `ShopDataModel::LimitedAttemptTally` for the event's card.
    std::size_t Place = 0;

    /// False after midnight, when other cards are on sale, or after the event.
    bool IsOn() const;
    int Price() const;
    /// Number of copies that the player can still buy. At least 1 if he doesn't own the card yet.
    int Left() const;
    enum class End { Bought, TooLate, TooFewGems };
    /// Takes the gems and adds the card in one save. Changes nothing unless the result is `Bought`.
    End Buy() const;

private:
    bool isOfEvent() const { return Place == ShopDataModel::LimitedAttemptTally; }
};

}
