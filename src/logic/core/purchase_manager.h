#pragma once
#include "engine/core/event.h"
#include <string>

namespace Logic {

struct PendingPurchaseData;

/// A product that the store has delivered.
struct ProductData {
    std::string ID, TransactionID, LocalisedTitle;
    double LocalisedPrice = 0;
    std::string CurrencyCode;
};

/// Interface for purchases with real money, available as `Globals::PurchaseManager`.
struct IPurchaseManager {
    virtual ~IPurchaseManager() = default;

    Engine::Event<bool> Initialised;
    /// The store has deferred a payment. Argument: the product id.
    Engine::Event<const std::string&> SlowPurchasePending;
    /// The store has delivered a product. Further arguments: whether it was paid, the receipt, and the encoded receipt.
    Engine::Event<const ProductData&, bool, const std::string&, const std::string&> PurchaseProcessed;
    /// Arguments: product id and reason.
    Engine::Event<const std::string&, const std::string&> PurchaseFailed;

    /// True also if it has failed.
    virtual bool HasFinishedInitialising() const = 0;
    virtual void InitializePurchasing() = 0;
    virtual bool IsProductAvailable(const std::string& productID) const = 0;
    /// The price as the store writes it, with its currency; "N/A" if it isn't available.
    virtual std::string GetPrice(const std::string& productID) const = 0;
    /// False: the store wasn't asked, and the player sees why. While players are being moved to the other edition, returns true before it is known
    /// whether the store will be asked.
    virtual bool AttemptPurchase(const PendingPurchaseData& purchase) = 0;
    virtual void ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) = 0;
};

}
