/*
 * Connects the phone's store to the game's purchase events. The initialisation subscribes to the
 * store's signals, starts its services, and then opens it with the product IDs from the game's
 * tables. The outcome sets the open flag, on which product lookups and confirmations depend.
 * `AttemptPurchase` only hands a purchase over; its result comes back later as a delivery, a
 * failure or a deferral, which is passed on as an event.
 */
#include "view/platform/store_purchase_manager.h"
#include "engine/core/app.h"
#include "engine/core/json.h"
#include "engine/core/services.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/analytics/attribution_utility.h"
#include "logic/core/globals.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/pending_purchase_data.h"
#include "logic/meta/meta_data.h"

namespace View {

using Engine::StoreProduct;
using Tech::Log::Error;
using Tech::Log::Info;

static Engine::Store& store() { return Engine::Services::Get<Engine::Store>(); }

static void note(const std::string& product, const std::string& transaction, const char* stage) {
    Logic::AnalyticsUtility::LogInAppPurchaseStage(product, transaction, std::string("BaseStorePurchaseManager_") + stage);
}

/// Returns the order number, which stays the same if the store delivers a purchase again. The receipt contains this number in nested JSON texts. If
/// it is missing there, returns `TransactionId`.
static std::string transactionOf(const StoreProduct& product) {
    if (product.Receipt.empty()) return product.TransactionId;
    std::string text = product.Receipt;
    try {
        // Each level is JSON stored as a text inside the level above, so each pass parses the
        // current text and replaces it with the named field. A receipt whose `Payload` contains a
        // `json` with the `orderId` `A1` gives `A1` after three passes.
        for (const char* part : {"Payload", "json", "orderId"}) {
            const auto parsed = Engine::Json::Parse(text);
            const auto* found = parsed.Find(part);
            if (!found || found->Text.empty()) return product.TransactionId;
            // `found` points into `parsed`, which is destroyed at the end of this pass, so the
            // text must be copied.
            text = std::string(found->Text);
        }
    } catch (const std::exception& error) {
        Error(std::string("Failed to parse receipt json with error: ") + error.what());
        return product.TransactionId;
    }
    return text;
}

// ---- the start

void GoogleStorePurchaseManager::InitializePurchasing() {
    // The signals are connected before the store is started, so that nothing it reports during the
    // start is missed.
    On(store().Opened, [this](Engine::StoreFailure failure) {
        finish(failure == Engine::StoreFailure::None ? "" : failure == Engine::StoreFailure::NoProducts ? "NoProducts" : "Unavailable");
    });
    On(store().Delivered, &GoogleStorePurchaseManager::delivered);
    On(store().Failed,
       [this](const StoreProduct& product, Engine::PurchaseFailure reason) { PurchaseFailed.Raise(product.Id, Engine::NameOf(reason)); });
    // A deferred purchase isn't paid yet, so this raises its own event and not
    // `PurchaseProcessed`.
    On(store().Deferred, [this](const StoreProduct& product) {
        Logic::AnalyticsUtility::LogInAppPurchaseStage(product.Id, transactionOf(product), "GoogleStorePurchaseManager_onSlowPurchase");
        SlowPurchasePending.Raise(product.Id);
    });
    try {
        const auto start = store().Start("production");
        On(start.Done(), &GoogleStorePurchaseManager::open); // calls `open` even after an error, because the store may still open
    } catch (const std::exception& error) {
        Error(error.what());
        finish("Unavailable"); // reports the failure: otherwise, the pending purchases of earlier runs would never be processed
    }
}

void GoogleStorePurchaseManager::open() {
    Info("GoogleStorePurchaseManager => The services are initialised");
    // The tables must be loaded before the store's services are ready, because the instance is
    // used without a null check.
    const auto& tables = *Logic::MetaData::Instance;
    std::vector<std::string> products;
    for (const auto& row : tables.AllHardCurrency) products.push_back(row->ProductID);
    for (const auto& row : tables.AllSpecialOffers) products.push_back(row->ProductID);
    for (const auto& row : tables.AllRewardOrders) products.push_back(row->ProductID);
    for (const auto& row : tables.AllLimitedAttemptData) {
        products.push_back(row->ExtraAttemptsProductID1);
        products.push_back(row->ExtraAttemptsProductID2);
    }
    // The result arrives through `Opened`, which calls `finish`. Until then `_isOpen` is false,
    // and `find` returns null for each product.
    store().Open(products);
}

// An empty text means success. Any other text is the reason for the log.
void GoogleStorePurchaseManager::finish(const std::string& failure) {
    _isOpen = failure.empty();
    Info(_isOpen ? "IAP OnInitialized: PASS" : "IAP OnInitialized: Failed : " + failure);
    _hasFinishedInitialising = true;
    // Raised after both flags are set, so that a listener can ask for products and prices at once.
    Initialised.Raise(_isOpen);
}

// ---- products

const StoreProduct* GoogleStorePurchaseManager::find(const std::string& productID) const {
    // Doesn't ask the store before it is open. The result is then null, as for an unknown product,
    // and only the log tells the two cases apart.
    const auto* product = _isOpen ? store().Find(productID) : nullptr;
    if (!product) Info(_isOpen ? "Product Is Null" : "Store Controller Null");
    return product;
}

std::string GoogleStorePurchaseManager::GetPrice(const std::string& productID) const {
    const auto* product = find(productID);
    return product ? product->PriceText : "N/A";
}

// True means that the store has accepted the call, not that the player has paid. False means that
// the product wasn't found, can't be bought now, or that the store threw an exception.
bool GoogleStorePurchaseManager::AttemptPurchase(const Logic::PendingPurchaseData& purchase) {
    const auto* product = find(purchase.ProductID);
    if (!product) {
        Tech::Log::Warning("Product Not Avilable : " + purchase.ProductID);
        return false;
    }
    if (!product->CanBeBought) {
        Info("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
        return false;
    }
    Info("Purchasing product asychronously: '" + product->Id + "'");
    try {
        store().Buy(*product);
        return true;
    } catch (const std::exception&) {
        Error("Failed to purchase with invalid operation exception.");
        return false;
    }
}

void GoogleStorePurchaseManager::delivered(const StoreProduct& product) {
    const Logic::ProductData data{product.Id, transactionOf(product), product.Title, product.Price, product.Currency};
    note(data.ID, data.TransactionID, "ProcessPurchase");
    // Must be read before the event is raised: afterwards, a first delivery would look like a
    // known one.
    const bool isNew = !Logic::Saved<Logic::ShopDataModel>()->KnowsPayment(data.ID, data.TransactionID); // the event below stores the transaction
    note(data.ID, data.TransactionID, "InvokePurchaseProcessed_Before");
    PurchaseProcessed.Raise(data, true, product.Receipt, "");
    note(data.ID, data.TransactionID, "InvokePurchaseProcessed_After");
    // A purchase that is delivered again raises `PurchaseProcessed` again, but is not counted
    // twice here. If order `A1` comes at two starts and was stored the first time, only the first
    // delivery is reported.
    if (isNew) Logic::AttributionUtility::LogInAppPurchase(data.ID);
}

void GoogleStorePurchaseManager::ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) {
    if (!_isOpen) return Error("Store Controller Null");
    // The open flag is checked above, so the store is asked directly. For an unknown product, only
    // the stage is logged and the purchase stays unconfirmed.
    const auto* product = store().Find(productID);
    note(productID, transactionID, product ? "ConfirmPendingPurchase" : "ConfirmPendingPurchase_Product_null");
    if (product) store().Confirm(*product, transactionID);
}

}
