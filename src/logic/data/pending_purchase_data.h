#pragma once
#include "engine/core/names.h"
#include "logic/data/stored_model.h"

namespace Logic {

struct BundleData;
enum class BoxTypes : std::int32_t;

enum class PendingPurchaseDataState : std::uint32_t { Pending = 0, Authorised = 1, Declined = 2 };

/// A purchase for real money, from the player's tap until he gets the reward. Saved, because the app store may complete the purchase after a restart.
struct PendingPurchaseData {
    static constexpr double DefaultGooglePlayTimeOutTimeInMinutes = 35;

    PendingPurchaseDataState State = PendingPurchaseDataState::Pending;
    std::string TransactionID;
    std::string ProductID;
    std::uint32_t RewardID = 0;
    /// Where the player tapped, such as "FromStore" or "FromPopup".
    std::string PurchaseLocationData;
    DateTime TimeOutUTCTime;
    // What the player gets for the purchase, except for attempts at an event: `RewardID` determines their number.
    int SoftCurrencyAmount = 0, HardCurrencyAmount = 0;
    std::uint32_t CardID = 0, CardQuantity = 0;
    BoxTypes KitBagType{};
    bool DoUseKitBag = false;

    PendingPurchaseData() = default;
    PendingPurchaseData(std::string productID, std::uint32_t rewardID, std::string purchaseLocationData)
        : PendingPurchaseData(std::move(productID), rewardID, std::move(purchaseLocationData),
                              UtcNow() + TimeSpan::FromMinutes(DefaultGooglePlayTimeOutTimeInMinutes)) {}
    PendingPurchaseData(std::string productID, std::uint32_t rewardID, std::string purchaseLocationData, DateTime timeOutUTCTime,
                        PendingPurchaseDataState state = PendingPurchaseDataState::Pending, std::string transactionID = "")
        : State(state), TransactionID(std::move(transactionID)), ProductID(std::move(productID)), RewardID(rewardID),
          PurchaseLocationData(std::move(purchaseLocationData)), TimeOutUTCTime(timeOutUTCTime) {}

    void UpdatePendingPurchaseDataSoftCurrency(int amount) { SoftCurrencyAmount = amount; }
    void UpdatePendingPurchaseDataHardCurrency(int amount) { HardCurrencyAmount = amount; }
    void UpdatePendingPurchaseDataBundle(const BundleData& bundle);
    /// Does nothing if the purchase is already authorised.
    void UpdateState(PendingPurchaseDataState state) {
        if (State != PendingPurchaseDataState::Authorised) State = state;
    }
    bool DoesHaveRewardData() const { return HardCurrencyAmount > 0 || SoftCurrencyAmount > 0 || CardQuantity != 0 || DoUseKitBag; }

    void Fields(StoredFields& fields);
    std::string ToString() const;
};

}

NAMES_OF(Logic::PendingPurchaseDataState, Pending, Authorised, Declined);
