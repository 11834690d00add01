/*
 * Reads the shop data of a version 1 save in the order in which it was stored, and stops after the
 * version for any other save.
 */
#include "logic/data/models/local_shop_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic {

void LocalShopDataModel::Deserialise(IDeserialiser& deserialiser) {
    BaseDataModel::Deserialise(deserialiser);
    if (DeserialisedVersion != 1) return;
    const int count = deserialiser.ReadInt("");
    for (int i = 0; i < count; ++i) {
        // Read in its own statement, because C++ doesn't fix the order in which arguments are
        // evaluated, and the id precedes its time.
        const auto id = deserialiser.ReadUInt("");
        RewardOffersEndUtcTimes.Add(id, deserialiser.ReadDateTime(""));
    }
    PurchasedBundles = deserialiser.ReadUIntArray("");
    LastBundleUpsellOrder = deserialiser.ReadUInt("");
    NextUpsellTime = deserialiser.ReadDateTime("");
    if (MetaData::Instance->AllSpecialOffers.empty()) LastBundleUpsellOrder = 0;
}

}
