/*
 * Declares the adapter between the phone's store and the game's purchase interface. Listeners
 * should subscribe before they call `InitializePurchasing`, because a start that throws raises
 * `Initialised` before that call returns.
 */
#pragma once
#include "engine/core/services/store.h"
#include "logic/shop/purchase_manager.h"
#include "tech/flow/flow.h"

namespace View {

/// Adapts the phone's store to the game's interface. The store delivers a purchase again at each start until `ConfirmPendingPurchase` is called.
class GoogleStorePurchaseManager final : public Tech::Transient, public Logic::IPurchaseManager {
public:
    GoogleStorePurchaseManager() : Transient("GoogleStorePurchaseManager") {}

    bool HasFinishedInitialising() const override { return _hasFinishedInitialising; }
    void InitializePurchasing() override;
    // Also true for a product that can't be bought at the moment. `AttemptPurchase` checks this
    // separately.
    bool IsProductAvailable(const std::string& productID) const override { return find(productID) != nullptr; }
    std::string GetPrice(const std::string& productID) const override;
    bool AttemptPurchase(const Logic::PendingPurchaseData& purchase) override;
    void ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) override;

private:
    void open();
    void finish(const std::string& failure);
    void delivered(const Engine::StoreProduct& product);
    const Engine::StoreProduct* find(const std::string& productID) const;

    // Finished doesn't mean open: after a failed start, the first is true and the second false.
    // Both are set in `finish`.
    bool _hasFinishedInitialising = false, _isOpen = false;
};

}
