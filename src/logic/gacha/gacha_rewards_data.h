#pragma once
#include "logic/data/model.h"

namespace Logic {

struct BundleData;
enum class FrontEndScreenType : std::int32_t;

struct GachaRewardCard {
    std::uint32_t CardID = 0;
    std::uint32_t NumberOfCards = 0;

    bool operator==(const GachaRewardCard&) const = default;
};

/// The contents of a box, or of several boxes that are opened together.
struct GachaRewardsData {
    std::uint32_t SoftCurrencyAmount = 0;
    std::uint32_t HardCurrencyAmount = 0;
    std::vector<GachaRewardCard> Cards;

    void Serialise(ISerialiser& serialiser) const;
    void Desrialise(IDeserialiser& deserialiser);

    /// Adds the gems, coins and cards to the player's data. Doesn't save. `analyticsBoxName`: the source of the rewards, for analytics.
    static void GiveRewards(const GachaRewardsData& rewards, const std::string& analyticsBoxName, bool logAnalytics,
                            const std::string& placement);
    /// Gives a bought bundle to the player, stores the purchase, saves, and shows the contents like those of a box. If the bundle contains a kit bag,
    /// the bundle's coins are added to the coins in the kit bag, but the bundle's gems replace the gems in the kit bag.
    static void SetupBundleRewards(const BundleData& bundle, const std::string& purchaseLocation, FrontEndScreenType fromScreen);
};

}
