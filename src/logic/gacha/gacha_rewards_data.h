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

/// What came out of a box, or of several together.
struct GachaRewardsData {
    std::uint32_t SoftCurrencyAmount = 0;
    std::uint32_t HardCurrencyAmount = 0;
    std::vector<GachaRewardCard> Cards;

    void Serialise(ISerialiser& serialiser) const;
    void Desrialise(IDeserialiser& deserialiser);

    /// Puts gems, coins and cards into the player's data. Doesn't save. `analyticsBoxName` says where they came from.
    static void GiveRewards(const GachaRewardsData& rewards, const std::string& analyticsBoxName, bool logAnalytics,
                            const std::string& placement);
    /// Grants a bought bundle, shows it as an opened box, notes the purchase and saves. Its coins are added to those of its kit bag, its gems
    /// replace them.
    static void SetupBundleRewards(const BundleData& bundle, const std::string& purchaseLocation, FrontEndScreenType fromScreen);
};

}
