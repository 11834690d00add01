#pragma once
#include "engine/core/event.h"
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"
#include "logic/data/pending_purchase_data.h"

namespace Logic {

struct BundleData;
struct CardCharacter;
struct RewardOfferData;
struct SpecialOfferData;

/// The shop as the player finds it: today's cards and their prices, offers that run, and purchases that wait for the store.
class ShopDataModel : public StoredModel {
public:
    /// The tally of the event's card, which only a new event clears.
    static constexpr std::size_t LimitedAttemptTally = 3;

    Engine::Event<> OnPurchaseUpdated;
    Engine::Event<const BundleData&> BundleRemoved;

    /// Cards bought today, by slot.
    std::vector<int> CardPurchaseTallys = {0, 0, 0, 0};
    /// Local time; the stock is renewed after it.
    DateTime ResetTime;
    /// The shop has new cards that the player hasn't seen.
    bool HasShopReset = false;
    bool HasMadePurchaseThatDisablesAds = false;
    /// Offers that run, UTC.
    Engine::OrderedMap<std::uint32_t, DateTime> RewardOffersEndUtcTimes;
    std::vector<std::uint32_t> PurchasedBundles;
    std::uint32_t LastBundleUpsellOrder = 0;
    DateTime NextUpsellTime;
    /// By product.
    Engine::OrderedMap<std::string, Ref<PendingPurchaseData>> PendingPurchases;
    int NumberOfCardsCanSell = 3;
    /// Purchases whose reward the player has, newest last: the store may bring one again, in another run too.
    std::vector<std::string> GrantedTransactionIDs;

    ShopDataModel();
    int Version() const override { return 4; }
    std::string DataModelName() const override { return "shop"; }
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    /// Today's cards by slot, renewed when they are yesterday's. A slot is empty when its card left the game since.
    std::vector<Ref<CardCharacter>> GetCardsforSale();
    /// Renews the stock; saves.
    void Reset();
    /// In gems.
    int GetPriceForIndex(int index) const;
    int GetPriceForCard(const CardCharacter& card) const;
    /// Only counts: the buyer adds the card, takes the gems and saves.
    void CardPurchased(int index) { ++CardPurchaseTallys.at(static_cast<std::size_t>(index)); }
    std::string GetTimeLeft() const;

    // None of these saves.
    bool AddPendingPurchase(const Ref<PendingPurchaseData>& purchase);
    Ref<PendingPurchaseData> GetPendingPurchase(const std::string& productID) const;
    bool ArePurchasesPending() const { return !PendingPurchases.empty(); }
    std::vector<Ref<PendingPurchaseData>> GetPurchasesReadyToComplete() const;
    /// True when anything has changed.
    bool FailTimedOutPurchases();
    void ConsumePendingPurchase(const std::string& productID);
    void NoteGranted(const std::string& transactionID);
    bool WasGranted(const std::string& transactionID) const;
    void CheckIfPurchaseDisablesAds();
    void PurchaseBundle(const BundleData& bundle);

    /// None when no offer belongs to that count.
    static Ref<RewardOfferData> GetRewardOfferForNewStadiumUnlock(int stadiumUnlockedCount);
    void AddRewardedOfferBundle(const RewardOfferData& offer);
    DateTime GetEndTimeForBundle(const BundleData& bundle) const;
    std::vector<Ref<RewardOfferData>> GetAvailableRewardOffers() const;
    void RemoveRewardedOfferBundle(const BundleData& bundle, bool hasExpired);
    std::vector<Ref<SpecialOfferData>> GetSpecialOffersForSale() const;
    void RecordShownUpsell(const SpecialOfferData& offer);
    void RecordShownRewardOfferUpsell(const RewardOfferData& offer);
    static Ref<ShopDataModel> CreateExampleDataModel();

    /// Gets the offers on sale, to load their pictures.
    static inline std::function<void(const std::vector<Ref<SpecialOfferData>>&)> SpecialOffersListed;

private:
    void Fields(StoredFields& fields) override;
    std::uint32_t pickCard(int slot, const std::vector<std::uint32_t>& previous, const std::vector<std::uint32_t>& placed) const;
    bool fitsSlot(const CardCharacter& card, int slot, const std::vector<std::uint32_t>& previous) const;
    static int price(const CardCharacter& card, int tally);
    bool isOnSale(const SpecialOfferData& offer) const;
    void planNextUpsell();

    /// Kept as read: a card that is not in today's table may be back tomorrow.
    std::vector<std::uint32_t> _currentCardsForSale = {1, 1, 1};
};

}
