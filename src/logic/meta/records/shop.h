#pragma once
#include "engine/core/date_time.h"
#include "logic/meta/records/boxes.h"

namespace Logic {

enum class ConsumableType : std::int32_t;

/// A pack of coins, sold for gems.
struct SoftCurrencyData : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t Cost = 0, Quantity = 0, Discount = 0;
    std::string Label;
    COLUMNS(Cost, Quantity, Label, Discount)
};

/// A pack of gems, sold for real money.
struct HardCurrencyData : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t Quantity = 0;
    std::string Label, ProductID;
    bool BestValue = false, MostPopular = false;
    COLUMNS(Quantity, Label, ProductID, BestValue, MostPopular)
};

/// The price of a kit bag in the shop, for players whose highest stadium is `StadiumLevelOrder`, or a later stadium without its own price.
struct BoxCurrencyData : IMetaData {
    using IMetaData::IMetaData;
    BoxTypes Type = BoxTypes::Bag1;
    std::uint32_t StadiumLevelOrder = 0, Cost = 0;
    ConsumableType Currency{};
    bool IsActive = false;
    COLUMNS(Type, StadiumLevelOrder, Cost, Currency, IsActive)
};

/// The number of cards that the shop sells per day, for players who have `TrophyMin` to `TrophyMax` trophies.
struct CardShopData : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t TrophyMin = 0, TrophyMax = 0, StadiumLevel = 0, Cards = 0;
    COLUMNS(TrophyMin, TrophyMax, StadiumLevel, Cards)
};

enum class BundleTypes : std::int32_t { RewardOffer = 0, SpecialOffer = 1 };
enum class BundleStyles : std::int32_t { Default = 0, RewardOffer = 1, Campaign = 2 };

/// An offer with several items for one price. The `Index` fields are the positions of the items on the offer's card. `KitBagIndex` 0: no kit bag.
struct BundleData : IMetaData {
    using IMetaData::IMetaData;
    std::string BundleName, _BundleTitle, _CampaignLabel, _CampaignDesc, _SashMessage;
    BundleTypes Type = BundleTypes::RewardOffer;
    BundleStyles BundleStyle = BundleStyles::Default;
    std::int32_t SoftCurrency = 0;
    std::uint32_t SoftCurrencyIndex = 0;
    std::int32_t HardCurrency = 0;
    std::uint32_t HardCurrencyIndex = 0, CardID = 0, CardQuantity = 0, CardIndex = 0;
    BoxTypes KitBagType = BoxTypes::Bag1;
    std::uint32_t KitBagIndex = 0;
    std::string ProductID, BundleCampaignURL, BundleCampaignMenuURL;
    COLUMNS(BundleName, _BundleTitle, _CampaignLabel, _CampaignDesc, _SashMessage, Type, BundleStyle, SoftCurrency, SoftCurrencyIndex,
            HardCurrency, HardCurrencyIndex, CardID, CardQuantity, CardIndex, KitBagType, KitBagIndex, ProductID, BundleCampaignURL,
            BundleCampaignMenuURL)

    std::string BundleTitle() const;
    std::string CampaignLabel() const;
    std::string CampaignDesc() const;
    std::string SashMessage() const;
    virtual std::string BundleInstanceID() const { return BundleName; }
};

/// An offer for a player who has unlocked a stadium. It is on sale for `AvailableMinutes`.
struct RewardOfferData : BundleData {
    using BundleData::BundleData;
    std::int32_t AvailableMinutes = 0;
    std::uint32_t StadiumUnlocked = 0;

    void Read(const RowReader& row) {
        static const ColumnNames names("AvailableMinutes, StadiumUnlocked");
        row.Fill(names, AvailableMinutes, StadiumUnlocked);
        BundleData::Read(row);
    }
};

/// An offer that is on sale for some days. Its id is 100 higher than in the table, so that it differs from the ids of reward offers.
struct SpecialOfferData : BundleData {
    static constexpr std::uint32_t IDOffset = 100;
    explicit SpecialOfferData(std::uint32_t id) : BundleData(id + IDOffset) {}
    std::string StartDateTimeString, EndDateTimeString;
    bool RepeatPurchase = false;
    std::uint32_t BundlePopupOrder = 0;
    std::string BundleGroupingID;
    std::uint32_t BaseGemsValue = 0;

    void Read(const RowReader& row) {
        static const ColumnNames names("StartDateTimeString, EndDateTimeString, RepeatPurchase, BundlePopupOrder, BundleGroupingID, BaseGemsValue");
        row.Fill(names, StartDateTimeString, EndDateTimeString, RepeatPurchase, BundlePopupOrder, BundleGroupingID, BaseGemsValue);
        BundleData::Read(row);
    }

    std::string BundleInstanceID() const override { return BundleName + "_" + EndDateTimeString; }
    bool IsForSale() const;
    /// Compares the value of the offer's coins, gems and kit bag with `BaseGemsValue`. Returns the difference in percent; 0 if `BaseGemsValue` is 0.
    int CalculatePercentageForBundleValue() const;
};

}

NAMES_OF(Logic::BundleTypes, RewardOffer, SpecialOffer);
NAMES_OF(Logic::BundleStyles, Default, RewardOffer, Campaign);
