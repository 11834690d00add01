#pragma once
#include "engine/core/date_time.h"
#include "logic/shop/purchase_manager.h"
#include "tech/flow/flow.h"

namespace View {

/// Buys products from the phone's store. Each purchase is saved before it is sent to the store. A waiting pop-up is shown until the store has
/// replied, or until a timeout. Only one purchase can be pending. `Logic::WendrockPurchaseHandler` handles the results.
class PurchaseManager final : public Tech::Transient, public Logic::IPurchaseManager {
public:
    /// Timeout of the waiting pop-up. The purchase stays pending.
    static constexpr float LongestWaitInSeconds = 60;

    PurchaseManager();

    bool HasFinishedInitialising() const override { return Manager->HasFinishedInitialising(); }
    void InitializePurchasing() override;
    bool IsProductAvailable(const std::string& productID) const override { return _isInitialised && Manager->IsProductAvailable(productID); }
    std::string GetPrice(const std::string& productID) const override { return _isInitialised ? Manager->GetPrice(productID) : "N/A"; }
    bool AttemptPurchase(const Logic::PendingPurchaseData& purchase) override;
    void ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) override;

    Engine::Ref<Logic::IPurchaseManager> Manager;

private:
    void Start() override;
    void initialised(bool success);
    bool buy(const Logic::PendingPurchaseData& purchase);
    Tech::Routine buyUnlessGameHasMoved(Logic::PendingPurchaseData purchase);
    void slowPurchasePending(const std::string& productID);
    void processed(const Logic::ProductData& product, bool isCompleted, const std::string& receipt, const std::string& encodedReceipt);
    void failed(const std::string& productID, const std::string& reason);
    void appPaused(bool isPaused);
    void showCannotBuy();
    void showPending(bool isInitialPurchase);
    void beginWaiting();
    /// Ends the wait for the store, and closes the waiting pop-up.
    void endWaiting();

    bool _isInitialised = false;
    Engine::DateTime _initialisationStartTime;
    /// The coroutine that asks the web service, before a purchase, whether the player has moved to the other edition of the game.
    Tech::Link<Tech::Coroutine> _question;
    bool _wasAway = false;
    /// Exists while the player waits for the store. Owns the timers that end this wait.
    Tech::Link<Tech::Transient> _processing;
    /// Runs for 1 s after the wait for the store. If the app is notified of its return from the store's window in this time, it doesn't reload the
    /// player's save.
    Tech::Link<Tech::Timer> _return;
};

}
