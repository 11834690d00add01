#pragma once
#include "engine/core/names.h"
#include "engine/core/task.h"

namespace Engine {

struct StoreProduct {
    std::string Id;
    bool CanBeBought = false;
    std::string PriceText, Title, Currency;
    double Price = 0;
    std::string TransactionId; // of a delivery: never empty, and the same each time the purchase is delivered
    std::string Receipt; // nested JSON: the text `Payload` contains the text `json`, which contains `orderId`
};

enum class StoreFailure { None, Unavailable, NoProducts };
/// `Cancelled`: the player himself has closed the store's window, so the game shows no message. If a parent refuses a purchase, the reason must be
/// `Declined`. `Existing`: an earlier purchase of this product isn't confirmed yet.
enum class PurchaseFailure { Cancelled, Declined, ProductUnavailable, Existing, Duplicate, Unknown };

/// The app store's consumable products. An unconfirmed purchase is delivered again at every start, always after `Opened`. One product can have
/// several unconfirmed purchases, because an order can wait for a parent's approval while the next order is paid.
class Store {
public:
    virtual ~Store() = default;
    virtual Task<> Start(const std::string& environment) = 0;
    /// Requests the products; prices are known after `Opened`. Can be called even if `Start` has failed. `products` may contain duplicates.
    virtual void Open(const std::vector<std::string>& products) = 0;
    /// Null if the product is unknown. Must find each delivered product, even if `Open` didn't request it.
    virtual const StoreProduct* Find(const std::string& id) const = 0;
    /// Starts a purchase. May throw on Android.
    virtual void Buy(const StoreProduct& product) = 0;
    /// Confirms one delivery, named by its transaction or by the order id in its receipt. Does nothing if `transaction` is empty.
    virtual void Confirm(const StoreProduct& product, const std::string& transaction) = 0;

    Event<StoreFailure> Opened;
    Event<const StoreProduct&> Delivered;
    /// After `Failed` with `Existing`, the store must deliver the paid, unconfirmed purchases of this product again, because the first delivery or
    /// its confirmation was lost. Otherwise, the player can't buy the product again until he restarts the app.
    Event<const StoreProduct&, PurchaseFailure> Failed;
    /// The purchase waits for approval, for example by a parent. It may be delivered after a restart.
    Event<const StoreProduct&> Deferred;
};

}

NAMES_OF(Engine::PurchaseFailure, Cancelled, Declined, ProductUnavailable, Existing, Duplicate, Unknown);
