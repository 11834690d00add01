#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"

namespace Logic {

/// Hands over what an old local file still holds of the shop; all of it lives in the shop model now.
class LocalShopDataModel : public BaseDataModel {
public:
    Engine::OrderedMap<std::uint32_t, DateTime> RewardOffersEndUtcTimes;
    std::vector<std::uint32_t> PurchasedBundles;
    std::uint32_t LastBundleUpsellOrder = 0;
    DateTime NextUpsellTime;

    int Version() const override { return 2; }
    /// Only the version.
    void Serialise(ISerialiser& serialiser) override { BaseDataModel::Serialise(serialiser); }
    void Deserialise(IDeserialiser& deserialiser) override;
};

}
