/*
 * Records what a purchase gives the player and converts that record to and from saved fields. One
 * list of fields serves both directions, so the order of the calls in `Fields` matters where one
 * value depends on another.
 */
#include "logic/data/pending_purchase_data.h"
#include "logic/meta/meta_data.h"

namespace Logic {

void PendingPurchaseData::UpdatePendingPurchaseDataBundle(const BundleData& bundle) {
    SoftCurrencyAmount = bundle.SoftCurrency;
    HardCurrencyAmount = bundle.HardCurrency;
    CardID = bundle.CardID;
    CardQuantity = bundle.CardQuantity;
    KitBagType = bundle.KitBagType;
    // Index 0 means a bundle without a kit bag. The type is copied even then, and counts only
    // while this flag is set.
    DoUseKitBag = bundle.KitBagIndex != 0;
}

void PendingPurchaseData::Fields(StoredFields& fields) {
    fields("ProductID", ProductID)("RewardID", RewardID)("PurchaseLocation", PurchaseLocationData).InMonthsFirst("TimeOutUTCTime", TimeOutUTCTime);
    fields("State", State)("TransactionID", TransactionID)("SoftCurrencyAmount", SoftCurrencyAmount)("HardCurrencyAmount", HardCurrencyAmount);
    fields("CardID", CardID)("CardQuantity", CardQuantity)("DoUseKitBag", DoUseKitBag);
    // The type is saved by its name, or as empty text without a kit bag. An empty text leaves
    // `KitBagType` unchanged, and an unknown name ends the read with an exception.
    std::string kitBag = DoUseKitBag ? Engine::NameOf(KitBagType) : "";
    fields("KitBagType", kitBag);
    if (kitBag.empty()) return;
    const auto type = Engine::FromName<BoxTypes>(kitBag, true);
    if (!type) throw std::invalid_argument("PendingPurchaseData.Deserialise => Unknown kit bag type " + kitBag);
    KitBagType = *type;
}

std::string PendingPurchaseData::ToString() const {
    return "PendingPurchaseData[ProductID: " + ProductID + ", RewardID: " + std::to_string(RewardID) +
           ", PurchaseLocationData: " + PurchaseLocationData + ", TimeOutUTCTime: " + TimeOutUTCTime.ToText("MM/dd/yyyy HH:mm:ss") + "]";
}

}
