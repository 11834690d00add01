/*
 * Works out which cards can be bought for gems, at what price and in how many copies, and carries
 * out the purchase. `Place` links the parts: it selects the card, its price and its tally, and one
 * reserved value marks the card of the event. Each call reads the current save, so a sale that a
 * screen has kept can go out of date. `Buy` therefore checks it again before it takes gems.
 */
#include "logic/shop/card_sale.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic {

std::vector<CardSale> CardSale::OfToday() {
    const auto cards = Saved<ShopDataModel>()->GetCardsforSale();
    std::vector<CardSale> sales;
    // `place` counts empty and sold-out slots too, so that each sale keeps the index of its own
    // price and tally.
    for (std::size_t place = 0; place < cards.size(); ++place)
        if (const CardSale sale{cards[place], place}; sale.Card && sale.Left() > 0) sales.push_back(sale);
    return sales;
}

bool CardSale::IsOn() const {
    if (isOfEvent()) {
        const auto event = Saved<LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
        return event && event->BowlerID == Card->ID;
    }
    // The same card in another slot doesn't count, because the price and the tally belong to the
    // slot.
    const auto cards = Saved<ShopDataModel>()->GetCardsforSale();
    return Place < cards.size() && cards[Place] && cards[Place]->ID == Card->ID;
}

int CardSale::Price() const {
    const auto shop = Saved<ShopDataModel>();
    return isOfEvent() ? shop->GetPriceForCard(*Card) : shop->GetPriceForIndex(static_cast<int>(Place));
}

int CardSale::Left() const {
    const int today = Card->CardStoreLimit - Saved<ShopDataModel>()->CardPurchaseTallys.at(Place);
    const auto* mine = Saved<CardsDataModel>()->OwnedCards.Find(Card->ID);
    // With a limit of 10 and a tally of 7, 3 copies are left, but only 2 if the owned card needs
    // just 2 more. `CopiesNeeded` must not be negative, because `std::clamp` requires ordered
    // bounds.
    return mine ? std::clamp(today, 0, (*mine)->CopiesNeeded()) : std::max(today, 1);
}

CardSale::End CardSale::Buy() const {
    if (!IsOn() || Left() == 0) return End::TooLate;
    const int cost = Price();
    // This is the last step that can refuse the purchase, so the tally and the card change only
    // after payment. The save follows all these changes.
    if (!Globals::ConsumablesManager->SubtractConsumable(ConsumableType::HardCurrency, cost)) return End::TooFewGems;
    Saved<ShopDataModel>()->CardPurchased(static_cast<int>(Place));
    Saved<CardsDataModel>()->AddCards(Card->ID, 1);
    Globals::RemotePlayerData->SaveAsync();
    AnalyticsUtility::LogSpendVirtualCurrency(ConsumableType::HardCurrency, CurrencyBurnType::Store_Card, cost);
    AnalyticsUtility::LogEarnCards(Card->ID, CurrencyEarnType::Store_Card, 1);
    return End::Bought;
}
}
