/*
 * Plays a store whose open orders survive the end of the program in a JSON file. `Open` builds the
 * product list, delivers unconfirmed orders again and decides the deferred ones. `Buy` leads to
 * `buy` after a delay, which records the order under a new transaction before announcing it. An
 * order stays in the unconfirmed list until `Confirm` has removed it, so receivers must expect the
 * same transaction more than once. Each change to the two order lists is followed by `keep`.
 */
#include "engine/services/stand_ins.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/crypto.h"
#include "engine/core/files.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "engine/services/script.h"

namespace Engine::StandIns {

namespace {
constexpr const char* StoreFile = "standin-store.json";

StoreProduct offered(const std::string& id) {
    // For the id "shop.coins" the key is "store.coins". An id without a dot is used whole, because
    // `npos` + 1 is 0.
    const std::string name = id.substr(id.rfind('.') + 1), key = "store." + name;
    const std::string row = Config::Has(key) ? Config::Get(key) : "89 " + name; // price in rupees, and title
    const auto gap = row.find(' ');
    // The row must begin with a whole number; otherwise `value` throws. "1500 Bag of coins" gives
    // the price 1500 and the title "Bag of coins".
    const auto rupees = ParseInt(row.substr(0, gap)).value();
    StoreProduct product;
    product.Id = id;
    product.CanBeBought = true;
    product.Title = row.substr(gap + 1);
    product.PriceText = "₹" + WithCommas(rupees);
    product.Price = static_cast<double>(rupees);
    product.Currency = "INR";
    return product;
}

void remove(Json& orders, const std::string& transaction) {
    std::erase_if(orders.Members, [&](const auto& order) { return order.first == transaction; });
}
}

Store::Store() : _unconfirmed(Json::Object()), _deferred(Json::Object()) {
    if (!Files::Exists(StoreFile)) return;
    try {
        const auto kept = Json::Parse(Files::ReadText(StoreFile));
        _unconfirmed = kept.At("paid");
        _deferred = kept.At("put_off");
    } catch (const std::exception& error) {
        // An unreadable file doesn't stop the store from being created; the next `keep` writes
        // over it.
        Console::Write(error);
    }
}

void Store::keep() {
    auto orders = Json::Object();
    orders.Add("paid", _unconfirmed);
    orders.Add("put_off", _deferred);
    Files::Write(StoreFile, ToBytes(orders.Write()));
}

Task<> Store::Start(const std::string&) {
    const Task<> task("Store.Start");
    Script::Later(0, [task] {
        if (Script::Get("store.start", "ok") == "ok") return task.Finish();
        task.Fail({"Store", "The store can't be reached"});
    });
    return task;
}

void Store::Open(const std::vector<std::string>& products) {
    Script::LaterAs("store.open", 0.2, [this, products] {
        _products.clear();
        if (Script::Get("store.start", "ok") != "ok") return Opened.Raise(StoreFailure::Unavailable);
        // `Find` searches the list being filled, so an id that was passed twice is offered once.
        for (const auto& id : products)
            if (!Find(id) && id != Script::Get("store.missing", "")) _products.push_back(offered(id));
        // Raised before the old orders are handled, so that listeners learn about the products
        // before deliveries arrive.
        App::Guard([&] { Opened.Raise(_products.empty() ? StoreFailure::NoProducts : StoreFailure::None); });
        const auto unconfirmed = _unconfirmed.Members, deferred = _deferred.Members; // copies, because `decide` changes the lists
        for (const auto& [transaction, id] : unconfirmed) deliver(transaction, id.Text);
        for (const auto& [transaction, id] : deferred) decide(transaction);
    });
}

// The pointer leads into `_products` and is valid only until `Open` fills this list again, so
// delayed work keeps the id and searches anew.
const StoreProduct* Store::Find(const std::string& id) const {
    for (const auto& product : _products)
        if (product.Id == id) return &product;
    return nullptr;
}

void Store::deliver(const std::string& transaction, const std::string& id) {
    const StoreProduct* product = Find(id);
    // The order of a product that isn't offered stays in its list, and gets another chance at the
    // next `Open`.
    if (!product) return;
    auto order = Json::Object();
    order.Add("orderId", transaction);
    auto payload = Json::Object();
    // The inner objects are added as text, not as JSON objects: a reader has to parse the receipt,
    // then `Payload`, then `json` to reach `orderId`.
    payload.Add("json", order.Write());
    auto receipt = Json::Object();
    receipt.Add("Payload", payload.Write());
    StoreProduct delivered = *product;
    delivered.TransactionId = transaction;
    delivered.Receipt = receipt.Write();
    App::Guard([&] { Delivered.Raise(delivered); });
}

void Store::Buy(const StoreProduct& product) {
    const std::string outcome = Script::Get("store.buy", "deliver"), id = product.Id;
    // The only outcome that the caller sees inside the call; the others arrive as events or not at
    // all.
    if (outcome == "throw") throw std::runtime_error("The store refused the purchase");
    if (outcome != "never") Script::Later(Script::Number("store.delay", 0.5), [this, id, outcome] { buy(id, outcome); });
}

void Store::buy(const std::string& id, std::string outcome) {
    const StoreProduct* product = Find(id);
    if (!product) return;
    if (AskToPay && !AskToPay(*product)) outcome = "cancel";
    if (outcome == "cancel") return Failed.Raise(*product, PurchaseFailure::Cancelled);
    if (outcome == "decline") return Failed.Raise(*product, PurchaseFailure::Declined);
    auto unconfirmed = _unconfirmed.Members;
    // Keeps only the orders for this product. If one is still unconfirmed, no second order is
    // made: the buyer gets `Existing`, followed by the earlier order with its old transaction.
    std::erase_if(unconfirmed, [&id](const auto& order) { return order.second.Text != id; });
    if (!unconfirmed.empty()) {
        App::Guard([&] { Failed.Raise(*product, PurchaseFailure::Existing); });
        for (const auto& [earlier, bought] : unconfirmed) deliver(earlier, id);
        return;
    }
    const std::string transaction = Crypto::NewUuid();
    (outcome == "defer" ? _deferred : _unconfirmed).Add(transaction, id);
    // Saved before any event, so the order isn't lost if the program ends while listeners handle
    // it. The outcome "next_run" relies on this: the order is delivered only by a later `Open`.
    keep();
    if (outcome == "defer") {
        // Without this setting, a deferred order waits for the next `Open`.
        if (!Script::Get("store.decides", "").empty()) Script::LaterAs("store.decides", 0, [this, transaction] { decide(transaction); });
        return Deferred.Raise(*product);
    }
    if (outcome == "next_run") return;
    // `deliver` doesn't check whether the order is still unconfirmed, so the repetition comes even
    // if the first delivery was confirmed in the meantime.
    if (outcome == "twice") Script::Later(1, [this, id, transaction] { deliver(transaction, id); });
    deliver(transaction, id);
}

void Store::decide(const std::string& transaction) {
    const auto* order = _deferred.Find(transaction);
    const auto* product = order ? Find(order->Text) : nullptr;
    const std::string decision = Script::Get("store.decision", "agree");
    if (!product || decision == "wait") return;
    // Ends the life of `order`, so only `product` is used from here on. For the same reason
    // `transaction` must not refer to a key inside `_deferred`.
    remove(_deferred, transaction);
    if (decision == "agree") _unconfirmed.Add(transaction, product->Id);
    keep();
    if (decision == "agree") return deliver(transaction, product->Id);
    // Reached with any decision other than "agree" and "wait".
    App::Guard([&] { Failed.Raise(*product, PurchaseFailure::Declined); });
}

void Store::Confirm(const StoreProduct&, const std::string& transaction) {
    // During this half second the order still counts as unconfirmed, and an `Open` or another
    // purchase of the product delivers it again.
    Script::Later(0.5, [this, transaction] {
        remove(_unconfirmed, transaction);
        keep();
    });
}

}
