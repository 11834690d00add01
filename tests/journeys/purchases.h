#pragma once
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/shop/purchase_manager.h"
#include "tests/journeys/game_fixture.h"

/// A product that is sold for real money: gems, an offer, or attempts at an event.
struct Ware {
    std::string Product;
    std::function<Logic::PendingPurchaseData()> Order;
    std::function<std::int64_t()> Has; // how many gems or attempts the player has
    std::int64_t Gives = 0;
};

namespace Wares {
using Logic::Globals;
using Logic::PendingPurchaseData;

inline std::int64_t gems() { return Globals::ConsumablesManager->GetHardCurrencyAmount(); }

inline Ware Gems() {
    const auto pack = Logic::MetaData::Instance->AllHardCurrency.at(1);
    return {pack->ProductID,
            [pack] {
                PendingPurchaseData order(pack->ProductID, pack->ID, "FromStore");
                order.UpdatePendingPurchaseDataHardCurrency(static_cast<int>(pack->Quantity));
                return order;
            },
            gems, pack->Quantity};
}

/// An offer that contains gems and a kit bag.
inline Ware Offer() {
    const auto offer = Logic::Saved<Logic::ShopDataModel>()->GetSpecialOffersForSale().at(0);
    return {offer->ProductID,
            [offer] {
                PendingPurchaseData order(offer->ProductID, offer->ID, "FromPopup");
                order.UpdatePendingPurchaseDataBundle(*offer);
                return order;
            },
            gems, offer->HardCurrency};
}

inline Ware Attempts() {
    const auto attempts = [] { return Logic::Saved<Logic::LimitedAttemptDataModel>(); };
    const auto event = attempts()->GetCurrentActiveLimitedAttemptData();
    return {event->ExtraAttemptsProductID2, [id = event->ExtraAttemptsProductID2] { return PendingPurchaseData(id, 2, "LimitedAttempt2"); },
            [attempts] { return std::int64_t{attempts()->AttemptsRemaining}; }, event->ExtraAttempts2};
}
}

struct BuyingTest : GameTest {
    static Logic::ShopDataModel& Shop() { return *Logic::Saved<Logic::ShopDataModel>(); }
    static bool Buy(const Ware& ware) { return Logic::Globals::PurchaseManager->AttemptPurchase(ware.Order()); }
    static bool IsStoreOpen() { return Logic::Globals::PurchaseManager && Logic::Globals::PurchaseManager->HasFinishedInitialising(); }
    /// Runs frames of 0.1 s, so that long times need fewer frames.
    static void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.1f) Engine::App::Step(0.1f);
    }
    /// Closes pop-ups and returns to the menu until no purchase is pending, but at most `visits` times. Returns false if a purchase is still pending.
    static bool Settle(int visits = 4) {
        for (; visits > 0; --visits) {
            Pass(1);
            while (const auto popUp = Logic::Globals::PopUps->CurrentPopUp) {
                popUp->DismissPopUp();
                Pass(0.5f);
            }
            if (!Shop().ArePurchasesPending()) return true;
            GoTo(Logic::FrontEndScreenType::CardInventory);
            GoTo(Logic::FrontEndScreenType::MainMenu);
        }
        return false;
    }
};
