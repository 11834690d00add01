#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"

namespace Logic {

/// The shop's data that old versions of the game stored only on the device. `ShopDataModel` copies the data from this model.
class LocalShopDataModel : public BaseDataModel {
public:
    Engine::OrderedMap<std::uint32_t, DateTime> RewardOffersEndUtcTimes;
    std::vector<std::uint32_t> PurchasedBundles;
    std::uint32_t LastBundleUpsellOrder = 0;
    DateTime NextUpsellTime;

    int Version() const override { return 2; }
    /// Writes only the version, because `ShopDataModel` now stores the data.
    void Serialise(ISerialiser& serialiser) override { BaseDataModel::Serialise(serialiser); }
    void Deserialise(IDeserialiser& deserialiser) override;
};

}
