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

/// Interface to the app store, for purchases with real money. Available as `Globals::PurchaseManager`.
struct IPurchaseManager {
    virtual ~IPurchaseManager() = default;

    Engine::Event<bool> Initialised;
    /// Raised when the store has deferred a payment. Argument: the product id.
    Engine::Event<const std::string&> SlowPurchasePending;
    /// Raised when the store has delivered a product. Further arguments: true if the payment was completed, the receipt, and the encoded receipt.
    Engine::Event<const ProductData&, bool, const std::string&, const std::string&> PurchaseProcessed;
    /// Arguments: product id and reason, which is the name of an `Engine::PurchaseFailure`.
    Engine::Event<const std::string&, const std::string&> PurchaseFailed;

    /// True when the initialisation has succeeded or failed.
    virtual bool HasFinishedInitialising() const = 0;
    virtual void InitializePurchasing() = 0;
    virtual bool IsProductAvailable(const std::string& productID) const = 0;
    /// The price as the store displays it, with the currency; "N/A" if the product isn't available.
    virtual std::string GetPrice(const std::string& productID) const = 0;
    /// Starts a purchase. False: the purchase wasn't started, for example because another purchase is pending. While players are being moved to the
    /// other edition, returns true even though the purchase may still be refused after a request to the web service.
    virtual bool AttemptPurchase(const PendingPurchaseData& purchase) = 0;
    virtual void ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) = 0;
};

}
