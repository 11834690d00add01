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

/// The contents of a box, or of several opened together.
struct GachaRewardsData {
    std::uint32_t SoftCurrencyAmount = 0;
    std::uint32_t HardCurrencyAmount = 0;
    std::vector<GachaRewardCard> Cards;

    void Serialise(ISerialiser& serialiser) const;
    void Desrialise(IDeserialiser& deserialiser);

    /// Adds gems, coins and cards to the player's data. Doesn't save. `analyticsBoxName`: their source, for analytics.
    static void GiveRewards(const GachaRewardsData& rewards, const std::string& analyticsBoxName, bool logAnalytics,
                            const std::string& placement);
    /// Gives a bought bundle to the player, notes the purchase, saves, and shows the contents like those of a box. Coins are added to those of the
    /// bundle's kit bag; gems replace the kit bag's gems.
    static void SetupBundleRewards(const BundleData& bundle, const std::string& purchaseLocation, FrontEndScreenType fromScreen);
};

}
