#include "logic/data/pending_purchase_data.h"
#include "logic/meta/meta_data.h"

namespace Logic {

void PendingPurchaseData::UpdatePendingPurchaseDataBundle(const BundleData& bundle) {
    SoftCurrencyAmount = bundle.SoftCurrency;
    HardCurrencyAmount = bundle.HardCurrency;
    CardID = bundle.CardID;
    CardQuantity = bundle.CardQuantity;
    KitBagType = bundle.KitBagType;
    DoUseKitBag = bundle.KitBagIndex != 0;
}

void PendingPurchaseData::Serialise(ISerialiser& serialiser) const {
    serialiser.WriteString(ProductID, "ProductID");
    serialiser.WriteUInt(RewardID, "RewardID");
    serialiser.WriteString(PurchaseLocationData, "PurchaseLocation");
    serialiser.WriteDateTime(TimeOutUTCTime, "TimeOutUTCTime");
    serialiser.WriteUInt(static_cast<std::uint32_t>(State), "State");
    serialiser.WriteString(TransactionID, "TransactionID");
    serialiser.WriteInt(SoftCurrencyAmount, "SoftCurrencyAmount");
    serialiser.WriteInt(HardCurrencyAmount, "HardCurrencyAmount");
    serialiser.WriteUInt(CardID, "CardID");
    serialiser.WriteUInt(CardQuantity, "CardQuantity");
    serialiser.WriteBool(DoUseKitBag, "DoUseKitBag");
    serialiser.WriteString(DoUseKitBag ? Engine::NameOf(KitBagType) : "", "KitBagType");
}

Ref<PendingPurchaseData> PendingPurchaseData::Deserialise(IDeserialiser& deserialiser) {
    const auto product = ReadText(deserialiser, "ProductID");
    const auto reward = deserialiser.ReadUInt("RewardID");
    const auto location = ReadText(deserialiser, "PurchaseLocation");
    const auto timeOut = deserialiser.ReadDateTime("TimeOutUTCTime");
    const auto state = static_cast<PendingPurchaseDataState>(deserialiser.ReadUInt("State"));
    auto purchase =
        std::make_shared<PendingPurchaseData>(product, reward, location, timeOut, state, ReadText(deserialiser, "TransactionID"));
    purchase->SoftCurrencyAmount = deserialiser.ReadInt("SoftCurrencyAmount");
    purchase->HardCurrencyAmount = deserialiser.ReadInt("HardCurrencyAmount");
    purchase->CardID = deserialiser.ReadUInt("CardID");
    purchase->CardQuantity = deserialiser.ReadUInt("CardQuantity");
    purchase->DoUseKitBag = deserialiser.ReadBool("DoUseKitBag");
    const auto kitBag = ReadText(deserialiser, "KitBagType");
    if (!kitBag.empty()) {
        const auto type = Engine::FromName<BoxTypes>(kitBag, true);
        if (!type) throw std::invalid_argument("PendingPurchaseData.Deserialise => Unknown kit bag type " + kitBag);
        purchase->KitBagType = *type;
    }
    return purchase;
}

std::string PendingPurchaseData::ToString() const {
    return "PendingPurchaseData[ProductID: " + ProductID + ", RewardID: " + std::to_string(RewardID) +
           ", PurchaseLocationData: " + PurchaseLocationData + ", TimeOutUTCTime: " + TimeOutUTCTime.ToText("MM/dd/yyyy HH:mm:ss") + "]";
}

}
