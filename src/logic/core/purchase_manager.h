#pragma once
#include "engine/core/event.h"
#include <string>

namespace Logic {

struct PendingPurchaseData;

/// What the store tells of a product that it has delivered.
struct ProductData {
    std::string ID, TransactionID, LocalisedTitle;
    double LocalisedPrice = 0;
    std::string CurrencyCode;
};

/// The game's one door to purchases for real money: `Globals::PurchaseManager`.
struct IPurchaseManager {
    virtual ~IPurchaseManager() = default;

    Engine::Event<bool> Initialised;
    /// The store has put a payment off: with the product's id.
    Engine::Event<const std::string&> SlowPurchasePending;
    /// A delivery, whether it was paid, and the receipt: plain and encoded.
    Engine::Event<const ProductData&, bool, const std::string&, const std::string&> PurchaseProcessed;
    /// With the product's id and why.
    Engine::Event<const std::string&, const std::string&> PurchaseFailed;

    /// Also after it has failed.
    virtual bool HasFinishedInitialising() const = 0;
    virtual void InitializePurchasing() = 0;
    virtual bool IsProductAvailable(const std::string& productID) const = 0;
    /// As the store writes it; "N/A" while that can't be asked.
    virtual std::string GetPrice(const std::string& productID) const = 0;
    /// False: the store wasn't asked, and the player has been told why. While players move to the other edition it is asked a moment later.
    virtual bool AttemptPurchase(const PendingPurchaseData& purchase) = 0;
    virtual void ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) = 0;
};

}
