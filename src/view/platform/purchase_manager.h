#pragma once
#include "engine/core/date_time.h"
#include "logic/core/purchase_manager.h"
#include "tech/flow/flow.h"

namespace View {

/// Around the store: a purchase is saved before the store is asked, the player sees that it works, and one waits at a time. What becomes of
/// it is `Logic::WendrockPurchaseHandler`'s.
class PurchaseManager final : public Tech::Transient, public Logic::IPurchaseManager {
public:
    /// In front of the player: then a silent store keeps only the purchase waiting.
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
    /// Whatever the store says, and when it says nothing for too long.
    void endWaiting();

    bool _isInitialised = false;
    Engine::DateTime _initialisationStartTime;
    /// Before the store is asked: nothing is bought yet, and he may leave and play elsewhere.
    Tech::Link<Tech::Coroutine> _question;
    bool _wasAway = false;
    /// While the player waits for the store, with all that would end the wait.
    Tech::Link<Tech::Transient> _processing;
    Engine::Ref<Tech::Transient> _waitingPopUp; // ends once it shows
    /// The store has answered, and the app may only now hear that it is back.
    Tech::Link<Tech::Timer> _return;
};

}
