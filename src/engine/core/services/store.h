#pragma once
#include "engine/core/names.h"
#include "engine/core/task.h"

namespace Engine {

struct StoreProduct {
    std::string Id;
    bool CanBeBought = false;
    std::string PriceText, Title, Currency;
    double Price = 0;
    std::string TransactionId;
    std::string Receipt; // JSON in text in JSON: Payload, json, orderId
};

enum class StoreFailure { None, Unavailable, NoProducts };
enum class PurchaseFailure { Cancelled, Declined, ProductUnavailable, Existing, Duplicate, Unknown };

/// The app store's consumable products. A delivery that was not confirmed comes again at every start. Several of one product may be open, since
/// an order can wait for somebody's consent while the next one is paid.
class Store {
public:
    virtual ~Store() = default;
    virtual Task<> Start(const std::string& environment) = 0;
    /// Also after a failed `Start`. Ids may repeat. Prices exist only once opened.
    virtual void Open(const std::vector<std::string>& products) = 0;
    virtual const StoreProduct* Find(const std::string& id) const = 0;
    /// May throw on Android.
    virtual void Buy(const StoreProduct& product) = 0;
    /// One delivery, by its transaction or its order's number in the receipt. Without it, nothing happens.
    virtual void Confirm(const StoreProduct& product, const std::string& transaction) = 0;

    Event<StoreFailure> Opened;
    Event<const StoreProduct&> Delivered;
    Event<const StoreProduct&, PurchaseFailure> Failed;
    /// Somebody else has to agree first; the delivery may arrive in another run.
    Event<const StoreProduct&> Deferred;
};

}

NAMES_OF(Engine::PurchaseFailure, Cancelled, Declined, ProductUnavailable, Existing, Duplicate, Unknown);
